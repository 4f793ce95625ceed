/*
 * Each hole gets a web: the places within a fixed distance of a fan of triangles that spans its
 * loop. Web measures that distance in the body around the hole, and the webs are then joined to
 * the body one after another. Grain and depth are asked of the body, so a web passes for a piece
 * of it.
 */
#include "sculpt/Patched.h"

#include "sculpt/Solid.h"

namespace sample {
namespace {

class Web : public FieldNode {
public:
    Web(FieldPtr body, const Loop& hole, float thinnest)
        : _body(std::move(body)), _half(HalfThickness(*_body, hole, thinnest)), _middle(Between(hole)) {}

    float Half() const { return _half; }
    float At(Vec p) const override { return glm::distance(_middle.NearestTo(p), p) - _half; }
    // It looks like what it closes.
    Depth DepthAt(Vec p) const override { return {At(p), _body->DepthAt(p).half}; }
    Grain GrainAt(Vec p) const override { return _body->GrainAt(p); }
    Box Bounds() const override { return _middle.Bounds().Grown(_half); }

private:
    // Walks inwards from each point of the loop while the depth beneath the surface still grows.
    // It peaks halfway through the wall, so a wall 0.4 thick gives about 0.2.
    static float HalfThickness(const FieldNode& body, const Loop& hole, float thinnest) {
        constexpr float Thickest = 1;
        std::vector<float> halves;
        for (size_t i = 0; i < hole.points.size(); ++i) {
            float deepest = 0;
            for (float in = 0.25f * thinnest; in < 0.5f * Thickest; in += 0.25f * thinnest) {
                const float depth = -body.At(hole.points[i] - hole.normals[i] * in);
                if (depth < deepest) break;
                deepest = depth;
            }
            halves.push_back(deepest);
        }
        // Where the body is thicker, the web ends in it.
        const size_t thin = halves.size() / 4;
        // Takes the value a quarter of the way up, so of 40 points the eleventh smallest. The loop
        // needs at least one point.
        std::ranges::nth_element(halves, halves.begin() + long(thin));
        return std::clamp(halves[thin], 0.5f * thinnest, 0.5f * Thickest);
    }

    static std::vector<Solid::Triangle> Between(const Loop& hole) {
        const size_t count = hole.points.size();
        std::vector<Solid::Triangle> triangles;
        for (size_t i = 0; i < count; ++i)
            triangles.push_back({hole.points[i], hole.points[(i + 1) % count], hole.Middle()});
        return triangles;
    }

    // Must stay declared before `_half`, whose initialiser reads it.
    FieldPtr _body;
    float _half;
    Solid _middle;
};

}  // namespace

Field Patched(const Field& body, const std::vector<Loop>& holes, float thinnest) {
    Field patched = body;
    for (const Loop& hole : holes) {
        // Measured in the unpatched body, so that one web doesn't thicken the next.
        const auto web = std::make_shared<Web>(body.Node(), hole, thinnest);
        patched = patched.Join(Field(web), web->Half());
    }
    return patched;
}

}  // namespace sample
