/*
 * Checks ready and combined meshes, their coarser levels, their unfolding and rounding, and the
 * file in which levels are kept. The helpers walk over triangles three corners at a time: one
 * compares winding, normals and tangents, another pairs up edges to find holes, a third adds the
 * distance from a ball of radius 0.5 about the origin. Edges are paired by exact position, so the
 * spheres go through SetRounded first, which makes both sides of the texture's seam meet.
 */
#include "engine/render/KeptLevels.h"
#include "engine/render/MeshLevels.h"
#include "engine/render/Rounding.h"
#include "engine/render/Unfolding.h"
#include "engine/render/gpu/RoundedMeshes.h"

#include <gtest/gtest.h>
#include <glm/gtc/matrix_transform.hpp>

#include "support/Folders.h"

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
        // A triangle without area has no direction that could be compared with its normal.
        if (glm::length(faceNormal) < 1e-6f) continue;
        const Vector3 normal = mesh.Normals()[triangles[i]];
        EXPECT_GT(glm::dot(faceNormal, normal), 0);

        const Vector4 tangent = mesh.Tangents()[triangles[i]];
        const Vector3 bitangent = glm::cross(normal, Vector3(tangent)) * tangent.w;
        const Vector2 uvAB = uv(1) - uv(0), uvAC = uv(2) - uv(0);
        // This solves ab and ac for the directions in which u and v grow. The area is signed, so
        // dividing by it keeps both directions right where the picture lies mirrored; a triangle
        // whose coordinates span no area cannot be checked this way.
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
    // The cross product of -Forward and (1, 0, 0) points down, so w = -1 is what makes the
    // bitangent point up, along the growing v.
    EXPECT_EQ(Mesh::Quad()->Tangents().front(), Vector4(1, 0, 0, -1));

    // A negative scale turns the winding over, so Combine has to turn the triangles back for the
    // result to stay sound. The sphere's radius of 0.5 doubles, hence the farthest x of 10 + 1 =
    // 11.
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
    // Two slopes meet at the ridge, whose vertices 2 and 3 they share: there the normals average
    // to Up, while vertex 0 belongs to one slope and keeps that slope's normal. One slope is a
    // quad and the other two triangles, so both topologies have to count.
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

namespace {

// Both sides of the seam of its texture lie in the very same places.
void SetRounded(Mesh& mesh, std::vector<Vector3> positions) {
    // The sine of a full turn is not quite 0 in floats, so the first and last column would differ
    // slightly without rounding. Adding 0 turns -0 into 0, so that equal places have equal bits as
    // well.
    for (Vector3& position : positions) position = glm::round(position * 1e4f) / 1e4f + 0.0f;
    mesh.SetPositions(std::move(positions));
}

// With 90 rows, it has so many triangles that they are thinned in slices.
void MakeSphere(Mesh& sphere, unsigned rows) {
    // 90 rows make 180 columns and 180 * 2 * 89 = 32040 triangles.
    const unsigned columns = 2 * rows;
    std::vector<Vector3> positions;
    std::vector<unsigned> triangles;
    for (unsigned row = 0; row <= rows; ++row)
        for (unsigned column = 0; column <= columns; ++column) {
            const float turn = glm::radians(360.0f) * static_cast<float>(column) / static_cast<float>(columns);
            const float fall = glm::radians(180.0f) * static_cast<float>(row) / static_cast<float>(rows);
            positions.emplace_back(std::sin(fall) * std::cos(turn), std::cos(fall), std::sin(fall) * std::sin(turn));
            positions.back() /= 2.0f;
            const unsigned here = row * (columns + 1) + column, below = here + columns + 1;
            // The last row and column only supply vertices, as no cell begins there. The extra
            // column doubles the seam, where the texture starts anew.
            if (row == rows || column == columns) continue;
            // At the poles a whole row falls into one point, so one triangle of each cell there
            // would have no area and is left out.
            if (row > 0) triangles.insert(triangles.end(), {here, here + 1, below});
            if (row + 1 < rows) triangles.insert(triangles.end(), {here + 1, below + 1, below});
        }
    SetRounded(sphere, std::move(positions));
    sphere.SetTriangles(std::move(triangles));
    sphere.RecalculateNormals();
}

void ExpectClosed(const Mesh& mesh, const std::vector<unsigned>& corners) {
    std::map<std::array<float, 6>, int> edges;  // one way less the other
    for (std::size_t i = 0; i < corners.size(); ++i) {
        // The last corner of a triangle goes back to its first: i = 5 is followed by 3.
        const Vector3 a = mesh.Positions()[corners[i]], b = mesh.Positions()[corners[i % 3 == 2 ? i - 2 : i + 1]];
        // A neighbour runs along a shared edge the other way, so its counts cancel these. An edge
        // with no neighbour leaves 1 and -1 behind. Positions are compared instead of indices
        // because vertices are doubled at seams.
        ++edges[{a.x, a.y, a.z, b.x, b.y, b.z}];
        --edges[{b.x, b.y, b.z, a.x, a.y, a.z}];
    }
    EXPECT_TRUE(std::ranges::all_of(edges, [](const auto& edge) { return edge.second == 0; })) << "it has holes";
}

void ExpectClosedAndNear(const Mesh& sphere, const MeshLevel& level) {
    const std::vector<unsigned>& corners = level.subMeshes.at(0).indices;
    ExpectClosed(sphere, corners);
    int inwards = 0, astray = 0;
    for (std::size_t i = 0; i < corners.size(); i += 3) {
        const auto at = [&](std::size_t corner) { return sphere.Positions()[corners[i + corner % 3]]; };
        // The ball lies about the origin, so the middle of a triangle also tells which way is
        // outwards.
        const Vector3 middle = (at(0) + at(1) + at(2)) / 3.0f;
        inwards += glm::dot(glm::cross(at(1) - at(0), at(2) - at(0)), middle) <= -1e-6f;
        // The middle of a flat triangle lies somewhat below the ball even where its corners touch
        // it, hence the slack beyond the level's own error.
        astray += std::abs(glm::length(middle) - 0.5f) > 3 * level.error + 1e-4f;
    }
    // That allows one in a thousand triangles, and none at all in a level with fewer than a
    // thousand.
    EXPECT_LE(inwards, static_cast<int>(corners.size() / 3000)) << "only slivers may turn over";
    EXPECT_EQ(astray, 0);
}

}  // namespace

