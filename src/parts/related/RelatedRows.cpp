/*
 * Turns the blood supply, innervation and syntopy entries of a structure into headings, groups and
 * single rows, and answers which body objects a row stands for. An entry is tried as the id of a
 * structure first and then as the name of a group. The constructor adds the headings in order
 * while _objects remembers what has a row, so a structure listed once gets no second single row
 * further down. GetModels chooses between an original and its mirrored twin by the side in the id,
 * or else by _side.
 */
#include "parts/related/RelatedRows.h"

#include "body/filters/SexObjectDataManager.h"
#include "body/model/BodyModelManager.h"
#include "body/model/ModelsHierarchy.h"
#include "common/LocalizationManager.h"
#include "content/trees/GroupTrees.h"
#include "engine/base/Log.h"

namespace atlas {

namespace {

ModelObjectPtr Original(std::string_view id) { return BodyModelManager::Instance().FindBy(id); }
// The twin on the right has the id of the original with this ending. The result is null for a
// structure the body has only once.
ModelObjectPtr Mirrored(std::string_view id) { return Original(std::string(id) + "_CLONED"); }

bool IsForThisSex(const AbstractObjectContent& content) { return SexObjectDataManager::Instance().IsVisible(content); }

// Takes the mark of a side off the id.
std::optional<BodyObjectPosition> TakeSide(std::string_view& id) {
    // "rib_l" becomes "rib" and gives Left; an id without such an ending stays whole and gives no
    // side.
    if (!id.ends_with("_l") && !id.ends_with("_r")) return std::nullopt;
    const BodyObjectPosition side = id.back() == 'l' ? BodyObjectPosition::Left : BodyObjectPosition::Right;
    id.remove_suffix(2);
    return side;
}

void AddOnce(ModelObjectList& objects, const ModelObjectPtr& object) {
    if (object && !Contains(objects, object)) objects.push_back(object);
}

LearningCellModelPtr ItemRow(const ContentPtr& content, int depthOffset = 0) {
    LearningCellModelPtr row = LearningHelper::CreateLearningCellModel(
        RelatedTreeNode::Create(content), {.DepthOffset = depthOffset, .CellType = CellTypeEnum::Item});
    row->ForceHighlight = true;
    return row;
}

template <class Content>
LearningCellModels RowsWith(LearningCellModels rows) {
    std::erase_if(rows, [](const LearningCellModelPtr& row) { return !dynamic_cast<const Content*>(row->Content()); });
    return rows;
}

}  // namespace

// Reads the hierarchy at the first question and keeps it. Of two groups with one name the first
// stays. The pointer returned leads into _groups and is good only as long as that is kept.
const RelatedGroups::Group* RelatedGroups::Find(const std::string& storedName) {
    if (!_groups) {
        ModelsHierarchy hierarchy;
        hierarchy.Preload();
        _groups.emplace();
        for (const auto& [content, objects] : hierarchy.Data())
            if (!_groups->emplace(content->OriginalEnglish(), Group{content, objects}).second)
                engine::LogInfo("+++++" + content->OriginalEnglish());
    }
    const auto found = _groups->find(storedName);
    return found == _groups->end() ? nullptr : &found->second;
}

// --- from ids to structures ---

bool RelatedRows::IsListed(std::string_view id) {
    return !id.starts_with('!') && SexObjectDataManager::Instance().IsVisible(id);
}

ModelObjectPtr RelatedRows::GetModelObjectFromID(std::string_view id) {
    if (!IsListed(id)) return nullptr;
    // TakeSide shortens the id as well, so both lookups use it without its ending, and IsListed
    // has to see it before. A right id without a twin falls back to the original.
    const ModelObjectPtr mirrored = TakeSide(id) == BodyObjectPosition::Right ? Mirrored(id) : nullptr;
    return mirrored ? mirrored : Original(id);
}

ModelObjectList RelatedRows::GetModels(const AbstractObjectContent& content) const {
    using enum BodyObjectPosition;
    if (const auto named = _namedWithSide.find(&content); named != _namedWithSide.end()) return named->second;
    ModelObjectList objects;
    for (const std::string& listed : content.ModelObjectIds()) {
        std::string_view id = listed;
        if (!IsListed(id)) continue;
        const std::optional<BodyObjectPosition> own = TakeSide(id);
        // The side in the id goes before that of the structure. For a structure on the right, a
        // plain "rib" gives the twin, or the original if there is none; for one in the middle it
        // gives both, while "rib_r" gives the twin alone.
        const BodyObjectPosition side = own.value_or(_side);
        // What the body has only once serves both sides.
        const bool isSingle = side == Right && !own && !Mirrored(id);
        if (side == Left || side == Center || isSingle) AddOnce(objects, Original(id));
        if (side == Right || side == Center) AddOnce(objects, Mirrored(id));
    }
    return objects;
}

// --- making the rows ---

RelatedRows::RelatedRows(const ModelObject& structure, RelatedGroups& groups) : _side(structure.BodyPosition()) {
    const AbstractObjectContent& content = *structure.Texts();
    AddBloodSupply(content.BloodSupply, groups);
    AddHeading("RelatedPanel_Innervation", RowsOf(content.Innervation, groups));
    AddHeading("RelatedPanel_Syntopy", RowsOf(content.Syntopy, groups));
}

void RelatedRows::AddBloodSupply(const std::vector<std::string>& entries, RelatedGroups& groups) {
    LearningCellModels rows = RowsOf(entries, groups);
    std::stable_partition(rows.begin(), rows.end(), [](const LearningCellModelPtr& row) { return row->IsToggle; });
    AddHeading("RelatedPanel_Arterial", RowsWith<ArterialObjectContent>(rows));
    AddHeading("RelatedPanel_Venous", RowsWith<VenousObjectContent>(rows));
}

LearningCellModels RelatedRows::RowsOf(const std::vector<std::string>& entries, RelatedGroups& groups) {
    LearningCellModels rows;
    for (const std::string& entry : entries)
        if (const ModelObjectPtr object = GetModelObjectFromID(entry))
            rows.push_back(StructureRow(object, !entry.ends_with("_l") && !entry.ends_with("_r")));
        else if (const RelatedGroups::Group* group = groups.Find(entry))
            rows.push_back(GroupRow(*group));
    std::erase(rows, nullptr);
    return rows;
}

LearningCellModelPtr RelatedRows::StructureRow(const ModelObjectPtr& object, bool isOfEitherSide) {
    const ContentPtr& content = object->Texts();
    if (!IsForThisSex(*content)) return nullptr;
    // Has to be asked before the next line, which makes the entry. A repeated structure still adds
    // its objects to the row it has: "rib_l" and then "rib_r" with the same content give one row
    // for both.
    const bool isNew = !_objects.contains(content.get());
    ModelObjectList& objects = _objects[content.get()];
    // The spleen lies beside the left kidney only.
    if (!isOfEitherSide) AddOnce(_namedWithSide[content.get()], object);
    for (const ModelObjectPtr& model : GetModels(*content)) AddOnce(objects, model);
    // The left artery does not supply the right muscle.
    if (!Contains(objects, Mirrored(object->ObjectId()))) AddOnce(objects, object);
    return isNew ? ItemRow(content) : nullptr;
}

LearningCellModelPtr RelatedRows::GroupRow(const RelatedGroups::Group& group) {
    constexpr int OneLevelIn = -1;
    LearningCellModels members;
    std::set<const AbstractObjectContent*> listed;  // the two of a pair share a row
    for (const ModelObjectPtr& object : group.objects) {
        const ContentPtr& content = object->Texts();
        if (!IsForThisSex(*content) || !listed.insert(content.get()).second) continue;
        // An entry from an earlier row is kept. One made here stops StructureRow from giving the
        // member a single row of its own later.
        _objects.emplace(content.get(), GetModels(*content));
        members.push_back(ItemRow(content, OneLevelIn));
    }
    _objects.emplace(group.content.get(), group.objects);
    LearningCellModelPtr row = ParentRow(group.content, CellTypeEnum::SubGroup, members);
    row->ForceHighlight = true;
    return row;
}

// What is listed above already is not listed again, which may leave nothing for a heading.
void RelatedRows::AddHeading(std::string_view key, const LearningCellModels& children) {
    if (children.empty()) return;
    // This content only carries the title. It gets no entry in _objects, so the objects of a
    // heading come from the rows below it.
    const ContentPtr content = AbstractObjectContent::EmptyObjectContent<DigestiveObjectContent>();
    content->SetEnglish(Localized(key));
    content->DbId = -1;
    content->CellType = CellTypeEnum::Group;
    _headings.push_back(ParentRow(content, CellTypeEnum::Group, children));
}

LearningCellModelPtr RelatedRows::ParentRow(const ContentPtr& content, CellTypeEnum type,
                                            const LearningCellModels& children) {
    LearningCellModelPtr row =
        LearningHelper::CreateLearningCellModel(RelatedTreeNode::Create(content), {.IsToggle = true, .CellType = type});
    // Keyed by address, so a copy of the row would have no children. Only children enter _items; a
    // group gets there when its heading is made.
    _children[row.get()] = children;
    _items.insert(_items.end(), children.begin(), children.end());
    return row;
}

// --- questions ---

LearningCellModels RelatedRows::ChildrenOf(const LearningCellModel& row) const {
    const auto found = row.IsToggle ? _children.find(&row) : _children.end();
    return found == _children.end() ? LearningCellModels() : found->second;
}

// The row comes first, then each child with what lies below it: a heading over a group of two and
// a single row gives five rows.
LearningCellModels RelatedRows::SubtreeOf(const LearningCellModelPtr& row) const {
    LearningCellModels rows{row};
    for (const LearningCellModelPtr& child : ChildrenOf(*row)) {
        const LearningCellModels below = SubtreeOf(child);
        rows.insert(rows.end(), below.begin(), below.end());
    }
    return rows;
}

ModelObjectList RelatedRows::ObjectsOf(const LearningCellModels& rows) const {
    ModelObjectList objects;
    for (const LearningCellModelPtr& row : rows) {
        const auto found = _objects.find(row->Content());
        // Headings have no entry and are passed over. The sex is asked again, since it may have
        // changed after the rows were made.
        if (found == _objects.end() || !IsForThisSex(*row->Content())) continue;
        for (const ModelObjectPtr& object : found->second) AddOnce(objects, object);
    }
    return objects;
}

}  // namespace atlas
