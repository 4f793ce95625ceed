/*
 * Changes a tree by copying: a change makes a new row through CreateInstance, and
 * NotifyParentAboutChange then has the parent change in the same way, level by level, until a row
 * without a parent ends the climb. Untouched subtrees are not copied but linked to the new row
 * above them. Rows point at each other with plain pointers, so linked rows share one Versions
 * pool, which owns them and counts their TreePtr holders together. Equality goes by content and
 * state, while the search in a tree goes by GlobalId alone.
 */
#include "content/trees/TreeNode.h"

#include "engine/base/Log.h"
#include "engine/base/Random.h"
#include "engine/fields/Enums.h"

namespace atlas {

namespace {

constexpr int DeepestLevel = 100;

// The first child that shows the same as `sought`.
TreeNodeList::iterator FindEqual(TreeNodeList& children, const TreeNode& sought) {
    return std::find_if(children.begin(), children.end(), [&](TreeNode* child) { return child->Equals(&sought); });
}

}  // namespace

// All rows that are linked with each other, of whatever version.
struct TreeNode::Versions {
    std::vector<std::unique_ptr<const TreeNode>> nodes;
    // Counts the TreePtrs to the whole pool, not to one row: two pointers to different rows make
    // 2, and the rows go together when both are dropped.
    int holders = 0;
};

void intrusive_ptr_add_ref(const TreeNode* node) { ++node->_versions->holders; }
void intrusive_ptr_release(const TreeNode* node) {
    if (--node->_versions->holders == 0) delete node->_versions;
}

TreeNode::TreeNode(Parts parts)
    : State(parts.state),
      CellSize(parts.cellSize),
      GlobalId(parts.globalId.empty() ? engine::Random::Guid() : std::move(parts.globalId)),
      _content(std::move(parts.content)),
      _children(std::move(parts.children)),
      _parent(parts.parent),
      _versions(new Versions) {
    // The pool owns the row from here on, so rows must come from new. The count is still 0 until
    // the first TreePtr takes the row.
    _versions->nodes.emplace_back(this);
    for (const TreeNode* child : _children) LiveWith(child);
    LiveWith(_parent);
}

// Merges two pools, so that neither side of a link can outlive the other. Each row that moves
// needs its pool pointer rewritten, so the smaller pool moves: a new row that joins a pool of 500
// costs one step, not 500.
void TreeNode::LiveWith(const TreeNode* other) {
    if (!other || other->_versions == _versions) return;
    Versions* larger = _versions;
    Versions* smaller = other->_versions;
    if (larger->nodes.size() < smaller->nodes.size()) std::swap(larger, smaller);
    for (auto& node : smaller->nodes) {
        const_cast<TreeNode&>(*node)._versions = larger;
        larger->nodes.push_back(std::move(node));
    }
    larger->holders += smaller->holders;
    // Its row pointers have been moved out by now, so this destroys no row.
    delete smaller;
}

void TreeNode::SetParent(TreeNode* parent) {
    _parent = parent;
    LiveWith(parent);
}

// --- what the row says of itself ---

std::string TreeNode::GetId() const {
    if (!_content) return GlobalId;
    if (!_id.empty()) return _id;
    const std::string latin = _content->GetLatin();
    const std::string name = latin.empty() ? _content->OriginalEnglish() : latin;
    _id = name.empty() ? engine::ToText(_content->DbId) : engine::ToLower(engine::Trim(name));
    return _id;
}

std::string TreeNode::GetOptimizedParentId() const {
    return _content ? engine::ToLower(engine::Trim(_content->Parent)) : "";
}

std::string TreeNode::GetName() const { return _content ? _content->OriginalEnglish() : ""; }

std::string TreeNode::GetDescription() const { return _content ? _content->EnglishDescription() : ""; }

std::string TreeNode::CustomHierarchy() const { return _content ? _content->CustomHierarchy : ""; }

std::string TreeNode::ToDebugString() const {
    if (!_content) {
        engine::LogError("Content object is empty for");
        return "";
    }
    return engine::Format("{0}. {1} ch: {2} {3} : {4} : {5} : {6} : {7} : {8} : {9}", _content->CustomHierarchy,
                          engine::EnumName(State), _children.size(), _content->DbId, _content->MainGroup,
                          _content->SubGroup, _content->Parent, _content->ModelObjectId(), _content->Latin(),
                          _content->Name());
}

// Counts the steps up to the root and keeps the first answer. With 100 rows above, the result is
// 100; one more is taken for a cycle of parents, which is logged and gives 0.
int TreeNode::Depth() const {
    if (_depth) return *_depth;
    int depth = 0;
    for (const TreeNode* above = _parent; above; above = above->_parent) {
        if (++depth <= DeepestLevel) continue;
        engine::LogError("Findind parent went into the infinite loop!");
        depth = 0;
        break;
    }
    return *(_depth = depth);
}

bool TreeNode::IsInfo() const {
    if (!_isInfo) _isInfo = RawCustomHierarchy().find('@') != std::string::npos;
    return *_isInfo;
}

// --- equality ---

bool TreeNode::EqualsContent(const AbstractObjectContent* content) const {
    return _content && content && _content->Equals(*content);
}

// Cell size is not compared. Rows without content are equal only if their ids are, and children
// must match in number and order.
bool TreeNode::Equals(const TreeNode* other, bool compareChildren) const {
    if (this == other) return true;
    if (!other || State != other->State) return false;
    if (_content ? !EqualsContent(other->_content.get()) : GetId() != other->GetId()) return false;
    if (!compareChildren) return true;
    return std::equal(_children.begin(), _children.end(), other->_children.begin(), other->_children.end(),
                      [](const TreeNode* a, const TreeNode* b) { return a->Equals(b, true); });
}

std::size_t TreeNode::ContentHash() const { return _content ? _content->GetHashCode() : 0; }

// Cell size goes in although Equals ignores it: SameRow compares the hashes first and so tells
// rows of different height apart.
std::size_t TreeNode::GetHashCode() const {
    return (((ContentHash() * 397) ^ static_cast<std::size_t>(CellSize)) * 397) ^ static_cast<std::size_t>(State);
}

// --- changes ---

TreePtr<TreeNode> TreeNode::Change(VisibleState newState, TreeNodeList newChildren, TreeNode* newParent,
                                   bool reuseGlobalId) {
    // An empty id makes the constructor draw a new one, after which FindInTree no longer matches
    // the copy with the old row.
    TreePtr<TreeNode> copy = CreateInstance(
        {_content, newState, CellSize, reuseGlobalId ? GlobalId : "", std::move(newChildren), newParent});
    NotifyParentAboutChange(*this, *copy);
    // Children that the old row shares now look up to the copy, whereas the old row still lists
    // them.
    for (TreeNode* child : copy->_children) child->SetParent(copy.get());
    return copy;
}

TreePtr<TreeNode> TreeNode::ChangeState(VisibleState newState, bool reuseGlobalId) {
    return Change(newState, _children, _parent, reuseGlobalId);
}

TreePtr<TreeNode> TreeNode::ChangeChildren(TreeNodeList newChildren, bool reuseGlobalId) {
    return Change(State, std::move(newChildren), _parent, reuseGlobalId);
}

// The child is not taken out of the list of a parent that it had before.
TreePtr<TreeNode> TreeNode::ChangeAddChild(TreeNode* newChild, bool reuseGlobalId) {
    TreeNodeList children = _children;
    children.push_back(newChild);
    return ChangeChildren(std::move(children), reuseGlobalId);
}

TreePtr<TreeNode> TreeNode::ChangeParent(TreeNode* newParent, bool reuseGlobalId) {
    return Change(State, _children, newParent, reuseGlobalId);
}

// Puts a changed row into its parent, which thereby changes too, and so on up to a new root.
void TreeNode::NotifyParentAboutChange(const TreeNode& previous, TreeNode& current) {
    if (!current._parent) return;
    const bool isMoved = previous._parent != current._parent;
    // A move takes two passes: the old parent first gives up the row, then the new parent takes it
    // in.
    if (previous._parent && isMoved) {
        engine::LogInfo(previous._parent->GlobalId);
        engine::LogInfo(current._parent->GlobalId);
        engine::LogInfo("changing parent!");
        TreeNodeList left = previous._parent->_children;
        if (const auto found = FindEqual(left, previous); found != left.end()) left.erase(found);
        const TreePtr<TreeNode> abandoned = previous._parent->ChangeChildren(std::move(left), true);
        // The first pass may have replaced the new parent too, for instance when it is an ancestor
        // of the old one. Its current version is looked up by GlobalId, which that pass kept; if
        // the new parent is not in that tree, the row ends up without a parent.
        current.SetParent(abandoned->FindInTree(*current._parent));
        if (!current._parent) return;
    }
    TreeNodeList children = current._parent->_children;
    if (const auto found = FindEqual(children, previous); found != children.end())
        *found = &current;
    else if (isMoved)
        children.push_back(&current);
    else
        return;  // a row of some panel that only looks up to its parent
    // The result may be dropped, because the caller's pointer to the changed row holds the pool.
    // The parent's own Change sets current's parent to the new version.
    current._parent->ChangeChildren(std::move(children), true);
}

template <class IsDropped>
TreePtr<TreeNode> TreeNode::CollapsedWithout(IsDropped isDropped) const {
    TreeNodeList children;
    // The list of children has only plain pointers, so these keep the copied subtrees alive until
    // the constructor of the copy joins their pools.
    std::vector<TreePtr<TreeNode>> held;
    for (const TreeNode* child : _children) {
        if (isDropped(*child)) continue;
        held.push_back(child->CollapsedWithout(isDropped));
        children.push_back(held.back().get());
    }
    TreePtr<TreeNode> copy = CreateInstance({_content, VisibleState::Default, CellSize, "", std::move(children)});
    for (TreeNode* child : copy->_children) child->SetParent(copy.get());
    return copy;
}

template <class IsDropped>
TreePtr<TreeNode> TreeNode::CollapseWithout(IsDropped isDropped) {
    const TreePtr<TreeNode> collapsed = CollapsedWithout(isDropped);
    // The collapsed copy has no parent, so only its children are used; going through Change also
    // renews the rows above. The row itself is never tested for dropping.
    return Change(VisibleState::Default, collapsed->_children, _parent, false);
}

TreePtr<TreeNode> TreeNode::RemoveAllDescriptionChildren() {
    return CollapseWithout([](const TreeNode& child) { return child.State == VisibleState::Description; });
}

TreePtr<TreeNode> TreeNode::RemoveAllNotClickableLeaves() {
    return CollapseWithout([](const TreeNode& child) {
        // Tested on the original rows, before anything below them is dropped: a group whose only
        // leaf goes stays as a row without children.
        return !child.IsGroup() && (!child._content || child._content->ModelObjectId().empty());
    });
}

// --- search ---

TreeNode* TreeNode::TopRoot() {
    // From a row that a change has replaced, this leads to the old root, since only rows in the
    // new lists of children get new parents.
    TreeNode* top = this;
    while (top->_parent) top = top->_parent;
    return top;
}

TreeNode* TreeNode::FindInTree(const TreeNode& needle) { return TopRoot()->FindInChildren(needle); }

TreeNode* TreeNode::FindInChildren(const TreeNode& needle) {
    if (GlobalId == needle.GlobalId) return this;
    for (TreeNode* child : _children)
        if (TreeNode* found = child->FindInChildren(needle)) return found;
    return nullptr;
}

void TreeNode::AppendSubtree(TreeNodeList& rows) {
    rows.push_back(this);
    for (TreeNode* child : _children) child->AppendSubtree(rows);
}

}  // namespace atlas
