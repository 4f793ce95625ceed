/*
 * Ties each listed body system to its classes of content, tree and row, so that callers can build
 * rows and trees without naming those classes. Line makes one entry from three classes, and
 * FindSystem scans the table with a test on the type, the content or the tree. The pointers
 * returned lead into a constant table, so nobody has to free them, and they are null when nothing
 * fits.
 */
#include "pages/rows/RowSystems.h"

#include "body/model/ModelObject.h"
#include "content/trees/GroupTrees.h"
#include "content/trees/SkeletalPartsTree.h"

namespace atlas {

namespace {

// The lambdas capture nothing, which is what lets them become the plain function pointers of
// RowSystem. A dynamic_cast of null gives null, so a null content or tree fits no entry.
template <class Content, class Tree, class Node>
constexpr RowSystem Line(BodySystemsType type) {
    return {
        type,
        &typeid(Content),
        [](const AbstractObjectContent* content) { return dynamic_cast<const Content*>(content) != nullptr; },
        [](const ITreeWrapper* tree) { return dynamic_cast<const Tree*>(tree) != nullptr; },
        []() -> ContentPtr { return AbstractObjectContent::EmptyObjectContent<Content>(); },
        [](ContentPtr content, TreeNode::VisibleState state, int cellSize) -> TreePtr<TreeNode> {
            return Node::Create(std::move(content), state, cellSize);
        },
        []() -> const ITreeWrapper& { return Tree::Empty(); },
        [](const ContentList& rows, bool isFullExpanded) -> std::shared_ptr<ITreeWrapper> {
            typename Tree::Rows nodes;
            for (const ContentPtr& row : rows) nodes.push_back(Node::Create(row));
            return std::make_shared<Tree>(nodes, isFullExpanded, false);
        },
    };
}

using enum BodySystemsType;
// The first fit wins, and the casts also accept derived classes: an entry for a class derived from
// another entry's class would have to stand before it.
constexpr RowSystem Systems[] = {
    Line<MuscularObjectContent, MuscleGroupTree, MuscleTreeNode>(Muscular),
    Line<ConnectiveObjectContent, ConnectiveJointTree, ConnectiveJointNode>(Connective),
    Line<SkeletalPartHierarchy, SkeletalPartsTree, SkeletalPartsNode>(Skeletal),
    Line<UrogenitalObjectContent, UrogenitalGroupTree, UrogenitalTreeNode>(Urogenital),
    Line<RespiratoryObjectContent, RespiratoryGroupTree, RespiratoryTreeNode>(Respiratory),
    Line<GeneralAnatomyObjectContent, GeneralGroupTree, GeneralTreeNode>(GeneralAnatomy),
    Line<DigestiveObjectContent, DigestiveGroupTree, DigestiveTreeNode>(Digestive),
    Line<ArterialObjectContent, ArterialGroupTree, ArterialTreeNode>(Arterial),
    Line<VenousObjectContent, VenousGroupTree, VenousTreeNode>(Venous),
    Line<NervousObjectContent, NervousGroupTree, NervousTreeNode>(Nervous),
    Line<CNSObjectContent, CNSGroupTree, CNSTreeNode>(CNS),
    Line<EndocrynObjectContent, EndocrynGroupTree, EndocrynTreeNode>(Endocryn),
};

template <class Fits>
const RowSystem* FindSystem(Fits fits) {
    const auto* found = std::find_if(std::begin(Systems), std::end(Systems), fits);
    return found == std::end(Systems) ? nullptr : found;
}

}  // namespace

const RowSystem* RowSystemOf(BodySystemsType type) {
    return FindSystem([&](const RowSystem& system) { return system.type == type; });
}

const RowSystem* RowSystemOf(const AbstractObjectContent* content) {
    return FindSystem([&](const RowSystem& system) { return system.holds(content); });
}

const RowSystem* RowSystemOf(const ITreeWrapper* tree) {
    return FindSystem([&](const RowSystem& system) { return system.grows(tree); });
}

// A bone's texts are SkeletalObjectContent, while the skeletal entry holds SkeletalPartHierarchy.
// A search by content would miss it, so bones are looked up by type.
const RowSystem* ChapterSystemOf(const ModelObject& structure) {
    const bool isBone = dynamic_cast<const SkeletalObjectContent*>(structure.Texts().get()) != nullptr;
    return isBone ? RowSystemOf(BodySystemsType::Skeletal) : RowSystemOf(structure.Texts().get());
}

}  // namespace atlas
