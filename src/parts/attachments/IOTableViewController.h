// The list on the page of attachments: origins, then insertions, each kind under its headline. A row names the other
// end: on a bone's page the muscle, on a muscle's page the bone.
#pragma once

#include "parts/AreaTable.h"

namespace atlas {

class IOTableViewController : public AreaTable {
public:
    using IsPartSelected = std::function<bool(const SkeletalPartPtr&)>;

    IOTableViewController() : AreaTable(CoverType::IO) {}

    int HeadlineSize = 36;

    void Setup(const ModelObjectPtr& modelObject, PartListener onSelect, PartListener onEdit,
               IsPartSelected isPartSelected);
    Attachments::Names TitleOf(const SkeletalPartHierarchy& part) const override;  // on the side of the page's object

    BOOST_DESCRIBE_CLASS(IOTableViewController, (AreaTable), (HeadlineSize), (), ())

protected:
    bool IsSelected(const SkeletalPartPtr& part) const override;

private:
    IsPartSelected _onIsPartSelected;
};

}  // namespace atlas
