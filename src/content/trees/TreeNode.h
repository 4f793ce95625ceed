// One row of a tree of content rows, as lists show it. Rows never change: a change gives a new row and new rows above
// it, up to a new root, and the rest is shared by the old and the new tree.
//
// All versions of a tree live together, as long as somebody holds any of their rows by a TreePtr. Plain pointers from
// row to row are therefore safe while one row is held; `TreePtr<TreeNode> row = node->Parent();` holds a row further
// on. Rows that the newest version shares with older ones have their parent in the newest.
#pragma once

#include <memory>
#include <optional>
#include <string>
#include <vector>

#include <boost/smart_ptr/intrusive_ptr.hpp>

#include "content/rows/AbstractObjectContent.h"

namespace atlas {

class TreeNode;
template <class Node>
using TreePtr = boost::intrusive_ptr<Node>;
using TreeNodeList = std::vector<TreeNode*>;

class TreeNode {
public:
    enum class VisibleState {
        Default = 0,      // collapsed
        Expanded = 1,     // its children are listed
        Description = 2,  // shows the description of the row that it follows
        Headline = 3,
    };
    BOOST_DESCRIBE_NESTED_ENUM(VisibleState, Default, Expanded, Description, Headline)
    static constexpr int DefaultCellSize = 100;

    // What a row is made of.
    struct Parts {
        ContentPtr content;  // none for a root
        VisibleState state = VisibleState::Default;
        int cellSize = DefaultCellSize;
        std::string globalId;   // a new one when empty
        TreeNodeList children;  // their own parent stays
        TreeNode* parent = nullptr;
    };

    // Rows are made by Create and CreateInstance, never on the stack.
    explicit TreeNode(Parts parts);
    virtual ~TreeNode() = default;
    TreeNode(const TreeNode&) = delete;
    TreeNode& operator=(const TreeNode&) = delete;

    const VisibleState State;
    const int CellSize;
    const std::string GlobalId;  // the same in all versions of a row
    // Shown in place of the content's own cell type; Unknown for none.
    AbstractObjectContent::CellTypeEnum OverrideCellType = AbstractObjectContent::CellTypeEnum::Unknown;

    const ContentPtr& Content() const { return _content; }
    const TreeNodeList& Children() const { return _children; }
    TreeNode* Parent() const { return _parent; }
    // Does not put the row among the parent's children: panels make rows that only stand below it.
    void SetParent(TreeNode* parent);

    // --- what the row says of itself ---
    virtual std::string GetId() const;                 // its name in lower case; other rows name their parent by it
    virtual std::string GetOptimizedParentId() const;  // empty for a top row
    virtual std::string GetName() const;
    virtual std::string GetDescription() const;
    virtual std::string CustomHierarchy() const;  // "1.2.10"
    virtual std::string RawCustomHierarchy() const { return CustomHierarchy(); }
    virtual std::string ToDebugString() const;
    int Depth() const;  // the number of rows above it
    bool IsGroup() const { return !_children.empty(); }
    // Groups from the third level on are always open in the trees of body systems.
    bool IsDeeperGroup() const { return IsGroup() && Depth() > 2; }
    bool IsInfo() const;  // explains, and stands for no structure

    // --- equality ---
    bool EqualsContent(const AbstractObjectContent* content) const;
    // The same content in the same state, and the same children when they count.
    bool Equals(const TreeNode* other, bool compareChildren = false) const;
    // Rows that look the same in a list: equal, and of one height.
    std::size_t GetHashCode() const;

    // --- changes: each gives the new row ---
    TreePtr<TreeNode> Change(VisibleState newState, TreeNodeList newChildren, TreeNode* newParent, bool reuseGlobalId);
    TreePtr<TreeNode> ChangeState(VisibleState newState, bool reuseGlobalId);
    TreePtr<TreeNode> ChangeChildren(TreeNodeList newChildren, bool reuseGlobalId);
    TreePtr<TreeNode> ChangeAddChild(TreeNode* newChild, bool reuseGlobalId);
    TreePtr<TreeNode> ChangeParent(TreeNode* newParent, bool reuseGlobalId);
    // Also collapses the row and everything below it.
    TreePtr<TreeNode> RemoveAllDescriptionChildren();
    // Drops the lowest rows that stand for no structure; also collapses as above.
    TreePtr<TreeNode> RemoveAllNotClickableLeaves();
    // A new row of the same class. Throws std::bad_cast for content or rows of another body system.
    virtual TreePtr<TreeNode> CreateInstance(Parts parts) const = 0;

