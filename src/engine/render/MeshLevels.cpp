/*
 * Thins a triangle mesh into ever coarser index lists that all refer to the mesh's own vertices.
 * MakeMeshLevels turns down unsuitable meshes, takes the allowed error from the mesh's thickness,
 * and asks Thinning for one level after another until the aim gets too low or a step gains too
 * little. Thinning keeps each sub-mesh as corners that name places; these and the error so far
 * carry over from level to level, so the order matters. Places joins vertices of equal position,
 * lets meshoptimizer thin out the triangles between them, and turns places back into vertices.
 */
#include "engine/render/MeshLevels.h"

#include <numeric>
#include <span>

#include <meshoptimizer.h>

#include "engine/base/AllCores.h"

namespace engine {

namespace {

constexpr int FewestTriangles = 30;

using Corners = std::vector<unsigned>;

// Where textures or sharp edges meet, several vertices share a place. The triangles are thinned out between the places;
// then each corner takes the vertex that suits its triangle.
class Places {
public:
    // Vertices share a place only if their positions are equal bit for bit. ListVertices comes
    // last, since it needs the place of each vertex and the number of places. The mesh is held by
    // reference and has to outlive this object.
    explicit Places(const Mesh& mesh) : _mesh(mesh), _bounds(mesh.LocalBounds()) {
        const std::vector<Vector3>& vertices = mesh.Positions();
        _placeOf.resize(vertices.size());
        const std::size_t count = meshopt_generateVertexRemap(_placeOf.data(), nullptr, vertices.size(),
                                                              vertices.data(), vertices.size(), sizeof(Vector3));
        _positions.resize(count);
        for (std::size_t i = 0; i < vertices.size(); ++i) _positions[_placeOf[i]] = vertices[i];
        ListVertices();
    }

    Corners PlacesOf(Corners vertices) const {
        for (unsigned& vertex : vertices) vertex = _placeOf[vertex];
        return vertices;
    }

    // With as many corners, unless the surface would stray by more than `error`, which becomes what it does.
    Corners Thinned(const Corners& places, std::size_t wanted, unsigned options, float& error) const {
        if (places.empty()) return error = 0, places;
        // Each position that is handed over takes time, whether a triangle has it or not.
        Corners used = places;
        std::ranges::sort(used);
        used.erase(std::ranges::unique(used).begin(), used.end());
        std::vector<Vector3> positions;
        for (const unsigned place : used) positions.push_back(_positions[place]);
        // The simplifier may write as many corners as it is given, so the buffer starts at full
        // size and is cut to the returned count.
        Corners corners, fewer(places.size());
        for (const unsigned place : places)
            corners.push_back(static_cast<unsigned>(std::ranges::lower_bound(used, place) - used.begin()));

        // meshoptimizer takes and returns errors relative to the extent of the positions: with a
        // scale of 2, a limit of 0.1 goes in as 0.05, and the result is multiplied by 2 again.
        // Where all positions coincide the scale is 0, and the corners come back unchanged.
        const float scale = meshopt_simplifyScale(&positions[0].x, positions.size(), sizeof(Vector3));
        if (!(scale > 0)) return error = 0, places;
        fewer.resize(meshopt_simplify(fewer.data(), corners.data(), corners.size(), &positions[0].x, positions.size(),
                                      sizeof(Vector3), wanted, error / scale, options, &error));
        error *= scale;
        for (unsigned& corner : fewer) corner = used[corner];
        return fewer;
    }

    // Large surfaces in slices across an axis, so that all cores have some.
    std::vector<Corners> Cut(Corners places, int axis) const {
        constexpr std::size_t CornersOfSlice = 90'000;
        // 210,000 corners give 210,000 / 90,000 + 1 = 3 slices.
        const std::size_t count = places.size() / CornersOfSlice + 1;
        if (count == 1) return {std::move(places)};
        const float low = _bounds.Min()[axis], high = _bounds.Max()[axis];
        std::vector<Corners> slices(count);
        for (std::size_t i = 0; i < places.size(); i += 3) {
            // The first corner alone decides, so no triangle is split or listed twice. With 3
            // slices, a corner at the upper bound gives 3 and is held to slice 2. Without extent
            // along the axis, 0 / 0 is not a number, fails the test for > 0 and lands in slice 0.
            const float at = (_positions[places[i]][axis] - low) / (high - low) * static_cast<float>(count);
            const auto first = places.begin() + static_cast<std::ptrdiff_t>(i);
            Corners& slice = slices[at > 0 ? std::min(static_cast<std::size_t>(at), count - 1) : 0];
            slice.insert(slice.end(), first, first + 3);
        }
        return slices;
    }

