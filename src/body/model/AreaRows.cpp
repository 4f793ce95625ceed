/*
 * Picks the stored rows that say what lies on a bone, and leaves out attachments with an end that
 * nothing names. On gets attachments from AttachmentsOf and other kinds from the skeletal
 * hierarchy. TellLostAttachments puts the stored rows through the same test, IsNamed, so it logs
 * what AttachmentsOf drops, except where the body lacks the whole system.
 */
#include "body/model/AreaRows.h"

#include "body/model/BodyModelManager.h"
#include "content/database/ReferenceTables.h"
#include "content/registry/ContentWrapper.h"
#include "content/registry/HierarchyWrapper.h"
#include "content/trees/SkeletalPartsTree.h"
#include "engine/base/Log.h"

namespace atlas::AreaRows {

namespace {

// Some muscles end where there is no bone, or are not in the model: then the row has a name for that.
bool IsNamed(const BodyModel& body, const std::string& end, const HierarchyIO& row) {
    return !row.OverrideSourceName.empty() || body.Find(end);
}

}  // namespace

SkeletalPartList On(const ModelObject& bone, SkeletalPartHierarchy::CoverType kind) {
    if (kind == SkeletalPartHierarchy::CoverType::IO) {
        const HierarchyIOList attachments = AttachmentsOf(bone);
        return {attachments.begin(), attachments.end()};
    }
    const SkeletalHierarchy& skeleton = HierarchyWrapper::Instance().GetSkeletalHierarchy();
    const std::string& id = bone.GetNormalizedObjectId();
    return SkeletalPartsTree::Listed() == Visibility::None ? skeleton.GetAllParts(id)
                                                           : skeleton.GetPartsAndSurfaces(id);
}

HierarchyIOList AttachmentsOf(const ModelObject& object) {
    const HierarchyIOList* stored = ContentWrapper::Instance().GetIOContent(object);
    // A copy, so the stored content keeps the rows that this body cannot show. Null gives an empty
    // list.
    HierarchyIOList rows = stored ? *stored : HierarchyIOList();
    const BodyModel& body = BodyModelManager::Instance().GetBodyModel();
    // Both ends must be named: one lost end is enough to drop the row. The others keep their
    // order.
    std::erase_if(rows, [&](const HierarchyIOPtr& row) {
        return !IsNamed(body, row->BoneId, *row) || !IsNamed(body, row->MuscleId, *row);
    });
    return rows;
}

void TellLostAttachments(const BodyModel& body) {
    const auto tell = [&](const HierarchyIO& row, BodySystemsType system, const std::string& end,
                          std::string_view column) {
        // Without the second test a body of bones alone would bring a warning for each muscle in
        // the rows.
        if (IsNamed(body, end, row) || !body.FindBodySystem(system)) return;
        const engine::LogPlace place([&] { return PlaceText(HierarchyIOTable.Name(), DataValue(row.DbId), column); });
        engine::LogWarning(engine::Format("The model has no structure \"{0}\"", end));
    };
    for (const auto& [bone, rows] : ContentWrapper::Instance().GetHierarchyIOContent().PerBone())
        for (const HierarchyIOPtr& row : rows) {
            tell(*row, BodySystemsType::Skeletal, row->BoneId, "bone_id");
            tell(*row, BodySystemsType::Muscular, row->MuscleId, "muscle_id");
        }
}

}  // namespace atlas::AreaRows