TEST(Mesh, OneWithoutCoordinatesIsUnfoldedSoThatEachSideCanBePainted) {
    Mesh cube;
    std::vector<Vector3> corners;
    // The bits of i are the coordinates: corner 5 is 101 in binary and lies at (1, 0, 1).
    for (int i = 0; i < 8; ++i) corners.emplace_back(i & 1, i >> 1 & 1, i >> 2);
    cube.SetPositions(corners);
    cube.SetTriangles(
        {0, 2, 1, 1, 2, 3, 4, 5, 6, 5, 7, 6, 0, 1, 4, 1, 5, 4, 2, 6, 3, 3, 6, 7, 0, 4, 2, 2, 4, 6, 1, 3, 5, 3, 7, 5});

    const std::shared_ptr<Mesh> unfolded = Unfolded(cube);
    const std::vector<unsigned> faces = unfolded->Triangles(), before = cube.Triangles();
    ASSERT_EQ(faces.size(), before.size());
    std::vector<Vector2> middles;
    for (std::size_t i = 0; i < faces.size(); i += 3) {
        Vector2 middle(0);
        for (std::size_t corner = i; corner < i + 3; ++corner) {
            // Vertices may be split and numbered anew, but the triangles have to keep their order
            // and the places of their corners.
            EXPECT_EQ(unfolded->Positions()[faces[corner]], corners[before[corner]]);
            middle += unfolded->UV()[faces[corner]] / 3.0f;
        }
        EXPECT_TRUE(Rect(0, 0, 1, 1).Contains(middle));
        // Triangles painted on the same spot would have their middles together, so the twelve
        // middles must lie apart.
        for (const Vector2 other : middles) EXPECT_GT(glm::distance(middle, other), 0.05f) << i / 3;
        middles.push_back(middle);
    }
}

TEST(Mesh, CoarserLevelsStayClosedAndNearTheSurface) {
    Mesh plain(*Mesh::Sphere()), fine;
    SetRounded(plain, plain.Positions());
    MakeSphere(fine, 90);
    for (const Mesh* sphere : {&plain, &fine}) {
        const std::vector<MeshLevel> levels = MakeMeshLevels(*sphere);
        ASSERT_GE(levels.size(), sphere == &fine ? 6u : 2u);
        std::size_t count = sphere->Triangles().size();
        float error = 0;
        for (const MeshLevel& level : levels) {
            const std::size_t left = level.subMeshes.at(0).indices.size();
            // Each level has at most three quarters of the corners of the one before: the fine
            // sphere starts with 96120, so its first level may have 72090. The exchange leaves
            // this level's count for the next round.
            EXPECT_LE(left, std::exchange(count, left) * 3 / 4);
            EXPECT_GT(level.error, std::exchange(error, level.error));
            // The levels have no vertices of their own; their indices point into the mesh they
            // were made from.
            ExpectClosedAndNear(*sphere, level);
        }
    }
    EXPECT_TRUE(MakeMeshLevels(*Mesh::Quad()).empty());
}

