/*
 * Answers questions of distance, inside, crossings, area and volume about a set of triangles.
 * Building a solid sorts its triangles into a tree of boxes and then spreads points over them;
 * nothing changes afterwards. Nearest places and lines are found by walking that tree and passing
 * over boxes that cannot matter. Crossings and the inside test share one walk along a line, and
 * the signed distance joins the nearest place with the inside test.
 */
#include "sculpt/Solid.h"

#include "sculpt/Groups.h"
#include "sculpt/Ways.h"

namespace sample {
namespace {

// Lays a triangular grid over the triangle, corners and edges included. With a longest side of
// 1.2, parts is 2 + 1 = 3, so neighbours lie at most 0.4 apart and 4 + 3 + 2 + 1 = 10 points are
// added.
void AddPoints(std::vector<Vec>& points, const Solid::Triangle& t) {
    constexpr float Apart = 0.5f;
    const float longest = std::max({glm::distance(t[0], t[1]), glm::distance(t[1], t[2]), glm::distance(t[2], t[0])});
    const int parts = int(longest / Apart) + 1;
    for (int i = 0; i <= parts; ++i)
        for (int k = 0; i + k <= parts; ++k)
            points.push_back(t[0] + ((t[1] - t[0]) * float(i) + (t[2] - t[0]) * float(k)) / float(parts));
}

}  // namespace

float DistanceTo(const Box& box, Vec p) { return glm::length(glm::max(glm::max(box.low - p, p - box.high), 0.f)); }

Solid::Solid(std::vector<Triangle> triangles) : _triangles(std::move(triangles)) {
    // Even without triangles this makes a root node, which Bounds() and the walks rely on.
    Divide(0, _triangles.size());
    for (const Triangle& triangle : _triangles) AddPoints(_points, triangle);
    const auto order = [](Vec a, Vec b) { return std::tie(a.x, a.y, a.z) < std::tie(b.x, b.y, b.z); };
    // Neighbouring triangles repeat the points of a shared edge. Sorting brings equal ones
    // together, as std::unique needs; only exact repeats go.
    std::ranges::sort(_points, order);
    _points.erase(std::unique(_points.begin(), _points.end()), _points.end());
}

void Solid::Divide(size_t first, size_t last) {
    constexpr size_t Few = 4;
    // An index, not a reference: the calls below grow _nodes and may move it.
    const size_t node = _nodes.size();
    _nodes.push_back({{}, first, last});
    for (size_t i = first; i < last; ++i)
        for (Vec corner : _triangles[i]) _nodes[node].box.Add(corner);
    if (last - first <= Few) return;
    const Vec size = _nodes[node].box.Size();
    const int axis = size.x >= std::max(size.y, size.z) ? 0 : size.y >= size.z ? 1 : 2;
    const auto begin = _triangles.begin();
    const size_t middle = (first + last) / 2;
    // The sum of three corners orders triangles as their centres would. Halving by count keeps the
    // tree shallow even where centres coincide: 10 triangles become 5 and 5, then 2 and 3 each.
    // Ranges already given to nodes stay valid, because later calls reorder only within their own
    // range.
    std::nth_element(begin + long(first), begin + long(middle), begin + long(last),
                     [axis](const auto& a, const auto& b) {
                         return a[0][axis] + a[1][axis] + a[2][axis] < b[0][axis] + b[1][axis] + b[2][axis];
                     });
    Divide(first, middle);
    // The first half's whole subtree is stored by now, so the next free index is where the second
    // begins. It is never 0, which belongs to the root, so 0 can mark a leaf.
    _nodes[node].second = _nodes.size();
    Divide(middle, last);
}

Vec Solid::NearestTo(Vec p) const {
    Vec nearest(1e9f);
    float least = 1e9f;
    const auto look = [&](const auto& self, size_t at) -> void {
        const Node& node = _nodes[at];
        // A box no nearer than the best place so far cannot improve on it.
        if (sample::DistanceTo(node.box, p) >= least) return;
        if (node.second) {
            const size_t halves[2] = {at + 1, node.second};
            // The nearer half goes first, so that `least` shrinks early and the other half can
            // often be skipped.
            const bool swapped =
                sample::DistanceTo(_nodes[halves[1]].box, p) < sample::DistanceTo(_nodes[halves[0]].box, p);
            return self(self, halves[swapped]), self(self, halves[!swapped]);
        }
        for (size_t i = node.first; i < node.last; ++i) {
            const Triangle& t = _triangles[i];
            // NearestIn gives the share of each corner; the matrix, with the corners as its
            // columns, turns these into a place.
            const Vec there = Mat(t[0], t[1], t[2]) * NearestIn(t, p);
            if (const float distance = glm::distance(there, p); distance < least) least = distance, nearest = there;
        }
    };
    look(look, 0);
    return nearest;
}

// Calls `meet(t)` for each triangle on the line from `from` centimetres on.
template <class F>
void Solid::Follow(Vec p, Vec axis, float from, F meet) const {
    const Vec steps = 1.f / axis;
    const auto look = [&](const auto& self, size_t at) -> void {
        const Node& node = _nodes[at];
        const Vec a = (node.box.low - p) * steps, b = (node.box.high - p) * steps, in = glm::min(a, b),
                  out = glm::max(a, b);
        // The line is within the box from its last entry to its first exit over the three axes. An
        // entry beyond the exit means a miss, and `from` also cuts off boxes that lie wholly
        // before it.
        if (std::max({in.x, in.y, in.z, from}) > std::min({out.x, out.y, out.z})) return;
        if (node.second) return self(self, at + 1), self(self, node.second);
        for (size_t i = node.first; i < node.last; ++i) {
            // A coarser number takes a line close beside an edge for one that meets both triangles there.
            using Fine = glm::dvec3;
            const Fine at(p), along(axis), a = Fine(_triangles[i][0]) - at, b = Fine(_triangles[i][1]) - at,
                                           c = Fine(_triangles[i][2]) - at;
            // Each number tells on which side of one edge the line passes. Equal signs mean it
            // goes through the triangle: 2, 3, 5 is a hit, while -1, 3, 5 gives -1 * 5 < 0 and is
            // not. A zero still counts, so an edge belongs to both its triangles. A sum of zero
            // leaves no single meeting place to divide for.
            const double u = glm::dot(along, glm::cross(b, c)), v = glm::dot(along, glm::cross(c, a)),
                         w = glm::dot(along, glm::cross(a, b)), sum = u + v + w;
            if (sum == 0 || std::min({u, v, w}) * std::max({u, v, w}) < 0) continue;
            // Divided by their sum, the three are the corners' shares of the meeting place. Its
            // product with `along` is a distance only if `axis` has length one.
            if (const float t = float(glm::dot((a * u + b * v + c * w) / sum, along)); t > from) meet(t);
        }
    };
    look(look, 0);
}

// The start lies far behind `p`, so places behind it come out negative.
std::vector<float> Solid::Crossings(Vec p, Vec axis) const {
    std::vector<float> places;
    Follow(p, axis, -1e9f, [&](float t) { places.push_back(t); });
    std::ranges::sort(places);
    return places;
}

bool Solid::Contains(Vec p) const {
    if (sample::DistanceTo(Bounds(), p) > 0) return false;
    // Not along an axis of the space: the edges of symmetric bones lie there. A line that meets an edge is mistaken, so
    // a third one decides between two.
    const auto met = [&](Vec axis) {
        int count = 0;
        Follow(p, glm::normalize(axis), 0, [&](float) { ++count; });
        return count;
    };
    // From inside a closed surface a line must leave an odd number of times. Counts of 2 and 1
    // disagree, and the third line then settles it.
    const int first = met({0.31f, 0.83f, 0.47f});
    if (first == 0) return false;
    const bool inside = first % 2 == 1;
    return inside == (met({-0.71f, 0.23f, 0.59f}) % 2 == 1) ? inside : met({0.43f, -0.37f, 0.81f}) % 2 == 1;
}

float Solid::DistanceTo(Vec p) const {
    const float distance = glm::distance(NearestTo(p), p);
    return Contains(p) ? -distance : distance;
}

float Solid::Area() const {
    float area = 0;
    for (const auto& [a, b, c] : _triangles) area += 0.5f * glm::length(glm::cross(b - a, c - a));
    return area;
}

float Solid::Volume() const {
    // Adds signed tetrahedra from the middle to each triangle, which needs a closed surface with
    // all triangles wound alike. Measuring from the middle keeps the numbers small, and the sign
    // left by the winding is dropped.
    const Vec middle = Bounds().Centre();
    float volume = 0;
    for (const auto& [a, b, c] : _triangles) volume += glm::dot(a - middle, glm::cross(b - middle, c - middle)) / 6;
    return std::abs(volume);
}

std::vector<std::vector<Solid::Triangle>> ConnectedIn(const std::vector<Solid::Triangle>& triangles) {
    const auto before = [](Vec a, Vec b) { return std::tie(a.x, a.y, a.z) < std::tie(b.x, b.y, b.z); };
    std::map<Vec, uint32_t, decltype(before)> firstAt(before);  // triangle
    Groups groups(triangles.size());
    // Each corner remembers the first triangle that had it, and later ones join that triangle's
    // group. Corners must be exactly equal to connect.
    for (uint32_t i = 0; i < triangles.size(); ++i)
        for (Vec corner : triangles[i]) groups.Join(i, firstAt.emplace(corner, i).first->second);
    std::map<uint32_t, std::vector<Solid::Triangle>> pieces;
    for (uint32_t i = 0; i < triangles.size(); ++i) pieces[groups.Of(i)].push_back(triangles[i]);
    std::vector<std::vector<Solid::Triangle>> out;
    for (auto& [group, piece] : pieces) out.push_back(std::move(piece));
    return out;
}

std::vector<Solid::Triangle> TrianglesOf(const Mesh& mesh, bool mirrored) {
    std::vector<Solid::Triangle> triangles(mesh.Triangles());
    for (size_t i = 0; i < mesh.indices.size(); ++i) {
        const Vec p = mesh.positions[mesh.indices[i]];
        // Index 7 is corner 1 of triangle 2. Mirroring keeps the corner order and so turns the
        // winding round.
        triangles[i / 3][i % 3] = mirrored ? Mirror(p) : p;
    }
    return triangles;
}

}  // namespace sample
