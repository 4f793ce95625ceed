// A toggle for each visual style. The one that is on is the style in force, whoever has brought it.
#pragma once

#include <vector>

#include "ui/panels/PanelController.h"

namespace engine {
class Button;
class Label;
class Toggle;
}  // namespace engine

namespace atlas {

class EnvironmentStyle;

class StylesPanel : public PanelController {
public:
    struct StyleSelector {
        engine::Ref<EnvironmentStyle> style;
        engine::Ref<engine::Toggle> button;
        engine::Ref<engine::Label> buttonLabel;
        BOOST_DESCRIBE_CLASS(StyleSelector, (), (style, button, buttonLabel), (), ())
    };

    std::vector<StyleSelector> styleSelectors;
    engine::Ref<engine::Button> confirmButton;  // shown only while the panel is open

    // Dresses the scene in the style of the last run. Throws at a selector that lacks something.
    void Initialize();
    void OnStyleButtonClicked(const StyleSelector& selector, bool isOn);

    BOOST_DESCRIBE_CLASS(StylesPanel, (PanelController), (styleSelectors, confirmButton), (), ())

private:
    void Offer(const StyleSelector& selector);
    void ShowStyleInForce();
    void Follow(bool isOpen);
};

}  // namespace atlas
