// The lists of the eleven group pages. Three of them have steps of their own; what else tells them apart stands in
// GroupSystems.
#pragma once

#include "browsing/groups/PartTableViewController.h"

namespace atlas {

#define GROUP_TABLE(Name, Base, System)                \
    class Name : public Base {                         \
    public:                                            \
        Name() : Base(BodySystemsType::System) {}      \
        BOOST_DESCRIBE_CLASS(Name, (Base), (), (), ()) \
    }

GROUP_TABLE(VenousGroupTableViewController, PartTableViewController, Venous);
GROUP_TABLE(ArterialGroupTableViewController, PartTableViewController, Arterial);
GROUP_TABLE(NervousGroupTableViewController, PartTableViewController, Nervous);
GROUP_TABLE(CNSGroupTableViewController, PartTableViewController, CNS);
GROUP_TABLE(EndocrynGroupTableViewController, PartTableViewController, Endocryn);
GROUP_TABLE(DigestiveGroupTableViewController, PartTableViewController, Digestive);
GROUP_TABLE(UrogenitalGroupTableViewController, PartTableViewController, Urogenital);
GROUP_TABLE(MuscleGroupTableViewController, GroupTableViewController, Muscular);

#undef GROUP_TABLE

// Its main groups stand in two sections, the upper and the lower tract, each below a caption.
class RespiratoryGroupTableViewController : public PartTableViewController {
public:
    RespiratoryGroupTableViewController() : PartTableViewController(BodySystemsType::Respiratory) {}
    BOOST_DESCRIBE_CLASS(RespiratoryGroupTableViewController, (PartTableViewController), (), (), ())

protected:
    std::optional<ContentList> GetMainGroups(VisibilityEnum visibility, const TagSet& tags) override;
};

// A row tagged "par" or "sur" draws its structure with all its parts or surfaces. Structures are framed together with
// the whole body.
class GeneralGroupTableViewController : public PartTableViewController {
public:
    GeneralGroupTableViewController() : PartTableViewController(BodySystemsType::GeneralAnatomy) {}
    static SpecialSelection GetSpecialSelectionFromTags(const AbstractObjectContent& content);
    BOOST_DESCRIBE_CLASS(GeneralGroupTableViewController, (PartTableViewController), (), (), ())

protected:
    ContentCellView::Look LookOf(const AbstractObjectContent& row) const override;
    bool IsFocused(const AbstractObjectContent& target) const override;
    void BeginTap() override;
    void LookAtWhole(const ModelObjectPtr& target) override;
    void EndTap(const AbstractObjectContent& row, const ModelObjectPtr& target) override;
    void EndSetup() override;
};

// Leaves out the rows below which there is nothing to select.
class ConnectiveJointTableViewController : public GroupTableViewController {
public:
    ConnectiveJointTableViewController() : GroupTableViewController(BodySystemsType::Connective) {}
    BOOST_DESCRIBE_CLASS(ConnectiveJointTableViewController, (GroupTableViewController), (), (), ())

protected:
    ContentList RowsOfSubGroup(const ITreeWrapper& tree) const override;
};

}  // namespace atlas
