/*
 * Mixes the colours and forms of covered shapes into the places of a sheet. The constructor looks
 * the shapes up by id, lays soft distance grids around them and finds the sheet's border once;
 * Dress then only reads these for each place. An empty list leaves its grid unset, and Dress
 * passes over that half of its work. The veil is held by reference and the shapes by pointer, so
 * both must outlive the Covering.
 */
#include "sculpt/Covering.h"

#include <array>
#include <cmath>
#include <map>

namespace sample {

std::vector<Covering::Covered> Covering::Named(const std::vector<std::string>& ids) {
    std::vector<Covered> covered;
    for (const std::string& id : ids) {
        const Shape* shape = ShapeList::Instance().Find(id);
        if (!shape) throw std::runtime_error("There is no shape " + id);
        covered.push_back({shape});
    }
    return covered;
}

Field Covering::SoftDistance(const std::vector<Covered>& covered, float farthest, const Box& around, float cell) {
    // Captured by value, because the grid asks this long after the call has returned. Starting
    // from `farthest` caps the result.
    const auto nearest = [covered, farthest](Vec p) {
        float least = farthest;
        for (const Covered& one : covered) least = std::min(least, one.DistanceTo(p));
        return least;
    };
    return Formula(nearest, around).Cached(cell, Grid::Smooth);
}

Vec Covering::ColourOf(const std::vector<Covered>& covered, Vec p, Vec normal) {
    const Covered* nearest = &covered.front();
    float least = 1e9f;
    // A single shape is taken without asking its distance. The list must not be empty.
    for (const Covered& one : covered)
        if (const float away = covered.size() > 1 ? one.DistanceTo(p) : 0; away < least) least = away, nearest = &one;
    const Shape& shape = *nearest->shape;
    const Vec there = nearest->There(p);
    return shape.Look()(there, there.x == p.x ? normal : Mirror(normal), *shape.Model().Node()).colour;
}

Covering::Covering(const Shape& sheet, const Mesh& mesh)
    : _veil(sheet.Veiled()), _feathers(sheet.Feathers()), _beneath(Named(sheet.Beneath())), _over(Named(sheet.Over())) {
    constexpr float Coarse = 0.7f, Far = 3;
    if (!_beneath.empty()) _depth = SoftDistance(_beneath, _veil.deepest, mesh.Bounds(), _veil.soft);
    if (_over.empty()) return;
    // Must come before FindBorder, which reads the slopes of _ground.
    _ground = SoftDistance(_over, Far, mesh.Bounds(), Coarse);
    FindBorder(mesh);
}

// The folds on both sides of its rim, which does not look away from what lies beneath.
void Covering::FindBorder(const Mesh& mesh) {
    constexpr float Fold = 0.7f, Away = 0.3f;  // cosines
    // Keyed by positions, not indices, so that a cut in the texture doesn't part two triangles.
    // The neighbour runs along the shared edge the other way round, hence the search for (b, a).
    std::map<std::array<float, 6>, Vec> open;  // the normal of the triangle on one side of an edge
    const auto edge = [](Vec a, Vec b) { return std::array{a.x, a.y, a.z, b.x, b.y, b.z}; };
    std::vector<Solid::Triangle> border;
    for (const Solid::Triangle& t : TrianglesOf(mesh)) {
        // The tiny z keeps the normal of a triangle without area finite.
        const Vec normal = glm::normalize(glm::cross(t[1] - t[0], t[2] - t[0]) + Vec(0, 0, 1e-12f));
        for (size_t k = 0; k < 3; ++k) {
            const Vec a = t[k], b = t[(k + 1) % 3], middle = 0.5f * (a + b);
            const auto other = open.find(edge(b, a));
            if (other == open.end()) {
                open[edge(a, b)] = normal;
                continue;
            }
            const Vec out = Slope(_ground, middle);
            // The side that looks away less decides. Scaling the limit by the slope's length
            // avoids a division, and where the slope is zero nothing counts as border.
            const float looks = std::min(glm::dot(normal, out), glm::dot(other->second, out));
            if (glm::dot(normal, other->second) < Fold && looks < Away * glm::length(out))
                border.push_back({a, b, middle});
        }
    }
    // Short ones are folds of the sheet itself.
    std::vector<std::vector<Solid::Triangle>> pieces = ConnectedIn(border);
    const auto longest = std::ranges::max_element(pieces, {}, &std::vector<Solid::Triangle>::size);
    border.clear();
    for (const auto& piece : pieces)
        if (piece.size() >= longest->size() / 4) border.insert(border.end(), piece.begin(), piece.end());
    if (!border.empty()) _border.emplace(std::move(border));
}

void Covering::Dress(Vec p, Vec normal, const FieldNode& sheet, Vec& colour, Vec& light) const {
    constexpr float Outwards = 0.5f;  // how far a place looks away from what lies beneath; its other side shows nothing
    if (_depth) {
        const float depth = _depth(p);
        const Vec slope = Slope(_depth, p);
        const float steep = glm::length(slope), out = steep > 1e-4f ? glm::dot(slope, normal) / steep : 0;
        // Full down to 0.6 of the deepest and gone at the deepest, which is also where the grid is
        // capped.
        const float seen = Smooth(0, Outwards, out) * Smooth(_veil.deepest, 0.6f * _veil.deepest, depth);
        constexpr float Steepest = 0.45f;  // what drops off beneath would be a smudge
        const Vec aside = _veil.relief * (slope - normal * glm::dot(slope, normal));
        // The shift never gets longer than Steepest: 0.45 becomes 0.32, and 4.5 becomes 0.448.
        light = glm::normalize(light + seen * aside / std::hypot(1.f, glm::length(aside) / Steepest));
        if (const float share = seen * _veil.tint; share > 0.01f)
            colour = glm::mix(colour, ColourOf(_beneath, p, normal), share);
    }
    if (!_border) return;
    const float toBorder = glm::distance(_border->NearestTo(p), p);
    if (toBorder > 2 * _feathers) return;
    const Grain grain = sheet.GrainAt(p);
    const float streak = Streaks(p, grain, 0.32f, 61) + 0.5f * Streaks(p, grain, 0.14f, 62);
    // Along a streak the colour reaches farther: with a streak of 0.5, a distance of 0.7 counts as
    // 0.5. The lower limit keeps the divisor positive.
    const float ragged = toBorder / std::max(1 + 0.8f * streak, 0.1f);
    const float lies = Smooth(1.2f, 0.6f, _ground(p));  // where it hangs free, nothing comes out below it
    if (const float share = lies * Smooth(_feathers, 0.15f * _feathers, ragged); share > 0)
        colour = glm::mix(colour, ColourOf(_over, p, normal), share);
}

}  // namespace sample
