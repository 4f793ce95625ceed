/*
 * Fills the list for one bone and one kind, and words each row's title. Setup collects either the
 * attachments or the parts of the kind and hands them to ShowRows, with the listeners for choosing
 * and editing.
 */
#include "parts/bones/SkeletalPartsTableViewController.h"

#include "body/model/BodyModelManager.h"
#include "common/CodeUtils.h"

namespace atlas {

REGISTER_CLASS(SkeletalPartsTableViewController);

void SkeletalPartsTableViewController::Setup(const ModelObjectPtr& bone, CoverType coverType, PartListener onSelect,
                                             PartListener onEdit) {
    _modelObject = bone;
    Rows rows;
    // Generic, because attachments and parts come in lists of different types.
    const auto add = [&](const auto& parts) {
        for (const auto& part : parts) rows.push_back(ModelHelper().CreateCellModel(CellSize, part));
    };
    if (coverType == CoverType::IO)
        add(Attachments::Sorted(Attachments::Of(*bone), &HierarchyIO::MuscleId));
    else
        add(SkeletalPartsTree::GetSkeletalParts(*bone, coverType, SkeletalPartsTree::Listed()));
    // Attachments have no names of their own to be sorted by.
    ShowRows(rows, coverType != CoverType::IO, std::move(onSelect), std::move(onEdit));
}

// The type of the row decides, not the kind that is listed: an attachment is titled by its muscle,
// anything else by its own names.
Attachments::Names SkeletalPartsTableViewController::TitleOf(const SkeletalPartHierarchy& part) const {
    const auto* attachment = dynamic_cast<const HierarchyIO*>(&part);
    // Not the row's decorated Latin, which is kept when an administrator changes the name.
    if (!attachment)
        return {CodeUtils::CapitalizeName(part.DecoratedName()), AbstractObjectContent::GetDecorated(part.GetLatin())};
    const ModelObjectPtr muscle = BodyModelManager::Instance().FindBy(attachment->MuscleId);
    // Without the muscle in the body model, the names must come from the attachment alone.
    if (!muscle) return Attachments::NamesOf(nullptr, *attachment);
    return {muscle->Texts()->Name(), muscle->Texts()->DecoratedLatin()};
}

}  // namespace atlas