    // --- search ---
    TreeNode* TopRoot();
    TreeNode* FindInTree(const TreeNode& needle);  // the version of a row in the whole tree around this one
    void AppendSubtree(TreeNodeList& rows);        // this row first

protected:
    virtual std::size_t ContentHash() const;

private:
    struct Versions;
    friend void intrusive_ptr_add_ref(const TreeNode* node);
    friend void intrusive_ptr_release(const TreeNode* node);

    static void NotifyParentAboutChange(const TreeNode& previous, TreeNode& current);
    TreeNode* FindInChildren(const TreeNode& needle);
    template <class IsDropped>
    TreePtr<TreeNode> CollapseWithout(IsDropped isDropped);
    template <class IsDropped>
    TreePtr<TreeNode> CollapsedWithout(IsDropped isDropped) const;
    void LiveWith(const TreeNode* other);

    ContentPtr _content;
    TreeNodeList _children;
    TreeNode* _parent = nullptr;
    Versions* _versions;
    mutable std::string _id;
    mutable std::optional<int> _depth;
    mutable std::optional<bool> _isInfo;
};

void intrusive_ptr_add_ref(const TreeNode* node);
void intrusive_ptr_release(const TreeNode* node);

template <class Node>
TreeNodeList PlainRows(const std::vector<TreePtr<Node>>& rows) {
    TreeNodeList plain;
    for (const TreePtr<Node>& row : rows)
        if (row) plain.push_back(row.get());
    return plain;
}

// For hashed look-ups of rows that look the same.
struct SameRowHash {
    std::size_t operator()(const TreeNode* row) const { return row->GetHashCode(); }
};
struct SameRow {
    bool operator()(const TreeNode* a, const TreeNode* b) const {
        return a->GetHashCode() == b->GetHashCode() && a->Equals(b);
    }
};

// The rows of one body system: rows of the class `Node` over content of the class `Row`, among rows of the class
// `Relative`.
template <class Node, class Row, class Relative = Node>
class TreeNodeOf : public TreeNode {
public:
    using VisibleState = TreeNode::VisibleState;

    // A row of its own, with a new id.
    static TreePtr<Node> Create(ContentPtr content, VisibleState state = VisibleState::Default,
                                int cellSize = DefaultCellSize, const std::vector<TreePtr<Relative>>& children = {},
                                TreeNode* parent = nullptr) {
        Parts parts{std::move(content), state, cellSize, "", {}, parent};
        for (const TreePtr<Relative>& child : children) parts.children.push_back(child.get());
        return Make(std::move(parts));
    }
    TreePtr<TreeNode> CreateInstance(Parts parts) const override { return Make(std::move(parts)); }

    Row* ContentObject() const { return static_cast<Row*>(Content().get()); }

    TreePtr<Node> ChangeState(VisibleState newState, bool reuseGlobalId) {
        return Typed(TreeNode::ChangeState(newState, reuseGlobalId));
    }
    TreePtr<Node> ChangeChildren(TreeNodeList newChildren, bool reuseGlobalId) {
        return Typed(TreeNode::ChangeChildren(std::move(newChildren), reuseGlobalId));
    }
    std::vector<TreePtr<Relative>> GetFlatSubtree() {
        TreeNodeList rows;
        AppendSubtree(rows);
        std::vector<TreePtr<Relative>> typed;
        for (TreeNode* row : rows) typed.emplace_back(static_cast<Relative*>(row));
        return typed;
    }

protected:
    using TreeNode::TreeNode;
    static TreePtr<Node> Make(Parts parts) {
        if (parts.content) (void)dynamic_cast<Row&>(*parts.content);
        if (parts.parent) (void)dynamic_cast<Relative&>(*parts.parent);
        for (TreeNode* child : parts.children) (void)dynamic_cast<Relative&>(*child);
        return new Node(std::move(parts));
    }

private:
    static TreePtr<Node> Typed(const TreePtr<TreeNode>& node) { return boost::static_pointer_cast<Node>(node); }
};

}  // namespace atlas
