/*
 * Finds the blunt ends of vessels by their shape alone and reports those that lie beside another
 * vessel with a part uncovered. EndsOf takes each connected tube, spreads its surface into small
 * spots and asks InwardsFrom at each corner whether the rest of the tube lies one way. StubsOf
 * then measures the corners of each end against the other vessels. Lengths are mostly counted in
 * half thicknesses, so that thin and thick tubes are judged alike.
 */
#include "examination/Ends.h"

#include <optional>

#include "examination/Each.h"

namespace sample {
namespace {

// For a long tube this is its radius: the volume is pi r r l and the surface 2 pi r l, so twice
// their quotient is r. Closed ends make it slightly less.
float HalfThickness(const Solid& tubes) { return 2 * tubes.Volume() / tubes.Area(); }

struct Spot {
    Vec at;
    float area;
};

// The surface in pieces small against the tube.
void Spread(const Solid::Triangle& t, float widest, std::vector<Spot>& spots) {
    const float sides[] = {glm::distance(t[0], t[1]), glm::distance(t[1], t[2]), glm::distance(t[2], t[0])};
    // Side i runs from corner i to the next, so the index of the longest side is also that of its
    // first corner. Halving that side makes the pieces shrink until they fit, which needs `widest`
    // to be above zero.
    const size_t longest = size_t(std::ranges::max_element(sides) - sides);
    if (sides[longest] <= widest) {
        spots.push_back({(t[0] + t[1] + t[2]) / 3.f, 0.5f * glm::length(glm::cross(t[1] - t[0], t[2] - t[0]))});
        return;
    }
    const Vec a = t[longest], b = t[(longest + 1) % 3], c = t[(longest + 2) % 3], middle = 0.5f * (a + b);
    Spread({a, middle, c}, widest, spots), Spread({middle, b, c}, widest, spots);
}

struct End {
    float half;  // the thickness of its tube
    Vec inwards;
    std::vector<Vec> corners;
};

// From the end of a tube, all that is farther away than it is thick lies in one direction.
std::optional<Vec> InwardsFrom(Vec p, const std::vector<Spot>& surface, float reach) {
    constexpr float Aside = 0.8f;  // the cosine
    std::vector<Vec> ways;
    Vec sum(0);
    for (const Spot& spot : surface)
        if (const float far = glm::distance(spot.at, p); far < reach && far > 0.6f * reach)
            ways.push_back((spot.at - p) / far), sum += ways.back() * spot.area;
    if (glm::length(sum) == 0) return {};
    const Vec to = glm::normalize(sum);
    // Along the middle of a tube there are spots both ways, and some of them point against the
    // sum, so there is no end.
    if (std::ranges::any_of(ways, [&](Vec way) { return glm::dot(way, to) < Aside; })) return {};
    return to;
}

std::vector<End> EndsOf(const Solid& tubes) {
    constexpr float Reach = 5, Cap = 1;  // in half thicknesses
    std::vector<End> all;
    for (const auto& triangles : ConnectedIn(tubes.Triangles())) {
        const float half = HalfThickness(Solid(triangles));
        std::vector<Spot> surface;
        for (const auto& triangle : triangles) Spread(triangle, half, surface);
        std::vector<End> ends;
        for (const auto& triangle : triangles)
            for (const Vec p : triangle) {
                const std::optional<Vec> inwards = InwardsFrom(p, surface, Reach * half);
                if (!inwards) continue;
                // Corners belong to one end if they are near its first corner. A new end gets its
                // corner in the same statement, so corners[0] is there for the next search.
                const auto end = std::ranges::find_if(
                    ends, [&](const End& one) { return glm::distance(one.corners[0], p) < Reach * half; });
                (end == ends.end() ? ends.emplace_back(End{half, *inwards, {}}) : *end).corners.push_back(p);
            }
        for (End& end : ends) {
            const auto depth = [&](Vec p) { return glm::dot(p, end.inwards); };
            const float outermost = depth(std::ranges::min(end.corners, {}, depth));
            // Keeps the cap and drops the corners on the wall behind it. The outermost corner
            // itself stays, so no end becomes empty.
            std::erase_if(end.corners, [&](Vec p) { return depth(p) > outermost + Cap * half; });
            all.push_back(std::move(end));
        }
    }
    return all;
}

// An end hides in what it opens into; a twig that ends in flesh is near no other vessel that is as thick.
std::vector<Fault> StubsOf(const Placed& one, const std::vector<Placed>& others, const Solids& solids) {
    constexpr float Near = 1, AsThick = 0.7f;      // by the half thickness of the end
    constexpr float Hidden = 0.15f, Great = 0.6f;  // centimetres; the great vessels are no tubes
    std::vector<Fault> faults;
    for (const End& end : EndsOf(solids.Of(one))) {
        if (end.half > Great) continue;
        // With a half thickness of 0.2, the vessel that should be joined has to come within 0.2 of
        // a corner and be more than 0.14 itself. Any other structure of the kind may cover a
        // corner, however thin. The fault is told by the corner that is covered worst, counted as
        // 1 cm at most.
        float nearest = Near * end.half, outermost = 0;
        const Placed* joined = nullptr;
        Vec at(0);
        for (const Vec p : end.corners) {
            float away = 1;
            for (const Placed& other : others) {
                const Solid& solid = solids.Of(other);
                if (other.structure == one.structure || DistanceTo(solid.Bounds(), p) > away) continue;
                const float distance = solid.DistanceTo(p);
                away = std::min(away, distance);
                if (distance < nearest && HalfThickness(solid) > AsThick * end.half)
                    nearest = distance, joined = &other;
            }
            if (away > outermost) outermost = away, at = p;
        }
        if (joined && outermost > Hidden)
            faults.push_back({"stub", one.Id(), one.Id() + " ends beside " + joined->Id() + ", not in it", outermost,
                              at, joined->structure->id});
    }
    return faults;
}

}  // namespace

std::vector<Fault> Stubs(const Solids& solids) {
    std::vector<std::vector<Fault>> faults;
    for (const char* kind : {"arterial", "venous"}) {
        std::vector<Placed> all = solids.All(kind);
        std::erase_if(all, [](const Placed& one) { return Matches(*one.structure, "Chambers of the heart"); });
        std::vector<Placed> examined;
        // Ends are sought on the examined vessels alone, but may be hidden in any of their kind.
        std::ranges::copy_if(all, std::back_inserter(examined),
                             [&](const Placed& one) { return solids.IsExamined(*one.structure); });
        faults.push_back(FaultsOfEach(examined, [&](const Placed& one) { return StubsOf(one, all, solids); }));
    }
    return Joined(faults);
}

}  // namespace sample
