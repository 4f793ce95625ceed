/*
 * Carries out scene actions and keeps a history of them for undo and redo. MakeAction records the
 * display before an action, files an entry and then executes it; DoUndo and DoRedo walk along the
 * entries with _historyActionIndex, which points at the last applied one and is -1 for none.
 * Entries carry the id of the scene they were made in, and walking goes to that scene first or
 * adapts the entry. While a Work object lives, entries of ended scenes are not removed, so indices
 * held during an action stay valid.
 */
#include "interaction/selection/BodySceneActionController.h"

#include "body/looks/ModelObjectMaterialSetter.h"
#include "body/model/BodyModelManager.h"
#include "common/Tracking.h"
#include "engine/base/Single.h"
#include "engine/fields/Enums.h"
#include "interaction/selection/BodySceneActionUndoHelper.h"
#include "interaction/selection/Selector.h"
#include "state/UIStateManager.h"

namespace atlas {

namespace {

struct Announcement {
    engine::Event<SceneAction> onExecuted;
};

BodyModelManager& Body() { return BodyModelManager::Instance(); }

void SetColors(const ModelObjectList& objects, const ColorizeActionParameters& colors) {
    // Lists of unequal length are allowed: with three objects and two colours the third object
    // keeps its own, and a missing hue counts as 0.
    for (std::size_t i = 0; i < std::min(objects.size(), colors.color.size()); ++i)
        objects[i]->SetColorizedColorAndHueModifier(ModelObjectMaterialSetter::Instance(), colors.color[i],
                                                    i < colors.hue.size() ? colors.hue[i] : 0);
}

void SetTypes(const ModelObjectList& objects, const std::vector<SelectionType>& types) {
    // A Default entry means that the type is left as it is. The mark follows the present
    // selection, not the one at the time of recording.
    for (std::size_t i = 0; i < std::min(objects.size(), types.size()); ++i)
        if (types[i] != SelectionType::Default)
            objects[i]->SetSelectionType(ModelObjectMaterialSetter::Instance(),
                                         WithMark(types[i], objects[i]->IsSelected()));
}

// One that cannot would hold up all that came before it.
bool CanBeUndone(const SomavistaAction& action) {
    // Colorize needs its data, which hold the colours to be set.
    return !action.modelObjects->empty() && (action.sceneAction != SceneAction::Colorize || action.actionData);
}

bool ChangesDisplay(const SomavistaAction& action) {
    using enum SceneAction;
    constexpr std::array others{Select, Deselect, Isolate, Deisolate, Colorize};
    return std::ranges::find(others, action.sceneAction) == others.end();
}

// An isolation begins and ends with a display of its own, which needs no undo.
PreviousDisplay DisplayBefore(SceneAction action, const ModelObjectList& objects) {
    // Records as little as the action can change. Deselecting within an isolation needs just the
    // selection, outside one the whole body.
    switch (action) {
        case SceneAction::Colorize:
            return PreviousDisplay::OfColors(objects);
        case SceneAction::Isolate:
        case SceneAction::Deisolate:
            return PreviousDisplay::OfSelection();
        case SceneAction::Deselect:
            return Body().IsIsolationMode() ? PreviousDisplay::OfSelection() : PreviousDisplay::OfBody();
        default:
            return PreviousDisplay::OfBody();
    }
}

// Files an entry under the present scene. The types recorded with it belong to the other scene and
// would be wrong here.
void MoveHere(SomavistaAction& action) {
    if (action.scene == PassingScene::Current()) return;
    action.scene = PassingScene::Current();
    action.previous.ForgetTypes();
}

// An entry is undone where it was made: the isolation or the chapter that was opened since gives way first. So does a
// chapter about nothing, which would take a scene of its own amid the undo.
void GoToScene(int scene) {
    // Asked anew after each step, because ending an isolation may already lead to the wanted
    // scene.
    const auto isThere = [scene] { return PassingScene::Current() == scene; };
    if (!isThere()) Body().DoDeisolate();
    UIStateManager& states = UIStateManager::Instance();
    const bool isLearning = states.CurrentState().GetLearningPanelState().IsOpened;
    if (isLearning && (!isThere() || scene == 0)) states.ChangeLearningPanelState({});
}

// The same entry for the objects of another body. Colours stay with their objects.
SomavistaAction Mapped(const SomavistaAction& action, const ModelObjectMapping& mapping) {
    ModelObjectList objects;
    SceneActionData data;
    // The lists run parallel to the objects, so an object without a counterpart takes its values
    // out of all of them. If the second of three is lost, the first and third still match their
    // colours.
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
        copy(action.actionData->current.hue, data.current.hue);
        copy(action.actionData->types, data.types);
    }
    return {action.sceneAction,
            Share(std::move(objects)),
            action.actionData ? std::make_shared<const SceneActionData>(std::move(data)) : nullptr,
            action.previous.Mapped(mapping),
            action.scene,
            action.following.Mapped(mapping)};
}

}  // namespace

