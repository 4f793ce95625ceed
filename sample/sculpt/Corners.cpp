#include "sculpt/Corners.h"

#include <cmath>
#include <map>
#include <tuple>

#include "sculpt/Parallel.h"

namespace sample {
namespace {

constexpr float Inside = 0.35f;    // how far from the corner to the middle of its triangle it looks
constexpr float Plausible = 0.5f;  // a direction that agrees less with the triangle belongs to something else
constexpr float Slanting = 0.4f;   // nor may the shared direction agree less
constexpr float Round = 0.77f;     // directions that agree so well are of one round surface

struct Corner {
    size_t at;  // in the mesh's indices
    Vec normal, face, alongU;
    float angle;
};

// Corners with one direction.
struct Bundle {
    std::vector<Corner> corners;
    Vec sum{0};
    Vec Normal() const { return glm::normalize(sum); }
    void Add(const Bundle& other) {
        corners.insert(corners.end(), other.corners.begin(), other.corners.end());
        sum += other.sum;
    }
};

Vec Normalized(Vec v) { return v / std::max(glm::length(v), 1e-12f); }

// Where u grows on the plane of the triangle.
Vec GrowthOfU(const Mesh& mesh, size_t first, Vec face) {
    const uint32_t* v = &mesh.indices[first];
    const Vec e1 = mesh.positions[v[1]] - mesh.positions[v[0]], e2 = mesh.positions[v[2]] - mesh.positions[v[0]];
    return Normalized(glm::cross(e2, face) * (mesh.uvs[v[1]].x - mesh.uvs[v[0]].x) +
                      glm::cross(face, e1) * (mesh.uvs[v[2]].x - mesh.uvs[v[0]].x));
}

std::array<Corner, 3> CornersOf(const Mesh& mesh, size_t first, const Surface& surface) {
    Vec p[3];
    for (size_t k = 0; k < 3; ++k) p[k] = mesh.positions[mesh.indices[first + k]];
    const Vec face = Normalized(glm::cross(p[1] - p[0], p[2] - p[0])), middle = (p[0] + p[1] + p[2]) / 3.f;
    const Vec alongU = GrowthOfU(mesh, first, face);
    std::array<Corner, 3> corners;
    for (size_t k = 0; k < 3; ++k) {
        const Vec seen = surface.NormalAt(surface.Projected(glm::mix(p[k], middle, Inside)));
        const Vec a = Normalized(p[(k + 1) % 3] - p[k]), b = Normalized(p[(k + 2) % 3] - p[k]);
        corners[k] = {first + k, glm::dot(seen, face) > Plausible ? seen : face, face, alongU,
                      std::acos(std::clamp(glm::dot(a, b), -1.f, 1.f)) + 1e-4f};
    }
    return corners;
}

// Whether no triangle of the two would be lit as if it looked elsewhere.
bool SuitAll(const Bundle& one, const Bundle& other) {
    const Vec normal = glm::normalize(one.sum + other.sum);
    const auto suits = [&](const Corner& corner) { return glm::dot(normal, corner.face) > Slanting; };
    return std::ranges::all_of(one.corners, suits) && std::ranges::all_of(other.corners, suits);
}

// Joins what looks the same way, the most alike first.
std::vector<Bundle> Bundled(const std::vector<Corner>& corners, float round) {
    std::vector<Bundle> bundles;
    for (const Corner& corner : corners) bundles.push_back({{corner}, corner.normal * corner.angle});
    while (true) {
        float best = round;
        size_t one = 0, other = 0;
        for (size_t i = 0; i < bundles.size(); ++i)
            for (size_t j = i + 1; j < bundles.size(); ++j)
                if (const float alike = glm::dot(bundles[i].Normal(), bundles[j].Normal());
                    alike > best && SuitAll(bundles[i], bundles[j]))
                    best = alike, one = i, other = j;
        if (one == other) return bundles;
        bundles[one].Add(bundles[other]);
        bundles.erase(bundles.begin() + long(other));
    }
}

}  // namespace

void DirectCorners(Mesh& mesh, const Surface& surface, Looks looks) {
    // Where the texture is cut, several vertices stand at one place.
    const auto before = [](Vec a, Vec b) { return std::tie(a.x, a.y, a.z) < std::tie(b.x, b.y, b.z); };
    std::map<Vec, std::vector<Corner>, decltype(before)> places(before);
    std::vector<decltype(CornersOf(mesh, 0, surface))> all(mesh.Triangles());
    ForEach(all.size(), 3000, [&](size_t t) { all[t] = CornersOf(mesh, 3 * t, surface); });
    for (const auto& three : all)
        for (const Corner& corner : three) places[mesh.positions[mesh.indices[corner.at]]].push_back(corner);

    Mesh out;
    out.indices.resize(mesh.indices.size());
    for (const auto& [place, corners] : places)
        for (const Bundle& bundle : Bundled(corners, looks == Looks::Round ? 0 : Round)) {
            std::map<uint32_t, uint32_t> vertices;  // one for each side of a cut
            const Vec normal = bundle.Normal();
            for (const Corner& corner : bundle.corners) {
                const uint32_t old = mesh.indices[corner.at];
                const auto [vertex, isNew] = vertices.emplace(old, uint32_t(out.positions.size()));
                if (isNew) {
                    out.positions.push_back(place), out.normals.push_back(normal), out.uvs.push_back(mesh.uvs[old]);
                    out.tangents.push_back({0, 0, 0, 1});
                }
                out.tangents[vertex->second] += glm::vec4(corner.alongU * corner.angle, 0);
                out.indices[corner.at] = vertex->second;
            }
        }
    for (size_t i = 0; i < out.positions.size(); ++i) {
        const Vec n = out.normals[i], along = Vec(out.tangents[i]), flat = along - n * glm::dot(n, along);
        const Vec any = glm::cross(n, std::abs(n.y) < 0.9f ? Vec(0, 1, 0) : Vec(1, 0, 0));
        out.tangents[i] = {glm::normalize(glm::length(flat) > 1e-4f ? flat : any), 1.f};
    }
    mesh = std::move(out);
}

}  // namespace sample
