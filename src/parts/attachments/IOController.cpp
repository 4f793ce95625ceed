/*
 * Runs the page that shows where muscles are attached to bones. Show opens it, Reload fetches the
 * sorted rows and sets up the table, and Render brings pins and painted areas up to date. A choice
 * from a row or a pin goes through Select, which looks up the page's own row and hands it to
 * SetSelected. The choice lives in two places: in _lastSelected, and as the special part on an
 * isolated bone. Render reads it back from the bones, so they must be given the new choice before
 * Render is called.
 */
#include "parts/attachments/IOController.h"

#include "body/looks/ModelObjectMaterialSetter.h"
#include "body/looks/ShaderManager.h"
#include "body/model/BodyModelManager.h"
#include "common/GlobalState.h"
#include "common/Tracking.h"
#include "interaction/selection/SkeletalPartPick.h"
#include "parts/editor/Authoring.h"

namespace atlas {

REGISTER_CLASS(IOController);

namespace {

using MaterialType = MaterialLoader::MaterialType;

BodyModelManager& Body() { return BodyModelManager::Instance(); }
bool IsMuscle(const ModelObject& object) { return object.GetParentSystemType() == BodySystemsType::Muscular; }
bool IsSkeletal(const ModelObject& object) { return object.GetParentSystemType() == BodySystemsType::Skeletal; }
MaterialType FadeMaterialOf(const ModelObject& object) {
    return IsMuscle(object) ? MaterialType::Fade2 : MaterialType::Fade3;
}

bool HasSide(const ModelObject& object) {
    return object.BodyPosition() == BodyObjectPosition::Left || object.BodyPosition() == BodyObjectPosition::Right;
}

// Only two different sides rule each other out: a left muscle cannot hold a right bone, but a bone
// or muscle in the middle goes with either side.
bool CanHold(const ModelObject& bone, const ModelObject& muscle) {
    return !HasSide(bone) || !HasSide(muscle) || bone.BodyPosition() == muscle.BodyPosition();
}

// Render passes here for the listed bones each time, so a bone that already shows the same kind,
// part and colours is left alone.
void Display(ModelObject& bone, SpecialSelection display, const SkeletalPartPtr& part, const ShownParts& shown) {
    const bool isSo = bone.SpecialType() == display && bone.SpecialTypeSkeletalHierarchyPart() == part &&
                      bone.SpecialParameters() == shown;
    if (!isSo) bone.SetSpecialType(ModelObjectMaterialSetter::Instance(), Body().GetBodyModel(), display, part, shown);
}

}  // namespace

// --- opening and closing ---

void IOController::Show(const ModelObjectPtr& modelObject, const ContentPtr& area,
                        std::function<void()> onCompletionFinished) {
    if (!modelObject) return;
    // Another object's page is closed first, so that its muscle gets its looks and collider back
    // before _modelObject changes.
    if (IsShown() && modelObject != _modelObject) Close(false);
    if (Open(modelObject, FadeMaterialOf(*modelObject))) {
        SendAnalyticsEvent("Show IO", {{"Model Id", modelObject->ModelObjectId()}});
        Tracking::Instance().Send(&ITrackingService::OnSelectionParts);
        Reload();
        // The rows exist only after Reload, so the area is looked up here. A null area, or one
        // that is not listed, leaves the page without a new pick.
        if (const auto row = std::ranges::find(_hierarchyIOs, area); row != _hierarchyIOs.end()) ShowPicked(*row);
        TakeUpEditing();
    } else {
        FadePageMuscle();
        Render(false);
    }
    if (onCompletionFinished) onCompletionFinished();
}

void IOController::Close(bool deactivatePanel) {
    if (!Leave(deactivatePanel)) return;
    _pageMuscle.HideVisibleMuscles();
    _lastSelected = nullptr;
    OnPartSelectionChange.Raise("", "", NullColor);
    // Default makes the bones plain again, whereas ClearPick leaves all their areas painted.
    SetSelectionInIsolated(nullptr, SpecialSelection::Default);
}

void IOController::Reload() {
    ShaderManager::Instance().AddOverrideForMaterialType(MaterialType::Fade, FadeMaterialOf(*_modelObject));
    FadePageMuscle();
    _hierarchyIOs = Attachments::Sorted(Attachments::Of(*_modelObject), &HierarchyIO::BoneId);
    // The table asks the last callback which row is chosen. It reads _lastSelected and not the
    // bones, so a row whose bone cannot show its area still counts as chosen.
    tableViewController->Setup(
        _modelObject, [this](const SkeletalPartPtr& part) { DidSelectRow(part); },
        [this](const SkeletalPartPtr& part) { DidEditRow(part); },
        [this](const SkeletalPartPtr& part) { return IsSamePart(part, _lastSelected); });
    Render(true);
}

void IOController::FadePageMuscle() {
    if (IsMuscle(*_modelObject)) _pageMuscle.Fade(_modelObject);
}

void IOController::Render(bool forceReloadPins) {
    LineLabelsConroller().Render(
        _modelObject, SkeletalPartHierarchy::CoverType::IO, Visibility::None,
        [this](const SkeletalPartPtr& part) { DidSelectRow(part); }, forceReloadPins, GetBoneOfSelectedPart());
    // Applies the area that the bones already carry once more, since their colours may have
    // changed with the rows or an edit. When no bone carries one, all listed areas are painted.
    SetSelectionInIsolated(GetSelectedPart(), SpecialSelection::InsertionOrigin);
    ShowChosenMuscle();
}

// --- the bones ---

ModelObjectPtr IOController::GetBoneOfSelectedPart() {
    for (const ModelObjectPtr& object : Body().IsolatedObjects())
        if (IsSkeletal(*object) && object->SpecialTypeSkeletalHierarchyPart()) return object;
    return nullptr;
}

SkeletalPartPtr IOController::GetSelectedPart() {
    const ModelObjectPtr bone = GetBoneOfSelectedPart();
    return bone ? bone->SpecialTypeSkeletalHierarchyPart() : nullptr;
}

// A muscle holds on to the bones of its own side, and to those in the middle.
std::vector<engine::Color> IOController::ColorsOn(const ModelObject& bone) const {
    std::vector<engine::Color> colors;
    if (!CanHold(bone, *_modelObject)) return colors;
    for (const HierarchyIOPtr& row : _hierarchyIOs)
        if (row->BoneId == bone.GetNormalizedObjectId()) colors.push_back(row->GetColor());
    // The area that an edited row had stays in sight, so that another tap can give it back.
    const auto before = std::dynamic_pointer_cast<HierarchyIO>(RowBeforeEdit());
    if (before && before->BoneId == bone.GetNormalizedObjectId() &&
        std::ranges::find(colors, before->GetColor()) == colors.end())
        colors.push_back(before->GetColor());
    return colors;
}

// Without an area every listed bone shows all of its own; with one, the other bones are plain.
void IOController::SetSelectionInIsolated(const SkeletalPartPtr& part, SpecialSelection display) {
    const auto area = std::dynamic_pointer_cast<HierarchyIO>(part);
    // Walks over a copy, so the loop stays valid even if the isolated objects change while a bone
    // is being displayed.
    for (const ModelObjectPtr& bone : ModelObjectList(Body().IsolatedObjects())) {
        ShownParts shown;
        if (IsSkeletal(*bone)) shown.colors = ColorsOn(*bone);
        // Without colours there is nothing of this page on the object, so its display is not
        // touched. Muscles always end here, as only bones are given colours.
        if (shown.colors.empty()) continue;
        // A bone in the middle carries the areas of both sides, so it is told which side the
        // page's muscle is on.
        if (IsMuscle(*_modelObject) && !HasSide(*bone)) shown.side = _modelObject->BodyPosition();
        if (bone == _modelObject && RowBeforeEdit()) shown.colors.clear();  // all that is painted, for authors to tap
        // With rows on bones A and B and an area of A picked, B turns plain and A shows the area.
        // With no area, both show all their own.
        if (display == SpecialSelection::Default || (area && area->BoneId != bone->GetNormalizedObjectId()))
            Display(*bone, SpecialSelection::Default, nullptr, {});
        else
            Display(*bone, display, area, shown);
    }
}

// --- picking an area ---

void IOController::Select(const PartOnSide& picked, bool isClickedByUser) {
    const SkeletalPartPtr& part = picked.part;
    auto row = std::ranges::find(_hierarchyIOs, part);
    // The same part may arrive as another object, for instance from before a reload, so equality
    // is tried when identity fails.
    if (row == _hierarchyIOs.end())
        row = std::ranges::find_if(_hierarchyIOs, [&](const HierarchyIOPtr& own) { return IsSamePart(own, part); });
    // Passes a copy of the pointer, which keeps the row alive even if _hierarchyIOs is filled anew
    // during the call.
    if (IsShown() && row != _hierarchyIOs.end()) SetSelected(HierarchyIOPtr(*row), isClickedByUser);
}

void IOController::SetSelected(const HierarchyIOPtr& area, bool isClickedOnBody) {
    // Must be read before the bones are given the new area, which would make every choice look
    // like a repeated one. A repeated choice from the list clears the pick; a tap on the body
    // keeps it.
    const bool isSame = IsSamePart(area, _modelObject->SpecialTypeSkeletalHierarchyPart());
    const Attachments::Names names = tableViewController->TitleOf(*area);
    OnPartSelectionChange.Raise(names.name, names.latin, area->GetColor());
    if (isSame && !isClickedOnBody) {
        ClearPick();
    } else {
        _lastSelected = area;
        SetSelectionInIsolated(area, SpecialSelection::InsertionOrigin);
    }
    TurnTo(area);
    tableViewController->DidSelectPart(area, isClickedOnBody);
    Render(false);
}

// As it was when a tool took the page's place: the camera stays.
void IOController::ShowPicked(const HierarchyIOPtr& area) {
    _lastSelected = area;
    SetSelectionInIsolated(area, SpecialSelection::InsertionOrigin);
    // True stands for a tap on the body: a row that is already open then stays open instead of
    // being closed.
    tableViewController->DidSelectPart(area, true);
    Render(false);
}

void IOController::ClearPick() {
    _lastSelected = nullptr;
    OnPartSelectionChange.Raise("", "", NullColor);
    // InsertionOrigin without an area paints every listed area again.
    SetSelectionInIsolated(nullptr, SpecialSelection::InsertionOrigin);
}

void IOController::OnOutsideObjectClicked() {
    // Has to come before ClearPick, which empties the _lastSelected that is tested here.
    if (_lastSelected && GlobalState::IsPhone() && IsMuscle(*_modelObject)) FrameAllIsolated();
    ClearPick();
    tableViewController->DeselectAll();
    Render(false);
}

// --- authoring ---

// The muscle stays see-through, so that the author sees what he taps.
void IOController::OnEditingBegins() { SetSelectionInIsolated(_lastSelected, SpecialSelection::InsertionOrigin); }

// Returns false for a hit that the row cannot use, and leaves the row unchanged. An accepted hit
// may bring a new colour and view, so the pins are rebuilt at the end.
bool IOController::SelectingPartCatcher(SkeletalPartHierarchy& part, const engine::MeshHit& hit) {
    const ModelObjectPtr bone = Body().FindBy(hit.hitObject.Get());
    // A place on another bone would mean nothing on the row's own, and a plain bone has no colour to read.
    if (!bone || bone->GetNormalizedObjectId() != dynamic_cast<HierarchyIO&>(part).BoneId) return false;
    if (bone->IsSkeletalSpecialType()) TakeColor(part, *bone, hit);
    Authoring::StoreView(part, *bone, hit.hitPoint);
    part.BodyRotation = Authoring::BodyRotationFor(*_modelObject);  // both muscles may hold on to one bone
    Render(true);
    return true;
}

}  // namespace atlas
