/*
 * Builds cubes and boxes as new scene nodes. The box forms that take a centre or edges only work
 * out eight corners and pass them to the form that takes an array, which makes the mesh. All of
 * them must keep to the same order of corners: four around the bottom, then the four above them,
 * so that corner i + 4 lies over corner i.
 */
#include "body/shapes/Primitives3D.h"

#include "common/GlobalState.h"
#include "engine/base/Log.h"
#include "engine/base/Text.h"
#include "engine/render/Camera.h"
#include "engine/render/MeshRenderer.h"

namespace atlas::Primitives3D {

using engine::Vector3;

engine::Node* CreateCube(Vector3 position, engine::Quaternion rotation, Vector3 scale) {
    engine::Node* node = engine::Node::Create("Cube");
    node->SetPosition(position);
    node->SetLocalRotation(rotation);
    node->SetLocalScale(scale);
    auto* renderer = node->Add<engine::MeshRenderer>();
    renderer->SetMesh(engine::Mesh::Cube());
    renderer->SetMaterial(std::make_shared<engine::Material>("Surface"));
    return node;
}

engine::Node* CreateBox(const std::array<Vector3, 8>& corners) {
    struct Face {
        std::array<std::size_t, 4> corners;
        Vector3 normal;
    };
    // Each face lists its corners in a ring, with a constant normal. They match the order of the
    // box made from centre and extents: corners 0, 3, 4 and 7 have the smallest x, so their face
    // points to -x.
    constexpr std::array faces{
        Face{{0, 1, 2, 3}, {0, -1, 0}}, Face{{7, 4, 0, 3}, {-1, 0, 0}}, Face{{4, 5, 1, 0}, {0, 0, 1}},
        Face{{6, 7, 3, 2}, {0, 0, -1}}, Face{{5, 6, 2, 1}, {1, 0, 0}},  Face{{7, 6, 5, 4}, {0, 1, 0}},
    };
    std::vector<Vector3> positions, normals;
    std::vector<engine::Vector2> uv;
    std::vector<unsigned> triangles;
    for (const Face& face : faces) {
        const auto first = static_cast<unsigned>(positions.size());
        // Faces don't share vertices, since a corner belongs to three faces and needs a normal for
        // each. That makes 24 positions out of 8 corners.
        for (const std::size_t corner : face.corners) positions.push_back(corners[corner]);
        normals.insert(normals.end(), 4, face.normal);
        uv.insert(uv.end(), {{1, 1}, {0, 1}, {0, 0}, {1, 0}});
        // Two triangles that meet along the diagonal from 1 to 3. For the second face first is 4,
        // which gives 7, 5, 4 and 7, 6, 5. The order of the three decides which side is the front.
        for (const unsigned offset : {3, 1, 0, 3, 2, 1}) triangles.push_back(first + offset);
    }
    auto mesh = std::make_shared<engine::Mesh>("CustomBox");
    mesh->SetPositions(std::move(positions));
    mesh->SetNormals(std::move(normals));
    mesh->SetUV(std::move(uv));
    mesh->SetTriangles(std::move(triangles));
    engine::Node* node = engine::Node::Create("CustomBox");
    node->Add<engine::MeshRenderer>()->SetMesh(std::move(mesh));
    return node;
}

engine::Node* CreateBox(Vector3 center, Vector3 extents) {
    // Extents are half the size: along one axis, centre 5 and extent 2 reach from 3 to 7.
    const auto corner = [&](float x, float y, float z) { return center + extents * Vector3(x, y, z); };
    return CreateBox({corner(-1, -1, 1), corner(1, -1, 1), corner(1, -1, -1), corner(-1, -1, -1), corner(-1, 1, 1),
                      corner(1, 1, 1), corner(1, 1, -1), corner(-1, 1, -1)});
}

engine::Node* CreateBox(Vector3 startPoint, Vector3 baseBottom, Vector3 baseSide, float length) {
    // Stands at a right angle to both edges, and only length decides how deep it goes. Edges (2,
    // 0, 0) and (0, 3, 0) have the cross product (0, 0, 6), so the depth is (0, 0, -length).
    // Parallel edges have a cross product of zero and give no direction.
    const Vector3 depth = -engine::Normalize(glm::cross(baseBottom, baseSide)) * length;
    const Vector3 above = startPoint + baseSide;
    return CreateBox({startPoint, startPoint + baseBottom, startPoint + baseBottom + depth, startPoint + depth, above,
                      above + baseBottom, above + baseBottom + depth, above + depth});
}

// Multiplies part by part: (1, 2, 3) and (2, 3, 4) give (2, 6, 12).
Vector3 GetVectorPowerByVectorParts(Vector3 source, Vector3 powering) { return source * powering; }

Vector3 CalculateRotationOfBox(Vector3 startPoint, Vector3 baseBottom, Vector3 baseSide) {
    const Vector3 end = startPoint + engine::Forward * glm::length(glm::cross(baseBottom, baseSide));
    engine::LogInfo(engine::Format("rotation: ({0:F1}, {1:F1}, {2:F1})", end.x, end.y, end.z));
    const engine::Camera* camera = GlobalState::MainCamera();
    return camera ? camera->GetNode()->Euler() : Vector3(0);
}

}  // namespace atlas::Primitives3D
