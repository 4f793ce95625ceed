/*
 * Measures a structure, or a pair of them, against a worded relation. Constant tables map each
 * wording to a measuring function and its tolerance. MeasureSize and Compare take the value, find
 * the nearest one that would satisfy the relation, and return the distance between the two, so 0
 * means that it holds. Reliefs differ: they return the limit minus the height, which falls below 0
 * when there is more than enough. Both look the wording up with at(), which throws for an unknown
 * one, so the Is... functions have to be asked first.
 */
#include "examination/Sizes.h"

#include <numbers>

#include "examination/Reliefs.h"
#include "output/Faults.h"

namespace sample {
namespace {

// Two sweeps instead of comparing all pairs: the point farthest from the first one, then the point
// farthest from that. The result may fall short of the greatest distance, but not below half of
// it. There must be at least one point.
std::pair<Vec, Vec> EndsOf(const Points& points) {
    const Vec one = Most(points, [&](Vec p) { return glm::distance(p, points[0]); }).at;
    return {one, Most(points, [&](Vec p) { return glm::distance(p, one); }).at};
}

float Length(const Extent& extent) {
    const auto [one, other] = EndsOf(extent.points);
    return glm::distance(one, other);
}

// Across its length.
float Width(const Extent& extent) {
    const auto [one, other] = EndsOf(extent.points);
    const Vec along = glm::normalize(other - one);
    Points across = extent.points;
    // Flattens the points along the length, so that Length then finds the greatest extent across
    // it: with `along` (0, 1, 0) the point (2, 7, 1) becomes (2, 0, 1).
    for (Vec& p : across) p -= along * glm::dot(p, along);
    return Length({across, extent.whole});
}

// Half of it is thicker, half thinner.
float Thickness(const Extent& extent) {
    constexpr size_t Enough = 300;
    std::vector<float> through;
    // The step keeps the rays to 300 at most: 1000 points give a step of 4 and so 250 rays.
    for (size_t i = 0; i < extent.points.size(); i += extent.points.size() / Enough + 1) {
        const Vec p = extent.points[i], in = -OutOf(extent.whole, p);
        const std::vector<float> crossings = extent.whole.Crossings(p, in);
        // Skips the surface that the ray starts on, which it crosses at about 0. The search relies
        // on ascending crossings.
        const auto other = std::ranges::upper_bound(crossings, 0.01f);
        if (other != crossings.end()) through.push_back(*other);
    }
    if (through.empty()) return 0;
    // The median, so that a few rays that run lengthwise through the solid do not spoil the
    // result. Of an even number it is the upper middle one.
    const auto middle = through.begin() + std::ssize(through) / 2;
    std::ranges::nth_element(through, middle);
    return *middle;
}

// A tube's surface and volume tell how long it is along its windings.
float Windings(const Extent& extent) {
    const float area = extent.whole.Area();
    // With radius r and length l the area is 2πrl and the volume πr²l, so the quotient is l. For r
    // = 1 and l = 10: 62.8² / (4π · 31.4) = 10.
    return area * area / (4 * std::numbers::pi_v<float> * extent.whole.Volume());
}

// InCentimetres and IsOfTheWhole recognise a volume by the address of this function, so the tables
// must name it and no wrapper.
float Volume(const Extent& extent) { return extent.whole.Volume(); }

// The sign turns the lowest point into a largest value: Reach<1, -1> gives 3 for a lowest y of -3.
// That is why "reaches lower than" also has the sign 1.
template <int Axis, int Sign>
float Reach(const Extent& extent) {
    return Most(extent.points, [](Vec p) { return float(Sign) * p[Axis]; }).value;
}

using Size = float (*)(const Extent& extent);

// Faults are told in centimetres: of a volume it is the side of a cube as large.
float InCentimetres(Size size, float value) { return size == Volume ? std::cbrt(value) : value; }

// ---- sizes of one

struct Sized {
    Size size;
    float about;  // as much more or less is still true
};

const std::map<std::string, Sized>& Sizes() {
    static const std::map<std::string, Sized> sizes = {
        {"is long", {Length, 0.15f}},    {"is wide", {Width, 0.2f}},   {"is thick", {Thickness, 0.2f}},
        {"runs for", {Windings, 0.15f}}, {"is large", {Volume, 0.2f}},
    };
    return sizes;
}

using Relief = Extreme (*)(const Solid& solid, const Points& points, float least);

const std::map<std::string, Relief>& Reliefs() {
    static const std::map<std::string, Relief> reliefs = {{"rises", RiseOf}, {"sinks", DepthOf}};
    return reliefs;
}

// ---- comparisons

// By what they are compared. `sign`: it has more of it (1), less (-1), or about as much (0).
struct Comparison {
    Size size;
    float sign;
    float plainly;  // by how much it has more; a share of the other's, or centimetres for what `reaches`
};

const std::map<std::string, Comparison>& Comparisons() {
    constexpr float Share = 0.05f, Reaches = 0.1f, About = 0.2f;
    static const std::map<std::string, Comparison> comparisons = {
        {"is longer than", {Length, 1, Share}},
        {"is shorter than", {Length, -1, Share}},
        {"is about as long as", {Length, 0, About}},
        {"is wider than", {Width, 1, Share}},
        {"is narrower than", {Width, -1, Share}},
        {"is thicker than", {Thickness, 1, Share}},
        {"is thinner than", {Thickness, -1, Share}},
        {"is about as thick as", {Thickness, 0, About}},
        {"is larger than", {Volume, 1, Share}},
        {"is smaller than", {Volume, -1, Share}},
        {"is about as large as", {Volume, 0, About}},
        {"reaches higher than", {Reach<1, 1>, 1, Reaches}},
        {"reaches lower than", {Reach<1, -1>, 1, Reaches}},
        {"reaches further forwards than", {Reach<2, 1>, 1, Reaches}},
        {"reaches further back than", {Reach<2, -1>, 1, Reaches}},
    };
    return comparisons;
}

bool IsReach(const std::string& relation) { return relation.starts_with("reaches"); }

}  // namespace

bool IsSize(const std::string& relation) { return Sizes().count(relation) || Reliefs().count(relation); }

bool IsComparison(const std::string& relation) { return Comparisons().count(relation); }

bool IsOfTheWhole(const std::string& relation) {
    const auto isWhole = [](Size size) { return size == Volume || size == Windings; };
    if (const auto sized = Sizes().find(relation); sized != Sizes().end()) return isWhole(sized->second.size);
    const auto compared = Comparisons().find(relation);
    return compared != Comparisons().end() && isWhole(compared->second.size);
}

Measured MeasureSize(const std::string& relation, const Extent& one, float limit) {
    if (const auto relief = Reliefs().find(relation); relief != Reliefs().end()) {
        const auto [height, at] = relief->second(one.whole, one.points, limit);
        return {limit - height, at, Line("%.2g", height)};
    }
    const auto [size, about] = Sizes().at(relation);
    const float found = size(one);
    // "is long" with a limit of 10 accepts 8.5 to 11.5, so 12 is wrong by 0.5.
    const float nearest = std::clamp(found, limit * (1 - about), limit * (1 + about));
    return {std::abs(InCentimetres(size, found) - InCentimetres(size, nearest)), one.points[0], Line("%.3g", found)};
}

Measured Compare(const std::string& relation, const Extent& one, const Extent& other, float limit) {
    const auto [size, sign, plainly] = Comparisons().at(relation);
    const float own = size(one), others = size(other);
    // A limit from the table goes before the usual margin. Without one, "is longer than" something
    // of 10 cm asks for 10.5, while a reach asks for 0.1 cm more: it is a coordinate, which may be
    // 0 or negative, so a share of it would mean nothing.
    const float by = limit > 0 ? limit : IsReach(relation) ? plainly : plainly * others;
    const float nearest = sign == 0  ? std::clamp(own, others - by, others + by)
                          : sign > 0 ? std::max(own, others + by)
                                     : std::min(own, others - by);
    return {std::abs(InCentimetres(size, own) - InCentimetres(size, nearest)), one.points[0],
            IsReach(relation) ? Line("by %.2g", own - others) : Line("%.3g to %.3g", own, others)};
}

}  // namespace sample
