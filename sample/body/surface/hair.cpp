// The hair of the head: his is short, and hers is combed back to a knot. Where it begins, it is painted on the skin.
#include "body/surface/Face.h"
#include "body/surface/Parts.h"

namespace sample {
namespace {

// Where hair begins, from the nape by ear and temple to the forehead: z and y, as seen from the side.
class Hairline {
public:
  explicit Hairline(const std::vector<Vec>& knots) {
    for (int i = 0; i <= 60; ++i)
      if (const Vec2 at(CurveAt(knots, float(i) / 60)); _line.empty() || at.x > _line.back().x + 0.01f) _line.push_back(at);
  }

  float Above(Vec p) const {
    float nearest = 1e6f, border = _line[0].y;
    for (size_t i = 0; i + 1 < _line.size(); ++i) {
      const Vec2 run = _line[i + 1] - _line[i], from = Vec2(p.z, p.y) - _line[i];
      const Vec2 off = from - run * std::clamp(glm::dot(from, run) / glm::dot(run, run), 0.f, 1.f);
      nearest = std::min(nearest, glm::dot(off, off));
      if (p.z >= _line[i].x) border = _line[i].y + run.y * std::min((p.z - _line[i].x) / run.x, 1.f);
    }
    return std::copysign(std::sqrt(nearest), p.y - border);
  }

