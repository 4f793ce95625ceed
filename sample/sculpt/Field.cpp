/*
 * Describes bodies as trees of nodes that tell the signed distance to a surface, negative inside.
 * Field's methods wrap a node in a new one and leave the old as it was, so parts can be shared
 * between bodies. A question goes down the tree, where Placement and Warp move the point, and the
 * distances are joined or changed on the way back up. Near goes down likewise, but builds a
 * smaller tree that holds only within a ball and for distances up to `reach`. The helpers at the
 * end serve the shaping and the painting.
 */
#include "sculpt/Field.h"

#include <cmath>

namespace sample {
namespace {

// How much faster than the true distance a field may grow; the searches allow for it.
constexpr float Steepness = 1.25f;

// Where the two are equal the result lies k / 4 below them: 0.2 and 0.2 with k = 0.4 give 0.1.
// Once they differ by k or more it is the plain minimum.
float SmoothMin(float a, float b, float k) {
    if (k <= 0) return std::min(a, b);
    const float h = std::max(k - std::abs(a - b), 0.f) / k;
    return std::min(a, b) - h * h * k * 0.25f;
}
float SmoothMax(float a, float b, float k) { return -SmoothMin(-a, -b, k); }

// Near answers null when it has nothing simpler to offer; then the node itself serves.
FieldPtr NearOrSame(const FieldPtr& node, Vec centre, float radius, float reach) {
    auto simpler = node->Near(centre, radius, reach);
    return simpler ? simpler : node;
}

// A list of joins and cuts, worked off in order.
class Clay : public FieldNode {
public:
    // Join adds a body, Carve takes it away, Keep leaves only what lies within it.
    enum class Kind { Join, Carve, Keep };
    struct Step {
        Kind kind;
        FieldPtr field;
        float blend;
        Box box;

        Step(Kind k, FieldPtr f, float b) : kind(k), field(std::move(f)), blend(b), box(field->Bounds()) {}
        // No point of the field can be nearer than its box; long ellipsoids understate their distance somewhat.
        float Least(Vec p) const { return 0.7f * glm::length(glm::max(glm::max(box.low - p, p - box.high), 0.f)); }
    };
    std::vector<Step> steps;

    float At(Vec p) const override { return DepthAt(p).distance; }

    // As thick as the body that the point lies deepest in, and between two of them in between.
    Depth DepthAt(Vec p) const override {
        constexpr float Alike = 0.15f;
        // Starts far outside of everything, so a Carve or Keep ahead of the first Join has no
        // effect.
        float d = 1e6f, nearest = 1e6f, half = 1;
        for (const Step& s : steps) {
            // A body whose box is farther than this can't change d, so its field isn't asked. With
            // d = 1 and a blend of 0.2, a Join is skipped from 1.2 on; for a Carve the sign of d
            // turns, as it matters inside. Keep can't be skipped, since it acts outside of its
            // box.
            if (s.kind != Kind::Keep && s.Least(p) > std::max(s.blend, Alike) + (s.kind == Kind::Join ? d : -d))
                continue;
            const Depth own = s.field->DepthAt(p);
            const float e = own.distance;
            if (s.kind == Kind::Join) {
                // For the first Join `nearest` is still 1e6, so its own thickness is taken whole.
                // Two bodies equally near count half each.
                half = Mix(half, own.half, Smooth(-Alike, Alike, nearest - e));
                nearest = std::min(nearest, e);
                d = SmoothMin(d, e, s.blend);
            } else if (s.kind == Kind::Carve)
                d = SmoothMax(d, -e, s.blend);
            else
                d = SmoothMax(d, e, s.blend);
        }
        return {d, half};
    }

    Box Bounds() const override {
        Box box;
        for (const Step& s : steps) {
            // A quarter of the blend is the most that SmoothMin bulges outwards. Carve only takes
            // away and needs no room; Keep trims what the steps before it made, so the order
            // counts here too.
            if (s.kind == Kind::Join) box.Add(s.field->Bounds().Grown(s.blend * 0.25f));
            if (s.kind != Kind::Keep) continue;
            const Box kept = s.field->Bounds();
            box.low = glm::max(box.low, kept.low - s.blend), box.high = glm::min(box.high, kept.high + s.blend);
        }
        return box;
    }

