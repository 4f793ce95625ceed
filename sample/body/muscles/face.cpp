// Muscles of the face and of the scalp.
#include "body/landmarks.h"
#include "body/muscles/Arrangement.h"
#include "body/muscles/Mimic.h"
#include "body/muscles/Mouth.h"
#include "body/muscles/Weave.h"
#include "body/skeleton/Skull.h"
#include "body/surface/Face.h"
#include "body/surface/Parts.h"
#include "body/surface/Skin.h"

namespace sample {
namespace {

using namespace mark;

// Where nasalis lies on the nose, seen from the side: it leaves the domes of the tip free.
const Field& NasalisFromSide() {
  static const Field outline = Plate({{8.0f, 163.5f}, {12.0f, 163.5f}, {12.0f, 161.6f}, {11.5f, 161.45f}, {11.25f, 161.1f}, {11.15f, 160.7f}, {11.1f, 160.25f}, {9.7f, 160.15f}, {9.35f, 159.8f}, {9.3f, 159.3f}, {8.0f, 159.3f}}, {.u = {0, 0, 1}, .v = {0, 1, 0}, .thickness = 6, .rounding = 0.15f});
  return outline;
}

const Shapes shapes([](ShapeList& list) {
  constexpr float Fibres = 0.5f;  // as fine as these muscles are small
  // The flat muscles under the skin; they lie so close that they leave no room to each other.
  const auto flat = [&](const char* id, size_t triangles, std::function<Field()> model, float first = 0, float last = 0) -> Shape& {
    return list.Add(id, triangles, std::move(model)).Painted(MusclePainter(first, last, Fibres)).Detail(0.08f).Sharp(26).LitAs(FaceInOne, 0.3f);
  };
  using End = RibbonStyle::End;
  struct Lie {
    float below = 0.36f, thickness = 0.15f;
    End end = End::Crossing;
    float fades = 0.3f, runsOut = 1.1f;  // centimetres at its two ends, over which it takes the look of what it ends on
    const char* into = nullptr;  // the mouth's ring, if nothing else
    bool isRooted = true;
    float lifted = 0, beyond = 0.3f;
  };
  // They end in the mouth's ring.
  const auto ribbon = [&](const char* id, const char* from, size_t triangles, std::vector<Knot> knots, Lie lie = {}) -> Shape& {
    const auto begins = [=](const Grain& g) { return lie.fades > 0 ? Smooth(lie.fades, 0.08f, g.along * g.length) : 0; };
    const auto ends = [=](const Grain& g) { return Smooth(lie.runsOut, 0.08f, (1 - g.along) * g.length); };
    const auto model = [=] { return Ribbon(knots, GripsOf(id), {lie.below, lie.thickness, FieldOf("m. orbicularis oris"), lie.end, lie.isRooted, lie.lifted, lie.beyond}); };
    const Painter flesh = MusclePainter(0, 0, Fibres);
    return flat(id, triangles, model).Painted(FadingInto({from}, lie.into ? FadingInto({lie.into}, flesh, ends) : WovenPainter(flesh), begins));
  };
  // Where the way out of the head's middle meets the scalp; 0 degrees is the front, 180 the back, `aside` leans to the left.
  const auto onScalp = [](float degrees, float aside) {
    const float t = glm::radians(degrees), s = glm::radians(aside);
    const Vec middle(0, 167, -0.9f);
    const float breadth = degrees < 90 ? std::sin(t) : std::hypot(std::sin(t), 0.8f * std::cos(t));  // behind it stays broad
    return FormPoint(middle + 14.f * glm::normalize(Vec(std::sin(s) * breadth, std::cos(s) * std::sin(t), std::cos(t))), middle, 0.42f);
  };
  // So much of a sheet is gone at its two ends, by shares of its length, and so many centimetres from its sides.
  struct Border {
    float first, last, inner, outer;
  };
  const auto runningOut = [](Border border) {
    return [border](const Grain& g) {
      const auto beside = [](float width, float away) { return width > 0 ? Smooth(width, 0.1f * width, away) : 0; };
      return std::max({beside(border.first, g.along), beside(border.last, 1 - g.along), beside(border.inner, g.across), beside(border.outer, g.breadth - g.across)});
    };
  };
  // Side by side above the nose; farther up the cap of tendon comes between them.
  flat("venter frontalis musculi occipitofrontalis", 310, [=] {
    const auto row = [](Vec2 a, Vec2 b, Vec2 c) { return std::vector<Vec>{FromFront(a, 0.35f), FromFront(glm::mix(a, b, 0.3f), 0.38f), FromFront(b, 0.42f), FromFront(glm::mix(b, c, 0.5f), 0.4f), FromFront(c, 0.42f)}; };
    std::vector<std::vector<Vec>> rows = Finer({row({-0.08f, 166.2f}, {-0.06f, 168.2f}, {0.14f, 171.0f}), row({1.2f, 165.3f}, {1.2f, 169.2f}, {1.3f, 172.9f}), row({2.6f, 165.9f}, {2.55f, 169.6f}, {2.45f, 173.2f}), row({4.1f, 165.4f}, {4.0f, 168.6f}, {3.6f, 172.0f}), row({5.0f, 165.7f}, {5.2f, 167.2f}, {4.8f, 169.4f})}, 0.6f);
    // Its borders sink into the bone, its upper end into the cap of tendon.
    constexpr float Brow = 0.14f, Middle = 0.08f, Side = 0.42f, InCap = 0.05f;
    for (size_t r = 0; r < rows.size(); ++r)
      for (size_t i = 0; i < rows[r].size(); ++i) {
        const float along = float(i) / float(rows[r].size() - 1), across = 2 * float(r) / float(rows.size() - 1) - 1;
        Vec& at = rows[r][i];
        at = OnBone(at, 0.3f);
        if (const float share = Smooth(0.65f, 1, along); share > 0) at = glm::mix(at, Onto(WholeSkull(), at, InCap), share);
        at -= SkinNormal(at) * std::max({Brow * Smooth(0.12f, 0, along), Middle * Smooth(-0.5f, -1, across), Side * Smooth(0.5f, 1, across)});
      }
    return Sheet(rows, {.thickness = 0.27f, .edge = 0.5f});
  }).Painted(FadingInto({"galea aponeurotica", "os frontale"}, MusclePainter(0, 0, Fibres), [=](const Grain& g) {
    return std::max(Smooth(0.36f, 0.17f, 1 - g.along + 0.05f * Uneven(g)), runningOut({0, 0, 0, 1.3f})(g));
  }, 0.6f));
  // Low and broad, from the upper nuchal line up over the cap of tendon, in which all its borders run out.
  flat("venter occipitalis musculi occipitofrontalis", 330, [=] {
    // How far it lies above the bone, below and over the cap; and all around its border, where it runs out.
    constexpr float OverBone = 0.2f, OverCap = 0.32f, InBone = -0.25f, InCap = 0, Border = 1.05f, AtLine = 0.8f;
    const auto row = [&](float x, float lean, float low, float high) {
      constexpr int Points = 5;
      std::vector<Vec> points;
      for (int i = 0; i < Points; ++i) {
        const float along = float(i) / (Points - 1), y = Mix(low, high, along), aside = x + lean * along;
        points.push_back(FormPoint({aside, y, -14}, {aside * 0.5f, y, 0}, 0.1f));
      }
      return points;
    };
    std::vector<std::vector<Vec>> rows = Finer({row(1.75f, 0.65f, 163.4f, 167.7f), row(2.65f, 0.8f, 163.4f, 168.15f), row(3.8f, 0.9f, 163.35f, 168.25f), row(5.15f, 0.8f, 163.2f, 167.8f), row(6.55f, 0.35f, 162.9f, 166.9f)}, 0.5f);
    const auto places = rows;
    for (size_t r = 0; r < rows.size(); ++r)
      for (size_t i = 0; i < rows[r].size(); ++i) {
        const Vec at = places[r][i];
        const float toBorder = std::min({glm::distance(at, places.front()[i]), glm::distance(at, places.back()[i]), glm::distance(at, places[r].back())});
        const float onCap = Smooth(0.1f, 0.4f, float(i) / float(rows[r].size() - 1)) * Mix(1, 0.5f, Smooth(0.85f, 1, float(r) / float(rows.size() - 1)));
        const float above = Mix(Mix(InBone, InCap, onCap), Mix(OverBone, OverCap, onCap), Smooth(0, Border, toBorder));
        rows[r][i] = Onto(WholeSkull(), at, Mix(InBone, above, Smooth(0, AtLine, glm::distance(at, places[r].front()))));
      }
    return Sheet(rows, {.thickness = 0.18f, .edge = 0.5f});
  }).Painted(FadingInto({"galea aponeurotica", "os parietale", "os temporale", "os occipitale"}, MusclePainter(0, 0, Fibres), [=](const Grain& g) {
    // Its outline is round.
    const float beside = std::max(std::min(g.across, g.breadth - g.across), 0.01f), above = std::max((1 - g.along) * g.length + 0.25f * Uneven(g), 0.01f);
    const float inside = std::pow(std::pow(beside, -3.f) + std::pow(above, -3.f), -1 / 3.f);
    return std::max(Smooth(1.15f, 0.38f, inside), Smooth(0.95f, 0.4f, g.along * g.length + 0.25f * Uneven(g)));
  }, 0.6f)).LitAs(WholeSkull, 0.6f);
  // The cap between the two bellies, so thin that the bone shows through: silvery beside it.
  const Painter silvery = [sinew = PainterFor("aponeurosis")](Vec p, Vec n, const FieldNode& body) {
    Paint paint = sinew(p, n, body);
    paint.colour = glm::mix(paint.colour, Colour("C6BAB0"), 0.45f);
    return paint;
  };
  list.Add("galea aponeurotica", 720, [=] {
    // It begins under the frontal bellies, close to the bone.
    constexpr float Above = 0.12f, Sunk = -0.13f, Steps = 20, Side = 66, Degree = 0.17f;  // centimetres
    const Field& front = FieldOf("venter frontalis musculi occipitofrontalis");
    std::vector<std::vector<Vec>> rows;
    for (int r = -8; r <= 8; ++r) {
      rows.emplace_back();
      const float aside = Side * float(r) / 8, share = std::abs(aside) / Side;
      const float first = Mix(3, 42, 0.5f * (share + std::pow(share, 4.f))), last = Mix(200, 225, share * share);
      for (float i = 0; i <= Steps; ++i) {
        const float along = Mix(first, last, i / Steps);
        // All around its border it thins out into the bone.
        const float inside = std::min({Smooth(0, 2.8f, Degree * (Side - std::abs(aside))), Smooth(0, Mix(1.2f, 3, share), Degree * (along - first)), Smooth(0, 1.8f, Degree * (last - along))});
        const Vec at = onScalp(along, aside);
        rows.back().push_back(Onto(WholeSkull(), at, Mix(Sunk, Above, inside) - 0.16f * Smooth(1.6f, 0.25f, front({std::abs(at.x), at.y, at.z}))));
      }
    }
    return Sheet(rows, {.thickness = 0.3f, .edge = 0.5f});
  }).Detail(0.1f).Single().Rooted(SolidSkull, 0).Painted(FadingInto({"os parietale", "os frontale", "os occipitale"}, silvery, [](const Grain& g) {
    const float beside = std::min(g.across, g.breadth - g.across);
    return std::max({0.08f, Smooth(3.6f, 1.5f, beside), Smooth(0.07f, 0.03f, g.along), Smooth(2.4f, 0.9f, (1 - g.along) * g.length)});
  }));
  // An oval over brow and cheekbone. Its inner part lies in the lids, close on the eyeball; its border runs out on what it covers.
  flat("m. orbicularis oculi", 640, [] {
    constexpr float Lids = 0.4f, Over = 0.2f;  // the muscles beneath it
    // Deeper below its inner corner, where the vessels of the face pass over it.
    const auto onFace = [](Vec2 at, float out) {
      constexpr float Bend = 6.9f;  // around the side of the head
      const float turn = at.x / Bend, deeper = 0.5f * Smooth(3.2f, 2.5f, at.x) * Smooth(163.6f, 163.1f, at.y);
      const Vec axis(0, at.y, 2.2f);
      return FormPoint(axis + 16.f * Vec(std::sin(turn), 0, std::cos(turn)), axis, Mix(0.18f, 0.36f, out) + deeper);
    };
    const auto place = [=](float angle, float out) {
      const float x = std::cos(angle), y = std::sin(angle);
      const float aside = x > 0 ? std::pow(x, Mix(1, 1.35f, out)) : x;  // since it bends away there, it would have corners
      const Vec2 middle = Vec2(Eye) + Vec2(0.12f, 0.05f), border(3.4f + (x > 0 ? 3.6f : 1.96f + 0.44f * Smooth(-0.1f, 0.8f, y)) * aside, 163.7f + (y > 0 ? 2.8f : Mix(3.45f, 2.75f, Smooth(0.4f, -0.6f, x))) * y);
      // An almond, whose outer corner is the higher one.
      const Vec2 opening = middle + Vec2(1.36f * x, (y > 0 ? 0.52f : 0.4f) * y * std::sqrt(std::abs(y)) + 0.07f * x);
      const Vec2 at = glm::mix(opening, border, out);
      const Vec2 off = (at - Vec2(Eye)) / Vec2(1.75f, 1.9f);
      const Vec onEye(at, Eye.z + 1.45f * std::sqrt(std::max(1 - glm::dot(off, off), 0.f)));
      return glm::mix(onEye, onFace(at, out), Smooth(0.3f * Lids, 1.5f * Lids, out));
    };
    // Between it and the upper inner border of the orbit an artery and a nerve come out.
    const Field vessels = Capsule(Onto(WholeSkull(), {1.8f, 164.6f, 8.2f}, 0.03f), Onto(WholeSkull(), {1.5f, 165.5f, 9.1f}, 0.03f), 0.17f);
    const Field ground = JoinAll({WholeSkull(), vessels, FieldOf("venter frontalis musculi occipitofrontalis").Grown(Over), FieldOf("m. levator labii superioris").Grown(Over), FieldOf("m. levator labii superioris alaeque nasi").Grown(Over), FieldOf("m. zygomaticus minor").Grown(Over), FieldOf("m. procerus")}, 0.15f);
    return Ring({.place = place, .seam = 0, .thickness = 0.2f, .profile = [](float out) { return Mix(0.6f, 1, Smooth(0, 0.3f, out)) * Mix(1, 0.55f, Smooth(0.6f, 1, out)); }, .levelling = 6, .ground = ground, .laidFrom = [](float angle) { return Mix(0.45f, 0.28f, Smooth(0, -0.5f, std::sin(angle))); }});  // flatter below the eye
  }).Painted(FadingInto({"venter frontalis musculi occipitofrontalis", "os zygomaticum", "os frontale", "maxilla", "m. levator labii superioris", "m. zygomaticus minor"}, [flesh = MusclePainter(0, 0, Fibres)](Vec p, Vec n, const FieldNode& body) {
    static const Vec2 Lids(1.75f, 1.15f);  // half as wide and high as they are
    static const Vec pale = Colour("CE8F80"), sinew = Colour("EFE8DA");
    const float x = std::abs(p.x), out = glm::length((Vec2(x, p.y) - Vec2(Eye) - Vec2(0.1f, 0)) / Lids);
    Paint paint = flesh(p, n, body);
    paint.colour = glm::mix(paint.colour, pale, 0.45f * Smooth(1.1f, 0.85f, out));
    // The short band from the inner corner of the eye to the nose.
    const float band = Smooth(0.15f, 0.02f, std::abs(p.y - 163.6f)) * Smooth(1.95f, 1.75f, x);
    return Paint{glm::mix(paint.colour, sinew, 0.5f * band), paint.height + 0.01f * band};
  }, [](const Grain& g) { return Smooth(0.72f, 0.97f, g.across / g.breadth) * Smooth(0.08f, 0.16f, std::abs(g.along - 0.46f)) * Smooth(0.015f, 0.045f, std::abs(g.along - 0.782f)); }, 0.5f));  // not beside the nose, nor between the muscles of the upper lip
  ribbon("m. corrugator supercilii", "os frontale", 120, {{{1.0f, 165.9f, 9.1f}, 0.25f}, {{2.0f, 166.4f, 8.9f}, 0.28f}, {{3.0f, 166.7f, 8.5f}, 0.2f}}, {.below = 0.45f, .thickness = 0.14f, .into = "venter frontalis musculi occipitofrontalis"});
  ribbon("m. procerus", "m. nasalis", 120, {{{0.27f, 162.3f, 9.9f}, 0.29f}, {{0.32f, 163.7f, 9.3f}, 0.4f}, {{0.5f, 164.9f, 9.05f}, 0.6f}, {{0.42f, 166.9f, 9.5f}, 0.74f}}, {.below = 0, .thickness = 0.18f, .fades = 0.9f, .into = "venter frontalis musculi occipitofrontalis"});
  // One layer on the cartilages: its upper fibres run over the bridge, where a sheet of tendon joins the two, the lower ones into the wing.
  flat("m. nasalis", 330, [] {
    constexpr float Thickness = 0.14f, Below = 0.2f;
    const Field nose = NoseOfCartilages().Grown(-Below).Join(FieldOf("maxilla").Join(FieldOf("os nasale"), 0.3f).Grown(0.03f), 0.35f).Cached(0.08f, Grid::Smooth);
    const Field fromFront = Plate({{-0.5f, 163.5f}, {0.6f, 163.5f}, {1.05f, 162.9f}, {1.55f, 161.7f}, {1.9f, 160.6f}, {1.85f, 159.4f}, {0.85f, 159.4f}, {0.7f, 160.2f}, {-0.5f, 161.0f}}, {.origin = {0, 0, 9}, .u = {1, 0, 0}, .v = {0, 1, 0}, .thickness = 6, .rounding = 0.05f});
    return nose.Ridged([=](Vec p) { return Thickness * Smooth(163.6f, 162.7f, p.y) * Mix(0.12f, 1, Smooth(0, -0.5f, NasalisFromSide()(p))); }, Thickness).Carve(nose).Keep(NasalisFromSide(), 0.12f).Keep(fromFront, 0.12f).Keep(HalfSpace({-0.02f, 0, 0}, {-1, 0, 0}));
  }).Detail(0.05f).Single().Painted(WithFibres([] {
    return Sheet({{{1.8f, 160.4f, 8.8f}, {1.5f, 161.9f, 9.0f}, {1.0f, 162.8f, 9.4f}, {-0.1f, 163.1f, 9.9f}},
                  {{1.8f, 160.0f, 8.8f}, {1.65f, 161.3f, 9.1f}, {1.2f, 162.1f, 9.6f}, {-0.1f, 162.3f, 10.3f}},
                  {{1.75f, 159.7f, 8.8f}, {1.7f, 160.8f, 9.1f}, {1.3f, 161.5f, 9.9f}, {-0.1f, 161.6f, 10.75f}},
                  {{1.65f, 159.5f, 8.9f}, {1.65f, 160.4f, 9.2f}, {1.35f, 160.8f, 9.9f}, {0.8f, 160.9f, 10.7f}},
                  {{1.3f, 159.4f, 9.0f}, {1.45f, 159.9f, 9.2f}, {1.3f, 160.2f, 9.9f}, {0.9f, 160.2f, 10.6f}}}, {.thickness = 0.2f});
  }, [flesh = MusclePainter(0, 0, Fibres), sheet = MusclePainter(0, 0.05f, Fibres), cartilage = PainterFor("cartilage")](Vec p, Vec n, const FieldNode& body) {
    const Paint a = flesh(p, n, body), b = sheet(p, n, body), c = cartilage(p, n, body);
    const float share = 0.5f * Smooth(161.2f, 161.7f, p.y) * Smooth(163.2f, 162.4f, p.y);
    const float bare = Smooth(-0.22f, -0.04f, NasalisFromSide()({std::abs(p.x), p.y, p.z}) + 0.12f * Streaks(p, body.GrainAt(p), 0.2f, 63));
    return Paint{glm::mix(glm::mix(a.colour, b.colour, share), c.colour, bare), Mix(Mix(a.height, b.height, share), c.height, bare)};
  }));
  ribbon("m. levator labii superioris alaeque nasi", "maxilla", 230, {{{1.1f, 162.9f, 9.2f}, 0.14f}, {{1.5f, 161.9f, 9.1f}, 0.2f}, {{1.76f, 160.9f, 9.05f}, 0.25f}, {{1.84f, 159.9f, 9.0f}, 0.3f}, {{1.86f, 158.9f, 9.25f}, 0.36f}, {{1.9f, 157.8f, 9.5f}, 0.42f}}, {0});
  ribbon("m. levator labii superioris", "maxilla", 180, {{{3.1f, 161.3f, 8.6f}, 0.85f}, {{2.95f, 160.4f, 9.0f}, 0.66f}, {{2.7f, 159.1f, 9.2f}, 0.66f}, {{2.3f, 157.8f, 9.3f}, 0.74f}}, {.below = 0.42f, .thickness = 0.2f, .fades = 0, .isRooted = false});
  ribbon("m. zygomaticus minor", "os zygomaticum", 160, {{{4.8f, 161.2f, 7.7f}, 0.3f}, {{4.2f, 160.0f, 8.3f}, 0.34f}, {{3.5f, 158.8f, 8.7f}, 0.46f}, {{2.7f, 157.7f, 9.1f}, 0.62f}}, {.fades = 0.7f, .beyond = 0.5f});
  ribbon("m. zygomaticus major", "os zygomaticum", 190, {{{6.15f, 161.2f, 6.2f}, 0.55f}, {{5.3f, 159.7f, 7.3f}, 0.6f}, {{4.2f, 158.2f, 8.2f}, 0.65f}, {{2.85f, 156.85f, 9.0f}, 0.66f}}, {.below = 0.38f, .thickness = 0.12f, .fades = 0.9f});
  ribbon("m. levator anguli oris", "maxilla", 120, {{{2.7f, 160.6f, 8.2f}, 0.5f}, {{2.9f, 158.9f, 8.4f}, 0.5f}, {{2.9f, 157.1f, 8.5f}, 0.3f}}, {0.66f, 0.22f, End::Diving});
  // From behind the last molars and along both jaws into the corner of the mouth.
  AddMuscle(list, "m. buccinator", 230, [] { return Broad({{{3.55f, 158.8f, 3.4f}, {3.9f, 158.7f, 4.5f}, {4.0f, 158.7f, 5.3f}, {3.9f, 158.5f, 6.3f}, {3.5f, 158.1f, 7.3f}, {2.9f, 157.75f, 8.2f}}, {{3.6f, 157.5f, 3.4f}, {3.75f, 157.4f, 4.5f}, {4.1f, 157.2f, 5.3f}, {3.95f, 157.0f, 6.3f}, {3.55f, 156.95f, 7.3f}, {2.9f, 156.9f, 8.2f}}, {{3.6f, 156.3f, 3.4f}, {3.62f, 156.4f, 4.3f}, {4.0f, 155.75f, 5.0f}, {3.85f, 155.5f, 6.0f}, {3.45f, 155.7f, 7.2f}, {2.9f, 156.05f, 8.2f}}}, 0.4f); }, 0.03f, 0.04f);
  flat("m. orbicularis oris", 1100, [] { return MouthsRing(); }).Painted(WovenPainter(MouthsPainter())).Finer([] { return Capsule({-2.3f, 157.0f, 9.2f}, {2.3f, 157.0f, 9.2f}, 0.6f); }, 0.45f).Sharp(28);
  // On the jaw each covers the outer border of the next; the mental nerve comes out of the bone below them.
  const auto woven = [&](const char* id, size_t triangles, std::vector<std::vector<Vec>> net, float above, const char* root, const char* under, const char* over) -> Shape& {
    return flat(id, triangles, [=] { return Woven(net, {.above = above, .root = root ? FieldOf(root) : Field(), .grown = 0.12f, .under = under ? FieldOf(under) : Field(), .over = over ? FieldOf(over) : Field()}); }).Painted(WovenPainter(MusclePainter(0, 0, Fibres)));
  };
  // A triangle from the border of the jaw to the corner of the mouth.
  woven("m. depressor anguli oris", 200, {{{2.0f, 153.1f, 8.5f}, {2.35f, 154.6f, 8.8f}, {2.6f, 155.9f, 8.9f}, {2.65f, 157.1f, 9.0f}},
                                          {{3.2f, 153.3f, 7.4f}, {3.1f, 154.7f, 8.1f}, {2.95f, 156.0f, 8.7f}, {2.8f, 157.2f, 8.9f}},
                                          {{4.3f, 153.9f, 6.0f}, {4.0f, 155.0f, 7.1f}, {3.4f, 156.2f, 8.2f}, {2.95f, 157.3f, 8.8f}}}, 0.1f, "mandibula", nullptr, "m. orbicularis oris");
  // A quadrangle, whose fibres run up and inwards into the lower lip.
  woven("m. depressor labii inferioris", 190, {{{1.0f, 152.9f, 9.0f}, {0.75f, 154.2f, 9.2f}, {0.5f, 155.1f, 9.2f}, {0.45f, 155.7f, 9.2f}},
                                               {{1.9f, 153.1f, 8.6f}, {1.6f, 154.3f, 8.9f}, {1.25f, 155.2f, 9.0f}, {1.05f, 155.85f, 9.1f}},
                                               {{3.1f, 153.4f, 7.7f}, {2.95f, 154.5f, 8.3f}, {2.6f, 155.6f, 8.7f}, {2.3f, 156.3f, 8.9f}}}, -0.04f, "mandibula", "m. orbicularis oris", nullptr);
  // From the jaw below the incisors down to the skin of the chin.
  woven("m. mentalis", 170, {{{-0.05f, 155.4f, 9.0f}, {-0.05f, 154.8f, 9.2f}, {-0.05f, 153.3f, 9.2f}, {-0.05f, 152.62f, 8.7f}},
                             {{0.45f, 155.4f, 9.0f}, {0.5f, 154.8f, 9.2f}, {0.6f, 153.3f, 9.2f}, {0.7f, 152.68f, 8.6f}},
                             {{0.9f, 155.4f, 9.0f}, {1.0f, 154.8f, 9.1f}, {1.2f, 153.3f, 9.0f}, {1.3f, 152.8f, 8.4f}}}, -0.1f, "mandibula", "m. orbicularis oris", nullptr);
  // Above, its fibres run over the jaw's border towards the corner of the mouth, below out over the collarbone, in single streaks
  // between which one sees the bone: there it takes the look of what it lies on.
  constexpr float OnFace = 0.15f, OnClavicle = 0.15f;  // shares of its length
  // So thin that the fascia is seen between its bundles.
  const Painter thin = [flesh = MusclePainter(0, 0, 0.6f)](Vec p, Vec n, const FieldNode& body) {
    const Grain g = body.GrainAt(p);
    return WithFat(flesh(p, n, body), 0.6f * Smooth(0.05f, 0.6f, Streaks(p, g, 0.5f, 77) + 0.5f * Streaks(p, g, 0.22f, 78)));
  };
  flat("platysma", 1140, [] {
    constexpr float Above = 0.09f;
    std::vector<Field> neck, face{BeforeVessels("m. masseter")};
    for (const char* muscle : {"m. sternocleidomastoideus", "m. digastricus", "m. mylohyoideus", "m. sternohyoideus", "m. scalenus medius", "m. levator scapulae", "m. trapezius", "m. deltoideus"}) neck.push_back(BeforeVessels(muscle));
    for (const char* other : {"clavicula", "os hyoideum", "cartilago thyroidea"}) neck.push_back(FieldOf(other));
    neck.push_back(Ellipsoid({3.0f, 153.4f, 3.8f}, {0.7f, 0.8f, 1.2f}));                               // the gland below the jaw
    neck.push_back(Outline().Grown(-0.4f).Keep(Ball({8.3f, 148.2f, -1.3f}, 1.8f), 0.5f));  // the nerves of the skin that come out below its border
    neck.push_back(Outline().Grown(-0.5f).Keep(Block({0, 147.5f, 1}, {12, 6, 8}, 0.1f)));  // the fascia between the muscles
    for (const char* other : {"mandibula", "m. depressor anguli oris", "m. depressor labii inferioris", "m. mentalis"}) face.push_back(FieldOf(other));
    face.push_back(FaceBed().Keep(Block({0, 159, 9.5f}, {8.5f, 4.5f, 4.5f}, 0.1f)));
    // The vessels and the nerve that cross the border of the jaw.
    const Field jaw = FieldOf("mandibula").Join(BeforeVessels("m. masseter"));
    const auto onJaw = [&](const std::vector<Vec>& way, float radius) {
      for (size_t i = 0; i + 1 < way.size(); ++i) face.push_back(Capsule(Onto(jaw, way[i], 0.12f), Onto(jaw, way[i + 1], 0.12f), radius));
    };
    onJaw({{4.2f, 153.8f, 4.8f}, {4.6f, 155.0f, 5.1f}}, 0.17f);
    face.push_back(Capsule(Onto(jaw, {4.6f, 154.2f, 3.9f}, -0.1f), Onto(jaw, {4.8f, 155.2f, 4.5f}, -0.1f), 0.44f));
    face.push_back(Capsule(Onto(jaw, {4.8f, 155.2f, 4.5f}, -0.1f), Onto(jaw, {4.8f, 155.9f, 5.3f}, -0.1f), 0.44f));
    onJaw({{5.7f, 156.2f, 2.3f}, {5.2f, 155.0f, 3.8f}, {4.6f, 154.3f, 5.0f}}, 0.14f);
    onJaw({{4.6f, 154.3f, 5.0f}, {3.9f, 154.05f, 5.95f}, {3.6f, 153.9f, 6.4f}}, 0.22f);
    onJaw({{3.6f, 153.9f, 6.4f}, {2.4f, 153.7f, 8.0f}}, 0.1f);
    face.push_back(Ball(Onto(FieldOf("mandibula"), {4.3f, 154.4f, 4.95f}, 0), 0.42f));  // it crosses the artery
    const Field ground = JoinAll({JoinAll(neck, 0.4f), JoinAll(face, 0.1f)}, 0.5f).Cached(0.25f, Grid::Smooth);
    // Deeper where the skin that is seen is drawn in, as behind the jaw's border.
    const auto depth = [](Vec skin) { return Mix(0.33f - 0.4f * NeckHollows(skin), 0.7f, Smooth(1.8f, 0.6f, glm::distance(skin, {4.5f, 152.6f, 4.1f}))); };
    std::vector<std::vector<Vec>> rows = Clinging({{{0.02f, 153.1f, 9.0f}, {0.02f, 152.65f, 8.6f}, {0.05f, 152.2f, 7.5f}, {0.12f, 152.0f, 6.4f}, {0.55f, 150.6f, 5.1f}, {1.5f, 147.4f, 4.5f}, {2.3f, 144.6f, 4.4f}, {2.75f, 143.2f, 4.8f}, {3.0f, 142.5f, 5.1f}},
                           {{1.9f, 154.35f, 8.75f}, {1.9f, 153.6f, 8.5f}, {1.8f, 152.7f, 7.6f}, {1.6f, 152.2f, 6.2f}, {1.8f, 150.6f, 4.8f}, {2.7f, 147.4f, 4.2f}, {3.7f, 144.9f, 4.2f}, {4.4f, 143.6f, 4.7f}, {4.8f, 142.95f, 5.0f}},
                           {{2.95f, 154.75f, 8.25f}, {3.05f, 153.9f, 7.7f}, {3.1f, 153.1f, 6.6f}, {2.9f, 152.4f, 5.3f}, {3.1f, 150.6f, 4.2f}, {3.8f, 147.5f, 3.7f}, {5.2f, 145.2f, 3.9f}, {6.2f, 143.8f, 4.4f}, {6.7f, 143.2f, 4.6f}},
                           {{3.5f, 155.2f, 7.65f}, {3.95f, 154.5f, 6.7f}, {4.4f, 153.7f, 5.2f}, {4.1f, 152.5f, 4.0f}, {4.2f, 150.6f, 3.3f}, {4.9f, 147.8f, 3.0f}, {6.9f, 145.4f, 3.2f}, {8.1f, 144.1f, 3.6f}, {8.7f, 143.5f, 3.8f}},
                           {{3.1f, 156.1f, 8.35f}, {4.25f, 155.2f, 6.6f}, {5.0f, 154.4f, 4.3f}, {5.0f, 152.9f, 2.4f}, {5.0f, 150.9f, 1.9f}, {5.8f, 148.2f, 1.5f}, {8.1f, 145.8f, 1.9f}, {9.3f, 144.7f, 2.3f}, {9.7f, 143.8f, 2.7f}},
                           {{2.95f, 156.7f, 8.6f}, {4.35f, 155.8f, 6.6f}, {5.4f, 155.2f, 3.9f}, {5.5f, 153.8f, 0.9f}, {5.6f, 151.2f, -0.5f}, {6.8f, 148.9f, -1.0f}, {9.0f, 147.2f, -0.1f}, {10.3f, 145.9f, 0.5f}, {10.6f, 144.7f, 1.3f}}}, 11, 40, ground, Above, depth);
    // Above its fibres sink into what they lie on, below they lie flat on the bone and on what begins there.
    constexpr float Sunk = -0.03f, Near = 0.6f, Flat = 0.07f;
    // The sheath of the masseter, on which its border lies; a branch of the facial nerve slips in between.
    const Vec nerve[] = {Onto(jaw, {5.4f, 156.2f, 2.3f}, 0.05f), Onto(jaw, {5.35f, 155.7f, 3.0f}, 0.06f), Onto(jaw, {5.2f, 155.0f, 3.8f}, 0.08f)};
    const Field sheath = JoinAll({BeforeVessels("m. masseter"), Capsule(nerve[0], nerve[1], 0.1f), Capsule(nerve[1], nerve[2], 0.1f)}, 0.3f);
    const Field chin = JoinAll({FieldOf("m. depressor anguli oris"), FieldOf("m. depressor labii inferioris"), FieldOf("m. mentalis"), FieldOf("mandibula")});
    const Field below = JoinAll({FieldOf("clavicula"), BeforeVessels("m. pectoralis major"), BeforeVessels("m. deltoideus")});
    for (size_t r = 0; r < rows.size(); ++r)
      for (size_t i = 0; i < rows[r].size(); ++i) {
        Vec& at = rows[r][i];
        const float along = float(i) / float(rows[r].size() - 1);
        const float away = chin(at);
        at -= SkinNormal(at) * Smooth(0.08f, 0.02f, along) * (away + Sunk) * Smooth(Near, 0.5f * Near, away);
        at = glm::mix(at, Onto(below, at, Flat), Smooth(1 - 0.35f * OnClavicle, 1, along));
        // Over the cheek its border sinks into the sheath of the masseter.
        if (const float away = sheath(at); away < Near) at = glm::mix(at, Onto(sheath, at, -0.05f), Smooth(0.88f, 1, float(r) / float(rows.size() - 1)) * Smooth(0.5f, 0.35f, along) * Smooth(Near, 0.5f * Near, away));
      }
    return Sheet(rows, {.thickness = 0.16f, .profile = [](float along, float across) { return Mix(0.6f, 1, Smooth(0, 1.5f * OnFace, along)) * Mix(0.6f, 1, Smooth(1, 1 - OnClavicle, along)) * Mix(1, 0.6f, std::pow(std::abs(2 * across - 1), 6.f)); }});
  }).Painted(FadingInto({"clavicula"}, FadingInto({"m. masseter", "m. buccinator", "m. sternocleidomastoideus", "m. depressor anguli oris", "m. depressor labii inferioris", "m. mentalis", "m. trapezius"}, thin, [](const Grain& g) {
    constexpr float Side = 1.2f;  // centimetres
    const float toSide = std::min(g.across, g.breadth - g.across);
    return std::max({Smooth(OnFace, 0.1f * OnFace, g.along), Smooth(Side, 0.1f * Side, toSide)});
  }, 2), [=](const Grain& g) { return Smooth(1 - OnClavicle, 1 - 0.35f * OnClavicle, g.along + 0.3f * OnClavicle * Uneven(g)); }, 1.1f)).LitAs([] { return FaceInOne().Join(FieldOf("clavicula"), 0.25f); }, 0.15f).Showing({"clavicula", "m. sternocleidomastoideus", "m. sternohyoideus"}, {.relief = 1.5f, .tint = 0.15f});
  // It goes on with the uppermost fibres of platysma, from the sheath of the masseter to the corner of the mouth.
  flat("m. risorius", 210, [] {
    constexpr float Thickness = 0.1f, Deep = 0.3f;
    const Field ground = JoinAll({FieldOf("platysma"), BeforeVessels("m. masseter"), FaceBed().Keep(Block({0, 157, 9.2f}, {8.5f, 4.5f, 4.6f}, 0.1f))}, 0.15f).Cached(0.15f, Grid::Smooth);
    std::vector<std::vector<Vec>> rows = Clinging({{{5.6f, 155.85f, 3.2f}, {5.2f, 155.65f, 4.7f}, {4.4f, 156.25f, 6.7f}, {3.0f, 157.05f, 8.7f}},
                                                   {{5.55f, 155.5f, 3.1f}, {5.15f, 155.3f, 4.65f}, {4.4f, 155.95f, 6.65f}, {3.0f, 156.85f, 8.7f}},
                                                   {{5.5f, 155.15f, 3.0f}, {5.1f, 154.95f, 4.6f}, {4.4f, 155.6f, 6.6f}, {3.0f, 156.6f, 8.7f}}}, 9, 20, ground, 0.02f, [](Vec) { return Deep; });
    // Its hind end is lost in the sheath, its upper border bends inwards to the cheek's muscle, the lower one under platysma.
    for (size_t r = 0; r < rows.size(); ++r)
      for (size_t i = 0; i < rows[r].size(); ++i) {
        const float along = float(i) / float(rows[r].size() - 1), across = float(r) / float(rows.size() - 1);
        rows[r][i] -= SkinNormal(rows[r][i]) * std::max(0.18f * Smooth(0.25f, 0.03f, along), std::max(0.1f * Smooth(0.4f, 0, across), 0.25f * Smooth(0.4f, 0.75f, across) * Smooth(0.2f, 0.45f, along)) * Smooth(0.9f, 0.7f, along));
      }
    CrossInto(FieldOf("m. orbicularis oris"), rows, Thickness);
    return Sheet(rows, {.thickness = Thickness, .profile = [](float, float across) { return Mix(1, 0.3f, std::pow(std::abs(2 * across - 1), 3.f)); }});
  }).Painted(FadingInto({"m. masseter", "platysma"}, WovenPainter(MusclePainter(0, 0, Fibres)), [](const Grain& g) { return Smooth(3, 1.4f, g.along * g.length + 0.5f * Uneven(g)); }));
});

}  // namespace
}  // namespace sample