  // The same without a ridge where two parts of the line are equally near: all of it counts, the nearest most.
  float SoftlyAbove(Vec p) const {
    constexpr float Soft = 0.6f, Far = 14;
    const float above = Above(p);
    if (above <= 0 || above > Far) return above;
    float sum = 0;
    for (size_t i = 0; i + 1 < _line.size(); ++i) sum += glm::distance(_line[i], _line[i + 1]) * std::exp(-glm::distance((_line[i] + _line[i + 1]) * 0.5f, Vec2(p.z, p.y)) / Soft);
    return std::max(-Soft * std::log(sum / (2 * Soft)), 0.f);
  }

private:
  std::vector<Vec2> _line;
};

// Close around the ear; it recedes above the temples.
const Hairline& Border() {
  static const Hairline line({{-12, 156.1f, 0}, {-8.5f, 156.4f, 0}, {-5.6f, 157.5f, 0}, {-3.8f, 159.9f, 0}, {-3.0f, 162.7f, 0}, {-2.3f, 164.8f, 0}, {-0.8f, 165.3f, 0}, {0.2f, 164.6f, 0}, {0.8f, 162.8f, 0}, {1.4f, 162.1f, 0}, {2.0f, 162.7f, 0}, {2.5f, 164.3f, 0}, {3.1f, 165.8f, 0}, {4.0f, 167.7f, 0}, {4.9f, 169.8f, 0}, {5.9f, 171.2f, 0}, {7.0f, 171.7f, 0}, {8.2f, 171.4f, 0}, {10, 171.1f, 0}});
  return line;
}

// Over the corners of the forehead it recedes further.
float Receding(Vec p) {
  const Vec2 off = (Vec2(std::abs(p.x), p.y) - Vec2(4.7f, 171.2f)) / Vec2(1.7f, 2.2f);
  return 0.85f * std::exp(-glm::dot(off, off)) * Smooth(2, 4, p.z);
}

// The woman's.
const Hairline& LongBorder() {
  static const Hairline line({{-12, 156.3f, 0}, {-8.5f, 156.6f, 0}, {-5.7f, 158.0f, 0}, {-4.1f, 160.3f, 0}, {-3.2f, 162.5f, 0}, {-2.4f, 163.6f, 0}, {-0.8f, 164.1f, 0}, {0.6f, 164.0f, 0}, {1.7f, 163.1f, 0}, {2.7f, 163.9f, 0}, {3.7f, 165.7f, 0}, {4.7f, 167.3f, 0}, {5.7f, 168.8f, 0}, {6.8f, 170.0f, 0}, {7.9f, 170.9f, 0}, {9.0f, 171.4f, 0}, {10.3f, 171.6f, 0}});
  return line;
}

// How far above a border, remembered: much is asked for it.
class Above {
public:
  explicit Above(const std::function<float(Vec)>& border) : _field(Formula([border](Vec p) { return border(p) / Scale; }, {{-11, 150, -18}, {11, 180, 14}}).Cached(0.3f, Grid::Smooth)) {}
  float operator()(Vec p) const { return Scale * _field(p); }

private:
  static constexpr float Scale = 4;  // a grid remembers but three centimetres
  Field _field;
};
float SoftlyAboveLongBorder(Vec p) {
  static const Above above([](Vec at) { return LongBorder().SoftlyAbove(at); });
  return above(p);
}
float SoftlyAboveShortBorder(Vec p) {
  static const Above above([](Vec at) { return Border().SoftlyAbove(at) - Receding(at); });
  return above(p);
}

constexpr Vec Knot{0, 161.3f, -10.6f}, Whorl{0.8f, 173.4f, -5.2f};
constexpr float KnotSize = 0.84f;

// The knot is wound of these: each comes from one side, and is tucked in below the next.
const std::vector<Field>& Locks() {
  static const std::vector<Field> locks = [] {
    const auto wound = [](const std::vector<Station>& stations) {
      std::vector<Station> placed = stations;
      for (Station& s : placed) s.at = Knot + KnotSize * Vec(s.at.x, s.at.y, -s.at.z), s.width *= KnotSize, s.depth *= KnotSize;
      return Sweep(placed, {.side = {0, 0, 1}});
    };
    return std::vector<Field>{
        wound({{{-1.3f, 1.6f, -0.9f}, 0.7f, 0.8f}, {{0.7f, 2.0f, 0.2f}, 0.95f, 1.1f}, {{2.1f, 0.9f, 0.5f}, 1.0f, 1.2f}, {{2.2f, -0.7f, 0.4f}, 0.95f, 1.1f}, {{0.8f, -1.4f, -0.8f}, 0.7f, 0.7f}}),
        wound({{{1.3f, -1.5f, -0.9f}, 0.7f, 0.8f}, {{-0.7f, -1.9f, 0.2f}, 0.95f, 1.1f}, {{-2.1f, -0.8f, 0.5f}, 1.0f, 1.2f}, {{-2.2f, 0.8f, 0.4f}, 0.95f, 1.1f}, {{-0.8f, 1.4f, -0.8f}, 0.7f, 0.7f}}),
        wound({{{-1.8f, 1.5f, -0.3f}, 0.6f, 0.8f}, {{-1.1f, 0.9f, 0.9f}, 0.85f, 1.15f}, {{0.2f, 0.1f, 1.2f}, 0.9f, 1.3f}, {{1.3f, -0.8f, 0.9f}, 0.85f, 1.15f}, {{1.8f, -1.5f, -0.3f}, 0.6f, 0.8f}}),
    };
  }();
  return locks;
}

// Hair lies flatter at the sides.
float OnTop(Vec p) { return Smooth(0.1f, 0.85f, glm::normalize(p - Vec(0, 165, -1)).y); }
// It rounds the crown, which slopes like a roof in front and is flat behind.
float OverCrown(Vec p) {
  const Vec2 off = (Vec2(std::abs(p.x), p.y) - Vec2(4.3f, 172.5f)) / 2.2f;
  const float sides = std::exp(-glm::dot(off, off)) * Smooth(7.5f, 3, p.z), top = Smooth(171.5f, 175, p.y) * std::exp(-p.x * p.x / 16);
  const float behind = Smooth(-5, -10, p.z) * Smooth(166, 171, p.y);  // it would make a corner there
  return (0.75f * sides + 0.65f * top) * (1 - behind) - 0.35f * behind;
}

// Around the ear there is none.
float OffEar(Vec p) {
  if (std::abs(p.x) < 5 || p.y > 168 || p.z > 4 || p.z < -6) return 1;
  static const Field ear = EarForm().Cached(0.2f);
  return Smooth(0.05f, 0.45f, ear(Vec(std::abs(p.x), p.y, p.z)));
}

// At the nape it begins a little lower beside the middle, and runs up softly to the ears.
float AtNape(Vec p) {
  const float aside = std::abs(p.x);
  return (0.18f * std::cos(std::min(aside, 4.4f) * 1.43f) + 0.6f * Smooth(2.4f, 5, aside)) * Smooth(-4, -7, p.z);
}
float AboveBorder(Vec p) { return Border().Above(p) - Receding(p) - AtNape(p); }
float AboveLongBorder(Vec p) { return LongBorder().Above(p) - AtNape(p); }

// Short hair grows away from the whorl on the crown, down over the sides; on top it is combed aside from a parting.
class ShortHair {
public:
  explicit ShortHair(Vec p) : _axis(glm::normalize(Whorl - Vec(0, 165, 0))) {
    const Vec from = p - Whorl, aside = from - _axis * glm::dot(from, _axis);
    const float radius = glm::length(aside), turn = 1.6f * std::exp(-radius / 3);
    _side = (aside * std::cos(turn) + glm::cross(_axis, aside) * std::sin(turn)) / (radius + 0.3f);
    _away = glm::length(from);
    _combed = Smooth(170, 172.5f, p.y) * Smooth(-4, 1, p.z) * Smooth(0.1f, -0.3f, BesideParting(p));
    const Vec bent = p + Vec(0, 0, 0.06f * p.x * p.x);
    _onTop = {0.45f * bent.x + 0.9f * bent.z, -0.9f * bent.x + 0.45f * bent.z};
  }
  // -1 to 1 across strands `width` centimetres wide, which go on for `length`.
  float Across(float width, float length, int seed) const {
    const float grown = _combed < 1 ? Noise(_side * (8 / width) + _axis * (_away / length), seed) : 0;
    return _combed > 0 ? Mix(grown, Noise({_onTop.x / width, _onTop.y / length, 0}, seed), _combed) : grown;
  }

