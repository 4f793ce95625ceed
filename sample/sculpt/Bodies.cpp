// The simple bodies.
#include <cmath>

#include "sculpt/Field.h"

namespace sample {
namespace {

// Holds a distance function, negative inside, by its own type. The box is not derived from the
// function, so whoever makes a body must pass one that encloses it.
template <class F>
class Body : public FieldNode {
public:
    Body(F f, Box b) : _distance(std::move(f)), _bounds(b) {}
    float At(Vec p) const override { return _distance(p); }
    Box Bounds() const override { return _bounds; }

private:
    F _distance;
    Box _bounds;
};

template <class F>
Field Make(F f, Box b) {
    return Field(std::make_shared<Body<F>>(std::move(f), b));
}

Box Around(Vec centre, float reach) { return {centre - reach, centre + reach}; }

}  // namespace

Field Formula(std::function<float(Vec)> distance, Box bounds) { return Make(std::move(distance), bounds); }

Field Ball(Vec c, float r) {
    return Make([=](Vec p) { return glm::length(p - c) - r; }, Around(c, r));
}

// Outside a ball this is an estimate, not the true distance. For radii of 2 and a point 4 away, k0
// is 2 and k1 is 1, which gives 2 * 1 / 1 = 2, as it should.
Field Ellipsoid(Vec c, Vec r, Vec degrees) {
    const Mat axes = TurnMatrix(degrees);
    const float least = std::min({r.x, r.y, r.z});
    // The box of the turned block around it, so roomier than needed when it is tilted.
    const Vec reach = glm::abs(axes[0]) * r.x + glm::abs(axes[1]) * r.y + glm::abs(axes[2]) * r.z;
    return Make(
        [=](Vec p) {
            const Vec q = ((p - c) * axes) / r;
            const float k0 = glm::length(q), k1 = glm::length(q / r);
            // At the very centre k1 is zero and the quotient has no value; the smallest radius
            // stands for the depth there.
            return k1 < 1e-6f ? -least : std::max(k0 * (k0 - 1) / k1, -least);
        },
        {c - reach, c + reach});
}

// Two balls and the cone that touches both.
Field Capsule(Vec a, Vec b, float ra, float rb) {
    const Vec ba = b - a;
    const float l2 = glm::dot(ba, ba), rr = ra - rb, a2 = l2 - rr * rr;
    Box box = Around(a, ra);
    box.Add(Around(b, rb));
    // One ball lies within the other, as with radii 3 and 1 whose centres are 1 apart: 1 - 4 = -3.
    // Equal centres end here too, so that l2 is never zero below.
    if (a2 <= 0) return ra > rb ? Ball(a, ra) : Ball(b, rb);
    return Make(
        [=](Vec p) {
            const Vec pa = p - a;
            const float y = glm::dot(pa, ba), z = y - l2;
            const Vec side = pa * l2 - ba * y;
            const float x2 = glm::dot(side, side), y2 = y * y * l2, z2 = z * z * l2;
            // Decides whether the ball at b, the one at a, or the cone between them is nearest.
            // With equal radii k is zero, and the cases are simply beyond b, before a, and in
            // between.
            const float k = (rr < 0 ? -1.f : rr > 0 ? 1.f : 0.f) * rr * rr * x2;
            if ((z < 0 ? -1.f : 1.f) * a2 * z2 > k) return std::sqrt(x2 + z2) / l2 - rb;
            if ((y < 0 ? -1.f : 1.f) * a2 * y2 < k) return std::sqrt(x2 + y2) / l2 - ra;
            return (std::sqrt(x2 * a2 / l2) + y * rr) / l2 - ra;
        },
        box);
}

// The rounding is taken from the half sizes and added again as a distance, so the flat faces stay
// where they were: with a half size of 2 and a rounding of 0.5, the middle of a face gives 0.5 -
// 0.5 = 0.
Field Block(Vec c, Vec half, float rounding, Vec degrees) {
    const Mat axes = TurnMatrix(degrees);
    const Vec reach = glm::abs(axes[0]) * half.x + glm::abs(axes[1]) * half.y + glm::abs(axes[2]) * half.z;
    return Make(
        [=](Vec p) {
            const Vec q = glm::abs((p - c) * axes) - half + rounding;
            return glm::length(glm::max(q, 0.f)) + std::min(std::max({q.x, q.y, q.z}), 0.f) - rounding;
        },
        {c - reach, c + reach});
}

Field Torus(Vec c, Vec axis, float radius, float thickness) {
    const Vec n = glm::normalize(axis);
    return Make(
        [=](Vec p) {
            const Vec q = p - c;
            const float h = glm::dot(q, n), out = glm::length(q - n * h) - radius;
            return std::sqrt(h * h + out * out) - thickness;
        },
        Around(c, radius + thickness));
}

// Worked out in the plane through the axis, where the disc is a rectangle with rounded corners.
Field Disc(Vec c, Vec axis, float radius, float halfHeight, float rounding) {
    const Vec n = glm::normalize(axis);
    return Make(
        [=](Vec p) {
            const Vec q = p - c;
            const float h = glm::dot(q, n);
            const Vec2 d(glm::length(q - n * h) - radius + rounding, std::abs(h) - halfHeight + rounding);
            return std::min(std::max(d.x, d.y), 0.f) + glm::length(glm::max(d, 0.f)) - rounding;
        },
        Around(c, std::sqrt(radius * radius + halfHeight * halfHeight)));
}

// Negative behind the plane. It has no end, so its box is merely very large.
Field HalfSpace(Vec point, Vec outward) {
    const Vec n = glm::normalize(outward);
    return Make([=](Vec p) { return glm::dot(p - point, n); }, {Vec(-1e5f), Vec(1e5f)});
}

// Does not repeat the first point at the end; Plate closes the outline itself.
std::vector<Vec2> EllipseOutline(Vec2 centre, Vec2 radii, int points) {
    std::vector<Vec2> out;
    for (int i = 0; i < points; ++i) {
        const float a = float(i) * 6.2831853f / float(points);
        out.push_back(centre + radii * Vec2(std::cos(a), std::sin(a)));
    }
    return out;
}

// A closed cubic curve through all the points, whose direction at each is half the way between its
// neighbours. Each edge begins with its own point, so 8 points become 40.
static std::vector<Vec2> SmoothOutline(const std::vector<Vec2>& points) {
    constexpr int Steps = 5;
    const size_t n = points.size();
    std::vector<Vec2> out;
    for (size_t i = 0; i < n; ++i) {
        const Vec2 a = points[i], b = points[(i + 1) % n];
        const Vec2 m0 = (b - points[(i + n - 1) % n]) * 0.5f, m1 = (points[(i + 2) % n] - a) * 0.5f;
        for (int s = 0; s < Steps; ++s) {
            const float f = float(s) / Steps, f2 = f * f, f3 = f2 * f;
            out.push_back(a * (2 * f3 - 3 * f2 + 1) + m0 * (f3 - 2 * f2 + f) + b * (3 * f2 - 2 * f3) + m1 * (f3 - f2));
        }
    }
    return out;
}

Field Plate(const std::vector<Vec2>& outline, const PlateStyle& style) {
    const std::vector<Vec2> line = style.smooth ? SmoothOutline(outline) : outline;
    // Here v is made square to u, on the side of the given one, which therefore needs only not to
    // be parallel to u.
    const Vec u = glm::normalize(style.u), n = glm::normalize(glm::cross(u, style.v)), v = glm::cross(n, u),
              origin = style.origin;
    // More rounding than half the thickness would leave no flat rim to round.
    const float half = style.thickness * 0.5f, r = std::min(style.rounding, half);
    Box box;
    for (Vec2 q : line) box.Add(origin + u * q.x + v * q.y + n * half), box.Add(origin + u * q.x + v * q.y - n * half);
    return Make(
        [=](Vec p) {
            const Vec local = p - origin;
            const Vec2 q(glm::dot(local, u), glm::dot(local, v));
            float least = 1e12f;
            bool inside = false;
            for (size_t i = 0, j = line.size() - 1; i < line.size(); j = i++) {
                const Vec2 e = line[j] - line[i], w = q - line[i];
                const Vec2 b = w - e * std::clamp(glm::dot(w, e) / std::max(glm::dot(e, e), 1e-12f), 0.f, 1.f);
                least = std::min(least, glm::dot(b, b));
                // Each edge crossed on one side of the point flips the answer, so the outline may
                // run either way round. Since the ends lie on different sides of q.y, e.y is not
                // zero where it divides.
                if ((line[i].y > q.y) != (line[j].y > q.y) && q.x < e.x * (q.y - line[i].y) / e.y + line[i].x)
                    inside = !inside;
            }
            const float flat = std::sqrt(least) * (inside ? -1.f : 1.f);
            const Vec2 d(flat + r, std::abs(glm::dot(local, n)) - half + r);
            return std::min(std::max(d.x, d.y), 0.f) + glm::length(glm::max(d, 0.f)) - r;
        },
        box);
}

}  // namespace sample
