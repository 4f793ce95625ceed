// The content of one body system as a table of three levels: main groups, their sub groups, and the structures of a sub
// group as a tree. A tap goes down a level, opens or closes a branch, or selects a structure; a toggle colours it.
// Subclasses say which rows each level has.
#pragma once

#include "interaction/selection/SomavistaAction.h"
#include "pages/trees/ColorizedList.h"
#include "pages/trees/ContentCellView.h"
#include "pages/trees/ITableViewCellEvents.h"
#include "pages/trees/TreeTable.h"

namespace atlas {

class ContentTableViewController : public TreeTable, public ITableViewCellEvents {
public:
    using VisibilityEnum = AbstractObjectContent::VisibilityEnum;
    using TagSet = std::set<std::string, std::less<>>;

    // When the page opens: the structures that are coloured now. From here on the toggles follow all colouring.
    void Init(const ModelObjectList& colorized);
    // Lists a level around the structure's row; for the structure that it shows already, only when forced.
    virtual void Setup(const ModelObjectPtr& modelObject, ContentItemType contentItemType, bool forceSetup);

    // Says what the tap chose, to OnCellSelected too; Unknown when it opened or closed a branch, or did nothing.
    ContentItemType DidSelectRow(int index, bool treatAsNotGroup);
    void ClickedOnMainGroupButton();
    void ClickedOnSubGroupButton();
    void SwitchModelColor(bool shouldBeColorized, int index);

    const ModelObjectPtr& GetModelObject() const { return _modelObject; }  // null while the page is closed
    ContentItemType CurrentContentItemType() const { return _currentContentItemType; }
    const ContentPtr& CurrentContentObject() const { return _overrideContent ? _overrideContent : _currentContent; }

    void OnCreated() override;
    void OnDisabled() override { ForgetModelObject(); }

    BOOST_DESCRIBE_CLASS(ContentTableViewController, (TreeTable), (), (), ())

protected:
    // --- the rows of each level; none leaves the rows as they are ---
    virtual std::optional<ContentList> GetMainGroups(VisibilityEnum visibility, const TagSet& tags) = 0;
    virtual std::optional<ContentList> GetSubGroups(const std::string& mainGroup, VisibilityEnum visibility) = 0;
    virtual std::optional<ContentList> GetContentObjectsForSubGroup(const std::string& mainGroup,
                                                                    const std::string& subGroup,
                                                                    VisibilityEnum visibility) = 0;
    // Fills what stands around the list, and reloads it.
    virtual void Render(bool resetScroll) = 0;

    // --- cells and taps ---
    void RenderCell(TableViewCell& cell, int index) override;
    virtual ContentCellView::Look LookOf(const AbstractObjectContent& row) const;
    virtual bool IsFocused(const AbstractObjectContent& target) const;
    virtual bool AnswersTaps(const AbstractObjectContent&) const { return true; }
    virtual void ClickedOnPart(const ContentPtr& row, const ModelObjectPtr& target);
    static void ShowMasterObjectOf(const ModelObject& target);

    // The next set-up lists the group of this row, in place of that of the structure's own.
    void OverrideContent(ContentPtr content) { _overrideContent = std::move(content); }
    // The next set-up is carried out, whatever its structure.
    void ForgetModelObject() { _modelObject = nullptr; }
    virtual void MapModelObjects(const ModelObjectMapping& mapping);

private:
    void SetupFor(ModelObjectPtr modelObject, ContentPtr contentObject, ContentItemType contentItemType);
    void SetupData();
    bool LeadsSomewhere(const TreeNode& node) const;
    void ScrollToCurrentContent();
    ContentItemType Announce(ContentItemType chosen);
    void DidSelectNonExpandedGroup(const TreeNode& node);
    void Expand(const AbstractObjectContent& content);
    void CompressExpandedPart(TreeNode& node, std::function<void()> onCompletion);
    void RefreshCells() { GetTableView().Refresh(true); }
    void OnSceneActionExecuted(SceneAction action);
    void OnLanguageChanged();

    ModelObjectPtr _modelObject;
    ContentPtr _currentContent;
    ContentPtr _overrideContent;
    ContentItemType _currentContentItemType = ContentItemType::Unknown;
    ColorizedList _colorizedList;
    engine::Subscription _sceneActions;
};

}  // namespace atlas
