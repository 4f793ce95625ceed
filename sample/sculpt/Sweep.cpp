// Bodies along a smooth curve.
#include <array>
#include <cmath>

#include "sculpt/Field.h"

namespace sample {
namespace {

struct Cubic {
    float a, b, c, d;
    float At(float t) const { return a + t * (b + t * (c + t * d)); }
};

// Cubic through f0 and f1 with slopes m0 and m1, over t in 0..1.
Cubic Hermite(float f0, float f1, float m0, float m1) {
    // At t = 1 the four terms add up to f1 and their derivative to m1. From 1 to 3 with level ends
    // they are 1, 0, 6 and -4, which gives 2 at t = 0.5.
    return {f0, m0, 3 * (f1 - f0) - 2 * m0 - m1, 2 * (f0 - f1) + m0 + m1};
}

// One stretch between two neighbouring stations. Place, radii and turn share a parameter from 0 to
// 1; `turn` is in degrees. SpansThrough() leaves `start` and `length` at 0 for Sweep() to fill in.
struct Span {
    Vec a, b, c, d;  // position = a + t b + t^2 c + t^3 d
    Cubic width, depth, turn;
    float start;  // length of the curve before this span
    float length;
    Vec At(float f) const { return a + f * (b + f * (c + f * d)); }
};

// Shared by a sweep's node and those that Near() cuts from it, so dropping pieces changes neither
// lengths nor girth nor bounds.
struct Curve {
    std::vector<Span> spans;
    SweepStyle style;
    Box bounds;
    float length = 0;
    float thinnest = 1e6f;  // measured in the middle of the spans, as ends may be pointed
    float widest = 0, deepest = 0;
    std::array<float, 65> around{};  // centimetres from its side, by the share of a full turn

    // Adds up the rim of the ellipse with radii `widest` and `deepest`, by its speed in the middle
    // of each of 64 steps; the last entry is the whole girth. Both radii must be final before this
    // runs. With both at 1 each step adds about 0.098, together 6.283.
    void MeasureGirth() {
        const float steps = float(around.size() - 1);
        for (size_t i = 1; i < around.size(); ++i) {
            const float turn = 6.2831853f * (float(i) - 0.5f) / steps;
            around[i] =
                around[i - 1] + std::hypot(widest * std::sin(turn), deepest * std::cos(turn)) * 6.2831853f / steps;
        }
    }
    float Around(Vec2 out) const {
        // atan2 gives half a turn either way, so negative shares go up by one: (0, -1) has -0.25,
        // then 0.75, which is place 48. A share of 1 gives place 64, and the limit on `i` keeps `i
        // + 1` inside the table.
        const float share = std::atan2(out.y, out.x) / 6.2831853f, place = (share < 0 ? share + 1 : share) * 64;
        const size_t i = std::min(size_t(place), around.size() - 2);
        return Mix(around[i], around[i + 1], place - float(i));
    }
};

// The curve as short straight pieces, kept coordinate by coordinate, so that several are looked at in one go.
class Pieces {
public:
    size_t Count() const { return _x.size(); }
    // `t` is the parameter at `from`, `step` how much it grows up to `to`.
    void Add(Vec from, Vec to, float t, float step) {
        const Vec d = to - from;
        _x.push_back(from.x), _y.push_back(from.y), _z.push_back(from.z), _dx.push_back(d.x), _dy.push_back(d.y),
            _dz.push_back(d.z);
        // The floor keeps a piece without length from dividing by zero; its share then comes out
        // as 0.
        _inverse.push_back(1 / std::max(glm::dot(d, d), 1e-12f)), _t.push_back(t), _step.push_back(step);
    }
    // The far end is not stored and has to be put together again. The parameter is copied
    // unchanged, so it still counts along the whole curve.
    void AddFrom(const Pieces& other, size_t i) {
        Add({other._x[i], other._y[i], other._z[i]},
            {other._x[i] + other._dx[i], other._y[i] + other._dy[i], other._z[i] + other._dz[i]}, other._t[i],
            other._step[i]);
    }

