/*
 * Merges the two ends of an edge into one corner, cheapest first, until the triangles inside and
 * outside the fine area are down to their budgets. The cost joins the distance from the planes of
 * the original triangles with how far the surface's directions would bend. Candidates wait in a
 * queue and are not removed when they go out of date; Run recognises them by their age and judges
 * the rest again before it acts. It can stop above the budget when no permitted merge is left.
 */
#include "sculpt/Reduce.h"

#include <algorithm>
#include <cmath>
#include <optional>
#include <queue>

namespace sample {
namespace {

// How far a place lies from many planes: the sum of the squares, weighted by the areas.
struct Planes {
    glm::dmat3 square{0};
    glm::dvec3 linear{0};
    double constant = 0, area = 0;

    // Collects the terms of weight * (n·p + d)², so that At needs no list of planes. The plane z =
    // 1 with weight 2 adds 2 to the zz term, -2 to `linear.z` and 2 to `constant`; at z = 3 that
    // gives 18 - 12 + 2 = 8, twice the square of the distance 2.
    void Add(Vec normal, Vec through, double weight) {
        const glm::dvec3 n(normal);
        const double d = -glm::dot(n, glm::dvec3(through));
        square += glm::outerProduct(n, n) * weight, linear += n * (d * weight);
        constant += d * d * weight, area += weight;
    }
    void Add(const Planes& other) {
        square += other.square, linear += other.linear, constant += other.constant, area += other.area;
    }
    // Rounding can push the sum slightly below zero, hence the limit.
    double At(Vec p) const {
        const glm::dvec3 q(p);
        return std::max(glm::dot(q, square * q) + 2 * glm::dot(linear, q) + constant, 0.0);
    }
    // The place nearest to them all; where they leave it open, near `middle`.
    Vec Nearest(Vec middle) const {
        // A weak pull to `middle` keeps the matrix invertible where the planes are parallel or
        // share a line. It needs an `area` above zero, which AddFace sees to.
        const double pull = 1e-3 * area;
        return Vec(glm::inverse(square + glm::dmat3(pull)) * (glm::dvec3(middle) * pull - linear));
    }
};

// A triangle, and the directions of the surface that it stands for: their sum, weighted by the areas.
struct Face {
    uint32_t corners[3];
    // Starts as the triangle's area vector and takes in shares of vanished neighbours. Where these
    // pointed different ways, its length falls short of `area`.
    Vec directions;
    float area;
    Vec normal{0};  // its own, as it lies now
    bool isGone = false;

    bool Has(uint32_t corner) const { return corners[0] == corner || corners[1] == corner || corners[2] == corner; }
    uint32_t Third(uint32_t a, uint32_t b) const {
        for (uint32_t c : corners)
            if (c != a && c != b) return c;
        return a;
    }
};

struct Collapse {
    double cost;
    uint32_t a, b, age;  // `age` tells whether one of the two has moved since
    Vec to;
    // Reversed, as std::priority_queue puts the largest on top and the cheapest is wanted there.
    bool operator<(const Collapse& other) const { return cost > other.cost; }
};

class Reducer {
public:
    Reducer(const Mesh& mesh, size_t triangles, const FineArea& fine)
        : _mesh(mesh),
          _places(mesh.positions),
          _planes(mesh.positions.size()),
          _around(mesh.positions.size()),
          _ages(mesh.positions.size(), 0),
          _stamps(mesh.positions.size(), 0),
          _isFine(mesh.positions.size(), 0) {
        // `_bending` is an area, that is a squared distance, and so can be added to the squared
        // distances in Judged.
        _typical = 2 * mesh.Area() / float(triangles), _bending = 0.05 * _typical;
        for (size_t i = 0; i < mesh.indices.size(); i += 3) AddFace(&mesh.indices[i]);
        for (size_t v = 0; v < _places.size(); ++v) {
            // A field is below zero inside.
            _isFine[v] = fine.area && fine.area(_places[v]) < 0;
            _count[_isFine[v]] += _around[v].size();
        }
        // Each triangle is counted at its three corners.
        _wanted[1] = size_t(float(3 * triangles) * fine.share), _wanted[0] = 3 * triangles - _wanted[1];
    }

    Mesh Run() {
        for (uint32_t v = 0; v < _places.size(); ++v)
            for (uint32_t other : NeighboursOf(v))
                if (v < other) Push(Judged(v, other));
        while (!_waiting.empty() && (_count[0] > _wanted[0] || _count[1] > _wanted[1])) {
            const Collapse next = _waiting.top();
            _waiting.pop();
            // Ages only grow, so the sum matches only if neither end took part in a merge since
            // this was pushed.
            if (next.age != _ages[next.a] + _ages[next.b]) continue;
            const size_t kind = KindOf(next.a, next.b);
            // Can be dropped for good: the counts never rise, and a merge that changes the kind of
            // a corner pushes its edges anew.
            if (_count[kind] <= _wanted[kind]) continue;
            // What lies around may have changed.
            const std::optional<Collapse> now = Judged(next.a, next.b);
            // When the cost has risen by more than 2 percent, it goes back into the queue, since
            // another may be cheaper by now.
            if (now && now->cost > next.cost + 0.02 * std::abs(next.cost) + 1e-12)
                Push(now);
            else if (now)
                Do(*now), _count[kind] -= 6;
        }
        return Result();
    }

private:
    // Whose triangles become fewer when the two become one: those of the fine area (1) or the others (0).
    size_t KindOf(uint32_t a, uint32_t b) const { return _isFine[a] && _isFine[b]; }

