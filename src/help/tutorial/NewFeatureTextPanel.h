// Explains a new feature for some seconds.
#pragma once

#include <string_view>

#include "ui/panels/PanelController.h"

namespace engine {
class Button;
class Label;
}  // namespace engine

namespace atlas {

class NewFeatureTextPanel : public PanelController {
public:
    static NewFeatureTextPanel* Instance();

    float Duration = 6;  // seconds

    void Initialize();
    void Show(std::string_view text);

    BOOST_DESCRIBE_CLASS(NewFeatureTextPanel, (PanelController), (Duration), (), (_closeButton, _text))

private:
    engine::Routine CloseLater();

    engine::Ref<engine::Button> _closeButton;
    engine::Ref<engine::Label> _text;
};

}  // namespace atlas
