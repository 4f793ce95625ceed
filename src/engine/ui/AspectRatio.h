// Keeps width : height of its own rect at a ratio. A new ratio or size acts at once.
#pragma once

#include "engine/scene/Component.h"

namespace engine {

enum class AspectMode { None, WidthControlsHeight, HeightControlsWidth, FitInParent };
BOOST_DESCRIBE_ENUM(AspectMode, None, WidthControlsHeight, HeightControlsWidth, FitInParent)

class AspectRatio final : public Component {
public:
    void SetMode(AspectMode mode);
    void SetRatio(float ratio);  // width / height
    float Ratio() const { return _ratio; }

    void OnEnabled() override { Apply(); }
    void OnRectSizeChanged() override { Apply(); }

    BOOST_DESCRIBE_CLASS(AspectRatio, (Component), (), (), (_mode, _ratio))

private:
    void Apply();

    AspectMode _mode = AspectMode::HeightControlsWidth;
    float _ratio = 1;
};

}  // namespace engine