    FieldPtr Near(Vec centre, float radius, float reach) const override {
        float widest = 0;
        for (const Step& s : steps) widest = std::max(widest, s.blend);
        // Blending looks at children beyond the distance asked for, so they must hold farther out.
        const float childReach = reach + 2 * widest;
        // Within the ball a child's distance differs from that at the centre by at most Steepness
        // * radius. With radius 1, reach 3 and a widest blend of 0.5, the slack is 1.25 + 4 =
        // 5.25.
        const float slack = Steepness * radius + childReach;
        auto simpler = std::make_shared<Clay>();
        float before = 1e6f;  // what the steps so far make of the centre
        for (const Step& s : steps) {
            const float d = s.field->At(centre);
            const bool matters = s.kind == Kind::Keep ? d > -slack : d < slack;
            // By how much the step loses at the centre against the steps so far. Both sides may
            // shift by Steepness * radius towards each other, hence twice that below: with radius
            // 1 and blend 0.2, a step that loses by more than 2.7 is dropped.
            const float lead = s.kind == Kind::Join ? d - before : s.kind == Kind::Carve ? d + before : before - d;
            if (!matters || lead > 2 * Steepness * radius + s.blend) continue;
            simpler->steps.push_back({s.kind, NearOrSame(s.field, centre, radius, childReach), s.blend});
            before = s.kind == Kind::Join ? SmoothMin(before, d, s.blend)
                                          : SmoothMax(before, s.kind == Kind::Carve ? -d : d, s.blend);
        }
        // Never null, but perhaps without steps; such a Clay reads 1e6 everywhere, which stands
        // for out of reach.
        return simpler;
    }

    // The nearest joined body gives its grain whole, without mixing at the seams; cuts have no
    // say.
    Grain GrainAt(Vec p) const override {
        const FieldNode* nearest = nullptr;
        float least = 1e9f;
        for (const Step& s : steps) {
            if (s.kind != Kind::Join) continue;
            const float d = s.field->At(p);
            if (d < least) least = d, nearest = s.field.get();
        }
        return nearest ? nearest->GrainAt(p) : Grain{};
    }

    float Thinnest() const override {
        float least = 1e6f;
        for (const Step& s : steps)
            if (s.kind == Kind::Join) least = std::min(least, s.field->Thinnest());
        return least;
    }
};

// Copies the steps of a Clay instead of nesting it, so a.Join(b).Carve(c) is one list of three and
// the earlier fields stay untouched. Any other base becomes the first Join; without a base the new
// step stands alone.
Field WithStep(const FieldPtr& base, Clay::Kind kind, const Field& other, float blend) {
    auto clay = std::make_shared<Clay>();
    if (auto* old = dynamic_cast<const Clay*>(base.get()))
        clay->steps = old->steps;
    else if (base)
        clay->steps.push_back({Clay::Kind::Join, base, 0});
    clay->steps.push_back({kind, other.Node(), blend});
    return Field(clay);
}

// Local axes are the columns of `axes`.
class Placement : public FieldNode {
public:
    FieldPtr inner;
    Mat axes;
    Vec at;
    float scale;
    Placement(FieldPtr f, Mat m, Vec o, float s) : inner(std::move(f)), axes(m), at(o), scale(s) {}