  static float BesideParting(Vec p) { return p.x - 3.3f - 0.05f * p.z; }
  static float AtParting(Vec p) { return Smooth(170.5f, 172, p.y) * Smooth(-3.5f, -1, p.z); }

private:
  Vec _axis, _side;
  Vec2 _onTop;
  float _away, _combed;
};

constexpr float Reach = 1.9f;  // how far the layer of the hair goes on over the skin, whose look it has there

}  // namespace

Paint WithShortHair(Vec p, Paint skin) {
  if (p.y < 154 || p.z < -13) return skin;
  const float above = AboveBorder(p) + 0.3f * Noise(p / 1.1f, 20) + 0.15f * Noise(p / 0.35f, 27);
  if (above < -0.8f) return skin;
  const ShortHair hairs(p);
  const float fine = 0.6f * hairs.Across(0.13f, 1.6f, 24) + 0.5f * hairs.Across(0.26f, 2.4f, 25), tufts = hairs.Across(0.8f, 3.0f, 26);
  // At nape and sides they are shorter and shorter towards the border, and the skin shines through.
  const float density = Smooth(-0.8f, Mix(2.6f, 0.7f, Smooth(1, 6, p.z)), above) * OffEar(p);
  const float cover = 0.97f * std::clamp(density * (1 + 1.3f * fine * (1 - density)) + 0.2f * density * (1 - density), 0.f, 1.f);
  const float parting = ShortHair::AtParting(p) * std::exp(-std::pow(ShortHair::BesideParting(p) / 0.14f, 2.f));
  const float light = std::clamp(0.38f + 0.45f * fine + 0.2f * tufts - 0.15f * parting, 0.f, 1.f);
  const Vec colour = glm::mix(Colour("1E1613"), Colour("5F4636"), light);
  return {glm::mix(skin.colour, colour, cover * (1 - 0.1f * parting)), skin.height + cover * (0.02f * fine + 0.03f * tufts)};
}

namespace {

constexpr float Lift = 0.2f, Sunk = 0.06f;  // of the layer where there is no hair yet, above those of skin and face; its border lies beneath them

// Towards its border the layer dives into the skin, and so it does at the ear. At the nape, where no face lies under it,
// it does so over a longer way, up to `slope` above the border: there it is seen as an outline.
float Layered(Vec p, float above, float slope) {
  const float nape = Smooth(-2, -6, p.z);
  return Lift * Mix(1, 0.9f, nape) * Smooth(-Reach, Mix(0.2f, slope, nape), above) - Sunk - 0.4f * (1 - OffEar(p));
}

// There the skull is narrow, and hair makes up for it.
float BehindEars(Vec p) { return Smooth(160, 164, p.y) * Smooth(171, 167, p.y) * Smooth(-2, -5, p.z) * Smooth(3, 6, std::abs(p.x)); }

float ShortHairHeight(Vec p) {
  const float above = SoftlyAboveShortBorder(p), inFront = Smooth(0, 5, p.z), top = OnTop(p);
  const float full = Mix(0.2f, 1.15f, top) + 0.5f * OverCrown(p) + 0.15f * top * Noise(p / Vec(1.6f, 1.6f, 2.4f), 28) + 0.45f * BehindEars(p);
  const float parting = 0.12f * ShortHair::AtParting(p) * std::exp(-std::pow(ShortHair::BesideParting(p) / 0.6f, 2.f));
  return (full - parting) * Smooth(0, Mix(5, 3.6f, inFront), above);
}

// A place in the woman's hair, which is combed back from the face on all sides to the knot.
struct Strand {
  Vec2 row;     // centimetres around the head
  float along;  // to the knot

