/*
 * Turns a flat list of rows that may name a parent into a tree, and a tree into the rows to
 * display. A Hanger links light branches first and makes new nodes only at the end, from the
 * leaves up, when the links are final. Flattening walks the finished tree and sorts siblings on
 * the way, leaving the stored order alone. The other functions search a tree, log it, or select
 * the content from which one is made.
 */
#include "content/trees/TreeWrapper.h"

#include "common/EnumExtensions.h"
#include "content/registry/ContentWrapper.h"
#include "content/rows/HierarchyIO.h"
#include "engine/base/Log.h"

namespace atlas::TreeBuilding {

namespace {

// --- hanging rows below their parents ---

constexpr int DeepestLevel = 100;  // nobody reads further down; what lies there begins anew below the root

// A structure may be called like its group, and that like the main group around it.
enum class Rank { Group, InnerGroup, Structure };

// An inner group is known by a parent id equal to its own id. The three ranks keep a main group,
// an inner group and a structure that are all called "Arm" apart in the index.
Rank RankOf(const TreeNode& node) {
    if (node.Content() && !node.Content()->ModelObjectId().empty()) return Rank::Structure;
    return node.GetOptimizedParentId() == node.GetId() ? Rank::InnerGroup : Rank::Group;
}

// A row of the tree that is being built.
struct Branch {
    TreeNode* node = nullptr;
    std::vector<Branch*> children;  // those that it gets beside the ones it has
    Branch* parent = nullptr;
};

// CopyOf, Collect and Build recurse through the links, so these must never form a cycle; Hang sees
// to that. HangAll comes first, Finish after it, and the node list must outlive both, as only a
// reference is kept.
class Hanger {
public:
    explicit Hanger(const TreeNodeList& nodes) : _nodes(nodes) {
        for (TreeNode* node : nodes) {
            Branch* branch = Make(node);
            const std::string id = node->GetId();
            // Of several rows with one id, the first one stands for all.
            _entries.push_back(id.empty() ? branch : _byId.emplace(KeyOf(id, RankOf(*node)), branch).first->second);
            if (id.empty()) engine::LogError("inconsistent state, all nodes must be in the mapping: ");
        }
    }

    // Once for each entry of the list, so that a row whose id stands twice hangs there twice.
    void HangAll() {
        for (Branch* branch : _entries)
            if (Branch* parent = ParentOf(*branch)) Hang(branch, parent);
    }

    TreePtr<TreeNode> Finish(const TreePtr<TreeNode>& root) {
        // Cutting makes more rows parentless, so it precedes the loop that hangs those below the
        // root. AppendRest then sees what is still missing, and Build needs the final links.
        CutTooDeep();
        Branch* top = Make(root.get());
        for (const auto& [id, branch] : _byId)
            if (!branch->parent) top->children.push_back(branch);
        AppendRest(*top);
        return Build(*top);
    }

private:
    static std::string KeyOf(const std::string& id, Rank rank) {
        return id + '\n' + static_cast<char>('0' + static_cast<int>(rank));
    }

    // A structure that names "Arm" tries the inner group, then the main group, then a structure.
    // The inner group "Arm" skips its own rank and so finds the main group "Arm". Null leaves the
    // row to Finish.
    Branch* ParentOf(const Branch& branch) const {
        const std::string name = branch.node->GetOptimizedParentId();
        if (name.empty()) return nullptr;
        const bool isStructure = RankOf(*branch.node) == Rank::Structure;
        for (const Rank rank : {Rank::InnerGroup, Rank::Group, Rank::Structure}) {
            if (rank == Rank::InnerGroup && !isStructure) continue;
            const auto found = _byId.find(KeyOf(name, rank));
            if (found != _byId.end() && found->second != &branch) return found->second;
        }
        return nullptr;
    }

    Branch* Make(TreeNode* node) {
        _branches.push_back(std::make_unique<Branch>());
        _branches.back()->node = node;
        return _branches.back().get();
    }

