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

// A piece of surface: where it lies, and its outward normal with the length of its area.
struct Spot {
    Vector3 place, surface;
};

// Spread evenly over their surface, however many vertices each part of it has.
std::vector<Spot> SpotsOn(const ModelObjectList& objects) {
    constexpr int Samples = 320;
    constexpr std::size_t MostFaces = 20'000;   // of all: the whole body has far more
    std::vector<std::pair<float, Spot>> faces;  // each with the area of all up to it
    float area = 0;
    const std::vector<const engine::MeshRenderer*> shapes = MeshesOf(objects);
    std::size_t count = 0;
    for (const engine::MeshRenderer* shape : shapes)
        count += static_cast<std::size_t>(shape->SharedMesh()->TriangleCount());
    const std::size_t step = 3 * (count / MostFaces + 1);
    for (const engine::MeshRenderer* shape : shapes) {
        const engine::Node& node = *shape->GetNode();
        const engine::Mesh& mesh = *shape->SharedMesh();
        const std::vector<unsigned> corners = mesh.Triangles();
        for (std::size_t i = 0; i + 2 < corners.size(); i += step) {
            const auto corner = [&](std::size_t at) { return node.PointToWorld(mesh.Positions()[corners[i + at]]); };
            const Vector3 a = corner(0), b = corner(1), c = corner(2);
            Vector3 surface = glm::cross(b - a, c - a) / 2.0f;
            // A mirrored structure has its corners the other way round.
            if (!mesh.Normals().empty() && glm::dot(surface, node.VectorToWorld(mesh.Normals()[corners[i]])) < 0)
                surface = -surface;
            area += glm::length(surface);
            faces.push_back({area, {(a + b + c) / 3.0f, surface}});
        }
    }
    std::vector<Spot> spots;
    for (int i = 0; i < Samples && area > 0; ++i) {
        const float at = area * (static_cast<float>(i) + 0.5f) / Samples;
        const Spot spot = std::ranges::lower_bound(faces, at, {}, &std::pair<float, Spot>::first)->second;
        spots.push_back({spot.place, glm::normalize(spot.surface) * area / static_cast<float>(Samples)});
    }
    return spots;
}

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

// Faded ones are looked through.
bool IsSeen(Vector3 place, Vector3 eye) {
    const float distance = glm::distance(place, eye) - Touching;
    const Vector3 direction = glm::normalize(place - eye);
    for (float passed = 0; passed < distance;) {
        const auto hit = engine::Rays::CastModel({eye + direction * passed, direction}, distance - passed);
        const ModelObjectPtr before = hit ? BodyModelManager::Instance().FindBy(hit->hitObject.Get()) : nullptr;
        if (before && !Sight::LookOf(*before).IsFaded()) return false;
        if (!before) return true;
        passed += hit->hitDistance + Touching;
    }
    return true;
}

engine::RayShapes ShapesOf(const ModelObjectList& objects) {
    engine::RayShapes shapes;
    for (const ModelObjectPtr& object : objects) std::ranges::copy(object->Shapes(), std::back_inserter(shapes));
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
    const engine::RayShapes own = ShapesOf(objects);
    std::vector<Vector3> places;
    for (int i = 0; i < Samples && size > 0; ++i) {
        const float at = size * (static_cast<float>(i) + 0.5f) / Samples;
        const Vector3 place = std::ranges::lower_bound(faces, at, {}, &std::pair<float, Vector3>::first)->second;
        if (!AreBefore(own, place, eye)) places.push_back(place);
    }
    return places;
}

constexpr float Outside = 300;  // of the body

// From there to the eye. Where something lies in between, the camera would stand within the body, and cut what it looks
// through; from within, the skin is not seen.
engine::Ray ToEye(Vector3 eye, Vector3 middle) {
    const Vector3 outwards = glm::normalize(eye - middle);
    return {eye + outwards * Outside, -outwards};
}

struct Side {
    float tilt, aside;

    // First aside, so that the body never leans to one side in the picture.
    Quaternion Turn() const { return engine::AngleAxis(tilt, engine::Right) * engine::AngleAxis(aside, engine::Up); }
};

// The level sides, then those from above and below.
std::vector<Side> Sides() {
    std::vector<Side> sides;
    for (const float tilt : {0, 45, 315})
        for (const float aside : {0, 180, 90, 270, 45, 315, 135, 225}) sides.push_back({tilt, aside});
    for (const float tilt : {90, 270}) sides.push_back({tilt, 0});
    return sides;
}

struct Surroundings {
    std::function<bool(Vector3 place, Vector3 eye)> isSeen;
    std::function<bool(const engine::Ray& toEye)> isBlocked;
};

// How large they would be in a picture from far away on that side, without what lies before them. From near by, the end
// of a long bone would fill it.
float SizeSeen(const std::vector<Spot>& spots, Vector3 eye, const Surroundings& around) {
    float size = 0;
    for (const auto& [place, surface] : spots) {
        const float towards = glm::dot(surface, glm::normalize(eye - place));
        if (towards > 0 && around.isSeen(place, eye)) size += towards;
    }
    return size;
}

// The preferred rotation, unless another one shows plainly more, and not only a glimpse, as through the eyes. Whoever
// looks from above or below wants to see more for it.
Quaternion ClearTurn(const std::vector<Spot>& spots, Quaternion preferred, const EyeAfterTurn& eye,
                     const Surroundings& around, float enough = EnoughSeen) {
    constexpr float FromAboveOrBelow = 0.7f, Glimpse = 0.025f;  // of all surface
    if (spots.empty()) return preferred;
    Vector3 middle(0);
    float surface = 0;
    for (const Spot& spot : spots) {
        middle += spot.place / static_cast<float>(spots.size());
        surface += glm::length(spot.surface);
    }
    float most = std::max(SizeSeen(spots, eye(preferred), around) / enough, Glimpse * surface);
    Quaternion best = preferred;
    for (const Side& side : Sides()) {
        const Quaternion turn = side.Turn();
        const Vector3 from = eye(turn);
        const float seen = SizeSeen(spots, from, around) * (side.tilt == 0 ? 1 : FromAboveOrBelow);
        if (seen <= most || (side.tilt != 0 && around.isBlocked(ToEye(from, middle)))) continue;
        most = seen;
        best = turn;
    }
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

Quaternion TurnToSee(const ModelObjectList& objects, Quaternion preferred, const EyeAfterTurn& eye, float enough) {
    const auto isBlocked = [](const engine::Ray& ray) { return engine::Rays::CastModel(ray, Outside).has_value(); };
    return ClearTurn(SpotsOn(objects), preferred, eye, {IsSeen, isBlocked}, enough);
}

Quaternion TurnToSeeAmong(const ModelObjectList& companions, const ModelObjectPtr& object, Quaternion preferred,
                          const EyeAfterTurn& eye) {
    const engine::RayShapes covers = ShapesOf(companions);
    return ClearTurn(
        SpotsOn({object}), preferred, eye,
        {[&](Vector3 place, Vector3 from) { return !AreBefore(covers, place, from); },
         [&](const engine::Ray& ray) { return engine::Rays::CastShapes(covers, ray, Outside).has_value(); }});
}

}  // namespace atlas
