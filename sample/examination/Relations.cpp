#include "examination/Relations.h"

#include <optional>

#include "examination/Outwards.h"
#include "output/Faults.h"

namespace sample {
namespace {

// How far the other reaches beyond `p`, by the stretch of it that is nearest to `p` on the line along the direction.
std::optional<float> ReachBeyond(const Solid& other, Vec p, Vec direction) {
    const std::vector<float> crossings = other.Crossings(p, direction);
    std::optional<float> reach;
    float least = 1e9f;
    for (size_t i = 0; i + 1 < crossings.size(); i += 2)
        if (const float gap = std::max({crossings[i], -crossings[i + 1], 0.f}); gap < least)
            least = gap, reach = crossings[i + 1];
    return reach;
}

// How far `p` lies in the other, or before it instead of beyond it; zero where it lies beside it.
float LacksToBeBeyond(const Solid& other, Vec p, Vec direction) {
    constexpr float Plainly = 0.5f;
    if (const float distance = other.DistanceTo(p); distance <= 0) return -distance;
    const Vec away = p - other.NearestTo(p);
    const float before = -glm::dot(away, direction);
    if (before <= Plainly * glm::length(away)) return 0;
    return std::max(before, ReachBeyond(other, p, direction).value_or(0));
}

// Judged wherever the two are neighbours; if they are none, at their closest places.
Extreme LiesBeyond(const Points& points, const Solid& other, Direction direction) {
    constexpr float Neighbours = 1.5f;
    const auto distance = [&](Vec p) { return other.DistanceTo(p); };
    const float near = std::max(Neighbours, Least(points, distance).value + 0.01f);
    return Most(points, [&](Vec p) { return distance(p) > near ? 0 : LacksToBeBeyond(other, p, direction(p)); });
}

Extreme Closest(const Points& points, const Solid& other) {
    return Least(points, [&](Vec p) { return other.DistanceTo(p); });
}

Measured Touches(const Points& points, const Solid& other, float limit) {
    const auto [gap, at] = Closest(points, other);
    return {gap - limit, at};
}

Measured RunsAlong(const Points& points, const Solid& other, float limit) {
    const auto [gap, at] = Most(points, [&](Vec p) { return other.DistanceTo(p); });
    return {gap - limit, at};
}

Measured KeepsClear(const Points& points, const Solid& other, float limit) {
    const auto [gap, at] = Closest(points, other);
    return {-gap - limit, at};
}

Measured Reaches(const Points& points, const Solid& other, float limit) {
    const auto [gap, at] = Closest(points, other);
    return {gap + limit, at};
}

// Of the other's flat sides, which look away from the middle of the body and towards it, it covers nothing: it ends at
// the borders.
Measured LeavesFree(const Points& points, const Solid& other, float limit) {
    constexpr float Over = 0.5f, Flat = 0.97f;
    const auto [thickness, at] = Most(points, [&](Vec p) {
        const Vec away = p - other.NearestTo(p), out = glm::normalize(Vec(p.x, 0, p.z + 1.5f));
        const float distance = glm::length(away), facing = glm::dot(away, out);
        if (distance > Over || std::abs(facing) < Flat * distance || other.Contains(p)) return 0.f;
        const std::vector<float> crossings = other.Crossings(p, facing > 0 ? -out : out);
        for (size_t i = 0; i + 1 < crossings.size(); i += 2)
            if (crossings[i] > 0) return crossings[i] < 2 * Over ? crossings[i + 1] - crossings[i] : 0;
        return 0.f;
    });
    return {thickness - limit, at};
}

Measured IsAway(const Points& points, const Solid& other, float limit) {
    const auto [gap, at] = Closest(points, other);
    return {std::abs(gap - limit) - std::max(0.2f * limit, 0.3f), at};
}

// Its middle lies between the upper and the lower end of the other, or so little beyond them.
Measured IsLevel(const Points& points, const Solid& other, float limit) {
    const auto [low, lowest] = Least(points, [](Vec p) { return p.y; });
    const auto [high, highest] = Most(points, [](Vec p) { return p.y; });
    const float middle = (low + high) / 2,
                beyond = middle - std::clamp(middle, other.Bounds().low.y, other.Bounds().high.y);
    return {std::abs(beyond) - limit, lowest, Line("%+.2g", beyond)};
}

// So many hundredths of it lie under the other, seen from the skin.
Measured IsCovered(const Points& points, const Solid& other, float limit) {
    constexpr float Itself = 0.1f, Near = 10;  // not the arm over the hip
    const auto isUnder = [&](Vec p) {
        const std::vector<float> crossings = other.Crossings(p, TowardsSkin(p));
        return std::ranges::any_of(crossings, [](float t) { return t > Itself && t < Near; });
    };
    const float share = 100.f * float(std::ranges::count_if(points, isUnder)) / float(points.size());
    return {(limit - share) / 100, points[0], Line("%.0f of 100", share)};
}

// `limit`: the column cm, or else what is usual for the relation.
struct Relation {
    float usual;
    Measured (*measure)(const Points& points, const Solid& other, float limit);
};

const std::map<std::string, Relation>& Relations() {
    static const std::map<std::string, Relation> relations = {
        {"touches", {0.2f, Touches}},       {"runs along", {1, RunsAlong}},     {"keeps clear of", {0.1f, KeepsClear}},
        {LiesIn, {0.1f, Reaches}},          {"is away from", {0, IsAway}},      {"leaves free", {0.5f, LeavesFree}},
        {"is covered by", {50, IsCovered}}, {"is level with", {0.5f, IsLevel}},
    };
    return relations;
}

}  // namespace

bool IsRelation(const std::string& name) { return Relations().count(name) || Directions().count(name); }

Measured MeasureRelation(const std::string& name, const Points& points, const Solid& other, float cm) {
    constexpr float Overlap = 0.3f;  // of what lies on each other
    if (const auto relation = Relations().find(name); relation != Relations().end())
        return relation->second.measure(points, other, cm > 0 ? cm : relation->second.usual);
    const auto [reach, at] = LiesBeyond(points, other, Directions().at(name));
    return {reach - (cm > 0 ? cm : Overlap), at};
}

}  // namespace sample
