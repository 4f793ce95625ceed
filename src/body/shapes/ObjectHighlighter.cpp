#include "body/shapes/ObjectHighlighter.h"

#include "body/shapes/ObjectHelper.h"
#include "engine/base/Single.h"
#include "engine/rays/Rays.h"

namespace atlas {

namespace {
struct Pins {
    ObjectHighlighter::PlacePin place;
};
}  // namespace

void ObjectHighlighter::SetPlacePin(PlacePin placePin) { engine::Single<Pins>::Instance().place = std::move(placePin); }

void ObjectHighlighter::HightlightObject(const ModelObject& modelObject) {
    engine::Node* node = modelObject.SceneNode();
    const PlacePin& placePin = engine::Single<Pins>::Instance().place;
    auto* shape = node ? node->Get<engine::RayShape>() : nullptr;
    if (modelObject.HasPinNode() || !shape || !placePin) return;
    const auto point = ObjectHelper::GetCentroid(*node, true);
    if (!point) return;
    if (const auto hit = engine::Rays::CastShape(shape, {*point, -engine::Forward}))
        placePin(*node, hit->hitPoint, engine::LookRotation(hit->hitNormal));
}

}  // namespace atlas