// While one lives, entries keep their places.
class BodySceneActionController::Work {
public:
    // Works may be nested. Scenes that end meanwhile are only noted, and the outermost destructor
    // clears their entries away.
    explicit Work(BodySceneActionController& actions) : _actions(actions) { ++_actions._works; }
    ~Work() {
        if (--_actions._works == 0) _actions.ForgetWhatEnded();
    }
    Work(const Work&) = delete;
    Work& operator=(const Work&) = delete;

private:
    BodySceneActionController& _actions;
};

BodySceneActionController& BodySceneActionController::Instance() {
    return engine::Single<BodySceneActionController>::Instance();
}

BodySceneActionController::BodySceneActionController() {
    BodyModelManager::OnModelObjectsReplaced().Add(this, &BodySceneActionController::MapModelObjects);
    PassingScene::OnEnded().Add(this, [this](const PassingScene::Ended& ended) {
        // Outside any work the entries can go at once; during one they wait for its end.
        _endedScenes.push_back(ended);
        if (_works == 0) ForgetWhatEnded();
    });
}

engine::Event<SceneAction>& BodySceneActionController::OnSceneActionExecuted() {
    return engine::Single<Announcement>::Instance().onExecuted;
}

void BodySceneActionController::MakeAction(SceneAction action, const ModelObjectList& given, bool saveToHistory,
                                           const UIState* uiStateToBeChanged,
                                           std::shared_ptr<const SceneActionData> data) {
    // Listeners may answer a step of undo or redo with actions to be saved. Those are dropped
    // entirely, not just kept out of the history.
    if (saveToHistory && _isWalking) return;  // it would cut the history short
    const Work work(*this);
    // The caller's list may be the selection, which changes while the action is carried out.
    const SharedModelObjects objects = Share(given);
    SendAnalyticsEvent("Make Action", {{"Action", engine::EnumName(action)}});
    // Must be taken before the action changes anything; it is put into the entry afterwards.
    PreviousDisplay previous = saveToHistory ? DisplayBefore(action, *objects) : PreviousDisplay();
    // Others may answer by actions of their own, which are to be undone first.
    const bool isKept = saveToHistory && AddHistoryAction({action, objects, data});
    // Remembered because answering actions may move the index on. The value is used only if an
    // entry was added.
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
            // When walking, the body may have changed since, and an object that its sex does not
            // show cannot be isolated.
            if (_isWalking && !std::ranges::all_of(*objects, &ModelObject::IsVisibleInSex)) break;
            // Home may have ended the selection since, and without one an isolation has no header to leave it by.
            if (_isWalking && !objects->empty() && !Contains(Body().SelectedObjects(), objects->front()))
                Body().GetSelector()->DoSelect(*objects);
            // Noted before the isolation starts, so that whatever answers to it already finds its
            // objects.
            BeginIsolation(objects);
            Body().DoIsolate(*objects, uiStateToBeChanged);
            break;
        case SceneAction::Deisolate:
            Body().DoDeisolate();
            break;
        case SceneAction::Colorize:
            if (data) SetColors(*objects, data->current);
            break;
        default:
            // Display and exact types change in one batch. The types come second, since they
            // override what ChangeDisplay has set.
            UIStateManager::Instance().ChangeTogether([&] {
                Body().GetSelector()->ChangeDisplay(action, *objects, uiStateToBeChanged);
                if (data) SetTypes(*objects, data->types);
            });
    }
    if (isKept) {
        // The record may cover the whole body, so it is cut down to these objects. For Select the
        // resulting selection is stored as well, which Redo gives back.
        previous.KeepWhatConcerns(*objects);
        _historyActions[entry].previous = std::move(previous);
        if (action == SceneAction::Select) _historyActions[entry].following = PreviousDisplay::OfSelection();
    }
    Tell(action);
}

void BodySceneActionController::Tell(SceneAction action) {
    // During ChangeTogether the announcements are collected; otherwise they go out at once.
    if (_untold)
        _untold->push_back(action);
    else
        OnSceneActionExecuted().Raise(action);
}

void BodySceneActionController::MakeActionIsolate(const ModelObjectPtr& object,
                                                  const std::shared_ptr<SkeletalPartHierarchy>& part,
                                                  bool saveToHistory, const UIState* uiStateToBeChanged,
                                                  bool dontUsePreviousPosition) {
    BeginIsolation(Share({object}));
    // Added before the isolation opens, so the entry belongs to the scene outside, where an undo
    // has to lead.
    if (saveToHistory) AddHistoryAction({SceneAction::Isolate, _isolation.objects});
    Body().DoIsolate(object, part, uiStateToBeChanged, dontUsePreviousPosition);
}

