// The faces of woman and man: one head, and on it what a portrait painter would tell them apart by.
#include "body/surface/Face.h"

#include "body/landmarks.h"
#include "body/surface/Parts.h"

namespace sample {
namespace {

using namespace mark;

// Clay that a finger adds along a line, or takes away; x and y as seen from the front, on the left half of the face.
struct Stroke {
  std::vector<Vec2> way;
  float height, width;  // centimetres; the stroke fades over its width on both sides

  float At(Vec2 p) const {
    const float reach = 2.2f * width;
    if (p.x < _low.x - reach || p.y < _low.y - reach || p.x > _high.x + reach || p.y > _high.y + reach) return 0;
    float nearest = 1e6f, along = 0.5f;
    for (size_t i = 0; i + 1 < way.size(); ++i) {
      const Vec2 run = way[i + 1] - way[i], from = p - way[i];
      const float t = std::clamp(glm::dot(from, run) / glm::dot(run, run), 0.f, 1.f), away = glm::distance(p, way[i] + run * t);
      if (away < nearest) nearest = away, along = (float(i) + t) / float(way.size() - 1);
    }
    if (way.size() == 1) nearest = glm::distance(p, way[0]);
    const float off = nearest / width, ends = _isLine ? Smooth(-0.1f, 0.25f, along) * Smooth(1.1f, 0.75f, along) : 1;
    return height * ends * std::max(std::exp(-off * off) - 0.008f, 0.f);
  }

