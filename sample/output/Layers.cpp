/*
 * Finds pairs of touching muscles that lie the other way round than their layer numbers say. The
 * surface of the muscle with the lower number is cut into facets, signed by whether they look to
 * the skin or inwards. From each facet a line is sent to the other muscle, and the areas where it
 * lies beneath or above are summed. OverTheirCover compares the two sums and reports the pair if
 * the wrong order prevails.
 */
#include "output/Layers.h"

#include "output/Outwards.h"
#include "sculpt/Parallel.h"

namespace sample {
namespace {

// A piece of a muscle's surface: the way to the skin from there, and how much of it is seen along that way.
struct Facet {
    Vec at, out;
    float area;  // below zero: it looks inwards
};

std::vector<Facet> FacetsOf(const Solid& muscle) {
    std::vector<Facet> facets;
    for (const auto& [a, b, c] : muscle.Triangles()) {
        const Vec at = (a + b + c) / 3.f, out = TowardsSkin(at);
        // Half the cross product has the triangle's area as its length, and the product with `out`
        // leaves what is seen along that way. A triangle of 2 cm2 tilted by 60 degrees counts as
        // 1, one seen edge on as 0.
        facets.push_back({at, out, 0.5f * glm::dot(glm::cross(b - a, c - a), out)});
    }
    return facets;
}

// Whether the muscle begins right behind the place, seen in that direction.
bool TouchesAlong(const Solid& muscle, Vec at, Vec direction) {
    constexpr float Touching = 0.3f;
    const std::vector<float> crossings = muscle.Crossings(at, direction);
    // Crossings are taken in pairs, as entry and exit. The entry may lie slightly before the
    // place, where muscles overlap, but the exit must lie ahead: -0.1 and 1.5 touch, -0.2 and
    // -0.05 do not.
    for (size_t i = 0; i + 1 < crossings.size(); i += 2)
        if (std::abs(crossings[i]) < Touching && crossings[i + 1] > 0) return true;
    return false;
}

struct Cover {
    float over = 0, under = 0;  // square centimetres
    Vec at{0};                  // the middle of what lies over it
};

Cover CoverOf(const std::vector<Facet>& facets, const Solid& other) {
    Cover cover;
    // Grown by as much as TouchesAlong allows, so that the quick test drops no facet that could
    // touch.
    const Box box = other.Bounds().Grown(0.3f);
    for (const auto& [at, out, area] : facets) {
        if (glm::any(glm::lessThan(at, box.low)) || glm::any(glm::greaterThan(at, box.high))) continue;
        if (!TouchesAlong(other, at, area < 0 ? -out : out)) continue;
        if (area < 0)
            cover.over -= area, cover.at -= at * area;
        else
            cover.under += area;
    }
    if (cover.over > 0) cover.at /= cover.over;
    return cover;
}

}  // namespace

std::vector<Fault> OverTheirCover(const Solids& solids) {
    constexpr float Small = 3;
    std::vector<Placed> muscles = solids.All("muscular");
    std::erase_if(muscles, [&](const Placed& muscle) { return solids.IsMirrored(muscle, muscle); });
    std::vector<std::vector<Fault>> found(muscles.size());
    InParallel(int(muscles.size()), [&](int from, int to) {
        for (size_t i = size_t(from); i < size_t(to); ++i) {
            const Structure& deeper = *muscles[i].structure;
            std::vector<Facet> facets;
            for (const Placed& other : muscles) {
                // Each pair is measured once, from the muscle of the lower layer. Muscles of the
                // same layer are not compared.
                if (other.structure->level <= deeper.level) continue;
                if (!solids.IsExamined(deeper) && !solids.IsExamined(*other.structure)) continue;
                if (!solids.Of(muscles[i]).Bounds().Meets(solids.Of(other).Bounds())) continue;
                // Made for the first neighbour that gets this far, then used for the others.
                if (facets.empty()) facets = FacetsOf(solids.Of(muscles[i]));
                const Cover cover = CoverOf(facets, solids.Of(other));
                // With 5 cm2 over and 8 under, the order is right on the whole and nothing is
                // reported.
                if (cover.over < Small || cover.over < cover.under) continue;
                found[i].push_back({"over its cover", muscles[i].Id(),
                                    muscles[i].Id() + Line(" (layer %d) lies over ", deeper.level) + other.Id() +
                                        Line(" (layer %d) with %.1f cm2, and under it with %.1f",
                                             other.structure->level, cover.over, cover.under),
                                    cover.over, cover.at, other.structure->id});
            }
        }
    });
    // Each muscle has its own list, so the threads need no lock and the order does not depend on
    // them.
    std::vector<Fault> faults;
    for (const auto& some : found) faults.insert(faults.end(), some.begin(), some.end());
    return faults;
}

}  // namespace sample
