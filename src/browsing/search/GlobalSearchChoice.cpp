// What the search does with the result that the user has chosen.
#include "body/looks/ModelObjectMaterialSetter.h"
#include "body/model/BodyModelManager.h"
#include "body/model/CoverTypes.h"
#include "browsing/search/GlobalSearchController.h"
#include "common/GlobalState.h"
#include "engine/base/Log.h"
#include "engine/ui/InputField.h"
#include "interaction/camera/ObjectZoomer.h"
#include "interaction/selection/BodySceneActionController.h"
#include "interaction/selection/Selector.h"
#include "parts/pins/SkeletalPartsLineLabelsController.h"
#include "selection/multiple/PhoneGroupStrip.h"
#include "state/UIStateManager.h"

namespace atlas {

using engine::NextFrame;
using engine::Routine;
using engine::RoutineRunner;

namespace {

// Asked for at each call and not kept, so a coroutine that has waited some frames sees the state
// as it is then.
BodyModelManager& Body() { return BodyModelManager::Instance(); }
BodySceneActionController& Actions() { return BodySceneActionController::Instance(); }
const UIState& CurrentState() { return UIStateManager::Instance().CurrentState(); }

// Null for every other result, groups of bones included.
SkeletalPartPtr AsPartOfABone(const ContentUnitPtr& result) {
    using enum SkeletalPartHierarchy::CoverType;
    const auto row = std::dynamic_pointer_cast<SkeletalPartHierarchy>(result);
    // A failed cast gives null, and so do rows of the type Parent or Bone. The callers use the
    // result both as the answer and as the part itself.
    return row && row->EnumCoverType() != Parent && row->EnumCoverType() != Bone ? row : nullptr;
}

// What else is isolated has a page and a view of its own, in which a part of the bone would be lost.
bool IsIsolatedForItself(const ModelObjectPtr& bone) {
    // True when the bone comes first among the isolated objects and is the whole selection. The
    // check for an empty list has to stand before front(). With a second object selected the lists
    // differ, and DidSelectRow leaves the isolation.
    const ModelObjectList& isolated = Body().IsolatedObjects();
    return !isolated.empty() && isolated.front() == bone && Body().SelectedObjects() == ModelObjectList{bone};
}

// Gathers the masters of all targets, each once and in the order found, so that they are shown by
// one action. Both ways of selecting call it before they select. Without masters no action is
// made.
void ShowMasterObjects(const ModelObjectList& targets) {
    ModelObjectList masters;
    for (const ModelObjectPtr& target : targets)
        for (const ModelObjectPtr& master : target->GetMasterObjectModels(Body().GetBodyModel()))
            if (!Contains(masters, master)) masters.push_back(master);
    if (!masters.empty()) Actions().MakeAction(SceneAction::Show, masters, true);
}

// Starts the move of the camera and returns the seconds that TurnToPart waits for it. A hit
// position of zero counts as missing: that is logged, the camera stays, and the wait of 0 lets the
// part be marked all the same.
float FocusOnPart(const ModelObjectPtr& bone, const SkeletalPartHierarchy& part) {
    if (part.HitPosition != engine::Vector3(0)) return ObjectZoomer().IsolationFocus(bone, part, false, true, false);
    engine::LogError("there is no hti position for the partHierarchy: " + part.Latin());
    return 0;
}

// A landmark has no area that could be seen.
void ShowPinOfLandmark(const ModelObjectPtr& bone, const SkeletalPartPtr& part) {
    constexpr auto Landmark = SkeletalPartHierarchy::CoverType::Landmark;
    auto* pins = SkeletalPartsLineLabelsController::Instance();
    if (!pins) return;
    if (part->EnumCoverType() != Landmark) return pins->Close();
    pins->Render(bone, Landmark, Visibility::None, nullptr);
    pins->Render(bone, Landmark, Visibility::None, nullptr);  // leaves that of the chosen one alone
}

// The part is chosen a moment after its bone is isolated.
Routine ShowPinWhenChosen(ModelObjectPtr bone, SkeletalPartPtr part) {
    // An upper bound, so that the routine ends by itself when the part never gets chosen: 120
    // frames are two seconds at 60 frames per second. Then no pin is touched.
    constexpr int MostFrames = 120;
    for (int frame = 0; frame < MostFrames; ++frame) {
        // Both are needed: the isolation has begun, and the bone carries this very part, not one
        // from an earlier choice.
        if (Body().IsIsolationMode() && bone->SpecialTypeSkeletalHierarchyPart() == part)
            co_return ShowPinOfLandmark(bone, part);
        co_await NextFrame();
    }
}

// Used when the bone is already isolated, so only the camera and the marked part change. The block
// is a local of the coroutine and thus spans the wait as well as the marking after it. Bone and
// part are taken by value, since the references of the caller may be gone after the first wait.
Routine TurnToPart(ModelObjectPtr bone, SkeletalPartPtr part) {
    const InputBlock block("Focusing on a skeletal part/surface", nullptr);
    co_await engine::RealSeconds(FocusOnPart(bone, *part));
    // Comes after the wait, so the part is marked when the time for the turn is over. The special
    // parameters of the bone are handed back as they were.
    bone->SetSpecialType(ModelObjectMaterialSetter::Instance(), Body().GetBodyModel(),
                         ConvertCovertType(part->EnumCoverType(), true), part, bone->SpecialParameters());
    ShowPinOfLandmark(bone, part);
}

}  // namespace

void GlobalSearchController::DidSelectRow(int index) {
    if (index < 0 || index >= std::ssize(_filteredCells)) return;
    // Stands before the check for a group row, so a tap on a heading deselects the rows too.
    if (StaysOpen())
        for (const SearchRow& row : _filteredCells) row->Deselect();
    if (_filteredCells[index]->searchCellType == TableViewCellType::Group) return;

    const ContentUnitPtr result = GetBodyObject(index);
    engine::LogInfo(engine::Format("clicked object with index: {0} name: {1}", index, result->GetName()));
    // Looked up here to decide about the isolation, and once more in DoDidSelectRow after its
    // wait. A result without objects ends here, before anything in the scene has changed; the
    // routine takes front() and counts on that.
    const ModelObjectList objects = ObjectsOf(result);
    if (objects.empty()) return;
    // The isolation stays only if the panel does, the result is a part, and its bone is what is
    // isolated and selected. Another part of the same bone then needs just a turn of the camera.
    const bool keepsIsolation = StaysOpen() && AsPartOfABone(result) && IsIsolatedForItself(objects.front());
    if (Body().IsIsolationMode() && !keepsIsolation)
        Actions().MakeAction(SceneAction::Deisolate, Body().IsolatedObjects(), false);
    // Of two quick taps the second wins: the first may still be waiting for input to be enabled.
    _choice.Stop();
    _choice = RoutineRunner::Start(DoDidSelectRow(index, result), this);
}

// The structure itself, the bone of a part, or what a region or group covers.
ModelObjectList GlobalSearchController::ObjectsOf(const ContentUnitPtr& contentUnit) {
    // A region is replaced by its children, while another structure stands for itself.
    // DoDidSelectRow tells the two apart by whether the first object is the result.
    if (const auto object = std::dynamic_pointer_cast<ModelObject>(contentUnit))
        return object->GetBodyObjectType() == BodyObjectType::BodyRegionType ? object->Children()
                                                                             : ModelObjectList{object};
    if (const SkeletalPartPtr part = AsPartOfABone(contentUnit)) {
        const ModelObjectPtr bone = Body().FindBy(part->ModelObjectId());
        return bone ? ModelObjectList{bone} : ModelObjectList();
    }
    // The cast is not checked at run time, so what gets here must be an AbstractObjectContent. The
    // index offers no skeletal rows of the type Parent or Bone, which would pass the test for
    // parts and arrive here.
    const auto group = Groups().Data().find(std::static_pointer_cast<AbstractObjectContent>(contentUnit));
    return group == Groups().Data().end() ? ModelObjectList() : group->second;
}

// Waits until interaction is enabled, then takes one of three ways: a part isolates its bone, a
// structure is clicked, a region or group is selected as a whole. The row is marked after the
// wait; the index still fits then, because Search stops this routine before it replaces the rows.
Routine GlobalSearchController::DoDidSelectRow(int index, ContentUnitPtr contentUnit) {
    while (!GlobalState::IsInteractionEnabled()) co_await NextFrame();
    const ModelObjectList objects = ObjectsOf(contentUnit);
    if (const SkeletalPartPtr part = AsPartOfABone(contentUnit)) {
        co_await NextFrame();
        MarkRow(index);
        SelectSkeletalPartOrSurface(objects.front(), part);
        // Last on purpose: on the phone this closes the search, and FollowOpened then stops
        // _choice, which is this routine. What SelectSkeletalPartOrSurface started runs under
        // doWait and goes on.
        GiveWay();
        co_return;
    }
    Body().GetSelector()->DeselectAllObjects();
    const bool isStructure = objects.front() == contentUnit;
    if (isStructure && StaysOpen())
        MarkRow(index);
    else
        ResetSelection();
    // Started as a routine of its own and not awaited. DoSelectMultiple closes the phone's search
    // first and works on afterwards; under _choice it would be stopped by that closing.
    RoutineRunner::Start(isStructure ? DoClickOnTarget(objects.front()) : DoSelectMultiple(objects, contentUnit), this);
}

Routine GlobalSearchController::DoClickOnTarget(ModelObjectPtr target) {
    ShowMasterObjects({target});
    co_await NextFrame();
    const UIState state = CurrentState().ChangeIsMultipleSelectPanelOpened(false);
    // The state is a local of the coroutine, so the pointer to it stays valid during the call.
    // GiveWay follows a frame later, as the last step.
    Body().GetSelector()->ClickedOn(target, {.forceToSelect = true, .uiStateToBeChanged = &state});
    co_await NextFrame();
    GiveWay();
}

Routine GlobalSearchController::DoSelectMultiple(ModelObjectList targets, ContentUnitPtr group) {
    GiveWay();
    co_await NextFrame();
    // A group covers structures of both sexes, and those that the present one lacks are dropped.
    // The list is a copy, so the group in the hierarchy keeps its members.
    std::erase_if(targets, [](const ModelObjectPtr& target) { return !target->IsVisibleInSex(); });
    if (targets.empty()) co_return;
    ShowMasterObjects(targets);
    PhoneGroupStrip::NameGroup(group, targets);
    const UIState state = CurrentState().ChangeIsMultipleSelectPanelOpened(false);
    Actions().MakeAction(SceneAction::Select, targets, true, &state);
    ObjectZoomer().IsolationFocus(targets, {.resetModelToDefaultPosition = true});
}

// If the scene is still isolated here, DidSelectRow has kept it for this bone, and a turn is
// enough. Otherwise the bone is selected first and then isolated with the part. An earlier wait is
// stopped, or it could show the pin of the previous part.
void GlobalSearchController::SelectSkeletalPartOrSurface(const ModelObjectPtr& bone, const SkeletalPartPtr& part) {
    doWait.Stop();
    if (Body().IsIsolationMode()) {
        doWait = RoutineRunner::Start(TurnToPart(bone, part), this);
        return;
    }
    Body().GetSelector()->DeselectAllObjects();  // in the history, so that undo finds its way back
    Body().GetSelector()->ClickedOn(bone);
    Actions().MakeActionIsolate(bone, part, true);
    if (StaysOpen()) doWait = RoutineRunner::Start(ShowPinWhenChosen(bone, part), this);
}

// On tablets the next words are typed at once.
void GlobalSearchController::GiveWay() const {
    // The user may have closed the search during the waits; then the input field must not take the
    // focus again.
    if (!CurrentState().IsGlobalSearchOpened()) return;
    if (StaysOpen())
        _inputField->FocusToReplace();
    else
        UIStateManager::Instance().ChangeGlobalSearchOpened(false);
}

}  // namespace atlas
