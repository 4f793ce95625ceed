/*
 * Carries the editing of one row from opening the form to saving or dropping it, with at most one
 * under way for all pages. A row is held while its form is open and taps place it, or put aside
 * while the page is away. Begin starts it, PutAside and TakeUpAgain move it between the two
 * states, TakeOver hands it to another page, and End finishes it. While it is put aside, the row
 * in memory has its old values and the entries wait in _exchange.
 */
#include "parts/editor/RowEditing.h"

#include "body/looks/ModelObjectMaterialSetter.h"
#include "body/model/BodyModelManager.h"
#include "common/Constants.h"
#include "common/GlobalState.h"
#include "content/database/DataControl.h"
#include "content/rows/HierarchyIO.h"
#include "engine/base/Log.h"
#include "engine/rays/Rays.h"
#include "engine/render/Camera.h"
#include "parts/editor/Authoring.h"
#include "parts/editor/SkeletalPartEditAdminController.h"
#include "parts/pins/LandmarkPin.h"
#include "ui/dialogs/UnsavedEntries.h"

namespace atlas {

namespace {

// Set by BecomeUnderWay and cleared by End. It may point to the editing of another page.
engine::Ref<RowEditing> underWay;

// A tap on a pin is meant for the bone behind it, or where it stands.
std::optional<engine::MeshHit> ThroughPins(const engine::MeshHit& hit) {
    const auto* pin = hit.hitObject->GetAbove<LandmarkPin>();
    if (!pin) return hit;
    const engine::Vector3 eye = GlobalState::GetMainCameraPosition();
    const auto towards = [eye](engine::Vector3 place) {
        // Casts from the camera through the tapped place with the pins left out. If nothing lies
        // there, a second ray goes to the pin's own position; if that misses too, the tap is
        // ignored.
        return engine::Rays::CastModel({eye, engine::Normalize(place - eye)}, engine::Infinity,
                                       engine::Rays::UsualLayers & ~engine::LayerBit(LayerMapping::LandmarkPins));
    };
    const auto behind = towards(hit.hitPoint);
    return behind ? behind : towards(pin->GetNode()->Position());
}

std::string TitleOfForm() {
    const auto* editor = SkeletalPartEditAdminController::Instance();
    return editor ? editor->Title() : "";
}

}  // namespace

void RowEditing::WhenFormIsFree(std::function<void()> begin) {
    const auto giveUpAndBegin = [begin = std::move(begin)] {
        // Asked again here, because the user's answer may come after the editing has ended.
        if (underWay) underWay->End(false);
        begin();
    };
    if (underWay && underWay->HasEntries())
        UnsavedEntries::AskToDiscard(giveUpAndBegin, TitleOfForm());
    else
        giveUpAndBegin();
}

// The form begins with what the database has now.
template <class Row>
void RowEditing::Remember(const std::shared_ptr<Row>& row) {
    try {
        *row = DataControl::Instance().Present(*row);
    } catch (const std::exception& error) {
        engine::LogWarning(error.what());  // saving will tell
    }
    _before = std::make_shared<Row>(*row);
    _write = [row, before = *row] { DataControl::Instance().SaveChanges(*row, before); };
    // Each call swaps the row with the state kept here. With A in the database and B entered, the
    // first call puts A into the row and keeps B, and the next one brings B back.
    _exchange = [row, other = *row]() mutable { std::swap(*row, other); };
}

void RowEditing::Begin(const SkeletalPartPtr& row, OnTap onTap, std::function<void()> onEnded) {
    SkeletalPartEditAdminController* editor = SkeletalPartEditAdminController::Instance();
    if (!editor) return;
    const auto attachment = std::dynamic_pointer_cast<HierarchyIO>(row);
    _row = row;
    attachment ? Remember(attachment) : Remember(row);
    _isPlaced = false;
    BecomeUnderWay(std::move(onTap), std::move(onEnded));
    Hold();
    // These go through underWay, not this, because TakeOver may have given the row to another page
    // before the form's buttons are pressed.
    editor->Show(
        row, [] { return underWay->Save(); }, [] { underWay->Leave(); });
}

void RowEditing::BecomeUnderWay(OnTap onTap, std::function<void()> onEnded) {
    // Registered only once, however many rows are edited.
    if (!std::exchange(_asksWhenClosing, true))
        UnsavedEntries::AskWhenClosing(
            this, [this] { return HasEntries(); }, &TitleOfForm);
    underWay = this;
    _onTap = std::move(onTap);
    _onEnded = std::move(onEnded);
}

bool RowEditing::TakeOver(const SkeletalPartPtr& row, OnTap onTap, std::function<void()> onEnded) {
    // Only the same row can be taken over, and only while it is put aside. It stays so until
    // TakeUpAgain.
    if (!underWay || underWay->_isHeld || underWay->_row != row) return false;
    if (underWay != this) {
        // The former holder loses its row, so its own End does nothing any more. The copied
        // _exchange brings along the entries that wait in it.
        _row = std::exchange(underWay->_row, nullptr);
        _before = underWay->_before;
        _write = underWay->_write;
        _exchange = underWay->_exchange;
        _isPlaced = underWay->_isPlaced;
    }
    BecomeUnderWay(std::move(onTap), std::move(onEnded));
    return true;
}

void RowEditing::Exchange() {
    _exchange();
    DressBones();
}

// They wear the colour that the row had when they were dressed.
void RowEditing::DressBones() const {
    for (const ModelObjectPtr& bone : BodyModelManager::Instance().IsolatedObjects())
        if (bone->SpecialTypePart() == _row) bone->Decorate(ModelObjectMaterialSetter::Instance(), true);
}

void RowEditing::Hold() {
    _isHeld = true;
    const auto take = [this](const engine::MeshHit& tapped) {
        const auto hit = ThroughPins(tapped);
        // A tap that _onTap refuses doesn't count as an entry.
        if (!hit || !_onTap(*hit)) return;
        _isPlaced = true;
        DressBones();
    };
    _taps.Take(take, nullptr);
    _noUndo.emplace();
}

void RowEditing::Release() {
    if (!std::exchange(_isHeld, false)) return;
    _taps.Release();
    _noUndo.reset();
}

void RowEditing::PutAside() {
    if (!_isHeld) return;
    if (!HasEntries()) {
        // Dropped first, so that End doesn't call back a page that is only being left.
        _onEnded = nullptr;
        return End(false);
    }
    Release();
    Exchange();
    if (auto* editor = SkeletalPartEditAdminController::Instance()) editor->SetShown(false);
}

SkeletalPartPtr RowEditing::TakeUpAgain() {
    // Null when there is nothing to take up, or when the row is held already.
    if (!_row || _isHeld) return nullptr;
    Exchange();
    Hold();
    if (auto* editor = SkeletalPartEditAdminController::Instance()) editor->SetShown(true);
    return _row;
}

bool RowEditing::HasEntries() const {
    const auto* editor = SkeletalPartEditAdminController::Instance();
    return _row && (_isPlaced || (editor && editor->HasEntries()));
}

bool RowEditing::Save() {
    // After a failed save the form stays open with its entries.
    const bool isSaved = Authoring::Save(_write);
    if (isSaved) End(true);
    return isSaved;
}

void RowEditing::Leave() {
    if (!HasEntries()) return End(false);
    // The reference is tested, as this object may be gone by the time the user answers.
    UnsavedEntries::AskToDiscard([editing = engine::Ref(this)] {
        if (editing) editing->End(false);
    });
}

void RowEditing::End(bool keepsChanges) {
    if (!_row) return;
    // Read before Release clears it.
    const bool wasHeld = _isHeld;
    Release();
    // A row put aside has its old values back already; another swap would bring the dropped
    // entries in. _row is still needed here to find the bones to dress.
    if (wasHeld && !keepsChanges) Exchange();
    _row = nullptr;
    underWay = nullptr;
    if (auto* editor = SkeletalPartEditAdminController::Instance()) editor->Hide();
    // Taken out before the call, so that onEnded can begin another editing with a callback of its
    // own.
    const auto onEnded = std::exchange(_onEnded, nullptr);
    if (wasHeld && onEnded) onEnded();
}

}  // namespace atlas
