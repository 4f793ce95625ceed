/*
 * Finds muscles, vessels, nerves and ligaments in another number of pieces than their rows say,
 * muscles that miss their bones, and pairs that one label point cannot serve. WhatIsTorn goes
 * through the models twice: first it counts pieces and gathers the muscles, then it measures from
 * the bones' painted areas to those muscles. LabelsBeside works on its own, by folding the right
 * shape over the left. Both only collect faults with a distance and a place, and change none of
 * the models they are given.
 */
#include "examination/Wholeness.h"

#include <cmath>

#include "sculpt/LabelPoint.h"
#include "sculpt/Ways.h"

namespace sample {
namespace {

// Centimetres. A muscle may sink into its bone, and covers its area only roughly.
constexpr float Touching = 0.2f;
float BesideTheArea(const PaintedArea& area) { return 0.5f + 0.3f * std::sqrt(area.size); }

struct Gap {
    float width = 0;
    Vec at{0};
    // Compares widths alone, so that the place travels along through min, max and min_element.
    bool operator<(const Gap& other) const { return width < other.width; }
};

Gap GapBetween(const std::vector<Vec>& some, const std::vector<Vec>& others) {
    // Stays this wide when either list is empty. Every point is compared with every other, so the
    // cost is the product of both sizes.
    Gap least{1e9f};
    for (Vec a : some)
        for (Vec b : others) least = std::min(least, Gap{glm::distance(a, b), a});
    return least;
}

// What has to be bridged to make the pieces one, at its widest.
Gap WidestGap(std::vector<std::vector<Vec>> pieces) {
    // A single piece leaves this as it is: no width, at the origin.
    Gap widest;
    std::vector<Vec> joined = std::move(pieces.back());
    // Grows one lump from the last piece, taking in the nearest remaining piece each time. With
    // pieces at 0, 1 and 3 on a line it starts at 3, bridges 2 to reach 1, then 1 to reach 0. The
    // answer is 2, not the 3 between the ends.
    for (pieces.pop_back(); !pieces.empty();) {
        std::vector<Gap> gaps;
        for (const auto& piece : pieces) gaps.push_back(GapBetween(piece, joined));
        const auto next = std::ranges::min_element(gaps, std::less<>());
        widest = std::max(widest, *next);
        // `gaps` runs parallel to `pieces`, so the position carries over. The points must be
        // copied before the erase, which ends the iterator's validity.
        const auto piece = pieces.begin() + (next - gaps.begin());
        joined.insert(joined.end(), piece->begin(), piece->end());
        pieces.erase(piece);
    }
    return widest;
}

float GapToBone(const Mesh& muscle, const Field& bone) {
    float least = 1e9f;
    for (size_t i = 0; i < muscle.indices.size(); i += 3) {
        const Vec a = muscle.positions[muscle.indices[i]], b = muscle.positions[muscle.indices[i + 1]],
                  c = muscle.positions[muscle.indices[i + 2]];
        // The middle is tried as well as a corner, since a large triangle may touch the bone
        // between its corners.
        least = std::min({least, bone(a), bone((a + b + c) / 3.f)});
    }
    return least;
}

}  // namespace

bool MustBeWhole(const Structure& s) {
    return s.system == "muscular" || s.system == "arterial" || s.system == "venous" || s.system == "nervous" ||
           s.system == "connective";
}

std::vector<Fault> WhatIsTorn(const std::vector<Structure>& structures, const std::vector<Model>& models) {
    std::vector<Fault> faults;
    std::map<std::string, const Structure*> whole;
    // Both sides share the row of the left one, and with it the number of pieces wanted.
    for (const Structure& s : structures)
        if (MustBeWhole(s)) whole[s.id] = whole[s.id + "_CLONED"] = &s;
    std::map<std::string, const Model*> muscles;
    for (const Model& model : models) {
        const auto structure = whole.find(model.id);
        if (structure == whole.end()) continue;
        const auto pieces = Pieces(model.mesh);
        const size_t wanted = size_t(structure->second->pieces);
        if (pieces.size() != wanted) {
            const Gap gap = WidestGap(pieces);
            faults.push_back({"torn", model.id, model.id + Line(" is in %zu pieces, not %zu", pieces.size(), wanted),
                              gap.width, gap.at});
        }
        // Gathered for all models before the bones are looked at, so a bone may come before its
        // muscle in the list.
        if (structure->second->system == "muscular") muscles[model.id] = &model;
    }
    for (const Model& bone : models)
        for (const PaintedMap& map : bone.maps)
            for (const PaintedArea& area : map.areas) {
                // "origin of m. soleus" becomes "m. soleus". Names that lead to no muscle gathered
                // above are passed over.
                const auto muscle = muscles.find(area.name.substr(area.name.find(" of ") + 4));
                if (muscle == muscles.end() || area.texels == 0) continue;
                const Mesh& mesh = muscle->second->mesh;
                const float aside = glm::distance(NearestSpot(mesh, area.pin).at, area.pin);
                const float gap = std::min(GapToBone(mesh, FieldOf(bone.id)), aside);
                // Touching the bone somewhere is not enough: with an area of 1 square centimetre,
                // a muscle 0.9 cm from the pin is reported even if its gap is 0.
                if (gap > Touching || aside > BesideTheArea(area))
                    faults.push_back(
                        {"muscle away from its bone", muscle->first,
                         area.name + ": away from " + bone.id + Line(", %.1f cm from its area there", aside),
                         std::max(gap, 0.f), area.pin});
            }
    return faults;
}

std::vector<Fault> LabelsBeside(const std::vector<Structure>& structures, const std::vector<Model>& models) {
    constexpr float Beside = 0.1f;
    std::vector<Fault> faults;
    for (const Model& model : models) {
        const auto right = std::ranges::find(models, model.id + "_CLONED", &Model::id);
        if (right == models.end()) continue;
        Mesh mirrored = right->mesh;
        for (Vec& position : mirrored.positions) position = Mirror(position);
        // Mirroring turns every triangle inside out; swapping two corners turns it back.
        for (size_t i = 0; i < mirrored.indices.size(); i += 3) std::swap(mirrored.indices[i], mirrored.indices[i + 1]);
        const bool isBranched = IsBranched(std::ranges::find(structures, model.id, &Structure::id)->system);
        if (const LabelPoint label = LabelPointOf(model.mesh, &mirrored, {0, 0, 1}, isBranched); label.off > Beside)
            faults.push_back(
                {"label beside", model.id, model.id + ": its label points beside it on one side", label.off, label.at});
    }
    return faults;
}

}  // namespace sample
