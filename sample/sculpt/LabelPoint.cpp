#include "sculpt/LabelPoint.h"

#include "sculpt/Sight.h"
#include "sculpt/Ways.h"

namespace sample {

namespace {

// The triangles fill the whole sphere around a point inside, and nothing of it around one outside.
bool IsInside(const Mesh& mesh, Vec p) {
    float sphere = 0;
    for (size_t i = 0; i < mesh.indices.size(); i += 3) {
        const Vec a = mesh.positions[mesh.indices[i]] - p, b = mesh.positions[mesh.indices[i + 1]] - p,
                  c = mesh.positions[mesh.indices[i + 2]] - p;
        const float la = glm::length(a), lb = glm::length(b), lc = glm::length(c);
        sphere += 2 * std::atan2(glm::dot(a, glm::cross(b, c)),
                                 la * lb * lc + glm::dot(a, b) * lc + glm::dot(b, c) * la + glm::dot(c, a) * lb);
    }
    return sphere > glm::radians(360.f);
}

float DistanceOff(const Mesh& mesh, Vec p) { return IsInside(mesh, p) ? 0 : glm::distance(p, NearestSpot(mesh, p).at); }

struct Place {
    Vec at, normal;
    float off, badness;
};

bool IsSeen(const Mesh& mesh, const Place& place, Vec from) {
    constexpr float Plainly = 0.6f;  // not at the edge of a vessel
    return glm::dot(place.normal, from) > Plainly && !IsBlocked(mesh, place.at + place.normal * 0.01f, from);
}

// From the middle of what lies below the place to the surface around it: at the cut end of a long tube, too, that is
// its radius and not its length.
float RadiusBelow(const Mesh& mesh, const Place& place) {
    const float depth = DepthOf(mesh, place.at - place.normal * 0.01f, -place.normal);
    const Vec middle = place.at - place.normal * depth / 2.f;
    float nearest = depth / 2;
    for (const Vec point : mesh.positions) nearest = std::min(nearest, glm::distance(point, middle));
    return nearest;
}

// Those that are seen where it is about as thick as anywhere, the nearest to their own middle first.
std::vector<Place> PlacesOnTrunk(const Mesh& mesh, const std::vector<Place>& places, Vec seenFrom) {
    constexpr size_t Samples = 250;
    constexpr float AboutAsThick = 0.75f;
    std::vector<std::pair<float, Place>> seen;  // with their radius
    for (size_t i = 0; i < places.size(); i += places.size() / Samples + 1)
        if (IsSeen(mesh, places[i], seenFrom)) seen.emplace_back(RadiusBelow(mesh, places[i]), places[i]);
    if (seen.empty()) return {};
    // Where branches meet, it is thicker than the trunk.
    std::ranges::sort(seen, {}, [](const auto& entry) { return entry.first; });
    const float thick = AboutAsThick * seen[seen.size() * 19 / 20].first;
    std::vector<Place> trunk;
    Vec middle(0);
    for (const auto& [radius, place] : seen)
        if (radius >= thick) trunk.push_back(place), middle += place.at;
    middle /= float(trunk.size());
    for (Place& place : trunk) place.badness = glm::distance(place.at, middle) + 100 * place.off;
    std::ranges::sort(trunk, {}, &Place::badness);
    return trunk;
}

}  // namespace

LabelPoint LabelPointOf(const Mesh& mesh, const Mesh* right, Vec seenFrom, bool isBranched) {
    const Vec middle = mesh.Bounds().Centre();
    if (!isBranched && IsInside(mesh, middle) && (!right || IsInside(*right, right->Bounds().Centre())))
        return {middle, true, 0};

    std::vector<Place> places;
    for (size_t i = 0; i < mesh.indices.size(); i += 3) {
        const Vec a = mesh.positions[mesh.indices[i]], b = mesh.positions[mesh.indices[i + 1]],
                  c = mesh.positions[mesh.indices[i + 2]];
        const Vec at = (a + b + c) / 3.f;
        const float off = right ? DistanceOff(*right, at) : 0;
        places.push_back({at, glm::normalize(glm::cross(b - a, c - a)), off, glm::distance(at, middle) + 100 * off});
    }
    constexpr float Beside = 0.1f;  // the trunks of both sides may lie apart where their branches do not
    if (isBranched)
        if (const std::vector<Place> trunk = PlacesOnTrunk(mesh, places, seenFrom);
            !trunk.empty() && trunk.front().off < Beside)
            return {trunk.front().at, false, trunk.front().off};
    std::ranges::sort(places, {}, &Place::badness);
    auto best = std::ranges::find_if(places, [&](const Place& place) { return IsSeen(mesh, place, seenFrom); });
    if (best == places.end() || best->off > places.front().off + 0.1f) best = places.begin();
    return {best->at, false, best->off};
}

}  // namespace sample
