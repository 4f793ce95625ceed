#include "interaction/InteractionServices.h"

#include "body/model/BodyModelManager.h"
#include "body/model/BodySurroundings.h"
#include "engine/base/Single.h"
#include "interaction/camera/CameraController.h"
#include "interaction/isolation/IsolateObjectController.h"
#include "interaction/selection/Selector.h"
#include "state/UIStateManager.h"
#include "ui/motion/AnimateArrowOnSelect.h"

namespace atlas {

InteractionServices& InteractionServices::Current() { return engine::Single<InteractionServices>::Instance(); }

bool InteractionSurroundings::IsMultiSelectionAllowed() const {
    return BodyModelManager::InstanceExists() && BodyModelManager::Instance().GetSelector()->IsMultiSelectionAllowed();
}

void InteractionSurroundings::SetMultiSelectionAllowed(bool allowed) {
    BodyModelManager::Instance().GetSelector()->SetMultiSelectionAllowed(allowed);
}

void InteractionSurroundings::DeselectAll(const UIState& state) {
    BodyModelManager::Instance().GetSelector()->DoDeselect(BodyModelManager::Instance().SelectedObjects(), &state);
}

std::optional<InfoPanelContentType> InteractionSurroundings::ShownInfoPage() const {
    const auto& shownInfoPage = InteractionServices::Current().shownInfoPage;
    return shownInfoPage ? shownInfoPage() : std::nullopt;
}

namespace {

// For the arrows beside structures; none where the body lacks the structure.
std::optional<bool> IsSelected(const std::string& modelName) {
    const ModelObjectPtr object =
        BodyModelManager::InstanceExists() ? BodyModelManager::Instance().FindBy(modelName) : nullptr;
    if (!object) return std::nullopt;
    return object->IsSelected() || Contains(UIStateManager::CurrentBodySelection().Selected(), object);
}

}  // namespace

void BindInteraction() {
    BodyModelServices& services = BodyModelManager::Services();
    services.makeSelector = [] { return std::make_shared<Selector>(); };
    services.makeIsolation = [](const ModelObjectList& objects, const IIsolation* running) {
        return std::make_shared<IsolateObjectController>(objects, static_cast<const IsolateObjectController*>(running));
    };
    services.transform = [](const ModelObjectList& objects, SelectionType type, bool) {
        CameraController::ChangeDisplay(type == SelectionType::Hide ? Transition::HideObjects(objects)
                                                                    : Transition::ShowObjects(objects));
    };
    StateSurroundings::Set(std::make_shared<InteractionSurroundings>());
    AnimateArrowOnSelect::SetSelectionTest(&IsSelected);
}

}  // namespace atlas
