/*
 * Follows the interface state and shows a title for two or more selected structures while the foot
 * of the screen is free. NameGroup stores a group with the ids of its members; TitleOf and Follow
 * compare the selection with those ids to choose between the group's name and that of the first
 * structure.
 */
#include "selection/multiple/PhoneGroupStrip.h"

#include "body/model/BodyModelManager.h"
#include "engine/ui/Button.h"
#include "engine/ui/Label.h"
#include "selection/SelectPanelController.h"
#include "state/FollowState.h"
#include "state/UIStateManager.h"
#include "ui/panels/PanelOfLayout.h"
#include "ui/widgets/FitTwoLines.h"
#include "ui/widgets/Widgets.h"

namespace atlas {

REGISTER_CLASS(PhoneGroupStrip);

namespace {

// As a set, the ids compare equal whatever the order of the structures.
std::set<std::string> IdsOf(const ModelObjectList& objects) {
    std::set<std::string> ids;
    for (const ModelObjectPtr& object : objects) ids.insert(object->ObjectId());
    return ids;
}

}  // namespace

void PhoneGroupStrip::NameGroup(std::shared_ptr<const IBaseContentUnit> group, const ModelObjectList& members) {
    if (auto* strip = PanelOfLayout<PhoneGroupStrip>()) strip->_group = {IdsOf(members), std::move(group)};
}

// The selector puts what it adds first.
std::string PhoneGroupStrip::TitleOf(const ModelObjectList& selected) {
    const auto* strip = PanelOfLayout<PhoneGroupStrip>();
    // The selection must not be empty, as its first structure may give the name. If a group of
    // three is selected, the title is its name and "(3)"; with one taken away the ids differ, and
    // it is the first structure's name and "(2)".
    const bool isGroup = strip && IdsOf(selected) == strip->_group.members;
    const std::string name = isGroup ? strip->_group.named->DecoratedName() : selected.front()->DecoratedName();
    return name + " (" + std::to_string(selected.size()) + ")";
}

void PhoneGroupStrip::Initialize() {
    BindClick(_multipleButton, this, [] { UIStateManager::Instance().ChangeMultiSelectionPanelState(true); });
    BindClick(_closeButton, this, &SelectPanelController::StepBack);
    FollowState(this, [this](const UIState& state) { Follow(state); });
}

void PhoneGroupStrip::Follow(const UIState& state) {
    const ModelObjectList& selected = state.BodySelectionState()->Selected();
    // One of the two is open whenever no other panel has the foot of the screen.
    const bool isFree = state.IsPhoneTopButtonsOpen() || state.IsPhoneMorePanelOpen();
    if (!isFree || selected.size() < 2) {
        ClosePanel();
        return;
    }
    SetText(_title, TitleOf(selected));
    FitTwoLines(*_title);
    // Before a group is named its members are empty, which cannot equal the two or more ids here,
    // so the null named is not touched.
    const std::string latin = IdsOf(selected) == _group.members ? _group.named->DecoratedLatin() : "";
    SetText(_latin, latin);
    SetActive(_latin, !latin.empty());
    ShowPanel();
}

}  // namespace atlas
