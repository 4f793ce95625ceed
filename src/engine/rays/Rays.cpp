#include "engine/rays/Rays.h"

#include "engine/rays/MeshShape.h"
#include "engine/rays/RayTree.h"
#include "engine/rays/ShapeBoxes.h"
#include "engine/render/LodGroup.h"
#include "engine/scene/Scene.h"

namespace engine {

namespace {

bool IsOnLayer(const RayShape& shape, unsigned layers) { return (layers >> shape.GetNode()->Layer() & 1) != 0; }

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
        if (glm::determinant(glm::mat3(toWorld)) == 0) return;  // flattened to nothing

        const Matrix4 toLocal = glm::inverse(toWorld);
        const Vector3 origin(toLocal * Vector4(_ray.origin, 1));
        const Vector3 direction = glm::mat3(toLocal) * _ray.direction;  // as long as a unit of the world
        const auto hit = tree.Cast(origin, direction, _reach, shape.IsTwoSided());
        if (!hit || (hit->distance == _reach && _shape && shape.Number() < _shape->Number())) return;
        _reach = hit->distance;
        _hit = *hit;
        _shape = &shape;
        _mesh = mesh;
        _toWorld = toWorld;
    }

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
    template <class Value>
    Value Mixed(const std::vector<Value>& values) const {
        return values[_hit.corners[0]] * _hit.weights.x + values[_hit.corners[1]] * _hit.weights.y +
               values[_hit.corners[2]] * _hit.weights.z;
    }

    Vector3 Normal() const {
        const auto corner = [&](std::size_t i) { return _mesh->Positions()[_hit.corners[i]]; };
        const Vector3 faceNormal = glm::cross(corner(1) - corner(0), corner(2) - corner(0));
        Vector3 local = _mesh->Normals().empty() ? Vector3(0) : Mixed(_mesh->Normals());
        if (glm::dot(local, local) < 1e-6f) local = faceNormal;
        const Vector3 normal = glm::normalize(glm::transpose(glm::inverse(glm::mat3(_toWorld))) * local);
        return _hit.isFromBehind ? -normal : normal;
    }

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
        if (entry > nearest.Reach()) break;
        if (shape->IsActiveAndEnabled() && isWanted(*shape)) nearest.TryShape(*shape);
    }
    return nearest.Record();
}

// A box that may be turned and, below an uneven scale, slanted: its centre and the way from there to three of its
// sides.
struct TurnedBox {
    Vector3 center;
    std::array<Vector3, 3> sides;

    float HalfWidthAlong(Vector3 axis) const {
        float sum = 0;
        for (const Vector3 side : sides) sum += std::abs(glm::dot(side, axis));
        return sum;
    }
};

// Two boxes are apart exactly when they are apart along a normal of a face or along a line across two edges.
bool Overlap(const TurnedBox& a, const TurnedBox& b) {
    const auto areApartAlong = [&](Vector3 axis) {
        return std::abs(glm::dot(a.center - b.center, axis)) > a.HalfWidthAlong(axis) + b.HalfWidthAlong(axis);
    };
    for (std::size_t i = 0; i < 3; ++i) {
        if (areApartAlong(glm::cross(a.sides[i], a.sides[(i + 1) % 3]))) return false;
        if (areApartAlong(glm::cross(b.sides[i], b.sides[(i + 1) % 3]))) return false;
        for (const Vector3 side : b.sides)
            if (areApartAlong(glm::cross(a.sides[i], side))) return false;
    }
    return true;
}

}  // namespace

std::optional<MeshHit> Rays::Cast(const Ray& ray, float distance, unsigned layers) {
    return CastAmong(ray, distance, [&](const RayShape& shape) { return IsOnLayer(shape, layers); });
}

std::optional<MeshHit> Rays::CastModel(const Ray& ray, float distance, unsigned layers) {
    return CastAmong(ray, distance, [&](const RayShape& shape) {
        return shape.Kind() != HitObjectType::Collider && IsOnLayer(shape, layers);
    });
}

std::optional<MeshHit> Rays::CastShapes(const RayShapes& shapes, const Ray& ray, float distance) {
    NearestHit nearest(ray, distance);
    for (const Ref<RayShape>& shape : shapes)
        if (shape && shape->IsActiveAndEnabled()) nearest.TryShape(*shape);
    return nearest.Record();
}

std::vector<Node*> Rays::OverlapBox(Vector3 center, Vector3 halfExtents, Quaternion rotation) {
    if (glm::min(halfExtents.x, glm::min(halfExtents.y, halfExtents.z)) <= 0) return {};
    const glm::mat3 turn(rotation);
    const TurnedBox box{center, {turn[0] * halfExtents.x, turn[1] * halfExtents.y, turn[2] * halfExtents.z}};
    std::vector<Node*> found;
    for (const ModelMesh* shape : FindAll<ModelMesh>()) {
        const Mesh* mesh = shape->HitMesh();
        if (!mesh || !shape->IsActiveAndEnabled()) continue;
        const Matrix4 toWorld = shape->HitMeshToWorld();
        const Bounds& bounds = mesh->LocalBounds();
        const auto side = [&](int axis) { return Vector3(toWorld[axis]) * bounds.extents[axis]; };
        if (Overlap(box, {toWorld * Vector4(bounds.center, 1), {side(0), side(1), side(2)}}))
            found.push_back(shape->GetNode());
    }
    return found;
}

}  // namespace engine
