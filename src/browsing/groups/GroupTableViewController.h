// The list of a group page: the rows of its body system for each of the three levels, and above them the two buttons
// that name the present groups and lead up.
#pragma once

#include "browsing/groups/GroupSystems.h"
#include "pages/trees/ContentTableViewController.h"

namespace atlas {

class IContent;
class ITreeWrapper;

class GroupTableViewController : public ContentTableViewController {
public:
    explicit GroupTableViewController(BodySystemsType system);

    const GroupSystem& System() const { return _system; }
    TableModel& ModelHelper() override { return *_modelHelper; }
    // With its page.
    virtual void Close() { ForgetModelObject(); }

    // The groups' own rows; null when there is none.
    ContentPtr GetMainGroup(const std::string& mainGroupName) const;
    ContentPtr GetSubGroup(const std::string& mainGroupName, const std::string& subGroupName) const;

    BOOST_DESCRIBE_CLASS(GroupTableViewController, (ContentTableViewController), (), (),
                         (_mainGroupButton, _mainGroupLabel, _subGroupButton, _subGroupLabel, _empty))

protected:
    std::optional<ContentList> GetMainGroups(VisibilityEnum visibility, const TagSet& tags) override;
    std::optional<ContentList> GetSubGroups(const std::string& mainGroup, VisibilityEnum visibility) override;
    std::optional<ContentList> GetContentObjectsForSubGroup(const std::string& mainGroup, const std::string& subGroup,
                                                            VisibilityEnum visibility) override;
    void Render(bool resetScroll) override;
    bool AnswersTaps(const AbstractObjectContent& row) const override;

    // The main groups that the page lists, in the order of the database.
    ContentList OfferedMainGroups(VisibilityEnum visibility, const TagSet& tags) const;
    // Those that a closed tree of these rows lists, in its order.
    ContentList InTreeOrder(const ContentList& rows) const;
    // Of the tree of a sub group, the rows that may be listed; the group's own row comes first.
    virtual ContentList RowsOfSubGroup(const ITreeWrapper& tree) const;
    static ContentList ContentsOf(const TreeNodeList& nodes);
    // As shown; empty, and a line in the log, when the group has no row.
    std::string NameOfMainGroup(const std::string& mainGroupName) const;

private:
    IContent& Container() const;
    void RenderHeader(const AbstractObjectContent& row);

    engine::Ref<engine::Button> _mainGroupButton;
    engine::Ref<engine::Label> _mainGroupLabel;
    engine::Ref<engine::Button> _subGroupButton;
    engine::Ref<engine::Label> _subGroupLabel;
    engine::Ref<engine::Node> _empty;  // stands in the place of a list without rows

    const GroupSystem& _system;
    std::unique_ptr<TableModel> _modelHelper;
};

}  // namespace atlas