void BodySceneActionController::SelectedIsolatedBodyRegion(IsolatedRegionEnum region) {
    ModelObjectList inside, outside;
    for (const auto& [id, object] : Body().GetBodyModel().ModelObjects)
        if (object->IsFinalBodyObject()) (object->IsIsolatedRegion(region) ? inside : outside).push_back(object);
    // These are two actions and so two entries, unless one of the lists is empty, which
    // CanBeUndone refuses.
    MakeAction(SceneAction::Hide, outside, true);
    MakeAction(SceneAction::Show, inside, true);
}

bool BodySceneActionController::AddHistoryAction(SomavistaAction action) {
    if (!CanBeUndone(action)) return false;
    _left.reset();
    action.scene = PassingScene::Current();
    // With five entries and index 2 the list shrinks to three, the new entry becomes the fourth
    // and the index 3. At index -1 the whole list goes.
    _historyActions.resize(static_cast<std::size_t>(_historyActionIndex) + 1);  // what was undone is gone for good
    _historyActions.push_back(std::move(action));
    ++_historyActionIndex;
    return true;
}

void BodySceneActionController::DoUndo() {
    Tracking::Instance().Send(&ITrackingService::DoUndo);
    if (!CanUndo() || _isWalking) return;
    _isWalking = true;
    // May lower the index, so it has to run before the newest entry is read.
    PassOverEndedIsolations();
    // A copy, because going to the scene can end others, whose entries are then erased from the
    // list.
    const SomavistaAction newest = _historyActions[static_cast<std::size_t>(_historyActionIndex)];
    // Read before GoToScene, which ends the isolation in question.
    const bool isOutside = Body().IsIsolationMode() && newest.scene != PassingScene::Current();
    GoToScene(newest.scene);
    // If the newest entry was made outside the open isolation, leaving that isolation is the whole
    // step: the index stays and _left remembers the way back for a redo. The next undo then takes
    // back the entry itself. An Isolate entry is undone at once, since leaving is what it calls
    // for.
    if (!isOutside || newest.sceneAction == SceneAction::Isolate)
        Undo();
    else
        _left = {_isolation, newest.scene, _historyActionIndex};
    _isWalking = false;
}

// The user has left them by himself, so there is nothing to take back.
void BodySceneActionController::PassOverEndedIsolations() {
    const auto action = [this] { return _historyActions[static_cast<std::size_t>(_historyActionIndex)].sceneAction; };
    // Stops at index 0, so that DoUndo still has an entry to read.
    while (_historyActionIndex > 0 && action() == SceneAction::Isolate && !Body().IsIsolationMode())
        --_historyActionIndex;
}

void BodySceneActionController::Undo() {
    ChangeTogether([this] {
        const int undone = _historyActionIndex;
        const int scene = PassingScene::Current();
        const PreviousDisplay display = PreviousDisplay::OfBody();
        // The helper may go back by more than one entry and returns the new index.
        _historyActionIndex = BodySceneActionUndoHelper::DoUndo(_historyActions, undone);
        if (PassingScene::Current() == scene) display.HideAgain();
        // Runs from the newest undone entry to the oldest, so the earliest record has the last
        // word. If the index goes from 5 to 3, entry 5 gives back first, then 4.
        for (int i = undone; i > _historyActionIndex; --i)
            _historyActions[static_cast<std::size_t>(i)].previous.GiveBack();
    });
}

void BodySceneActionController::ChangeTogether(const std::function<void()>& change) {
    const Work work(*this);
    _untold.emplace();
    UIStateManager::Instance().ChangeTogether(change);
    // Emptied before the announcements go out, so actions that listeners make in answer are
    // announced directly and not collected.
    const std::vector<SceneAction> steps = *std::exchange(_untold, std::nullopt);
    for (const SceneAction step : steps) Tell(step);
}

void BodySceneActionController::BeginIsolation(const SharedModelObjects& objects) {
    // The second value tells whether undo or redo led here; CanBeRepeatedInIsolation asks for it.
    _isolation = {objects, _isWalking};
    _left.reset();
}

bool BodySceneActionController::IsLeftIsolationNext() const {
    // Holds only while the index is where it was on leaving. Any undo of an entry since then makes
    // the return void.
    return _left && _left->entry == _historyActionIndex && !Body().IsIsolationMode();
}

bool BodySceneActionController::IsNextEntryOfHere() const {
    if (_historyActionIndex + 1 >= std::ssize(_historyActions)) return false;
    if (!Body().IsIsolationMode()) return true;
    const SomavistaAction& next = _historyActions[static_cast<std::size_t>(_historyActionIndex + 1)];
    return next.scene == PassingScene::Current() || CanBeRepeatedInIsolation(next);
}

