/*
 * Keeps a bone, its list and its pins agreed on one chosen part. The choice itself lives in the
 * bone; the page adds the kind that is listed and the part it last drew. Rows, pins and taps on
 * the body meet in SetSelected, which switches the list if the part has no row there, then goes on
 * to Choose or ChooseAgain. Both write to the bone through Display, and Render then draws the pins
 * and notes what is shown. SetupModels goes the other way and lets the list follow a choice that
 * the bone already has.
 */
#include "parts/bones/SkeletalPartsController.h"

#include "body/looks/ModelObjectMaterialSetter.h"
#include "body/model/BodyModelManager.h"
#include "common/EnumExtensions.h"
#include "common/GlobalState.h"
#include "common/Tracking.h"
#include "engine/rays/RayShape.h"
#include "interaction/selection/SkeletalPartPick.h"
#include "parts/editor/Authoring.h"

namespace atlas {

REGISTER_CLASS(SkeletalPartsController);

namespace {

using Kind = SkeletalPartHierarchy::CoverType;

// Parts go before surfaces. A bone that has surfaces but no parts opens on Surface, and one with
// neither on All.
Kind FirstKindOf(const ModelObject& bone) {
    for (const Kind kind : {Kind::Part, Kind::Surface})
        if (SkeletalPartsTree::ListsAny(bone, kind)) return kind;
    return Kind::All;
}

// Landmarks and openings are mere places. They take no colour, and SetSelected sends them to the
// list of all kinds.
bool HasArea(Kind kind) { return kind == Kind::Part || kind == Kind::Surface || kind == Kind::IO; }

SpecialSelection DisplayOf(Kind kind) { return ConvertCovertType(kind, false); }

}  // namespace

// --- opening and closing ---

void SkeletalPartsController::Show(const ModelObjectPtr& modelObject, const ContentPtr&,
                                   std::function<void()> onCompletionFinished) {
    if (!modelObject) return;
    const bool isNew = Open(modelObject, MaterialLoader::MaterialType::Fade3);
    // A phone keeps the kind that was listed before.
    if (isNew && !GlobalState::IsPhone()) ChangeCoverTypeShown(FirstKindOf(*modelObject));
    if (isNew) Tracking::Instance().Send(&ITrackingService::OnSelectionParts);
    // The same bone may come again with another part chosen elsewhere. Only then are the list and
    // its kind worked out anew; otherwise a redraw is enough.
    if (isNew || modelObject->SpecialTypePart() != _shownPart)
        SetupModels();
    else
        Render(false);
    if (isNew) TakeUpEditing();
    if (onCompletionFinished) onCompletionFinished();
}

void SkeletalPartsController::Close(bool deactivatePanel) {
    if (Leave(deactivatePanel)) OnPartSelectionChange.Raise(nullptr);
}

void SkeletalPartsController::ChangeCoverTypeShown(CoverType coverType) {
    _coverType = coverType;
    OnSwitchedCoverType.Raise(coverType);
}

// A hidden page remembers the new kind and tells the listeners, but leaves the bone as it is.
void SkeletalPartsController::SwitchCoverType(CoverType coverType) {
    Tracking::Instance().Send(&ITrackingService::OnSelectionSwitchType);
    ChangeCoverTypeShown(coverType);
    if (!IsShown()) return;
    // This must come before SetupModels, which would find a part still chosen and set the kind
    // back to that part's.
    Display(DisplayOf(coverType));
    SetupModels();
    HintAtTap();
}

void SkeletalPartsController::SetupModels() {
    UsageValues values{{"Model Id", _modelObject->ModelObjectId()}};
    if (const SkeletalPartPtr chosen = _modelObject->SpecialTypeSkeletalHierarchyPart()) {
        ChangeCoverTypeShown(ConvertCovertType(_modelObject->SpecialType()));
        // Openings have no list of their own; their rows are in the list of all kinds.
        if (_coverType == CoverType::Foramen) ChangeCoverTypeShown(CoverType::All);
        values["Content Id"] = chosen->GetLatin();
        values["Content Type"] = chosen->Type();
    }
    SendAnalyticsEvent("Show Skeletal Parts Controller", std::move(values));
    SetupTable();
    Render(false);
}

void SkeletalPartsController::SetupTable() {
    tableViewController->Setup(
        _modelObject, _coverType, [this](const SkeletalPartPtr& part) { DidSelectRow(part); },
        [this](const SkeletalPartPtr& part) { DidEditRow(part); });
}

// The order of the checks matters. A chosen part that changed its kind is followed before the old
// list is tested for being empty, because SwitchCoverType would drop the choice.
void SkeletalPartsController::Reload() {
    // An edit may have made a landmark of the chosen part, which has its row in another list then.
    if (const SkeletalPartPtr chosen = Chosen(); chosen && !Lists(chosen->EnumCoverType())) {
        Deselect();
        return ChooseInThisView(chosen);
    }
    // An edit may have taken the last row out of this list.
    if (_coverType != CoverType::IO && !SkeletalPartsTree::ListsAny(*_modelObject, _coverType)) {
        // SwitchCoverType clears the choice on the bone without raising OnPartSelectionChange, so
        // Deselect does that first.
        Deselect();
        return SwitchCoverType(FirstKindOf(*_modelObject));
    }
    // An edit may have given the chosen part another name.
    if (const SkeletalPartPtr chosen = _modelObject->SpecialTypeSkeletalHierarchyPart())
        OnPartSelectionChange.Raise(chosen);
    SetupTable();
    Render(true);
}

// A part of another kind has a row only in another list.
bool SkeletalPartsController::Lists(CoverType kind) const {
    // With Landmark listed, a surface has its row too; with Part listed, it has none. Attachments
    // are found only under IO.
    const bool listsEveryKind = _coverType == CoverType::All || _coverType == CoverType::Landmark;
    return kind == _coverType || (listsEveryKind && kind != CoverType::IO);
}

void SkeletalPartsController::Render(bool forceReloadPins) {
    if (!IsShown()) return;
    LineLabelsConroller().Render(
        _modelObject, _coverType, SkeletalPartsTree::Listed(),
        [this](const SkeletalPartPtr& part) { DidSelectRow(part); }, forceReloadPins);
    // A bone that shows nothing special yet is dressed in the kind of the list, and its chosen
    // part is kept. A display that is already set stays.
    if (_modelObject->SpecialType() == SpecialSelection::Default && DisplayOf(_coverType) != SpecialSelection::Default)
        Display(DisplayOf(_coverType), _modelObject->SpecialTypeSkeletalHierarchyPart());
    ShowChosenMuscle();
    // Show compares with this. Were it not kept up to date, a choice made on this page would look
    // like news and set up the list again.
    _shownPart = _modelObject->SpecialTypePart();
}

// Display and choice are written together, so a call without a part clears the choice. The left
// side is passed on as Unknown.
void SkeletalPartsController::Display(SpecialSelection display, const PartOnSide& picked) {
    _modelObject->SetSpecialType(ModelObjectMaterialSetter::Instance(), BodyModelManager::Instance().GetBodyModel(),
                                 display, picked.part,
                                 {.side = picked.isOnRight ? BodyObjectPosition::Right : BodyObjectPosition::Unknown});
}

// --- choosing a part ---

void SkeletalPartsController::DidSelectRow(const SkeletalPartPtr& part) {
    // Rows and pins both come here and count as not clicked on the body, so a second tap ends the
    // choice. AsPinned adds the side, which SetSelected compares as well.
    SetSelected(LineLabelsConroller().AsPinned(part), false);
}

void SkeletalPartsController::SetSelected(const PartOnSide& picked, bool isClickedOnBody) {
    const SkeletalPartPtr& part = picked.part;
    if (!_modelObject) return;
    // This stands before the test for a shown page, because Deselect has work to do on a hidden
    // one too.
    if (!part) return Deselect();
    if (!IsShown()) return;
    const CoverType kind = part->EnumCoverType();
    // The side belongs to the choice: the same opening tapped on the right after the left is a new
    // one.
    const bool isSame = IsSamePart(part, _modelObject->SpecialTypeSkeletalHierarchyPart()) &&
                        picked.isOnRight == _modelObject->ShowsRightOpening();
    // In the list of all kinds, a tap on the body chooses openings only. Any other part is passed
    // over, unless it is the chosen one.
    if (_coverType == CoverType::All && isClickedOnBody && !isSame && kind != CoverType::Foramen) return;
    const bool isListed = kind == CoverType::IO || IsFlagSet(part->Visibility, SkeletalPartsTree::Listed());
    if (isClickedOnBody && !isListed) return Deselect();  // as on bare bone: nothing would name it

    if (!Lists(kind)) {
        // A surface tapped while Part is listed brings up the list of surfaces; a landmark brings
        // up All.
        SwitchCoverType(HasArea(kind) ? kind : CoverType::All);
        Choose(picked);
    } else if (isSame) {
        ChooseAgain(part, isClickedOnBody);
    } else {
        Choose(picked);
    }
    // The turn is left out only for a part on the right when the bone holds no choice, as after
    // ChooseAgain has cleared it.
    if (_modelObject->SpecialTypePart() || !picked.isOnRight) TurnTo(part);  // the view that is stored is of the left
    tableViewController->DidSelectPart(part, isClickedOnBody);
    Render(false);
}

// In the list of all kinds the bone goes back to Default. In the others it keeps its display, so
// the colours stay and only the choice goes.
void SkeletalPartsController::Deselect() {
    OnPartSelectionChange.Raise(nullptr);
    // Also after the page has closed, when the bone may show something else by now.
    if (IsShown() || _modelObject->SpecialTypePart())
        Display(_coverType == CoverType::All ? SpecialSelection::Default : _modelObject->SpecialType());
    if (!IsShown()) return;
    tableViewController->DeselectAll();
    Render(false);
}

// In the list of all kinds the part is shown alone.
void SkeletalPartsController::Choose(const PartOnSide& picked) {
    const SkeletalPartPtr& part = picked.part;
    OnPartSelectionChange.Raise(part);
    const CoverType kind = part->EnumCoverType();
    // A surface chosen under All gets the display for it alone; under Surface it gets the display
    // of its kind. An opening gets that of its kind in either case.
    const bool isAlone = _coverType == CoverType::All && kind != CoverType::Foramen;
    Display(isAlone ? SkeletalPartPick::GetOnlySelection(kind) : DisplayOf(kind), picked);
}

// From a row or pin, the listeners hear of the part once more and then of none, and the bone drops
// the choice. From the body, they hear of the part again and the bone stays as it is. An opening
// is reported as none in both cases.
void SkeletalPartsController::ChooseAgain(const SkeletalPartPtr& part, bool isClickedOnBody) {
    const bool isOpening = part->EnumCoverType() == CoverType::Foramen;
    if (!isOpening) OnPartSelectionChange.Raise(part);
    if (isOpening || !isClickedOnBody) OnPartSelectionChange.Raise(nullptr);
    if (isClickedOnBody) return;
    Display(isOpening || _coverType == CoverType::All ? SpecialSelection::Default : DisplayOf(part->EnumCoverType()));
}

// --- authoring ---

// A place is only a place: the kind is the form's to change, and the colour goes with areas that are seen. Only a point
// becomes an opening where it is put on one.
bool SkeletalPartsController::SelectingPartCatcher(SkeletalPartHierarchy& part, const engine::MeshHit& hit) {
    // When this returns false, nothing in the part has been changed.
    const ModelObjectPtr tapped = BodyModelManager::Instance().FindBy(hit.hitObject.Get());
    if (tapped == _modelObject) {
        if (TakesColor(part)) TakeColor(part, *tapped, hit);
    } else {
        if (!tapped || tapped->GetParentSystemType() != BodySystemsType::SkeletalForamen) return false;
        // An opening counts only if this bone is found to be its parent.
        if (!SkeletalPartHierarchy::GetParentAndRelatedSkeletalPart(*tapped, {_modelObject}).foundParent) return false;
        if (!HasArea(part.EnumCoverType())) part.SetEnumCoverType(CoverType::Foramen);
    }
    // The place is stored in the space of the page's bone, also when the tap was on an opening.
    Authoring::StoreView(part, *_modelObject, hit.hitPoint);
    Render(true);
    return true;
}

bool SkeletalPartsController::TakesColor(const SkeletalPartHierarchy& part) const {
    return HasArea(part.EnumCoverType()) && part.EnumCoverType() == _coverType;
}

engine::Vector3 SkeletalPartsController::CalculateSurfaceHitNormal(const engine::MeshHit& hit) {
    const engine::Mesh* mesh = hit.meshRecord ? hit.meshRecord->HitMesh() : nullptr;
    if (!mesh || mesh->Normals().empty() || hit.triangleIndex < 0) return engine::Vector3(0);
    // Three entries belong to each triangle, so triangle 4 has its corners at 12, 13 and 14. An
    // index past the end throws.
    const std::vector<unsigned> corners = mesh->Triangles();
    engine::Vector3 sum(0);
    for (std::size_t corner = 0; corner < 3; ++corner)
        sum += mesh->Normals()[corners.at(3 * static_cast<std::size_t>(hit.triangleIndex) + corner)];
    return sum / 3.0f;
}

}  // namespace atlas
