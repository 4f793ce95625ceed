// A widget that is on or off. In a group, one that goes on switches the others off.
#pragma once

#include "engine/ui/Selectable.h"
#include "engine/ui/ToggleGroup.h"

namespace engine {

class Toggle : public Selectable, public IPointerClick {
public:
    Toggle();
    ~Toggle() override;

    Event<bool> OnValueChanged;
    Event<bool> OnLookChanged;  // also of silent changes: for what shows the state
    bool IsOn() const { return _isOn; }
    void SetIsOn(bool isOn);
    void SetIsOnSilently(bool isOn);
    ToggleGroup* Group() const { return _group; }
    void SetGroup(ToggleGroup* group);

    void OnEnabled() override;
    void OnPointerClick(const PointerData& data) override;

    BOOST_DESCRIBE_CLASS(Toggle, (Selectable), (OnValueChanged, SetIsOn), (), (_isOn, _group, _mark))

private:
    void Store(bool isOn, bool silently);
    void SwitchOthersOff(bool silently);
    void ShowMark(bool instant);

    bool _isOn = false;
    Ref<ToggleGroup> _group;
    Ref<Graphic> _mark;  // seen only while the toggle is on
};

}  // namespace engine
