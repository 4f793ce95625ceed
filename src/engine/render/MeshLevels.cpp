#include "engine/render/MeshLevels.h"

#include <meshoptimizer.h>

namespace engine {

namespace {

constexpr int FewestTriangles = 30;

// Where textures or sharp edges meet, several vertices share a place. The triangles are thinned out between the places;
// then each corner takes the vertex that suits its triangle.
class Places {
public:
    explicit Places(const Mesh& mesh) : _mesh(mesh) {
        const std::vector<Vector3>& vertices = mesh.Positions();
        _placeOf.resize(vertices.size());
        const std::size_t count = meshopt_generateVertexRemap(_placeOf.data(), nullptr, vertices.size(),
                                                              vertices.data(), vertices.size(), sizeof(Vector3));
        _vertices.resize(count);
        _positions.resize(count);
        for (unsigned i = 0; i < vertices.size(); ++i) {
            _vertices[_placeOf[i]].push_back(i);
            _positions[_placeOf[i]] = vertices[i];
        }
        _scale = meshopt_simplifyScale(&_positions[0].x, count, sizeof(Vector3));
    }

    // With this share of the triangles, unless the surface would stray by more than `error`, which becomes what it
    // does.
    std::vector<unsigned> Thinned(std::vector<unsigned> indices, float share, unsigned options, float& error) const {
        for (unsigned& index : indices) index = _placeOf[index];
        std::vector<unsigned> fewer(indices.size());
        const auto wanted = static_cast<std::size_t>(static_cast<float>(indices.size() / 3) * share) * 3;
        fewer.resize(meshopt_simplify(fewer.data(), indices.data(), indices.size(), &_positions[0].x, _positions.size(),
                                      sizeof(Vector3), wanted, error / _scale, options, &error));
        error *= _scale;
        for (std::size_t i = 0; i < fewer.size(); i += 3) ChooseVertices(&fewer[i]);
        return fewer;
    }

private:
    void ChooseVertices(unsigned* corners) const {
        const std::array<unsigned, 3> places{corners[0], corners[1], corners[2]};
        const Vector3 first = _positions[places[0]];
        const Vector3 face = Normalize(glm::cross(_positions[places[1]] - first, _positions[places[2]] - first));
        float least = Infinity;
        for (const unsigned start : _vertices[places[0]]) {
            const auto misfit = [&](unsigned vertex) {
                const float turn = _mesh.Normals().empty() ? 0 : 1 - glm::dot(_mesh.Normals()[vertex], face);
                return turn + (_mesh.UV().empty() ? 0 : glm::distance(_mesh.UV()[vertex], _mesh.UV()[start]));
            };
            const unsigned second = *std::ranges::min_element(_vertices[places[1]], {}, misfit);
            const unsigned third = *std::ranges::min_element(_vertices[places[2]], {}, misfit);
            const float sum = misfit(start) + misfit(second) + misfit(third);
            if (sum >= least) continue;
            least = sum;
            corners[0] = start, corners[1] = second, corners[2] = third;
        }
    }

    const Mesh& _mesh;
    std::vector<unsigned> _placeOf;                // each vertex
    std::vector<std::vector<unsigned>> _vertices;  // at each place
    std::vector<Vector3> _positions;
    float _scale;
};

// Volume by surface: half the radius of a long tube. A nerve that shrinks by more would sink into the muscle below it.
float Thickness(const Mesh& mesh) {
    const std::vector<unsigned> triangles = mesh.Triangles();
    const Vector3 middle = mesh.LocalBounds().center;
    float volume = 0, surface = 0;
    for (std::size_t i = 0; i < triangles.size(); i += 3) {
        const auto corner = [&](std::size_t at) { return mesh.Positions()[triangles[i + at]] - middle; };
        const Vector3 sized = glm::cross(corner(1) - corner(0), corner(2) - corner(0)) / 2.0f;
        volume += glm::dot(corner(0), sized) / 3;
        surface += glm::length(sized);
    }
    return surface > 0 ? std::abs(volume) / surface : 0;
}

std::size_t IndexCount(const std::vector<SubMesh>& parts) {
    std::size_t count = 0;
    for (const SubMesh& part : parts) count += part.indices.size();
    return count;
}

}  // namespace

std::vector<MeshLevel> MakeMeshLevels(const Mesh& mesh) {
    const bool isSolid =
        std::ranges::all_of(mesh.SubMeshes(), [](const SubMesh& part) { return part.topology == Topology::Triangles; });
    if (!isSolid || mesh.TriangleCount() < 2 * FewestTriangles) return {};
    const float mostError = Thickness(mesh);
    if (!(mostError > 0)) return {};
    const Places places(mesh);
    const unsigned options = mesh.SubMeshes().size() > 1 ? meshopt_SimplifyLockBorder : 0;  // parts stay joined
    std::vector<MeshLevel> levels;
    std::size_t count = IndexCount(mesh.SubMeshes());
    for (float share = 0.5f; static_cast<float>(mesh.TriangleCount()) * share >= FewestTriangles; share /= 2) {
        MeshLevel level;
        for (const SubMesh& part : mesh.SubMeshes()) {
            float error = mostError;
            level.subMeshes.push_back({places.Thinned(part.indices, share, options, error)});
            level.error = std::max(level.error, error);
        }
        const std::size_t left = IndexCount(level.subMeshes);
        if (left > count / 4 * 3) break;  // not worth a level
        count = left;
        levels.push_back(std::move(level));
    }
    return levels;
}

}  // namespace engine