    // The parameter of the place nearest to `p`.
    float Nearest(Vec p) const {
        float least = 1e18f, t = 0;
        float away[Batch], share[Batch];
        for (size_t from = 0; from < Count(); from += Batch) {
            const size_t count = std::min(Batch, Count() - from);
            Measure(p, from, count, away, share);
            // Of equally near pieces the first wins. A piece that starts at 1.5 with a step of
            // 1/6, met halfway, gives about 1.583.
            for (size_t i = 0; i < count; ++i)
                if (away[i] < least) least = away[i], t = _t[from + i] + share[i] * _step[from + i];
        }
        return t;
    }

    std::vector<float> Distances(Vec p) const {
        std::vector<float> away(Count());
        float share[Batch];
        for (size_t from = 0; from < Count(); from += Batch)
            Measure(p, from, std::min(Batch, Count() - from), &away[from], share);
        for (float& d : away) d = std::sqrt(d);
        return away;
    }

private:
    static constexpr size_t Batch = 32;
    // Squared distances, and how far along each piece the nearest place lies.
    void Measure(Vec p, size_t from, size_t count, float* away, float* share) const {
        const float *x = &_x[from], *y = &_y[from], *z = &_z[from], *dx = &_dx[from], *dy = &_dy[from],
                    *dz = &_dz[from], *inverse = &_inverse[from];
        for (size_t i = 0; i < count; ++i) {
            const float qx = p.x - x[i], qy = p.y - y[i], qz = p.z - z[i];
            // Projects onto the endless line, then holds the share in 0..1, so that past an end
            // the end itself counts. For a piece from (0, 0, 0) to (2, 0, 0) and p = (3, 1, 0) the
            // share 1.5 becomes 1 and the squared distance 2.
            float f = (qx * dx[i] + qy * dy[i] + qz * dz[i]) * inverse[i];
            f = f > 0 ? f : 0, f = f < 1 ? f : 1;
            const float rx = qx - dx[i] * f, ry = qy - dy[i] * f, rz = qz - dz[i] * f;
            away[i] = rx * rx + ry * ry + rz * rz, share[i] = f;
        }
    }

    std::vector<float> _x, _y, _z, _dx, _dy, _dz, _inverse, _t, _step;
};

// Slopes that never overshoot, so that a radius stays between its stations.
std::vector<float> Slopes(const std::vector<float>& f, const std::vector<float>& gaps) {
    // Needs at least two values, and gaps above zero.
    const size_t n = f.size();
    std::vector<float> rise(n - 1), out(n);
    for (size_t i = 0; i + 1 < n; ++i) rise[i] = (f[i + 1] - f[i]) / gaps[i];
    out[0] = rise[0], out[n - 1] = rise[n - 2];
    // The harmonic mean of the rises on both sides stays below twice the smaller one: 1 and 3 give
    // 1.5. At a peak, a dip or beside a level stretch the slope is 0, which also keeps the divisor
    // from vanishing.
    for (size_t i = 1; i + 1 < n; ++i)
        out[i] = rise[i - 1] * rise[i] <= 0 ? 0 : 2 * rise[i - 1] * rise[i] / (rise[i - 1] + rise[i]);
    return out;
}

class SweepNode : public FieldNode {
public:
    SweepNode(std::shared_ptr<const Curve> curve, Pieces pieces)
        : _curve(std::move(curve)), _pieces(std::move(pieces)) {}

