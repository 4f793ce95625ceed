// The tiles of the body systems. A tap makes one the current system; those that the body lacks, or that
// have nothing in the locked regions, are dimmed.
#pragma once

#include <vector>

#include "engine/ui/Button.h"
#include "engine/ui/CanvasGroup.h"
#include "engine/ui/ScrollView.h"
#include "state/BodySystemPanelState.h"
#include "ui/panels/PanelController.h"

namespace atlas {

class BodySystemsListPanel : public PanelController {
public:
    virtual void Initialize(BodySystemPanelState currentState);
    void Render(BodySystemPanelState panelState);
    virtual void ClickedOnBodySystem() {}  // a click that names no system chooses none
    void ClickedOnBodySystem(BodySystemsType bodySystem);

    BOOST_DESCRIBE_CLASS(BodySystemsListPanel, (PanelController), (), (), ())

protected:
    virtual bool IsWanted(BodySystemPanelState panelState) const { return panelState.IsExpanded(); }
    virtual void OnBodySystemButtonClicked(BodySystemsType bodySystem) { ClickedOnBodySystem(bodySystem); }
    virtual void OnCurrentTile(const engine::Button&) {}  // at each rendering

private:
    // A button below the panel whose node is named after a body system.
    struct BodySystemButton {
        engine::Ref<engine::Button> button;
        engine::Ref<engine::CanvasGroup> canvasGroup;  // may be absent
        BodySystemsType bodySystemType;
    };

    void OnSystemKey(BodySystemsType bodySystem);

    std::vector<BodySystemButton> _bodySystemButtons;
};

// The strip at the foot of phones. Its tiles also open and shut the layers, and the sex button stands at its end.
class PhoneBodySystemListPanel : public BodySystemsListPanel {
public:
    void Initialize(BodySystemPanelState currentState) override;
    void OnCurrentSexUpdated();

    BOOST_DESCRIBE_CLASS(PhoneBodySystemListPanel, (BodySystemsListPanel), (), (),
                         (_scrollView, _sexButton, _sexMale, _sexFemale))

private:
    bool IsWanted(BodySystemPanelState panelState) const override { return panelState.IsOpened(); }
    void OnBodySystemButtonClicked(BodySystemsType bodySystem) override;
    void OnCurrentTile(const engine::Button& tile) override;

    engine::Ref<engine::ScrollView> _scrollView;  // with a ScrollTweener
    engine::Ref<engine::Button> _sexButton;
    engine::Ref<engine::Node> _sexMale;
    engine::Ref<engine::Node> _sexFemale;

    engine::Ref<const engine::Button> _currentTile;
};

}  // namespace atlas