  Stroke(std::vector<Vec2> points, float by, float wide) : height(by), width(wide) {
    for (const Vec2 p : points) _low = glm::min(_low, p), _high = glm::max(_high, p);
    way = std::move(points);
    _isLine = way.size() > 1 && glm::distance(way.front(), way.back()) > 3 * width;
    if (way.size() < 3) return;
    // A curve through the points.
    std::vector<Vec> knots;
    for (const Vec2 p : way) knots.push_back({p, 0});
    way.clear();
    for (int i = 0; i <= 12; ++i) way.push_back(Vec2(CurveAt(knots, float(i) / 12)));
  }

private:
  Vec2 _low{1e9f}, _high{-1e9f};
  bool _isLine;  // which runs out at its ends
};

// The same with the flat hand, from any side.
struct Pat {
  Vec at;
  float height, reach;
};

// `m` is the breadth of the mouth.
std::vector<Stroke> Common(float m) {
  return {
      // The fold of the upper lid, and what fills the groove below the lower one.
      {{{1.9f, 163.75f}, {2.5f, 164.35f}, {3.3f, 164.55f}, {4.2f, 164.3f}, {4.95f, 163.65f}}, -0.1f, 0.12f},
      {{{2.2f, 162.3f}, {3.0f, 162.0f}, {4.0f, 162.2f}}, 0.03f, 0.4f},
      // Between the tip of the nose and its wing, and from there to the angle of the mouth.
      {{{0.8f, 160.5f}, {0.95f, 161.1f}, {1.4f, 161.45f}}, -0.025f, 0.22f},
      {{{2.15f, 160.3f}, {2.85f, 159.1f}, {3.35f, 157.8f}}, -0.05f, 0.42f},
      // The groove of the upper lip, between its two ridges.
      {{{0, 159.3f}, {0, 158.2f}}, -0.055f, 0.24f},
      {{{0.38f, 159.2f}, {0.46f, 158.1f}}, 0.03f, 0.2f},
      // Between the lips, and the dimple at their angle.
      {{{-0.8f * m, 157.03f}, {0, 156.93f}, {0.8f * m, 157.05f}, {1.7f * m, 157.03f}, {2.7f * m, 157.12f}}, -0.16f, 0.1f},
      {{{-0.8f * m, 157.03f}, {0, 156.93f}, {0.8f * m, 157.05f}, {1.7f * m, 157.03f}, {2.6f * m, 157.1f}}, -0.07f, 0.24f},
      {{{2.8f * m, 157.13f}}, -0.07f, 0.3f},
      // The border of the upper lip catches the light.
      {{{0, 157.88f}, {0.45f, 158.02f}, {1.3f * m, 157.75f}, {2.2f * m, 157.25f}}, 0.03f, 0.1f},
  };
}

std::vector<Stroke> Mans() {
  return {
      {{{2.2f, 160.2f}, {2.95f, 159.0f}, {3.45f, 157.6f}}, -0.03f, 0.45f},
      {{{0, 153.2f}, {0, 152.7f}}, -0.04f, 0.4f},
  };
}

// An oval on each side of the septum. It is shallow, and its colour makes it deep.
Field Nostril(float breadth) { return Ellipsoid({0.6f * breadth, 159.85f, 10.5f - 0.5f * (1 - breadth)}, {0.24f * breadth, 0.2f, 0.46f * breadth}, {-14, -18, 0}); }

// Brow, cheeks, mouth and chin, as if pressed smooth by hand.
Field Masses(const Field& ground, const Relief& form, std::vector<Pat> pats) {
  const Field brow = Tube({{0.3f, 166.2f, 9.45f}, {2.4f, 166.5f, 9.1f}, {4.2f, 166.2f, 7.8f}, {5.2f, 165.2f, 6.5f}}, 0.6f, 0.45f).Grown(form.brow);
  const Field forehead = Ellipsoid({0, 168.2f, 4.4f}, {5.2f, 4.2f, 5.6f}), underBrow = Ellipsoid({3.2f, 164.95f, 7.3f}, {1.9f, 1.1f, 1.25f}, {0, 16, 0}).Grown(-form.brow);
  const Field cheek = Ellipsoid({3.7f, 160.1f, 6.1f}, {2.1f, 1.9f, 2.45f}, {0, 24, 0}), besideMouth = Ellipsoid({3.4f, 157.0f, 5.4f}, {2.0f, 2.6f, 2.5f});
  const float small = 2 - form.chin;  // the smaller the chin, the higher and farther back it lies
  const Field muzzle = Ellipsoid({0, 157.7f, 6.35f}, {3.0f, 3.0f, 3.45f}), chin = Ellipsoid({0, 153.5f + 0.4f * small, 8.3f - 0.75f * small}, {form.chin, 1.4f - 0.2f * small, 1.85f});
  const Field jaw = Tube({{1.0f, 153.7f, 8.4f}, {2.6f, 154.2f, 7.1f}, {3.9f, 154.9f, 5.2f}, {4.7f, 155.8f, 3.0f}}, 1.1f, 1.2f).Grown(form.jaw);
  const Field masses = ground.Join(forehead, 1.8f).Join(brow, 1.8f).Join(underBrow, 1.2f).Join(cheek, 1.8f).Join(besideMouth, 1.8f).Join(jaw, 1.8f).Join(muzzle, 1.6f).Join(chin, 1.6f).Symmetric(0.4f);
  constexpr float Highest = 1;
  const Field patted = masses.Ridged(
      [=, pats = std::move(pats)](Vec p) {
        p.x = std::abs(p.x);
        float height = 0;
        for (const Pat& pat : pats)
          if (const Vec off = (p - pat.at) / pat.reach; glm::dot(off, off) < 5) height += pat.height * std::max(std::exp(-glm::dot(off, off)) - 0.0067f, 0.f);
        return std::clamp(height, -Highest, Highest);
      },
      Highest);
  return PressedSmooth(patted, Ellipsoid({0, 161, 4}, {10, 14, 12}), 2, 0.5f, 0.5f);
}

// Lids, nose and lips stand on them; each melts softly into the face.
Field Modelled(const Field& masses, const Features& features) {
  const float m = features.mouth, full = features.relief.lips;
  const Field root = Sweep({{{0.85f, 164.2f, 8.6f}, 0.5f, 0.7f}, {{1.0f, 163.1f, 8.75f}, 0.55f, 0.72f}, {{1.35f, 161.8f, 8.8f}, 0.5f, 0.7f}, {{1.7f, 160.8f, 8.6f}, 0.4f, 0.6f}});
  const Field upper = Sweep({{{0, 157.42f, 9.7f}, 0.44f * full, 0.6f}, {{0.55f, 157.56f, 9.68f}, 0.47f * full, 0.58f}, {{1.35f * m, 157.4f, 9.2f}, 0.38f * full, 0.5f}, {{2.1f * m, 157.18f, 8.55f}, 0.22f, 0.32f}, {{2.65f * m, 157.05f, 8.f}, 0.1f, 0.15f}}, {.side = {0, 1, 0}});
  const Field lower = Sweep({{{0, 156.4f, 9.55f}, 0.56f * full, 0.62f}, {{0.8f, 156.43f, 9.45f}, 0.53f * full, 0.6f}, {{1.6f * m, 156.62f, 8.9f}, 0.38f * full, 0.46f}, {{2.5f * m, 156.98f, 8.1f}, 0.1f, 0.18f}}, {.side = {0, 1, 0}});
  return WithLids(masses.Join(root, 1.1f)).Join(VisibleNose(features.nose), 0.6f).Join(upper, 0.35f).Join(lower, 0.35f).Symmetric(0.2f).Carve(features.nostril.Symmetric(), 0.1f);
}

// The head with the features in place of those that the flesh follows.
Field Sculpted(const Head& head, const Features& features, std::vector<Stroke> strokes, std::vector<Pat> pats) {
  for (Stroke& stroke : Common(features.mouth)) strokes.push_back(std::move(stroke));
  constexpr float Finest = 0.4f, Furthest = 1.5f;
  const Field face = Modelled(Masses(head.plain, features.relief, std::move(pats)), features).Cached(0.12f, Grid::Smooth).Ridged(
      [=, strokes = std::move(strokes)](Vec p) {
        p.x = std::abs(p.x);
        if (p.x > 7 || p.z < 4 || p.y < 150 || p.y > 172) return 0.f;
        float height = 0;
        for (const Stroke& stroke : strokes) height += stroke.At(Vec2(p)) * Smooth(4, 5.5f, p.z);
        return std::clamp(height, -Finest, Finest);
      },
      Finest);
  const Field sculpted = head.skin.Ridged(
      [=](Vec p, float here) {
        const float share = Smooth(0.5f, 3.0f, p.z) * Smooth(150.0f, 152.5f, p.y) * Smooth(172.5f, 169.5f, p.y);
        return share > 0 ? share * std::clamp(here - face(p), -Furthest, Furthest) : 0.f;
      },
      Furthest);
  return WithEyes(sculpted, features.lids);
}

// 1 on the red of the lips.
float OnLips(Vec p, const Features& features) {
  p.x /= features.mouth;
  p.y -= 0.018f * p.x * p.x;  // the corners are a little higher
  const float x = p.x / 2.65f;
  if (x > 1 || p.z < 7 || std::abs(p.y - 157) > 1.6f) return 0;
  const float arch = 1 - x * x, bow = std::exp(-p.x * p.x * 9), peak = std::exp(-(p.x - 0.45f) * (p.x - 0.45f) * 8);
  const float full = 0.3f + 0.65f * features.relief.lips;
  const float top = 157.0f + (0.78f * std::pow(arch, 0.85f) - 0.1f * bow + 0.1f * peak) * full, bottom = 156.95f - 1.02f * std::pow(arch, 0.95f) * full;
  return Smooth(0.14f, -0.16f, std::max(p.y - top, bottom - p.y)) * Smooth(1, 0.82f, x);
}

// Hairs of that width that lie along a direction, seen from the front.
float Hairs(Vec2 p, Vec2 along, float width, float length, int seed) {
  along = glm::normalize(along);
  return 0.5f + 0.5f * Noise({(p.x * along.y - p.y * along.x) / width, glm::dot(p, along) / length, 0}, seed);
}

// How much a hair of the brow covers the skin.
float OnBrow(Vec p, const Features& features) {
  if (p.z < 4 || p.y < 164 || p.y > 168.5f) return 0;
  const float t = (p.x - 1.0f) / 4.4f;
  if (t < -0.1f || t > 1.1f) return 0;
  const float middle = features.brow + features.browRise * std::sin(std::min(t, 1.2f) * 2.5f) - 0.5f * std::max(t - 0.7f, 0.f);
  const float half = features.browWidth * Mix(1, 0.5f, Smooth(0.45f, 1, t)), off = std::abs(p.y - middle) / half;
  const float density = Smooth(1.25f, 0.35f, off) * Smooth(-0.06f, 0.14f, t) * Smooth(1.03f, 0.8f, t);
  const Vec2 along = glm::mix(Vec2(0.45f, 1), Vec2(1, p.y > middle ? -0.35f : 0.1f), Smooth(0, 0.4f, t));
  const float hairs = std::max(Hairs(Vec2(p), along, 0.07f, 0.6f, 5), Hairs(Vec2(p), along + Vec2(0.2f, 0.15f), 0.06f, 0.5f, 6));
  return density * Smooth(0.95f - 0.68f * density, 1.25f - 0.43f * density, hairs + 0.24f);
}

}  // namespace

const Features& Woman() {
  static const Features woman{.lids = Lids({{1.54f, 163.18f}, {4.88f, 163.64f}, 0.73f, 0.39f}), .lashes = 1.1f, .nose = WomansNose, .nostril = Nostril(WomansNose), .mouth = 0.93f, .lips = Colour("B9655C"), .lipsShare = 0.62f, .relief = {.lips = 1.16f, .brow = -0.2f, .chin = 1.15f, .jaw = -0.65f}, .brow = 165.6f, .browWidth = 0.25f, .browRise = 0.55f, .beard = 0, .blush = 0.12f, .hasLongHair = true, .slender = 0.3f};
  return woman;
}
const Features& Man() {
  static const Features man{.lids = Lids({{1.78f, 163.2f}, {4.6f, 163.42f}, 0.68f, 0.28f}), .lashes = 0.8f, .nose = 0.9f, .nostril = Nostril(0.9f), .mouth = 0.93f, .lips = Colour("B87A6A"), .lipsShare = 0.42f, .relief = {.lips = 0.88f, .brow = 0.32f, .chin = 1.9f, .jaw = -0.3f}, .brow = 165.65f, .browWidth = 0.36f, .browRise = 0.32f, .beard = 1, .blush = 0.02f, .hasLongHair = false, .slender = 0};
  return man;
}

Paint FacePaint(Vec q, Vec normal, Paint skin, const Features& features) {
  const Vec p(std::abs(q.x), q.y, q.z);
  const auto near = [&](Vec2 at, float reach) { return std::exp(-glm::dot(Vec2(p) - at, Vec2(p) - at) / (reach * reach)) * Smooth(3, 5, p.z); };
  Vec& colour = skin.colour;
  // What looks down, below the brow and the nose, would be too dark.
  const float underBrow = std::exp(-std::pow((p.y - 165.05f) / 0.6f, 2.f)) * Smooth(4.8f, 3.4f, p.x) * Smooth(5, 7, p.z);
  const float underNose = Smooth(1.7f, 1.2f, p.x) * Smooth(160.4f, 159.95f, p.y) * Smooth(159.0f, 159.4f, p.y) * Smooth(9.3f, 9.7f, p.z);
  colour = glm::mix(colour, Colour("FBC7A6"), 0.48f * underBrow);
  colour = glm::mix(colour, Colour("FFC9A8"), 0.95f * underNose);
  // A thinner skin around the eyes, and the shadow of a shaven beard.
  colour = glm::mix(colour, Colour("B9806F"), 0.13f * near({3.3f, 163.1f}, 1.5f));
  static const Field outline = FaceOutline();
  const float beard = features.beard * Smooth(0.3f, 2, -outline(p)) * Smooth(160.2f, 157.6f, p.y + 0.32f * std::max(p.x - 2.5f, 0.f) - 0.9f * Smooth(4, 6, p.x)) * Smooth(0.9f, 1.8f, std::hypot(p.x * 0.9f, (p.y - 157.0f) * 1.1f));
  colour = glm::mix(colour, Colour("8F7B72"), 0.34f * beard * (0.8f + 0.4f * Noise(p / 0.07f, 3)));
  const float aside = std::max(Smooth(3.6f, 6.4f, p.x) * Smooth(159.0f, 154.5f, p.y), Smooth(154, 152, p.y) * Smooth(1.5f, 4.5f, p.x));
  colour *= glm::mix(Vec(1), Vec(0.82f, 0.76f, 0.73f), features.slender * aside * Smooth(0.3f, 2, -outline(p)));
  // Blood shines through cheeks, nose and chin; the forehead is paler, and so is the skin around the mouth.
  colour = glm::mix(colour, Colour("EBC9AC"), 0.4f * near({0, 168.6f}, 3.2f) + 0.25f * near({1.9f, 158.6f}, 1.0f));
  colour = glm::mix(colour, Colour("C9705E"), std::min(features.blush * near({4.9f, 160.6f}, 1.9f) + 0.1f * near({0, 160.9f}, 1.1f) + 0.1f * near({0, 153.6f}, 1.2f), 0.5f));
  colour = glm::mix(colour, Colour("F3D2BC"), 1.6f * features.blush * near({4.5f, 161.9f}, 1.1f));
  const float lips = OnLips(p, features);
  colour = glm::mix(colour, features.lips * (1 + 0.05f * Noise({q.x / 0.19f, p.y / 0.9f, 0}, 9)), features.lipsShare * lips);
  skin.height = 0.4f * skin.height + lips * 0.003f * Noise({q.x / 0.19f, p.y / 0.9f, 0}, 9);
  colour = glm::mix(colour, Colour("4C3428"), 0.8f * OnBrow(p, features));
  if (p.z > 9 && p.y < 161) colour = glm::mix(colour, Colour("7E4A3A"), 0.85f * Smooth(0.08f, 0.01f, features.nostril(p)));
  if (!features.hasLongHair) skin = WithShortHair(q, skin);
  else if (const float hair = OnLongHairline(q); hair > 0) {
    const Paint strands = HairPaint(q, normal);
    skin = {glm::mix(colour, strands.colour, hair), Mix(skin.height, strands.height, hair)};
  }
  return PaintEyes(q, skin, features.lids, features.lashes);
}

// The slenderer, the shorter, and the more hollow its bridge. Its underside looks down, so that the nostrils are hardly
// seen from the front.
Field VisibleNose(float breadth) {
  const float upper = std::max(breadth, 0.92f), up = 0.8f * (1 - breadth), back = 0.8f * (1 - breadth), hollow = 0.4f * (1 - breadth);
  const Field bridge = Sweep({{{0, 165.8f, 9.1f}, 0.8f, 0.85f}, {{0, 164.4f, 9.05f}, 0.55f, 0.8f}, {{0, 163.1f, 9.5f}, 0.5f * upper, 0.8f}, {{0, 161.9f, 10.35f - hollow}, 0.58f * upper, 0.8f}, {{0, 161.0f + up, 11.1f - back}, 0.6f * breadth, 0.75f}}, {.ends = 0.9f});
  const Field side = Ellipsoid({0.6f * breadth, 161.7f, 9.5f}, {0.85f * breadth, 2.2f, 1.0f}, {-26, 0, 12}), tip = Ellipsoid({0, 160.52f + up, 11.3f - back}, {0.64f * breadth, 0.56f, 0.66f});
  const Field wing = Tube({{0.4f, 160.08f + up, 11.2f - back}, {0.95f * breadth, 160.28f, 10.75f - 0.5f * back}, {1.22f * breadth, 160.34f, 10.05f}, {1.12f * breadth, 160.28f, 9.2f}}, 0.35f * breadth, 0.42f * breadth);
  const Field within = Ellipsoid({0, 160.55f, 10.1f}, {1.05f * breadth, 0.7f, 1.15f}), septum = Capsule({0, 159.95f + 0.7f * up, 11.0f - back}, {0, 159.65f, 9.8f}, 0.22f, 0.27f);
  return bridge.Join(side.Symmetric(), 0.8f).Join(within, 0.4f).Join(tip, 0.6f).Join(wing.Symmetric(), 0.3f).Join(septum, 0.2f);
}

// From the forehead to the larynx. It ends before the ears, on whose folds its border would be seen.
Field FaceOutline() {
  const Field ears = Capsule({8.7f, 165.2f, -1.0f}, {7.9f, 159.0f, -0.4f}, 1.9f).Symmetric();
  return Ellipsoid({0, 160.7f, 6.2f}, {9.6f, 12.7f, 9}, {18, 0, 0}).Carve(ears, 0.4f);
}

Field FaceInCommon(const Head& head) { return Sculpted(head, Man(), {}, {}); }
// What both have beside their own: the eyes lie deep, the cheeks fall back beside the nose, and the lips stand out.
static std::vector<Pat> WithCommon(std::vector<Pat> own) {
  own.insert(own.end(), {
      {{5.5f, 163.7f, 7.0f}, -0.37f, 1.1f},
      {{0, 164.1f, 10.0f}, -0.24f, 1.2f},
      {{4.4f, 159.3f, 8.1f}, -0.4f, 2.0f},
      {{0, 158.8f, 10.2f}, -0.18f, 0.8f},
      {{0, 155.1f, 10.0f}, -0.32f, 0.8f},
  });
  return own;
}

Field FaceOfWoman(const Head& head) {
  return Sculpted(head, Woman(), {}, WithCommon({
      {{6.9f, 166.2f, 2.8f}, 0.4f, 2.8f},  // from the temple over the cheekbone to the jaw in one curve
      {{4.2f, 158.4f, 6.7f}, -0.12f, 1.5f},  // below the cheekbones it falls in
      {{5.9f, 158.5f, 5.9f}, 0.22f, 1.3f},
      {{5.2f, 161.7f, 5.6f}, 0.1f, 1.2f},
      {{6.3f, 161.4f, 5.6f}, -0.2f, 1.2f},
      {{6.4f, 160.7f, 5.2f}, -0.36f, 1.4f},
      {{4.7f, 155.6f, 5.6f}, -0.44f, 2.3f},  // a narrow jaw
      {{5.2f, 157.4f, 5.2f}, -0.3f, 1.6f},
      {{3.9f, 155.0f, 7.2f}, -0.25f, 1.5f},
      {{6.1f, 155.9f, 3.0f}, -0.2f, 1.8f},
      {{4.5f, 153.2f, 5.2f}, 0.2f, 1.0f},
      {{6.4f, 158.0f, 2.8f}, 0.12f, 1.2f},
      {{3.6f, 156.4f, 8.0f}, -0.3f, 1.6f},  // and a small chin
      {{2.6f, 154.0f, 8.5f}, -0.25f, 1.2f},
      {{0, 152.0f, 8.3f}, -0.12f, 1.3f},
      {{0, 168.0f, 10.0f}, -0.4f, 3.2f},
      {AdamsApple + Vec(0, 0.2f, 1), -0.35f, 1.4f},
  }));
}
Field FaceOfMan(const Head& head) {
  return Sculpted(head, Man(), Mans(), WithCommon({
      {{5.8f, 158.4f, 5.8f}, -0.15f, 1.2f},
      {{6.4f, 159.9f, 5.2f}, -0.3f, 1.5f},
      {{4.6f, 156.6f, 7.0f}, -0.55f, 2.0f},
      {{3.2f, 154.2f, 8.0f}, -0.35f, 1.4f},
      {{5.2f, 155.2f, 4.6f}, -0.32f, 1.9f},
      {{6.2f, 158.8f, 2.7f}, 0.1f, 1.8f},  // from the ear down in one line, to a square chin
      {{2.0f, 152.9f, 8.0f}, 0.2f, 1.0f},
      {{0, 168.6f, 10.0f}, -0.25f, 2.8f},
      {AdamsApple + Vec(0, 0.2f, 1), 0.4f, 0.9f},
  }));
}

}  // namespace sample