    // Walking up from the parent finds cycles and counts levels at once: a parent on level 99
    // takes the row as level 100, one on level 100 refuses it and the row stays as it was.
    void Hang(Branch* branch, Branch* parent) {
        int level = 0;
        for (const Branch* above = parent; above; above = above->parent)
            if (above == branch || ++level == DeepestLevel)
                return;  // of rows that name each other, the first one hangs below the other
        // A row that has its place already hangs here as it is now.
        if (branch->parent) branch = CopyOf(*branch);
        branch->parent = parent;
        parent->children.push_back(branch);
    }
    // Rows that came before their parents have had no levels to count.
    void CutTooDeep() {
        // With 150 rows in one chain, listed deepest first, Hang counts one level each time and
        // lets all of them through. Here the row on level 101 loses its parent and starts again at
        // level 1, so the chain becomes one of 100 and one of 50.
        std::vector<std::pair<Branch*, int>> waiting;
        for (const auto& branch : _branches)
            if (!branch->parent) waiting.emplace_back(branch.get(), 1);
        while (!waiting.empty()) {
            const auto [branch, level] = waiting.back();
            waiting.pop_back();
            const bool isDeepest = level == DeepestLevel;
            for (Branch* child : branch->children) {
                if (isDeepest) child->parent = nullptr;
                waiting.emplace_back(child, isDeepest ? 1 : level + 1);
            }
            if (isDeepest) branch->children.clear();
        }
    }
    // Copies the links of the whole subtree but shares the nodes. The index still points to the
    // original, so children hung later go there and not to the copy.
    Branch* CopyOf(const Branch& branch) {
        Branch* copy = Make(branch.node);
        for (const Branch* child : branch.children) {
            copy->children.push_back(CopyOf(*child));
            copy->children.back()->parent = copy;
        }
        return copy;
    }

    // Rows that stand nowhere in the tree yet, because another one has their id, hang below the root.
    void AppendRest(Branch& top) {
        std::unordered_set<const TreeNode*, SameRowHash, SameRow> present;
        Collect(top, present);
        for (TreeNode* node : _nodes)
            if (present.insert(node).second) top.children.push_back(Make(node));
    }
    template <class Rows>
    static void Collect(const Branch& branch, Rows& present) {
        TreeNodeList subtree;
        // Branches know just the added children; those that the node already had come from its own
        // subtree.
        branch.node->AppendSubtree(subtree);
        present.insert(subtree.begin(), subtree.end());
        for (const Branch* child : branch.children) Collect(*child, present);
    }

    // Rows that got children are new ones; the others are taken over.
    TreePtr<TreeNode> Build(const Branch& branch) {
        if (branch.children.empty()) return branch.node;
        std::vector<TreePtr<TreeNode>> built;
        TreeNodeList children = branch.node->Children();
        for (const Branch* child : branch.children) {
            built.push_back(Build(*child));
            children.push_back(built.back().get());
        }
        TreePtr<TreeNode> node = branch.node->CreateInstance(
            {branch.node->Content(), branch.node->State, branch.node->CellSize, "", std::move(children)});
        for (TreeNode* child : node->Children()) child->SetParent(node.get());
        return node;
    }

    const TreeNodeList& _nodes;
    std::vector<std::unique_ptr<Branch>> _branches;
    std::vector<Branch*> _entries;  // for each row of the list, the one that stands for its id
    engine::OrderedMap<std::string, Branch*> _byId;
};

// --- the order of siblings ---

// Compares as rows follow each other: descriptions first, then by the numbers of the key; "1.2" comes before "1".
struct SiblingKey {
    // Here "1.2" becomes 1, 2, end and "1" becomes 1, end. The end exceeds every segment, so 2
    // wins against it and "1.2" comes first. Among rows that are no descriptions, those without
    // numbers have the end alone and come last.
    explicit SiblingKey(const TreeNode& node) : isNoDescription(node.State != TreeNode::VisibleState::Description) {
        constexpr int noNumber = std::numeric_limits<int>::max();
        if (isNoDescription && node.Content())
            for (const std::string& segment : engine::Split(node.CustomHierarchy(), ".")) {
                if (segment.empty()) break;
                numbers.push_back(engine::ParseInt(segment).value_or(noNumber));
            }
        numbers.push_back(std::int64_t{noNumber} + 1);  // the end
    }
    // Members compare in the order of declaration, so isNoDescription has to stay ahead of
    // numbers; false, a description, is the smaller.
    auto operator<=>(const SiblingKey&) const = default;