    void AddFace(const uint32_t* corners) {
        const Vec a = _places[corners[0]], b = _places[corners[1]], c = _places[corners[2]];
        const Vec across = glm::cross(b - a, c - a) * 0.5f;
        const float area = glm::length(across);
        const Vec normal = area > 1e-12f ? across / area : Vec(0);
        for (int k = 0; k < 3; ++k) {
            // The tiny extra weight keeps `area` above zero even at corners whose triangles have
            // no size; Judged divides by it.
            _planes[corners[k]].Add(normal, a, area / 3 + 1e-9);
            _around[corners[k]].push_back(uint32_t(_faces.size()));
        }
        _faces.push_back({{corners[0], corners[1], corners[2]}, across, area});
        _faces.back().normal = NormalOf(_faces.back());
    }

    std::vector<uint32_t> NeighboursOf(uint32_t v) const {
        std::vector<uint32_t> out;
        for (uint32_t f : _around[v])
            for (uint32_t c : _faces[f].corners)
                if (c != v) out.push_back(c);
        // Neighbouring triangles name the same corner, so duplicates have to go.
        std::sort(out.begin(), out.end());
        out.erase(std::unique(out.begin(), out.end()), out.end());
        return out;
    }

    // The two triangles that vanish with the edge; none when the surface would not stay one surface.
    std::optional<std::array<uint32_t, 2>> Between(uint32_t a, uint32_t b) {
        std::array<uint32_t, 2> shared{};
        size_t count = 0;
        // Fresh marks for each question spare clearing `_stamps`. The second mark keeps a shared
        // neighbour from being counted twice.
        const uint32_t isOfA = ++_stamp, isOfBoth = ++_stamp;
        for (uint32_t f : _around[a]) {
            for (uint32_t c : _faces[f].corners) _stamps[c] = isOfA;
            if (!_faces[f].Has(b)) continue;
            if (count == 2) return {};
            shared[count++] = f;
        }
        // An edge at a border has one triangle and is refused here, which is why holes keep their
        // rim.
        if (count != 2) return {};
        size_t common = 0;
        for (uint32_t f : _around[b])
            for (uint32_t c : _faces[f].corners)
                if (c != a && c != b && _stamps[c] == isOfA) _stamps[c] = isOfBoth, ++common;
        // The two ends may share only the third corners of the two triangles. One more shared
        // neighbour means a ring of three edges, as round a thin neck, which the merge would pinch
        // shut.
        return common == 2 ? std::optional(shared) : std::nullopt;
    }

    // How much the triangle disagrees with what it stands for.
    static float Bend(Vec normal, Vec directions, float area) {
        // Zero when the directions agree with the normal. For an area of 2 whose directions lie 60
        // degrees off, it is 2 - 1 = 1.
        return std::max(area - glm::dot(normal, directions), 0.f);
    }

    void Push(const std::optional<Collapse>& collapse) {
        if (collapse) _waiting.push(*collapse);
    }

    // None where the two cannot become one.
    std::optional<Collapse> Judged(uint32_t a, uint32_t b) {
        const auto shared = Between(a, b);
        if (!shared) return {};
        Planes planes = _planes[a];
        planes.Add(_planes[b]);
        const Vec to = planes.Nearest((_places[a] + _places[b]) * 0.5f);
        double bend = 0;
        // The vanishing triangles' own bend comes off, as their directions pass to their
        // neighbours, where they are counted again.
        for (uint32_t f : *shared) bend -= Bend(_faces[f].normal, _faces[f].directions, _faces[f].area);
        for (uint32_t v : {a, b})
            for (uint32_t f : _around[v]) {
                if (f == (*shared)[0] || f == (*shared)[1]) continue;
                const auto change = BendWhenMoved(_faces[f], v, to, *shared, a, b);
                if (!change) return {};
                bend += *change;
            }
        // The mean square distance for each end by itself, and the worse of the two, so that a
        // large flat side can't hide the harm to a small one.
        const double away = std::max(_planes[a].At(to) / _planes[a].area, _planes[b].At(to) / _planes[b].area);
        const double cost = away + _bending * std::max(bend, 0.0) / (planes.area + _typical);
        return Collapse{cost, a, b, _ages[a] + _ages[b], to};
    }

