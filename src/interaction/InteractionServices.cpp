/*
 * Connects the body model and the interface state to the selector, the isolation and the camera by
 * filling in their service functions. The lambdas capture nothing and look up the managers when
 * they are called, so BindInteraction can run before a body exists.
 */
#include "interaction/InteractionServices.h"

#include "body/model/BindBody.h"
#include "body/model/BodyModelManager.h"
#include "common/GlobalState.h"
#include "engine/base/Single.h"
#include "interaction/camera/CameraController.h"
#include "interaction/isolation/IsolateObjectController.h"
#include "interaction/selection/Selector.h"
#include "state/StateServices.h"
#include "state/UIStateManager.h"

namespace atlas {

InteractionServices& InteractionServices::Current() { return engine::Single<InteractionServices>::Instance(); }

namespace {

// For the arrows beside structures; none where the body lacks the structure.
std::optional<bool> IsSelected(const std::string& modelName) {
    const ModelObjectPtr object =
        BodyModelManager::InstanceExists() ? BodyModelManager::Instance().FindBy(modelName) : nullptr;
    // No value means that the body or the structure is missing, which differs from false, a
    // structure that is there but not selected.
    if (!object) return std::nullopt;
    // Either source is enough: the object's own mark or the selection held by the interface state.
    return object->IsSelected() || Contains(UIStateManager::CurrentBodySelection().Selected(), object);
}

void BindSelector(StateServices& state) {
    // Can be asked before there is a body; the answer is then no. The two functions below make no
    // such check and need the body.
    state.isMultiSelectionAllowed = [] {
        return BodyModelManager::InstanceExists() &&
               BodyModelManager::Instance().GetSelector()->IsMultiSelectionAllowed();
    };
    state.setMultiSelectionAllowed = [](bool allowed) {
        BodyModelManager::Instance().GetSelector()->SetMultiSelectionAllowed(allowed);
    };
    // The next state is handed on as a pointer to the caller's object, so it must not be kept
    // beyond the caller's use of it.
    state.deselectAll = [](const UIState& next) {
        BodyModelManager::Instance().GetSelector()->DoDeselect(BodyModelManager::Instance().SelectedObjects(), &next);
    };
}

}  // namespace

void BindInteraction() {
    BodyModelServices& services = BodyModelManager::Services();
    services.makeSelector = [] { return std::make_shared<Selector>(); };
    // The cast is unchecked: a running isolation must have come from this same function. Null
    // stays null and means that none is running.
    services.makeIsolation = [](const ModelObjectList& objects, const IIsolation* running) {
        return std::make_shared<IsolateObjectController>(objects, static_cast<const IsolateObjectController*>(running));
    };
    // Hide is the only type that hides; any other one shows the objects. The last argument is
    // ignored here.
    services.transform = [](const ModelObjectList& objects, SelectionType type, bool) {
        CameraController::ChangeDisplay(type == SelectionType::Hide ? Transition::HideObjects(objects)
                                                                    : Transition::ShowObjects(objects));
    };
    BindBody();
    BindSelector(StateServices::Current());
    GlobalState::GetServices().isStructureSelected = &IsSelected;
}

}  // namespace atlas