    float At(Vec p) const override { return DepthAt(p).distance; }
    // Locate() gives coordinates relative to the curve; divided by the radii they make the surface
    // a unit ball or a squarer form of it. How far the scaled radius is from 1, over the length of
    // its gradient, is the distance to first order, held at -least or above.
    Depth DepthAt(Vec p) const override {
        const Local l = Locate(p);
        const SweepStyle& style = _curve->style;
        float rx = l.width, ry = l.depth;
        if (style.profile) {
            // The angle is taken in the scaled section, and the factor acts on both radii alike,
            // so their ratio stays.
            const float m = style.profile(std::atan2(l.b / ry, l.a / rx), l.along);
            rx *= m, ry *= m;
        }
        // How far the body reaches past the ends of the curve: radii 3 and 2 with `ends` at 0.5
        // give 1. The floor prevents a division by zero when `ends` is 0.
        const float least = std::min(rx, ry), rw = std::max(least * style.ends, 1e-3f);
        const float x = l.a / rx, y = l.b / ry, w = l.w / rw;
        if (style.square <= 2.01f) {
            // With radii of 2 and a = 3, k0 is 1.5 and k1 is 0.75, so the distance is 1.5 * 0.5 /
            // 0.75 = 1. On the curve itself k1 vanishes, hence the fixed answer there.
            const float k0 = std::sqrt(x * x + y * y + w * w);
            const float gx = x / rx, gy = y / ry, gw = w / rw, k1 = std::sqrt(gx * gx + gy * gy + gw * gw);
            return {k1 < 1e-6f ? -least : std::max(k0 * (k0 - 1) / k1, -least), least};
        }
        const float n = style.square, ax = std::abs(x), ay = std::abs(y), aw = std::abs(w);
        // These powers serve twice: times the coordinate in the sum, and over the radius in the
        // gradient.
        const float px = std::pow(ax, n - 1), py = std::pow(ay, n - 1), pw = std::pow(aw, n - 1);
        const float k0 = std::pow(px * ax + py * ay + pw * aw, 1 / n);
        // Near the middle the power of k0 below would come too close to zero to divide by.
        if (k0 < 0.05f) return {-least, least};
        const float gx = px / rx, gy = py / ry, gw = pw / rw;
        const float slope = std::sqrt(gx * gx + gy * gy + gw * gw) / std::pow(k0, n - 1);
        return {std::max((k0 - 1) / slope, -least), least};
    }

    Box Bounds() const override { return _curve->bounds; }

    // Null means that nothing would be saved; Surface then keeps the field it has.
    FieldPtr Near(Vec centre, float radius, float) const override {
        if (_pieces.Count() < 4) return nullptr;
        const std::vector<float> distances = _pieces.Distances(centre);
        // Points in the ball are within `radius` of the centre, so their nearest piece lies within
        // the least distance plus twice the radius. For 3 and 2, a piece 7.5 away is at least 5.5
        // from them, while another is within 5.
        const float reach = *std::min_element(distances.begin(), distances.end()) + 2 * radius + 1e-3f;
        Pieces near;
        for (size_t i = 0; i < distances.size(); ++i)
            if (distances[i] <= reach) near.AddFrom(_pieces, i);
        return near.Count() < _pieces.Count() ? std::make_shared<SweepNode>(_curve, std::move(near)) : nullptr;
    }

    Grain GrainAt(Vec p) const override {
        // By the direction from the middle alone: where the surface cuts through the depth, fibres would close to
        // rings, as in wood.
        const Local l = Locate(p);
        // The small addend keeps a point on the curve itself from normalizing a zero vector.
        const Vec2 out = glm::normalize(Vec2(l.a / l.width, l.b / l.depth) + 1e-6f);
        // `across` and `above` refer to the largest section, so they do not shrink where the body
        // narrows; `spread` tells how wide it is here.
        return {.along = l.along,
                .across = out.x * _curve->widest,
                .length = _curve->length,
                .spread = l.width / _curve->widest,
                .above = out.y * _curve->deepest,
                .around = _curve->Around(out),
                .girth = _curve->around.back()};
    }

    float Thinnest() const override { return _curve->style.thinnest > 0 ? _curve->style.thinnest : _curve->thinnest; }

private:
    struct Local {
        float a, b, w;  // along side, along the third axis, beyond the ends
        float width, depth, along;
    };

