/*
 * Finds tubes that run hidden inside another tissue for longer than allowed. SwallowedTubes passes
 * over the pairs that need no measuring, cuts the tube into sections, and has SwallowedBy add up
 * the lengths of those that IsWithin finds hidden in the other.
 */
#include "examination/Swallowed.h"

#include "examination/Each.h"
#include "examination/Tubes.h"

namespace sample {
namespace {

struct Swallowed {
    float length = 0;
    Vec at{0};  // about its middle
};

// All of the tube lies in the other, or the other is a sheet that the tube is threaded on.
bool IsWithin(const Solid& other, const Section& section) {
    // With both sides of the tube inside, it is hidden. With both outside but the middle inside,
    // the other is a sheet thinner than the tube. With one in and one out, the tube still shows.
    const bool begins = other.Contains(section.at);
    return begins == other.Contains(section.across) && (begins || other.Contains(section.Middle()));
}

Swallowed SwallowedBy(const Solid& other, const std::vector<Section>& tube) {
    std::vector<const Section*> within;
    Swallowed swallowed;
    Vec middle(0);
    for (const Section& section : tube)
        if (DistanceTo(other.Bounds(), section.Middle()) == 0 && IsWithin(other, section)) {
            within.push_back(&section);
            // Separate stretches add up: two of 0.6 cm count as 1.2. The middle is weighted by
            // length.
            swallowed.length += section.Length(), middle += section.Middle() * section.Length();
        }
    // Must come before the division by the length.
    if (within.empty()) return swallowed;
    middle /= swallowed.length;
    // The mean may lie beside a tube that bends, so the fault is placed at the hidden section
    // nearest to it.
    const auto nearest = std::ranges::min_element(
        within, {}, [&](const Section* section) { return glm::distance(section->Middle(), middle); });
    swallowed.at = (*nearest)->Middle();
    return swallowed;
}

}  // namespace

std::vector<Fault> SwallowedTubes(const Allowances& allowed, const Solids& solids) {
    constexpr float Usual = 1;
    const std::vector<Placed> others = solids.All(Tissues);
    return FaultsOfEach(solids.All(Tubes), [&](const Placed& tube) {
        std::vector<Fault> faults;
        std::vector<Section> sections;
        for (const Placed& other : others) {
            // An allowance can raise the usual 1 cm but not lower it: 0.5 still gives 1, and 3
            // gives 3.
            const float most = std::max(Usual, allowed.LengthOf(*tube.structure, *other.structure));
            if (tube.structure == other.structure || most == Allowances::Any || !AreMeasured(tube, other, solids) ||
                !solids.Of(tube).Bounds().Meets(solids.Of(other).Bounds()))
                continue;
            // Made at the first tissue that gets this far and used again for the rest, so a tube
            // that meets none costs no sections.
            if (sections.empty()) sections = SectionsOf(solids.Of(tube));
            const Swallowed swallowed = SwallowedBy(solids.Of(other), sections);
            if (swallowed.length > most)
                faults.push_back({"swallowed", tube.Id(),
                                  tube.Id() + " disappears in " + other.Id() +
                                      (most > Usual ? Line(", for more than %.1f cm", most) : ""),
                                  swallowed.length, swallowed.at, other.structure->id});
        }
        return faults;
    });
}

}  // namespace sample
