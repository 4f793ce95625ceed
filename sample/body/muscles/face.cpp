// Muscles of the face and of the scalp.
#include "body/landmarks.h"
#include "body/muscles/Arrangement.h"
#include "body/muscles/Mimic.h"
#include "body/surface/Parts.h"
#include "body/surface/Skin.h"

namespace sample {
namespace {

using namespace mark;

const Shapes shapes([](ShapeList& list) {
  constexpr float Fibres = 0.5f;  // as fine as these muscles are small
  // The flat muscles under the skin; they lie so close that they leave no room to each other.
  const auto flat = [&](const char* id, size_t triangles, std::function<Field()> model, float first = 0, float last = 0) -> Shape& {
    return list.Add(id, triangles, std::move(model)).Painted(MusclePainter(first, last, Fibres)).Detail(0.08f).Sharp(18).LitAs(FaceInOne, 0.15f);
  };
  using End = RibbonStyle::End;
  struct Lie {
    float below = 0.36f, thickness = 0.2f;
    End end = End::Crossing;
    float tendon = 0.04f;  // at its origin
  };
  // They end in the mouth's ring.
  const auto ribbon = [&](const char* id, size_t triangles, std::vector<Knot> knots, Lie lie = {}) -> Shape& {
    return flat(id, triangles, [=] { return Ribbon(knots, GripsOf(id), {lie.below, lie.thickness, FieldOf("m. orbicularis oris"), lie.end}); }, lie.tendon);
  };
  // Where the way out of the head's middle meets the scalp; 0 degrees is the front, 180 the back, `aside` leans to the left.
  const auto onScalp = [](float degrees, float aside) {
    const float t = glm::radians(degrees), s = glm::radians(aside);
    const Vec middle(0, 167, -0.9f);
    return FormPoint(middle + Vec(std::sin(s) * std::sin(t), std::cos(s) * std::sin(t), std::cos(t)) * 14.f, middle, 0.42f);
  };
  // Side by side above the nose; farther up the cap of tendon comes between them.
  flat("venter frontalis musculi occipitofrontalis", 240, [] {
    const auto row = [](Vec2 a, Vec2 b, Vec2 c) { return std::vector<Vec>{OnBone(FromFront(a, 0.35f), 0.44f), OnBone(FromFront(glm::mix(a, b, 0.3f), 0.38f), 0.42f), OnBone(FromFront(b, 0.42f), 0.28f), OnBone(FromFront(glm::mix(b, c, 0.5f), 0.4f), 0.28f), OnBone(FromFront(c, 0.42f), 0.28f)}; };
    return Sheet({row({0.12f, 165.7f}, {0.1f, 169.2f}, {0.6f, 172.2f}), row({1.2f, 165.2f}, {1.25f, 169.4f}, {1.6f, 172.6f}), row({2.6f, 166.1f}, {2.6f, 169.6f}, {2.6f, 172.6f}), row({4.1f, 165.6f}, {4.1f, 169.0f}, {3.8f, 171.8f}), row({4.9f, 166.1f}, {5.35f, 167.8f}, {4.95f, 170.3f})},
                 {.thickness = 0.26f, .profile = [](float along, float across) { return Mix(0.45f, 0.9f, Smooth(0, 0.15f, along)) * Mix(1, 0.5f, Smooth(0.85f, 1, along)) * Mix(1, 0.6f, std::pow(std::abs(2 * across - 1), 5.f)); }});
  }).Feathered({"galea aponeurotica", "os frontale", "m. orbicularis oculi", "m. procerus"}, 0.35f);
  flat("venter occipitalis musculi occipitofrontalis", 140, [=] {
    const auto row = [&](float x, float low, float high) {
      std::vector<Vec> points;
      for (int i = 0; i < 3; ++i) points.push_back(OnBone(FormPoint({x, Mix(low, high, float(i) / 2), -14}, {x * 0.5f, Mix(low, high, float(i) / 2), 0}, 0.42f), 0.28f));
      return points;
    };
    return Sheet({row(0.9f, 164.3f, 166.4f), row(1.7f, 163.8f, 167.7f), row(3.2f, 163.6f, 168.6f), row(4.7f, 163.2f, 168.2f), row(5.8f, 163.4f, 166.4f)}, {.thickness = 0.26f, .edge = 0.5f});
  }).Feathered({"galea aponeurotica", "os occipitale", "os parietale", "os temporale"}, 0.7f);
  // The cap between the two bellies.
  list.Add("galea aponeurotica", 420, [=] {
    // Its ends lie under the bellies: there it goes on for a stretch, close to the bone.
    const std::string front = "venter frontalis musculi occipitofrontalis", back = "venter occipitalis musculi occipitofrontalis";
    const auto underBellies = [=](Vec p) {
      const float away = std::min(FieldOf(front)({std::abs(p.x), p.y, p.z}), FieldOf(back)({std::abs(p.x), p.y, p.z}));
      return p - SkinNormal(p) * 0.13f * Smooth(0.5f, 0.1f, away);
    };
    const auto place = [&](float degrees, float aside) { return OnBone(onScalp(degrees, aside), 0.26f); };
    const auto endUnder = [&](const std::string& belly, float from, float step, float last, float aside) {
      constexpr float Stretch = 7;
      for (float at = from; (last - at) * step > 0; at += step)
        if (const Vec p = place(at, aside); FieldOf(belly)({std::abs(p.x), p.y, p.z}) < 0) return at + std::copysign(Stretch, step);
      return last;
    };
    std::vector<std::vector<Vec>> rows;
    for (int r = -4; r <= 4; ++r) {
      rows.emplace_back();
      const float aside = float(r) * 16.5f, bent = float(r * r) / 16;
      const float first = endUnder(front, 70, -1, Mix(r == 0 ? 14 : 40, 44, bent), aside), last = endUnder(back, 110, 1, Mix(182, 150, std::pow(bent, 1.2f)), aside);
      for (int i = 0; i <= 14; ++i) {
        const Vec at = place(Mix(first, last, float(i) / 14), aside);
        rows.back().push_back(std::abs(r) == 4 ? OnBone(at - SkinNormal(at) * 0.6f, 0.05f) - SkinNormal(at) * 0.15f : underBellies(at));  // its sides sink into the bone
      }
    }
    return Sheet(rows, {.thickness = 0.2f, .edge = 0.85f});
  }).Detail(0.1f).Single().Feathered({"os parietale", "os frontale", "os occipitale", "m. temporalis"}, 1.2f);
  flat("m. orbicularis oculi", 640, [] {
    // It bends around the side of the head. Deeper below its inner corner, where the vessels of the face pass over it.
    const auto place = [](float angle, float out) {
      constexpr float Bend = 6.9f;
      const float x = std::cos(angle), y = std::sin(angle);
      const Vec2 at(3.4f + Mix(1.42f, x > 0 ? (y > 0 ? 2.9f : 2.9f + 0.45f * y) : 2.2f, out) * x, 163.7f + Mix(0.45f, y > 0 ? 2.55f : 2.4f, out) * y);
      const float turn = at.x / Bend, deeper = 0.3f * Smooth(3.2f, 2.5f, at.x) * Smooth(163.6f, 163.1f, at.y);
      const Vec axis(0, at.y, 2.2f);
      return FormPoint(axis + 16.f * Vec(std::sin(turn), 0, std::cos(turn)), axis, Mix(0.18f, 0.36f, out) + 0.35f * out * out * Smooth(0.55f, 0.95f, x) + deeper);
    };
    return Ring({.place = place, .seam = 0, .thickness = 0.2f, .profile = [](float out) { return Mix(0.7f, 1, Smooth(0, 0.2f, out)) * Mix(1, 0.55f, Smooth(0.6f, 1, out)); }, .levelling = 10});
  });
  ribbon("m. corrugator supercilii", 120, {{{1.0f, 165.9f, 9.1f}, 0.25f}, {{2.0f, 166.4f, 8.9f}, 0.28f}, {{3.0f, 166.7f, 8.5f}, 0.2f}}, {0.45f, 0.14f});
  ribbon("m. procerus", 120, {{{0.29f, 163.0f, 9.6f}, 0.2f}, {{0.3f, 163.9f, 9.15f}, 0.25f}, {{0.36f, 164.9f, 9.05f}, 0.32f}, {{0.55f, 166.6f, 9.5f}, 0.5f}}, {0, 0.18f});
  // Around the wing of the nose and over its side to the bridge, where a sheet of tendon joins the two.
  flat("m. nasalis", 180, [] {
    constexpr float Thickness = 0.15f;
    const Field nose = FieldOf("maxilla").Join(FieldOf("os nasale"), 0.3f).Join(NoseForm().Grown(-0.42f), 0.3f);
    std::vector<std::vector<Vec>> rows = Finer({{{1.2f, 159.7f, 8.9f}, {1.45f, 160.9f, 8.78f}, {1.35f, 161.9f, 9.0f}, {1.0f, 162.35f, 9.5f}, {0.6f, 162.6f, 9.87f}, {-0.1f, 162.75f, 10.08f}},
                                                {{1.5f, 159.6f, 8.85f}, {1.62f, 160.8f, 8.8f}, {1.5f, 161.6f, 9.15f}, {1.15f, 161.97f, 9.6f}, {0.7f, 162.2f, 10.02f}, {-0.1f, 162.35f, 10.3f}},
                                                {{1.8f, 159.6f, 8.85f}, {1.8f, 160.7f, 8.85f}, {1.6f, 161.3f, 9.35f}, {1.3f, 161.6f, 9.9f}, {0.8f, 161.8f, 10.3f}, {-0.1f, 161.95f, 10.6f}}}, 0.4f);
    for (auto& row : rows)
      for (Vec& at : row)
        at = Onto(nose, at, 0.5f * Thickness + 0.02f);
    return Sheet(rows, {.thickness = Thickness, .edge = 0.6f}).Keep(HalfSpace({0.01f, 0, 0}, {-1, 0, 0}));
  }, 0, 0.16f);
  ribbon("m. levator labii superioris alaeque nasi", 180, {{{1.05f, 162.9f, 9.2f}, 0.16f}, {{1.5f, 162.0f, 9.1f}, 0.2f}, {{1.9f, 161.0f, 9.05f}, 0.26f}, {{2.0f, 160.0f, 9.0f}, 0.32f}, {{1.8f, 158.9f, 9.25f}, 0.4f}, {{1.45f, 157.4f, 9.5f}, 0.5f}}, {0});
  ribbon("m. levator labii superioris", 180, {{{3.1f, 161.3f, 8.6f}, 0.85f}, {{2.85f, 160.0f, 9.0f}, 0.66f}, {{2.45f, 158.7f, 9.2f}, 0.56f}, {{1.95f, 157.2f, 9.3f}, 0.55f}}, {0.42f});
  ribbon("m. zygomaticus minor", 160, {{{4.8f, 161.2f, 7.7f}, 0.28f}, {{4.1f, 159.9f, 8.3f}, 0.32f}, {{3.3f, 158.4f, 8.8f}, 0.3f}, {{2.5f, 157.3f, 9.1f}, 0.28f}});
  ribbon("m. zygomaticus major", 190, {{{6.15f, 161.2f, 6.2f}, 0.38f}, {{5.2f, 159.5f, 7.4f}, 0.46f}, {{4.0f, 157.9f, 8.3f}, 0.44f}, {{2.6f, 156.75f, 9.0f}, 0.4f}});
  ribbon("m. levator anguli oris", 120, {{{2.7f, 160.6f, 8.2f}, 0.5f}, {{2.9f, 158.9f, 8.4f}, 0.5f}, {{2.9f, 157.1f, 8.5f}, 0.3f}}, {0.66f, 0.22f, End::Diving});
  // It begins on the masseter's front border.
  ribbon("m. risorius", 170, {{{5.72f, 156.8f, 3.1f}, 0.85f}, {{5.15f, 156.65f, 5.4f}, 0.58f}, {{4.3f, 156.6f, 7.0f}, 0.42f}, {{2.7f, 156.75f, 8.6f}, 0.32f}}, {.below = 0, .thickness = 0.15f, .tendon = 0}).Feathered({"m. masseter"}, 0.9f);
  AddMuscle(list, "m. buccinator", 210, [] { return Broad({{{3.55f, 158.8f, 3.4f}, {3.9f, 158.6f, 4.5f}, {4.0f, 158.5f, 5.2f}, {4.0f, 158.5f, 6.0f}, {2.9f, 157.6f, 8.2f}}, {{3.6f, 156.2f, 3.4f}, {3.62f, 156.6f, 4.4f}, {4.15f, 156.0f, 5.1f}, {3.7f, 155.4f, 5.95f}, {2.9f, 156.2f, 8.2f}}}, 0.4f); }, 0.03f, 0.04f);
  // From nose to chin, and a finger's breadth beyond the angles of the mouth. It lies on the teeth, thin at its border. Its inner
  // part has the lips' form, and rolls in between them; beyond the angles the others run together with it in a knot.
  flat("m. orbicularis oris", 1100, [] {
    const Field teeth = JoinAll({FieldOf("maxilla"), FieldOf("mandibula"), FieldOf("dens incisivus medialis superior"), FieldOf("dens incisivus lateralis superior"), FieldOf("dens caninus superior"), FieldOf("dens incisivus medialis inferior"), FieldOf("dens incisivus lateralis inferior"), FieldOf("dens caninus inferior")}).Symmetric();
    const auto place = [=](float angle, float out) {
      const float x = std::cos(angle), y = std::sin(angle), bow = std::exp(-8 * x * x);
      const float height = y > 0 ? 2.35f - 0.1f * bow : 1.8f, lip = y > 0 ? 0.85f - 0.1f * bow : 0.95f;
      const float up = Mix(0.1f, lip, Smooth(0.05f, 0.45f, out)) + (height - lip) * Smooth(0.35f, 1, out);
      const float behind = 0.14f * Smooth(0.25f, 0, out);  // the lower lip closes behind the upper one
      const float depth = 0.6f * Smooth(0.3f, 0, out) * std::abs(y) + Mix(y > 0 ? 0.46f : 0.4f, 0.6f, Smooth(0.4f, 1, out));
      const Vec2 at(Mix(2.3f, 3.4f, out) * x, 156.97f + behind + up * std::copysign(std::pow(std::abs(y), 1.2f + 0.4f * Smooth(0, 0.3f, out) * Smooth(1, 0.4f, out)), y));
      constexpr float UnderNose = 158.9f;
      Vec place = FromFront({at.x, std::min(at.y, UnderNose)}, depth);
      place.y = at.y;
      const float above = Mix(0.28f, 0.2f, Smooth(0.35f, 0.85f, out)), share = Smooth(2.9f, 1.9f, std::abs(at.x));
      for (int i = 0; i < 4; ++i) {
        const Vec normal = SkinNormal(place);
        place -= glm::normalize(Vec(normal.x, 0, normal.z)) * share * 0.7f * (teeth(place) - above);
      }
      return place;
    };
    const Field knot = Ellipsoid(FromFront({3.0f, 156.7f}, 0.5f), {0.42f, 0.55f, 0.2f}, {0, 38, 0});
    return Ring({.place = place, .seam = 180, .thickness = 0.32f, .profile = [](float out) { return Mix(0.5f, 1, Smooth(0, 0.2f, out)) * Mix(1, 0.4f, Smooth(0.35f, 0.9f, out)); }, .levelling = 1}).Join(knot, 0.3f).Symmetric();
  }).Painted([flesh = MusclePainter(0, 0, Fibres)](Vec p, Vec n, const FieldNode& body) {
    // The part in the red of the lips is paler.
    const float x = std::abs(p.x), y = p.y - 156.97f, height = y > 0 ? 0.74f - 0.12f * std::exp(-7 * x * x) : 0.82f;
    Paint paint = flesh(p, n, body);
    paint.colour = glm::mix(paint.colour, Colour("C27468"), 0.7f * Smooth(1.08f, 0.88f, x * x / 5.8f + std::abs(y) / height));
    return paint;
  }).Finer([] { return Capsule({-2.3f, 157.0f, 9.2f}, {2.3f, 157.0f, 9.2f}, 0.6f); }, 0.4f);
  // A triangle that covers the outer border of the next one; the mental nerve comes out of the jaw below both.
  ribbon("m. depressor anguli oris", 190, {{{3.0f, 153.6f, 7.7f}, 1.15f}, {{3.0f, 154.5f, 7.9f}, 1.02f}, {{3.0f, 155.7f, 8.4f}, 0.62f}, {{2.8f, 157.0f, 8.9f}, 0.36f}}, {0.18f, 0.15f});
  ribbon("m. depressor labii inferioris", 180, {{{1.75f, 153.7f, 7.9f}, 0.75f}, {{1.6f, 154.3f, 8.6f}, 0.78f}, {{1.2f, 155.2f, 9.1f}, 0.85f}, {{1.05f, 156.0f, 9.1f}, 0.88f}}, {0.42f, 0.18f, End::Diving});
  ribbon("m. mentalis", 170, {{{0.38f, 155.9f, 8.9f}, 0.25f}, {{0.45f, 154.9f, 9.2f}, 0.34f}, {{0.58f, 153.7f, 9.2f}, 0.54f}, {{0.68f, 152.6f, 8.9f}, 0.62f}}, {.below = 0.4f, .thickness = 0.24f, .end = End::Diving, .tendon = 0});
  flat("platysma", 1090, [] {
    // Fine enough to lie over the collarbone.
    std::vector<std::vector<Vec>> rows = Draped({{{0.15f, 152.9f, 9.1f}, {0.15f, 152.3f, 8.0f}, {0.7f, 150.9f, 5.1f}, {1.8f, 147.4f, 3.85f}, {2.6f, 143.6f, 4.4f}, {3.7f, 141.0f, 6.2f}},
                  {{3.3f, 154.2f, 7.3f}, {3.7f, 152.7f, 6.1f}, {3.8f, 151.0f, 4.2f}, {4.2f, 147.8f, 3.4f}, {5.8f, 144.2f, 4.2f}, {7.2f, 139.4f, 7.2f}},
                  {{4.8f, 155.9f, 5.0f}, {5.2f, 153.8f, 3.4f}, {5.2f, 152.0f, 1.8f}, {6.0f, 148.4f, 1.2f}, {9.0f, 145.2f, 2.4f}, {11.1f, 140.2f, 5.6f}},
                  {{5.7f, 156.2f, 3.0f}, {5.9f, 154.4f, 0.9f}, {6.0f, 152.6f, -0.4f}, {7.6f, 148.8f, -1.0f}, {11.6f, 145.8f, 0.2f}, {13.6f, 143.2f, 2.0f}}}, 8, 32, 0.3f, 0.18f);
    // The facial vessels cross the border of the jaw under it.
    const Field vessels = Capsule({3.5f, 152.8f, 4.0f}, {4.9f, 155.0f, 4.6f}, 0.1f);
    for (auto& row : rows)
      for (Vec& p : row) p += SkinNormal(p) * 0.15f * Smooth(1.4f, 0.7f, vessels(p));
    // Beside them it lies on jaw and masseter.
    const Field masseter = BeforeVessels("m. masseter");
    for (auto& row : rows)
      for (size_t i = 0; i < row.size(); ++i) {
        const float gap = std::min(FieldOf("mandibula")(row[i]), masseter(row[i])) - 0.24f, share = Smooth(0.25f, 0.06f, float(i) / float(row.size() - 1)) * Smooth(0.5f, 1.4f, vessels(row[i]));
        row[i] -= SkinNormal(row[i]) * std::clamp(gap, 0.f, 0.7f) * share;
      }
    // Towards both ends its bundles part, and each ends at a place of its own.
    const auto bundle = [](float across, float toEnd, float longest, float width) {
      constexpr float Count = 9;
      const float lane = std::min(across * Count, Count - 0.01f), number = std::floor(lane), aside = std::abs(lane - number - 0.5f);
      const float tip = longest * (0.35f + 0.9f * Noise(Vec(number * 1.7f, 0.3f, 0.5f), 71)), whole = longest + tip;
      return (0.6f * std::sqrt(std::clamp((toEnd - tip) / (whole - tip), 0.f, 1.f)) - aside) * width / Count;
    };
    return Sheet(rows, {.thickness = 0.18f, .profile = [=](float along, float across) {
                          const float cut = std::min(bundle(across, along, 0.045f, 9), bundle(across, 1 - along, 0.1f, 14));
                          return std::min(Mix(0.75f, 0.9f, Smooth(0, 0.08f, along)), std::max(cut / 0.09f, -3.f));
                        }});
  }).Painted(MusclePainter(0, 0, 0.8f)).Showing({"clavicula", "m. sternocleidomastoideus", "m. sternohyoideus"}, {.relief = 1.5f, .tint = 0.05f}).Feathered({"mandibula"}, 0.5f);
});

}  // namespace
}  // namespace sample
