/*
 * Resolves the comma-separated ids in an object's texts to models, choosing for each the
 * counterpart on the object's own side. Ids without a model are dropped.
 */
#include "interaction/isolation/RelatedObjects.h"

#include "body/model/BodyModelManager.h"
#include "content/rows/AbstractObjectContent.h"
#include "content/rows/AbstractObjectHierarchy.h"
#include "engine/base/Log.h"

namespace atlas {

namespace {

ModelObjectPtr GetRelatedObject(const ModelObject& modelObject, std::string_view relatedId) {
    BodyModelManager& body = BodyModelManager::Instance();
    // Spaces around the commas would otherwise become part of the id.
    const std::string id = engine::Trim(relatedId);
    const ModelObjectPtr related = body.FindBy(id);
    if (!related) return nullptr;
    const AbstractObjectHierarchy* row = related->ObjectHierarchy();
    const BodyObjectPosition position = row ? row->BodyPosition() : BodyObjectPosition::Center;
    if (position == BodyObjectPosition::Center) return related;
    // A position other than Center means that row is set, so it can be read without a check.
    if (modelObject.IsCloned() && row->Clone) return body.FindBy(GetMirroredObjectId(id, true));
    if (position == modelObject.BodyPosition()) return related;
    // The named structure lies on another side, so its pair is taken; the result may be null.
    return body.FindBy(GetPairedObjectId(id));
}

}  // namespace

ModelObjectList GetRelatedObjects(const ModelObject& modelObject) {
    const std::string& ids = modelObject.Texts()->RelatedObjects;
    if (ids.empty()) return {};
    engine::LogInfo("related objecs: " + ids);
    ModelObjectList related;
    for (const std::string& id : engine::Split(ids, ","))
        if (ModelObjectPtr object = GetRelatedObject(modelObject, id)) related.push_back(std::move(object));
    return related;
}

}  // namespace atlas