    // None when it would turn over or become a splinter.
    std::optional<float> BendWhenMoved(const Face& face, uint32_t corner, Vec to, const std::array<uint32_t, 2>& shared,
                                       uint32_t a, uint32_t b) const {
        constexpr float Turned = 0.2f, Thinnest = 0.04f;
        Vec p[3];
        for (int k = 0; k < 3; ++k) p[k] = face.corners[k] == corner ? to : _places[face.corners[k]];
        const Vec across = glm::cross(p[1] - p[0], p[2] - p[0]), before = face.normal;
        const float size = glm::length(across);
        const float edges = glm::dot(p[1] - p[0], p[1] - p[0]) + glm::dot(p[2] - p[1], p[2] - p[1]) +
                            glm::dot(p[0] - p[2], p[0] - p[2]);
        // Refuses a turn of more than about 78 degrees. The second test compares the size with the
        // edges: about 1 for an equilateral triangle, near 0 for a splinter. It also stops a
        // triangle without size before the division by `size` below.
        if (glm::dot(across, before) < Turned * size || 3.46f * size < Thinnest * edges) return {};
        Vec directions = face.directions;
        float area = face.area;
        // Must share out the directions just as Do does, or the cost would not fit the result.
        for (uint32_t f : shared)
            if (face.Has(_faces[f].Third(a, b)))
                directions += _faces[f].directions * 0.5f, area += _faces[f].area * 0.5f;
        return Bend(across / size, directions, area) - Bend(before, face.directions, face.area);
    }

    Vec NormalOf(const Face& face) const {
        const Vec a = _places[face.corners[0]];
        const Vec across = glm::cross(_places[face.corners[1]] - a, _places[face.corners[2]] - a);
        return across / std::max(glm::length(across), 1e-12f);
    }

    void Do(const Collapse& collapse) {
        const uint32_t a = collapse.a, b = collapse.b;
        // Run calls Judged on the same pair just before, so there is a value here.
        const std::array<uint32_t, 2> shared = *Between(a, b);
        for (uint32_t f : shared) {
            const uint32_t third = _faces[f].Third(a, b);
            for (uint32_t v : {a, b})
                for (uint32_t other : _around[v])
                    if (other != f && _faces[other].Has(third)) {
                        // Half goes to the triangle across each of the two other edges, so the
                        // directions live on after the triangle is gone.
                        _faces[other].directions += _faces[f].directions * 0.5f;
                        _faces[other].area += _faces[f].area * 0.5f;
                    }
            // Only marked, not erased, since `_around` refers to triangles by their index.
            _faces[f].isGone = true;
            for (uint32_t c : _faces[f].corners) std::erase(_around[c], f);
        }
        for (uint32_t f : _around[b]) {
            for (uint32_t& c : _faces[f].corners)
                if (c == b) c = a;
            _around[a].push_back(f);
        }
        _around[b].clear();
        // The merged corner remembers the planes of both, so errors are measured from the original
        // surface and don't creep.
        _planes[a].Add(_planes[b]);
        _places[a] = collapse.to;
        _isFine[a] |= _isFine[b];
        // Only now, with the corners renamed and the place moved, are the normals right; the
        // judging below reads them.
        for (uint32_t f : _around[a]) _faces[f].normal = NormalOf(_faces[f]);
        // Makes the waiting entries of both ends stale. The next line pushes new ones for `a`,
        // while `b` has no triangles left.
        ++_ages[a], ++_ages[b];
        for (uint32_t n : NeighboursOf(a)) Push(Judged(a, n));
    }

    Mesh Result() const {
        Mesh out;
        // Corners get their new number when a remaining triangle first uses them, so merged ones
        // drop out.
        std::vector<uint32_t> place(_places.size(), ~0u);
        for (const Face& face : _faces) {
            if (face.isGone) continue;
            for (uint32_t c : face.corners) {
                if (place[c] == ~0u) {
                    place[c] = uint32_t(out.positions.size());
                    out.positions.push_back(_places[c]), out.normals.push_back(_mesh.normals[c]);
                }
                out.indices.push_back(place[c]);
            }
        }
        return out;
    }

    // Only referred to, so it must outlive the Reducer; Result reads its normals.
    const Mesh& _mesh;
    std::vector<Vec> _places;
    std::vector<Planes> _planes;
    std::vector<std::vector<uint32_t>> _around;  // the triangles at each corner
    std::vector<uint32_t> _ages;
    std::vector<uint32_t> _stamps;  // marks of the latest question
    uint32_t _stamp = 0;
    std::vector<uint8_t> _isFine;
    std::vector<Face> _faces;
    std::priority_queue<Collapse> _waiting;
    double _typical;                 // the area of two triangles that stay
    double _bending;                 // the square of a distance that weighs as much as a turn
    size_t _count[2]{}, _wanted[2];  // corners of triangles outside and inside the fine area
};

}  // namespace

Mesh Reduced(const Mesh& mesh, size_t triangles, const FineArea& fine) {
    return mesh.Triangles() <= triangles ? mesh : Reducer(mesh, triangles, fine).Run();
}

}  // namespace sample
