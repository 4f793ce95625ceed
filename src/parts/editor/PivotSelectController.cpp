/*
 * Lets an administrator set the pivot and the view of one structure. Buttons, keys and taps end in
 * Change, which saves an altered copy of the structure's row and then draws the page again. Pivot
 * mode has no flag of its own: it is on as long as the taps are held. The page is checked in every
 * frame and closes itself once its structure is no longer chosen.
 */
#include "parts/editor/PivotSelectController.h"

#include "body/model/BodyModelManager.h"
#include "common/UserManager.h"
#include "content/database/DataControl.h"
#include "engine/input/Input.h"
#include "engine/rays/MeshHit.h"
#include "engine/render/MeshRenderer.h"
#include "parts/editor/Authoring.h"

namespace atlas {

REGISTER_CLASS(PivotSelectController);

using engine::Input;
using engine::Key;
using engine::Vector3;

namespace {

// The object must not be null; callers test that first.
bool IsChosen(const ModelObjectPtr& object) {
    return object->IsSelected() || Contains(BodyModelManager::Instance().IsolatedObjects(), object);
}

}  // namespace

void PivotSelectController::Show(const ModelObjectPtr& modelObject, const std::shared_ptr<AbstractObjectContent>&,
                                 std::function<void()>) {
    // No structure at all is allowed: the page then opens with nothing to edit.
    if (modelObject && !IsChosen(modelObject)) return Close(true);
    GetNode()->SetActive(true);
    Select(modelObject);
}

void PivotSelectController::Select(const ModelObjectPtr& modelObject) {
    // Set before pivot mode ends, because that draws the page for the structure held here.
    _openForModelObject = modelObject;
    TurnOffPivotMode();
}

void PivotSelectController::Close(bool deactivatePanel) {
    GetNode()->SetActive(!deactivatePanel);
    // The structure is cleared first, so the drawing that follows hides the pivot and stops there.
    // Closing again finds nothing to turn off.
    if (std::exchange(_openForModelObject, nullptr)) TurnOffPivotMode();
}

void PivotSelectController::OnUpdate() {
    if (!_openForModelObject) return;
    if (!IsChosen(_openForModelObject)) return Close(true);
    // With Control held, G stores the present view and F switches pivot mode.
    if (Input::IsHeld(Key::LeftControl) || Input::IsHeld(Key::RightControl)) {
        if (Input::WasPressed(Key::G)) SetFocus();
        if (Input::WasPressed(Key::F)) SetPivotMode();
    }
    // Drawn in each frame, so that the sphere keeps to the pivot while the body moves.
    Render();
}

// --- the pivot ---

void PivotSelectController::SetPivotMode() {
    // A second call turns the mode off, and so does a call without a structure or by someone who
    // is no administrator.
    if (IsPivotMode() || !_openForModelObject || !UserManager::IsCurrentUserAdmin()) return TurnOffPivotMode();
    _taps.Take([this](const engine::MeshHit& hit) { OnObjectClicked(hit); }, [](engine::Vector2) {});
    Render();
}

void PivotSelectController::TurnOffPivotMode() {
    // The taps go first, since Render asks them whether the mode is on.
    _taps.Release();
    Render();
}

void PivotSelectController::OnObjectClicked(const engine::MeshHit& hit) {
    const ModelObjectPtr tapped = BodyModelManager::Instance().FindBy(hit.hitObject.Get());
    // Taps on other structures do nothing. The pivot is kept in the structure's own space, so it
    // moves along with it.
    if (tapped && tapped == _openForModelObject) MovePivot(tapped->SceneNode()->PointToLocal(hit.hitPoint));
}

void PivotSelectController::ResetPivot() { MovePivot(std::nullopt); }

// The camera stays where it was. Without a pivot it looks at the middle of the structure.
void PivotSelectController::MovePivot(std::optional<Vector3> pivot) {
    Change([&](AbstractObjectHierarchy& row) {
        // HitNormal leads from the pivot to the camera, so it has to make up for the pivot's move.
        // On one axis, a pivot at 2 with 10 to the camera puts that at 12; with the pivot moved to
        // 5, the 10 becomes 7, and 5 + 7 is 12 again.
        if (row.Pivot && row.HitNormal)
            *row.HitNormal += *row.Pivot - pivot.value_or(_openForModelObject->OriginalBounds.center);
        row.Pivot = pivot;
    });
}

// --- the view ---

void PivotSelectController::SetFocus() {
    // Direction and turn make sense only as a pair. They are set together here, cleared together
    // in ResetFocus, and Render wants both before it offers the reset.
    Change([this](AbstractObjectHierarchy& row) {
        row.HitNormal = Authoring::TowardsCamera(*_openForModelObject, _openForModelObject->WorldPivot());
        row.BodyRotation = Authoring::BodyRotationFor(*_openForModelObject);
    });
}

void PivotSelectController::ResetFocus() {
    Change([](AbstractObjectHierarchy& row) { row.HitNormal = row.BodyRotation = std::nullopt; });
}

// The change is made to the row as the database has it now. That in memory changes only when it was written.
void PivotSelectController::Change(const std::function<void(AbstractObjectHierarchy&)>& change) {
    AbstractObjectHierarchy* row = _openForModelObject ? _openForModelObject->ObjectHierarchy() : nullptr;
    if (!row) return;
    Authoring::Save([&] {
        *row = DataControl::Instance().Present(*row);
        // The change works on a copy, so a write that throws leaves the row in memory with the
        // database's values and without the change.
        AbstractObjectHierarchy changed = *row;
        change(changed);
        DataControl::Instance().SaveChanges(changed, *row);
        *row = changed;
    });
    // Also after a failed save, as the row may have been refreshed from the database.
    Render();
}

// --- the look ---

void PivotSelectController::Render() {
    if (_setPivotButton) _setPivotButton->SetIsSelected(IsPivotMode());
    // PivotDisplay() makes the sphere when first asked, so it isn't asked merely to hide one that
    // was never made.
    if (_pivotDisplay || IsPivotMode()) PivotDisplay().SetActive(IsPivotMode());
    if (!_openForModelObject) return;
    if (IsPivotMode()) PivotDisplay().SetPosition(_openForModelObject->WorldPivot());
    const AbstractObjectHierarchy* row = _openForModelObject->ObjectHierarchy();
    if (_resetPivotButton) _resetPivotButton->SetIsEnabled(row && row->Pivot);
    if (_resetFocusButton) _resetFocusButton->SetIsEnabled(row && row->HitNormal && row->BodyRotation);
}

// Made once and then reused; Render shows, hides and places it.
engine::Node& PivotSelectController::PivotDisplay() {
    if (_pivotDisplay) return *_pivotDisplay;
    _pivotDisplay = engine::Node::Create("PivotDisplay", *GetNode()->GetScene());
    _pivotDisplay->SetLocalScale(Vector3(0.5f));
    const auto red = std::make_shared<engine::Material>("Unlit");
    red->SetColor("_TintColor", {1, 0, 0, 1});
    auto* sphere = _pivotDisplay->Add<engine::MeshRenderer>();
    sphere->SetMesh(engine::Mesh::Sphere());
    sphere->SetMaterial(red);
    return *_pivotDisplay;
}

}  // namespace atlas