    // A vector times a matrix multiplies by the transpose, which undoes the turn only if the axes
    // are of unit length and at right angles. Size belongs in `scale`, and At multiplies the
    // distance back by it.
    Vec Local(Vec p) const { return ((p - at) * axes) / scale; }
    float At(Vec p) const override { return inner->At(Local(p)) * scale; }
    Box Bounds() const override {
        const Box b = inner->Bounds();
        Box out;
        // The bits of i choose the corner: 5 is high x, low y, high z. The box around the turned
        // corners may be wider than the body.
        for (int i = 0; i < 8; ++i) {
            const Vec corner(i & 1 ? b.high.x : b.low.x, i & 2 ? b.high.y : b.low.y, i & 4 ? b.high.z : b.low.z);
            out.Add(axes * corner * scale + at);
        }
        return out;
    }
    FieldPtr Near(Vec centre, float radius, float reach) const override {
        auto simpler = inner->Near(Local(centre), radius / scale, reach / scale);
        return simpler ? std::make_shared<Placement>(simpler, axes, at, scale) : nullptr;
    }
    Grain GrainAt(Vec p) const override { return inner->GrainAt(Local(p)); }
    float Thinnest() const override { return inner->Thinnest() * scale; }
};

// Looks the inner field up at another place.
class Warp : public FieldNode {
public:
    FieldPtr inner;
    std::function<Vec(Vec)> where;
    Box bounds;
    float stretch;  // how much farther apart two points may lie after `where`
    Warp(FieldPtr f, std::function<Vec(Vec)> w, Box b, float s)
        : inner(std::move(f)), where(std::move(w)), bounds(b), stretch(s) {}

    float At(Vec p) const override { return inner->At(where(p)); }
    Depth DepthAt(Vec p) const override { return inner->DepthAt(where(p)); }
    Box Bounds() const override { return bounds; }
    FieldPtr Near(Vec centre, float radius, float reach) const override {
        // `where` may spread the ball's points, so the inner field must hold in a ball wider by
        // `stretch`. At hands its distance on uncorrected.
        auto simpler = inner->Near(where(centre), radius * stretch, reach * stretch);
        return simpler ? std::make_shared<Warp>(simpler, where, bounds, stretch) : nullptr;
    }
    Grain GrainAt(Vec p) const override { return inner->GrainAt(where(p)); }
    float Thinnest() const override { return inner->Thinnest(); }
};

// Changes the distance itself.
class Relief : public FieldNode {
public:
    FieldPtr inner;
    std::function<float(Vec, float)> change;
    // Bounds and Near rely on this: a change that moves the surface outwards by more would stick
    // out of the box.
    float most;  // the largest change
    Relief(FieldPtr f, std::function<float(Vec, float)> c, float m)
        : inner(std::move(f)), change(std::move(c)), most(m) {}

    float At(Vec p) const override { return change(p, inner->At(p)); }
    Depth DepthAt(Vec p) const override {
        const Depth depth = inner->DepthAt(p);
        const float changed = change(p, depth.distance);
        // With half 1 and distance -0.2, growing by 0.1 gives -0.3 and a half of 1.1.
        return {changed, std::max(depth.half + depth.distance - changed, 0.02f)};  // the middle stays
    }
    Box Bounds() const override { return inner->Bounds().Grown(most); }
    FieldPtr Near(Vec centre, float radius, float reach) const override {
        auto simpler = inner->Near(centre, radius, reach + most);
        return simpler ? std::make_shared<Relief>(simpler, change, most) : nullptr;
    }
    Grain GrainAt(Vec p) const override { return inner->GrainAt(p); }
    float Thinnest() const override { return inner->Thinnest(); }
};

// Melts into another body, of which only the slopes around it are left.
class Root : public FieldNode {
public:
    // _reach is the body's distance at which the melted slope meets the ground's surface. For a
    // foot of 0.48 it is 0.48 - 0.24 + 0.03 = 0.27; there SmoothMin takes exactly 0.03 off
    // `under`, which is 0.03 at the surface.
    Root(FieldPtr body, FieldPtr ground, float foot)
        : _body(std::move(body)),
          _ground(std::move(ground)),
          _foot(foot),
          _reach(foot - 2 * std::sqrt(foot * Sunk) + Sunk) {}

