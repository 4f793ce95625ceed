/*
 * Takes the middle of the object's outline on the plane in front, casts a ray from there against
 * the object's own shapes and hands the point it hits to the placePin service.
 */
#include "body/shapes/ObjectHighlighter.h"

#include "body/model/BodyModelManager.h"
#include "body/shapes/ObjectHelper.h"
#include "engine/rays/Rays.h"

namespace atlas {

void ObjectHighlighter::HightlightObject(const ModelObject& modelObject) {
    engine::Node* node = modelObject.SceneNode();
    const auto& placePin = BodyModelManager::Services().placePin;
    const engine::RayShapes shapes = modelObject.Shapes();
    if (modelObject.HasPinNode() || shapes.empty() || !placePin) return;
    const auto point = ObjectHelper::GetCentroid(*node, true);
    if (!point) return;
    // The middle of a hull can lie over a gap, as in a ring; the ray then misses and no pin is
    // set.
    if (const auto hit = engine::Rays::CastShapes(shapes, {*point, -engine::Forward}))
        placePin(*node, hit->hitPoint, engine::LookRotation(hit->hitNormal));
}

}  // namespace atlas
