// One button that goes through the values 1 and 2, and shows a toggle for each. The value 0, none of the two, comes
// back only when another toggle that is linked to it is pressed, or by code.
#pragma once

#include <vector>

#include "engine/scene/Component.h"

namespace engine {
class Button;
class Toggle;
}  // namespace engine

namespace atlas {

class ThreeStateToggle : public engine::Component {
public:
    engine::Event<int> OnValueChanged;  // after a press

    int CurrentValue();
    void SetCurrentValue(int value);  // without an event
    bool Interactable() const;
    void SetInteractable(bool interactable);

    void OnCreated() override;

    BOOST_DESCRIBE_CLASS(ThreeStateToggle, (engine::Component), (OnValueChanged), (), (_button, _toggles, _other))

private:
    void OnPressed();

    int _currentValue = 0;
    engine::Ref<engine::Button> _button;
    std::vector<engine::Ref<engine::Toggle>> _toggles;  // by value
    std::vector<engine::Ref<ThreeStateToggle>> _other;
};

}  // namespace atlas
