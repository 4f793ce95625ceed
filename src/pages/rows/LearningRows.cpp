/*
 * Turns the nodes of a content tree into the rows of a learning list, and answers questions about
 * selection, sides and related structures. GetCellModels drives the first part: it flattens the
 * tree, asks the makers of single rows for headings and the makers of notes for collected texts,
 * and drops what came back as null. Structures are looked up in the shared BodyModelManager, whose
 * selection also decides between several matches.
 */
#include "pages/rows/LearningRows.h"

#include "body/model/BodyModelManager.h"
#include "common/LocalizationManager.h"
#include "content/registry/ContentWrapper.h"
#include "content/rows/AbstractObjectHierarchy.h"
#include "content/trees/GroupTrees.h"
#include "content/trees/SkeletalPartsTree.h"
#include "engine/base/Log.h"
#include "pages/rows/RowKinds.h"

namespace atlas::LearningRows {

using LearningHelper::CreateLearningCellModel;
using State = TreeNode::VisibleState;

namespace {

// The content has to be of the system's own kind, because CreateTreeNode and
// CreateGeneralDescriptionCellModel find the system again from it. A missing name becomes an empty
// text.
ContentPtr Heading(const RowSystem& system, const engine::OptionalText& name, CellTypeEnum cellType) {
    ContentPtr content = system.emptyContent();
    content->SetEnglish(name.value_or(""));
    content->CellType = cellType;
    return content;
}

ContentList MainGroupsOf(const RowSystem& system) {
    if (system.type != BodySystemsType::Skeletal)
        return ContentWrapper::Instance().GetContent(system.type)->GetMainGroups();
    const SkeletalPartList groups = SkeletalPartsTree::GetMainGroups();
    return {groups.begin(), groups.end()};
}

std::string IdOf(const TreeNode& node) { return node.Content() ? node.Content()->ModelObjectId() : ""; }

// Joins one kind of text from all nodes, each followed by an empty line: the notes A and B become
// A, an empty line, B and an empty line. The first node alone decides the system, so the nodes are
// expected to belong to the same one.
ContentPtr CreateNotesContent(const Nodes& nodes, bool addMainSub, ContentText kind,
                              ContentPtr (*makeContent)(const RowSystem&, std::string)) {
    const RowSystem* system = nodes.empty() ? nullptr : RowSystemOf(nodes.front()->Content().get());
    if (!system || system->type == BodySystemsType::GeneralAnatomy) return nullptr;
    std::string text;
    if (addMainSub) {
        const AskedGroups groups = GroupsAskedFor(nodes);
        for (const ContentPtr& group : {groups.mainGroup, groups.subGroup})
            if (group) text += group->Text(kind) + "\n\n";
    }
    for (const TreePtr<TreeNode>& node : nodes) {
        const std::string notes = node->Content() ? node->Content()->Text(kind) : "";
        if (!notes.empty()) text += notes + "\n\n";
    }
    // A group without text still adds its line breaks, so the test is for blank and not for empty.
    return engine::IsBlank(text) ? nullptr : makeContent(*system, std::move(text));
}

LearningCellModelPtr NotesRow(const ContentPtr& content) {
    if (!content) return nullptr;
    return CreateLearningCellModel(CreateTreeNode(content, State::Description, 0), {.IsListObjectsTitle = true});
}

}  // namespace

TreePtr<TreeNode> CreateTreeNode(const ContentPtr& contentObject, State visibleState, int defaultSize) {
    // Only -1 stands for the default size, so 0, as NotesRow passes it, is kept.
    const int size = defaultSize == DefaultSize ? TreeNode::DefaultCellSize : defaultSize;
    // Skeletal content is caught by its type before the lookup by system, so it gets a
    // SkeletalTreeNode whatever RowSystemOf would answer.
    if (dynamic_cast<const SkeletalObjectContent*>(contentObject.get()))
        return SkeletalTreeNode::Create(contentObject, visibleState, size);
    if (const RowSystem* system = RowSystemOf(contentObject.get()))
        return system->createNode(contentObject, visibleState, size);
    engine::LogError("Unknown content object for creating tree node: ");
    return nullptr;
}

// --- single rows ---

LearningCellModelPtr GetMainGroupCellModel(const RowSystem& system, std::string_view mainGroup,
                                           const TreeNode* childrenOf) {
    ContentList groups = MainGroupsOf(system);
    std::erase_if(groups, [&](const ContentPtr& group) { return group->MainGroup != mainGroup; });
    // No match and several matches are treated alike: both are logged and give no row.
    if (groups.size() != 1) {
        engine::LogError(engine::Format("Invalid state there is no main group for input: {0} number: {1}", mainGroup,
                                        groups.size()));
        return nullptr;
    }
    const TreePtr<TreeNode> node = CreateTreeNode(groups.front());
    return CreateLearningCellModel(childrenOf ? node->ChangeChildren(childrenOf->Children(), true) : node);
}

LearningCellModelPtr GetTitleCellModel(const RowSystem& system, const engine::OptionalText& title) {
    return CreateLearningCellModel(CreateTreeNode(Heading(system, title, CellTypeEnum::Group)),
                                   {.IsOverview = true, .IsListObjectsTitle = true});
}

LearningCellModelPtr GetMainListObjectsCellModel(const RowSystem& system) {
    return GetTitleCellModel(system, GetLearningMainListName(*system.contentClass));
}

LearningCellModelPtr GetDescriptionCellModel(const RowSystem& system) {
    return GetTitleCellModel(system, LocalizationManager::Instance().GetLearningDescriptionName());
}

LearningCellModelPtr GetSubGroupForButton(const RowSystem& system, const TreeNode& node) {
    // The new content receives the name, the hierarchy key and the parent but not the structure
    // ids, so the heading can stand above the node's own row without taking over its structure.
    const ContentPtr content = Heading(system, node.Content()->Name(), CellTypeEnum::SubGroup);
    content->CustomHierarchy = node.Content()->CustomHierarchy;
    content->Parent = node.Content()->Parent;
    const TreePtr<TreeNode> heading = CreateTreeNode(content);
    // IndentationDepth walks up the parents, so the heading needs the node's parent to line up
    // with it.
    heading->SetParent(node.Parent());
    return CreateLearningCellModel(heading);
}

// --- notes ---

AskedGroups GroupsAskedFor(const Nodes& nodes) {
    // A single node with the tag is enough, but the groups looked up below are those of the first
    // node, so the nodes should share their main group and sub group.
    const auto asks = [&](std::string_view tag) {
        return std::any_of(nodes.begin(), nodes.end(), [&](const TreePtr<TreeNode>& node) {
            return node->Content() && node->Content()->TagSet().contains(tag);
        });
    };
    const AbstractObjectContent* first = nodes.empty() ? nullptr : nodes.front()->Content().get();
    const bool asksMain = asks("maingroup_desc"), asksSub = asks("subgroup_desc");
    const IContent* container =
        first && (asksMain || asksSub) ? ContentWrapper::Instance().GetContent(*first) : nullptr;
    if (!container) return {};
    AskedGroups groups;
    if (asksMain) groups.mainGroup = container->GetMainGroup(first->MainGroup);
    if (asksMain && !groups.mainGroup) engine::LogWarning("There is no row for the main group " + first->MainGroup);
    // Without a request for the sub group this list is empty, so the search below finds nothing
    // and the field stays none.
    const ContentList rows = asksSub ? container->GetSubGroupObjects(first->MainGroup) : ContentList();
    const auto subGroup =
        std::find_if(rows.begin(), rows.end(), [&](const ContentPtr& row) { return row->SubGroup == first->SubGroup; });
    if (subGroup != rows.end()) groups.subGroup = *subGroup;
    // What is among the rows speaks for itself.
    for (ContentPtr* group : {&groups.mainGroup, &groups.subGroup})
        if (std::ranges::find(nodes, *group, [](const TreePtr<TreeNode>& node) { return node->Content(); }) !=
            nodes.end())
            group->reset();
    return groups;
}

ContentPtr GetClinicalObjectContent(const RowSystem& system, std::string text) {
    ContentPtr content =
        Heading(system, LocalizationManager::Instance().GetClinicalNotesHeadline(), CellTypeEnum::Group);
    content->SetEnglishDescription(std::move(text));
    return content;
}

ContentPtr GetGeneralDescriptionObjectContent(const RowSystem& system, std::string text) {
    // The headline is asked of the content itself, so the content has to exist first with an empty
    // name and gets its real one afterwards.
    ContentPtr content = Heading(system, "", CellTypeEnum::Group);
    content->SetEnglish(GetGeneralDescriptionHeadline(content.get()).value_or(""));
    content->SetEnglishDescription(std::move(text));
    return content;
}

ContentPtr CreateClinicalNotesContent(const Nodes& nodes, bool addMainSub) {
    return CreateNotesContent(nodes, addMainSub, ContentText::ClinicalNotes, GetClinicalObjectContent);
}

ContentPtr CreateGeneralDescriptionContent(const Nodes& nodes, bool addMainSub) {
    return CreateNotesContent(nodes, addMainSub, ContentText::GeneralDescription, GetGeneralDescriptionObjectContent);
}

LearningCellModelPtr CreateClinicalNoteCellModel(const Nodes& nodes, bool addMainSub) {
    return NotesRow(CreateClinicalNotesContent(nodes, addMainSub));
}

LearningCellModelPtr CreateGeneralDescriptionCellModel(const Nodes& nodes, bool addMainSub, Page page) {
    const ContentPtr content = CreateGeneralDescriptionContent(nodes, addMainSub);
    if (!content) return nullptr;
    const BodySystemsType system = RowSystemOf(content.get())->type;
    // The type must change before NotesRow, because the row's identifier is built from it on
    // construction.
    if (page == Page::Brief && (system == BodySystemsType::Muscular || system == BodySystemsType::Skeletal))
        content->CellType = CellTypeEnum::Unknown;
    return NotesRow(content);
}

// --- whole lists ---

std::shared_ptr<ITreeWrapper> GetLearningTree(const RowSystem& system, const AbstractObjectContent& content,
                                              const ModelObject& modelObject) {
    using enum BodySystemsType;
    if (system.type == Skeletal) return SkeletalPartsTree::GetTreeForModelObject(modelObject, false);
    // Muscles and joints pass false for both switches. The other systems that get here pass true
    // for both, except digestive content of the main group Oral cavity, which checks for sub
    // groups but does not ignore them.
    const bool checkIfSubgroup = system.type != Muscular && system.type != Connective;
    const bool ignoreSubGroup = checkIfSubgroup && !(system.type == Digestive && content.MainGroup == "Oral cavity");
    return system.emptyTree().GetTree(&content, ignoreSubGroup, AbstractObjectContent::VisibilityEnum::Learning,
                                      checkIfSubgroup, false);
}

LearningCellModels GetCellModels(const RowSystem& system, const ITreeWrapper* tree, const Ids& selectedIds) {
    // No tree and a tree without nodes both end in an empty list, so nodes.front() below has
    // something to return.
    const Nodes nodes = tree ? tree->GetFlattenList() : Nodes();
    if (nodes.empty()) return {};
    const auto rowOf = [&](const TreePtr<TreeNode>& node, bool isOverview) {
        return CreateLearningCellModel(node,
                                       {.IsOverview = isOverview, .IsHighlighted = IsHighlighted(*node, selectedIds)});
    };
    const bool areJoints = system.type == BodySystemsType::Connective;
    const ContentPtr& first = nodes.front()->Content();

    // The heading takes its main group from the first node alone. It may be null, as may the two
    // notes rows at the end; they are erased together before the return.
    LearningCellModels rows{GetMainGroupCellModel(system, first ? first->MainGroup : "")};
    if (!areJoints) {
        rows.push_back(GetMainListObjectsCellModel(system));
        // The overview takes groups and their direct children. A node without a parent counts as
        // the child of a group, because IsGroup is true for null.
        for (const TreePtr<TreeNode>& node : nodes)
            if (RowKinds::IsGroup(node.get()) || RowKinds::IsGroup(node->Parent())) rows.push_back(rowOf(node, true));
        rows.push_back(GetDescriptionCellModel(system));
    }
    for (const TreePtr<TreeNode>& node : nodes) {
        // A joint can be a sub group and a structure at once. Where no cell type is set, a node
        // with a structure id and the key 3 gets a heading and then its own row, and one with the
        // key 3.1 gets only its own row. The first node skips both checks and gets just its row.
        if (areJoints && node != nodes.front()) {
            if (!node->Content()) continue;
            if (!IdOf(*node).empty() && RowKinds::IsSubGroup(node->Content().get(), true))
                rows.push_back(GetSubGroupForButton(system, *node));
        }
        rows.push_back(rowOf(node, false));
    }
    rows.push_back(CreateClinicalNoteCellModel(nodes, false));
    rows.push_back(CreateGeneralDescriptionCellModel(nodes, false));
    std::erase(rows, nullptr);
    return rows;
}

std::map<std::string, LearningCellModelPtr> MapModelObjectIds(const LearningCellModels& rows) {
    std::map<std::string, LearningCellModelPtr> rowOfId;
    for (const LearningCellModelPtr& row : rows) {
        if (!row->ModelObject) continue;
        for (const std::string& id : row->ModelObject->Texts()->ModelObjectIds()) {
            // emplace keeps the entry that is already there, so the row nearest the top wins,
            // which may be one of the overview.
            const auto [entry, isNew] = rowOfId.emplace(id, row);
            // A row of the overview comes again with its description; that is no fault of the content.
            if (!isNew && entry->second->TreeNode != row->TreeNode)
                engine::LogError("multiple cell models are connected with one modelObjectId: " + id);
        }
    }
    return rowOfId;
}

// --- questions ---

Ids NormalizedIds(const ModelObjectList& objects) {
    Ids ids;
    for (const ModelObjectPtr& object : objects) ids.insert(object->GetNormalizedObjectId());
    return ids;
}

// Looks at the node and its direct children only: a child without an id is looked up as an empty
// text, and its own children do not count for it. The test for no children is needed because
// all_of is true for an empty list.
bool IsHighlighted(const TreeNode& treeNode, const Ids& selectedObjectsIds) {
    const auto isSelected = [&](const TreeNode* node) { return selectedObjectsIds.contains(IdOf(*node)); };
    const TreeNodeList& children = treeNode.Children();
    return isSelected(&treeNode) || (!children.empty() && std::all_of(children.begin(), children.end(), isSelected));
}

Nodes GetFlatSubtree(TreeNode& node) {
    TreeNodeList nodes;
    node.AppendSubtree(nodes);
    return {nodes.begin(), nodes.end()};
}

Nodes GetAllChildrenRecursivelyWithModelObject(const TreeNode& node) {
    TreeNodeList nodes;
    // Starting from the children keeps the node itself out. The list is flat before the filter
    // runs, so a heading without an id is dropped while the structures below it stay.
    for (TreeNode* child : node.Children()) child->AppendSubtree(nodes);
    std::erase_if(nodes, [](const TreeNode* below) { return IdOf(*below).empty(); });
    return {nodes.begin(), nodes.end()};
}

std::string MirroredIdOf(const ModelObject& structure) {
    const AbstractObjectHierarchy* row = structure.ObjectHierarchy();
    return GetMirroredObjectId(structure.ObjectId(), row && row->Clone);
}

ModelObjectPtr OtherSideOf(const ModelObject& structure) {
    return BodyModelManager::Instance().FindBy(MirroredIdOf(structure));
}

ModelObjectPtr OnSideOf(const ModelObjectPtr& structure, const ModelObject& other) {
    const BodyObjectPosition side = structure->BodyPosition();
    // A structure in the centre, one already on the wanted side and a target without a counterpart
    // leave the answer unchanged. Otherwise, say left against right, the mirrored structure is
    // looked up, which may give none.
    if (side == BodyObjectPosition::Center || side == other.BodyPosition() || !OtherSideOf(other)) return structure;
    return OtherSideOf(*structure);
}

void GetRelatedObjects(const ModelObject& modelObject, Ids& result, bool forClone) {
    const std::string& ids = modelObject.Texts()->RelatedObjects;
    if (ids.empty()) return;
    engine::LogInfo("related objecs: " + ids);
    // Adds to what result already holds; ids that lead to no structure are skipped.
    for (const std::string& id : engine::Split(ids, ","))
        if (const ModelObjectPtr related = GetRelatedObject(id, forClone)) result.insert(related->ObjectId());
}

ModelObjectPtr GetRelatedObject(std::string_view relatedObjectId, bool isCloned) {
    BodyModelManager& body = BodyModelManager::Instance();
    const std::string id = engine::Trim(relatedObjectId);
    const ModelObjectPtr related = id.empty() ? nullptr : body.FindBy(id);
    const AbstractObjectHierarchy* row = related ? related->ObjectHierarchy() : nullptr;
    // Only a cloned structure with a side is swapped, and only on request; otherwise the one named
    // by the id is returned, which may be none.
    if (!row || !isCloned || !row->Clone || row->BodyPosition() == BodyObjectPosition::Center) return related;
    return body.FindBy(GetMirroredObjectId(id, true));
}

ModelObjectPtr FindModelObjectInVisible(const LearningCellModel& cellModel,
                                        const ModelObjectList& visibleModelObjects) {
    // Past this test a row without a structure has content and so a tree node, which the next line
    // reads.
    if (!cellModel.ModelObject && !cellModel.Content()) return nullptr;
    const std::string id = cellModel.ModelObject ? cellModel.ModelObject->ObjectId() : IdOf(*cellModel.TreeNode);
    return SelectedOrFirst(visibleModelObjects,
                           [&](const ModelObject& object) { return object.GetNormalizedObjectId() == id; });
}

ModelObjectPtr SelectedOrFirst(const ModelObjectList& objects, const std::function<bool(const ModelObject&)>& fits) {
    const ModelObjectList& selected = BodyModelManager::Instance().SelectedObjects();
    ModelObjectPtr first;
    // If A and B both fit and only B is selected, B is returned although A comes first; with
    // neither selected, A is.
    for (const ModelObjectPtr& object : objects) {
        if (!fits(*object)) continue;
        if (Contains(selected, object)) return object;
        if (!first) first = object;
    }
    return first;
}

}  // namespace atlas::LearningRows
