/*
 * Measures how deep structures lie in one another and how far they stand out of the skin, and
 * knows which pairs the tables allow to overlap. ReadEnclosures turns the rows into single
 * statements, Allowances resolves their names into pairs of structures, and LyingInOthers measures
 * the pairs that are left with ReachInto. Allowances looks pairs up by address, so it has to be
 * built from the very structures that the solids refer to, and these must stay where they are.
 */
#include "examination/Enclosures.h"

#include "examination/Each.h"

namespace sample {
namespace {

// How far a structure reaches into something, or out of it.
struct Reach {
    float most = 0;
    Vec at{0};
    void Add(Vec p, float reach, float limit) {
        if (reach > limit) _beyond.Add(p);
        if (reach > most) most = reach, at = p;
    }
    // Of all that lies beyond the limit.
    float Length() const { return glm::length(_beyond.Size()); }

private:
    // Length() is the diagonal of this box, so two points beyond the limit that lie 3 cm apart
    // give 3 cm, whatever is between them. It is asked for only once `most` has passed the limit,
    // when at least one point is in the box.
    Box _beyond;
};

Reach ReachInto(const Solid& other, const Solid& one, float limit) {
    Reach reach;
    // A point nearer than the limit to a side of the box is also nearer than that to the surface,
    // as the solid ends within its box. Leaving such points out loses nothing that could be a
    // fault.
    const Box box = other.Bounds().Grown(-limit);
    for (Vec p : one.Points())
        if (DistanceTo(box, p) == 0 && other.Contains(p)) reach.Add(p, glm::distance(other.NearestTo(p), p), limit);
    return reach;
}

// Vessels and nerves are thin: a whole stretch of one would disappear in a bone or an organ before it lies deep there.
float DeepestOf(const Structure& one, const Structure& other) {
    // The order of the two does not matter: an artery and a bone get 0.15 either way, an artery
    // and a vein 0.3, since neither of them is flesh here.
    constexpr float Usual = 0.3f, OfTubes = 0.15f;
    const auto isTubeInFlesh = [](const Structure& tube, const Structure& around) {
        return Matches(tube, "arterial,venous,nervous") &&
               Matches(around, "skeletal,digestive,urogenital,respiratory,endocryn");
    };
    return isTubeInFlesh(one, other) || isTubeInFlesh(other, one) ? OfTubes : Usual;
}

std::pair<Enclosure::Kind, std::string> KindAndName(const std::string& in) {
    const std::string through = "through ";
    // "through liver" gives Through and "liver", "only liver" gives In and "liver". That it was
    // "only" is lost here; ComingOut reads the table for itself.
    if (in.starts_with(through)) return {Enclosure::Through, in.substr(through.size())};
    return {Enclosure::In, in.starts_with(OnlyIn) ? in.substr(OnlyIn.size()) : in};
}

}  // namespace

bool AreMeasured(const Placed& one, const Placed& other, const Solids& solids) {
    const Structure &a = *one.structure, &b = *other.structure;
    // A mirrored pair is left out unless both are the same structure, so that its two sides are
    // still measured against each other. An empty sex goes with either.
    return (solids.IsExamined(a) || solids.IsExamined(b)) && (&a == &b || !solids.IsMirrored(one, other)) &&
           (a.sex == b.sex || a.sex.empty() || b.sex.empty());
}

std::vector<Enclosure> ReadEnclosures(const std::filesystem::path& tables) {
    std::vector<Enclosure> enclosures;
    // This row stands for the whole table of attachments: a muscle may lie in the bones it is
    // attached to, over any length. Its other columns are not read.
    for (const TableRow& row : ReadTable(tables / "enclosures.tsv"))
        if (row.at("in") == "its bones")
            for (const TableRow& hold : ReadTable(tables / "attachments.tsv"))
                enclosures.push_back({hold.at("muscle"), hold.at("bone"), Enclosure::In, false, Allowances::Any});
        else
            for (const std::string& structure : NamesIn(row.at("structure")))
                for (const std::string& in : NamesIn(row.at("in"))) {
                    const auto [kind, name] = KindAndName(in);
                    enclosures.push_back({structure, name, kind, row.at("must") == "1",
                                          row.at("cm").empty() ? Allowances::Any : std::stof(row.at("cm"))});
                }
    return enclosures;
}

Allowances::Allowances(const std::vector<Enclosure>& enclosures, const std::vector<Structure>& structures,
                       Enclosure::Kind kind) {
    std::map<std::string, std::vector<const Structure*>> named;
    const auto find = [&](const std::string& name) -> const std::vector<const Structure*>& {
        const auto [entry, isNew] = named.try_emplace(name);
        if (isNew)
            for (const Structure& s : structures)
                if (Matches(s, name)) entry->second.push_back(&s);
        return entry->second;
    };
    const auto allow = [&](const Structure* one, const Structure* other, float length) {
        // A new entry starts at 0, and of several statements about a pair the most generous holds:
        // after 2 cm and Any it is Any.
        float& most = _lengths[{one, other}];
        most = std::max(most, length);
    };
    for (const Enclosure& enclosure : enclosures)
        for (const Structure* one :
             enclosure.kind == kind ? find(enclosure.structure) : std::vector<const Structure*>())
            for (const Structure* other : find(enclosure.in))
                allow(one, other, enclosure.length), allow(other, one, enclosure.length);
}

float Allowances::LengthOf(const Structure& one, const Structure& other) const {
    const auto allowed = _lengths.find({&one, &other});
    return allowed == _lengths.end() ? 0 : allowed->second;
}

std::vector<Fault> LyingInOthers(const Allowances& allowed, const Solids& solids) {
    const std::vector<Placed> all = solids.All(Tissues);
    const auto look = [&](const Placed& one, const Placed& other) -> std::vector<Fault> {
        const Structure &a = *one.structure, &b = *other.structure;
        const Solid &first = solids.Of(one), &second = solids.Of(other);
        if (!first.Bounds().Meets(second.Bounds()) || allowed.LengthOf(a, b) > 0) return {};
        const float deep = DeepestOf(a, b);
        // Measured both ways, as either may be the one inside. The deeper reach decides which of
        // them is named as lying in the other.
        const Reach in = ReachInto(second, first, deep), around = ReachInto(first, second, deep);
        const bool isInside = in.most >= around.most;
        const Reach& worst = isInside ? in : around;
        if (worst.most <= deep) return {};
        const Placed &inner = isInside ? one : other, &outer = isInside ? other : one;
        return {{"in another", inner.Id(),
                 inner.Id() + " lies in " + outer.Id() + Line(", over %.1f cm", worst.Length()), worst.most, worst.at,
                 outer.structure->id}};
    };
    return FaultsOfEach(all, [&](const Placed& one) {
        std::vector<Fault> faults;
        // Going only as far as `one` itself measures each pair once and nothing against itself:
        // three structures give 0 + 1 + 2 pairs. This needs `one` to be the element of `all` and
        // not a copy, or the loop would not meet its end.
        for (const Placed* other = all.data(); other != &one; ++other)
            if (AreMeasured(one, *other, solids))
                for (const Fault& fault : look(one, *other)) faults.push_back(fault);
        return faults;
    });
}

std::vector<Fault> ThroughTheSkin(const Solids& solids) {
    constexpr float Seen = 0.05f;
    const std::vector<Placed> skins = solids.All("integumentary");
    return FaultsOfEach(solids.All(Tissues), [&](const Placed& one) -> std::vector<Fault> {
        if (skins.empty() || !solids.IsExamined(*one.structure) || solids.IsMirrored(one, one)) return {};
        // Each sex has skin of its own besides what both share, and has to cover all that it has.
        const auto heightOver = [&](Vec p, const char* wearer) {
            float lowest = 1e9f;
            for (const Placed& skin : skins)
                if (const std::string& sex = skin.structure->sex; sex.empty() || sex == wearer) {
                    if (solids.Of(skin).Contains(p)) return 0.f;
                    lowest = std::min(lowest, glm::distance(solids.Of(skin).NearestTo(p), p));
                }
            return lowest;
        };
        Reach out;
        // What has no sex is measured under both skins, so a point that only the skin of one sex
        // covers is found with the other.
        for (const char* wearer : {"m", "f"})
            if (const std::string& sex = one.structure->sex; sex.empty() || sex == wearer)
                for (Vec p : solids.Of(one).Points()) out.Add(p, heightOver(p, wearer), Seen);
        if (out.most <= Seen) return {};
        return {{"through the skin", one.Id(), one.Id() + Line(" comes through, over %.1f cm", out.Length()), out.most,
                 out.at, skins[0].structure->id}};
    });
}

}  // namespace sample
