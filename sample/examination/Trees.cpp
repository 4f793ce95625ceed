/*
 * Checks that the pieces of each tree are connected to its roots. HangingOnNothing gathers the
 * pieces of the roots and then those of the members, PartsOf groups those that touch, directly or
 * by way of others, and each group apart from the roots becomes one fault, for which Loose finds
 * the nearest piece of the trunk. The order of the pieces matters: the roots come first, and the
 * groups point into the list, so it must not change afterwards.
 */
#include "examination/Trees.h"

#include "sculpt/Groups.h"
#include "sculpt/Parallel.h"

namespace sample {
namespace {

constexpr float Touching = 0.1f;

// What hangs together, and what it hangs on; both as in the tables.
struct Tree {
    // Lists of names, parted by commas, as Solids::All takes them.
    const char *members, *roots;
};
constexpr Tree Trees[] = {
    {"arterial", "Chambers of the heart"},
    {"venous", "Chambers of the heart,Liver"},  // the portal vein ends in the liver
    {"Cranial nerves,Spinal nerves and plexuses,Autonomic nervous system", "cns"},
};

struct Piece {
    Placed of;
    std::unique_ptr<Solid> solid;
};

std::vector<Piece> PiecesOf(const std::vector<Placed>& all, const Solids& solids) {
    // Each structure has a slot of its own, so the threads need no lock and the order does not
    // depend on which is done first.
    std::vector<std::vector<Piece>> found(all.size());
    InParallel(int(all.size()), [&](int from, int to) {
        for (size_t i = size_t(from); i < size_t(to); ++i)
            for (auto& triangles : ConnectedIn(solids.Of(all[i]).Triangles()))
                found[i].push_back({all[i], std::make_unique<Solid>(std::move(triangles))});
    });
    std::vector<Piece> pieces;
    for (auto& some : found) std::ranges::move(some, std::back_inserter(pieces));
    return pieces;
}

struct Gap {
    float width = 1e9f;
    Vec at{0};
    // Null as long as nothing nearer than the given width was found.
    const Piece* to = nullptr;
};

Gap GapBetween(const Piece& one, const Piece& other, float most) {
    Gap gap{most};
    // Measures from the points of `one` to the surface of `other`, so swapping the two can give
    // another width. A point inside counts as 0. The box is asked first, since it can rule a point
    // out cheaply.
    for (Vec p : one.solid->Points())
        if (DistanceTo(other.solid->Bounds(), p) < gap.width)
            if (const float width = other.solid->Contains(p) ? 0 : glm::distance(other.solid->NearestTo(p), p);
                width < gap.width)
                gap = {width, p, &other};
    return gap;
}

using Part = std::vector<const Piece*>;

// What hangs together; the first `roots` pieces do, and so come first.
std::vector<Part> PartsOf(const std::vector<Piece>& pieces, size_t roots) {
    std::vector<std::vector<uint32_t>> touched(pieces.size());
    // Roots are not measured from, as they are joined anyway. Two members are tried both ways, and
    // a touch found from either side joins them.
    InParallel(int(pieces.size() - roots), [&](int from, int to) {
        for (size_t i = roots + size_t(from); i < roots + size_t(to); ++i)
            for (uint32_t k = 0; k < pieces.size(); ++k)
                if (k != i && GapBetween(pieces[i], pieces[k], Touching).to) touched[i].push_back(k);
    });
    // The groups are shared, so the joining waits until the threads are done.
    Groups groups(pieces.size());
    for (uint32_t i = 0; i < pieces.size(); ++i) {
        // Makes one trunk of all roots, even where they do not touch each other, as with the heart
        // and the liver.
        if (i < roots) groups.Join(i, 0);
        for (uint32_t k : touched[i]) groups.Join(i, k);
    }
    std::map<uint32_t, Part> parts;
    for (uint32_t i = 0; i < pieces.size(); ++i) parts[groups.Of(i)].push_back(&pieces[i]);
    // Takes the group of piece 0 out first, so that the trunk is at index 0. There must be at
    // least one piece.
    std::vector<Part> all{parts.extract(groups.Of(0)).mapped()};
    for (auto& [group, part] : parts) all.push_back(std::move(part));
    return all;
}

Fault Loose(const Part& part, const Part& trunk) {
    Gap least;
    const Piece* from = part[0];
    // The least width so far is the limit for the next pair, so the search gets narrower as it
    // goes and a later pair wins just when it is nearer.
    for (const Piece* piece : part)
        for (const Piece* other : trunk)
            if (const Gap gap = GapBetween(*piece, *other, least.width); gap.to) least = gap, from = piece;
    const std::string id = from->of.Id(), others = part.size() > 1 ? Line(", with %zu more", part.size() - 1) : "";
    return {"on nothing", id,       id + " hangs on nothing, next to it is " + least.to->of.Id() + others,
            least.width,  least.at, least.to->of.structure->id};
}

}  // namespace

std::vector<Fault> HangingOnNothing(const Solids& solids) {
    std::vector<Fault> faults;
    for (const Tree& tree : Trees) {
        const std::vector<Placed> members = solids.All(tree.members);
        // One examined member is enough to need the whole tree, since it may hang on the roots by
        // way of the others.
        if (std::ranges::none_of(members, [&](const Placed& one) { return solids.IsExamined(*one.structure); }))
            continue;
        std::vector<Piece> pieces = PiecesOf(solids.All(tree.roots), solids);
        const size_t roots = pieces.size();
        std::ranges::move(PiecesOf(members, solids), std::back_inserter(pieces));
        const std::vector<Part> parts = PartsOf(pieces, roots);
        for (size_t i = 1; i < parts.size(); ++i) faults.push_back(Loose(parts[i], parts[0]));
    }
    return faults;
}

}  // namespace sample
