// Stomach, duodenum and large intestine.
#include "body/organs/Divided.h"
#include "body/organs/Laying.h"
#include "body/organs/Spaces.h"
#include "body/surface/Skin.h"
#include "sculpt/Living.h"
#include "sculpt/Shape.h"

namespace sample {
namespace {

// Where the gullet is cut off, and the hollow that is seen there.
constexpr Vec Cut{1.65f, 124.25f, -1.73f};
Field Cardia() { return Capsule(Cut + Vec(-0.2f, 0.4f, -0.05f), Cut + Vec(0.2f, -0.4f, 0.08f), 0.42f); }

Field Stomach() {
  // Broad in the plane that it is bent in, or its lower bend would be pinched.
  const Field bag = Sweep({{{6.0f, 121.8f, -0.1f}, 2.85f}, {{6.5f, 119.0f, 2.0f}, 2.8f, 3.15f}, {{5.9f, 116.3f, 3.7f}, 2.4f, 2.85f}, {{4.1f, 114.1f, 4.2f}, 2.0f, 2.3f}, {{1.6f, 113.7f, 4.5f}, 1.75f, 1.85f}, {{-0.7f, 115.0f, 4.1f}, 1.6f}, {{-2.3f, 116.0f, 3.1f}, 1.1f}},
                          {.side = {0, 0.5f, 0.87f}});
  const Field dome = Ellipsoid({5.6f, 122.8f, -0.9f}, {2.7f, 2.9f, 2.6f});
  // The gullet's end: a short round tube that meets the dome in a notch.
  const Field mouth = Sweep({{{1.5f, 124.6f, -1.78f}, 0.6f}, {{1.95f, 123.65f, -1.6f}, 0.65f}, {{2.5f, 122.8f, -1.35f}, 0.87f}, {{3.5f, 121.7f, -0.8f}, 1.3f}, {{4.5f, 120.8f, -0.1f}, 1.7f}}).Keep(HalfSpace(Cut, {-0.45f, 0.88f, -0.15f}));
  const Field pylorus = Torus({-2.1f, 115.75f, 3.2f}, {-1.6f, 1.3f, -0.8f}, 0.8f, 0.3f);
  return bag.Join(dome, 2.0f).Join(pylorus, 0.5f).Carve(FieldOf("ren").Grown(0.06f), 1.6f).Keep(BellyRoom().Grown(-0.05f), 0.8f).Join(mouth, 0.9f).Rough(0.05f, 2.2f, 4).Carve(Cardia(), 0.05f);
}

// The vessels that run along both curvatures and send branches over the front and the back wall: how much of one is seen at a place, from 0 to 1.
float OnCurvatures(Vec p, Vec normal) {
  constexpr Vec2 Within(1.6f, 119.6f);               // the bow of the lesser curvature
  constexpr float Round = 2.6f, Apart = 1.25f;       // of the stomach's wall, and between two branches
  const Vec2 out = Vec2(p.x, p.y) - Within;
  const float turn = std::atan2(out.y, out.x), isGreater = Smooth(-0.1f, 0.1f, glm::dot(Vec2(normal.x, normal.y), out));
  const float away = std::asin(std::clamp(normal.z, -1.f, 1.f)) * Round + 0.14f * Noise({turn * 4, isGreater, 0}, 31), aside = std::abs(away);
  const float along = turn * Mix(3.0f, 6.5f, isGreater) + 0.3f * Noise({turn * 3, away / 0.7f, 0}, 32), which = std::floor(along / Apart);
  const float seed = which + (away > 0 ? 0.3f : 50), length = 2.0f + 1.1f * Noise({seed * 1.7f, 0, 0}, 33);
  const float beside = along - (which + 0.5f + 0.35f * Noise({seed * 2.3f, 0, 0}, 34)) * Apart, fork = std::max(aside - 0.4f * length, 0.f);
  const float branch = std::min(std::abs(std::abs(beside) - 0.4f * fork), std::abs(beside + 0.15f * fork)), thick = 0.06f * (1 - aside / length);
  return std::max(Smooth(0.11f, 0.02f, aside), Smooth(thick + 0.05f, thick - 0.05f, branch) * Smooth(length, 0.7f * length, aside));
}

// Around the pylorus the stomach's coat fades into the paler one of the bowel: how much of that is seen, and what is far from there as it was.
float IsBowel(Vec p, float far) {
  constexpr Vec Pylorus{-2.25f, 115.9f, 3.1f}, On{-0.68f, 0.25f, -0.69f};
  constexpr float Near = 4.6f;
  return glm::distance(p, Pylorus) < Near ? Smooth(-2.4f, 2.2f, glm::dot(p - Pylorus, On) + 0.5f * Clouds(p / 1.1f, 2, 7)) : far;
}
Vec DuodenumColour(Vec p, Vec normal, const FieldNode& body) {
  static const Painter coat = PainterFor("small_intestine");
  return coat(p, normal, body).colour * Vec(1, 0.94f, 0.93f);
}

// Through its coat shine bundles of muscle, which run along it and fan out over the dome.
Paint StomachPaint(Vec p, Vec normal, const FieldNode& body) {
  static const Painter coat = PainterFor("stomach");
  const Paint paint = coat(p, normal, body);
  static const Field rounded = FieldOf("gaster").Cached(0.8f, Grid::Smooth);  // small dents would bend the vessels
  const Grain grain = body.GrainAt(p);
  const float around = std::atan2(grain.above, grain.across);
  const Vec along(3.2f * std::cos(around), 3.2f * std::sin(around), 2.6f * grain.along);
  const float bundles = 0.65f * Noise(2.2f * along, 21) + 0.35f * Noise({5 * along.x, 5 * along.y, 3 * along.z}, 22), vessels = OnCurvatures(p, glm::normalize(Slope(rounded, p, 0.8f)));
  const float atBowel = IsBowel(p, 0);
  const Vec own = glm::mix(paint.colour, DuodenumColour(p, normal, body), atBowel);
  static const Field hollow = Cardia();
  const Vec wall = glm::mix(own, Colour("B4695C"), 0.24f * (1 - atBowel) * Smooth(-0.1f, 0.7f, bundles));
  return {glm::mix(glm::mix(wall, Colour("A63F36"), 0.4f * vessels), Colour("6E302B"), 0.8f * Smooth(0.04f, -0.02f, hollow(p))), paint.height + 0.014f * bundles + 0.006f * vessels};
}

// Its end is cut off where the jejunum begins, and one looks into it.
Field CutBowel() { return Capsule(Flexure + 0.9f * BeyondFlexure, Flexure - 0.1f * BeyondFlexure, 0.72f); }

Paint DuodenumPaint(Vec p, Vec normal, const FieldNode& body) {
  static const Painter stomach = PainterFor("stomach");
  const Paint paint = stomach(p, normal, body);
  static const Field hollow = CutBowel();
  return {glm::mix(glm::mix(paint.colour, DuodenumColour(p, normal, body), IsBowel(p, 1)), Colour("7A3A33"), 0.75f * Smooth(0.04f, -0.02f, hollow(p))), paint.height};
}

// The large intestine in one line, so that its parts meet without a kink: roughly, since it finds its place in its room. The left bend
// lies higher than the right one, below the spleen.
const std::vector<Station> Colon = {
  {{-9.5f, 100.9f, 2.4f}, 1.5f}, {{-9.8f, 102.2f, 1.7f}, 2.3f, 2.2f}, {{-9.7f, 104.4f, 0.4f}, 2.2f},
  {{-9.5f, 106.7f, -2.4f}, 2.1f}, {{-9.9f, 109.1f, -1.6f}, 2.0f}, {{-10.0f, 111.4f, -0.4f}, 1.9f}, {{-9.5f, 112.9f, 1.6f}, 1.75f}, {{-8.5f, 112.8f, 3.1f}, 1.6f},
  {{-7.0f, 111.6f, 3.9f}, 1.5f}, {{-4.4f, 109.0f, 4.08f}, 1.22f}, {{0, 108.1f, 4.0f}, 1.08f}, {{4.4f, 109.1f, 4.15f}, 1.3f}, {{7.9f, 112.4f, 4.0f}, 1.45f}, {{10.1f, 115.4f, 3.0f}, 1.45f},
  {{10.9f, 117.9f, 1.5f}, 1.45f}, {{11.0f, 114.6f, -0.2f}, 1.5f}, {{10.7f, 111.4f, -1.5f}, 1.55f}, {{10.2f, 108.4f, -1.9f}, 1.55f}, {{9.6f, 105.0f, -1.2f}, 1.5f}, {{9.0f, 102.7f, 1.1f}, 1.4f},
  {{8.4f, 101.7f, 2.8f}, 1.25f}, {{7.2f, 100.9f, 4.1f}, 1.2f}, {{5.6f, 99.5f, 4.7f}, 1.15f}, {{3.9f, 97.2f, 4.5f}, 1.15f}, {{2.1f, 95.3f, 3.9f}, 1.15f}, {{0.3f, 97.0f, 3.4f}, 1.15f}, {{0, 99.3f, 2.1f}, 1.15f}, {{0.2f, 100.0f, 0.2f}, 1.2f}, {{0.5f, 99.5f, -1.3f}, 1.26f}, {{0.4f, 98.5f, -2.6f}, 1.28f}};
// And on down the rectum.
const std::vector<Station> BeyondColon = {{{-0.05f, 97.1f, -4.0f}, 1.36f}, {{-0.4f, 95.7f, -5.0f}, 1.45f}, {{0.35f, 94.1f, -5.5f}, 1.55f}, {{0.5f, 92.7f, -5.35f}, 1.55f}, {{0, 91.4f, -4.8f}, 1.3f}};
constexpr size_t ToTransverse = 7, ToDescending = 14, ToSigmoid = 19;

// The way of the large intestine, and where its stations are on it.
struct Bowel {
  std::vector<Station> way;
  std::vector<size_t> places;
  Vec At(size_t station) const { return way[places[station]].at; }
};

// The way with an arch in place of the fold at `top`, between the places that lie `reach` before and behind it.
std::vector<Station> Arched(const Field& room, std::vector<Station> way, size_t top, size_t reach) {
  constexpr float Height = 0.9f;  // of the fold's
  const auto from = way.begin() + long(top - reach), to = way.begin() + long(top + reach) + 1;
  const Vec middle = 0.5f * (from->at + (to - 1)->at), foot = from->at - middle, peak = way[top].at - middle;
  const Vec up = Height * (peak - foot * (glm::dot(peak, foot) / glm::dot(foot, foot)));
  for (auto s = from; s != to; ++s) {
    const float angle = 3.14159265f * float(s - from) / float(2 * reach);
    s->at = middle + foot * std::cos(angle) + up * std::sin(angle);
  }
  for (int round = 0; round < 4; ++round) {
    const std::vector<Station> rough = way;
    for (size_t i = top - reach - 3; i <= top + reach + 3; ++i) way[i].at = 0.5f * rough[i].at + 0.25f * (rough[i - 1].at + rough[i + 1].at);
  }
  std::ranges::copy(FittedInto(room, {from - 4, to + 4}), from - 4);
  return way;
}

const Bowel& LargeBowel() {
  static const Bowel bowel = [] {
    Bowel b{Finer(Colon, 0.7f), {}};
    for (const Station& station : Colon) b.places.push_back(size_t(std::ranges::find_if(b.way, [&](const Station& s) { return glm::distance(s.at, station.at) < 1e-4f; }) - b.way.begin()));
    std::vector<Field> around;
    for (const char* id : {"ren", "ren_CLONED", "splen", "gaster", "duodenum", "vesica biliaris", "vesica urinaria", "corpus uteri"}) around.push_back(FieldOf(id));
    const Field room = BowelRoom().Carve(JoinAll(around).Grown(0.05f), 0.2f).Cached(0.3f);
    // Its end stays where the rectum, which knows no room, goes on.
    constexpr size_t Free = 6;
    const std::vector<Station> written = b.way;
    b.way = FittedInto(room, b.way);
    for (size_t i = 0; i < Free; ++i) {
      const Station& meant = written[written.size() - 1 - i];
      Station& s = b.way[written.size() - 1 - i];
      const float share = Smooth(float(Free), 2, float(i));
      s.at = glm::mix(s.at, meant.at, share), s.width = Mix(s.width, meant.width, share), s.depth = Mix(s.depth, meant.depth > 0 ? meant.depth : meant.width, share);
    }
    // The left bend, squeezed between spleen and stomach, would be folded to a point.
    b.way = Arched(room, b.way, b.places[ToDescending], 8);
    return b;
  }();
  return bowel;
}

constexpr float Sigmoid = 30.5f, Rectum = 44.5f, InRectum = 50;  // so many pouches lie before it; in it they fade out

// Pouches between three bands that run along it. They are counted from the caecum on, so that each part goes on where the last one ended, and
// around it from a direction that it nowhere takes.
Field PouchedAlong(const std::vector<Station>& way, float first, float last, float ends = 0.5f) {
  return Sweep(way, {.side = {-0.68f, 0.52f, 0.52f}, .ends = ends, .profile = [=](float angle, float along) {
    const float band = Smooth(0.72f, 1, std::cos(3 * angle)), count = Mix(first, last, along);
    const float third = std::floor((angle + 3.14159265f) / 2.0943951f + 0.5f), uneven = 0.13f * std::sin(2.3f * count + 2.1f * third);  // no two are alike
    const float pouch = std::pow(0.03f + std::pow(std::sin(3.14159265f * (count + third * 0.33f + uneven)), 2.f), 0.275f);
    return Mix(Mix(0.8f + 0.24f * pouch, 0.9f, band), 1, Smooth(Rectum - 4, InRectum, count));
  }});
}
// From one of its stations to another.
Field Pouched(size_t from, size_t to, float first, float last, float ends = 0.5f) {
  const std::vector<Station>& way = LargeBowel().way;
  const auto place = [&](size_t station) { return way.begin() + long(LargeBowel().places[station]); };
  return PouchedAlong({place(from), place(to) + 1}, first, last, ends);
}

float Long(const std::vector<Station>& way) {
  const std::vector<Station> fine = Finer(way, 0.3f);
  float length = 0;
  for (size_t i = 1; i < fine.size(); ++i) length += glm::distance(fine[i].at, fine[i - 1].at);
  return length;
}

// The rectum down to its ampulla, with its three bends to the sides. It begins within the end of the sigmoid colon, which keeps its place in every
// room; vessels and nerves lean on the rectum, and the colon on them.
const Field& UpperRectum() {
  static const Field upper = [] {
    std::vector<Station> way(Colon.end() - 3, Colon.end());
    way.insert(way.end(), BeyondColon.begin(), BeyondColon.end());
    // As close together as before.
    const float each = Long({Colon.begin() + ToSigmoid, Colon.end()}) / (Rectum - Sigmoid), first = Rectum - Long({Colon.end() - 3, Colon.end()}) / each;
    return PouchedAlong(Finer(way, 0.7f), first, first + Long(way) / each);
  }();
  return upper;
}
// How far a place is beyond the colon's end, along the bowel.
float InRectumBy(Vec p) {
  static const Vec end = Colon.back().at, along = glm::normalize(end - Colon[Colon.size() - 2].at);
  const float beyond = glm::dot(p - end, along);
  return std::abs(beyond) < 2 ? beyond : std::copysign(std::max(glm::distance(p, end), 2.f), beyond);
}

// Both reach into each other, and sink so deep there that neither's end is seen.
constexpr float Sinking = 0.12f, Lapping = 0.45f;

// The sigmoid colon goes on into it, and is cut off there.
Field SigmoidColon() {
  const std::vector<Station>& colon = LargeBowel().way;
  std::vector<Station> way(colon.begin() + long(LargeBowel().places[ToSigmoid]), colon.end());
  const float each = Long(way) / (Rectum - Sigmoid);
  way.insert(way.end(), BeyondColon.begin(), BeyondColon.begin() + 2);
  return UpTo(PouchedAlong(way, Sigmoid, Sigmoid + Long(way) / each), InRectumBy, Sinking);
}

Vec ColonWall(Vec coat) { return glm::mix(coat, Colour("E2A090"), 0.6f); }

// Little tags of fat that hang in drops from both borders of each band: how near a place is to the middle of one, from 0 at its rim to 1.
float InTag(Vec p, const Grain& grain) {
  constexpr float Apart = 1.35f, FromBand = 0.3f, Long = 0.5f, Neck = 0.2f, Broad = 0.33f, Third = 2.0943951f;
  const float angle = std::atan2(grain.above, grain.across), band = std::round(angle / Third), off = (angle - band * Third) * std::hypot(grain.above, grain.across);
  const float row = 10 * band + (off > 0 ? 3 : 6), along = grain.along * grain.length / Apart + 0.37f * row, which = std::floor(along);
  const auto chance = [&](float seed) { return Noise({3.7f * which + seed, 1.3f * row, 0.5f}, 33); };
  if (chance(0) < -0.18f) return 0;
  const float size = 1 + 0.7f * chance(7), out = std::abs(off) - FromBand, beside = (along - which - 0.5f - 0.25f * chance(13)) * Apart - 0.9f * chance(21) * out;
  const float down = std::clamp(out / (Long * size), 0.f, 1.f), wide = Mix(Neck, Broad * size, down);
  return std::max(1 - std::hypot(beside, out - down * Long * size) / wide + 0.16f * Noise(p / 0.3f, 9), 0.f);
}

// The bands are paler than the pouches between them. On the rectum they spread out and become one coat.
float OnBand(Vec p, const Grain& grain) {
  const float around = grain.length > 0 ? std::cos(3 * std::atan2(grain.above, grain.across)) : -1, spread = Smooth(-3, 5, InRectumBy(p));
  return Smooth(0.8f - 1.9f * spread, 0.95f - 0.3f * spread, around) * (1 - 0.6f * spread);
}

Paint ColonPaint(Vec p, Vec normal, const FieldNode& body) {
  static const Painter coat = PainterFor("large_intestine");
  const Grain grain = body.GrainAt(p);
  const float band = OnBand(p, grain), beforeRectum = Smooth(-1.0f, -3.5f, InRectumBy(p)), lobule = Smooth(-0.1f, 0.5f, Cells(p / 0.2f, 5));
  const float tag = beforeRectum * InTag(p, grain), fat = Smooth(0.02f, 0.4f, tag), dome = std::sqrt(std::min(tag, 1.f));
  const Paint paint = coat(p, normal, body);
  const Vec wall = glm::mix(ColonWall(paint.colour), Colour("EDD0BE"), 0.55f * band) * (1 - 0.1f * beforeRectum * Smooth(0, 0.15f, tag));
  return {glm::mix(wall, glm::mix(Colour("E6AC7C"), Colour("F6D6A8"), 0.3f * lobule + 0.7f * dome), 0.88f * fat), paint.height + fat * (0.07f * dome + 0.01f * lobule)};
}

// Without bands: all around it there is one coat of muscle.
Paint AppendixPaint(Vec p, Vec normal, const FieldNode& body) {
  static const Painter coat = PainterFor("large_intestine");
  const Paint paint = coat(p, normal, body);
  return {glm::mix(ColonWall(paint.colour), Colour("EDD0BE"), 0.2f), paint.height};
}

// Bundles of muscle run down all around it.
Paint RectumPaint(Vec p, Vec normal, const FieldNode& body) {
  static const Painter coat = PainterFor("large_intestine");
  const Paint paint = coat(p, normal, body);
  const float bundles = 0.7f * Noise({p.x / 0.3f, p.y / 3.5f, p.z / 0.3f}, 4) + 0.4f * Noise({p.x / 0.16f, p.y / 2.0f, p.z / 0.16f}, 5);
  const float below = Smooth(-0.5f, 4.5f, InRectumBy(p)), band = OnBand(p, UpperRectum().Node()->GrainAt(p));
  const Vec wall = glm::mix(ColonWall(paint.colour), Colour("EDD0BE"), 0.55f * band);
  return {glm::mix(wall, Colour("B06A58"), 0.35f * below * Smooth(-0.2f, 0.7f, bundles)), paint.height + 0.014f * below * bundles};
}

// With the canal that it runs out into, where the muscle of the pelvic floor bends it back.
const Field& RectumAndCanal() {
  static const Field whole = [] {
    const Field vessels = JoinAll({FieldOf("a. mesenterica inferior"), FieldOf("v. mesenterica inferior")});
    const Field lower = Ellipsoid({0, 89.5f, -3.6f}, {1.85f, 2.3f, 2.2f}).Join(Capsule({0, 88.2f, -4.1f}, {0, 86.4f, -4.6f}, 1.35f, 1.0f), 1.4f);
    return UpperRectum().Join(lower, 1.5f).Carve(vessels.Grown(0.03f), 0.7f).Carve(FieldOf("vagina").Grown(0.03f), 0.6f).Join(FieldOf("canalis analis"), 0.3f);
  }();
  return whole;
}

// Its end is drawn together in folds.
Field Opening() { return Capsule({0, 86.5f, -4.66f}, {0, 85.2f, -5.0f}, 0.08f, 0.14f); }
float Puckers(Vec p) { return 0.035f * std::cos(12 * std::atan2(p.x, p.z + 5.0f)) * Smooth(86.4f, 85.9f, p.y); }

const Shapes shapes([](ShapeList& list) {
  list.Add("gaster", 1380, Stomach).Detail(0.12f).Finer([] { return Ball(Cut, 0.75f); }, 0.1f).Painted(StomachPaint).Sharp(18);
  // Flat where it crosses the great vessels.
  list.Add("duodenum", 700, [] {
    const Field vessels = JoinAll({FieldOf("a. testicularis_CLONED"), FieldOf("v. testicularis_CLONED"), FieldOf("a. ovarica_CLONED"), FieldOf("v. ovarica_CLONED")});
    return Sweep({{{-2.3f, 115.9f, 3.1f}, 1.1f}, {{-3.6f, 116.4f, 1.8f}, 1.25f}, {{-5.4f, 115.3f, 0.7f}, 1.3f}, {{-5.9f, 112.5f, 0.6f}, 1.15f, 1.3f}, {{-4.9f, 110.5f, 1.1f}, 0.95f, 1.2f}, {{-1.9f, 109.9f, 1.95f}, 0.68f, 1.1f}, {{1.0f, 110.2f, 2.35f}, 0.66f, 1.05f}, {{2.45f, 111.15f, 2.05f}, 0.86f, 1.0f}, {{2.85f, 112.5f, 1.7f}, 0.98f}, {Flexure, 0.98f}, {Flexure + 0.9f * BeyondFlexure, 0.98f}}, {.side = {0, 0, 1}}).Keep(HalfSpace(Flexure, BeyondFlexure), 0.12f).Carve(CutBowel(), 0.12f).Carve(vessels.Grown(0.12f), 1.2f).Carve(FieldOf("pars abdominalis aortae").Grown(0.03f), 0.1f);
  }).Detail(0.1f).Finer([] { return Ball(Flexure, 1.1f); }, 0.22f).Painted(DuodenumPaint).Sharp(14);
  list.Add("caecum", 520, [] { return Pouched(0, 2, 0, 2.5f, 0.85f).Keep(HalfSpace(LargeBowel().At(2), LargeBowel().At(3) - LargeBowel().At(1))); }).Painted(ColonPaint).Sharp(16);
  list.Add("appendix vermiformis", 260, [] {
    // Over the vessels of the ovary and the leg it hangs into the pelvis.
    const std::vector<Field> vessels{FieldOf("a. ovarica_CLONED"), FieldOf("v. ovarica_CLONED"), FieldOf("a. iliaca externa").Mirrored(), FieldOf("v. iliaca externa").Mirrored()};
    std::vector<Vec> way = LaidOver(vessels, {{-6.95f, 101.3f, 4.0f}, {-5.4f, 100.8f, 4.5f}, {-4.3f, 100.2f, 4.1f}, {-3.6f, 99.7f, 3.35f}, {-2.9f, 98.1f, 0.5f}, {-3.3f, 97.0f, -0.9f}}, {0.5f, 0.6f, 0.6f}, 0.38f);
    way.insert(way.begin(), LargeBowel().At(0) + Vec(0.9f, 0.5f, 0.6f));
    return Tube(way, 0.38f, 0.28f);
  }).Painted(AppendixPaint);
  list.Add("colon ascendens", 1100, [] { return Pouched(2, ToTransverse, 2.5f, 9.5f); }).Painted(ColonPaint).Sharp(16);
  list.Add("colon transversum", 1600, [] { return Pouched(ToTransverse, ToDescending, 9.5f, 22.5f); }).Painted(ColonPaint).Sharp(16);
  list.Add("colon descendens", 1000, [] { return Pouched(ToDescending, ToSigmoid, 22.5f, Sigmoid).Carve(FieldOf("a. mesenterica inferior"), 0.1f); }).Painted(ColonPaint).Sharp(16);
  list.Add("colon sigmoideum", 1200, [] { return SigmoidColon().Keep(BehindOmentum().Join(HalfSpace({0, 0, 1}, {0, 0, 1})), 0.2f); }).Painted(ColonPaint).Sharp(16);
  list.Add("rectum", 560, [] { return UpTo(UpTo(RectumAndCanal(), [](Vec p) { return 87.6f - p.y; }, 0.05f), [](Vec p) { return -InRectumBy(p) - Lapping; }, Sinking); }).Painted(RectumPaint).Sharp(14).LitAs(RectumAndCanal);
  list.Add("canalis analis", 260, [] { return Sweep({{{0, 88.75f, -4.0f}, 1.2f, 1.22f}, {{0, 87.85f, -4.24f}, 1.06f}, {{0, 87.0f, -4.47f}, 0.85f}, {{0, 86.4f, -4.66f}, 0.73f}, {{0, 86.0f, -4.78f}, 0.62f}}, {.ends = 0.5f}).Carve(Opening(), 0.25f).Ridged(Puckers, 0.06f); }).Painted(RectumPaint).Sharp(14).LitAs(RectumAndCanal);
});

}  // namespace
}  // namespace sample