// Of what was undone outside.
bool BodySceneActionController::CanBeRepeatedInIsolation(const SomavistaAction& action) const {
    // In a scene with colours of its own, nothing from outside is repeated.
    if (PassingScene::HasOwnColors(PassingScene::Current())) return false;
    switch (action.sceneAction) {
        case SceneAction::Select:
            // Hidden objects rule out the repetition, since selecting again does not bring them
            // into sight.
            return std::ranges::none_of(*action.modelObjects, &ModelObject::IsHidden);
        case SceneAction::Colorize:
            return true;
        case SceneAction::Deisolate:
            // Ending the isolation is the next step only if the history itself led into it.
            return _isolation.isLedBackTo;
        default:
            return false;
    }
}

void BodySceneActionController::DoRedo() {
    if (!CanRedo() || _isWalking) return;
    _isWalking = true;
    // The isolation that an undo left comes first. Returning to it moves no index, so the entries
    // to redo stay the same.
    IsLeftIsolationNext() ? ReturnToIsolation() : Redo();
    _isWalking = false;
}

void BodySceneActionController::ReturnToIsolation() {
    // A copy, because MakeAction begins an isolation and thereby resets _left.
    const LeftIsolation left = *_left;
    GoToScene(left.scene);
    MakeAction(SceneAction::Isolate, *left.isolation.objects, false);
    // MakeAction has marked the isolation as reached by walking; this restores what it was before
    // it was left.
    _isolation = left.isolation;
}

void BodySceneActionController::Redo() {
    SomavistaAction& next = _historyActions[static_cast<std::size_t>(_historyActionIndex + 1)];
    // Within an isolation the entry is brought here, and the isolation stays open. Otherwise the
    // scene of the entry is sought.
    if (Body().IsIsolationMode())
        MoveHere(next);
    else
        GoToScene(next.scene);
    // Begins after GoToScene, so entries of scenes ended by it are already gone when the index is
    // read again.
    const Work work(*this);
    const SomavistaAction action = _historyActions[static_cast<std::size_t>(++_historyActionIndex)];
    // Not saved again: the entry exists, and while walking a saved action would return without
    // doing anything.
    const auto repeat = [&] {
        MakeAction(action.sceneAction, *action.modelObjects, false, nullptr, action.actionData);
    };
    // A colour alone changes no state of the interface, but panels show it.
    if (action.sceneAction == SceneAction::Colorize) return ChangeTogether(repeat);
    if (action.sceneAction != SceneAction::Select) return repeat();
    // The recorded selection is given back in the same batch, so the repeated selecting and its
    // correction count as one change.
    ChangeTogether([&] {
        repeat();
        action.following.GiveBack();
    });
}

// --- what goes out of the history ---

void BodySceneActionController::ForgetHistory() {
    _left.reset();
    EraseEntries([](const SomavistaAction&) { return true; });
}

// What was done in a passing scene has ended with it, but for what that has left to the one beneath.
void BodySceneActionController::ForgetWhatEnded() {
    // The list is taken out first, so it is empty for scenes that end later. Where the scene had
    // its own colours all its entries go, otherwise just those that change the display; the rest
    // pass to the scene around it, without their recorded types.
    for (const auto& [id, within, colors] : std::exchange(_endedScenes, {})) {
        EraseEntries([&](const SomavistaAction& action) {
            return action.scene == id && (colors == PassingScene::Colors::Own || ChangesDisplay(action));
        });
        for (SomavistaAction& action : _historyActions) {
            if (action.scene != id) continue;
            action.scene = within;
            action.previous.ForgetTypes();
        }
    }
}

void BodySceneActionController::EraseEntries(const std::function<bool(const SomavistaAction&)>& isGone) {
    // Counts what goes among the applied entries before erasing. With five entries, index 3 and
    // entries 1 and 4 going, one of them is applied, so the index becomes 2 and still points at
    // the same entry.
    const auto applied = _historyActions.begin() + (_historyActionIndex + 1);
    const auto gone = std::count_if(_historyActions.begin(), applied, isGone);
    std::erase_if(_historyActions, isGone);
    _historyActionIndex -= static_cast<int>(gone);
}

// After the body was replaced.
void BodySceneActionController::MapModelObjects(const ModelObjectMapping& mapping) {
    const std::vector<SomavistaAction> history = std::exchange(_historyActions, {});
    const int index = std::exchange(_historyActionIndex, -1);
    _left.reset();
    for (std::size_t i = 0; i < history.size(); ++i) {
        SomavistaAction action = Mapped(history[i], mapping);
        if (!CanBeUndone(action)) continue;
        _historyActions.push_back(std::move(action));
        // The index is rebuilt by counting the kept entries up to its old place. With index 1 and
        // entry 0 lost, it becomes 0, which is the former entry 1.
        if (static_cast<int>(i) <= index) ++_historyActionIndex;
    }
}

}  // namespace atlas
