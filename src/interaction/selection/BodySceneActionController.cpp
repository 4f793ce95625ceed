#include "interaction/selection/BodySceneActionController.h"

#include "body/looks/ModelObjectMaterialSetter.h"
#include "body/model/BodyModelManager.h"
#include "common/Tracking.h"
#include "engine/base/Single.h"
#include "engine/fields/Enums.h"
#include "interaction/selection/BodySceneActionUndoHelper.h"
#include "interaction/selection/Selector.h"

namespace atlas {

namespace {

struct Announcement {
    engine::Event<SceneAction> onExecuted;
};

BodyModelManager& Body() { return BodyModelManager::Instance(); }

void SetColors(const ModelObjectList& objects, const std::vector<engine::Color>& colors) {
    const std::size_t count = std::min(objects.size(), colors.size());
    for (std::size_t i = 0; i < count; ++i)
        objects[i]->SetColorizedColor(ModelObjectMaterialSetter::Instance(), colors[i]);
}

struct Walk {
    explicit Walk(bool& isWalking) : _isWalking(isWalking) { _isWalking = true; }
    ~Walk() { _isWalking = false; }
    Walk(const Walk&) = delete;
    Walk& operator=(const Walk&) = delete;

private:
    bool& _isWalking;
};

// One that cannot would hold up all that came before it.
bool CanBeUndone(const SomavistaAction& action) {
    return !action.modelObjects->empty() && (action.sceneAction != SceneAction::Colorize || action.actionData);
}

// The history does not know of most isolations, and none may outlive the selection that it was made of.
void LeaveIsolationFor(const SomavistaAction& action) {
    using enum SceneAction;
    if (action.sceneAction == Select || action.sceneAction == Deselect || action.sceneAction == Hide)
        Body().DoDeisolate();
}

// The same entry for the objects of another body. Colours stay with their objects.
SomavistaAction Mapped(const SomavistaAction& action, const ModelObjectMapping& mapping) {
    ModelObjectList objects;
    SceneActionData data;
    for (std::size_t i = 0; i < action.modelObjects->size(); ++i) {
        const ModelObjectPtr object = mapping((*action.modelObjects)[i]);
        if (!object) continue;
        objects.push_back(object);
        if (!action.actionData) continue;
        const auto copy = [i](const auto& from, auto& to) {
            if (i < from.size()) to.push_back(from[i]);
        };
        copy(action.actionData->previous.selected, data.previous.selected);
        copy(action.actionData->previous.color, data.previous.color);
        copy(action.actionData->current.selected, data.current.selected);
        copy(action.actionData->current.color, data.current.color);
    }
    return {action.sceneAction, Share(std::move(objects)),
            action.actionData ? std::make_shared<const SceneActionData>(std::move(data)) : nullptr,
            action.previous.Mapped(mapping)};
}

}  // namespace

BodySceneActionController& BodySceneActionController::Instance() {
    return engine::Single<BodySceneActionController>::Instance();
}

BodySceneActionController::BodySceneActionController() {
    BodyModelManager::OnModelObjectsReplaced().Add(this, &BodySceneActionController::MapModelObjects);
}

engine::Event<SceneAction>& BodySceneActionController::OnSceneActionExecuted() {
    return engine::Single<Announcement>::Instance().onExecuted;
}

void BodySceneActionController::MakeAction(SceneAction action, const ModelObjectList& given, bool saveToHistory,
                                           const UIState* uiStateToBeChanged,
                                           std::shared_ptr<const SceneActionData> data) {
    if (saveToHistory && _isWalking) return;  // it would cut the history short
    // The caller's list may be the selection, which changes while the action is carried out.
    const SharedModelObjects objects = Share(given);
    SendAnalyticsEvent("Make Action", {{"Action", engine::EnumName(action)}});
    // Undoing that brings back the selection, but not the isolation, and so nothing of its display.
    const bool endsIsolation = action == SceneAction::Deselect && Body().IsIsolationMode();
    PreviousDisplay previous = saveToHistory && !endsIsolation ? PreviousDisplay::OfBody() : PreviousDisplay();
    // Others may answer by actions of their own, which are to be undone first.
    const bool isKept = saveToHistory && AddHistoryAction({action, objects, data});
    const auto entry = static_cast<std::size_t>(_historyActionIndex);
    switch (action) {
        case SceneAction::Unknown:
            break;
        case SceneAction::Select:
            Body().GetSelector()->DoSelect(*objects, uiStateToBeChanged);
            break;
        case SceneAction::Deselect:
            Body().GetSelector()->DoDeselect(*objects, uiStateToBeChanged);
            break;
        case SceneAction::Isolate:
            if (_isWalking && !std::ranges::all_of(*objects, &ModelObject::IsVisibleInSex)) break;
            // Home may have ended the selection since, and without one an isolation has no header to leave it by.
            if (_isWalking && !objects->empty() && !Contains(Body().SelectedObjects(), objects->front()))
                Body().GetSelector()->DoSelect(*objects);
            Body().DoIsolate(*objects, uiStateToBeChanged);
            break;
        case SceneAction::Deisolate:
            Body().DoDeisolate();
            break;
        case SceneAction::Colorize:
            if (data) SetColors(*objects, data->current.color);
            break;
        default:
            Body().GetSelector()->ChangeDisplay(action, *objects, uiStateToBeChanged);
    }
    if (isKept) {
        previous.KeepWhatConcerns(*objects);
        _historyActions[entry].previous = std::move(previous);
    }
    OnSceneActionExecuted().Raise(action);
}

void BodySceneActionController::MakeActionIsolate(const ModelObjectPtr& object,
                                                  const std::shared_ptr<SkeletalPartHierarchy>& part,
                                                  bool saveToHistory, const UIState* uiStateToBeChanged,
                                                  bool dontUsePreviousPosition) {
    if (saveToHistory) AddHistoryAction({SceneAction::Isolate, Share({object})});
    Body().DoIsolate(object, part, uiStateToBeChanged, dontUsePreviousPosition);
}

void BodySceneActionController::SelectedIsolatedBodyRegion(IsolatedRegionEnum region) {
    ModelObjectList inside, outside;
    for (const auto& [id, object] : Body().GetBodyModel().ModelObjects)
        if (object->IsFinalBodyObject()) (object->IsIsolatedRegion(region) ? inside : outside).push_back(object);
    MakeAction(SceneAction::Hide, outside, true);
    MakeAction(SceneAction::Show, inside, true);
}

bool BodySceneActionController::AddHistoryAction(SomavistaAction action) {
    if (!CanBeUndone(action)) return false;
    _historyActions.resize(static_cast<std::size_t>(_historyActionIndex) + 1);  // what was undone is gone for good
    _historyActions.push_back(std::move(action));
    ++_historyActionIndex;
    return true;
}

void BodySceneActionController::DoUndo() {
    Tracking::Instance().Send(&ITrackingService::DoUndo);
    const Walk walk(_isWalking);
    const int undone = _historyActionIndex;
    if (undone >= 0) LeaveIsolationFor(_historyActions[static_cast<std::size_t>(undone)]);
    _historyActionIndex = BodySceneActionUndoHelper::DoUndo(_historyActions, undone);
    for (int i = undone; i > _historyActionIndex; --i) _historyActions[static_cast<std::size_t>(i)].previous.GiveBack();
}

void BodySceneActionController::DoRedo() {
    if (_historyActionIndex + 1 >= static_cast<int>(_historyActions.size())) return;
    const Walk walk(_isWalking);
    const SomavistaAction action = _historyActions[static_cast<std::size_t>(++_historyActionIndex)];
    LeaveIsolationFor(action);
    MakeAction(action.sceneAction, *action.modelObjects, false, nullptr, action.actionData);
}

// After the body was replaced.
void BodySceneActionController::MapModelObjects(const ModelObjectMapping& mapping) {
    const std::vector<SomavistaAction> history = std::exchange(_historyActions, {});
    const int index = std::exchange(_historyActionIndex, -1);
    for (std::size_t i = 0; i < history.size(); ++i) {
        SomavistaAction action = Mapped(history[i], mapping);
        if (!CanBeUndone(action)) continue;
        _historyActions.push_back(std::move(action));
        if (static_cast<int>(i) <= index) ++_historyActionIndex;
    }
}

}  // namespace atlas
