// The list of a system whose rows may be parts of a structure: a tap shows the part on the structure's mesh, hides what
// is in its way, and turns the camera to it. The part stays until the next tap or set-up.
#pragma once

#include "browsing/groups/GroupTableViewController.h"
#include "browsing/groups/PartDisplay.h"
#include "pages/IPartChoices.h"

namespace atlas {

class PartTableViewController : public GroupTableViewController, public IPartChoices {
public:
    explicit PartTableViewController(BodySystemsType system) : GroupTableViewController(system), _parts(System()) {}

    void Setup(const ModelObjectPtr& modelObject, ContentItemType contentItemType, bool forceSetup) override;
    void Close() override;

    BOOST_DESCRIBE_CLASS(PartTableViewController, (GroupTableViewController), (), (), ())

protected:
    ContentCellView::Look LookOf(const AbstractObjectContent& row) const override;
    bool IsFocused(const AbstractObjectContent& target) const override;
    void ClickedOnPart(const ContentPtr& row, const ModelObjectPtr& target) override;

    // --- steps that general anatomy takes in its own way ---
    virtual void BeginTap() { _parts.ClearLastAddedParts(); }
    virtual void LookAtWhole(const ModelObjectPtr& target);
    virtual void EndTap(const AbstractObjectContent&, const ModelObjectPtr&) {}
    virtual void EndSetup() {}

    PartDisplay& Parts() { return _parts; }
    const PartDisplay& Parts() const { return _parts; }
    // Takes the part off the body and out of the list. What it has hidden stays so.
    void DropPart();

private:
    void TapOwnStructure(const ContentPtr& row, const ModelObjectPtr& target);
    void TapOtherStructure(const ContentPtr& row, const ModelObjectPtr& target);
    bool AddParts(const ModelObject& target, const ContentPtr& row);
    bool LookAtPart(const AbstractObjectContent& row, const ModelObjectPtr& target) const;

    PartDisplay _parts;
    bool _isTapping = false;  // the set-ups that a tap brings about keep what it shows
};

}  // namespace atlas
