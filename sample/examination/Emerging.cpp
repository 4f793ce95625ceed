/*
 * Cuts off what reaches out of an organ from the structures that the table confines to it, and
 * reports the pieces that nothing explains. A row of enclosures.tsv counts here if its "in" begins
 * with OnlyIn. PiecesOutside yields the outer surface in connected pieces. A piece is excused if
 * it is small, or if Touches finds it at another structure that IsTrunk accepts as its origin.
 */
#include "examination/Emerging.h"

#include "examination/Each.h"
#include "examination/Enclosures.h"

namespace sample {
namespace {

using Lobes = std::vector<const Solid*>;

// The pieces of a structure that lie outside an organ.
std::vector<Solid> PiecesOutside(const Lobes& organ, const Solid& one) {
    constexpr float Seen = 0.1f;
    std::vector<Solid::Triangle> outside;
    for (const Solid::Triangle& t : one.Triangles()) {
        // A triangle that crosses the border of the organ goes by its middle alone. It has to be
        // away from all lobes, so what passes from one lobe into the next is not outside.
        const Vec middle = (t[0] + t[1] + t[2]) / 3.f;
        if (std::ranges::all_of(organ, [&](const Solid* lobe) { return lobe->DistanceTo(middle) > Seen; }))
            outside.push_back(t);
    }
    std::vector<Solid> pieces;
    for (auto& triangles : ConnectedIn(outside)) pieces.emplace_back(std::move(triangles));
    return pieces;
}

bool Touches(const Solid& piece, const Solid& other) {
    constexpr float Touching = 0.2f;
    // The boxes are asked first to spare the search over the surface.
    return piece.Bounds().Grown(Touching).Meets(other.Bounds()) && std::ranges::any_of(piece.Points(), [&](Vec p) {
               return DistanceTo(other.Bounds(), p) < Touching && other.DistanceTo(p) < Touching;
           });
}

// What the branches within an organ may come from: the next of their system, or an atrium.
bool IsTrunk(const Structure& trunk, const Structure& branch) {
    return trunk.system == branch.system || (branch.system == "venous" && Matches(trunk, "atrium *"));
}

}  // namespace

std::vector<Fault> ComingOut(const Solids& solids, const std::filesystem::path& tables) {
    constexpr float Small = 0.3f;
    std::vector<Fault> faults;
    for (const TableRow& row : ReadTable(tables / "enclosures.tsv")) {
        if (!row.at("in").starts_with(OnlyIn)) continue;
        const std::string organ = row.at("in").substr(OnlyIn.size());
        Lobes lobes;
        for (const Placed& lobe : solids.All(organ)) lobes.push_back(&solids.Of(lobe));
        std::vector<Placed> trunks = solids.All("arterial,venous,respiratory,urogenital,atrium *");
        // The structures of the row and the organ itself must not count as trunks: a piece touches
        // the structure it was cut from, so that each would excuse itself.
        std::erase_if(trunks, [&](const Placed& trunk) {
            return Matches(*trunk.structure, row.at("structure")) || Matches(*trunk.structure, organ);
        });
        const auto look = [&](const Placed& one) {
            std::vector<Fault> found;
            for (const Solid& piece : PiecesOutside(lobes, solids.Of(one)))
                if (piece.Area() > Small && std::ranges::none_of(trunks, [&](const Placed& trunk) {
                        return IsTrunk(*trunk.structure, *one.structure) && Touches(piece, solids.Of(trunk));
                    }))
                    found.push_back({"out of its organ", one.Id(),
                                     one.Id() + " comes out of " + organ + Line(", over %.1f cm2", piece.Area()),
                                     piece.Area(), piece.Points()[0]});
            return found;
        };
        std::ranges::move(FaultsOfEach(solids.All(row.at("structure")), look), std::back_inserter(faults));
    }
    return faults;
}

}  // namespace sample