  explicit Strand(Vec p) : along(glm::distance(p, Knot)) {
    constexpr Vec Brow{0, 166.5f, 10};
    constexpr float Around = 8.5f;
    const Vec axis = glm::normalize(Knot - Brow), from = p - Brow, off = from - axis * glm::dot(from, axis);
    row = Around * Vec2(off.x, glm::dot(off, glm::cross(Vec(1, 0, 0), axis))) / (glm::length(off) + 0.3f) + 0.15f * Noise(p / 5.f, 30);
  }
  // -1 to 1 across strands `width` centimetres wide, which go on for `length`.
  float Across(float width, float length, int seed) const { return Noise({row.x / width, row.y / width, along / length}, seed); }
  // Broad locks, and the seams between them.
  float Lock() const { return 0.6f * Across(2.4f, 20, 33) + 0.4f * Across(1.1f, 14, 34); }
  float Fine() const { return 0.45f * Across(0.24f, 12, 31) + 0.65f * Across(0.11f, 8, 32); }
};

constexpr float Thickest = 2.2f;

// How high the hair stands over the head, in locks; at the border it lies flat.
float HairHeight(Vec p) {
  const float above = SoftlyAboveLongBorder(p), inFront = Smooth(-3, 2, p.z);
  const float arch = -0.5f * Smooth(172.8f, 175.4f, p.y) * Smooth(3, 7, p.z) + 0.3f * std::exp(-std::pow((p.y - 172.6f) / 0.9f, 2.f)) * Smooth(4, 7, p.z);  // from the forehead to the crown the head is one curve
  const float full = Mix(0.36f, 0.75f, OnTop(p)) + 0.55f * OverCrown(p) + 0.15f * OnTop(p) * inFront + arch;
  const float locks = 0.14f * Strand(p).Lock() * Smooth(0.3f, 2.0f, above);
  return std::min(full * Smooth(0, Mix(3.0f, 3.6f, inFront), above) + locks, Thickest);
}

}  // namespace

// How much hair covers the skin at the border: single hairs first, then more and more of them.
float OnLongHairline(Vec p) {
  if (p.y < 154) return 0;
  const float above = AboveLongBorder(p) + 0.05f + 0.3f * Noise(p / 1.3f, 20), full = Mix(1.2f, 0.2f, Smooth(-7, -3, p.z));
  constexpr float Lowest = -1.05f;
  if (above < Lowest) return 0;
  if (above > full) return 1;
  // They grow away from the border before they join the locks.
  const float along = 8.5f * std::atan2(std::abs(p.x), p.z + 1.5f) - 0.6f * above;
  const auto across = [&](float width, float length, int seed) { return Noise({along / width, above / length, p.x > 0 ? 0.f : 5.f}, seed); };
  const float hairs = 0.5f * across(0.16f, 2.2f, 21) + 0.5f * across(0.09f, 1.5f, 22), density = Smooth(Lowest, full, above);
  return std::clamp(density * (1 + 1.1f * hairs * (1 - density)) - 0.25f * (1 - density) * density, 0.f, 1.f);  // the skin shines through
}

// Below the hair, without ears.
static Field Ground(const Field& head) {
  const Field scalp = ScalpForm();
  return Formula([=](Vec p) {
    const float share = OffEar(p);
    return share <= 0 ? scalp(p) : share >= 1 ? head(p) : Mix(scalp(p), head(p), share);
  }, scalp.Node()->Bounds()).Cached(0.25f, Grid::Smooth);
}

// What is seen of it: as far as its layer goes, and with nothing within the head.
static Field Layer(const Field& hair, const Above& above, float slope) {
  const Field within = Ellipsoid({0, 166.4f, -0.6f}, {6.4f, 7.2f, 8.2f});
  return hair.Ridged([=](Vec p) { return Layered(p, above(p), slope); }, Lift).Keep(Formula([above](Vec p) { return -above(p) - Reach; }, {{-10.5f, 152, -16.5f}, {10.5f, 178, 13}})).Carve(within);
}

Field HairLight(const Field& head) {
  const Field core = Ellipsoid(Knot, KnotSize * Vec(2.7f, 2.3f, 2.0f));
  return Ground(head).Ridged(HairHeight, Thickest).Join(core, 1.4f).Join(JoinAll(Locks(), 0.12f), 0.3f);
}
Field HairForm(const Field& head) { return Layer(HairLight(head), Above(AboveLongBorder), 0.6f); }

Field ShortHairLight(const Field& head) { return Ground(head).Ridged(ShortHairHeight, 1.8f); }
Field ShortHairForm(const Field& head) { return Layer(ShortHairLight(head), Above(AboveBorder), 1.8f); }

Paint HairPaint(Vec p, Vec normal) {
  const Strand strand(p);
  float fine = strand.Fine(), lock = strand.Lock(), shade = 1;
  // A strand shines softly where it bends over the head.
  float crest = 0.35f * std::exp(-std::pow((normal.y - 0.62f + 0.12f * fine) / 0.28f, 2.f)) * Smooth(0.5f, 3, SoftlyAboveLongBorder(p));
  if (strand.along < 5.5f) {
    float nearest = 1e6f, next = 1e6f;
    const Field* own = nullptr;
    for (const Field& each : Locks()) {
      const float away = each(p);
      if (away < nearest) next = nearest, nearest = away, own = &each;
      else next = std::min(next, away);
    }
    const Grain grain = own->Node()->GrainAt(p);
    const auto across = [&](float width, float length, int seed) { return Noise(Vec(grain.across / width, grain.along * grain.length / length, grain.above / width), seed); };
    const float wound = Smooth(0.35f, 0.1f, nearest);
    fine = Mix(fine, 0.55f * across(0.26f, 6, 41) + 0.45f * across(0.13f, 4, 42), wound), lock = Mix(lock, 0.7f * across(0.6f, 8, 43), wound);
    crest = Mix(crest, 0.9f * std::exp(-std::pow((grain.along - 0.45f + 0.06f * fine) / 0.16f, 2.f)), wound);
    // Between them little light comes, nor beside the knot.
    shade = 1 - 0.42f * Mix(Smooth(1.3f, 0.2f, nearest), Smooth(0.3f, 0.02f, next - nearest), wound);
  }
  const float light = std::clamp(0.42f + 0.36f * fine + 0.15f * lock + 0.3f * crest, 0.f, 1.f);
  const Vec hair = glm::mix(Colour("3F2A1E"), Colour("A47A55"), light) * shade;
  return {hair, 0.01f * fine + 0.01f * lock};
}

}  // namespace sample
