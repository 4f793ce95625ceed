/*
 * Selects rows of the skeleton for a bone, a group or an opening and wraps them in trees. A scene
 * object leads to its skeleton, its normalized id to the rows, and filters by kind, group and
 * visibility thin these out before TreeOf makes nodes of them. One tree of the whole skeleton is
 * shared, built on demand and kept, to find everything below a row. Searches that start from an
 * object of another system come back empty. The two row methods at the end stand here because they
 * need these trees and the skeleton.
 */
#include "content/trees/SkeletalPartsTree.h"

#include "common/EnumExtensions.h"
#include "common/NameOrder.h"
#include "common/ObjectIds.h"
#include "common/UserManager.h"
#include "content/registry/HierarchyWrapper.h"
#include "engine/base/Log.h"
#include "engine/base/Single.h"

namespace atlas {

namespace {

SkeletalHierarchy& Skeleton() { return HierarchyWrapper::Instance().GetSkeletalHierarchy(); }

// None for an object of another system.
SkeletalHierarchy* SkeletonOf(const IModelObject& modelObject) {
    return dynamic_cast<SkeletalHierarchy*>(HierarchyWrapper::Instance().GetHierarchy(modelObject));
}

std::shared_ptr<SkeletalPartsTree> TreeOf(const SkeletalPartList& parts, bool sortAlphabetically) {
    SkeletalPartsTree::Rows nodes;
    for (const SkeletalPartPtr& part : parts) nodes.push_back(SkeletalPartsNode::Create(part));
    return std::make_shared<SkeletalPartsTree>(nodes, true, sortAlphabetically);
}

// Remembers for which skeleton the tree was built.
struct FullTree {
    const SkeletalHierarchy* skeleton = nullptr;
    std::shared_ptr<SkeletalPartsTree> tree;
};
const SkeletalPartsTree& GetFullTree() {
    auto& full = engine::Single<FullTree>::Instance();
    // Rebuilds when the skeleton is another object than last time. Only the address is compared,
    // so changes inside the same skeleton do not cause a new tree. A reference from an earlier
    // call ends with a rebuild.
    if (full.skeleton != &Skeleton()) full = {&Skeleton(), TreeOf(Skeleton().FullHierarchy(), true)};
    return *full.tree;
}

// Goes depth first and leaves out the node itself, which the caller adds. Areas carry the id of
// their bone, so an id can come up more than once; repeats are not removed.
void AppendObjectsBelow(const TreeNode& node, std::vector<std::string>& ids) {
    for (const TreeNode* child : node.Children()) {
        ids.push_back(child->Content()->ModelObjectId());
        AppendObjectsBelow(*child, ids);
    }
}

// The id must be trimmed and in lower case, as the openings of the rows are. A surface or other
// part that lists the opening is passed over, since only a row of the kind Foramen describes it.
SkeletalPartPtr PartWithOpening(const IModelObject& bone, const std::string& foramenId) {
    const SkeletalHierarchy* skeleton = SkeletonOf(bone);
    if (!skeleton) return nullptr;
    for (const SkeletalPartPtr& part : skeleton->GetPartsAndSurfaces(GetNormalizedObjectId(bone.GetId()))) {
        const std::vector<std::string>& openings = part->GetExternalObjectsNormalized();
        const bool hasIt = std::find(openings.begin(), openings.end(), foramenId) != openings.end();
        if (hasIt && part->EnumCoverType() == SkeletalPartHierarchy::CoverType::Foramen) return part;
    }
    return nullptr;
}

}  // namespace

// --- rows ---

std::string SkeletalPartsNode::GetOptimizedParentId() const {
    // Written in the same form as NameId of the parent row, trimmed and in lower case, so the two
    // can be compared directly.
    return ContentObject() ? engine::ToLower(engine::Trim(ContentObject()->ParentPartId)) : "";
}

std::string SkeletalPartsNode::GetDescription() const { return ContentObject() ? ContentObject()->Description() : ""; }

std::string SkeletalPartsNode::ToDebugString() const {
    if (!ContentObject()) return GlobalId + " " + engine::EnumName(State);
    return engine::Format("{0} {1} {2} {3}", CustomHierarchy(), GetName(), engine::EnumName(State), CellSize);
}

void SkeletalPartsNode::DebugPrint(std::string_view suffix) const {
    const std::string id = ContentObject() ? std::to_string(ContentObject()->DbId) : " ";
    engine::LogInfo(engine::Format("{0}: {1} {2}", suffix, id, GlobalId));
}

// Nodes without a row are told apart by their global id.
std::size_t SkeletalPartsNode::ContentHash() const {
    return ContentObject() ? TreeNodeOf::ContentHash() : std::hash<std::string>()(GlobalId);
}

TreePtr<TreeNode> SkeletalPartsNode::CreateInstance(Parts parts) const {
    _clickable = true;
    return TreeNodeOf::CreateInstance(std::move(parts));
}

// --- trees ---

const SkeletalPartsTree& SkeletalPartsTree::Empty() {
    static const SkeletalPartsTree empty;
    return empty;
}

// The content serves only to name the structure and must not be null; the node gets the row that
// the skeleton holds for that id.
TreePtr<SkeletalPartsNode> SkeletalPartsTree::CreateNode(ContentPtr content, VisibleState state, int cellSize) const {
    return SkeletalPartsNode::Create(Skeleton().GetHierarchy(content->ModelObjectId()), state, cellSize);
}

SkeletalPartPtr SkeletalPartsTree::GetBone(std::string_view modelObjectId) { return Skeleton().GetBone(modelObjectId); }

SkeletalPartList SkeletalPartsTree::GetMainGroups() { return Skeleton().GetMainGroups(); }

// Lists the bones and groups around a bone: those of its main group, narrowed to its sub group
// unless ignoreSubGroup is set. A bone that the skeleton does not know is logged and gives an
// empty list.
SkeletalPartList SkeletalPartsTree::GetSkeletalPartsForTree(const IModelObject& modelObject, bool ignoreSubGroup) {
    const SkeletalHierarchy* skeleton = SkeletonOf(modelObject);
    if (!skeleton) return {};
    const std::string boneId = GetNormalizedObjectId(modelObject.GetId());
    const SkeletalPartPtr bone = skeleton->GetBone(boneId);
    if (!bone) {
        engine::LogError("Part for bone " + boneId + " does not exist.");
        return {};
    }
    SkeletalPartList parts;
    for (const SkeletalPartPtr& part : skeleton->GetPartsAndSurfacesPerMainGroup(bone->MainGroup)) {
        const bool isBoneOrGroup =
            part->EnumCoverType() == CoverType::Bone || part->EnumCoverType() == CoverType::Parent;
        // The test for an empty main group matters for a bone that has none itself: rows without a
        // group are not taken for its relatives.
        if (isBoneOrGroup && !part->MainGroup.empty() && (ignoreSubGroup || part->SubGroup == bone->SubGroup))
            parts.push_back(part);
    }
    return parts;
}

std::shared_ptr<SkeletalPartsTree> SkeletalPartsTree::GetTreeForModelObject(const IModelObject& modelObject,
                                                                            bool ignoreSubGroup) {
    return TreeOf(GetSkeletalPartsForTree(modelObject, ignoreSubGroup), false);
}

SkeletalPartList SkeletalPartsTree::GetSkeletalParts(const IModelObject& modelObject, CoverType coverType,
                                                     atlas::Visibility visibility) {
    const SkeletalHierarchy* skeleton = SkeletonOf(modelObject);
    if (!skeleton) return {};
    // Landmark is treated like All here, so asking for landmarks also brings parts, surfaces and
    // openings.
    const bool isEveryKind = coverType == CoverType::Landmark || coverType == CoverType::All;
    const std::string bone = GetNormalizedObjectId(modelObject.GetId());
    SkeletalPartList parts;
    // Without a wanted visibility the rows come from the full list of the bone. Otherwise the flag
    // has to be set: a row with LandmarkAndLearning (3) passes for Landmark (1) and for Learning
    // (2), one with Learning alone fails for Landmark.
    for (const SkeletalPartPtr& part :
         visibility == Visibility::None ? skeleton->GetAllParts(bone) : skeleton->GetPartsAndSurfaces(bone))
        if ((isEveryKind || part->EnumCoverType() == coverType) && IsFlagSet(part->Visibility, visibility))
            parts.push_back(part);
    // Only a list of one kind is sorted by name; a mixed one keeps the order of the skeleton.
    if (!isEveryKind)
        SortByName<SkeletalPartPtr>(parts, [](const SkeletalPartPtr& part) {
            return ListedName{part->GetName(), part->GetLatin()};
        });
    return parts;
}

// Administrators get None, which asks for no flag, so they can be shown rows that others do not
// see.
Visibility SkeletalPartsTree::Listed() {
    return UserManager::IsCurrentUserAdmin() ? Visibility::None : Visibility::Landmark;
}

bool SkeletalPartsTree::ListsAny(const IModelObject& bone, CoverType kind) {
    return !GetSkeletalParts(bone, kind, Listed()).empty();
}

// The tree is told not to sort, which leaves the order that GetSkeletalParts has chosen.
std::shared_ptr<SkeletalPartsTree> SkeletalPartsTree::GetPartsTree(const IModelObject& modelObject,
                                                                   CoverType coverType) {
    return TreeOf(GetSkeletalParts(modelObject, coverType, Visibility::Learning), false);
}

// Called for its side effect: the tree is built ahead, and the first search below a row need not
// wait for it.
void SkeletalPartsTree::CashFullTree() { GetFullTree(); }

// Finds the row by its number, not by pointer, so an equal copy of a row works too. The row's own
// structure comes first, then those below it; a row that is not in the tree gives an empty list.
std::vector<std::string> SkeletalPartsTree::GetAllModelsInHierarchy(const SkeletalPartHierarchy& part) {
    for (const TreePtr<SkeletalPartsNode>& row : GetFullTree().FlattenedList()) {
        if (row->ContentObject()->PartId() != part.PartId()) continue;
        std::vector<std::string> ids{row->GetId()};
        AppendObjectsBelow(*row, ids);
        return ids;
    }
    return {};
}

// --- what a row of the bones' table finds through trees ---

std::vector<std::shared_ptr<IModelObject>> SkeletalPartHierarchy::GetChildrenModelObjects(
    const IBodyModel& body) const {
    std::vector<std::shared_ptr<IModelObject>> objects;
    // Ids without an object in the scene are skipped silently, so the result can be shorter than
    // the list of ids.
    for (const std::string& id : SkeletalPartsTree::GetAllModelsInHierarchy(*this))
        if (auto object = body.FindModelObject(id)) objects.push_back(std::move(object));
    return objects;
}

// Prefers a bone on the side of the opening but settles for the first other bone that has it. With
// no match both members of the result stay null.
SkeletalPartHierarchy::ForamenOwner SkeletalPartHierarchy::GetParentAndRelatedSkeletalPart(
    const IModelObject& selectedForamen, const std::vector<std::shared_ptr<IModelObject>>& potentialParents) {
    if (potentialParents.size() > 1)
        engine::LogError(
            "TODO: not effective implementation of searching for skeletal foramen part in many isolated objects");
    // Brought into the form of the normalized openings, with which PartWithOpening compares it.
    const std::string foramenId = engine::ToLower(engine::Trim(selectedForamen.GetId()));
    const PairedType side = GetPairedType(foramenId);
    ForamenOwner owner;
    for (const std::shared_ptr<IModelObject>& bone : potentialParents) {
        // A bone and its mirrored copy, the right one, have the same openings.
        const bool isOnItsSide =
            side == PairedType::NotPaired || (side == PairedType::PairedRight) == IsClonedObjectId(bone->GetId());
        // Once a fallback is found, another bone of the wrong side cannot improve on it, so its
        // rows are not searched.
        if (owner.foundParent && !isOnItsSide) continue;
        const SkeletalPartPtr part = PartWithOpening(*bone, foramenId);
        if (!part) continue;
        // May replace a fallback. For a right opening and the bones original, copy, the original
        // is stored first, then the copy takes its place and ends the search; if the copy has no
        // such part, the original remains.
        owner = {bone, part};
        if (isOnItsSide) break;
    }
    return owner;
}

}  // namespace atlas
