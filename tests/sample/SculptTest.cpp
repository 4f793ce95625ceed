// What becomes of a form when it is built: its holes, and what a sheet shows of the things below it.
#include <map>
#include <set>

#include <gmock/gmock.h>

#include "sculpt/Build.h"
#include "sculpt/Slender.h"
#include "sculpt/Solid.h"
#include "sculpt/Texels.h"

namespace {

using namespace sample;

// Counts holes with Euler's formula. In a closed skin of triangles the edges are 3/2 of the
// triangles, so places minus half the triangles is 2 for a ball and 2 less for each hole. With
// 1200 triangles, 602 places give 1 - 2/2 = 0 holes and 600 places give 1. This holds for a form
// in one piece; a second piece would lower the result by one.
int HolesIn(const Field& form, int wanted) {
    const Shape shape("", 600, [&] { return form; });
    BuildOrder order{&shape};
    order.holes = wanted;
    const Mesh mesh = Build(order).mesh;
    std::set<std::array<float, 3>> places;  // texture seams double vertices, not places
    for (const Vec p : mesh.positions) places.insert({p.x, p.y, p.z});
    return 1 - (int(places.size()) - int(mesh.Triangles()) / 2) / 2;
}

TEST(Sculpt, OnlySmallHolesThatNobodyWantsAreClosed) {
    // The sheet is 0.2 thick and the capsule runs from -1 to 1, so the pinhole goes right through.
    const Field sheet = Block({}, {3, 2, 0.1f}, 0.05f), pinhole = Capsule({1, 1, -1}, {1, 1, 1}, 0.15f);
    // The capsule stands at 2.5 from the middle, where the tube of the ring is. It pierces the
    // tube itself and gives the ring a second, small hole beside its large one.
    const Field ring = Torus({}, {0, 0, 1}, 2.5f, 0.4f), throughRing = Capsule({2.5f, 0, -1}, {2.5f, 0, 1}, 0.15f);
    // Half of the thin torus sticks out of the ball like a handle, which makes a small hole.
    const Field hair = Ball({}, 2).Join(Torus({2, 0, 0}, {0, 0, 1}, 0.4f, 0.06f));
    EXPECT_EQ(HolesIn(sheet.Carve(pinhole), 0), 0);
    EXPECT_EQ(HolesIn(sheet.Carve(pinhole), 1), 1);
    // One hole is wanted and there are two. The one that stays is counted, and the small one is
    // closed.
    EXPECT_EQ(HolesIn(ring.Carve(throughRing), 1), 1);
    // The opening has a radius of 2.5 - 0.4 = 2.1 and is left open, although the order asks for
    // none.
    EXPECT_EQ(HolesIn(ring, 0), 1) << "the examination is to tell of it";
    EXPECT_EQ(HolesIn(hair, 0), 0);
}

TEST(Sculpt, LineBesideAnEdgeMeetsOneOfItsTriangles) {
    // Both triangles share the edge from a to b and run along it in opposite directions, as
    // neighbours in a skin do. The line passes so close that rounding could count both or neither,
    // and either would confuse inside with outside.
    const Vec a(14.5722656f, 65.9475708f, 6.14750767f), b(15.138669f, 69.469223f, 6.06706715f);
    const Solid skin(
        {{Vec(13.5475349f, 69.1563873f, 7.12100983f), a, b}, {a, Vec(15.9821873f, 67.159668f, 4.96359396f), b}});
    EXPECT_EQ(
        skin.Crossings({8.33940125f, 71.9891205f, -5.78762531f}, glm::normalize(Vec(0.43f, -0.37f, 0.81f))).size(), 1u);
}

TEST(Sculpt, BandGrowsIntoBoneWithAFlaredFoot) {
    const Field bone = Block({0, -2, 0}, {4, 2, 4}, 0.1f);  // its top is level with the origin
    const Field band = Capsule({0, -1, 0}, {0, 3, 0}, 0.3f).Rooted(bone, 0.5f);
    // A field is negative inside its form.
    const auto isIn = [&](float x, float y) { return band({x, y, 0}) < 0; };
    // The band has a radius of 0.3, so a point at 0.38 lies in it only because of the flare.
    EXPECT_TRUE(isIn(0.38f, 0.03f));
    EXPECT_FALSE(isIn(0.38f, 1)) << "higher up it is as slender as before";
    EXPECT_FALSE(isIn(0.9f, -0.05f)) << "the foot has an end";
    // Just below the surface of the bone the band still exists, so no gap opens at the joint. The
    // capsule would reach down to -1, but deeper parts are cut away.
    EXPECT_TRUE(isIn(0, -0.05f));
    EXPECT_FALSE(isIn(0, -0.5f)) << "nobody sees what lies in the bone";
    // The point is 0.1 above the top of the bone, and that is the distance to the root it must
    // report.
    EXPECT_NEAR(band.Node()->GrainAt({0.3f, 0.1f, 0}).toRoot, 0.1f, 0.02f);
}

TEST(Sculpt, LightRunsSmoothlyOverASmoothGrid) {
    constexpr float Step = 0.01f;
    // Walks round a ball and gives the largest change of the normal between two neighbouring
    // steps. On a true ball that is about the step itself, 0.01.
    const auto sharpestTurn = [](Grid grid) {
        const Field ball = Ball({}, 3).Cached(0.5f, grid);
        // As 0.36 + 0.64 = 1, the points lie on a great circle of radius 3. It is tilted, so the
        // walk crosses the cells of the grid along all three axes.
        const auto normal = [&](float angle) {
            return glm::normalize(
                Slope(ball, 3.f * Vec(std::cos(angle), 0.6f * std::sin(angle), 0.8f * std::sin(angle)), 0.01f));
        };
        float most = 0;
        for (float angle = 0; angle < 6; angle += Step)
            most = std::max(most, glm::distance(normal(angle), normal(angle + Step)));
        return most;
    };
    EXPECT_LT(sharpestTurn(Grid::Smooth), 2 * Step);
    EXPECT_GT(sharpestTurn(Grid::Straight), 5 * Step) << "this is what the smooth one is for";
}

TEST(Sculpt, SheetShowsWhatItCoversAndTakesItsColourAtTheBorder) {
    const auto plain = [](float grey) { return [=](Vec, Vec, const FieldNode&) { return Paint{Vec(grey)}; }; };
    ShapeList& list = ShapeList::Instance();
    // The top of the ridge is at -0.8 + 0.5 = -0.3 and the underside of the sheet at -0.15. They
    // do not touch, so a bulge on the sheet can only come from showing the ridge.
    list.Add("ridge", 200, [] { return Capsule({0, -4, -0.8f}, {0, 4, -0.8f}, 0.5f); }).Painted(plain(0));
    list.Add("ground", 200, [] { return Block({0, 0, -1}, {5, 5, 0.3f}, 0.1f); }).Painted(plain(0));
    const Shape& sheet = list.Add("sheet", 600,
                                  [] {
                                      return Block({}, {3, 3, 0.15f}, 0.05f);
                                  })
                             .Painted(plain(1))
                             .Showing({"ridge"}, {.tint = 0})
                             .Feathered({"ground"}, 0.4f);
    const Model model = Build({&sheet, "", true});
    struct Look {
        float tilt, grey;
    };
    // Takes the texel nearest to a place and gives the sideways lean of its normal in the space of
    // the model, and its grey.
    const auto at = [&](Vec place) {
        const std::vector<Texel> texels = TexelsOf(model.mesh, model.normals.width, model.normals.height);
        const Texel& t =
            *std::ranges::min_element(texels, {}, [&](const Texel& t) { return glm::distance(t.point, place); });
        // Normals are stored from 0 to 1, so doubling and subtracting 1 brings back their signs.
        // The colours are read at half the coordinates, as their picture is half as wide and high:
        // texel (100, 60) has its colour at (50, 30).
        return Look{(t.axes * (model.normals.Get(t.x, t.y) * 2.f - 1.f)).x, model.albedo.Get(t.x / 2, t.y / 2).x};
    };
    EXPECT_GT(at({0.5f, 0, 0.15f}).tilt, 0.15f) << "it falls away to both sides of the ridge";
    EXPECT_LT(at({-0.5f, 0, 0.15f}).tilt, -0.15f);
    EXPECT_NEAR(at({0.5f, 0, -0.15f}).tilt, 0, 0.05f) << "its back shows nothing";
    // This place is 1.5 from the border, far outside the feathering of 0.4, and keeps the white of
    // the sheet. At 2.98 only 0.02 are left, and the black of the ground wins.
    EXPECT_GT(at({1.5f, 0, 0.15f}).grey, 0.95f);
    EXPECT_LT(at({2.98f, 0, 0.15f}).grey, 0.3f);
}

TEST(Sculpt, BranchesGrowOutOfOneClosedSkin) {
    std::vector<Station> stem, branch;
    for (int i = 0; i <= 40; ++i) stem.push_back({{0, 0.25f * float(i), 0}, 0.3f});
    // The branch begins at (0, 5, 0), on the axis of the stem and so inside its skin. Two tubes
    // merely put together would be two pieces.
    for (int i = 0; i <= 20; ++i) branch.push_back({{0.2f * float(i), 5 + 0.1f * float(i), 0}, 0.12f});
    const Mesh skin = Skinned({stem, branch}, 200);
    EXPECT_LE(skin.Triangles(), 200u);
    EXPECT_EQ(Pieces(skin).size(), 1u);
    std::map<std::pair<uint32_t, uint32_t>, int> sides;
    // Counts the sides with their direction; the third corner of a triangle leads back to its
    // first, so indices 6, 7, 8 give 6-7, 7-8 and 8-6. In a closed skin with one orientation each
    // side occurs once, and once in reverse.
    for (size_t i = 0; i < skin.indices.size(); ++i)
        ++sides[{skin.indices[i], skin.indices[i % 3 == 2 ? i - 2 : i + 1]}];
    for (const auto& [side, count] : sides) {
        // A count of 2 would mean a triangle turned the wrong way round, or more than two
        // triangles at one edge.
        EXPECT_EQ(count, 1);
        EXPECT_TRUE(sides.contains({side.second, side.first})) << "there is a gap at " << side.first;
    }
}

}  // namespace
