// Three buttons that say how far apart random hues may lie.
#pragma once

#include <functional>

#include "engine/scene/Component.h"
#include "engine/ui/Button.h"

namespace atlas {

// Keeps no choice of its own: each click only passes a range on.
class RandomHueModifierPickerWidget : public engine::Component {
public:
    using HueModifierSelected = std::function<void(float hueRange)>;

    // Copies the three ranges into the buttons' listeners, so a range changed later needs another
    // Setup. The handler is looked up at the click.
    void Setup(HueModifierSelected onHueModifierSelected);
    // Can also be called directly, with any range; without a handler it does nothing.
    void OnChangeButtonClick(float hueRange) {
        if (_onHueSelectedHandler) _onHueSelectedHandler(hueRange);
    }

    BOOST_DESCRIBE_CLASS(RandomHueModifierPickerWidget, (engine::Component), (), (),
                         (_smallChangeButton, _mediumChangeButton, _largeChangeButton, _smallChange, _mediumChange,
                          _largeChange))

private:
    engine::Ref<engine::Button> _smallChangeButton;
    engine::Ref<engine::Button> _mediumChangeButton;
    engine::Ref<engine::Button> _largeChangeButton;
    // Starting values, which the described fields allow to be set per widget.
    float _smallChange = 0.1f;
    float _mediumChange = 0.3f;
    float _largeChange = 0.5f;
    HueModifierSelected _onHueSelectedHandler;
};

}  // namespace atlas
