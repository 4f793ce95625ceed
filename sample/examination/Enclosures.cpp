#include "examination/Enclosures.h"

#include "sculpt/Parallel.h"

namespace sample {
namespace {

// How deep a structure's surface lies within something, and over which length.
struct Sunken {
    float depth = 0;
    Vec at{0};
    Box where;  // all of it that lies deeper than the limit
};

Sunken Overlap(const Solid& one, const Solid& other, float limit) {
    Sunken sunken;
    const Box box = other.Bounds();
    for (Vec p : one.Points()) {
        if (glm::any(glm::lessThan(p, box.low + limit)) || glm::any(glm::greaterThan(p, box.high - limit))) continue;
        if (!other.Contains(p)) continue;
        const float depth = glm::distance(other.NearestTo(p), p);
        if (depth > limit) sunken.where.Add(p);
        if (depth > sunken.depth) sunken.depth = depth, sunken.at = p;
    }
    return sunken;
}

using Pairs = std::set<std::pair<const Structure*, const Structure*>>;

// Both ways round: which of the two lies in the other is a matter of taste.
Pairs PairsOf(const std::vector<Enclosure>& enclosures, const std::vector<Placed>& all) {
    std::set<const Structure*> structures;
    for (const Placed& placed : all) structures.insert(placed.structure);
    std::map<std::string, std::vector<const Structure*>> named;
    const auto find = [&](const std::string& name) -> const std::vector<const Structure*>& {
        const auto [entry, isNew] = named.try_emplace(name);
        if (isNew)
            std::ranges::copy_if(structures, std::back_inserter(entry->second),
                                 [&](const Structure* s) { return Matches(*s, name); });
        return entry->second;
    };
    Pairs pairs;
    for (const Enclosure& enclosure : enclosures)
        for (const Structure* one : find(enclosure.structure))
            for (const Structure* other : find(enclosure.in)) pairs.insert({one, other}), pairs.insert({other, one});
    return pairs;
}

// Nobody has the organs of both sexes, and what is the mirror image of another pair is known.
bool AreMeasured(const Placed& one, const Placed& other, const Solids& solids) {
    const Structure &a = *one.structure, &b = *other.structure;
    return (solids.IsExamined(a) || solids.IsExamined(b)) && (&a == &b || !solids.IsMirrored(one, other)) &&
           (a.sex == b.sex || a.sex.empty() || b.sex.empty());
}

}  // namespace

std::vector<Enclosure> ReadEnclosures(const std::filesystem::path& tables) {
    std::vector<Enclosure> enclosures;
    for (const TableRow& row : ReadTable(tables / "enclosures.tsv"))
        if (row.at("in") == "its bones")
            for (const TableRow& hold : ReadTable(tables / "attachments.tsv"))
                enclosures.push_back({hold.at("muscle"), hold.at("bone"), false});
        else
            for (const std::string& structure : NamesIn(row.at("structure")))
                for (const std::string& in : NamesIn(row.at("in")))
                    enclosures.push_back({structure, in, row.at("must") == "1"});
    return enclosures;
}

std::vector<Fault> LyingInOthers(const std::vector<Enclosure>& allowed, const Solids& solids) {
    constexpr float Deep = 0.3f;
    const std::vector<Placed> all = solids.All(Tissues);
    const Pairs belonging = PairsOf(allowed, all);
    std::vector<std::vector<Fault>> found(all.size());
    const auto look = [&](const Placed& one, const Placed& other) -> std::vector<Fault> {
        const Structure &a = *one.structure, &b = *other.structure;
        const Solid &first = solids.Of(one), &second = solids.Of(other);
        if (!first.Bounds().Meets(second.Bounds()) || belonging.count({&a, &b})) return {};
        const Sunken in = Overlap(first, second, Deep), around = Overlap(second, first, Deep);
        const bool isInside = in.depth >= around.depth;
        const Sunken& worst = isInside ? in : around;
        if (worst.depth <= Deep) return {};
        const Placed &inner = isInside ? one : other, &outer = isInside ? other : one;
        return {{"in another", inner.Id(),
                 inner.Id() + " lies in " + outer.Id() + Line(", over %.1f cm", glm::length(worst.where.Size())),
                 worst.depth, worst.at, outer.structure->id}};
    };
    InParallel(int(all.size()), [&](int from, int to) {
        for (size_t i = size_t(from); i < size_t(to); ++i)
            for (size_t k = 0; k < i; ++k)
                if (AreMeasured(all[i], all[k], solids))
                    for (const Fault& fault : look(all[i], all[k])) found[i].push_back(fault);
    });
    return Joined(found);
}

std::vector<Fault> ThroughTheSkin(const Solids& solids) {
    constexpr float Seen = 0.05f;
    const std::vector<Placed> skins = solids.All("integumentary");
    if (skins.empty()) return {};
    // What a man alone has may lie under skin that he alone has.
    const auto heightOver = [&](const Structure& structure, Vec p) {
        float lowest = std::numeric_limits<float>::max();
        for (const Placed& skin : skins)
            if (const std::string& sex = skin.structure->sex; sex.empty() || sex == structure.sex)
                lowest = std::min(lowest, solids.Of(skin).DistanceTo(p));
        return lowest;
    };
    const std::vector<Placed> all = solids.All(Tissues);
    std::vector<std::vector<Fault>> found(all.size());
    InParallel(int(all.size()), [&](int from, int to) {
        for (size_t i = size_t(from); i < size_t(to); ++i) {
            if (!solids.IsExamined(*all[i].structure) || solids.IsMirrored(all[i], all[i])) continue;
            Sunken out;
            for (Vec p : solids.Of(all[i]).Points()) {
                const float height = heightOver(*all[i].structure, p);
                if (height > Seen) out.where.Add(p);
                if (height > out.depth) out.depth = height, out.at = p;
            }
            if (out.depth > Seen)
                found[i].push_back({"through the skin", all[i].Id(),
                                    all[i].Id() + Line(" comes through, over %.1f cm", glm::length(out.where.Size())),
                                    out.depth, out.at, skins[0].structure->id});
        }
    });
    return Joined(found);
}

}  // namespace sample
