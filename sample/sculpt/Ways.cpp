/*
 * Measures and traces ways over a mesh's surface. The constructor sets nodes on the corners and
 * along the edges of the triangles; within a triangle each node leads straight to the others, so
 * ways can cut across faces. Walk spreads from the given spots, nearest node first, and notes for
 * the nodes it reaches the distance, the node before and the triangle crossed. Spread::At reads
 * distances from these notes, and Between follows them back to lay out a whole way.
 */
#include "sculpt/Ways.h"

#include <array>
#include <queue>

namespace sample {
namespace {

constexpr float StepsAcross = 140;  // a square as large as the surface
constexpr int MostStepsOfAnEdge = 24;
constexpr float TurnedAway = 6;  // what a centimetre counts there

// The length of a step, for a way that started where the surface looks along `facing`. Zero: any direction will do.
template <class From, class To>
float Cost(const From& from, const To& to, Vec facing) {
    const float length = glm::distance(from.at, to.at);
    if (facing == Vec(0)) return length;
    // The share runs from 0 at an agreement of -0.1 to 1 at 0.35; 0.125 gives 0.5. So a surface at
    // right angles to `facing` already costs extra.
    const float agreement = glm::dot(from.normal + to.normal, facing) / 2;
    return length * Mix(TurnedAway, 1, std::clamp((agreement + 0.1f) / 0.45f, 0.f, 1.f));
}

}  // namespace

float ShareAlong(Vec from, Vec to, Vec p) {
    // The lower bound keeps a segment without length from dividing by zero; its share is 0.
    return std::clamp(glm::dot(p - from, to - from) / std::max(glm::dot(to - from, to - from), 1e-9f), 0.f, 1.f);
}

Vec NearestIn(const std::array<Vec, 3>& corners, Vec p) {
    const Vec normal = glm::cross(corners[1] - corners[0], corners[2] - corners[0]);
    Vec weights;
    // Each weight is the signed area opposite its corner, and the height of p above the plane
    // drops out of it. A triangle without area gets zeros and is left to its edges.
    for (size_t k = 0; k < 3; ++k)
        weights[int(k)] = glm::dot(glm::cross(corners[(k + 1) % 3] - p, corners[(k + 2) % 3] - p), normal);
    if (std::min({weights.x, weights.y, weights.z}) > 0) return weights / (weights.x + weights.y + weights.z);
    float least = Ways::Far;
    for (size_t k = 0; k < 3; ++k) {
        const Vec a = corners[k], b = corners[(k + 1) % 3];
        const float share = ShareAlong(a, b, p), distance = glm::distance(glm::mix(a, b, share), p);
        if (distance >= least) continue;
        least = distance, weights = Vec(0);
        weights[int(k)] = 1 - share, weights[int(k + 1) % 3] = share;
    }
    return weights;
}

Spot NearestSpot(const Mesh& mesh, Vec to) {
    Spot nearest{0, Vec(Ways::Far), Vec(0)};
    for (size_t t = 0; t < mesh.Triangles(); ++t) {
        const uint32_t a = mesh.indices[3 * t], b = mesh.indices[3 * t + 1], c = mesh.indices[3 * t + 2];
        const Vec weights = NearestIn({mesh.positions[a], mesh.positions[b], mesh.positions[c]}, to);
        const auto mix = [&](const std::vector<Vec>& of) { return Mat(of[a], of[b], of[c]) * weights; };
        if (glm::distance(mix(mesh.positions), to) < glm::distance(nearest.at, to))
            nearest = {t, mix(mesh.positions), glm::normalize(mix(mesh.normals))};
    }
    return nearest;
}

Ways::Ways(const Mesh& mesh) : _step(std::sqrt(mesh.Area()) / StepsAcross), _around(mesh.Triangles()) {
    // The texture's seams double vertices, not places.
    using Place = std::array<float, 3>;
    const auto place = [](Vec p) { return Place{p.x, p.y, p.z}; };
    std::map<Place, uint32_t> known;
    const auto add = [&](size_t triangle, Vec at, Vec normal) {
        // Only exactly equal coordinates meet in one node, and the normal that came first stays.
        const auto [node, isNew] = known.emplace(place(at), uint32_t(_nodes.size()));
        if (isNew) _nodes.push_back({at, glm::normalize(normal), {}});
        _nodes[node->second].triangles.push_back(triangle);
        _around[triangle].push_back(node->second);
    };
    for (size_t t = 0; t < mesh.Triangles(); ++t)
        for (size_t k = 0; k < 3; ++k) {
            uint32_t a = mesh.indices[3 * t + k], b = mesh.indices[3 * t + (k + 1) % 3];
            add(t, mesh.positions[a], mesh.normals[a]);
            // Both triangles of an edge must come to the very same places.
            if (place(mesh.positions[b]) < place(mesh.positions[a])) std::swap(a, b);
            // An edge of 2.5 steps gets 3 parts and so 2 nodes between its ends; the limit allows
            // at most 23.
            const int steps =
                std::min(int(glm::distance(mesh.positions[a], mesh.positions[b]) / _step) + 1, MostStepsOfAnEdge);
            for (int i = 1; i < steps; ++i) {
                const float share = float(i) / float(steps);
                add(t, glm::mix(mesh.positions[a], mesh.positions[b], share),
                    glm::mix(mesh.normals[a], mesh.normals[b], share));
            }
        }
}

Ways::Spread Ways::From(const std::vector<Spot>& spots, float reach) const { return Walk(spots, reach, true); }

Ways::Spread Ways::Walk(const std::vector<Spot>& spots, float reach, bool mindsTurning) const {
    Spread spread;
    // The spread points back to this object, which must outlive it and stay in place.
    spread._ways = this;
    spread._arrivals.resize(_nodes.size());
    using Waiting = std::pair<float, uint32_t>;
    std::priority_queue<Waiting, std::vector<Waiting>, std::greater<>> waiting;
    const auto cross = [&](size_t triangle, const auto& from, const Spread::Arrival& so, uint32_t fromNode) {
        for (const uint32_t node : _around[triangle]) {
            // A step never costs less than nothing, so a node that is already as near can't gain.
            if (spread._arrivals[node].distance <= so.distance) continue;
            const float distance = so.distance + Cost(from, _nodes[node], so.facing);
            if (distance >= std::min(spread._arrivals[node].distance, reach)) continue;
            // A node keeps a single arrival, and with it the facing of the start that came
            // nearest.
            spread._arrivals[node] = {distance, so.facing, fromNode, triangle};
            waiting.emplace(distance, node);
        }
    };
    for (const Spot& spot : spots) {
        spread._starts.emplace(spot.triangle, spot);
        cross(spot.triangle, spot, {.distance = 0, .facing = mindsTurning ? spot.normal : Vec(0)}, NoNode);
    }
    while (!waiting.empty()) {
        const auto [distance, node] = waiting.top();
        waiting.pop();
        const Spread::Arrival arrival = spread._arrivals[node];
        // A node that gets nearer is queued again and its old entry stays, so outdated entries are
        // passed over here.
        if (distance > arrival.distance) continue;
        for (const size_t triangle : _nodes[node].triangles) cross(triangle, _nodes[node], arrival, node);
    }
    return spread;
}

float Ways::Spread::At(const Spot& spot) const {
    float least = Far;
    for (const uint32_t node : _ways->_around[spot.triangle])
        if (const Arrival& arrival = _arrivals[node]; arrival.distance < least)
            least = std::min(least, arrival.distance + Cost(_ways->_nodes[node], spot, arrival.facing));
    // A start in the same triangle is reached straight, without a detour over a node.
    for (auto [start, end] = _starts.equal_range(spot.triangle); start != end; ++start)
        least = std::min(least, Cost(start->second, spot, start->second.normal));
    return least;
}

std::vector<Spot> Ways::Between(const Spot& from, const Spot& to) const {
    constexpr float LongestDetour = 4;
    // The added step leaves some reach even when both spots are at the same place.
    const Spread spread = Walk({from}, LongestDetour * (glm::distance(from.at, to.at) + _step), false);
    const auto whole = [&](uint32_t n) { return spread._arrivals[n].distance + glm::distance(_nodes[n].at, to.at); };
    // The last piece runs straight across the target's triangle; when both spots share a triangle,
    // the whole way does.
    uint32_t node = from.triangle == to.triangle ? NoNode : std::ranges::min(_around[to.triangle], {}, whole);
    if (node != NoNode && whole(node) >= Far) return {from, to};

    std::vector<Spot> way;
    Spot here = to;
    const auto goTo = [&](Vec at, Vec normal) {
        // A distance of 2.5 steps gives 3 parts and 4 spots, as both ends are included. A node on
        // the way therefore appears twice, once for the piece on either side.
        const int steps = int(glm::distance(here.at, at) / _step) + 1;
        for (int i = 0; i <= steps; ++i) {
            const float share = float(i) / float(steps);
            way.push_back({here.triangle, glm::mix(here.at, at, share), glm::mix(here.normal, normal, share)});
        }
    };
    // Each node knows only the one before it, so the way is gathered from `to` back to `from`.
    for (; node != NoNode; node = spread._arrivals[node].from) {
        goTo(_nodes[node].at, _nodes[node].normal);
        // `through` is the triangle that was crossed to reach this node, so the next piece back
        // lies in it.
        here = {spread._arrivals[node].through, _nodes[node].at, _nodes[node].normal};
    }
    goTo(from.at, from.normal);
    return way;
}

}  // namespace sample
