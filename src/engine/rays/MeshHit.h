// What a ray has hit.
#pragma once

#include <string>

#include "engine/base/Maths.h"
#include "engine/scene/Object.h"

namespace engine {

class Node;
class RayShape;
class Renderer;

enum class HitObjectType { SkinnedMesh = 0, RigidMesh = 1, Collider = 2 };

struct MeshHit {
    Ref<Node> hitObject;              // the node with the shape
    Ref<Renderer> hitObjectRenderer;  // empty where there is nothing to see
    Ref<Node> shapeTransform;         // the node at whose place the mesh stands
    Vector3 hitPoint{0};
    Vector3 hitNormal{0};  // smooth, of length 1, outwards; on two-sided shapes out of the side that was hit
    float hitDistance = 0;
    Vector3 barycentricCoordinate{0};  // the weights of the triangle's corners
    Vector2 textureCoordinates{0};
    int triangleIndex = -1;  // among Mesh::Triangles
    std::string meshTag;     // the node's tag
    int lodHit = 0;          // the level of detail that the mesh belongs to
    HitObjectType hitObjectType = HitObjectType::RigidMesh;
    Ref<RayShape> meshRecord;  // to cast against the same shape again
};

}  // namespace engine
