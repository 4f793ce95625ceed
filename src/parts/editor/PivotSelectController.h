// The administrator's page for where the camera looks when it turns to a structure: a point on it, the direction from
// there to the camera, and the turn of the body. Every change is written to the content database at once.
#pragma once

#include "content/rows/AbstractObjectHierarchy.h"
#include "interaction/touch/TapGuard.h"
#include "pages/IControllerContentPanel.h"
#include "ui/theme/ButtonDecorator.h"

namespace atlas {

class PivotSelectController : public engine::Component, public IControllerContentPanel {
public:
    void Show(const ModelObjectPtr& modelObject, const std::shared_ptr<AbstractObjectContent>& selectedContent,
              std::function<void()> onCompletionFinished) override;
    using IControllerContentPanel::Select;
    void Select(const ModelObjectPtr& modelObject) override;
    void Close(bool deactivatePanel) override;

    // On or off. While it is on, a tap on the structure moves the pivot, and no tap changes the selection.
    void SetPivotMode();
    void ResetPivot();
    void SetFocus();  // from the present view
    void ResetFocus();
    bool IsPivotMode() const { return _taps.IsHeld(); }

    void OnUpdate() override;

    BOOST_DESCRIBE_CLASS(PivotSelectController, (engine::Component), (SetPivotMode, ResetPivot, SetFocus, ResetFocus),
                         (), (_setPivotButton, _resetPivotButton, _resetFocusButton))

private:
    void TurnOffPivotMode();
    void OnObjectClicked(const engine::MeshHit& hit);
    void MovePivot(std::optional<engine::Vector3> pivot);
    void Change(const std::function<void(AbstractObjectHierarchy&)>& change);
    void Render();
    engine::Node& PivotDisplay();

    engine::Ref<ButtonDecorator> _setPivotButton;
    engine::Ref<ButtonDecorator> _resetPivotButton;
    engine::Ref<ButtonDecorator> _resetFocusButton;

    ModelObjectPtr _openForModelObject;
    engine::Ref<engine::Node> _pivotDisplay;
    TapGuard _taps;
};

}  // namespace atlas
