/*
 * Opens and closes the group pages of the info panel. A page switches its node on and passes the
 * selected structure to the table found on that node, which builds the list. `_isShown` marks the
 * span from the first real selection to the close, so the usage event and the table's `Init`
 * happen once in that span. The page for joints overrides both ends and leaves that flag alone.
 */
#include "browsing/groups/GroupControllers.h"

#include <stdexcept>

#include "body/model/BodyModelManager.h"
#include "browsing/groups/GroupTableViewController.h"
#include "common/GlobalState.h"
#include "common/Tracking.h"
#include "content/rows/SkeletalPartHierarchy.h"
#include "state/UIStateManager.h"

namespace atlas {

REGISTER_CLASS(GroupController);
REGISTER_CLASS(GeneralGroupController);
REGISTER_CLASS(ConnectiveJointController);

GroupTableViewController& GroupController::Table() const { return *Get<GroupTableViewController>(); }

void GroupController::SendUsageEvent(const ModelObject& modelObject) const {
    SendAnalyticsEvent(Table().System().usageEvent, {{"Model Id", modelObject.ModelObjectId()}});
}

void GroupController::Show(const ModelObjectPtr& modelObject, const ContentPtr&,
                           std::function<void()> onCompletionFinished) {
    if (onCompletionFinished) throw std::logic_error("onCompletion finished is not implemented");
    Select(modelObject);
}

void GroupController::Select(const ModelObjectPtr& modelObject) {
    // The null test comes first, so a null selection never sets `_isShown`. The table is still set
    // up with it, but the node stays as it was and no event is sent.
    if (modelObject && !std::exchange(_isShown, true)) {
        SendUsageEvent(*modelObject);
        GetNode()->SetActive(true);
        Table().Init(BodyModelManager::Instance().ColorizedObjects());
    }
    Table().Setup(modelObject, ContentItemType::Part, false);
}

void GroupController::Select(const PartOnSide& picked, bool) {
    if (picked.part) throw std::logic_error("Parts of bones are not implemented on group pages");
}

void GroupController::Close(bool) {
    if (!std::exchange(_isShown, false)) return;
    GetNode()->SetActive(false);
    Table().Close();
}

void GeneralGroupController::Select(const ModelObjectPtr& modelObject) {
    // Only the table is closed here. `_isShown` keeps its value, so a page that was open goes on
    // later without a second event.
    const bool isUnseen = GlobalState::IsPhone() && !UIStateManager::Instance().CurrentState().IsPhoneInfoContentOpen();
    if (isUnseen) return Table().Close();
    GroupController::Select(modelObject);
}

void ConnectiveJointController::Select(const ModelObjectPtr& modelObject) {
    if (modelObject) SendUsageEvent(*modelObject);
    GetNode()->SetActive(true);
    Table().Setup(modelObject, ContentItemType::Part, false);
}

void ConnectiveJointController::Close(bool deactivatePanel) {
    // Unlike the base, which ignores this flag, a close without deactivation leaves node and table
    // as they are.
    if (!deactivatePanel) return;
    GetNode()->SetActive(false);
    Table().Close();
}

}  // namespace atlas
