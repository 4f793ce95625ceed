// A tree of content rows, and the list of its rows as a table shows them. Built from a plain list of rows, each of
// which names its parent. A tree never changes: a panel changes a row (see TreeNode) and makes a new tree around the
// result.
#pragma once

#include <algorithm>
#include <memory>
#include <optional>
#include <string_view>
#include <vector>

#include "content/trees/TreeNode.h"

namespace atlas {

enum class ContentUnitCompareType { EqualsContent = 0, EqualsModelObjectId = 1 };

// A tree whose class of rows does not matter.
class ITreeWrapper {
public:
    virtual ~ITreeWrapper() = default;
    virtual TreeNode* GetRoot() const = 0;  // has no content and is no row of the list
    virtual std::vector<TreePtr<TreeNode>> GetFlattenList() const = 0;
    // The rows of the content's main group that carry all the visibility bits and exist for the current sex: those of
    // its sub group only, or of all of them. Can be called on any tree of the class. Null without content.
    virtual std::shared_ptr<ITreeWrapper> GetTree(const AbstractObjectContent* content, bool ignoreSubGroup,
                                                  AbstractObjectContent::VisibilityEnum visibility,
                                                  bool checkIfSubgroup, bool addMainGroup) const = 0;
};

struct TreeOptions {
    bool isFullExpanded = false;                 // every row is listed, whatever its state
    bool sortFlattenListAlphabetically = false;  // by id, in place of the tree's order
    bool showExpandedDescription = true;         // an expanded row is followed by its description
    bool opensDeeperGroups = false;              // groups from the third level on are always open
};

// The work that does not depend on the class of rows.
namespace TreeBuilding {
// Hangs each row below the one that it names as its parent, and the others below the root.
TreePtr<TreeNode> Hang(const TreePtr<TreeNode>& root, const TreeNodeList& nodes);
TreeNodeList Flatten(TreeNode& root, const TreeOptions& options);
bool IsOpen(const TreeNode& node, const TreeOptions& options);
TreeNode* Find(TreeNode& root, const IBaseContentUnit& unit, ContentUnitCompareType compareType);
// The rows for GetTree; none without content or container.
std::optional<ContentList> ContentOfGroup(BodySystemsType system, const AbstractObjectContent* content,
                                          bool ignoreSubGroup, AbstractObjectContent::VisibilityEnum visibility,
                                          bool checkIfSubgroup, bool addMainGroup);
void PrintDebug(std::string_view prefix, TreeNode& root, const TreeNodeList* flattened);
}  // namespace TreeBuilding

template <class T>
class TreeWrapper : public ITreeWrapper {
public:
    using VisibleState = TreeNode::VisibleState;
    using Rows = std::vector<TreePtr<T>>;

    T* Root() const { return _root.get(); }
    // The rows in display order, without the root.
    const Rows& FlattenedList() const { return _flattenedList; }
    bool IsFullExpanded() const { return _options.isFullExpanded; }
    bool SortFlattenListAlphabetically() const { return _options.sortFlattenListAlphabetically; }
    bool ShowExpandedDescription() const { return _options.showExpandedDescription; }
    bool BehaveAsExpanded(const T& node) const { return TreeBuilding::IsOpen(node, _options); }

    // A new tree of class Tree around the newest version of everything above and below a changed row.
    template <class Tree>
    static std::shared_ptr<Tree> CreateWithTopRootFrom(T& newNode, bool isFullyExpanded, bool sortAlphabetically) {
        auto tree = std::make_shared<Tree>(Rows(), isFullyExpanded, sortAlphabetically);
        TreeWrapper& wrapper = *tree;
        wrapper.SetRoot(static_cast<T*>(newNode.TopRoot()));
        return tree;
    }

    // A row of its own over some content.
    static TreePtr<T> CreateNewNode(ContentPtr content, VisibleState state, int cellSize) {
        return T::Create(std::move(content), state, cellSize);
    }
    // The row that stands for a content row in the tree of its group.
    virtual TreePtr<T> CreateNode(ContentPtr content, VisibleState state, int cellSize) const {
        return CreateNewNode(std::move(content), state, cellSize);
    }
    // A new tree of the same class.
    virtual std::shared_ptr<TreeWrapper<T>> CreateInstance(const Rows& sourceParts, bool isFullExpanded) const = 0;
    virtual BodySystemsType BodySystemType() const = 0;

    // The first row of the whole tree, open or not, that stands for the unit.
    TreePtr<T> Find(const IBaseContentUnit& unit, ContentUnitCompareType compareType) const {
        return static_cast<T*>(TreeBuilding::Find(*_root, unit, compareType));
    }
    bool Contains(const T& node) const {
        return std::any_of(_flattenedList.begin(), _flattenedList.end(),
                           [&](const TreePtr<T>& row) { return row->Equals(&node); });
    }
    bool IsRoot(const T& node) const { return _root->Equals(&node); }
    void printDebug(std::string_view prefix, bool isFlatten) const {
        const TreeNodeList rows = PlainRows(_flattenedList);
        TreeBuilding::PrintDebug(prefix, *_root, isFlatten ? &rows : nullptr);
    }

    TreeNode* GetRoot() const override { return _root.get(); }
    std::vector<TreePtr<TreeNode>> GetFlattenList() const override {
        return {_flattenedList.begin(), _flattenedList.end()};
    }
    std::shared_ptr<ITreeWrapper> GetTree(const AbstractObjectContent* content, bool ignoreSubGroup,
                                          AbstractObjectContent::VisibilityEnum visibility, bool checkIfSubgroup,
                                          bool addMainGroup) const override {
        const auto objects = TreeBuilding::ContentOfGroup(BodySystemType(), content, ignoreSubGroup, visibility,
                                                          checkIfSubgroup, addMainGroup);
        if (!objects) return nullptr;
        Rows nodes;
        for (const ContentPtr& object : *objects)
            nodes.push_back(CreateNode(object, VisibleState::Default, TreeNode::DefaultCellSize));
        return CreateInstance(nodes, true);
    }

protected:
    TreeWrapper(const Rows& sourceParts, const TreeOptions& options) : _options(options) {
        const TreePtr<TreeNode> root = CreateNewNode(nullptr, VisibleState::Expanded, 0);
        SetRoot(static_cast<T*>(TreeBuilding::Hang(root, PlainRows(sourceParts)).get()));
    }

private:
    void SetRoot(TreePtr<T> root) {
        _root = std::move(root);
        _flattenedList.clear();
        for (TreeNode* row : TreeBuilding::Flatten(*_root, _options)) _flattenedList.emplace_back(static_cast<T*>(row));
    }

    TreeOptions _options;
    TreePtr<T> _root;
    Rows _flattenedList;
};

}  // namespace atlas
