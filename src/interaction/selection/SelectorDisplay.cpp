// The selector's changes of selection and display.
#include "body/looks/ModelObjectMaterialSetter.h"
#include "body/model/BodyModelManager.h"
#include "body/model/CoverTypes.h"
#include "common/Tracking.h"
#include "content/registry/HierarchyWrapper.h"
#include "engine/base/Log.h"
#include "interaction/camera/ObjectZoomer.h"
#include "interaction/selection/BodySceneActionController.h"
#include "interaction/selection/Selector.h"
#include "state/UIStateManager.h"

namespace atlas {

namespace {

// The look of the structures and the selection in the UI state are two separate things: Dress and
// Undress change the first, WithSelected and ChangeState the second. Each operation below has to
// keep both in step.
BodyModelManager& Body() { return BodyModelManager::Instance(); }

// Takes its first list by value, so the caller's list stays as it was. The order of the two lists
// matters, as Selectable keeps the first of two equal entries.
ModelObjectList Joined(ModelObjectList first, const ModelObjectList& second) {
    first.insert(first.end(), second.begin(), second.end());
    return first;
}

// Each once, at its first place. Groups and the history also hold structures that this body does not have.
SharedModelObjects Selectable(ModelObjectList objects) {
    // Two entries are the same when they point to the same object. A structure that this body
    // lacks fails the first test and is dropped before it gets into the set.
    std::unordered_set<const ModelObject*> known;
    std::erase_if(objects, [&](const ModelObjectPtr& object) {
        return !object->IsVisibleInSex() || !known.insert(object.get()).second;
    });
    return Share(std::move(objects));
}

// Groups have no display of their own.
void Dress(const ModelObjectList& objects, SelectionType type, const UIState* targetState = nullptr) {
    // A group may stay in the selection list, but it is passed over here. The target state is for
    // a caller whose new state is not yet the current one.
    for (const ModelObjectPtr& object : objects)
        if (object->IsFinalBodyObject())
            object->SetSelectionType(ModelObjectMaterialSetter::Instance(), type, targetState);
}

void Undress(const ModelObjectPtr& object) {
    if (object->IsFinalBodyObject()) object->Deselect(ModelObjectMaterialSetter::Instance(), Body().GetBodyModel());
}

void UndressSelected() {
    // Walks a copy, so the loop does not depend on what Deselect does to the body's own list. An
    // object in the list whose display no longer counts as selected keeps that display.
    for (const ModelObjectPtr& object : ModelObjectList(Body().SelectedObjects()))
        if (object->IsSelected()) Undress(object);
}

// Hands out a copy. Further changes build new states from it, and the one behind the pointer is
// not written to.
UIState StateToChange(const UIState* given) { return given ? *given : UIStateManager::Instance().CurrentState(); }

// Builds the new state without committing it; that is left to the caller.
UIState WithSelected(const UIState& state, SharedModelObjects selected) {
    return state.ChangeBodySelectionState(state.BodySelectionState()->ChangeSelected(std::move(selected)));
}

}  // namespace

// --- the selection ---

void Selector::DoSelect(const ModelObjectList& objects, const UIState* uiStateToBeChanged) {
    const UIState state = StateToChange(uiStateToBeChanged);
    // New objects go before the earlier ones: with A and B selected, adding C gives C, A, B.
    // Adding B gives B, A, since its second place is dropped. Without multiple selection the new
    // objects replace the old ones.
    const SharedModelObjects selected =
        Selectable(_isMultSelect ? Joined(objects, state.BodySelectionState()->Selected()) : objects);
    // The old selection has to lose its look before the new one gets it. The other way round, an
    // object that is in both would end up undressed.
    UndressSelected();
    Dress(*selected, SelectionType::Selected);
    UIStateManager::Instance().ChangeState(WithSelected(state, selected));
}

UIState Selector::DoSelectWithoutStateChange(const ModelObjectList& objects, const UIState* uiStateToBeChanged) {
    const UIState state = StateToChange(uiStateToBeChanged);
    // Here the earlier objects keep their places: A and B followed by C gives A, B, C, unlike in
    // DoSelect.
    const SharedModelObjects selected =
        Selectable(_isMultSelect ? Joined(state.BodySelectionState()->Selected(), objects) : objects);
    const UIState changed = WithSelected(state, selected);
    UndressSelected();
    // The new state is handed over because the current state still holds the old selection while
    // the objects are dressed.
    Dress(*selected, SelectionType::Selected, &changed);
    return changed;
}

void Selector::DoDeselect(const ModelObjectList& toRemove, const UIState* uiStateToBeChanged) {
    UIState state = StateToChange(uiStateToBeChanged);
    if (Body().IsIsolationMode()) {
        // The body comes back, with the layers and the selection from before.
        Body().DoDeisolate();
        // The state was copied before the isolation ended, so its selection is out of date by now.
        // It is replaced by the one that DoDeisolate left behind, while the rest of the given
        // state is kept.
        state = state.ChangeBodySelectionState(UIStateManager::Instance().CurrentState().BodySelectionState());
    }
    // What stays is worked out from the body's selected objects, read after a possible end of
    // isolation. Objects in toRemove that are not selected have no effect.
    ModelObjectList kept;
    for (const ModelObjectPtr& object : ModelObjectList(Body().SelectedObjects())) {
        if (Contains(toRemove, object))
            Undress(object);
        else
            kept.push_back(object);
    }
    // The isolated object is cleared in any case, also when no isolation was on. If nothing was
    // kept, the selection becomes empty.
    const auto selection = state.BodySelectionState()->ChangeIsolated(nullptr)->ChangeSelected(Share(std::move(kept)));
    UIStateManager::Instance().ChangeState(state.ChangeBodySelectionState(selection));
}

void Selector::DeselectAllObjects() {
    // Goes through the action controller, like the Select methods below, in place of calling
    // DoDeselect directly.
    BodySceneActionController::Instance().MakeAction(SceneAction::Deselect, Body().SelectedObjects(), true);
}

void Selector::SelectAllSubobjects(const ModelObjectPtr& object) {
    // A body system and a body region are opened up into their structures; any other object is
    // selected by itself. Of the three, the region is the one for which a zoom is asked for here.
    if (const auto system = std::dynamic_pointer_cast<BodySystemObject>(object)) return SelectBodySystem(*system);
    if (const auto region = std::dynamic_pointer_cast<BodyRegion>(object)) return SelectBodyRegion(*region, true);
    BodySceneActionController::Instance().MakeAction(SceneAction::Select, {object}, true);
}

void Selector::SelectBodySystem(const BodySystemObject& system) {
    BodySceneActionController::Instance().MakeAction(SceneAction::Select, system.RelatedModelObjects(), true);
}

void Selector::SelectBodyRegion(const BodyRegion& region, bool zoomOnObjects) {
    const auto isInRegion = [&](const ModelObjectPtr& object) {
        // Groups are sorted out before the look-up, so that they are not logged as structures
        // without a row. A structure that has no row is logged and left out.
        if (object->GetBodyObjectType() != BodyObjectType::ModelObjectType) return false;
        const AbstractObjectHierarchy* row = HierarchyWrapper::Instance().GetObjectHierarchy(*object);
        if (!row) engine::LogInfo("model object does not have corresponding hierarchy!" + object->ToString());
        return row && row->IsPartOfBodyRegion(region.ObjectId());
    };
    ModelObjectList inside;
    if (const BodySystemObject* system = region.ParentBodySystem())
        std::copy_if(system->RelatedModelObjects().begin(), system->RelatedModelObjects().end(),
                     std::back_inserter(inside), isInRegion);
    // A region without a parent system ends here too, as nothing was collected. The selection and
    // the camera then stay as they are.
    if (inside.empty()) return engine::LogError("no model objects found for selection!");
    BodySceneActionController::Instance().MakeAction(SceneAction::Select, inside, true);
    if (zoomOnObjects) ObjectZoomer().Zoom(inside);
}

// --- the display ---

SpecialSelection Selector::ConvertCovertType(SkeletalPartHierarchy::CoverType coverType) {
    using CoverType = SkeletalPartHierarchy::CoverType;
    // The prefix atlas:: is needed: inside the class the plain name finds this member, which hides
    // the free function that takes two arguments.
    return coverType == CoverType::Foramen || coverType == CoverType::IO ? SpecialSelection::Default
                                                                         : atlas::ConvertCovertType(coverType, false);
}

namespace {

// Makes a plain function out of an event and its arguments, so that the constant table below can
// hold a pointer to it. Track<&Events::OnSelectionFade, true> sends that event with true.
template <auto Operation, auto... Arguments>
void Track() {
    Tracking::Instance().Send(Operation, Arguments...);
}

// What ChangeDisplay has to do for one action; a new action of this sort needs a row in the table
// and perhaps no further code.
struct DisplayChange {
    SceneAction action;
    // Null when the action is not tracked.
    void (*track)();
    // Given to the listed structures themselves, also for HideOthers and FadeOthers, where the
    // effect is meant for the rest.
    SelectionType type;
    bool withMasters;  // also of everything that shares a master object with the structures
    // Hidden structures are taken out of the list first, so that they keep their display.
    bool skipsHidden;
};

using Events = ITrackingService;
// Show and ShowOthers have equal rows apart from the action; ChangeDisplay tells them apart by
// widening the list for ShowOthers.
constexpr std::array DisplayChanges{
    DisplayChange{SceneAction::Hide, Track<&Events::OnSelectionHide>, SelectionType::Hide, true, false},
    DisplayChange{SceneAction::HideAllOthers, Track<&Events::OnSelectionHideAllOthers>, SelectionType::HideOthers,
                  false, false},
    DisplayChange{SceneAction::Show, nullptr, SelectionType::Default, false, false},
    DisplayChange{SceneAction::ShowOthers, nullptr, SelectionType::Default, false, false},
    DisplayChange{SceneAction::Fade, Track<&Events::OnSelectionFade, true>, SelectionType::Fade, true, false},
    DisplayChange{SceneAction::RemoveFade, Track<&Events::OnSelectionFade, false>, SelectionType::Default, true, false},
    DisplayChange{SceneAction::FadeOthers, Track<&Events::OnSelectionFadeOthers>, SelectionType::FadeOthers, false,
                  true},
};

ModelObjectList NotHidden(const ModelObjectList& objects) {
    ModelObjectList shown;
    std::copy_if(objects.begin(), objects.end(), std::back_inserter(shown),
                 std::not_fn(std::mem_fn(&ModelObject::IsHiddenType)));
    return shown;
}

bool AnySelected(const ModelObjectList& objects) {
    return std::ranges::any_of(objects, std::mem_fn(&ModelObject::IsSelected));
}

// Goes down the tree and puts each parent before its children. The object it starts from is not
// added.
void AddWithChildren(const ModelObject& object, ModelObjectList& found) {
    for (const ModelObjectPtr& child : object.Children()) {
        found.push_back(child);
        AddWithChildren(*child, found);
    }
}

// Everything in the body systems of the objects.
ModelObjectList WholeSystemsOf(const ModelObjectList& objects) {
    // Several objects may share a system; the set makes sure that its tree is walked once. An
    // object without a system adds nothing.
    std::set<const BodySystemObject*> systems;
    ModelObjectList all;
    for (const ModelObjectPtr& object : objects)
        if (const BodySystemObject* system = object->ParentBodySystem(); system && systems.insert(system).second)
            AddWithChildren(*system, all);
    return all;
}

// Without the objects themselves.
ModelObjectList MasterObjectsOf(const ModelObjectList& objects) {
    // The set starts with the given objects, so neither they nor a master found twice get into the
    // result.
    std::set<ModelObjectPtr> known(objects.begin(), objects.end());
    ModelObjectList masters;
    for (const ModelObjectPtr& object : objects)
        for (const ModelObjectPtr& related : object->GetMasterObjectModels(Body().GetBodyModel()))
            if (known.insert(related).second) masters.push_back(related);
    return masters;
}

}  // namespace

void Selector::ChangeDisplay(SceneAction action, const ModelObjectList& objects, const UIState* uiStateToBeChanged) {
    const auto change = std::find_if(DisplayChanges.begin(), DisplayChanges.end(),
                                     [&](const DisplayChange& candidate) { return candidate.action == action; });
    // An action without a row, such as Select or Isolate, ends here with nothing tracked and no
    // state changed.
    if (change == DisplayChanges.end()) return;
    if (change->track) change->track();

    const UIState state = StateToChange(uiStateToBeChanged);
    ModelObjectList changed = action == SceneAction::ShowOthers ? WholeSystemsOf(objects)
                              : change->skipsHidden             ? NotHidden(objects)
                                                                : objects;
    if (change->withMasters) {
        // Hidden masters are left out, otherwise RemoveFade on one structure would give a hidden
        // relative the default display and bring it back into view.
        const ModelObjectList masters = NotHidden(MasterObjectsOf(objects));
        changed.insert(changed.end(), masters.begin(), masters.end());
    }
    // Asked before the loop, which gives the objects new displays and may change what IsSelected
    // answers.
    const bool hidesSelected = IsHiddenType(change->type) && AnySelected(changed);
    // Dressed one by one, because the mark depends on whether that very object is selected.
    for (const ModelObjectPtr& object : changed) Dress({object}, WithMark(change->type, object->IsSelected()));

    // The selection comes from the body, even when a state was given; the other contents of the
    // given state are kept.
    SharedModelObjects selected = Body().GetSelectionState().SelectedList();
    // Hiding one selected structure ends the whole selection: if A and B are selected and A gets
    // hidden, B is deselected as well.
    if (hidesSelected) {
        UndressSelected();
        selected = Share({});
    }
    UIStateManager::Instance().ChangeState(WithSelected(state, selected));
}

}  // namespace atlas
