// The list on the page of a bone's parts: those of one kind by their Latin names, or the muscles that are attached.
#pragma once

#include "parts/AreaTable.h"

namespace atlas {

class SkeletalPartsTableViewController : public AreaTable {
public:
    void Setup(const ModelObjectPtr& bone, CoverType coverType, PartListener onSelect, PartListener onEdit);

    BOOST_DESCRIBE_CLASS(SkeletalPartsTableViewController, (AreaTable), (), (), ())

protected:
    Attachments::Names TitleOf(const SkeletalPartHierarchy& part) const override;
};

}  // namespace atlas
