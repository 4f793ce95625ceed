#include "examination/Reliefs.h"

#include <array>
#include <numbers>
#include <set>

namespace sample {
namespace {

constexpr float None = -1e9f;  // no surface is seen there

// The surface as it is seen from straight above a place on it.
class View {
public:
    // `around`: how much of the solid tells which way is up.
    View(const Solid& solid, Vec at, float around) : _solid(solid), _at(at), _up(UpFrom(solid, at, around)) {
        const Vec other = std::abs(_up.y) < 0.8f ? Vec(0, 1, 0) : Vec(1, 0, 0);
        _right = glm::normalize(glm::cross(other, _up));
        _ahead = glm::cross(_up, _right);
    }

    // The heights beside the place, in one direction: at `step`, twice `step` and so on.
    std::vector<float> Profile(float angle, float step, int steps) const {
        const Vec way = _right * std::cos(angle) + _ahead * std::sin(angle);
        std::vector<float> heights;
        for (int i = 1; i <= steps; ++i) heights.push_back(Height(_at + way * (step * float(i)), step * float(steps)));
        return heights;
    }

private:
    // Away from what of the solid lies around the place.
    static Vec UpFrom(const Solid& solid, Vec at, float around) {
        constexpr int Steps = 3;
        Vec inside(0);
        for (int x = -Steps; x <= Steps; ++x)
            for (int y = -Steps; y <= Steps; ++y)
                for (int z = -Steps; z <= Steps; ++z)
                    if (const Vec by = Vec(x, y, z) / float(Steps); glm::length(by) <= 1 && by != Vec(0))
                        if (solid.Contains(at + by * around)) inside += by;
        return glm::length(inside) > 0 ? -glm::normalize(inside) : Vec(0, 1, 0);
    }

    // What lies higher than `ceiling` is another part of the solid.
    float Height(Vec beside, float ceiling) const {
        float height = None;
        for (const float crossing : _solid.Crossings(beside, _up))
            if (crossing <= ceiling) height = crossing;
        return height > -2 * ceiling ? height : None;
    }

    const Solid& _solid;
    const Vec _at, _up;
    Vec _right, _ahead;
};

constexpr int Directions = 12, Steps = 16;

// Some of the points, no closer to each other than `apart`.
Points Thinned(const Points& points, float apart) {
    Points few;
    std::set<std::tuple<int, int, int>> taken;
    for (Vec p : points)
        if (const Vec cell = glm::floor(p / apart); taken.insert({int(cell.x), int(cell.y), int(cell.z)}).second)
            few.push_back(p);
    return few;
}

// How the surface runs to both sides of a place, in all directions.
using Profiles = std::vector<std::array<std::vector<float>, 2>>;

// The most that `of` finds at any of the points. A pin may stand a little beside the top or the bottom, so the surface
// around the points counts, too.
Extreme MostAround(const Solid& solid, const Points& points, float least, float reach, float (*of)(const Profiles&)) {
    Points places = points;
    for (Vec p : solid.Points())
        if (std::ranges::any_of(points, [&](Vec at) { return glm::distance(at, p) < 0.5f * least; }))
            places.push_back(p);
    return Most(Thinned(places, 0.3f * least), [&](Vec p) {
        const View view(solid, p, least);
        Profiles profiles;
        for (int i = 0; i < Directions; ++i) {
            const float angle = std::numbers::pi_v<float> * float(i) / Directions;
            profiles.push_back({view.Profile(angle, reach / Steps, Steps),
                                view.Profile(angle + std::numbers::pi_v<float>, reach / Steps, Steps)});
        }
        return of(profiles);
    });
}

// Above the ground beside it, which goes on below it as it comes: so a round surface has no top.
float AboveGround(const std::vector<float>& side, size_t i) {
    const float near = side[i], far = side[2 * i + 1];
    return near > None && far > None ? -std::max(near, 2 * near - far) : 0;
}

// It is a top where the surface falls to all sides, but perhaps along a crest, and there is ground again on one line at
// least.
float HeightIn(const Profiles& profiles) {
    constexpr float Crest = 0.2f;  // of all directions
    float ground = 0;
    std::vector<float> falls;
    for (const auto& [one, other] : profiles) {
        float fall = 0;
        for (size_t i = 0; 2 * i + 1 < one.size(); ++i) {
            fall = std::max(fall, -std::max(one[i], other[i]));
            ground = std::max(ground, std::min(AboveGround(one, i), AboveGround(other, i)));
        }
        falls.push_back(fall);
    }
    std::ranges::sort(falls);
    return std::min(ground, falls[size_t(Crest * float(falls.size()))]);
}

// Below a ruler that lies on the surface on both sides.
float DepthIn(const Profiles& profiles) {
    float most = 0;
    for (const auto& [one, other] : profiles)
        for (size_t i = 0; i < one.size(); ++i)
            for (size_t k = 0; k < other.size(); ++k)
                most = std::max(most, (one[i] * float(k + 1) + other[k] * float(i + 1)) / float(i + k + 2));
    return most;
}

}  // namespace

Vec OutOf(const Solid& solid, Vec at) {
    constexpr float Step = 0.05f;
    Vec out(0);
    for (int axis = 0; axis < 3; ++axis) {
        Vec by(0);
        by[axis] = Step;
        out[axis] = solid.DistanceTo(at + by) - solid.DistanceTo(at - by);
    }
    return glm::length(out) > 0 ? glm::normalize(out) : Vec(0, 1, 0);
}

Extreme RiseOf(const Solid& solid, const Points& points, float least) {
    return MostAround(solid, points, least, 3 * least + 2.5f, HeightIn);
}

Extreme DepthOf(const Solid& solid, const Points& points, float least) {
    return MostAround(solid, points, least, 5 * least, DepthIn);
}

}  // namespace sample
