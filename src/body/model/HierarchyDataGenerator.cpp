/*
 * Builds a map from the group rows of the content to the structures that lie beneath them. For
 * each system in the list, Load picks the body's final objects, fetches a tree for each, finds the
 * object's own row in it and climbs to the root, adding the object to the groups on the way. It
 * works on the body that BodyModelManager holds, so that body and its content have to be loaded
 * first. The filter by sex is shared state: it is cleared before the trees are fetched, and
 * FilterRows is called at the end.
 */
#include "body/model/HierarchyDataGenerator.h"

#include "body/filters/SexObjectDataManager.h"
#include "body/model/BodyModelManager.h"
#include "common/EnumExtensions.h"
#include "content/registry/ContentWrapper.h"
#include "content/trees/GroupTrees.h"
#include "content/trees/SkeletalPartsTree.h"
#include "engine/base/Log.h"

namespace atlas {

namespace {

using Visibility = AbstractObjectContent::VisibilityEnum;
using Tree = std::shared_ptr<ITreeWrapper>;
using Models = ModelsHierarchy::Models;

// The trees are held by reference, so they have to live as long as the static list below.
struct TreeSource {
    BodySystemsType system;
    const ITreeWrapper& trees;
};

// Load goes through the systems in this order.
const std::vector<TreeSource>& TreeSources() {
    using enum BodySystemsType;
    static const std::vector<TreeSource> sources{
        {Skeletal, SkeletalPartsTree::Empty()},
        {Connective, ConnectiveJointTree::Empty()},
        {Muscular, MuscleGroupTree::Empty()},
        {Nervous, NervousGroupTree::Empty()},
        {Digestive, DigestiveGroupTree::Empty()},
        {Respiratory, RespiratoryGroupTree::Empty()},
        {Urogenital, UrogenitalGroupTree::Empty()},
        {GeneralAnatomy, GeneralGroupTree::Empty()},
        {Arterial, ArterialGroupTree::Empty()},
        {Venous, VenousGroupTree::Empty()},
        {CNS, CNSGroupTree::Empty()},
        {Endocryn, EndocrynGroupTree::Empty()},
    };
    return sources;
}

// Bones have a lookup of their own; elsewhere the object's content row chooses the tree. The
// result may be null, which Load logs.
Tree GetTree(const TreeSource& source, const ModelObject& object) {
    if (source.system == BodySystemsType::Skeletal) return SkeletalPartsTree::GetTreeForModelObject(object, true);
    const ContentPtr content = ContentWrapper::Instance().GetContent(source.system)->Get(object);
    return source.trees.GetTree(content.get(), true, Visibility::All, false, false);
}

// An id may match the Latin name or one of the row's listed ids. Duplicates are ruled out first,
// so that the climb starts from the proper row.
bool StandsFor(const TreeNode& row, const std::string& id) {
    const ContentPtr& content = row.Content();
    if (!content || content->Type == AbstractObjectContent::TypeEnum::Duplicate) return false;
    const std::vector<std::string> ids = content->ModelObjectIds();
    return content->GetLatin() == id || std::find(ids.begin(), ids.end(), id) != ids.end();
}

void AddToGroup(ModelObjectList& group, const ModelObjectPtr& object) {
    // Several objects and trees can lead to the same group. Returning here also saves looking for
    // the copy of an object that is already in.
    if (std::find(group.begin(), group.end(), object) != group.end()) return;
    group.push_back(object);
    // A structure in the middle has no mirrored copy to look for.
    if (object->BodyPosition() == BodyObjectPosition::Center) return;
    const BodyModel& body = BodyModelManager::Instance().GetBodyModel();
    if (ModelObjectPtr copy = body.Find(object->ObjectId() + std::string(CLONED_NAME_SUFFIX))) group.push_back(copy);
}

// To all groups above the object's row in the tree.
void AddToGroups(Models& models, const ITreeWrapper& tree, const ModelObjectPtr& object) {
    const auto rows = tree.GetFlattenList();
    const auto own = std::find_if(rows.begin(), rows.end(), [&](const TreePtr<TreeNode>& row) {
        return StandsFor(*row, object->GetNormalizedObjectId());
    });
    if (own == rows.end()) return;
    // An object whose own row is a group counts with that group too; otherwise the climb starts at
    // the parent. It ends above the root, where the parent is null.
    for (TreeNode* row = (*own)->IsGroup() ? own->get() : (*own)->Parent(); row; row = row->Parent()) {
        const ContentPtr& content = row->Content();
        // A row that is barred from the search gets no entry, but the climb goes on to the groups
        // above it.
        if (content && !IsFlagSet(content->Visibility, Visibility::NoSearch)) AddToGroup(models[content], object);
    }
}

}  // namespace

Models HierarchyDataGenerator::Load() {
    Models models;
    SexVisibility::SetFilter(nullptr);  // the groups of both sexes
    for (const TreeSource& source : TreeSources()) {
        ModelObjectList objects;
        // The test for final objects comes first because GetBodySystem() logs an error for objects
        // without a hierarchy row, such as the body systems themselves.
        for (const auto& [id, object] : BodyModelManager::Instance().GetBodyModel().ModelObjects)
            if (object->IsFinalBodyObject() && object->GetBodySystem() == source.system) objects.push_back(object);
        // The whole body counts with every group of general anatomy.
        const auto wholeBody = std::find_if(objects.begin(), objects.end(), [](const ModelObjectPtr& object) {
            return object->ObjectId() == "body main";
        });
        // The iterator is used in the loop below, so the list of objects must not change from here
        // on.
        const bool addsWholeBody = source.system == BodySystemsType::GeneralAnatomy && wholeBody != objects.end();
        for (const ModelObjectPtr& object : objects) {
            const Tree tree = GetTree(source, *object);
            if (!tree) {
                // One structure without a tree is left out of the groups, and the rest are still
                // worked through.
                engine::LogError(engine::Format("Cannot get tree for {0}", object->GetName()));
                continue;
            }
            AddToGroups(models, *tree, object);
            // Goes by the whole body's own row in this tree, and adds nothing if there is none.
            // AddToGroup catches the repeats.
            if (addsWholeBody) AddToGroups(models, *tree, *wholeBody);
        }
    }
    SexObjectDataManager::FilterRows();
    return models;
}

}  // namespace atlas
