/*
 * Handles taps on rows that may stand for a part of a structure. A tap clears the last part,
 * selects another structure if needed, shows the part, turns the camera and refreshes the list.
 * Selecting can set up this page again in the middle of the tap, so a flag tells such a set-up
 * from one that comes from outside and has to drop the part.
 */
#include "browsing/groups/PartTableViewController.h"

#include "body/model/ModelObject.h"
#include "content/rows/IBodySystemMemberPart.h"
#include "interaction/camera/ObjectZoomer.h"
#include "interaction/selection/BodySceneActionController.h"

namespace atlas {

namespace {

// Holds the flag for one scope and resets it in the destructor, so an early return or an exception
// cannot leave it set. Copying is barred because a second destructor would reset the flag too
// soon.
struct Tap {
    explicit Tap(bool& isTapping) : _isTapping(isTapping) { _isTapping = true; }
    ~Tap() { _isTapping = false; }
    Tap(const Tap&) = delete;
    Tap& operator=(const Tap&) = delete;

private:
    bool& _isTapping;
};

}  // namespace

// --- the page ---

void PartTableViewController::Setup(const ModelObjectPtr& modelObject, ContentItemType contentItemType,
                                    bool forceSetup) {
    // Within a tap neither DropPart nor EndSetup runs.
    if (_isTapping) return GroupTableViewController::Setup(modelObject, contentItemType, forceSetup);
    DropPart();
    GroupTableViewController::Setup(modelObject, contentItemType, forceSetup);
    if (GetModelObject()) EndSetup();
}

void PartTableViewController::Close() {
    GroupTableViewController::Close();
    _parts.ClearHiddenParts();
    DropPart();
}

// Does nothing when no part is shown. The part is cleared before the refresh because IsFocused
// reads it from _parts. Close gets here after the base class has closed, so the model object may
// be null.
void PartTableViewController::DropPart() {
    if (!_parts.ShowsParts()) return;
    _parts.ClearLastAddedParts();
    if (GetModelObject()) GetTableView().Refresh(true);
    OnPartSelectionChange.Raise("", "", engine::Black);
}

// --- cells ---

ContentCellView::Look PartTableViewController::LookOf(const AbstractObjectContent& row) const {
    ContentCellView::Look look = GroupTableViewController::LookOf(row);
    look.disableColorize = PartDisplay::IsPart(row);
    return look;
}

bool PartTableViewController::IsFocused(const AbstractObjectContent& target) const {
    if (!GetModelObject()) return false;
    // While a part is shown, only the row that is this very object has the focus, compared by
    // address. Otherwise rows of parts have none and the base class decides for the rest.
    if (const ObjectLook* shown = _parts.ShownOf(*GetModelObject()); shown && shown->part)
        return shown->part.get() == dynamic_cast<const IBodySystemMemberPart*>(&target);
    return !PartDisplay::IsPart(target) && GroupTableViewController::IsFocused(target);
}

// --- taps ---

void PartTableViewController::ClickedOnPart(const ContentPtr& row, const ModelObjectPtr& target) {
    const Tap tap(_isTapping);
    BeginTap();
    ShowMasterObjectOf(*target);
    if (target == GetModelObject())
        TapOwnStructure(row, target);
    else
        TapOtherStructure(row, target);
    EndTap(*row, target);
    GetTableView().Refresh(true);
}

// The camera goes to the whole structure both when the row shows nothing and when it has no place
// of its own.
void PartTableViewController::TapOwnStructure(const ContentPtr& row, const ModelObjectPtr& target) {
    if (!AddParts(*target, row) || !LookAtPart(*row, target)) LookAtWhole(target);
}

// The set-up that follows the selection lists the group of the tapped row.
void PartTableViewController::TapOtherStructure(const ContentPtr& row, const ModelObjectPtr& target) {
    // Read before the selection, so that it tells the state the user tapped in.
    const bool wasHidden = target->IsHidden();
    // The row stands in as content only while the action runs and is taken back right after it.
    OverrideContent(row);
    BodySceneActionController::Instance().MakeAction(SceneAction::Select, {target}, true);
    OverrideContent(nullptr);

    if (AddParts(*target, row) && LookAtPart(*row, target)) return;
    // A structure that was hidden before the tap gets this zoom only in a system that knows hidden
    // parts.
    if (!wasHidden || System().Has(GroupSystem::KnowsHideParts)) LookAtWhole(target);
}

// Raises the event in both cases: with empty texts and black when nothing is shown, so that
// listeners drop the last name, else with the row's name, group and colour.
bool PartTableViewController::AddParts(const ModelObject& target, const ContentPtr& row) {
    if (!_parts.AddParts(target, row)) {
        OnPartSelectionChange.Raise("", "", engine::Black);
        return false;
    }
    const std::string group =
        System().Has(GroupSystem::NamesMainGroup) ? NameOfMainGroup(row->MainGroup) : row->MainGroup;
    OnPartSelectionChange.Raise(row->DecoratedName(), group, row->GetColor());
    return true;
}

// --- the camera ---

// False for a row that has no place of its own to look at.
bool PartTableViewController::LookAtPart(const AbstractObjectContent& row, const ModelObjectPtr& target) const {
    const auto* part = dynamic_cast<const IBodySystemMemberPart*>(&row);
    if (!part || _parts.HidesParts(row)) return false;
    ObjectZoomer().IsolationFocus(target, *part, false, false, true);
    return true;
}

void PartTableViewController::LookAtWhole(const ModelObjectPtr& target) { ObjectZoomer().Zoom(target); }

}  // namespace atlas
