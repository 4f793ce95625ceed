/*
 * Reports vessels and nerves that run through bone away from an opening. The sections of each tube
 * that lie wholly within a bone are gathered into connected stretches. A stretch becomes a fault
 * when it is long enough and none of its points is near an opening.
 */
#include "examination/Canals.h"

#include "examination/Each.h"
#include "examination/Tubes.h"
#include "sculpt/Groups.h"

namespace sample {
namespace {

// Where all of a tube lies in a bone, and not only a side of it in a groove.
std::vector<Vec> WithinBone(const std::vector<Section>& tube, const Solid& bone) {
    // Distances are negative inside a bone, so the negated one is a depth. A section of radius 0.2
    // counts only when its middle lies deeper than 0.25.
    constexpr float Exact = 0.05f;  // as far as the triangles are
    std::vector<Vec> within;
    for (const Section& section : tube)
        if (bone.Contains(section.at) && -bone.DistanceTo(section.Middle()) > section.Radius() + Exact)
            within.push_back(section.Middle());
    return within;
}

using Stretch = std::vector<Vec>;
std::vector<Stretch> StretchesOf(const std::vector<Vec>& places) {
    constexpr float Together = 0.5f;
    // Nearness is passed on: places at 0, 0.4, 0.8 and 2 along a line give two stretches, the
    // first with three places.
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
    // The diagonal of the box around the places, so a bent stretch measures less than its course,
    // and a single place measures nothing and is not reported.
    Box box;
    for (Vec p : stretch) box.Add(p);
    return glm::length(box.Size());
}

}  // namespace

std::vector<Fault> ThroughBones(const Solids& solids) {
    constexpr float Near = 1, Short = 0.05f;
    const std::vector<Placed> bones = solids.All("skeletal"), openings = solids.All("skeletal_foramen");
    // One point near an opening excuses the whole stretch. The distance to the bounds is tested
    // first, to spare the measurement against the surface.
    const auto isAtOpening = [&](const Stretch& stretch) {
        return std::ranges::any_of(openings, [&](const Placed& opening) {
            const Solid& pane = solids.Of(opening);
            return std::ranges::any_of(
                stretch, [&](Vec p) { return DistanceTo(pane.Bounds(), p) < Near && pane.DistanceTo(p) < Near; });
        });
    };
    return FaultsOfEach(solids.All(Tubes), [&](const Placed& tube) {
        std::vector<Fault> faults;
        const std::vector<Section> sections = SectionsOf(solids.Of(tube));
        for (const Placed& bone : bones) {
            // One examined partner is enough, so an examined bone is also tested against tubes
            // that are not examined themselves.
            if (!solids.IsExamined(*tube.structure) && !solids.IsExamined(*bone.structure)) continue;
            if (solids.IsMirrored(tube, bone) || !solids.Of(tube).Bounds().Meets(solids.Of(bone).Bounds())) continue;
            for (const Stretch& stretch : StretchesOf(WithinBone(sections, solids.Of(bone))))
                if (LengthOf(stretch) > Short && !isAtOpening(stretch))
                    faults.push_back(
                        {"through a bone", tube.Id(),
                         tube.Id() + " runs through " + bone.Id() + Line(", over %.1f cm", LengthOf(stretch)),
                         LengthOf(stretch), stretch[0], bone.structure->id});
        }
        return faults;
    });
}

}  // namespace sample
