/*
 * Tests whether the solid of an opening sits at its bones and has bone around a free middle.
 * FalseOpenings first measures the gap to the bones that the table names, and goes on to the shape
 * only if none of them is too far off. For the shape, PlugOf derives a centre and three axes from
 * the points, and IsHollow looks along an axis for the ring of bone. Four axes are tried in both
 * directions, and one success is enough.
 */
#include "examination/Openings.h"

#include "examination/Each.h"

namespace sample {
namespace {

// The opening's own axes: the bone lies around it, seen along one of them.
struct Plug {
    Vec centre{0};
    Vec length, wide, flat;
};

// The direction in which the points lie farthest apart, among those at right angles to `apartFrom`.
Vec Longest(const std::vector<Vec>& points, Vec centre, Vec apartFrom) {
    // The start must not be parallel to `apartFrom`, or nothing would be left of it once that part
    // is taken out. Where `apartFrom` runs mostly along x, the start leans towards y instead.
    Vec axis = glm::abs(apartFrom.x) < 0.7f ? Vec(1, 0.3f, 0.2f) : Vec(0.2f, 1, 0.3f);
    // Each round weighs the points by how far they lie along the axis, which pulls it towards
    // their widest spread. The part along `apartFrom` is taken out every time, so that rounding
    // cannot bring it back.
    for (int i = 0; i < 30; ++i) {
        axis -= apartFrom * glm::dot(axis, apartFrom);
        Vec next(0);
        for (Vec p : points) next += (p - centre) * glm::dot(p - centre, axis);
        axis = glm::normalize(next - apartFrom * glm::dot(next, apartFrom));
    }
    return axis;
}

// Of an opening that is a group of like ones, as in a sieve, the plug of one.
Plug PlugOf(const Solid& opening, int pieces) {
    Plug plug;
    std::vector<Vec> points = opening.Points();
    if (pieces > 1) {
        // Sorted by distance from one point, its neighbours come first and stand for one piece: of
        // 600 points in 6 pieces, 100 stay. The lambda holds a copy of that point, because sorting
        // moves the elements.
        std::ranges::sort(points, {}, [one = points.front()](Vec p) { return glm::distance(p, one); });
        points.resize(std::max<size_t>(points.size() / size_t(pieces), 4));
    }
    for (Vec p : points) plug.centre += p / float(points.size());
    // The zero vector takes nothing out, so this axis is free. The next is held at right angles to
    // it, which makes the cross product a third one.
    plug.length = Longest(points, plug.centre, Vec(0));
    plug.wide = Longest(points, plug.centre, plug.length);
    plug.flat = glm::cross(plug.length, plug.wide);
    return plug;
}

bool IsInBone(const std::vector<const Solid*>& bones, Vec p) {
    return std::ranges::any_of(bones, [&](const Solid* bone) { return bone->Contains(p); });
}

// Whether the bone stands around the plug, but not in its middle, when one looks along `axis`. Where the plug fills
// only the notch of one bone, the other stands further off.
bool IsHollow(const Solid& opening, const Plug& plug, Vec axis, const std::vector<const Solid*>& bones) {
    constexpr int Directions = 12, Most = Directions * 2 / 3;
    constexpr float Walls[] = {0.1f, 0.5f}, Depth = 0.1f, Reach = 0.3f;
    // `axis` must not run along plug.length, or nothing would be left to normalize; the caller
    // passes axes at right angles to it.
    const Vec side = glm::normalize(plug.length - axis * glm::dot(plug.length, axis)), other = glm::cross(axis, side);
    const bool isWithin = opening.Contains(plug.centre);
    std::vector<std::vector<Vec>> around;
    for (int i = 0; i < Directions; ++i) {
        const float angle = 6.2831853f * float(i) / Directions;
        const Vec way = side * std::cos(angle) + other * std::sin(angle);
        float rim = 0;
        // From a centre inside the opening, the first crossing ahead is the rim. From a centre
        // outside, it is the last one: 0.2 and 0.6 give 0.6.
        for (float t : opening.Crossings(plug.centre, way))
            if (t > 0 && (rim == 0 || !isWithin)) rim = t;
        around.push_back({way * (rim + Walls[0]), way * (rim + Walls[1])});
    }
    // The ring of bone need not stand level with the centre, so the test slides along the axis.
    for (float height = -Reach; height <= Reach; height += 0.05f) {
        const Vec middle = plug.centre + axis * height;
        // The space just behind the middle has to be free as well, but the bone may begin ahead of
        // it. So a pit passes from one direction only, which is why the caller also tries the
        // opposite axis.
        if (IsInBone(bones, middle) || IsInBone(bones, middle - axis * Depth)) continue;
        const auto meetsBone = [&](const std::vector<Vec>& ways) {
            return std::ranges::any_of(ways, [&](Vec way) { return IsInBone(bones, middle + way); });
        };
        // Eight of the twelve directions suffice, so the ring may have a gap. A direction counts
        // if there is bone at either of its two distances beyond the rim.
        if (std::ranges::count_if(around, meetsBone) >= Most) return true;
    }
    return false;
}

}  // namespace

std::vector<Fault> FalseOpenings(const Solids& solids, const std::filesystem::path& tables) {
    constexpr float Touching = 0.1f;
    std::map<std::string, std::set<std::string>> bonesOf;
    for (const TableRow& row : ReadTable(tables / "parts.tsv"))
        if (!row.at("foramen").empty()) bonesOf[row.at("foramen")].insert(row.at("structure"));
    const std::vector<Placed> openings = solids.All("skeletal_foramen"), all = solids.All("Bones of the skull");
    return FaultsOfEach(openings, [&](const Placed& placed) -> std::vector<Fault> {
        if (!solids.IsExamined(*placed.structure) || solids.IsMirrored(placed, placed)) return {};
        const Solid& opening = solids.Of(placed);
        const Plug plug = PlugOf(opening, placed.structure->pieces);
        std::vector<const Solid*> around;
        for (const Placed& bone : all)
            if (solids.Of(bone).Bounds().Meets(opening.Bounds().Grown(1))) around.push_back(&solids.Of(bone));
        std::vector<Fault> faults;
        for (const std::string& name : bonesOf[placed.structure->id]) {
            if (!solids.Has(name)) continue;
            const Solid& bone = solids.Of({name}, placed.side);
            float gap = 1e9f;
            for (Vec p : opening.Points()) gap = std::min(gap, bone.DistanceTo(p));
            if (gap > Touching)
                faults.push_back(
                    {"opening", placed.Id(), placed.Id() + " does not lie in " + name, gap, plug.centre, name});
        }
        if (!faults.empty()) return faults;
        // All four are at right angles to the length and 45 degrees apart. The diagonals are about
        // 1.4 long, hence the normalizing below.
        const Vec axes[] = {plug.flat, plug.wide, plug.flat + plug.wide, plug.flat - plug.wide};
        if (std::ranges::none_of(axes, [&](Vec axis) {
                axis = glm::normalize(axis);
                return IsHollow(opening, plug, axis, around) || IsHollow(opening, plug, -axis, around);
            }))
            faults.push_back({"opening", placed.Id(), placed.Id() + " is neither a hole nor a pit", 0, plug.centre});
        return faults;
    });
}

}  // namespace sample
