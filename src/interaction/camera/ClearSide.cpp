#include "interaction/camera/ClearSide.h"

#include "body/looks/Sight.h"
#include "body/model/BodyModelManager.h"
#include "engine/rays/Rays.h"
#include "engine/render/MeshRenderer.h"

namespace atlas {

using engine::Quaternion;
using engine::Vector3;

namespace {

std::vector<const engine::MeshRenderer*> MeshesOf(const ModelObjectList& objects) {
    std::vector<const engine::MeshRenderer*> shapes;
    for (const ModelObjectPtr& object : objects)
        for (const auto& renderer : object->GetRenderers())
            if (const auto* shape = dynamic_cast<const engine::MeshRenderer*>(renderer.Get());
                shape && shape->SharedMesh() && !shape->SharedMesh()->Positions().empty())
                shapes.push_back(shape);
    return shapes;
}

std::vector<Vector3> PlacesOn(const ModelObjectList& objects) {
    constexpr std::size_t Samples = 32;
    const std::vector<const engine::MeshRenderer*> shapes = MeshesOf(objects);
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

constexpr float Enough = 0.6f;     // of a structure: nobody turns for more
constexpr float Touching = 0.05f;  // what lies so near to a place doesn't cover it

// Null where the place is seen, be it through faded ones.
ModelObjectPtr CoverOf(const ModelObjectList& objects, Vector3 place, Vector3 eye) {
    const float distance = glm::distance(place, eye) - Touching;
    const Vector3 direction = glm::normalize(place - eye);
    float passed = 0;
    while (passed < distance) {
        const auto hit = engine::Rays::CastModel({eye + direction * passed, direction}, distance - passed);
        const ModelObjectPtr before = hit ? BodyModelManager::Instance().FindBy(hit->hitObject.Get()) : nullptr;
        if (!before || Contains(objects, before)) return nullptr;
        if (!Sight::LookOf(*before).IsFaded()) return before;
        passed += hit->hitDistance + Touching;
    }
    return nullptr;
}

Covers CoversOf(const ModelObjectList& objects, const std::vector<Vector3>& places, Vector3 eye) {
    Covers covers;
    for (const Vector3 place : places)
        if (const ModelObjectPtr cover = CoverOf(objects, place, eye))
            covers[cover] += 1 / static_cast<float>(places.size());
    return covers;
}

engine::RayShapes ShapesOf(const ModelObjectList& objects, const ModelObjectPtr& except) {
    engine::RayShapes shapes;
    for (const ModelObjectPtr& object : objects)
        if (object != except) std::ranges::copy(object->Shapes(), std::back_inserter(shapes));
    return shapes;
}

bool AreBefore(const engine::RayShapes& shapes, Vector3 place, Vector3 eye) {
    const float distance = glm::distance(place, eye);
    return engine::Rays::CastShapes(shapes, {eye, (place - eye) / distance}, distance - Touching).has_value();
}

// Spread evenly over the picture that the structures would give from there without all others.
std::vector<Vector3> PlacesInPicture(const ModelObjectList& objects, Vector3 eye) {
    constexpr int Samples = 128;
    std::vector<std::pair<float, Vector3>> faces;  // each with the size of all up to it
    float size = 0;
    for (const engine::MeshRenderer* shape : MeshesOf(objects)) {
        const std::vector<Vector3>& points = shape->SharedMesh()->Positions();
        const std::vector<unsigned> corners = shape->SharedMesh()->Triangles();
        for (std::size_t i = 0; i + 2 < corners.size(); i += 3) {
            const auto corner = [&](std::size_t at) { return shape->GetNode()->PointToWorld(points[corners[i + at]]); };
            const Vector3 a = corner(0), b = corner(1), c = corner(2), middle = (a + b + c) / 3.0f;
            size += std::abs(glm::dot(glm::cross(b - a, c - a), glm::normalize(eye - middle)));
            faces.emplace_back(size, middle);
        }
    }
    const engine::RayShapes own = ShapesOf(objects, nullptr);
    std::vector<Vector3> places;
    for (int i = 0; i < Samples && size > 0; ++i) {
        const float at = size * (static_cast<float>(i) + 0.5f) / Samples;
        const Vector3 place = std::ranges::lower_bound(faces, at, {}, &std::pair<float, Vector3>::first)->second;
        if (!AreBefore(own, place, eye)) places.push_back(place);
    }
    return places;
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

// The camera would stand within the body, and cut what it looks through. From within, the skin is not seen, so the ray
// comes from outside.
bool IsWithinBody(Vector3 eye, const std::vector<Vector3>& places) {
    constexpr float Outside = 300;
    if (places.empty()) return false;
    Vector3 middle(0);
    for (const Vector3 place : places) middle += place / static_cast<float>(places.size());
    const Vector3 outwards = glm::normalize(eye - middle);
    return engine::Rays::CastModel({eye + outwards * Outside, -outwards}, Outside).has_value();
}

// The preferred rotation when enough is seen after it, or when no other one shows far more. From above or below, at
// least this share has to be seen.
Quaternion ClearTurn(const std::vector<Vector3>& places, Quaternion preferred, const EyeAfterTurn& eye,
                     float leastFromAboveOrBelow, const std::function<float(Vector3)>& shareSeenFrom) {
    constexpr float FarMore = 1.5f, FromAboveOrBelow = 0.5f, Little = 0.1f;
    constexpr std::array<float, 8> Asides{0, 180, 90, 270, 45, 315, 135, 225};
    const auto seenAfter = [&](Quaternion turn) { return shareSeenFrom(eye(turn)); };
    float most = seenAfter(preferred);
    if (most >= Enough) return preferred;
    most = std::max(most * FarMore, Little);
    Quaternion best = preferred;
    const auto consider = [&](Vector3 degrees, float weight, float least) {
        const Quaternion turn = engine::FromEuler(degrees);
        const float share = seenAfter(turn), seen = share < least ? 0 : share * weight;
        if (seen > most) best = turn;
        most = std::max(most, seen);
    };
    const auto considerTilted = [&](Vector3 degrees) {
        const Vector3 from = eye(engine::FromEuler(degrees));
        if (!IsWithinBody(from, places))
            consider(degrees, FromAboveOrBelow * ShareOfLength(places, from), leastFromAboveOrBelow);
    };
    for (const float aside : Asides) consider({0, aside, 0}, 1, 0);
    for (const float tilt : {90, 270}) considerTilted({tilt, 0, 0});
    if (most == Little)  // from none of these sides is it seen
        for (const float tilt : {45, 315})
            for (const float aside : Asides) considerTilted({tilt, aside, 0});
    return best;
}

}  // namespace

Covers CoversOf(const ModelObjectList& objects, Vector3 eye) {
    return CoversOf(objects, PlacesInPicture(objects, eye), eye);
}

float ShareSeen(const Covers& covers) {
    float seen = 1;
    for (const auto& [cover, share] : covers) seen -= share;
    return seen;
}

Quaternion TurnToSee(const ModelObjectList& objects, Quaternion preferred, const EyeAfterTurn& eye) {
    constexpr float LeastAmongAll = 0.4f;  // or a bowel would be looked at through the floor of the pelvis
    const std::vector<Vector3> places = PlacesOn(objects);
    return ClearTurn(places, preferred, eye, LeastAmongAll,
                     [&](Vector3 from) { return ShareSeen(CoversOf(objects, places, from)); });
}

Quaternion TurnToSeeAmong(const ModelObjectList& companions, const ModelObjectPtr& object, Quaternion preferred,
                          const EyeAfterTurn& eye) {
    const std::vector<Vector3> places = PlacesOn({object});
    const engine::RayShapes covers = ShapesOf(companions, object);
    const auto isFree = [&](Vector3 place, Vector3 from) { return !AreBefore(covers, place, from); };
    return ClearTurn(places, preferred, eye, 0, [&](Vector3 from) {
        const auto free = std::ranges::count_if(places, [&](Vector3 place) { return isFree(place, from); });
        return places.empty() ? 1 : static_cast<float>(free) / static_cast<float>(places.size());
    });
}

}  // namespace atlas