TEST(Mesh, RoundedOnesHaveCurvedOutlinesAndNoGaps) {
    Mesh sphere;
    MakeSphere(sphere, 8);
    const auto corneredness = [](const Mesh& mesh) {  // how far its faces turn away from the ball at their corners
        float most = 0;
        const std::vector<unsigned> corners = mesh.Triangles();
        for (std::size_t i = 0; i < corners.size(); i += 3) {
            const auto at = [&](std::size_t corner) { return mesh.Positions()[corners[i + corner]]; };
            // On a ball about the origin, the direction to a corner is the true normal there, so
            // the angle between it and the face shows how cornered the mesh looks.
            const Vector3 face = Normalize(glm::cross(at(1) - at(0), at(2) - at(0)));
            for (const std::size_t corner : {0, 1, 2})
                most = std::max(most, std::acos(glm::dot(face, Normalize(at(corner)))));
        }
        return most;
    };
    const std::shared_ptr<Mesh> rounded = Rounded(sphere, RoundingOf(sphere) / 20);
    EXPECT_LT(corneredness(*rounded), corneredness(sphere) / 2.5f);
    ExpectClosed(*rounded, rounded->Triangles());

    // What is meant to be sharp stays so.
    EXPECT_EQ(RoundingOf(*Mesh::Cube()), 0);
    EXPECT_EQ(RoundingOf(*Mesh::Quad()), 0);
}

// Both sides of the body wear the same mesh, and no frame waits for all that is near.
TEST(Mesh, RoundedOnesAreMadeOnceAndLittleByLittle) {
    Mesh sphere, other;
    MakeSphere(sphere, 8);
    MakeSphere(other, 12);
    const float error = RoundingOf(other) / 4;
    // The same wish comes twice, and the last one tolerates so large an error that the mesh is
    // good enough as it is.
    const std::vector<RoundedMeshes::Wish> wishes{{&sphere, error}, {&sphere, error}, {&other, error}, {&other, 1}};
    bool isComplete = true;
    // With -1, a call makes one new mesh and puts the others off: the sphere now, the other one in
    // the next call. Wishes for the same mesh share the result.
    const auto first = RoundedMeshes::For(wishes, -1, isComplete);
    EXPECT_FALSE(isComplete);
    EXPECT_TRUE(first[0]);
    EXPECT_EQ(first[0], first[1]);
    EXPECT_FALSE(first[2]);
    const auto second = RoundedMeshes::For(wishes, -1, isComplete);
    EXPECT_TRUE(isComplete);
    EXPECT_EQ(second[0], first[0]);
    EXPECT_TRUE(second[2]);
    // An empty place therefore does not mean that work is left; isComplete tells that.
    EXPECT_FALSE(second[3]) << "its pixels show no more than it has";
}

// The file may be anybody's: whatever stands in it, the levels fit the mesh.
TEST(Mesh, LevelsAreKeptInAFileThatIsNotBelievedBlindly) {
    const Path file = ScratchFolder() / "kept/sphere.levels";
    Mesh sphere(*Mesh::Sphere());
    int made = 0;
    const auto get = [&](const Mesh& mesh) {
        // A new object for each call, so that whatever is remembered from one call to the next has
        // gone through the file.
        KeptLevels kept(file);
        const std::vector<MeshLevel> levels = kept.Get(mesh, [&] { return ++made, MakeMeshLevels(mesh); });
        kept.Save();
        return levels;
    };
    const std::vector<MeshLevel> levels = get(sphere);
    const auto areSame = [&](const std::vector<MeshLevel>& others) {
        return std::ranges::equal(levels, others, [](const MeshLevel& a, const MeshLevel& b) {
            return a.error == b.error && a.subMeshes.at(0).indices == b.subMeshes.at(0).indices;
        });
    };
    EXPECT_TRUE(areSame(get(sphere)));
    EXPECT_EQ(made, 1);

    const Bytes good = Files::ReadBytes(file);
    // The first 64 bytes are spoiled one after another, the rest at every 997th place.
    for (std::size_t i = 0; i < good.size(); i += i < 64 ? 1 : 997) {
        Bytes broken = good;
        broken[i] ^= 0xFF;
        // At odd places the file ends just before the spoiled byte, so these rounds try cut files
        // instead of altered ones.
        if (i % 2) broken.resize(i);
        Files::Write(file, broken);
        // Whether the damage is noticed does not matter here, as long as no index points past the
        // vertices.
        for (const MeshLevel& level : get(sphere))
            for (const unsigned index : level.subMeshes.at(0).indices) ASSERT_LT(index, sphere.Positions().size()) << i;
    }
    // The number of vertices and the triangles stay the same, so the kept levels would still fit
    // by their indices; the positions have to be compared to notice the change.
    std::vector<Vector3> moved = sphere.Positions();
    moved[0] *= 1.1f;
    sphere.SetPositions(std::move(moved));
    // The spoiled files have caused an unknown number of makings, so counting starts afresh.
    const int before = made;
    get(sphere);
    EXPECT_EQ(made, before + 1) << "the file is of another shape";
}
