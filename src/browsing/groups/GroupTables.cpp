/*
 * Holds the steps in which three of the group tables differ from the shared ones. The respiratory
 * table splits its main groups into two captioned sections, and the joint table prunes its tree
 * before listing it. The table of general anatomy reads a special selection from the tags of a row
 * and applies it after setup and at the end of a tap, while focus and look of the row follow the
 * same tags.
 */
#include "browsing/groups/GroupTables.h"

#include "body/model/BodyModelManager.h"
#include "content/rows/ObjectContents.h"
#include "content/trees/TreeWrapper.h"
#include "engine/base/Log.h"
#include "interaction/camera/ObjectZoomer.h"

namespace atlas {

REGISTER_CLASS(VenousGroupTableViewController);
REGISTER_CLASS(ArterialGroupTableViewController);
REGISTER_CLASS(NervousGroupTableViewController);
REGISTER_CLASS(CNSGroupTableViewController);
REGISTER_CLASS(EndocrynGroupTableViewController);
REGISTER_CLASS(DigestiveGroupTableViewController);
REGISTER_CLASS(UrogenitalGroupTableViewController);
REGISTER_CLASS(MuscleGroupTableViewController);
REGISTER_CLASS(RespiratoryGroupTableViewController);
REGISTER_CLASS(GeneralGroupTableViewController);
REGISTER_CLASS(ConnectiveJointTableViewController);

namespace {

BodyModelManager& Body() { return BodyModelManager::Instance(); }

struct Tract {
    std::string_view tag;
    std::string_view captionKey;
    int captionId;
};
// Captions have no row in the database, so their ids are set here, near the upper end of `int` and
// different from each other. The order of the entries is the order of the sections.
constexpr Tract Tracts[] = {
    {"upper", "Groups_Respiratory_Upper", std::numeric_limits<int>::max() - 1},
    {"lower", "Groups_Respiratory_Lower", std::numeric_limits<int>::max() - 2},
};

ContentPtr CaptionOf(const Tract& tract) {
    const auto caption = std::make_shared<RespiratoryObjectContent>();
    caption->DbId = tract.captionId;
    caption->SetEnglish(Localized(tract.captionKey));
    caption->CellType = AbstractObjectContent::CellTypeEnum::Type9;
    return caption;
}

}  // namespace

// --- the respiratory system ---

// Trees sort their rows by number, so the list is made of copies that are numbered as they stand.
std::optional<ContentList> RespiratoryGroupTableViewController::GetMainGroups(VisibilityEnum visibility,
                                                                              const TagSet& tags) {
    // No visibility filter is needed after the tree: this system lacks `FiltersAfterTree`, so
    // `OfferedMainGroups` has already applied it.
    const ContentList groups = InTreeOrder(OfferedMainGroups(visibility, tags));
    ContentList rows;
    for (const Tract& tract : Tracts) {
        // The caption is added even if no group follows. A group with both tags appears in both
        // sections as two separate copies, and one with neither tag is left out.
        rows.push_back(CaptionOf(tract));
        for (const ContentPtr& group : groups)
            if (group->TagSet().contains(tract.tag))
                rows.push_back(
                    std::make_shared<RespiratoryObjectContent>(dynamic_cast<RespiratoryObjectContent&>(*group)));
    }
    // With two upper groups and one lower, the captions get 1 and 4 and the groups 2, 3 and 5.
    // Number and parent are written to copies, so the rows of the database keep theirs. Clearing
    // the parent puts captions and groups on one level.
    for (int number = 0; const ContentPtr& row : rows) {
        row->CustomHierarchy = engine::ToText(++number);
        row->Parent.clear();
    }
    return rows;
}

// --- general anatomy ---

SpecialSelection GeneralGroupTableViewController::GetSpecialSelectionFromTags(const AbstractObjectContent& content) {
    // "par" is tested first and wins if a row has both tags.
    if (content.TagSet().contains("par")) return SpecialSelection::Parts;
    return content.TagSet().contains("sur") ? SpecialSelection::Surfaces : SpecialSelection::Default;
}

void GeneralGroupTableViewController::EndSetup() {
    const SpecialSelection special = GetSpecialSelectionFromTags(*CurrentContentObject());
    if (special == SpecialSelection::Default) return;
    Parts().AddAllParts(GetModelObject(), special);
    // The rows are drawn again because their look may depend on the parts that were just added.
    GetTableView().Reload(true, true);
}

bool GeneralGroupTableViewController::IsFocused(const AbstractObjectContent& target) const {
    if (!PartTableViewController::IsFocused(target)) return false;
    // A tagged and an untagged row can stand for the same structure, so the structure alone does
    // not decide. A tagged row has focus only while the structure is shown with just that
    // selection, and an untagged one needs no more than the base test.
    const SpecialSelection special = GetSpecialSelectionFromTags(target);
    const ObjectLook* shown = Parts().ShownOf(*GetModelObject());
    return special == SpecialSelection::Default || (shown && special == shown->display);
}

ContentCellView::Look GeneralGroupTableViewController::LookOf(const AbstractObjectContent& row) const {
    ContentCellView::Look look = PartTableViewController::LookOf(row);
    if (GetSpecialSelectionFromTags(row) != SpecialSelection::Default) look.disableColorize = true;
    return look;
}

// Every tap begins with a clean body.
void GeneralGroupTableViewController::BeginTap() {
    Parts().ClearHiddenParts();
    Parts().ClearLastAddedParts();
}

void GeneralGroupTableViewController::LookAtWhole(const ModelObjectPtr& target) {
    // The target is always framed. If the body is found it joins the frame, but the focus stays on
    // the target; otherwise the target is framed alone.
    ModelObjectList framed{target};
    if (ModelObjectPtr wholeBody = Body().FindBy("body main"))
        framed.push_back(std::move(wholeBody));
    else
        engine::LogWarning("The body has no \"body main\" to frame together with: " + target->ObjectId());
    ObjectZoomer().IsolationFocus(framed, {.resetModelToDefaultPosition = true, .focus = target, .zoomCloser = true});
}

void GeneralGroupTableViewController::EndTap(const AbstractObjectContent& row, const ModelObjectPtr& target) {
    const SpecialSelection special = GetSpecialSelectionFromTags(row);
    // Untagged rows add nothing here, so they keep what the tap has shown so far.
    if (special != SpecialSelection::Default) Parts().AddAllParts(target, special);
}

// --- joints ---

// The second pass drops the groups that the first has emptied.
ContentList ConnectiveJointTableViewController::RowsOfSubGroup(const ITreeWrapper& tree) const {
    const TreePtr<TreeNode> pruned =
        tree.GetFlattenList().front()->RemoveAllNotClickableLeaves()->RemoveAllNotClickableLeaves();
    // Flattened with all branches open, so that rows below a closed one are listed as well.
    return ContentsOf(TreeBuilding::Flatten(*pruned->TopRoot(), {.isFullExpanded = true}));
}

}  // namespace atlas
