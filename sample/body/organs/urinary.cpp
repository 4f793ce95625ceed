// Kidneys, ureters, bladder and urethra.
#include "body/organs/Laying.h"
#include "sculpt/Living.h"
#include "sculpt/Shape.h"

namespace sample {
namespace {

// The right kidney lies lower, under the liver.
constexpr Vec Lower{0, -1.3f, 0};

Mat KidneyAxes() { return TurnMatrix({-8, 0, 0}) * TurnMatrix({0, 32, 0}) * TurnMatrix({0, 0, 12}); }
constexpr Vec KidneyCentre{6.9f, 115.4f, -3.7f};

// The lobes that it grew together from still show faintly.
float BetweenLobes(Vec local) { return Smooth(0.42f, 0, Cells(local / 2.3f + 0.25f * Vec(Noise(local / 1.6f, 4), Noise(local / 1.6f, 5), 0), 11)); }

// A bean: both ends bend towards the middle of the body, the upper one is the broader, and between them the pelvis leaves it.
Field Kidney() {
  const Field bean = Ellipsoid({0, 1.9f, 0}, {2.6f, 3.4f, 1.72f}).Join(Ellipsoid({0, -2.1f, 0.1f}, {2.5f, 3.1f, 1.58f}), 2.6f).Bent(Vec(0), {0, 1, 0}, {-1, 0, 0}, 8.5f).Moved({0.5f, 0.25f, 0});
  return bean.Ridged([](Vec p) { return -0.06f * Smooth(0.5f, -5.2f, p.y) - 0.03f * BetweenLobes(p); }, 0.28f).Carve(Ellipsoid({-2.55f, 0, 0.1f}, {1.6f, 2.0f, 0.75f}), 0.55f).Placed(KidneyAxes(), KidneyCentre);
}

// Fine vessels in its capsule, and fat around the pelvis.
Paint KidneyPaint(Vec p, Vec normal, const FieldNode& body) {
  static const Painter coat = Coated(Colour("985141"), Colour("7C3C33"), 0.1f);
  const Vec local = glm::transpose(KidneyAxes()) * (p - KidneyCentre);
  const Paint paint = coat(p, normal, body);
  const float fat = Smooth(1.25f, 0.85f, glm::length((local - Vec(-2.6f, 0, 0.1f)) / Vec(1.6f, 2.0f, 0.8f)) + 0.12f * Noise(local / 0.4f, 9));
  const Vec flesh = glm::mix(paint.colour, Colour("6E3229"), 0.3f * BetweenLobes(local));
  return {glm::mix(flesh, Colour("D8B983"), 0.75f * fat), paint.height + 0.002f * Noise(local / 0.17f, 8)};
}

Vec InKidney(Vec local) { return KidneyCentre + KidneyAxes() * local; }

// Where the pelvis becomes the ureter.
const Vec Outlet = InKidney({-2.8f, -2.9f, 0.8f});

// It leaves the kidney behind the vessels.
Field Pelvis() {
  const Field funnel = Sweep({{InKidney({-0.9f, 0, -0.1f}), 1.0f, 0.45f}, {InKidney({-1.9f, -0.4f, -0.35f}), 0.75f, 0.35f}, {InKidney({-2.2f, -1.6f, 0.45f}), 0.31f}, {Outlet, 0.24f}}, {.side = {0, 1, 0}});
  std::vector<Field> cups;
  // Three large ones, each with three or four small ones.
  for (const float y : {2.1f, 0.0f, -2.1f}) {
    const Vec from = InKidney({-0.9f, y * 0.3f, 0}), stem = InKidney({-0.1f, y * 0.85f, 0});
    cups.push_back(Tube({from, glm::mix(from, stem, 0.5f), stem}, 0.3f, 0.22f));
    std::vector<Vec> small{{0.75f, y * 1.05f, 0.65f}, {0.75f, y * 1.05f, -0.65f}};
    y == 0 ? small.insert(small.end(), {{0.85f, 0.75f, 0}, {0.85f, -0.75f, 0}}) : small.insert(small.end(), {0.1f, y * 1.55f, 0});
    for (const Vec at : small) cups.push_back(Sweep({{stem, 0.17f}, {glm::mix(stem, InKidney(at), 0.6f), 0.14f}, {InKidney(at), 0.29f}}, {.ends = 0.2f}));
  }
  return funnel.Join(JoinAll(cups, 0.08f), 0.15f);
}

// Down on the psoas, in front of the iliac vessels where they divide, along the wall of the pelvis, and from behind onto
// the bladder, through whose wall it runs aslant.
std::vector<Station> Ureter(Vec from) {
  constexpr float Upper = 0.22f, Lower = 0.19f, Flare = 0.08f;
  std::vector<Field> bed;
  for (const char* id : {"m. psoas major", "a. iliaca communis", "a. iliaca externa", "v. iliaca communis", "v. iliaca externa"}) bed.push_back(FieldOf(id));
  std::vector<Vec> way = LaidOver(bed, {from, from + Vec(-0.55f, -1.9f, 0.75f), {3.95f, 106.0f, 1.0f}, {3.4f, 102.8f, 1.4f}, {2.8f, 100.9f, 1.2f}}, {-0.2f, 0, 1}, 0.24f);
  way.insert(way.end(), {{2.42f, 100.0f, 0.68f}, {2.45f, 99.2f, -0.3f}, {2.65f, 98.2f, -1.2f}, {2.95f, 97.0f, -2.1f}, {3.25f, 95.7f, -2.8f}, {3.45f, 94.3f, -3.0f}, {3.3f, 93.1f, -2.35f}, {2.8f, 92.3f, -1.45f}, {2.55f, 91.95f, -0.5f}, {2.2f, 91.75f, 0.1f}, {1.85f, 91.6f, 0.6f}});
  way = Eased(way);
  std::vector<Station> stations;
  for (size_t i = 0; i < way.size(); ++i) stations.push_back({way[i], Mix(Upper, Lower, float(i) / float(way.size() - 1)) + Flare * Smooth(0.3f, 0, FieldOf("vesica urinaria")(way[i]))});
  return stations;
}

// Half full: flat above, where the uterus or the loops of the bowel rest on it. Behind the pubic joint it runs out into
// a tip.
Field Bladder() {
  const Field bag = Ellipsoid({0, 91.6f, 1.95f}, {3.3f, 1.95f, 2.45f}, {-8, 0, 0}).Join(Ellipsoid({0, 90.4f, 1.45f}, {2.15f, 1.65f, 1.95f}), 1.3f);
  const Field body = bag.Join(Capsule({0, 91.7f, 2.8f}, {0, 92.4f, 4.2f}, 1.5f, 0.7f), 1.8f).Carve(Ellipsoid({0, 98.9f, 0.4f}, {7, 6, 7}), 1.2f);
  return body.Join(Sweep({{{0, 92.4f, 3.85f}, 0.6f}, {{0, 93.4f, 4.45f}, 0.26f}}), 1.0f);
}

// Bundles of muscle shine through its coat; they run up and down, and cross each other.
Paint BladderPaint(Vec p, Vec normal, const FieldNode& body) {
  static const Painter coat = PainterFor("bladder");
  const Paint paint = coat(p, normal, body);
  const auto bundles = [p](float lean, int seed) { return Noise({(p.x + lean * p.y) / 0.4f, p.y / 3.2f, (p.z - 0.5f * lean * p.y) / 0.4f}, seed); };
  const float fibres = std::max(bundles(0.12f, 4), 0.75f * bundles(-0.5f, 7));
  const Vec rosy = glm::mix(paint.colour, Colour("D9A08A"), 0.45f);
  return {glm::mix(rosy, Colour("B0604F"), 0.42f * Smooth(-0.1f, 0.8f, fibres)), paint.height + 0.016f * fibres};
}

Field Wall() { return FieldOf("vesica urinaria"); }

const Shapes shapes([](ShapeList& list) {
  list.Add("ren", 700, Kidney).Painted(KidneyPaint).Sharp(18);
  list.AddMovedRight("ren", Lower);
  list.Add("pelvis renalis", 540, Pelvis);
  list.AddMovedRight("pelvis renalis", Lower);
  AddDuct(list, "ureter", 340, [] { return Ureter(Outlet); }).LitAs(Wall, 0.2f);
  AddDuct(list, "ureter_CLONED", 340, [] {
    std::vector<Station> way = Ureter(Outlet + Lower);
    for (Station& s : way) s.at = Mirror(s.at);
    return way;
  }).LitAs(Wall, 0.2f);
  list.Add("vesica urinaria", 640, Bladder).Painted(BladderPaint).Sharp(14);
  // Out of the funnel of the bladder's neck, whose coat of muscle it keeps.
  AddDuct(list, "urethra feminina", 140, [] { return std::vector<Station>{{{0, 88.75f, 2.2f}, 0.5f}, {{0, 88.4f, 2.5f}, 0.42f}, {{0, 87.9f, 2.85f}, 0.35f}, {{0, 86.9f, 3.4f}, 0.32f}, {{0, 86.0f, 3.75f}, 0.29f}, {{0, 85.4f, 4.06f}, 0.17f}}; }).Painted(PainterFor("genital")).LitAs(Wall, 0.3f);
});

}  // namespace
}  // namespace sample
