// The panel that presents the selection: one structure on one page, several on another. Also carries what the user can
// do to the selected structures; every command becomes one scene action.
#pragma once

#include "engine/scene/Component.h"
#include "interaction/camera/Sheet.h"
#include "selection/ISelectController.h"
#include "selection/OthersToggle.h"
#include "ui/panels/PanelController.h"

namespace engine {
class Button;
}

namespace atlas {

struct DeltaState;

class SelectPanelController : public PanelController {
public:
    static SelectPanelController* Instance();  // the phone's or the tablet's

    virtual void Initialize();

    // The page that is shown; null when there is none.
    virtual ISelectController* CurrentController() const { return _currentController; }
    void Select(const PartOnSide& part, bool isClickedOnBodyModel);
    void Decorate();

    // --- commands ---
    void OnHideClick();
    void OnHideAllOthersClick();  // a second time shows them again
    void OnFadeClick();           // or no longer
    void OnFadeOthersClick();
    void OnIsolateClick();  // ends the isolation that runs
    void OnColorizeClicked();

    // --- how the commands' buttons look; these follow what was done to the structures by other ways ---
    bool IsSelectedFaded() const;
    bool IsAllOthersHidden() const { return _hiddenOthers.IsOn(); }
    bool IsOthersFaded() const { return _fadedOthers.IsOn(); }

    // What ✕ does: back to the whole body, then to nothing selected, which closes the panel.
    static void StepBack();

    BOOST_DESCRIBE_CLASS(SelectPanelController, (PanelController),
                         (OnHideClick, OnHideAllOthersClick, OnFadeClick, OnFadeOthersClick, OnIsolateClick,
                          OnColorizeClicked),
                         (singleSelectController, multipleSelectController, portraitModeSpacer, CloseButton), ())

protected:
    engine::Ref<ISelectController> singleSelectController;
    engine::Ref<ISelectController> multipleSelectController;
    engine::Ref<engine::Node> portraitModeSpacer;
    engine::Ref<engine::Button> CloseButton;
    bool _initialized = false;

private:
    void OnStateChanged(const DeltaState& change);
    void Present(ISelectController* page, ISelectController* other, bool changeCurrentContentTypeForPhone);
    static bool BringsOthersUnder(const DeltaState& change);
    void MakeWay();
    void CloseCurrent();
    void CheckPortraitSpacer();

    engine::Ref<ISelectController> _currentController;
    WayForPage _way;
    engine::DelayedCall _makingWay;
    const OthersToggle _hiddenOthers{SelectionType::HideOthers};
    const OthersToggle _fadedOthers{SelectionType::FadeOthers};
};

}  // namespace atlas