    bool isNoDescription;
    std::vector<std::int64_t> numbers;
};

// The first sibling decides for all: over a HierarchyIO the given order stands. Otherwise siblings
// with equal keys keep their given order.
TreeNodeList InOrder(const TreeNodeList& siblings) {
    if (siblings.empty() || dynamic_cast<const HierarchyIO*>(siblings.front()->Content().get())) return siblings;
    std::vector<std::pair<SiblingKey, TreeNode*>> keyed;
    for (TreeNode* sibling : siblings) keyed.emplace_back(SiblingKey(*sibling), sibling);
    std::stable_sort(keyed.begin(), keyed.end(), [](const auto& a, const auto& b) { return a.first < b.first; });
    TreeNodeList ordered;
    for (const auto& [key, sibling] : keyed) ordered.push_back(sibling);
    return ordered;
}

// Puts a row before its own children and leaves out the node passed in, which keeps the root off
// the list. Below a closed row nothing is visited, even where deeper rows are expanded.
void AppendOpen(TreeNode& node, const TreeOptions& options, TreeNodeList& rows) {
    for (TreeNode* child : InOrder(node.Children())) {
        rows.push_back(child);
        if (options.isFullExpanded || IsOpen(*child, options)) AppendOpen(*child, options, rows);
    }
}

// By id; a description follows the row that it belongs to.
bool IsBefore(const TreeNode* a, const TreeNode* b) {
    const int order = engine::CompareIgnoringCase(a->GetId(), b->GetId());
    if (order != 0) return order < 0;
    return a->State != TreeNode::VisibleState::Description && b->State == TreeNode::VisibleState::Description;
}

// When model ids are compared, an empty one matches nothing, not even another empty one. In both
// ways of comparing, colours must agree too if both sides are member parts.
bool Matches(const TreeNode& node, const IBaseContentUnit& unit, ContentUnitCompareType compareType) {
    const AbstractObjectContent* content = node.Content().get();
    if (!content) return false;
    const bool isSame = compareType == ContentUnitCompareType::EqualsContent
                            ? node.EqualsContent(dynamic_cast<const AbstractObjectContent*>(&unit))
                            : !content->ModelObjectId().empty() && content->ModelObjectId() == unit.ModelObjectId();
    if (!isSame) return false;
    const auto* part = dynamic_cast<const IBodySystemMemberPart*>(content);
    const auto* unitPart = dynamic_cast<const IBodySystemMemberPart*>(&unit);
    return !part || !unitPart || part->ColorHex() == unitPart->ColorHex();
}

void AppendDebug(const TreeNode& node, const std::string& indent, std::string& text) {
    text += "\n" + indent + (node.Content() ? node.ToDebugString() : "Root");
    for (const TreeNode* child : node.Children()) AppendDebug(*child, indent + " ", text);
}

}  // namespace

// An empty list gives back the root itself. Rows hung below it lead to a new root, which keeps the
// old one's children ahead of them.
TreePtr<TreeNode> Hang(const TreePtr<TreeNode>& root, const TreeNodeList& nodes) {
    Hanger hanger(nodes);
    hanger.HangAll();
    return hanger.Finish(root);
}

bool IsOpen(const TreeNode& node, const TreeOptions& options) {
    return node.State == TreeNode::VisibleState::Expanded || (options.opensDeeperGroups && node.IsDeeperGroup());
}

TreeNodeList Flatten(TreeNode& root, const TreeOptions& options) {
    TreeNodeList rows;
    AppendOpen(root, options, rows);
    if (options.sortFlattenListAlphabetically) std::stable_sort(rows.begin(), rows.end(), IsBefore);
    return rows;
}

// Searches a row before its children, and these in stored order, so among several matches the hit
// need not be the topmost one on display.
TreeNode* Find(TreeNode& root, const IBaseContentUnit& unit, ContentUnitCompareType compareType) {
    if (Matches(root, unit, compareType)) return &root;
    for (TreeNode* child : root.Children())
        if (TreeNode* found = Find(*child, unit, compareType)) return found;
    return nullptr;
}

// No value means that content or container is missing; an empty list means that nothing fitted,
// and GetTree makes a tree of that too.
std::optional<ContentList> ContentOfGroup(BodySystemsType system, const AbstractObjectContent* content,
                                          bool ignoreSubGroup, AbstractObjectContent::VisibilityEnum visibility,
                                          bool checkIfSubgroup, bool addMainGroup) {
    if (!content) {
        engine::LogError("Cannot call method with unassigned content.");
        return std::nullopt;
    }
    const IContent* container = ContentWrapper::Instance().GetContent(system);
    if (!container) {
        engine::LogError("There is no ContentWrapper for " + engine::EnumName(system));
        return std::nullopt;
    }
    ContentList objects;
    for (const ContentPtr& object : container->GetSubGroupObjects(content->MainGroup)) {
        // For content with an empty SubGroup, ignoreSubGroup false and checkIfSubgroup true
        // exclude each other, so no object passes.
        const bool isWanted = IsFlagSet(object->Visibility, visibility) && SexVisibility::IsVisible(*object) &&
                              (ignoreSubGroup || object->SubGroup == content->SubGroup) &&
                              (!checkIfSubgroup || !object->SubGroup.empty());
        if (isWanted) objects.push_back(object);
    }
    if (addMainGroup)
        if (ContentPtr group = container->GetMainGroup(content->MainGroup)) objects.push_back(std::move(group));
    return objects;
}

void PrintDebug(std::string_view prefix, TreeNode& root, const TreeNodeList* flattened) {
    std::string text(prefix);
    if (flattened)
        for (const TreeNode* row : *flattened) text += "\n" + row->ToDebugString();
    else
        AppendDebug(root, "", text);
    engine::LogInfo(text);
}

}  // namespace atlas::TreeBuilding
