/*
 * Finds muscles that hold the whole thickness of a plate, so that they show on both of its sides.
 * ComingThrough pairs muscles with plates whose boxes meet theirs, leaves out pairs that have an
 * allowance, and cuts the muscle into sections. PiercedBy then adds up the sections in which the
 * plate is crossed completely.
 */
#include "examination/Piercing.h"

#include "examination/Each.h"
#include "examination/Tubes.h"

namespace sample {
namespace {

struct Pierced {
    float area = 0;  // on one side, in square centimetres
    Vec at{0};
};

// Wherever the whole thickness of the plate lies in the muscle.
Pierced PiercedBy(const std::vector<Section>& muscle, const Solid& plate) {
    constexpr float Seen = 0.01f;
    Pierced pierced;
    for (const Section& section : muscle) {
        const float thickness = 2 * section.Radius();
        if (DistanceTo(plate.Bounds(), section.Middle()) > section.Radius()) continue;
        // Dividing by the thickness scales the direction so that the crossings run from 0 at
        // section.at to `thickness` at the far side.
        const std::vector<float> crossings = plate.Crossings(section.at, (section.across - section.at) / thickness);
        // Both faces of the plate must lie inside the muscle. In a section 1 thick, a stretch from
        // 0.3 to 0.6 counts, but one from 0.3 to 1.2 does not, as the plate goes on beyond the
        // muscle.
        for (size_t i = 0; i + 1 < crossings.size(); i += 2)
            if (crossings[i] > Seen && crossings[i + 1] < thickness - Seen) {
                // Half is added because the sum is meant for one side. The break keeps a section
                // from counting again where it meets the plate a second time.
                pierced.area += 0.5f * section.area, pierced.at = section.at;
                break;
            }
    }
    return pierced;
}

}  // namespace

std::vector<Fault> ComingThrough(const std::vector<Enclosure>& enclosures, const Solids& solids) {
    constexpr float Apart = 0.4f, Small = 0.5f, Narrow = 0.1f;  // a tendon that comes through a band
    const Allowances allowed(enclosures, solids.Structures(), Enclosure::Through);
    const std::vector<Placed> plates = solids.All("skeletal,connective,tractus *");
    return FaultsOfEach(solids.All("muscular"), [&](const Placed& muscle) {
        std::vector<Fault> faults;
        std::vector<Section> sections;
        for (const Placed& plate : plates) {
            if (!AreMeasured(muscle, plate, solids) || !solids.Of(muscle).Bounds().Meets(solids.Of(plate).Bounds()) ||
                allowed.LengthOf(*muscle.structure, *plate.structure) > 0)
                continue;
            if (sections.empty()) sections = SectionsOf(solids.Of(muscle), Apart);
            const Pierced pierced = PiercedBy(sections, solids.Of(plate));
            if (pierced.area > (Matches(*plate.structure, Bands) ? Narrow : Small))
                faults.push_back({"on both sides", muscle.Id(),
                                  muscle.Id() + " comes through " + plate.Id() + Line(", over %.1f cm2", pierced.area),
                                  pierced.area, pierced.at, plate.structure->id});
        }
        return faults;
    });
}

}  // namespace sample
