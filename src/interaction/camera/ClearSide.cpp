#include "interaction/camera/ClearSide.h"

#include "body/looks/Sight.h"
#include "body/model/BodyModelManager.h"
#include "engine/rays/Rays.h"
#include "engine/render/MeshRenderer.h"

namespace atlas {

using engine::Quaternion;
using engine::Vector3;

namespace {

std::vector<Vector3> PlacesOn(const ModelObjectList& objects) {
    constexpr std::size_t Samples = 32;
    std::vector<const engine::MeshRenderer*> shapes;
    for (const ModelObjectPtr& object : objects)
        for (const auto& renderer : object->GetRenderers())
            if (const auto* shape = dynamic_cast<const engine::MeshRenderer*>(renderer.Get());
                shape && shape->SharedMesh() && !shape->SharedMesh()->Positions().empty())
                shapes.push_back(shape);
    if (shapes.empty()) return {};
    std::vector<Vector3> places;
    const std::size_t samples = std::max(Samples, shapes.size());
    for (std::size_t i = 0; i < samples; ++i) {
        const engine::MeshRenderer& shape = *shapes[i % shapes.size()];
        const std::vector<Vector3>& points = shape.SharedMesh()->Positions();
        places.push_back(shape.GetNode()->PointToWorld(points[i * points.size() / samples]));
    }
    return places;
}

// Null where the place is seen.
ModelObjectPtr CoverOf(const ModelObjectList& objects, Vector3 place, Vector3 eye) {
    constexpr float Touching = 0.05f;
    const float distance = glm::distance(place, eye);
    const auto hit = engine::Rays::CastModel({eye, (place - eye) / distance}, distance - Touching);
    const ModelObjectPtr before = hit ? BodyModelManager::Instance().FindBy(hit->hitObject.Get()) : nullptr;
    const bool covers = before && !Contains(objects, before) && !Sight::LookOf(*before).IsFaded();
    return covers ? before : nullptr;
}

Covers CoversOf(const ModelObjectList& objects, const std::vector<Vector3>& places, Vector3 eye) {
    Covers covers;
    for (const Vector3 place : places)
        if (const ModelObjectPtr cover = CoverOf(objects, place, eye))
            covers[cover] += 1 / static_cast<float>(places.size());
    return covers;
}

Vector3 FarthestFrom(Vector3 place, const std::vector<Vector3>& places) {
    return *std::ranges::max_element(places, {}, [place](Vector3 other) { return glm::distance(place, other); });
}

// How much of their length is seen from there: of what is looked at along its length, nothing.
float ShareOfLength(const std::vector<Vector3>& places, Vector3 eye) {
    if (places.empty()) return 1;
    const Vector3 end = FarthestFrom(places.front(), places), otherEnd = FarthestFrom(end, places);
    const Vector3 length = otherEnd - end, view = (end + otherEnd) / 2.0f - eye;
    const float most = glm::length(length) * glm::length(view);
    return most > 0 ? glm::length(glm::cross(length, view)) / most : 1;
}

}  // namespace

Covers CoversOf(const ModelObjectList& objects, Vector3 eye) { return CoversOf(objects, PlacesOn(objects), eye); }

float ShareSeen(const Covers& covers) {
    float seen = 1;
    for (const auto& [cover, share] : covers) seen -= share;
    return seen;
}

Quaternion TurnToSee(const ModelObjectList& objects, Quaternion preferred, const EyeAfterTurn& eye) {
    constexpr float Enough = 0.6f, FarMore = 1.5f, FromAboveOrBelow = 0.5f;
    const std::vector<Vector3> places = PlacesOn(objects);
    const auto seenAfter = [&](Quaternion turn) { return ShareSeen(CoversOf(objects, places, eye(turn))); };
    float most = seenAfter(preferred);
    if (most >= Enough) return preferred;
    most *= FarMore;
    Quaternion best = preferred;
    const auto consider = [&](Vector3 degrees, float weight) {
        const Quaternion turn = engine::FromEuler(degrees);
        const float seen = seenAfter(turn) * weight;
        if (seen > most) best = turn;
        most = std::max(most, seen);
    };
    for (const float aside : {0, 180, 90, 270, 45, 315, 135, 225}) consider({0, aside, 0}, 1);
    // Before the end of something long, the camera would stand so near that it is within the body.
    for (const float tilt : {90, 270}) {
        const Vector3 degrees{tilt, 0, 0};
        consider(degrees, FromAboveOrBelow * ShareOfLength(places, eye(engine::FromEuler(degrees))));
    }
    return best;
}

}  // namespace atlas
