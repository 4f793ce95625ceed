/*
 * Finds structures by pattern, works out where the camera must stand to fit points into a box on
 * the screen, and casts rays to tell what is seen from there. Project and WayTo undo each other
 * and rest on one set-up: the camera looks along -z, and right on the screen is -x. The rays meet
 * the body as it stands at the moment, so a View's answers hold until the body is turned again.
 */
#include "View.h"

#include <fnmatch.h>

#include "body/model/BodyModelManager.h"
#include "common/GlobalState.h"
#include "engine/base/Text.h"
#include "engine/fields/Enums.h"
#include "engine/render/Camera.h"
#include "engine/render/Mesh.h"
#include "engine/render/MeshRenderer.h"
#include "interaction/touch/PointedAt.h"

namespace sample {

using namespace atlas;
using namespace engine;

namespace {

float FocalLength(float screenHeight) {
    return screenHeight / 2 / std::tan(glm::radians(GlobalState::MainCamera()->FieldOfView() / 2));
}

// "@Muscular" is a whole system, "@Muscular 2" its first two layers.
bool Matches(const ModelObject& object, const std::string& pattern) {
    if (!pattern.starts_with('@')) return fnmatch(pattern.c_str(), object.ObjectId().c_str(), 0) == 0;
    const std::vector<std::string> named = Split(pattern.substr(1), " ");
    return EnumName(object.GetParentSystemType()) == named.front() &&
           (named.size() == 1 || object.Level() <= ParseInt(named.back()).value());
}

}  // namespace

// A structure that matches two patterns is listed twice, so callers must bear duplicates.
ModelObjectList Structures(const Patterns& patterns) {
    ModelObjectList found;
    for (const std::string& pattern : patterns) {
        const std::size_t before = found.size();
        for (const auto& [id, object] : BodyModelManager::Instance().GetBodyModel().ModelObjects)
            if (object->IsFinalBodyObject() && Matches(*object, pattern)) found.push_back(object);
        if (found.size() == before) throw std::runtime_error("There is no structure \"" + pattern + "\"");
    }
    return found;
}

// count limits the triangles, not the points, and must not be 0: of 1000 triangles a count of 300
// takes every fourth, which makes 250. Each yields rows * (rows + 1) / 2 points, whose three
// shares add up to 1 and so keep them inside the triangle.
std::vector<Vector3> PointsOn(const ModelObject& structure, std::size_t count, int rows) {
    const Node& node = *structure.GetRenderer()->GetNode();
    const Mesh& mesh = *node.Get<MeshRenderer>()->SharedMesh();
    const std::vector<unsigned> corners = mesh.Triangles();
    const auto at = [&](std::size_t corner) { return mesh.Positions()[corners[corner]]; };
    std::vector<Vector3> points;
    const auto share = [&](int row) { return (static_cast<float>(row) + 1 / 3.0f) / static_cast<float>(rows); };
    for (std::size_t i = 0; i < corners.size(); i += 3 * (corners.size() / 3 / count + 1))
        for (int a = 0; a < rows; ++a)
            for (int b = 0; a + b < rows; ++b)
                points.push_back(
                    node.PointToWorld(at(i) * share(a) + at(i + 1) * share(b) + at(i + 2) * share(rows - 1 - a - b)));
    return points;
}

// Four times volume over surface is the diameter of a long cylinder: 4 * πr²l / 2πrl = 2r. The
// volume adds up signed tetrahedra from the middle, which needs a closed mesh; abs makes the
// winding irrelevant.
float Thickness(const ModelObject& structure) {
    const Mesh& mesh = *structure.GetRenderer()->GetNode()->Get<MeshRenderer>()->SharedMesh();
    const std::vector<unsigned> corners = mesh.Triangles();
    const Vector3 middle = mesh.LocalBounds().center;
    float volume = 0, surface = 0;
    for (std::size_t i = 0; i < corners.size(); i += 3) {
        const auto at = [&](std::size_t corner) { return mesh.Positions()[corners[i + corner]] - middle; };
        const Vector3 across = glm::cross(at(1) - at(0), at(2) - at(0));
        volume += glm::dot(at(0), across) / 6;
        surface += glm::length(across) / 2;
    }
    return 4 * std::abs(volume) / surface;
}

Vector3 View::WayTo(Vector2 place, float screenHeight) {
    return glm::normalize(Vector3(-place.x, place.y, -FocalLength(screenHeight)));
}

// Each step brings the camera nearer to its place.
View::View(const std::vector<Vector3>& framed, float screenHeight, const Rect& box)
    : height(screenHeight), focalLength(FocalLength(screenHeight)) {
    // There must be at least one point. The foremost has the greatest z, as the camera stands
    // beyond it.
    const float front = std::ranges::max(framed, {}, [](Vector3 point) { return point.z; }).z;
    camera = {framed.front().x, framed.front().y, front + 100};
    for (int step = 0; step < 40; ++step) {
        Vector2 low(Infinity), high(-Infinity);
        for (const Vector3 point : framed) {
            low = glm::min(low, Project(point));
            high = glm::max(high, Project(point));
        }
        filled = Rect::FromCorners(low, high);
        const float distance = camera.z - front;
        const Vector2 off = (filled.Center() - box.Center()) * distance / focalLength;
        const float excess = std::max(filled.width / box.width, filled.height / box.height);
        // The root goes part of the way: four times too large at a distance of 100 leads to 200,
        // not 400, and later steps do the rest. At least 3 units stay before the front, so Project
        // never divides by zero for these points.
        camera = {camera.x - off.x, camera.y + off.y, front + std::max(distance * std::sqrt(excess), 3.0f)};
    }
}

Vector2 View::Project(Vector3 point) const {
    return Vector2(camera.x - point.x, point.y - camera.y) * focalLength / (camera.z - point.z);
}

// The first thing hit must be this structure, close to the point, and face the camera: -0.4 turns
// down surfaces seen more than about 66 degrees from head-on.
bool View::Sees(const ModelObject& structure, Vector3 point) const {
    const Vector3 direction = glm::normalize(point - camera);
    const auto seen = PointedAt::On({camera, direction});
    return seen && seen->structure.get() == &structure && glm::distance(seen->hit.hitPoint, point) < 0.05f &&
           glm::dot(seen->hit.hitNormal, direction) < -0.4f;
}

std::optional<MeshHit> View::HitAt(Vector2 place) const {
    const auto seen = PointedAt::On({camera, WayTo(place, height)});
    return seen ? std::optional(seen->hit) : std::nullopt;
}

bool View::Surrounds(const ModelObject& structure, Vector2 place, float distance) const {
    return std::ranges::all_of(std::array<Vector2, 4>{{{1, 0}, {0, 1}, {-1, 0}, {0, -1}}}, [&](Vector2 side) {
        const std::optional<MeshHit> hit = HitAt(place + side * distance);
        return hit && hit->hitObject->Name() == structure.ObjectId();
    });
}

}  // namespace sample
