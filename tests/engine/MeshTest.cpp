#include "engine/render/MeshLevels.h"

#include <gtest/gtest.h>
#include <glm/gtc/matrix_transform.hpp>

using namespace engine;

namespace {

// Faces are clockwise as seen, so their normals point outwards; the bitangent runs along the growing v.
void ExpectSound(const Mesh& mesh) {
    const std::vector<unsigned> triangles = mesh.Triangles();
    for (std::size_t i = 0; i < triangles.size(); i += 3) {
        const auto position = [&](std::size_t k) { return mesh.Positions()[triangles[i + k]]; };
        const auto uv = [&](std::size_t k) { return mesh.UV()[triangles[i + k]]; };
        const Vector3 ab = position(1) - position(0), ac = position(2) - position(0);
        const Vector3 faceNormal = glm::cross(ab, ac);
        if (glm::length(faceNormal) < 1e-6f) continue;
        const Vector3 normal = mesh.Normals()[triangles[i]];
        EXPECT_GT(glm::dot(faceNormal, normal), 0);

        const Vector4 tangent = mesh.Tangents()[triangles[i]];
        const Vector3 bitangent = glm::cross(normal, Vector3(tangent)) * tangent.w;
        const Vector2 uvAB = uv(1) - uv(0), uvAC = uv(2) - uv(0);
        const float area = uvAB.x * uvAC.y - uvAC.x * uvAB.y;
        EXPECT_GT(glm::dot((ab * uvAC.y - ac * uvAB.y) / area, Vector3(tangent)), 0);
        EXPECT_GT(glm::dot((ac * uvAB.x - ab * uvAC.x) / area, bitangent), 0);
    }
}

}  // namespace

TEST(Mesh, ReadyShapesAndTheirMirroredCombinationAreSound) {
    ExpectSound(*Mesh::Cube());
    ExpectSound(*Mesh::Sphere());
    ExpectSound(*Mesh::Quad());
    EXPECT_EQ(Mesh::Cube()->LocalBounds(), (Bounds{Vector3(0), Vector3(0.5f)}));
    EXPECT_EQ(Mesh::Quad()->Normals().front(), -Forward);
    EXPECT_EQ(Mesh::Quad()->Tangents().front(), Vector4(1, 0, 0, -1));

    const Matrix4 mirrored = glm::scale(glm::translate(Matrix4(1), {10, 0, 0}), {-2, 1, 1});
    const auto both = Mesh::Combine({{Mesh::Cube()}, {Mesh::Sphere(), mirrored}});
    ExpectSound(*both);
    EXPECT_EQ(both->SubMeshes().size(), 1u);
    EXPECT_EQ(both->TriangleCount(), Mesh::Cube()->TriangleCount() + Mesh::Sphere()->TriangleCount());
    EXPECT_FLOAT_EQ(both->LocalBounds().Max().x, 11);
    EXPECT_EQ(Mesh::Combine({{Mesh::Cube()}, {Mesh::Quad()}}, false)->SubMeshes().size(), 2u);
}

TEST(Mesh, RecalculatedNormalsAreSmoothAcrossSharedVertices) {
    Mesh roof;
    roof.SetPositions({{-1, 0, 0}, {-1, 0, 1}, {0, 1, 0}, {0, 1, 1}, {1, 0, 0}, {1, 0, 1}});
    roof.SetSubMeshes({{{0, 1, 3, 2}, Topology::Quads}, {{2, 3, 5, 2, 5, 4}}});
    roof.RecalculateNormals();
    EXPECT_TRUE(Same(roof.Normals()[2], Up));
    EXPECT_TRUE(Same(roof.Normals()[0], Normalize(Vector3(-1, 1, 0))));
}

TEST(Mesh, RefusesWhatDoesNotFit) {
    Mesh mesh;
    mesh.SetPositions({{0, 0, 0}, {1, 0, 0}, {0, 1, 0}});
    EXPECT_THROW(mesh.SetNormals({Up}), std::invalid_argument);
    EXPECT_THROW(mesh.SetTriangles({0, 1, 3}), std::invalid_argument);
}

// Also across the seam of its texture, where vertices share their places.
TEST(Mesh, CoarserLevelsStayClosedAndNearTheSurface) {
    Mesh sphere(*Mesh::Sphere());
    std::vector<Vector3> rounded = sphere.Positions();  // so that both sides of the seam lie in the very same places
    for (Vector3& position : rounded) position = glm::round(position * 1e4f) / 1e4f + 0.0f;
    sphere.SetPositions(std::move(rounded));
    const std::vector<MeshLevel> levels = MakeMeshLevels(sphere);
    ASSERT_GE(levels.size(), 2u);
    std::size_t count = sphere.Triangles().size();
    float error = 0;
    for (const MeshLevel& level : levels) {
        const std::vector<unsigned>& corners = level.subMeshes.at(0).indices;
        EXPECT_LE(corners.size(), std::exchange(count, corners.size()) * 3 / 4);
        EXPECT_GT(level.error, std::exchange(error, level.error));
        std::map<std::array<float, 6>, int> edges;  // one way less the other
        for (std::size_t i = 0; i < corners.size(); i += 3) {
            const auto at = [&](std::size_t corner) { return sphere.Positions()[corners[i + corner % 3]]; };
            for (const std::size_t from : {0, 1, 2}) {
                const Vector3 a = at(from), b = at(from + 1);
                ++edges[{a.x, a.y, a.z, b.x, b.y, b.z}];
                --edges[{b.x, b.y, b.z, a.x, a.y, a.z}];
            }
            const Vector3 middle = (at(0) + at(1) + at(2)) / 3.0f;
            EXPECT_GT(glm::dot(glm::cross(at(1) - at(0), at(2) - at(0)), middle), -1e-6f) << "faces outwards";
            EXPECT_NEAR(glm::length(middle), 0.5f, 3 * level.error);
        }
        for (const auto& [edge, more] : edges) EXPECT_EQ(more, 0);
    }
    EXPECT_TRUE(MakeMeshLevels(*Mesh::Quad()).empty());
}
