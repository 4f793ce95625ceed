/*
 * Compares muscles with each other and with the bands, pair by pair, to find those that lie in the
 * wrong order. FacetsOf gives the triangles of one muscle a signed area, and CoverOf adds up where
 * the other one begins right outside or right inside of them. The judge in FalseLayers weighs the
 * two sums: between unlike layers the order has to be right, while within a layer, or at a band, a
 * crossing has to be told in the courses.
 */
#include "examination/Layers.h"
#include "examination/Enclosures.h"

#include "examination/Courses.h"
#include "examination/Each.h"
#include "examination/Outwards.h"
#include "examination/Points.h"

namespace sample {
namespace {

// A piece of a muscle's surface: the way to the skin from there, and how much of it is seen along that way.
struct Facet {
    Vec at, out;
    float area;  // below zero: it looks inwards
};

std::vector<Facet> FacetsOf(const Solid& muscle) {
    constexpr float Facing = 0.5f;  // what lies beside it neither covers it nor is covered
    std::vector<Facet> facets;
    for (const auto& [a, b, c] : muscle.Triangles()) {
        // Half the cross product is as long as the triangle's area, so its product with `out` is
        // the area as seen from the skin, negative where the surface looks inwards. Facing drops
        // triangles tilted by 60 degrees or more: one of 2 cm2 has to show more than 1.
        const Vec at = (a + b + c) / 3.f, out = TowardsSkin(at), face = 0.5f * glm::cross(b - a, c - a);
        if (const float area = glm::dot(face, out); std::abs(area) > Facing * glm::length(face))
            facets.push_back({at, out, area});
    }
    return facets;
}

// Whether the muscle begins right behind the place, seen in that direction.
bool TouchesAlong(const Solid& muscle, Vec at, Vec direction) {
    constexpr float Touching = 0.5f;
    // The crossings are read in pairs, into the muscle and out of it. With -0.3 and 1.2 it
    // touches; with 0.8 and 2 it begins too far off, and with -0.4 and -0.1 it ends before the
    // place.
    const std::vector<float> crossings = muscle.Crossings(at, direction);
    for (size_t i = 0; i + 1 < crossings.size(); i += 2)
        if (std::abs(crossings[i]) < Touching && crossings[i + 1] > 0) return true;
    return false;
}

struct Cover {
    float over = 0, under = 0;  // square centimetres
    Vec at{0};                  // a place where it is so
};

Cover CoverOf(const std::vector<Facet>& facets, const Solid& other) {
    Cover cover;
    // This is more than the 0.5 within which TouchesAlong accepts a beginning, so the box drops no
    // facet that could touch.
    const Box box = other.Bounds().Grown(0.8f);
    for (const auto& [at, out, area] : facets) {
        if (glm::any(glm::lessThan(at, box.low)) || glm::any(glm::greaterThan(at, box.high))) continue;
        // A facet that looks inwards searches inwards: if the other muscle begins there, the facet
        // lies over it.
        if (!TouchesAlong(other, at, area < 0 ? -out : out)) continue;
        if (area < 0)
            cover.over -= area, cover.at = at;
        else
            cover.under += area, cover.at = cover.over > 0 ? cover.at : at;
    }
    return cover;
}

}  // namespace

std::vector<Fault> FalseLayers(const Solids& solids, const std::filesystem::path& tables) {
    constexpr float Small = 0.5f, Narrow = 0.25f;  // as a tendon under a band
    const std::vector<TableRow> allowed = ReadTable(tables / "covers.tsv");
    const auto isRight = [&](const Structure& deeper, const Structure& higher) {
        return std::ranges::any_of(allowed, [&](const TableRow& row) {
            return Matches(deeper, row.at("structure")) && Matches(higher, row.at("over"));
        });
    };
    // A pair is kept with the lesser id first, so a row counts whichever of the two it is about.
    // Only relations that are directions tell an order.
    std::set<std::pair<std::string, std::string>> told;
    for (const Statement& statement : ReadCourses(tables))
        if (Directions().count(statement.relation))
            told.insert(std::minmax(statement.structure.id, statement.other->id));
    const auto judge = [&](const Placed& deeper, const Placed& higher, const Cover& cover) -> std::vector<Fault> {
        const bool isBand = Matches(*higher.structure, Bands);
        if (isBand || deeper.structure->level == higher.structure->level) {
            // The levels give no order here, so being over and being under both count as crossing.
            const float crossed = cover.over + cover.under;
            if (crossed <= (isBand ? Narrow : Small) ||
                told.count(std::minmax(deeper.structure->id, higher.structure->id)))
                return {};
            return {{"order not told", deeper.Id(),
                     deeper.Id() + " crosses " + higher.Id() + Line(", over %.1f cm2", crossed), crossed, cover.at,
                     higher.structure->id}};
        }
        // The deeper muscle is at fault only if it covers more than it is covered. Over 1.2 and
        // under 0.8 is reported; over 0.8 and under 1.2 is not.
        if (cover.over <= std::max(Small, cover.under)) return {};
        return {{"over its cover", deeper.Id(),
                 deeper.Id() + Line(" (layer %d) lies over ", deeper.structure->level) + higher.Id() +
                     Line(" (layer %d), over %.1f cm2", higher.structure->level, cover.over),
                 cover.over, cover.at, higher.structure->id}};
    };
    const auto onOneSide = [&](const char* names) {
        std::vector<Placed> all = solids.All(names);
        std::erase_if(all, [&](const Placed& one) { return solids.IsMirrored(one, one); });
        return all;
    };
    const std::vector<Placed> muscles = onOneSide("muscular"), bands = onOneSide(Bands);
    std::vector<Placed> others = muscles;
    others.insert(others.end(), bands.begin(), bands.end());
    return FaultsOfEach(muscles, [&](const Placed& muscle) {
        const Structure& deeper = *muscle.structure;
        std::vector<Fault> faults;
        std::vector<Facet> facets;
        for (const Placed& other : others) {
            const Structure& higher = *other.structure;
            // Two muscles are judged from the one of the lower level, or of the lesser id at equal
            // levels, so that the pair does not come up twice. A band counts as the higher one
            // whatever its level.
            const bool isFirst =
                Matches(higher, Bands) || std::tie(deeper.level, deeper.id) < std::tie(higher.level, higher.id);
            if (!isFirst || !AreMeasured(muscle, other, solids) ||
                !solids.Of(muscle).Bounds().Meets(solids.Of(other).Bounds()) || isRight(deeper, higher))
                continue;
            // The facets are made once for a muscle, and only if some neighbour has passed the
            // tests above.
            if (facets.empty()) facets = FacetsOf(solids.Of(muscle));
            for (const Fault& fault : judge(muscle, other, CoverOf(facets, solids.Of(other)))) faults.push_back(fault);
        }
        return faults;
    });
}

}  // namespace sample
