#include "examination/Layers.h"

#include "examination/Each.h"
#include "examination/Outwards.h"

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
        const Vec at = (a + b + c) / 3.f, out = TowardsSkin(at), face = 0.5f * glm::cross(b - a, c - a);
        if (const float area = glm::dot(face, out); std::abs(area) > Facing * glm::length(face))
            facets.push_back({at, out, area});
    }
    return facets;
}

// Whether the muscle begins right behind the place, seen in that direction.
bool TouchesAlong(const Solid& muscle, Vec at, Vec direction) {
    constexpr float Touching = 0.5f;
    const std::vector<float> crossings = muscle.Crossings(at, direction);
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
    const Box box = other.Bounds().Grown(0.8f);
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

std::vector<Fault> OverTheirCover(const Solids& solids, const std::filesystem::path& tables) {
    constexpr float Small = 2.5f;
    const std::vector<TableRow> allowed = ReadTable(tables / "covers.tsv");
    const auto isRight = [&](const Structure& deeper, const Structure& higher) {
        return std::ranges::any_of(allowed, [&](const TableRow& row) {
            return Matches(deeper, row.at("structure")) && Matches(higher, row.at("over"));
        });
    };
    std::vector<Placed> muscles = solids.All("muscular");
    std::erase_if(muscles, [&](const Placed& muscle) { return solids.IsMirrored(muscle, muscle); });
    return FaultsOfEach(muscles, [&](const Placed& muscle) {
        const Structure& deeper = *muscle.structure;
        std::vector<Fault> faults;
        std::vector<Facet> facets;
        for (const Placed& other : muscles) {
            const Structure& higher = *other.structure;
            if (higher.level <= deeper.level || !(solids.IsExamined(deeper) || solids.IsExamined(higher)) ||
                !solids.Of(muscle).Bounds().Meets(solids.Of(other).Bounds()) || isRight(deeper, higher))
                continue;
            if (facets.empty()) facets = FacetsOf(solids.Of(muscle));
            const Cover cover = CoverOf(facets, solids.Of(other));
            if (cover.over > std::max(Small, cover.under))
                faults.push_back({"over its cover", muscle.Id(),
                                  muscle.Id() + Line(" (layer %d) lies over ", deeper.level) + other.Id() +
                                      Line(" (layer %d), over %.1f cm2", higher.level, cover.over),
                                  cover.over, cover.at, higher.id});
        }
        return faults;
    });
}

}  // namespace sample
