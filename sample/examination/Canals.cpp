#include "examination/Canals.h"

#include <optional>

#include "examination/Each.h"
#include "sculpt/Groups.h"

namespace sample {
namespace {

constexpr const char* Tubes = "arterial,venous,Cranial nerves,Spinal nerves and plexuses,Autonomic nervous system";

// The middle of a tube below a place on its surface.
struct Section {
    Vec middle;
    float radius;
};
std::optional<Section> SectionBelow(const Solid& tube, Vec p, Vec across) {
    constexpr float Itself = 0.01f;
    const std::vector<float> crossings = tube.Crossings(p, across);
    for (size_t i = 0; i + 1 < crossings.size(); i += 2)
        if (std::min(std::abs(crossings[i]), std::abs(crossings[i + 1])) < Itself) {
            const float radius = 0.5f * (crossings[i + 1] - crossings[i]);
            return Section{p + across * (crossings[i] + radius), radius};
        }
    return {};
}

// Places of a triangle, close enough together for the thinnest bone.
std::vector<Vec> PlacesOn(const Solid::Triangle& triangle) {
    constexpr float Apart = 0.2f;
    const auto& [a, b, c] = triangle;
    const int parts = 1 + int(std::max({glm::distance(a, b), glm::distance(b, c), glm::distance(c, a)}) / Apart);
    std::vector<Vec> places;
    for (int i = 0; i < parts; ++i)
        for (int k = 0; i + k < parts; ++k)
            places.push_back(a + ((b - a) * (float(i) + 1.f / 3) + (c - a) * (float(k) + 1.f / 3)) / float(parts));
    return places;
}

// Where all of a tube lies in a bone, and not only a side of it in a groove.
std::vector<Vec> WithinBone(const Solid& tube, const Solid& bone) {
    constexpr float Exact = 0.05f;  // as far as the triangles are
    std::vector<Vec> within;
    for (const Solid::Triangle& triangle : tube.Triangles()) {
        Box box;
        for (Vec corner : triangle) box.Add(corner);
        const Vec across = glm::cross(triangle[1] - triangle[0], triangle[2] - triangle[0]);
        if (!box.Meets(bone.Bounds()) || glm::length(across) == 0) continue;
        for (Vec p : PlacesOn(triangle)) {
            if (!bone.Contains(p)) continue;
            const auto section = SectionBelow(tube, p, glm::normalize(across));
            if (section && -bone.DistanceTo(section->middle) > section->radius + Exact)
                within.push_back(section->middle);
        }
    }
    return within;
}

using Stretch = std::vector<Vec>;
std::vector<Stretch> StretchesOf(const std::vector<Vec>& places) {
    constexpr float Together = 0.5f;
    Groups groups(places.size());
    for (uint32_t i = 0; i < places.size(); ++i)
        for (uint32_t k = 0; k < i; ++k)
            if (glm::distance(places[i], places[k]) < Together) groups.Join(i, k);
    std::map<uint32_t, Stretch> together;
    for (uint32_t i = 0; i < places.size(); ++i) together[groups.Of(i)].push_back(places[i]);
    std::vector<Stretch> stretches;
    for (auto& [group, stretch] : together) stretches.push_back(std::move(stretch));
    return stretches;
}

float LengthOf(const Stretch& stretch) {
    Box box;
    for (Vec p : stretch) box.Add(p);
    return glm::length(box.Size());
}

}  // namespace

std::vector<Fault> ThroughBones(const Solids& solids) {
    constexpr float Near = 1;
    const std::vector<Placed> bones = solids.All("skeletal"), openings = solids.All("skeletal_foramen");
    const auto isAtOpening = [&](const Stretch& stretch) {
        return std::ranges::any_of(openings, [&](const Placed& opening) {
            const Solid& pane = solids.Of(opening);
            return std::ranges::any_of(
                stretch, [&](Vec p) { return DistanceTo(pane.Bounds(), p) < Near && pane.DistanceTo(p) < Near; });
        });
    };
    return FaultsOfEach(solids.All(Tubes), [&](const Placed& tube) {
        std::vector<Fault> faults;
        for (const Placed& bone : bones) {
            if (!solids.IsExamined(*tube.structure) && !solids.IsExamined(*bone.structure)) continue;
            if (solids.IsMirrored(tube, bone) || !solids.Of(tube).Bounds().Meets(solids.Of(bone).Bounds())) continue;
            for (const Stretch& stretch : StretchesOf(WithinBone(solids.Of(tube), solids.Of(bone))))
                if (!isAtOpening(stretch))
                    faults.push_back(
                        {"through a bone", tube.Id(),
                         tube.Id() + " runs through " + bone.Id() + Line(", over %.1f cm", LengthOf(stretch)),
                         LengthOf(stretch), stretch[0], bone.structure->id});
        }
        return faults;
    });
}

}  // namespace sample