    Corners VerticesAt(Corners places) const {
        for (std::size_t i = 0; i < places.size(); i += 3) ChooseVertices(&places[i]);
        return places;
    }

private:
    // Thousands may share a place, as in the tip of a fan. A few of them, spread over all, then stand for the rest.
    void ListVertices() {
        constexpr std::size_t Most = 16;
        std::vector<std::size_t> counts(_positions.size()), met(_positions.size());
        for (const unsigned place : _placeOf) ++counts[place];
        _first.resize(_positions.size() + 1);
        for (std::size_t i = 0; i < counts.size(); ++i) _first[i + 1] = _first[i] + std::min(counts[i], Most);
        _vertices.resize(_first.back());
        for (unsigned i = 0; i < _placeOf.size(); ++i) {
            const std::size_t place = _placeOf[i], most = std::min(counts[place], Most);
            // Of 100 vertices at one place, the first goes to slot 0 * 16 / 100 = 0 and the last
            // to 99 * 16 / 100 = 15; later ones overwrite earlier ones in the same slot. Up to 16
            // vertices get a slot each.
            _vertices[_first[place] + met[place]++ * most / counts[place]] = i;
        }
    }

    std::span<const unsigned> VerticesAt(unsigned place) const {
        return std::span(_vertices).subspan(_first[place], _first[place + 1] - _first[place]);
    }

    // Tries each vertex listed for the first corner and picks the other two to go with it: normals
    // close to the direction of the face, texture coordinates close to those of the first. This
    // keeps a triangle from reaching across a seam in the texture. The candidates and the face are
    // worked out before the loop, because it overwrites the places in `corners` with vertices.
    void ChooseVertices(unsigned* corners) const {
        const std::array starts{VerticesAt(corners[0]), VerticesAt(corners[1]), VerticesAt(corners[2])};
        const Vector3 first = _positions[corners[0]];
        const Vector3 face = Normalize(glm::cross(_positions[corners[1]] - first, _positions[corners[2]] - first));
        float least = Infinity;
        for (const unsigned start : starts[0]) {
            const auto misfit = [&](unsigned vertex) {
                const float turn = _mesh.Normals().empty() ? 0 : 1 - glm::dot(_mesh.Normals()[vertex], face);
                return turn + (_mesh.UV().empty() ? 0 : glm::distance(_mesh.UV()[vertex], _mesh.UV()[start]));
            };
            const unsigned second = *std::ranges::min_element(starts[1], {}, misfit);
            const unsigned third = *std::ranges::min_element(starts[2], {}, misfit);
            const float sum = misfit(start) + misfit(second) + misfit(third);
            if (sum >= least) continue;
            least = sum;
            corners[0] = start, corners[1] = second, corners[2] = third;
        }
    }

    const Mesh& _mesh;
    const Bounds& _bounds;
    std::vector<unsigned> _placeOf;  // each vertex
    std::vector<std::size_t> _first;
    std::vector<unsigned> _vertices;  // place by place, from its first one on
    std::vector<Vector3> _positions;
};

// Volume by surface: half the radius of a long tube. A nerve that shrinks by more would sink into the muscle below it.
float Thickness(const Mesh& mesh) {
    const std::vector<unsigned> triangles = mesh.Triangles();
    const Vector3 middle = mesh.LocalBounds().center;
    float volume = 0, surface = 0;
    for (std::size_t i = 0; i < triangles.size(); i += 3) {
        const auto corner = [&](std::size_t at) { return mesh.Positions()[triangles[i + at]] - middle; };
        const Vector3 sized = glm::cross(corner(1) - corner(0), corner(2) - corner(0)) / 2.0f;
        // Signed volume of the tetrahedron between triangle and middle. The sign depends on the
        // winding, hence the absolute value at the end. A flat sheet across an axis has its middle
        // in its own plane and gives 0; a closed cube of side 1 gives 1 / 6.
        volume += glm::dot(corner(0), sized) / 3;
        surface += glm::length(sized);
    }
    return surface > 0 ? std::abs(volume) / surface : 0;
}

std::size_t CountIn(const std::vector<Corners>& parts) {
    std::size_t count = 0;
    for (const Corners& part : parts) count += part.size();
    return count;
}

void Append(Corners& all, const Corners& more) { all.insert(all.end(), more.begin(), more.end()); }

// Makes one level after the other, each from the one before.
class Thinning {
public:
    Thinning(const Mesh& mesh, float mostError, const std::function<void(float)>& report)
        : _mesh(mesh), _places(mesh), _mostError(mostError), _report(report) {
        for (const SubMesh& part : mesh.SubMeshes()) _parts.push_back(_places.PlacesOf(part.indices));
        _errors.resize(_parts.size());
        _allCorners = static_cast<float>(CountIn(_parts));
    }

