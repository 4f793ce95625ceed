/*
 * Builds one engine mesh from the primitives of a glTF mesh, held in a given pose. Primitives with
 * equal attributes, targets and picture places are read as one part over shared vertices;
 * otherwise each becomes a part of its own and the parts are combined. Within a part the order is
 * fixed: morph targets are added in the file's space, then x is negated, then the skin moves the
 * points, and the faces follow. Normals and tangents that are still missing are calculated last,
 * from the finished points and faces.
 */
#include "engine/render/GltfMesh.h"

#include <numeric>
#include <span>

#include <tiny_gltf.h>

#include "engine/base/Text.h"
#include "engine/render/GltfMaterial.h"
#include "engine/render/GltfNumbers.h"
#include "engine/render/Unfolding.h"

namespace engine {

namespace {

using Attributes = std::map<std::string, int>;

// Pairs of triangles in a strip or fan, as plain triangles.
std::vector<unsigned> Unrolled(const std::vector<unsigned>& indices, int mode) {
    // Each index from the third on closes one triangle with two earlier ones, so fewer than three
    // give none. The strip 0, 1, 2, 3 becomes (0, 1, 2) and (2, 1, 3); the fan becomes (0, 1, 2)
    // and (0, 2, 3).
    std::vector<unsigned> triangles;
    for (std::size_t i = 2; i < indices.size(); ++i) {
        const bool isFan = mode == TINYGLTF_MODE_TRIANGLE_FAN, isOdd = i % 2 == 1;
        const unsigned first = isFan ? indices[0] : indices[i - 2];
        // In a strip every second triangle runs the other way round. Exchanging its first two
        // corners gives all of them the same direction.
        if (isFan || !isOdd)
            triangles.insert(triangles.end(), {first, indices[i - 1], indices[i]});
        else
            triangles.insert(triangles.end(), {indices[i - 1], first, indices[i]});
    }
    return triangles;
}

SubMesh ReadFaces(const tinygltf::Model& file, const tinygltf::Primitive& primitive, std::size_t vertexCount) {
    std::vector<unsigned> indices;
    if (primitive.indices >= 0) {
        indices = GltfNumbers(file, primitive.indices).AsIndices();
    } else {
        // Without indices the vertices are used in the order in which they are stored.
        indices.resize(vertexCount);
        std::iota(indices.begin(), indices.end(), 0u);
    }

    switch (primitive.mode) {
        case TINYGLTF_MODE_POINTS:
            return {std::move(indices), Topology::Points};
        case TINYGLTF_MODE_LINE:
            return {std::move(indices), Topology::Lines};
        case TINYGLTF_MODE_LINE_LOOP:
            // The engine's line strip does not close itself, so the first point is repeated at the
            // end.
            if (!indices.empty()) indices.push_back(indices.front());
            return {std::move(indices), Topology::LineStrip};
        case TINYGLTF_MODE_LINE_STRIP:
            return {std::move(indices), Topology::LineStrip};
        case TINYGLTF_MODE_TRIANGLE_STRIP:
        case TINYGLTF_MODE_TRIANGLE_FAN:
            indices = Unrolled(indices, primitive.mode);
            break;
        default:
            break;
    }
    // An incomplete last triangle is cut off: 7 indices become 6. The loops here, in
    // LeaveOutNowhere and in TurnOutwards step by three and rely on it.
    indices.resize(indices.size() / 3 * 3);
    // Negating x in ReadVertices turns each triangle round, and exchanging two corners turns it
    // back, so its front stays in front.
    for (std::size_t i = 0; i < indices.size(); i += 3) std::swap(indices[i + 1], indices[i + 2]);
    return {std::move(indices), Topology::Triangles};
}

// A missing attribute gives nothing, but one whose accessor does not fit the file throws.
std::optional<GltfNumbers> Find(const tinygltf::Model& file, const Attributes& attributes, const char* name) {
    const auto found = attributes.find(name);
    return found == attributes.end() ? std::nullopt : std::optional<GltfNumbers>(std::in_place, file, found->second);
}

// An index beyond the list counts as no material here, like the -1 of a primitive that names none.
const tinygltf::Material* MaterialOf(const tinygltf::Model& file, const tinygltf::Primitive& primitive) {
    const bool hasOne = primitive.material >= 0 && primitive.material < std::ssize(file.materials);
    return hasOne ? &file.materials[std::size_t(primitive.material)] : nullptr;
}

PicturePlace PlaceOn(const tinygltf::Model& file, const tinygltf::Primitive& primitive) {
    const tinygltf::Material* material = MaterialOf(file, primitive);
    return material ? PlaceOfPictures(*material) : PicturePlace();
}

// Without coordinates it shows one colour of its picture everywhere.
bool HasPicture(const tinygltf::Model& file, const tinygltf::Primitive& primitive) {
    const tinygltf::Material* material = MaterialOf(file, primitive);
    return material && material->pbrMetallicRoughness.baseColorTexture.index >= 0;
}

std::vector<Vector2> ReadCoordinates(const tinygltf::Model& file, const tinygltf::Primitive& primitive) {
    const PicturePlace place = PlaceOn(file, primitive);
    const std::string named = Format("TEXCOORD_{0}", place.set);
    // When the set that the material asks for is missing, the first one takes its place, and the
    // picture's move still applies to it.
    const bool hasNamed = primitive.attributes.contains(named);
    const auto stored = Find(file, primitive.attributes, hasNamed ? named.c_str() : "TEXCOORD_0");
    if (!stored) return {};
    std::vector<Vector2> coordinates = stored->As<Vector2>();
    // The move is meant for v growing downwards, so it must come before the flip. With a scale of
    // 2, v = 0.25 becomes 0.5 and then 0.5; flipped first, it would become 0.75 and then 1.5.
    for (Vector2& point : coordinates) {
        if (place.IsMoved()) point = place.Of(point);
        point.y = 1 - point.y;
    }
    return coordinates;
}

// Of the length that light asks for. None when one has no direction: then all are made anew.
std::vector<Vector3> Normalized(std::vector<Vector3> normals) {
    constexpr float Least = 1e-6f;
    for (Vector3& normal : normals) {
        const float length = glm::length(normal);
        // Written as a negation so that a length that is no number fails as well, since
        // comparisons with it are false. The empty result makes ReadPart calculate the normals.
        if (!(length > Least && std::isfinite(length))) return {};
        normal /= length;
    }
    return normals;
}

// --- what moves the vertices ---

void AddTargets(const tinygltf::Model& file, const tinygltf::Primitive& primitive, const GltfPose& pose,
                const char* attribute, std::vector<Vector3>& vectors) {
    // The pose may have fewer weights than there are targets, or none at all; whatever has no
    // partner is left out.
    for (std::size_t i = 0; i < std::min(primitive.targets.size(), pose.targets.size()); ++i) {
        // A weight of 0 changes nothing, so such a target is not even read.
        const auto target = pose.targets[i] == 0 ? std::nullopt : Find(file, primitive.targets[i], attribute);
        if (!target) continue;
        const std::vector<Vector3> changes = target->As<Vector3>();
        // Targets store differences for each vertex, so the counts must match. A change of 0.5 at
        // a weight of 0.4 moves a coordinate from 1 to 1.2.
        if (changes.size() != vectors.size()) throw std::runtime_error("a morph target has another number of vertices");
        for (std::size_t vertex = 0; vertex < vectors.size(); ++vertex)
            vectors[vertex] += changes[vertex] * pose.targets[i];
    }
}

// Of each vertex, from its stored place to where its joints take it. None without a skin.
std::vector<Matrix4> SkinMoves(const tinygltf::Model& file, const Attributes& attributes, const GltfPose& pose) {
    std::vector<Matrix4> moves;
    std::vector<float> sums;
    // Each set holds four joints for a vertex. The sets are numbered from 0, and the first one
    // that is missing ends the loop.
    for (int set = 0; !pose.joints.empty(); ++set) {
        const auto joints = Find(file, attributes, Format("JOINTS_{0}", set).c_str()),
                   weights = Find(file, attributes, Format("WEIGHTS_{0}", set).c_str());
        if (!joints || !weights) break;
        const std::vector<Vector4> joint = joints->As<Vector4>(), weight = weights->As<Vector4>();
        moves.resize(joint.size(), Matrix4(0)), sums.resize(joint.size());
        if (weight.size() != moves.size() || joint.size() != moves.size())
            throw std::runtime_error("its skin has another number of vertices");
        for (std::size_t vertex = 0; vertex < moves.size(); ++vertex)
            for (int i = 0; i < 4; ++i) {
                // Tested before the joint is looked up, so an unused slot may name any joint
                // without causing an error.
                if (!(weight[vertex][i] > 0)) continue;
                const auto index = static_cast<std::size_t>(joint[vertex][i]);
                if (index >= pose.joints.size()) throw std::runtime_error("its skin names a joint that is not there");
                moves[vertex] += pose.joints[index] * weight[vertex][i];
                sums[vertex] += weight[vertex][i];
            }
    }
    // Dividing by the sum keeps weights that do not add up to 1, such as 0.5 and 0.3, from
    // shrinking the mesh towards the origin. A vertex without any weight stays where it is.
    for (std::size_t vertex = 0; vertex < moves.size(); ++vertex)
        moves[vertex] = sums[vertex] > 0 ? moves[vertex] / sums[vertex] : Matrix4(1);
    return moves;
}

void ReadVertices(const tinygltf::Model& file, const tinygltf::Primitive& primitive, const GltfPose& pose,
                  const std::vector<Matrix4>& moves, Mesh& mesh) {
    const Attributes& attributes = primitive.attributes;
    const auto positions = Find(file, attributes, "POSITION");
    if (!positions) throw std::runtime_error("it has no positions");
    const auto mirrored = [](auto vectors) {
        for (auto& vector : vectors) vector.x = -vector.x;
        return vectors;
    };
    std::vector<Vector3> points = positions->As<Vector3>();
    // The differences are in the file's space, so they are added before x is negated. The joints'
    // matrices are applied to negated points and must therefore be meant for the mirrored space.
    AddTargets(file, primitive, pose, "POSITION", points);
    points = mirrored(std::move(points));
    if (!moves.empty() && moves.size() != points.size())
        throw std::runtime_error("its skin has another number of vertices");
    for (std::size_t i = 0; i < moves.size(); ++i) points[i] = Vector3(moves[i] * Vector4(points[i], 1));
    mesh.SetPositions(std::move(points));
    if (const auto stored = Find(file, attributes, "NORMAL")) {
        std::vector<Vector3> normals = stored->As<Vector3>();
        AddTargets(file, primitive, pose, "NORMAL", normals);
        normals = mirrored(std::move(normals));
        // The inverse transpose keeps normals upright on a surface that is scaled unevenly: with x
        // doubled, (1, 1, 0) becomes (0.5, 1, 0). A matrix without an inverse gives normals that
        // are no numbers, which Normalized then discards together with the rest.
        if (!moves.empty() && moves.size() == normals.size())
            for (std::size_t i = 0; i < moves.size(); ++i)
                normals[i] = glm::transpose(glm::inverse(glm::mat3(moves[i]))) * normals[i];
        mesh.SetNormals(Normalized(std::move(normals)));
    }
    if (const auto colors = Find(file, attributes, "COLOR_0")) mesh.SetColors(colors->AsColors());
    mesh.SetUV(ReadCoordinates(file, primitive));
    // Tangents follow the picture. Where that is turned, they are made anew.
    const bool areTurned = !pose.joints.empty() || PlaceOn(file, primitive).IsTurned();
    // The moves of a skin are not applied to tangents, so with joints the stored ones are passed
    // over, too. ReadPart then finds none and calculates them.
    if (const auto stored = areTurned ? std::nullopt : Find(file, attributes, "TANGENT")) {
        std::vector<Vector4> tangents = mirrored(stored->As<Vector4>());
        for (Vector4& tangent : tangents) tangent.w = -tangent.w;  // the cross product turns round in a mirrored space
        mesh.SetTangents(std::move(tangents));
    }
}

// A point that is no number, or endless, would give the whole mesh no size and no middle.
// Tells how many there are.
std::size_t LeaveOutNowhere(Mesh& mesh, std::vector<SubMesh>& faces) {
    // One coordinate that is endless or no number makes the sum so as well, which saves testing
    // all three.
    const auto isSomewhere = [](Vector3 point) { return std::isfinite(point.x + point.y + point.z); };
    if (std::ranges::all_of(mesh.Positions(), isSomewhere)) return 0;
    std::vector<Vector3> points = mesh.Positions();
    const auto known = std::ranges::find_if(points, isSomewhere);
    // A lost point is put on the first good one, so it does not widen the mesh's bounds. If no
    // point is good, all go to the origin.
    const Vector3 otherwise = known == points.end() ? Vector3(0) : *known;
    std::vector<bool> isLost(points.size());
    // The lost points keep their places in the list, since indices, normals and coordinates count
    // on them.
    for (std::size_t i = 0; i < points.size(); ++i) {
        isLost[i] = !isSomewhere(points[i]);
        if (isLost[i]) points[i] = otherwise;
    }
    mesh.SetPositions(std::move(points));
    const auto isUsed = [&](unsigned index) { return index >= isLost.size() || !isLost[index]; };
    for (SubMesh& part : faces) {
        // Lines and points keep their indices and meet the replaced points instead.
        if (part.topology != Topology::Triangles) continue;
        std::vector<unsigned> left;
        for (std::size_t i = 0; i < part.indices.size(); i += 3)
            if (std::all_of(&part.indices[i], &part.indices[i] + 3, isUsed))
                left.insert(left.end(), &part.indices[i], &part.indices[i] + 3);
        part.indices = std::move(left);
    }
    return static_cast<std::size_t>(std::ranges::count(isLost, true));
}

// Joints may mirror what they move, and nothing says which way the faces of a skinned mesh run then: programs differ.
// So its normals tell which side is outside. Without any, the faces are mirrored with their points.
void TurnOutwards(const std::vector<Matrix4>& moves, Mesh& mesh) {
    const std::vector<Vector3>&points = mesh.Positions(), &normals = mesh.Normals();
    const auto isMirrored = [&](const unsigned* face) {
        // The sum of the three matrices stands for their mean: dividing it by 3 would not change
        // the sign of the determinant.
        return !moves.empty() && glm::determinant(glm::mat3(moves[face[0]] + moves[face[1]] + moves[face[2]])) < 0;
    };
    // Above zero when the face looks the way its normals do. The cross product grows with the
    // area, so large faces count for more than small ones.
    const auto alongNormals = [&](const unsigned* face) {
        if (normals.empty()) return 0.0f;
        const Vector3 first = points[face[0]], across = glm::cross(points[face[1]] - first, points[face[2]] - first);
        return glm::dot(across, normals[face[0]] + normals[face[1]] + normals[face[2]]);
    };
    std::vector<SubMesh> parts = mesh.SubMeshes();
    const auto forEachFace = [&](const auto& work) {
        for (SubMesh& part : parts)
            for (std::size_t i = 0; part.topology == Topology::Triangles && i < part.indices.size(); i += 3)
                work(&part.indices[i]);
    };
    std::array<double, 2> outwards{};  // how far the plain faces, and the mirrored ones, look along their normals
    // All faces must be summed up before the first one is turned. Plain and mirrored faces are
    // judged as two groups, so a few odd normals do not turn single faces against their
    // neighbours.
    forEachFace([&](const unsigned* face) { outwards[isMirrored(face)] += alongNormals(face); });
    forEachFace([&](unsigned* face) {
        const bool wasMirrored = isMirrored(face);
        const double sum = outwards[wasMirrored];
        // With 12 for the plain faces and -5 for the mirrored ones, just the mirrored ones are
        // turned. A sum of 0, as without normals, turns the mirrored ones as well.
        if (sum == 0 ? wasMirrored : sum < 0) std::swap(face[1], face[2]);
    });
    mesh.SetSubMeshes(std::move(parts));
}

// Primitives with the same vertices, as many programs write them, share these.
std::shared_ptr<Mesh> ReadPart(const tinygltf::Model& file, std::span<const tinygltf::Primitive> primitives,
                               const GltfPose& pose, const std::function<void()>& reportQuarter, std::size_t& lost) {
    auto mesh = std::make_shared<Mesh>();
    // The first primitive speaks for all of them, so the caller must pass only primitives with the
    // same attributes, targets and picture place.
    const std::vector<Matrix4> moves = SkinMoves(file, primitives.front().attributes, pose);
    ReadVertices(file, primitives.front(), pose, moves, *mesh);
    reportQuarter();
    std::vector<SubMesh> faces;
    for (const tinygltf::Primitive& primitive : primitives)
        faces.push_back(ReadFaces(file, primitive, mesh->Positions().size()));
    lost += LeaveOutNowhere(*mesh, faces);
    mesh->SetSubMeshes(std::move(faces));
    // This must come before normals are calculated below: those would follow from the very faces
    // that are to be judged by them.
    if (pose.hasSkin) TurnOutwards(moves, *mesh);
    reportQuarter();
    if (mesh->Normals().empty()) mesh->RecalculateNormals();
    reportQuarter();
    if (mesh->Tangents().empty()) mesh->RecalculateTangents();
    reportQuarter();
    return mesh;
}

}  // namespace

std::shared_ptr<Mesh> ReadGltfMesh(const tinygltf::Model& file, const tinygltf::Mesh& source, const GltfPose& pose,
                                   const std::function<void(float)>& report, std::size_t* lost) {
    const std::vector<tinygltf::Primitive>& primitives = source.primitives;
    if (primitives.empty()) return std::make_shared<Mesh>(source.name);
    // The picture's place is compared, too, because it is worked into the coordinates. Materials
    // that differ otherwise can share vertices.
    const bool shareVertices = std::ranges::all_of(primitives, [&](const auto& primitive) {
        return primitive.attributes == primitives.front().attributes &&
               primitive.targets == primitives.front().targets &&
               PlaceOn(file, primitive) == PlaceOn(file, primitives.front());
    });

    const auto parts = static_cast<float>(shareVertices ? 1 : primitives.size());
    const auto reportQuarter = [&] {
        // Each part reports four times, so all shares add up to 1: three separate parts give
        // twelve reports of 1/12. They are steps, not a running total.
        if (report) report(0.25f / parts);
    };
    std::size_t lostHere = 0;
    std::shared_ptr<Mesh> mesh;
    if (shareVertices) {
        mesh = ReadPart(file, primitives, pose, reportQuarter, lostHere);
    } else {
        std::vector<Mesh::Part> read;
        for (const tinygltf::Primitive& primitive : primitives)
            read.push_back({ReadPart(file, {&primitive, 1}, pose, reportQuarter, lostHere)});
        mesh = Mesh::Combine(read, false);
    }
    const bool hasPicture = std::ranges::any_of(primitives, [&](const auto& part) { return HasPicture(file, part); });
    // New coordinates are laid out just where no primitive has a base colour picture, as they
    // would spread that picture over the surface.
    if (mesh->UV().empty() && !hasPicture) mesh = Unfolded(*mesh);
    // Named at the end, because combining and unfolding put another mesh in place of the one that
    // was read.
    mesh->SetName(source.name);
    if (lost) *lost = lostHere;
    return mesh;
}

}  // namespace engine
