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

}  // namespace

LabelPoint LabelPointOf(const Mesh& mesh, const Mesh* right, Vec seenFrom) {
    const Vec middle = mesh.Bounds().Centre();
    if (IsInside(mesh, middle) && (!right || IsInside(*right, right->Bounds().Centre()))) return {middle, true, 0};

    struct Place {
        Vec at, normal;
        float off, badness;
    };
    std::vector<Place> places;
    for (size_t i = 0; i < mesh.indices.size(); i += 3) {
        const Vec a = mesh.positions[mesh.indices[i]], b = mesh.positions[mesh.indices[i + 1]],
                  c = mesh.positions[mesh.indices[i + 2]];
        const Vec at = (a + b + c) / 3.f;
        const float off = right ? DistanceOff(*right, at) : 0;
        places.push_back({at, glm::normalize(glm::cross(b - a, c - a)), off, glm::distance(at, middle) + 100 * off});
    }
    std::ranges::sort(places, {}, &Place::badness);
    const auto isSeen = [&](const Place& place) {
        constexpr float Plainly = 0.6f;  // not at the edge of a vessel
        return glm::dot(place.normal, seenFrom) > Plainly &&
               !IsBlocked(mesh, place.at + place.normal * 0.01f, seenFrom);
    };
    auto best = std::ranges::find_if(places, isSeen);
    if (best == places.end() || best->off > places.front().off + 0.1f) best = places.begin();
    return {best->at, false, best->off};
}

}  // namespace sample
