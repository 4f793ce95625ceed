// How many drawn pixels make one unit of the root canvas on the same node. A change acts at once.
#pragma once

#include "engine/scene/Component.h"

namespace engine {

enum class ScaleMode { ConstantPixelSize, ScaleWithScreenSize };
BOOST_DESCRIBE_ENUM(ScaleMode, ConstantPixelSize, ScaleWithScreenSize)

class CanvasScaler final : public Component {
public:
    ScaleMode Mode() const { return _mode; }
    void SetMode(ScaleMode mode);
    Vector2 ReferenceResolution() const { return _referenceResolution; }
    void SetReferenceResolution(Vector2 resolution);
    // 0 follows the screen's width, 1 its height.
    float Match() const { return _match; }
    void SetMatch(float match);

    // 1 for a constant pixel size.
    float FactorFor(Vector2 screen) const;

    void OnCreated() override;

    BOOST_DESCRIBE_CLASS(CanvasScaler, (Component), (), (), (_mode, _referenceResolution, _match))

private:
    void Apply();

    ScaleMode _mode = ScaleMode::ConstantPixelSize;
    Vector2 _referenceResolution{1920, 1080};
    float _match = 0;
};

}  // namespace engine
