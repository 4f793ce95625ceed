// Makes a dialog's card wider while its text is a long one, which would otherwise grow beyond the screen.
#pragma once

#include <optional>

#include "engine/ui/Label.h"

namespace atlas {

class WidenForLongText : public engine::Component {
public:
    void OnLateUpdate() override;

    BOOST_DESCRIBE_CLASS(WidenForLongText, (engine::Component), (), (), (_label, _width))

private:
    engine::Ref<engine::Label> _label;
    float _width = 480;
    std::optional<float> _usualWidth;
};

}  // namespace atlas
