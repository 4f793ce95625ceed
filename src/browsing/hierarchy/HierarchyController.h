// The page that says where a structure belongs: the structure first, then each group around it. A tap on a group
// selects its members, so the selection widens step by step.
#pragma once

#include <set>

#include "content/trees/TreeWrapper.h"
#include "pages/rows/RowsPage.h"

namespace atlas {

class HierarchyController : public RowsPage {
public:
    // After every tap on a row: the group, or null for the structure itself.
    std::function<void(const ContentPtr&)> OnAbstractObjectContentSelected;

    void Show(const ModelObjectPtr& modelObject, const ContentPtr& selectedContent,
              std::function<void()> onCompletionFinished) override;
    bool DidSelectRow(int index);

    BOOST_DESCRIBE_CLASS(HierarchyController, (RowsPage), (), (), ())

protected:
    std::string_view UsageEvent() const override { return "Show Hierarchy"; }
    LearningCellModels CreateCellModels() override;
    void RenderCell(LearningCell& cell, int index) override;
    void ForgetBody() override { _tree = nullptr; }

private:
    void MarkWhatIsSelected();
    void Mark(int index);
    ModelObjectList ObjectsOfRow(int index) const;
    void AddMembers(const TreeNode& node, bool withChildren, const std::set<std::string>& visible,
                    ModelObjectList& members) const;

    std::shared_ptr<ITreeWrapper> _tree;  // of the structure; the rows point into it
    ModelObjectList _marked;              // of the last marked row
};

}  // namespace atlas
