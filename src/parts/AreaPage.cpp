/*
 * Runs a page for one structure between Open and Leave. Open claims the fade material and the taps
 * outside; Leave gives both back, hides the muscles and closes the pins. A chosen area reaches the
 * camera through TurnTo and FocusOnPart. Editing starts in DidEditRow, which chooses the row,
 * opens the form and has taps on the body go through Place to the subclass. A form put aside when
 * the structure changes or the page closes can come back through TakeUpEditing.
 */
#include "parts/AreaPage.h"

#include "body/looks/ShaderManager.h"
#include "body/model/BodyModelManager.h"
#include "common/GlobalState.h"
#include "common/UserManager.h"
#include "engine/base/Log.h"
#include "interaction/camera/ObjectZoomer.h"
#include "interaction/selection/SkeletalPartPick.h"
#include "parts/Attachments.h"
#include "parts/FocusWait.h"
#include "parts/editor/SkeletalPartEditAdminController.h"

namespace atlas {

using MaterialType = MaterialLoader::MaterialType;

SkeletalPartsLineLabelsController& AreaPage::LineLabelsConroller() {
    return *SkeletalPartsLineLabelsController::Instance();
}

bool AreaPage::Open(const ModelObjectPtr& modelObject, MaterialType fadeMaterial) {
    // Has to be worked out before the two members below are overwritten. A second Open for the
    // same structure leaves the form alone, but still renews the material and the taps.
    const bool isNew = !_isShown || modelObject != _modelObject;
    if (isNew) _editing.PutAside();
    _isShown = true;
    _modelObject = modelObject;
    ShaderManager::Instance().AddOverrideForMaterialType(MaterialType::Fade, fadeMaterial);
    _outsideTaps.Take(nullptr, [this](engine::Vector2) {
        // While a row is edited, a tap outside does not count as leaving the page.
        if (!_editing.Edited()) OnOutsideObjectClicked();
    });
    GetNode()->SetActive(true);
    return isNew;
}

bool AreaPage::Leave(bool deactivatePanel) {
    if (deactivatePanel) GetNode()->SetActive(false);
    // The panel is switched off even if the page was left before, but what follows runs once for
    // each Open.
    if (!std::exchange(_isShown, false)) return false;
    FocusWait::End(*this);
    _editing.PutAside();
    _outsideTaps.Release();
    ShaderManager::Instance().RemoveOverrideForMaterialType(MaterialType::Fade);
    _visibleMuscles.HideVisibleMuscles();
    LineLabelsConroller().Close();
    return true;
}

void AreaPage::OnDisabled() { FocusWait::End(*this); }

void AreaPage::TurnTo(const SkeletalPartPtr& part) {
    if (_keepsView) return;
    // The part is captured by value, so it lives as long as the wait may need it.
    FocusWait::Begin(*this, part, [this, part] { return FocusOnPart(*part); });
}

float AreaPage::FocusOnPart(const SkeletalPartHierarchy& part) {
    // A position of zero stands for no place at all; the answer 0 then means that no time is spent
    // on a turn.
    if (part.HitPosition == engine::Vector3(0)) {
        engine::LogError(engine::Format("there is no hti position for the partHierarchy: {0}", part.Latin()));
        return 0;
    }
    const auto* attachment = dynamic_cast<const HierarchyIO*>(&part);
    // Plain parts, and attachments on the page's own bone, are framed with the page's structure.
    // An attachment on another bone first needs that bone among the isolated ones; without it the
    // view stays.
    if (!attachment || attachment->BoneId == _modelObject->GetNormalizedObjectId())
        return ObjectZoomer().IsolationFocus(_modelObject, part, false, true, false);
    const ModelObjectPtr bone = Attachments::IsolatedBoneOf(*attachment);
    if (!bone) return 0;
    if (!GlobalState::IsPhone()) return ObjectZoomer().IsolationFocus(_modelObject, part, false, true, false);
    // In a small picture of all that the muscle moves, the area would be smaller than its pin.
    return ObjectZoomer().IsolationFocus(bone, part, false, false, false);
}

float AreaPage::FrameAllIsolated() const {
    return ObjectZoomer().IsolationFocus(BodyModelManager::Instance().IsolatedObjects(),
                                         {.focus = _modelObject, .isAlone = true});
}

void AreaPage::TakeColor(SkeletalPartHierarchy& row, const ModelObject& bone, const engine::MeshHit& hit) {
    const engine::Color color = SkeletalPartPick::GetSelectedColor(bone, hit);
    // The colour must both differ from bare bone and be one that the bone shows; the hint follows
    // the same outcome, if a form is there to show it.
    const bool isPainted = !SkeletalPartPick::IsBare(color) && SkeletalPartPick::Shows(bone, color);
    if (isPainted) row.SetColorHex(color.ToHex());
    if (auto* editor = SkeletalPartEditAdminController::Instance())
        editor->Hint(isPainted ? "Authoring_TapHint" : "Authoring_NoArea");
}

SkeletalPartPtr AreaPage::Chosen() const { return _modelObject->SpecialTypeSkeletalHierarchyPart(); }

void AreaPage::ShowChosenMuscle() {
    // The old muscles go first, so a choice that is no attachment leaves none behind.
    _visibleMuscles.HideVisibleMuscles();
    if (const auto chosen = std::dynamic_pointer_cast<HierarchyIO>(_modelObject->SpecialTypePart()))
        _visibleMuscles.ShowMuscles(*_modelObject, chosen->MuscleId);
}

void AreaPage::DidEditRow(const SkeletalPartPtr& part) {
    if (!_isShown || !part || !UserManager::IsCurrentUserAdmin()) return;
    const auto place = [this, part](const engine::MeshHit& hit) { return Place(*part, hit); };
    const auto reload = [this] { Reload(); };
    if (_editing.TakeOver(part, place, reload)) {
        // Set before TakeUpEditing, which compares it with the present structure and would
        // otherwise give up.
        _editedOn = _modelObject->ObjectId();
        return TakeUpEditing();
    }
    RowEditing::WhenFormIsFree([=, this] {
        // Set only when the form is free: until then the id still belongs to the edit before.
        _editedOn = _modelObject->ObjectId();
        ChooseInThisView(part);
        _editing.Begin(part, place, reload);
        ShowEditing();
    });
}

// Otherwise the picture would point at another row. The author may have turned the body to the place that he wants.
void AreaPage::ChooseInThisView(const SkeletalPartPtr& part) {
    if (IsSamePart(part, Chosen())) return;
    // TurnTo does nothing while this is set, so the choice goes through without moving the camera.
    _keepsView = true;
    DidSelectRow(part);
    _keepsView = false;
}

bool AreaPage::Place(SkeletalPartHierarchy& part, const engine::MeshHit& hit) {
    // The general hint goes first, so that a more exact one from TakeColor or from below comes
    // after it.
    HintAtTap();
    if (SelectingPartCatcher(part, hit)) return true;
    if (auto* editor = SkeletalPartEditAdminController::Instance()) editor->Hint("Authoring_OtherBone");
    return false;
}

void AreaPage::TakeUpEditing() {
    // On another structure TakeUpAgain is not even called, so the edit stays put aside until its
    // own structure is back.
    const SkeletalPartPtr part = _modelObject->ObjectId() == _editedOn ? _editing.TakeUpAgain() : nullptr;
    if (!part) return;
    ChooseInThisView(part);  // the search may have chosen another one
    Reload();                // the list and the pins tell what was changed
    ShowEditing();
}

void AreaPage::ShowEditing() {
    HintAtTap();
    OnEditingBegins();
}

void AreaPage::HintAtTap() {
    const SkeletalPartPtr part = _editing.Edited();
    // Without an edited row no editor is looked up, and nothing is said.
    auto* editor = part ? SkeletalPartEditAdminController::Instance() : nullptr;
    if (editor) editor->Hint(TakesColor(*part) ? "Authoring_TapHint" : "Authoring_TapHintPlace");
}

}  // namespace atlas
