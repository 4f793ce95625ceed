// Clay: a solid described by its signed distance (negative inside), built from simple bodies that are joined, carved
// and bent. Lengths are centimetres. x points to the body's left, y up, z to the front. Angles are degrees.
#pragma once

#include <functional>
#include <glm/glm.hpp>
#include <memory>
#include <vector>

namespace sample {

using Vec = glm::vec3;
using Vec2 = glm::vec2;
using Mat = glm::mat3;

struct Box {
    Vec low{1e9f}, high{-1e9f};
    void Add(Vec p) { low = glm::min(low, p), high = glm::max(high, p); }
    void Add(const Box& b) { low = glm::min(low, b.low), high = glm::max(high, b.high); }
    Box Grown(float by) const { return {low - by, high + by}; }
    bool Meets(const Box& b) const {
        return glm::all(glm::lessThanEqual(low, b.high)) && glm::all(glm::greaterThanEqual(high, b.low));
    }
    Vec Centre() const { return (low + high) * 0.5f; }
    Vec Size() const { return high - low; }
};

// Where a point lies along and across the fibres of the body it belongs to; muscles and ligaments are painted by it.
struct Grain {
    float along = 0.5f;   // 0 at the first end, 1 at the last
    float across = 0;     // centimetres sideways
    float length = 0;     // of the whole fibre; 0 when the body has no fibres
    float spread = 1;     // how far apart the fibres lie, compared with the middle of the body
    float above = 0;      // centimetres at right angles to `across`, in a round body
    float toRoot = 1e6f;  // centimetres to what the fibres grow into
    float around = 0;     // centimetres around a round body where it is thickest, out of `girth`; 0 when it is flat
    float girth = 0;
    float breadth = 0;  // of a whole sheet: `across` runs up to it
};

// How far a point is from the surface, and from there to the middle of the body: -distance / half says how deep inside
// it lies, 1 in the middle, however thick the body is there.
struct Depth {
    float distance;
    float half;
    float Share() const { return -distance / half; }
};

class FieldNode {
public:
    virtual ~FieldNode() = default;
    virtual float At(Vec p) const = 0;
    virtual Depth DepthAt(Vec p) const { return {At(p), 1}; }
    virtual Box Bounds() const = 0;
    // An equal but simpler field for the points within `radius` of `centre`; values beyond +-reach may differ. Null: no
    // simpler one.
    virtual std::shared_ptr<const FieldNode> Near(Vec, float /*radius*/, float /*reach*/) const { return nullptr; }
    virtual Grain GrainAt(Vec) const { return {}; }
    // The thickness of the thinnest part that must not be lost.
    virtual float Thinnest() const { return 1e6f; }
};
using FieldPtr = std::shared_ptr<const FieldNode>;

// How distances are told between the places of a grid: straight is quicker.
enum class Grid { Straight, Smooth };

// A value that shares its node; every operation returns a new field.
class Field {
public:
    Field() = default;
    Field(FieldPtr node) : _node(std::move(node)) {}

    float operator()(Vec p) const { return _node->At(p); }
    explicit operator bool() const { return _node != nullptr; }
    const FieldPtr& Node() const { return _node; }

    // Joins and cuts; `blend` is the width over which the surfaces melt into each other.
    Field Join(const Field& other, float blend = 0) const;
    Field Carve(const Field& other, float blend = 0) const;
    Field Keep(const Field& other, float blend = 0) const;  // what lies in both

    // Grows into another body: towards it a foot flares, `foot` wide, that ends just below its surface. What reaches
    // deeper is left out. The painters know of it by the grain. Without a foot, the form stays as it is above it.
    Field Rooted(const Field& in, float foot) const;

    Field Moved(Vec by) const;
    Field Turned(Vec degrees, Vec about = Vec(0)) const;           // about x, then y, then z
    Field Placed(const Mat& axes, Vec at, float scale = 1) const;  // local axes (columns) and origin in the world
    Field Mirrored() const;                                        // x negated
    // The half with x > 0, on both sides; `soft` is how far from the middle the crease between them is smoothed.
    Field Symmetric(float soft = 0) const;
    Field Grown(float by) const;         // thicker by that much all round, corners rounded
    Field Shell(float thickness) const;  // hollow: a skin around the old surface
    // Turns the points around the axis through `centre` along `axis`, by `degreesPerCm`.
    Field Twisted(Vec centre, Vec axis, float degreesPerCm) const;
    // Curves whatever extends along `along` towards `towards`, around a circle of `radius`; the plane through `centre`
    // stays.
    Field Bent(Vec centre, Vec along, Vec towards, float radius) const;
    Field Rough(float height, float size, int seed = 0) const;            // soft irregular bumps
    Field Ridged(std::function<float(Vec)> height, float highest) const;  // any fine relief, added to the surface
    // The same where it depends on the distance from the body there, which is costly to ask for twice.
    Field Ridged(std::function<float(Vec, float distance)> height, float highest) const;