    Local Locate(Vec p) const {
        // The straight pieces give a first guess, which one Newton step on the true curve
        // improves. The second round only evaluates the new place.
        float t = _pieces.Nearest(p);
        const float last = float(_curve->spans.size());
        Vec at, slope;
        const Span* span = nullptr;
        float f = 0;
        for (int round = 0;; ++round) {
            // At the very end `t` equals the number of spans: with three, t = 3 becomes span 2
            // with f = 1.
            const int i = std::min(int(t), int(last) - 1);
            span = &_curve->spans[size_t(i)];
            f = t - float(i);
            at = span->a + f * (span->b + f * (span->c + f * span->d));
            slope = span->b + f * (2.f * span->c + 3.f * f * span->d);
            if (round == 1) break;
            const Vec bend = 2.f * span->c + 6.f * f * span->d, off = at - p;
            // On the inner side of a tight bend the second derivative can reach zero or change
            // sign; the floor keeps the step finite and towards the nearer place.
            const float turn = std::max(glm::dot(slope, slope) + glm::dot(off, bend), 0.3f * glm::dot(slope, slope));
            t = std::clamp(t - std::clamp(glm::dot(off, slope) / turn, -0.3f, 0.3f), 0.f, last);
        }
        const Vec tangent = glm::normalize(slope), q = p - at;
        Vec side = _curve->style.side - tangent * glm::dot(tangent, _curve->style.side);
        const float l = glm::length(side);
        // Where the curve runs along the style's side nothing is left to normalize, so another
        // direction steps in.
        side = l > 1e-4f ? side / l : glm::normalize(glm::cross(tangent, Vec(0.3f, 0.5f, 0.8f)));
        Vec third = glm::cross(tangent, side);
        const float turn = glm::radians(span->turn.At(f));
        if (turn != 0) {
            const float c = std::cos(turn), s = std::sin(turn);
            // The old side is still needed for `third`. A quarter turn makes the side the old
            // third, and the third the old side reversed.
            const Vec turned = side * c + third * s;
            third = third * c - side * s, side = turned;
        }
        const float width = std::max(span->width.At(f), 1e-3f), depth = std::max(span->depth.At(f), 1e-3f);
        // Where the curve folds back at its end, the search may stop before it.
        const float beyond = glm::dot(q, tangent);
        // At a true nearest place q stands square to the curve, so a small remainder is an error
        // of the search and counts as 0. With radii 2 and 1 the limit is 4.5.
        const bool end = t <= 1e-4f || t >= last - 1e-4f || std::abs(beyond) > 2 * std::max(width, depth) + 0.5f;
        return {glm::dot(q, side),
                glm::dot(q, third),
                end ? beyond : 0,
                width,
                depth,
                (span->start + f * span->length) / _curve->length};
    }