    // Without triangles when it would have hardly fewer than the last one.
    MeshLevel Next() {
        const std::size_t count = CountIn(_parts);
        ++_number;
        MeshLevel level;
        for (std::size_t i = 0; i < _parts.size(); ++i) {
            level.subMeshes.push_back({ThinPart(i)});
            level.error = std::max(level.error, _errors[i]);
        }
        // From 1200 corners, a level with more than 900 is given up. The parts have been replaced
        // by then, so nothing useful follows an empty level.
        return CountIn(_parts) > count / 4 * 3 ? MeshLevel() : level;
    }

private:
    Corners ThinPart(std::size_t index) {
        const std::size_t all = _mesh.SubMeshes()[index].indices.size(), count = _parts[index].size();
        // The aim is the original count halved once per level, whatever earlier levels reached. If
        // 1200 corners only came down to 720, the second level wants 300 of these, a share of
        // about 0.42. An empty part divides by 1 instead of 0.
        const float share = static_cast<float>(all >> _number) / static_cast<float>(std::max<std::size_t>(count, 1));
        // The axis changes with each level, so the seams between slices, whose borders are locked,
        // lie elsewhere next time and can be thinned out then.
        std::vector<Corners> slices = _places.Cut(std::move(_parts[index]), _number % 3), vertices(slices.size());
        // Only what earlier levels have left of the allowed error may be spent, as each level
        // strays from the one before it.
        std::vector<float> errors(slices.size(), _mostError - _errors[index]);
        // Parts and slices stay joined.
        const unsigned options = _parts.size() > 1 || slices.size() > 1 ? meshopt_SimplifyLockBorder : 0;
        OnAllCores(slices.size(), [&](std::size_t i) {
            const auto done = static_cast<float>(slices[i].size());
            const auto wanted = static_cast<std::size_t>(done / 3 * std::min(share, 1.0f)) * 3;
            slices[i] = _places.Thinned(slices[i], wanted, options, errors[i]);
            vertices[i] = _places.VerticesAt(slices[i]);
            // If each level halves the corners, all levels together handle less than twice the
            // first count, so half of each share adds up to less than 1.
            if (_report) _report(done / 2 / _allCorners);
        });
        // The slices start from the same surface, so the worst of them counts, not their sum.
        _errors[index] += std::ranges::max(errors);
        _parts[index].clear();
        for (const Corners& slice : slices) Append(_parts[index], slice);
        for (std::size_t i = 1; i < vertices.size(); ++i) Append(vertices[0], vertices[i]);
        return std::move(vertices[0]);
    }

    const Mesh& _mesh;
    Places _places;
    float _mostError;
    const std::function<void(float)>& _report;
    std::vector<Corners> _parts;  // the places of their triangles' corners
    std::vector<float> _errors;   // what each part strays by now
    float _allCorners;
    int _number = 0;
};

}  // namespace

std::vector<MeshLevel> MakeMeshLevels(const Mesh& mesh, const std::function<void(float)>& report) {
    const bool isSolid =
        std::ranges::all_of(mesh.SubMeshes(), [](const SubMesh& part) { return part.topology == Topology::Triangles; });
    if (!isSolid || mesh.TriangleCount() < 2 * FewestTriangles) return {};
    const float mostError = Thickness(mesh);
    if (!(mostError > 0)) return {};
    Thinning thinning(mesh, mostError, report);
    std::vector<MeshLevel> levels;
    // Counts the aim, not what a level really has: 1000 triangles allow for 500, 250, 125, 62 and
    // 31, five levels at most.
    for (int triangles = mesh.TriangleCount() / 2; triangles >= FewestTriangles; triangles /= 2) {
        MeshLevel level = thinning.Next();
        if (level.subMeshes.empty()) break;
        levels.push_back(std::move(level));
    }
    return levels;
}

}  // namespace engine