    // Remembers the distances on a grid: for costly fields that many others lean on. What is finer than a cell is
    // blurred. What is seen itself wants a smooth grid: between the places of a straight one its shine breaks.
    Field Cached(float cell, Grid grid = Grid::Straight) const;

private:
    FieldPtr _node;
};

// ---- simple bodies
Field Ball(Vec centre, float radius);
Field Ellipsoid(Vec centre, Vec radii, Vec degrees = Vec(0));
Field Capsule(Vec a, Vec b, float radiusA, float radiusB);
inline Field Capsule(Vec a, Vec b, float radius) { return Capsule(a, b, radius, radius); }
Field Block(Vec centre, Vec half, float rounding, Vec degrees = Vec(0));
Field Torus(Vec centre, Vec axis, float radius, float thickness);
Field Disc(Vec centre, Vec axis, float radius, float halfHeight, float rounding);
Field HalfSpace(Vec point, Vec outward);
// Any function; it must not grow faster than the distance does.
Field Formula(std::function<float(Vec)> distance, Box bounds);

// ---- sweeps: a body along a smooth curve through stations
struct Station {
    Vec at;
    float width;      // radius along the sweep's `side` direction
    float depth = 0;  // radius at right angles to it; 0: as the width
    float turn = 0;   // degrees the cross-section is turned by
};
struct SweepStyle {
    Vec side = Vec(1, 0, 0);  // where `width` points
    float ends = 1;           // how far the ends bulge, relative to the smaller radius (0.05: cut flat)
    float square = 2;         // 2: ellipse, 4: nearly a rounded rectangle
    // Multiplies the radius; angle 0 points to the side (radians), along runs from 0 to 1.
    std::function<float(float angle, float along)> profile;
    float thinnest = 0;  // the thickness that must not be lost, where ends run out to less
};
Field Sweep(const std::vector<Station>& stations, const SweepStyle& style = {});
// The same course with more stations, at most `step` apart.
std::vector<Station> Finer(const std::vector<Station>& stations, float step);
// Sweep with round cross-section through points whose radius runs from first to last.
Field Tube(const std::vector<Vec>& points, float first, float last);
inline Field Tube(const std::vector<Vec>& points, float radius) { return Tube(points, radius, radius); }

// ---- sheets: a bent layer over a net of curves. Every row is one curve (for muscles: one fibre, from origin to
// insertion); all rows have the same number of points. `thickness` is the whole thickness at the middle.
struct SheetStyle {
    float thickness = 0.4f;
    float edge = 0.3f;  // thickness at the border, as a share of the middle
    std::function<float(float along, float across)>
        profile;            // replaces `edge`: share of the thickness; below 0 there is a gap
    float broadest = 0.5f;  // where along the rows it is broadest: there the painted fibres have their own width
};
Field Sheet(const std::vector<std::vector<Vec>>& rows, const SheetStyle& style);
// The same net with more rows and columns, about `step` apart at most.
std::vector<std::vector<Vec>> Finer(const std::vector<std::vector<Vec>>& rows, float step);

// ---- plates: a flat outline with thickness, in the plane of `u` and `v` through `origin`
struct PlateStyle {
    Vec origin = Vec(0), u = Vec(1, 0, 0), v = Vec(0, 1, 0);
    float thickness = 0.5f;
    float rounding = 0.1f;
    bool smooth = true;  // a curve through the points instead of straight edges
};
Field Plate(const std::vector<Vec2>& outline, const PlateStyle& style);
std::vector<Vec2> EllipseOutline(Vec2 centre, Vec2 radii, int points = 16);

// Many fields joined at once, quicker than a chain of Join.
Field JoinAll(const std::vector<Field>& fields, float blend = 0);

// ---- helpers for shapes
float Noise(Vec p, int seed = 0);  // smooth, -1..1, features of size 1
float Clouds(Vec p, int octaves = 3, int seed = 0);
Mat TurnMatrix(Vec degrees);
// How a function changes around a place.
Vec Slope(const std::function<float(Vec)>& of, Vec at, float step = 0.1f);
// The place nearest to `at` that lies `lift` above the surface of the body; below it when negative.
Vec Onto(const Field& body, Vec at, float lift = 0);
// A smooth curve through the points, at t in 0..1 over its length of knots.
Vec CurveAt(const std::vector<Vec>& points, float t);
// A piece of such a curve, from b to c, of places or numbers.
template <class T>
T Spline(T a, T b, T c, T d, float t) {
  return b + 0.5f * t * (c - a + t * (2.f * a - 5.f * b + 4.f * c - d + t * (3.f * (b - c) + d - a)));
}
inline float Mix(float a, float b, float t) { return a + (b - a) * t; }
float Smooth(float from, float to, float x);  // 0 below from, 1 above to
inline Vec Mirror(Vec p) { return {-p.x, p.y, p.z}; }

}  // namespace sample
