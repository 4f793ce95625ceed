/*
 * Builds the table of a bone's or muscle's attachments, with a headline above each kind, and gives
 * the rows their titles. Setup stores the object and the test for the chosen row, then filters and
 * groups the rows and hands them to ShowRows. The object must be set before TitleOf is called,
 * since the title depends on which end the page is seen from.
 */
#include "parts/attachments/IOTableViewController.h"

#include "body/model/BodyModelManager.h"
#include "common/LocalizationManager.h"

namespace atlas {

REGISTER_CLASS(IOTableViewController);

namespace {

BodyModelManager& Body() { return BodyModelManager::Instance(); }

HierarchyIOPtr HeadlineOf(HierarchyIO::IOType type) {
    const bool isOrigin = type == HierarchyIO::IOType::Origin;
    const auto headline = std::make_shared<HierarchyIO>();
    // Ids from the top of the int range, two different ones, keep the headlines apart from each
    // other and from ordinary rows.
    headline->DbId = std::numeric_limits<int>::max() - (isOrigin ? 1 : 2);
    headline->BoneId = headline->MuscleId = isOrigin ? "origins" : "insertions";
    headline->OverrideSourceName = Localized(isOrigin ? "IO_Origins" : "IO_Insertions");
    return headline;
}

}  // namespace

void IOTableViewController::Setup(const ModelObjectPtr& modelObject, PartListener onSelect, PartListener onEdit,
                                  IsPartSelected isPartSelected) {
    _modelObject = modelObject;
    _onIsPartSelected = std::move(isPartSelected);
    HierarchyIOList attachments = Attachments::Sorted(Attachments::Of(*modelObject), &HierarchyIO::BoneId);
    // Drops rows whose bone is in the body but not isolated. A bone that the body lacks cannot be
    // isolated, so its row stays.
    std::erase_if(attachments, [](const HierarchyIOPtr& row) {
        return Body().Exists(row->BoneId) && !Attachments::IsolatedBoneOf(*row);
    });

    Rows rows;
    std::optional<HierarchyIO::IOType> kind;
    for (const HierarchyIOPtr& attachment : attachments) {
        // `kind` starts empty, so the first row always gets a headline. For origin, origin,
        // insertion, headlines come before the first and third rows. This relies on the rows being
        // grouped by kind.
        if (std::exchange(kind, attachment->EnumType) != attachment->EnumType) {
            rows.push_back(
                ModelHelper().CreateCellModel(HeadlineSize, HeadlineOf(*kind), TreeNode::VisibleState::Headline));
            rows.back()->SetClickable(false);
        }
        rows.push_back(ModelHelper().CreateCellModel(CellSize, attachment));
    }
    // False keeps the order made above; sorting by name alone would tear rows from their
    // headlines.
    ShowRows(rows, false, std::move(onSelect), std::move(onEdit));
}

bool IOTableViewController::IsSelected(const SkeletalPartPtr& part) const {
    return (_onIsPartSelected && _onIsPartSelected(part)) || AreaTable::IsSelected(part);
}

// A cloned object looks for the mirrored other end first and falls back to the plain id, as for a
// bone in the middle. Seen from the middle, "Rib (left)" is cut to "Rib"; a name without a bracket
// stays whole.
Attachments::Names IOTableViewController::TitleOf(const SkeletalPartHierarchy& part) const {
    const auto& row = dynamic_cast<const HierarchyIO&>(part);
    const std::string& id = Attachments::OtherEndId(*_modelObject, row);
    const ModelObjectPtr mirrored =
        _modelObject->IsCloned() ? Body().FindBy(id + std::string(CLONED_NAME_SUFFIX)) : nullptr;
    const ModelObjectPtr otherEnd = mirrored ? mirrored : Body().FindBy(id);
    Attachments::Names names = Attachments::NamesOf(otherEnd.get(), row);
    // What lies in the middle is attached on both sides.
    if (otherEnd && _modelObject->BodyPosition() == BodyObjectPosition::Center)
        names.name = engine::Trim(names.name.substr(0, names.name.find('(')));
    return names;
}

}  // namespace atlas
