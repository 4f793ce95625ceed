/*
 * Answers which shape a ray hits first, and which model meshes reach into a space bounded by
 * planes. Casts through the world take candidates from `ShapeBoxes::Along`, nearest box first, and
 * give the wanted ones to a `NearestHit`, which shortens its reach with each hit and makes the
 * full record only for the winner. `CastShapes` feeds it a given list instead. `OverlapSpace`
 * needs no ray: it takes the planes into the space of each mesh, tries the bounds and then
 * vertices and triangles.
 */
#include "engine/rays/Rays.h"

#include "engine/rays/MeshShape.h"
#include "engine/rays/RayTree.h"
#include "engine/rays/ShapeBoxes.h"
#include "engine/render/LodGroup.h"
#include "engine/scene/Scene.h"

namespace engine {

namespace {

// With the usual mask, shifting by 2 brings the one cleared bit to the bottom, so layer 2 gives
// false.
bool IsOnLayer(const RayShape& shape, unsigned layers) { return (layers >> shape.GetNode()->Layer() & 1) != 0; }

// Keeps a reference to the ray and bare pointers to the best shape and its mesh, so all of them
// must outlive it.
class NearestHit {
public:
    NearestHit(const Ray& ray, float reach) : _ray(ray), _reach(reach) {}

    float Reach() const { return _reach; }

    // Of two in the very same place the later shape is hit.
    void TryShape(RayShape& shape) {
        const Mesh* mesh = shape.HitMesh();
        if (!mesh) return;
        const RayTree& tree = RayTree::Of(*mesh);
        const Matrix4 toWorld = shape.HitMeshToWorld();
        // Such a matrix has no inverse, and both the ray below and the normal later need one.
        if (glm::determinant(glm::mat3(toWorld)) == 0) return;  // flattened to nothing

        const Matrix4 toLocal = glm::inverse(toWorld);
        const Vector3 origin(toLocal * Vector4(_ray.origin, 1));
        // Left unnormalized so that distances from differently scaled shapes compare directly. In
        // a mesh scaled by 2 the direction is half as long: a hit 10 world units away is 5 mesh
        // units away, and 5 / 0.5 is 10 again.
        const Vector3 direction = glm::mat3(toLocal) * _ray.direction;  // as long as a unit of the world
        const auto hit = tree.Cast(origin, direction, _reach, shape.IsTwoSided());
        // At equal distance the higher number wins, in whatever order the shapes are tried.
        if (!hit || (hit->distance == _reach && _shape && shape.Number() < _shape->Number())) return;
        _reach = hit->distance;
        _hit = *hit;
        _shape = &shape;
        _mesh = mesh;
        _toWorld = toWorld;
    }

    // The point is mixed from the corners of the triangle, not measured along the ray, so it lies
    // on the surface.
    std::optional<MeshHit> Record() const {
        if (!_shape) return std::nullopt;
        Node* node = _shape->GetNode();
        Renderer* renderer = _shape->ShownBy();
        return MeshHit{.hitObject = node,
                       .hitObjectRenderer = renderer,
                       .shapeTransform = _shape->HitPlace(),
                       .hitPoint = _toWorld * Vector4(Mixed(_mesh->Positions()), 1),
                       .hitNormal = Normal(),
                       .hitDistance = _hit.distance,
                       .barycentricCoordinate = _hit.weights,
                       .textureCoordinates = _mesh->UV().empty() ? Vector2(0) : Mixed(_mesh->UV()),
                       .triangleIndex = _hit.triangle,
                       .meshTag = node->Tag(),
                       .lodHit = LevelOf(renderer),
                       .hitObjectType = _shape->Kind(),
                       .meshRecord = _shape};
    }

private:
    // The weights add up to 1: with 0.5, 0.2 and 0.3 the result is half the first corner's value
    // and the rest from the other two.
    template <class Value>
    Value Mixed(const std::vector<Value>& values) const {
        return values[_hit.corners[0]] * _hit.weights.x + values[_hit.corners[1]] * _hit.weights.y +
               values[_hit.corners[2]] * _hit.weights.z;
    }

    Vector3 Normal() const {
        const auto corner = [&](std::size_t i) { return _mesh->Positions()[_hit.corners[i]]; };
        const Vector3 faceNormal = glm::cross(corner(1) - corner(0), corner(2) - corner(0));
        Vector3 local = _mesh->Normals().empty() ? Vector3(0) : Mixed(_mesh->Normals());
        // Without normals, or where the mixed ones nearly cancel out (shorter than 0.001), the
        // triangle's own normal steps in; normalizing a zero vector would give no direction.
        if (glm::dot(local, local) < 1e-6f) local = faceNormal;
        // The inverse transpose keeps the normal upright on the surface even when the scale
        // differs between axes.
        const Vector3 normal = glm::normalize(glm::transpose(glm::inverse(glm::mat3(_toWorld))) * local);
        return _hit.isFromBehind ? -normal : normal;
    }

    // The first level that lists the renderer. Also 0 when there is no renderer, no group above it
    // or no level that lists it.
    static int LevelOf(Renderer* renderer) {
        const LodGroup* group = renderer ? renderer->GetNode()->GetAbove<LodGroup>() : nullptr;
        if (!group) return 0;
        for (std::size_t level = 0; level < group->Levels().size(); ++level)
            for (const Ref<Renderer>& member : group->Levels()[level].renderers)
                if (member == renderer) return static_cast<int>(level);
        return 0;
    }

