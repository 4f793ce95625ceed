/*
 * Cuts a solid into sections by sampling its surface. PlacesOn spreads places over each triangle,
 * Across follows the normal from each to the opposite wall, and SectionsOf keeps the pair with the
 * share of the area that the place stands for.
 */
#include "examination/Tubes.h"

#include <optional>

namespace sample {
namespace {

// The far side, seen from a place on its surface.
std::optional<Vec> Across(const Solid& solid, Vec p, Vec direction) {
    constexpr float Itself = 0.01f;
    const std::vector<float> crossings = solid.Crossings(p, direction);
    // Crossings are taken in pairs, in and out of the solid, and may lie behind the place. With
    // -0.8, 0, 2, 3 the place at 0 belongs to -0.8, not to 2.
    for (size_t i = 0; i + 1 < crossings.size(); i += 2) {
        if (std::abs(crossings[i]) < Itself) return p + direction * crossings[i + 1];
        if (std::abs(crossings[i + 1]) < Itself) return p + direction * crossings[i];
    }
    return {};
}

std::vector<Vec> PlacesOn(const Solid::Triangle& triangle, float apart) {
    const auto& [a, b, c] = triangle;
    // A longest side of 2.5 with `apart` 1 gives 3 parts and so 6 places; the thirds keep them off
    // the edges.
    const int parts = 1 + int(std::max({glm::distance(a, b), glm::distance(b, c), glm::distance(c, a)}) / apart);
    std::vector<Vec> places;
    for (int i = 0; i < parts; ++i)
        for (int k = 0; i + k < parts; ++k)
            places.push_back(a + ((b - a) * (float(i) + 1.f / 3) + (c - a) * (float(k) + 1.f / 3)) / float(parts));
    return places;
}

}  // namespace

std::vector<Section> SectionsOf(const Solid& solid, float apart) {
    constexpr float Thin = 0.03f;  // its section here is the edge of a neighbouring triangle
    std::vector<Section> sections;
    for (const Solid::Triangle& triangle : solid.Triangles()) {
        const Vec face = glm::cross(triangle[1] - triangle[0], triangle[2] - triangle[0]);
        // Without area there is no normal to follow.
        if (glm::length(face) == 0) continue;
        const std::vector<Vec> places = PlacesOn(triangle, apart);
        const float area = 0.5f * glm::length(face) / float(places.size());
        for (Vec p : places) {
            const auto across = Across(solid, p, glm::normalize(face));
            if (across && glm::distance(p, *across) > Thin) sections.push_back({p, *across, area});
        }
    }
    return sections;
}

}  // namespace sample