    float At(Vec p) const override { return DepthAt(p).distance; }
    Depth DepthAt(Vec p) const override {
        const Depth depth = _body->DepthAt(p);
        if (_foot == 0) return depth;
        // Too far for the slopes to matter, so the ground isn't asked.
        if (depth.distance > _reach + Away) return {depth.distance - _reach, depth.half};
        const float under = _ground->At(p) + Sunk;
        // SmoothMin alone would add the entire ground; the second term cuts it off at _reach from
        // the body.
        const float melted = std::max(SmoothMin(depth.distance, under, _foot), depth.distance - _reach);
        // Takes away what lies more than 0.13 below the ground's surface, the body's own end
        // included.
        return {std::max(melted, -under - Thickness), depth.half};
    }
    Box Bounds() const override { return _body->Bounds().Grown(_reach); }
    FieldPtr Near(Vec centre, float radius, float reach) const override {
        const float childReach = reach + 2 * _foot + Colours;
        const FieldPtr body = NearOrSame(_body, centre, radius, childReach);
        // The ground stays out of reach in the whole ball, so the body alone will do.
        if (_ground->At(centre) > Steepness * radius + childReach) return body;
        return std::make_shared<Root>(body, NearOrSame(_ground, centre, radius, childReach), _foot);
    }
    Grain GrainAt(Vec p) const override {
        Grain grain = _body->GrainAt(p);
        // Roots may be nested; the nearest ground counts.
        grain.toRoot = std::min(grain.toRoot, _ground->At(p));
        return grain;
    }
    float Thinnest() const override { return _body->Thinnest(); }

private:
    // The slopes run out a little below the surface, and are thick enough there to be a body of their own.
    static constexpr float Sunk = 0.03f, Thickness = 0.1f;
    static constexpr float Colours = 0.5f;  // as far as painters look for it
    static constexpr float Away = 1;        // from there on, the distance is only known to be at least that
    FieldPtr _body, _ground;
    float _foot, _reach;
};

}  // namespace

Field Field::Join(const Field& other, float blend) const { return WithStep(_node, Clay::Kind::Join, other, blend); }
Field Field::Carve(const Field& other, float blend) const { return WithStep(_node, Clay::Kind::Carve, other, blend); }
Field Field::Keep(const Field& other, float blend) const { return WithStep(_node, Clay::Kind::Keep, other, blend); }

// Builds one list at once, where repeated Join would copy the steps each time. Without fields the
// result reads 1e6 everywhere.
Field JoinAll(const std::vector<Field>& fields, float blend) {
    auto clay = std::make_shared<Clay>();
    for (const Field& f : fields) clay->steps.push_back({Clay::Kind::Join, f.Node(), blend});
    return Field(clay);
}

Field Field::Rooted(const Field& in, float foot) const { return Field(std::make_shared<Root>(_node, in.Node(), foot)); }

Field Field::Moved(Vec by) const { return Placed(Mat(1), by); }

Field Field::Turned(Vec degrees, Vec about) const {
    const Mat m = TurnMatrix(degrees);
    // This shift keeps `about` in its place: m * about + (about - m * about) = about.
    return Placed(m, about - m * about);
}

Field Field::Placed(const Mat& axes, Vec at, float scale) const {
    return Field(std::make_shared<Placement>(_node, axes, at, scale));
}

Field Field::Mirrored() const {
    Box b = _node->Bounds();
    // The ends change places as well as signs: 1 to 3 becomes -3 to -1.
    std::swap(b.low.x, b.high.x);
    b.low.x = -b.low.x, b.high.x = -b.high.x;
    return Field(std::make_shared<Warp>(
        _node, [](Vec p) { return Mirror(p); }, b, 1.f));
}

// Shows the half at positive x on both sides; what the body has at negative x is lost.
Field Field::Symmetric(float soft) const {
    Box b = _node->Bounds();
    b.high.x = std::max(b.high.x, 0.f), b.low.x = -b.high.x;
    return Field(std::make_shared<Warp>(
        _node,
        [soft](Vec p) {
            // Below `soft` the lookup bends away from the middle plane, which rounds the crease
            // there: with soft 0.4, x = 0 looks at 0.2 and x = 0.4 at 0.4, where it joins the
            // straight part with the same slope. With soft 0 this branch is never taken.
            const float x = std::abs(p.x);
            return Vec(x < soft ? (x * x / soft + soft) * 0.5f : x, p.y, p.z);
        },
        b, 1.f));
}

// A negative `by` shrinks the body, hence the absolute value for the largest change.
Field Field::Grown(float by) const {
    return Field(std::make_shared<Relief>(
        _node, [by](Vec, float d) { return d - by; }, std::abs(by)));
}

Field Field::Shell(float thickness) const {
    // Half the thickness lies on each side of the old surface, and the inside becomes hollow.
    return Field(std::make_shared<Relief>(
        _node, [thickness](Vec, float d) { return std::abs(d) - thickness * 0.5f; }, thickness));
}

Field Field::Rough(float height, float size, int seed) const {
    return Field(std::make_shared<Relief>(
        _node,
        [=](Vec p, float d) { return std::abs(d) > 4 * height + 1 ? d : d + height * Clouds(p / size, 2, seed); },
        height * 1.5f));
}

Field Field::Ridged(std::function<float(Vec)> height, float highest) const {
    return Ridged([height = std::move(height)](Vec p, float) { return height(p); }, highest);
}

// Positive heights rise outwards. `highest` must be no less than what `height` returns, as the box
// and the cut-off below are taken from it.
Field Field::Ridged(std::function<float(Vec, float)> height, float highest) const {
    return Field(std::make_shared<Relief>(
        _node,
        [height = std::move(height), highest](Vec p, float d) {
            return std::abs(d) > 4 * highest + 1 ? d : d - height(p, d);
        },
        highest));
}

Field Field::Twisted(Vec centre, Vec axis, float degreesPerCm) const {
    axis = glm::normalize(axis);
    const float rate = glm::radians(degreesPerCm);
    // Turns the point back by the angle of its height along the axis: at 10 degrees per cm, a
    // point 3 cm up is looked up turned by -30.
    const auto where = [=](Vec p) {
        const Vec q = p - centre;
        const float h = glm::dot(q, axis), c = std::cos(-h * rate), s = std::sin(-h * rate);
        return centre + q * c + glm::cross(axis, q) * s + axis * h * (1 - c);
    };
    const Box b = _node->Bounds();
    const float far = glm::length(b.Size());
    // Half the box's diagonal from the axis, each cm of height shifts a point sideways by rate *
    // far / 2; that is added to the stretch.
    return Field(std::make_shared<Warp>(_node, where, b.Grown(far * 0.3f), 1 + std::abs(rate) * far * 0.5f));
}

Field Field::Bent(Vec centre, Vec along, Vec towards, float radius) const {
    along = glm::normalize(along);
    // Made square to `along`; the two must not be parallel.
    towards = glm::normalize(towards - along * glm::dot(towards, along));
    const Vec third = glm::cross(along, towards);
    const Vec hub = centre + towards * radius;
    // Unrolls the arc around the hub: the angle times the radius becomes the length, and the
    // distance to the hub the height. With radius 10, a point a quarter turn on is looked up 15.7
    // along.
    const auto where = [=](Vec p) {
        const Vec q = p - hub;
        const float a = glm::dot(q, along), t = -glm::dot(q, towards), r = std::sqrt(a * a + t * t);
        return centre + along * (std::atan2(a, t) * radius) + towards * (radius - r) + third * glm::dot(q, third);
    };
    const Box b = _node->Bounds();
    // A step around the hub is drawn out by radius / r, so 1.5 covers points no nearer to the hub
    // than two thirds of the radius.
    return Field(std::make_shared<Warp>(_node, where, b.Grown(glm::length(b.Size()) * 0.3f), 1.5f));
}

// ---- helpers

Mat TurnMatrix(Vec degrees) {
    const Vec r = glm::radians(degrees), c = glm::cos(r), s = glm::sin(r);
    const Mat x(1, 0, 0, 0, c.x, s.x, 0, -s.x, c.x), y(c.y, 0, -s.y, 0, 1, 0, s.y, 0, c.y),
        z(c.z, s.z, 0, -s.z, c.z, 0, 0, 0, 1);
    // Turns around x first, then y, then z.
    return z * y * x;
}

float Smooth(float from, float to, float x) {
    // `from` may be the greater one, and the ramp then falls: from 1.2 to 0.6, x = 0.9 gives 0.5.
    // The two must differ.
    const float t = std::clamp((x - from) / (to - from), 0.f, 1.f);
    return t * t * (3 - 2 * t);
}

// Not normalised: its length tells how steep the field is, and callers test it for nearly zero.
Vec Slope(const std::function<float(Vec)>& of, Vec at, float h) {
    return Vec(of(at + Vec(h, 0, 0)) - of(at - Vec(h, 0, 0)), of(at + Vec(0, h, 0)) - of(at - Vec(0, h, 0)),
               of(at + Vec(0, 0, h)) - of(at - Vec(0, 0, h))) /
           (2 * h);
}

Vec Onto(const Field& body, Vec at, float lift) {
    // Each step goes at most 1.5, so a place can be brought 9 in all: from 4 away it takes 1.5,
    // 1.5 and 1. Where the field is flat there is no direction, and the place stays.
    for (int i = 0; i < 6; ++i) {
        const Vec slope = Slope(body, at);
        const float steep = glm::length(slope);
        if (steep > 1e-4f) at -= slope / steep * std::clamp(body(at) - lift, -1.5f, 1.5f);
    }
    return at;
}

// A cubic through all points, of which there must be at least one. Of four points, t = 0.5 lies
// halfway between the second and the third.
Vec CurveAt(const std::vector<Vec>& points, float t) {
    const int last = int(points.size()) - 1;
    if (last < 1) return points.front();
    const float x = std::clamp(t, 0.f, 1.f) * float(last);
    // At t = 1 this stays on the last stretch with f = 1, which gives the last point.
    const int i = std::min(int(x), last - 1);
    const float f = x - float(i);
    const Vec a = points[size_t(i)], b = points[size_t(i + 1)];
    // Past either end, a neighbour is made up by carrying the stretch straight on.
    const Vec before = i > 0 ? points[size_t(i - 1)] : a * 2.f - b;
    const Vec after = i + 2 <= last ? points[size_t(i + 2)] : b * 2.f - a;
    const Vec m0 = (b - before) * 0.5f, m1 = (after - a) * 0.5f;
    const float f2 = f * f, f3 = f2 * f;
    return a * (2 * f3 - 3 * f2 + 1) + m0 * (f3 - 2 * f2 + f) + b * (-2 * f3 + 3 * f2) + m1 * (f3 - f2);
}

static float Gradient(int x, int y, int z, int seed, Vec d) {
    uint32_t h = uint32_t(x) * 0x8da6b343u ^ uint32_t(y) * 0xd8163841u ^ uint32_t(z) * 0xcb1ab31fu ^
                 uint32_t(seed) * 0x9e3779b9u;
    // Unsigned, so overflow wraps and the same place and seed give the same direction each time.
    h ^= h >> 15, h *= 0x2c1b3c6du, h ^= h >> 12, h *= 0x297a2d39u, h ^= h >> 15;
    const float u = (h & 1) ? d.x : -d.x, v = (h & 2) ? d.y : -d.y, w = (h & 4) ? d.z : -d.z;
    switch ((h >> 3) % 3) {
        case 0:
            return u + v;
        case 1:
            return v + w;
        default:
            return w + u;
    }
}

float Noise(Vec p, int seed) {
    const Vec f = glm::floor(p), d = p - f;
    const int x = int(f.x), y = int(f.y), z = int(f.z);
    // Runs from 0 to 1 with no slope at either end, so the cells join without creases.
    const Vec s = d * d * d * (d * (d * 6.f - 15.f) + 10.f);
    const auto corner = [&](int i, int j, int k) { return Gradient(x + i, y + j, z + k, seed, d - Vec(i, j, k)); };
    const auto row = [&](int j, int k) { return Mix(corner(0, j, k), corner(1, j, k), s.x); };
    // Zero at whole coordinates, where only one corner counts and its offset is zero.
    return Mix(Mix(row(0, 0), row(1, 0), s.y), Mix(row(0, 1), row(1, 1), s.y), s.z);
}

float Clouds(Vec p, int octaves, int seed) {
    float sum = 0, weight = 0, w = 1;
    // Each octave is half as strong and about twice as fine. The uneven factor and the shift keep
    // the zeros of the octaves from falling together. Dividing by the weight, 1.5 for two octaves,
    // keeps the range of one; there must be at least one octave.
    for (int i = 0; i < octaves; ++i, w *= 0.5f, p = p * 2.03f + 7.1f) sum += w * Noise(p, seed + i), weight += w;
    return sum / weight;
}

}  // namespace sample