    const Ray& _ray;
    float _reach;
    RayTree::Hit _hit;
    RayShape* _shape = nullptr;
    const Mesh* _mesh = nullptr;
    Matrix4 _toWorld{1};
};

std::optional<MeshHit> CastAmong(const Ray& ray, float distance, const auto& isWanted) {
    NearestHit nearest(ray, distance);
    for (const auto& [shape, entry] : ShapeBoxes::Along(ray, distance)) {
        // Boxes come in order of entry, so nothing after this one can be nearer. With a hit at 5,
        // a box entered at 6 ends the search, but one entered at 5 is still tried for the tie
        // rule.
        if (entry > nearest.Reach()) break;
        if (shape->IsActiveAndEnabled() && isWanted(*shape)) nearest.TryShape(*shape);
    }
    return nearest.Record();
}

// The space before all of some planes, as a mesh has it.
class SpaceBeforePlanes {
public:
    SpaceBeforePlanes(std::span<const Plane> planes, const Matrix4& toWorld) {
        // A plane as a row vector times the matrix is the same plane in mesh space, so no vertex
        // has to be transformed. Its normal may lose unit length, which is fine because only the
        // signs of heights are used.
        for (const Plane& plane : planes) _planes.push_back(Vector4(plane.normal, plane.distance) * toWorld);
    }

    bool MayHold(const Bounds& bounds) const {
        // Tests the box corner furthest along each normal. Center at -3 with a reach of 4 gives 1,
        // which may be inside; with a reach of 2 it gives -1, which is surely outside. A yes is
        // only a maybe.
        return std::ranges::all_of(_planes, [&](Vector4 plane) {
            return Height(plane, bounds.center) + glm::dot(glm::abs(Vector3(plane)), bounds.extents) >= 0;
        });
    }
    bool HoldsAnyOf(const Mesh& mesh) const {
        std::vector<unsigned> behind;  // which planes, for each vertex
        for (const Vector3 position : mesh.Positions()) {
            behind.push_back(PlanesInTheWay(position));
            if (behind.back() == 0) return true;
        }
        const std::vector<unsigned> corners = mesh.Triangles();
        for (std::size_t i = 0; i + 2 < corners.size(); i += 3) {
            const unsigned a = corners[i], b = corners[i + 1], c = corners[i + 2];
            // A shared bit means that all three corners are behind the same plane: 01, 11 and 01
            // share the first. Without one the triangle may still cross the space with every
            // corner outside, so it has to be cut.
            if (behind[a] & behind[b] & behind[c]) continue;
            if (HoldsPartOf({mesh.Positions()[a], mesh.Positions()[b], mesh.Positions()[c]})) return true;
        }
        return false;
    }

private:
    static float Height(Vector4 plane, Vector3 point) { return glm::dot(plane, Vector4(point, 1)); }

    unsigned PlanesInTheWay(Vector3 point) const {
        unsigned planes = 0;
        // One bit for each plane, so an unsigned of 32 bits has room for 32 planes.
        for (std::size_t i = 0; i < _planes.size(); ++i) planes |= unsigned(Height(_planes[i], point) < 0) << i;
        return planes;
    }

    // Cuts off what lies behind each plane.
    bool HoldsPartOf(std::vector<Vector3> polygon) const {
        for (const Vector4 plane : _planes) {
            std::vector<Vector3> rest;
            for (std::size_t i = 0; i < polygon.size(); ++i) {
                const Vector3 from = polygon[i], to = polygon[(i + 1) % polygon.size()];
                const float start = Height(plane, from), end = Height(plane, to);
                if (start >= 0) rest.push_back(from);
                // The edge crosses the plane, and this is where: heights 3 and -1 give 3 / 4,
                // three quarters of the way. The signs differ, so the divisor is not zero.
                if ((start < 0) != (end < 0)) rest.push_back(glm::mix(from, to, start / (start - end)));
            }
            polygon = std::move(rest);
        }
        return !polygon.empty();
    }

    std::vector<Vector4> _planes;
};

}  // namespace

std::optional<MeshHit> Rays::Cast(const Ray& ray, float distance, unsigned layers) {
    return CastAmong(ray, distance, [&](const RayShape& shape) { return IsOnLayer(shape, layers); });
}

std::optional<MeshHit> Rays::CastModel(const Ray& ray, float distance, unsigned layers) {
    return CastAmong(ray, distance, [&](const RayShape& shape) {
        return shape.Kind() != HitObjectType::Collider && IsOnLayer(shape, layers);
    });
}

// `counts` is asked last, and only about shapes whose box the ray enters within reach.
std::optional<MeshHit> Rays::CastModel(const Ray& ray, float distance, const std::function<bool(const Node*)>& counts) {
    return CastAmong(ray, distance, [&](const RayShape& shape) {
        return shape.Kind() != HitObjectType::Collider && IsOnLayer(shape, UsualLayers) && counts(shape.GetNode());
    });
}

// Goes past the boxes and tries each listed shape directly, so the order of the list does not
// matter.
std::optional<MeshHit> Rays::CastShapes(const RayShapes& shapes, const Ray& ray, float distance) {
    NearestHit nearest(ray, distance);
    for (const Ref<RayShape>& shape : shapes)
        if (shape && shape->IsActiveAndEnabled()) nearest.TryShape(*shape);
    return nearest.Record();
}

std::vector<Node*> Rays::OverlapSpace(std::span<const Plane> planes) {
    std::vector<Node*> found;
    for (const ModelMesh* shape : FindAll<ModelMesh>()) {
        const Mesh* mesh = shape->HitMesh();
        if (!mesh || !shape->IsActiveAndEnabled()) continue;
        const SpaceBeforePlanes space(planes, shape->HitMeshToWorld());
        // The bounds come first because they are cheap and spare most of the work on meshes that
        // are far off.
        if (space.MayHold(mesh->LocalBounds()) && space.HoldsAnyOf(*mesh)) found.push_back(shape->GetNode());
    }
    return found;
}

}  // namespace engine