    std::shared_ptr<const Curve> _curve;
    Pieces _pieces;
};

std::vector<Span> SpansThrough(const std::vector<Station>& stations) {
    const size_t n = stations.size();
    std::vector<float> gaps(n - 1), parts[6];
    // Stations at the same place would otherwise divide by zero.
    for (size_t i = 0; i + 1 < n; ++i) gaps[i] = std::max(glm::length(stations[i + 1].at - stations[i].at), 1e-4f);
    for (const Station& s : stations) {
        parts[0].push_back(s.width), parts[1].push_back(s.depth > 0 ? s.depth : s.width), parts[2].push_back(s.turn);
    }
    std::vector<Vec> direction(n);
    for (size_t i = 1; i + 1 < n; ++i) {
        const Vec before = (stations[i].at - stations[i - 1].at) / gaps[i - 1],
                  after = (stations[i + 1].at - stations[i].at) / gaps[i];
        // The chord over the shorter gap weighs more: gaps of 1 and 3 give it three quarters.
        direction[i] = (before * gaps[i] + after * gaps[i - 1]) / (gaps[i] + gaps[i - 1]);
    }
    const auto endDirection = [&](size_t end, size_t next) {
        const float gap = gaps[std::min(end, next)];
        const Vec chord = (stations[std::max(end, next)].at - stations[std::min(end, next)].at) / gap;
        // This choice leaves the curve without bend at its ends. It reads the neighbour's
        // direction, so the inner ones must be known first; two stations have none and get a
        // straight line.
        return n == 2 ? chord : chord * 1.5f - direction[next] * 0.5f;
    };
    direction[0] = endDirection(0, 1), direction[n - 1] = endDirection(n - 1, n - 2);

    std::vector<float> slopes[3];
    for (int k = 0; k < 3; ++k) slopes[k] = Slopes(parts[k], gaps);
    std::vector<Span> spans;
    for (size_t i = 0; i + 1 < n; ++i) {
        // Directions are per unit of length, while a span runs from 0 to 1, hence the factor of
        // the gap.
        const Vec p0 = stations[i].at, p1 = stations[i + 1].at, m0 = direction[i] * gaps[i],
                  m1 = direction[i + 1] * gaps[i];
        const auto cubic = [&](int k) {
            return Hermite(parts[k][i], parts[k][i + 1], slopes[k][i] * gaps[i], slopes[k][i + 1] * gaps[i]);
        };
        spans.push_back(
            {p0, m0, 3.f * (p1 - p0) - 2.f * m0 - m1, 2.f * (p0 - p1) + m0 + m1, cubic(0), cubic(1), cubic(2), 0, 0});
    }
    return spans;
}

}  // namespace

std::vector<Station> Finer(const std::vector<Station>& stations, float step) {
    std::vector<Station> out;
    const std::vector<Span> spans = SpansThrough(stations);
    for (size_t i = 0; i < spans.size(); ++i) {
        // A chord of 2.5 with step 1 gives three parts, at 0, 1/3 and 2/3. The next span, or the
        // last station after the loop, supplies the end, so no place comes twice.
        const int parts = std::max(int(std::ceil(glm::distance(stations[i].at, stations[i + 1].at) / step)), 1);
        for (int k = 0; k < parts; ++k) {
            const float f = float(k) / float(parts);
            out.push_back({spans[i].At(f), spans[i].width.At(f), spans[i].depth.At(f), spans[i].turn.At(f)});
        }
    }
    out.push_back(stations.back());
    return out;
}

Field Sweep(const std::vector<Station>& stations, const SweepStyle& style) {
    // A single station has no span to run along.
    if (stations.size() == 1) return Ball(stations[0].at, stations[0].width);
    auto curve = std::make_shared<Curve>();
    curve->style = style;
    Pieces pieces;
    for (Span span : SpansThrough(stations)) {
        const size_t i = curve->spans.size();
        span.start = curve->length;
        constexpr int Steps = 6;
        Vec from = span.a;
        for (int s = 1; s <= Steps; ++s) {
            const float f = float(s) / Steps;
            const Vec to = span.At(f);
            // The parameter counts spans: the fourth piece of span 2 starts at 2.5. Locate()
            // relies on this to find its span.
            pieces.Add(from, to, float(i) + float(s - 1) / Steps, 1.f / Steps);
            span.length += glm::length(to - from);
            // A profile can push the surface past the plain radii, so the margin grows: a radius
            // of 2 takes 3.2 instead of 2.04.
            const float r = std::max({span.width.At(f), span.depth.At(f), span.width.a, span.depth.a}) *
                            (style.profile ? 1.6f : 1.02f);
            curve->bounds.Add(Box{glm::min(from, to) - r, glm::max(from, to) + r});
            from = to;
        }
        curve->length += span.length;
        curve->thinnest = std::min({curve->thinnest, 2 * span.width.At(0.5f), 2 * span.depth.At(0.5f)});
        curve->widest = std::max({curve->widest, span.width.At(0), span.width.At(1)});
        curve->deepest = std::max({curve->deepest, span.depth.At(0), span.depth.At(1)});
        curve->spans.push_back(span);
    }
    curve->MeasureGirth();
    return Field(std::make_shared<SweepNode>(curve, std::move(pieces)));
}

Field Tube(const std::vector<Vec>& points, float first, float last) {
    std::vector<Station> stations;
    // The radius changes by the number of the point, not by length: from 2 to 1 over five points,
    // the third has 1.5.
    for (size_t i = 0; i < points.size(); ++i)
        stations.push_back({points[i], Mix(first, last, float(i) / float(std::max<size_t>(points.size() - 1, 1)))});
    Vec least(1, 0, 0);  // a side that the curve does not run along
    const Vec run = glm::abs(points.back() - points.front());
    // Picks the axis along which the ends differ least: (5, 1, 3) gives y, and x stays only if
    // neither other is smaller.
    if (run.x > run.y || run.x > run.z) least = run.y < run.z ? Vec(0, 1, 0) : Vec(0, 0, 1);
    return Sweep(stations, {.side = least});
}

}  // namespace sample
