/*
 * Supplies the rows for the three levels of a group page, main groups, sub groups and parts, and
 * draws the header above them. Main groups come from the system's content container and are
 * ordered by a temporary tree, while the two lower levels come from the group tree that
 * `BriefContentBuilder` returns. Each level is then filtered by visibility and by the present sex.
 * What differs between body systems is read from the `GroupSystem` entry, so one class serves them
 * all.
 */
#include "browsing/groups/GroupTableViewController.h"

#include "body/filters/SexObjectDataManager.h"
#include "common/EnumExtensions.h"
#include "content/registry/ContentWrapper.h"
#include "content/trees/TreeWrapper.h"
#include "engine/base/Log.h"
#include "pages/texts/BriefContentBuilder.h"
#include "ui/dialogs/ModalDialogPanel.h"
#include "ui/widgets/Widgets.h"

namespace atlas {

namespace {

using VisibilityEnum = AbstractObjectContent::VisibilityEnum;

bool IsListedIn(const ContentPtr& row, VisibilityEnum lists) { return IsFlagSet(row->Visibility, lists); }
bool IsOfPresentSex(const ContentPtr& row) { return SexVisibility::IsVisible(*row); }

// A row without a model object id is no structure, so a group made up of such rows counts as
// empty.
bool IsStructureOfPresentSex(const ContentPtr& row) { return !row->ModelObjectId().empty() && IsOfPresentSex(row); }

// False when either side has no tags.
bool SharesTag(const AbstractObjectContent& row, const ContentTableViewController::TagSet& tags) {
    return std::any_of(row.Tags.begin(), row.Tags.end(), [&](const std::string& tag) { return tags.contains(tag); });
}

// The row without a sub group. A second one is a fault of the database, which the user is told about.
ContentPtr TopRowOf(const ContentList& rows, const GroupSystem& system) {
    // The first such row wins and later ones only raise the message, which names the id of the
    // first. The result is null when every row has a sub group.
    ContentPtr top;
    for (const ContentPtr& row : rows) {
        if (!row->SubGroup.empty()) continue;
        if (!top)
            top = row;
        else if (ModalDialogPanel* dialog = ModalDialogPanel::Instance())
            dialog->ShowMessage(engine::Format(
                "ERROR IN DATABASE. There must be only one MainGroup without {0} and without Parent. found "
                "(datbase): \n{1}",
                system.subGroupInDialog, top->DbId));
    }
    return top;
}

}  // namespace

// `_system` has to stay declared before `_modelHelper`: members are initialised in the order of
// declaration, and the model is made through the entry.
GroupTableViewController::GroupTableViewController(BodySystemsType system)
    : _system(GroupSystemOf(system)), _modelHelper(_system.makeModel()) {}

// --- groups ---

IContent& GroupTableViewController::Container() const { return *ContentWrapper::Instance().GetContent(_system.type); }

ContentPtr GroupTableViewController::GetMainGroup(const std::string& mainGroupName) const {
    return Container().GetMainGroup(mainGroupName);
}

ContentPtr GroupTableViewController::GetSubGroup(const std::string& mainGroupName,
                                                 const std::string& subGroupName) const {
    // Names are compared with the original English, not with the name as shown, so callers must
    // pass the stored one.
    for (const ContentPtr& row : Container().GetSubGroupObjects(mainGroupName))
        if (row->OriginalEnglish() == subGroupName) return row;
    return nullptr;
}

std::string GroupTableViewController::NameOfMainGroup(const std::string& mainGroupName) const {
    if (const ContentPtr group = GetMainGroup(mainGroupName)) return group->DecoratedName();
    engine::LogWarning("There is no row for the main group: " + mainGroupName);
    return "";
}

ContentList GroupTableViewController::ContentsOf(const TreeNodeList& nodes) {
    ContentList contents;
    for (const TreeNode* node : nodes) contents.push_back(node->Content());
    return contents;
}

ContentList GroupTableViewController::InTreeOrder(const ContentList& rows) const {
    // The tree is a separate one, so the model behind the visible list is not touched.
    const std::unique_ptr<TableModel> tree = _system.makeModel();
    tree->Setup(TreeNode::DefaultCellSize, rows, false, nullptr, false);
    ContentList ordered;
    for (int index = 0; index < tree->Count(); ++index) ordered.push_back(tree->RowAt(index).Content());
    return ordered;
}

// --- the three levels ---

// A row without tags rules out no group.
ContentList GroupTableViewController::OfferedMainGroups(VisibilityEnum visibility, const TagSet& tags) const {
    ContentList groups = Container().GetMainGroups();
    std::erase_if(groups, [&](const ContentPtr& group) {
        const ContentList& rows = Container().GetSubGroupObjects(group->MainGroup);
        // A main group is dropped when none of its rows is a structure of the present sex,
        // whatever its own flags say.
        if (std::none_of(rows.begin(), rows.end(), IsStructureOfPresentSex)) return true;
        if (_system.Has(GroupSystem::FiltersByTags) && !tags.empty() && !SharesTag(*group, tags)) return true;
        // With `FiltersAfterTree` an unlisted group has to survive this step. If A is unlisted and
        // B hangs below it, A still enters the closed tree and keeps B out of sight, and
        // `GetMainGroups` then removes A, so neither is listed.
        return !_system.Has(GroupSystem::FiltersAfterTree) && !IsListedIn(group, visibility);
    });
    return groups;
}

std::optional<ContentList> GroupTableViewController::GetMainGroups(VisibilityEnum visibility, const TagSet& tags) {
    ContentList groups = InTreeOrder(OfferedMainGroups(visibility, tags));
    std::erase_if(groups, [&](const ContentPtr& group) { return !IsListedIn(group, visibility); });
    return groups;
}

std::optional<ContentList> GroupTableViewController::GetSubGroups(const std::string& mainGroup,
                                                                  VisibilityEnum visibility) {
    ContentList rows;
    if (const auto tree = BriefContentBuilder::GetGroupTree(_system.type, mainGroup, std::nullopt, true))
        for (const TreePtr<TreeNode>& node : tree->GetFlattenList()) {
            // The top row is kept even if the visibility check of the tree would refuse it,
            // because the rows below are recognised by its name.
            const bool isTopRow = node->Content()->SubGroup.empty() && IsOfPresentSex(node->Content());
            if (isTopRow || SexObjectDataManager::Instance().IsVisible(*node)) rows.push_back(node->Content());
        }
    const ContentPtr top = TopRowOf(rows, _system);
    // A missing tree ends here too, since it leaves no rows to search.
    if (!top) {
        engine::LogError(engine::Format("Could not find {0} for main group: {1}", _system.subGroupsInLog, mainGroup));
        return std::nullopt;
    }
    // Only direct children of the top row remain. `Parent` may hold its Latin or its English name,
    // and an empty `Parent` is refused separately, as it would otherwise match a top row that
    // lacks one of the names. A row two levels down names a different parent and is dropped.
    std::erase_if(rows, [&](const ContentPtr& row) {
        const bool isBelowTop = row->Parent == top->Latin() || row->Parent == top->OriginalEnglish();
        return row->Parent.empty() || !isBelowTop || !IsListedIn(row, visibility);
    });
    return rows;
}

ContentList GroupTableViewController::RowsOfSubGroup(const ITreeWrapper& tree) const {
    return ContentsOf(PlainRows(tree.GetFlattenList()));
}

std::optional<ContentList> GroupTableViewController::GetContentObjectsForSubGroup(const std::string& mainGroup,
                                                                                  const std::string& subGroup,
                                                                                  VisibilityEnum visibility) {
    const std::shared_ptr<ITreeWrapper> tree =
        BriefContentBuilder::GetGroupTree(_system.type, mainGroup, subGroup, true);
    if (!tree) {
        engine::LogError(engine::Format("Problem to create list for main: {0} sub: {1}", mainGroup, subGroup));
        // No tree gives an empty list, whereas a tree whose rows are all filtered out gives
        // `nullopt` below.
        return ContentList();
    }
    ContentList rows = RowsOfSubGroup(*tree);
    // The heading is remembered before the filter, which may remove it. It still counts in the
    // test for emptiness: a group with nothing but a listed heading returns an empty list, not
    // `nullopt`.
    const ContentPtr heading = rows.front();
    std::erase_if(rows, [&](const ContentPtr& row) { return !IsListedIn(row, visibility) || !IsOfPresentSex(row); });
    if (rows.empty()) {
        engine::LogError(engine::Format("There are no parts for the main group: '{0}', {1}: '{2}':", mainGroup,
                                        _system.subGroupInLog, subGroup));
        return std::nullopt;
    }
    std::erase(rows, heading);
    return rows;
}

// --- what is seen ---

void GroupTableViewController::Render(bool resetScroll) {
    const bool hasRows = GetNumberOfCells() > 0;
    // The header takes its group names from the first row, or from the current content object when
    // the list is empty.
    if (const ContentPtr& row = hasRows ? ModelHelper().RowAt(0).Content() : CurrentContentObject()) RenderHeader(*row);
    SetActive(_empty, !hasRows);
    GetTableView().Reload(true, resetScroll);
}

void GroupTableViewController::RenderHeader(const AbstractObjectContent& row) {
    const ContentItemType level = CurrentContentItemType();
    // Without a known level the header stays as it was.
    if (level == ContentItemType::Unknown) return;
    BindClick(_mainGroupButton, this, &GroupTableViewController::ClickedOnMainGroupButton);
    BindClick(_subGroupButton, this, &GroupTableViewController::ClickedOnSubGroupButton);
    SetActive(_mainGroupButton.Get(), level != ContentItemType::MainGroup);
    SetActive(_subGroupButton.Get(), level == ContentItemType::Part);
    // Both buttons are hidden on this level, so their labels need no names and the lookups are
    // spared.
    if (level == ContentItemType::MainGroup) return;
    const ContentPtr subGroup = GetSubGroup(row.MainGroup, row.SubGroup);
    SetText(_mainGroupLabel, NameOfMainGroup(row.MainGroup));
    SetText(_subGroupLabel, subGroup ? subGroup->DecoratedName() : "");
}

// --- taps ---

bool GroupTableViewController::AnswersTaps(const AbstractObjectContent& row) const {
    // `Type9` is the cell type of captions. All other rows answer in every system.
    return row.CellType != AbstractObjectContent::CellTypeEnum::Type9 || _system.Has(GroupSystem::TapsCaptions);
}

}  // namespace atlas
