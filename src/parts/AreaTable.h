// The list of a bone's parts or of attachments. The chosen row opens and shows its description below it. A tap on a row
// only tells the page, which then has the list show the choice, wherever that was made.
#pragma once

#include "content/trees/SkeletalPartsTree.h"
#include "pages/trees/TreeTableViewController.h"
#include "parts/AreaCellView.h"
#include "state/ModelObjects.h"

namespace atlas {

class AreaTable : public TreeTableViewController<SkeletalPartsTree, SkeletalPartsNode> {
public:
    using PartListener = std::function<void(const SkeletalPartPtr&)>;
    using Callback = std::function<void()>;

    engine::Ref<AreaCellView> measuringCell;  // as wide as the rows, and never shown

    // Opens the part's row. An open one is closed, unless the part was tapped on the body.
    void DidSelectPart(const SkeletalPartPtr& part, bool isClickedOnModel, Callback onCompletionFinished = {});
    void DeselectAll(Callback onCompletionFinished = {});
    void ScrollTo(const SkeletalPartHierarchy& part);
    void ScrollTo(int index) { GetTableView().ScrollToItem(index); }
    SkeletalPartList Parts();  // as they are listed, without headlines and descriptions

    BOOST_DESCRIBE_CLASS(AreaTable, (TreeTable), (measuringCell), (), ())

protected:
    using Rows = std::vector<TreePtr<SkeletalPartsNode>>;
    using TreeTableViewController::TreeTableViewController;

    // With the row of the object's chosen part open and in view.
    void ShowRows(const Rows& rows, bool sortAlphabetically, PartListener onSelect, PartListener onEdit);
    void RenderCell(TableViewCell& cell, int index) override;
    virtual bool IsSelected(const SkeletalPartPtr& part) const;
    virtual Attachments::Names TitleOf(const SkeletalPartHierarchy& part) const = 0;

    ModelObjectPtr _modelObject;

private:
    void ReloadTable(bool resetScroll);
    void OnRowClicked(const SkeletalPartPtr& part);
    std::set<int> Expand(const SkeletalPartHierarchy& part);
    void OpenRow(const SkeletalPartHierarchy& part);

    PartListener _onDidSelectPart;
    PartListener _onDidEditPart;
    bool _sortsAlphabetically = false;
    bool _isEditable = false;
    int _changes = 0;  // what follows a move is dropped when the rows have changed again meanwhile
};

}  // namespace atlas
