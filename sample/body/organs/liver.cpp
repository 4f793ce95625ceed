// Liver, gallbladder and bile ducts, pancreas and spleen.
#include "body/organs/Divided.h"
#include "body/organs/Spaces.h"
#include "body/vessels/Vessel.h"
#include "sculpt/Living.h"
#include "sculpt/Shape.h"

namespace sample {
namespace {

// The gallbladder's bed, from its end to its neck: how high its middle lies above a place.
float Bed(Vec p) {
  constexpr Vec2 End(-7.7f, 5.2f), Neck(-4.5f, 0.6f);
  constexpr float Low = 113.9f, Rise = 4.1f, Flat = 0.11f;
  const Vec2 at(p.x, p.z), along = Neck - End;
  const float share = std::clamp(glm::dot(at - End, along) / glm::dot(along, along), 0.f, 1.f), beside = glm::distance(at, End + share * along);
  return Low + Rise * (1.12f * share - 0.12f * share * share) + 0.3f - Flat * beside * beside;
}

// How far a place lies above the liver's lower face. Its border follows the ribs on the right and crosses to the left
// below the breastbone; the middle of the face is hollow, and so is the bed of the gallbladder, whose end hangs out below the border.
float AboveFace(Vec p) {
  constexpr float Blend = 0.8f;
  const float hollow = 1.9f * std::exp(-std::pow((p.x + 2) / 5.0f, 2.f) - std::pow((p.z - 0.6f) / 3.0f, 2.f));
  const float border = 114.2f + 1.9f * Smooth(-8, -2, p.x) + 0.1f * p.x + (p.x < 0 ? -0.004f : 0.07f) * p.x * p.x;
  const float face = border + hollow + 0.08f * (5 - p.z) + 0.33f * std::max(-1 - p.z, 0.f), bed = Bed(p), near = std::max(Blend - std::abs(face - bed), 0.f);
  return (p.y - std::max(face, bed) - 0.25f * near * near / Blend) * 0.7f;
}

// An organ with all that lies behind it.
Field AndBehind(const Field& organ) {
  const auto withAllBehind = [organ](Vec p) {
    constexpr float Step = 0.4f, Deepest = 6;
    float least = organ(p);
    for (float in = Step; in < Deepest; in += Step) least = std::min(least, organ(p + Vec(0, 0, in)));
    return 0.9f * least;
  };
  return Formula(withAllBehind, {{-14, 108, -14}, {4, 130, 4}});
}

// The gallbladder with all below its middle: its end looks out from a notch in the liver's border.
Field GallbladderAndBelow() {
  const Field& bladder = FieldOf("vesica biliaris");
  return Formula([=](Vec p) { return bladder({p.x, std::max(p.y, 118.9f - 0.92f * p.z), p.z}); }, {{-12, 108, -1}, {-4, 119, 8}});
}

// The loins: the kidney and its gland with all behind them, and the right pillar of the diaphragm.
Field BehindTheLiver() {
  const Field kidney = AndBehind(FieldOf("ren_CLONED").Join(FieldOf("gl. suprarenalis_CLONED"), 0.8f)).Cached(0.3f);
  const Field loin = Sweep({{{-4.0f, 117.6f, -7.4f}, 1.5f}, {{-6.5f, 118.8f, -7.2f}, 2.35f}, {{-9.8f, 111.5f, -6.6f}, 1.7f}});
  return kidney.Grown(0.3f).Join(loin, 2.6f).Join(Capsule({-2.9f, 120.6f, -3.6f}, {-3.1f, 114.0f, -2.7f}, 1.3f), 1.8f).Join(Capsule({-4.8f, 117.0f, -5.2f}, {-4.6f, 109.0f, -3.4f}, 2.0f), 1.8f);
}

// The lobes, each outside of the earlier ones. Two small ones are seen from behind and below: one beside the caval vein, and
// in front of the liver's gate one between the gallbladder and the left lobe, up to the border. They are no deeper than they look.
float Caudate(Vec p) {
  static const Field lobe = Ellipsoid({0.1f, 122.0f, -2.0f}, {1.9f, 3.9f, 2.7f}, {0, 0, -4});
  return lobe(p);
}
float Left(Vec p) { return -0.6f - p.x + 0.06f * p.z + 0.22f * std::sin(0.62f * (p.y - 117)) * Smooth(1, 4, p.z); }
float Quadrate(Vec p) {
  constexpr float Blunt = 0.8f;  // its corners at the gate
  const float beside = (-4.7f - 0.4f * (p.z - 0.3f) - p.x) * 0.9f, depth = AboveFace(p) - 1.9f + 0.09f * std::pow(p.x + 3.2f, 2.f) + 0.2f * std::pow(p.z - 3.0f, 2.f);
  const auto blunt = [](float one, float other) {
    const float near = std::max(Blunt - std::abs(one - other), 0.f);
    return std::max(one, other) + 0.25f * near * near / Blunt;
  };
  return std::max(blunt(blunt(beside, 1.55f - p.z), depth * 1.2f), p.z - 5.3f + 0.5f * std::max(p.x + 2.5f, 0.f));
}
float Right(Vec) { return -1; }

const Field& WithoutFissures() {
  static const Field liver = [] {
    // The left lobe tapers off in front of the stomach's place.
    const auto outside = [](Vec p) { return std::max(-AboveFace(p), std::min(p.x - 1.2f, 0.5f * std::max(p.x - 1.2f, 0.f) - 0.9f - p.z) * 0.8f); };
    // Within the ribs of the right side there is more room than behind the belly's wall.
    const auto room = [belly = BellyRoom().Grown(-0.12f).Cached(0.9f, Grid::Smooth)](Vec p) { return belly(p) - 0.95f * Smooth(112.5f, 120, p.y) * Smooth(-6, -10.5f, p.x + 0.6f * p.z); };
    // Between what dents it, corners would be left over: beside the stomach, and beside the end of the caval vein.
    const Field thorns = Ball({3.2f, 118.0f, -1.6f}, 1.5f).Join(Ball({-0.7f, 126.6f, -3.4f}, 2.3f));
    return UnderDiaphragm().Grown(-0.33f).Keep(Formula(outside, {{-14, 108, -12}, {8, 130, 10}}), 0.7f).Keep(Formula(room, {{-14, 108, -12}, {12, 130, 10}}), 0.6f)  // no muscle leaves its mark
        .Carve(BehindTheLiver(), 2.2f).Carve(AndBehind(FieldOf("v. cava inferior")).Cached(0.3f).Grown(0.06f), 0.9f)
        .Carve(FieldOf("gaster").Grown(0.1f), 1.4f).Carve(thorns, 1.2f).Carve(FieldOf("duodenum").Grown(0.08f), 1.2f).Carve(JoinAll({FieldOf("pars abdominalis aortae"), FieldOf("pars thoracica aortae")}).Grown(0.3f), 0.8f).Carve(GallbladderAndBelow(), 0.3f)
        .Carve(JoinAll({FieldOf("colon ascendens"), FieldOf("colon transversum")}, 1.0f).Grown(0.08f), 1.2f)
        .Carve(VesselsIn({{-13, 113, -9}, {8, 128, 8}}, {"vv. hepaticae", "v. portae hepatis", "a. hepatica communis"}).Join(FieldOf("plexus coeliacus")).Join(FieldOf("gl. suprarenalis_CLONED")).Grown(0.15f), 0.3f).Cached(0.35f, Grid::Smooth);
  }();
  return liver;
}

// On the lower and the back face furrows part the lobes, like an H: in its crossbar, the gate, vessels and ducts enter; in front of it the round
// ligament ends, behind it that of the closed duct, and on the right lie the gallbladder and the caval vein.
const Field& Liver() {
  static const Field liver = [] {
    const Field gate = Capsule({-4.3f, 118.75f, 0.5f}, {-0.6f, 119.05f, 0.65f}, 0.75f, 0.7f);
    const auto furrows = [](Vec p) {
      constexpr float Narrow = 0.3f;
      const auto along = [](float beside) { return std::exp(-std::pow(beside / Narrow, 2.f)); };
      const float ofRound = along(Left(p)) * Smooth(2.2f, 1.2f, AboveFace(p)) * Smooth(0.5f, 1.2f, p.z) * Smooth(5.7f, 4.7f, p.z);
      const float ofDuct = along(Caudate(p)) * Smooth(-1.2f, -0.2f, p.x) * Smooth(1.0f, 0.4f, p.z);
      return -0.5f * ofRound - 0.45f * ofDuct;
    };
    return WithoutFissures().Carve(gate, 0.45f).Ridged(furrows, 0.5f).Cached(0.2f, Grid::Smooth);
  }();
  return liver;
}

Field LiverLobe(size_t lobe) {
  static constexpr float (*Lobes[])(Vec) = {Caudate, Left, Quadrate, Right};
  const auto inEarlier = [lobe](Vec p) {
    float beyond = -1;
    for (size_t earlier = 0; earlier < lobe; ++earlier) beyond = std::max(beyond, -Lobes[earlier](p));
    return beyond;
  };
  static const Box beforeGate{{-7.6f, 112, 1}, {0.6f, 121, 6}};
  return UpTo(Liver(), inEarlier, 0.055f).Keep(Formula(Lobes[lobe], Lobes[lobe] == Quadrate ? beforeGate : Liver().Node()->Bounds()));
}

// Along the tenth rib, its outer face against the diaphragm.
Field Spleen() {
  const Field bean = Sweep({{{7.1f, 122.2f, -6.2f}, 1.7f, 1.1f}, {{8.6f, 121.2f, -5.8f}, 2.5f, 1.5f}, {{10.1f, 119.3f, -4.5f}, 3.1f, 1.8f}, {{10.8f, 117.1f, -2.5f}, 2.6f, 1.6f}, {{10.7f, 115.9f, -1.1f}, 1.7f, 1.2f}}, {.side = {0.2f, 0.6f, 0.75f}});
  const Field spleen = bean.Keep(UnderDiaphragm().Grown(-0.6f), 0.5f).Carve(FieldOf("gaster").Grown(0.1f), 0.8f).Carve(FieldOf("ren").Grown(0.1f), 0.8f).Rough(0.05f, 1.5f, 2);
  // Its front border is notched.
  const Vec forwards = glm::normalize(Vec(0.1f, 0.62f, 0.75f)), across = glm::normalize(Vec(1, 0, -0.15f));
  std::vector<Field> notches;
  for (Vec at : {Vec(9.6f, 120.0f, -5.0f), Vec(10.6f, 117.6f, -2.9f)}) {
    while (spleen(at) < 0) at += 0.05f * forwards;
    notches.push_back(Capsule(at - across * 0.9f, at + across * 0.9f, 0.12f));
  }
  return spleen.Carve(JoinAll(notches), 0.4f);
}

// The pancreas is one long, lobulated body, cut in three.
const Field& WholePancreas() {
  // They meet the caval vein right behind its head: a dent, and no pit.
  static const Field meeting = JoinAll({FieldOf("a. testicularis_CLONED"), FieldOf("v. testicularis_CLONED"), FieldOf("a. ovarica_CLONED"), FieldOf("v. ovarica_CLONED")});
  // Below its neck the mesenteric vessels come out, with nothing between them.
  static const Field notch = Ellipsoid({0.3f, 112.3f, 2.0f}, {1.6f, 1.35f, 2.2f});
  // Behind them its hook reaches to the left.
  static const Field hook = Sweep({{{-2.8f, 112.1f, 1.8f}, 1.1f, 0.6f}, {{-1.4f, 111.85f, 2.0f}, 0.75f, 0.45f}, {{-0.4f, 111.85f, 2.1f}, 0.55f, 0.36f}, {{0.2f, 111.95f, 2.1f}, 0.36f, 0.27f}}, {.side = {0, 1, 0}});
  static const Field whole = Ellipsoid({-3.0f, 113.0f, 1.6f}, {2.95f, 2.8f, 1.1f}, {0, 14, 0}).Join(Sweep({{{-2.2f, 113.4f, 2.0f}, 1.2f, 0.8f}, {{-0.6f, 114.8f, 2.15f}, 1.3f, 0.76f}, {{2.2f, 115.7f, 1.7f}, 1.4f, 0.76f}, {{5.2f, 116.5f, -0.6f}, 1.2f, 0.68f}, {{7.5f, 117.4f, -1.3f}, 0.9f, 0.58f}, {{8.9f, 118.2f, -2.1f}, 0.62f, 0.5f}}, {.side = {0.3f, 1, 0}}), 0.6f)
                                 .Carve(FieldOf("duodenum").Grown(0.06f), 0.2f).Carve(FieldOf("v. cava inferior").Join(FieldOf("pars abdominalis aortae")).Grown(0.15f), 0.6f).Carve(notch, 0.7f).Join(hook, 0.7f).Carve(VesselsIn({{-6, 109, -3}, {9, 120, 3}}, {"a. testicularis", "v. testicularis", "a. ovarica", "v. ovarica"}).Grown(0.05f), 0.5f).Carve(meeting.Grown(0.05f), 0.6f).Carve(FieldOf("gaster").Grown(0.02f), 0.4f).Rough(0.16f, 0.85f, 6);
  return whole;
}
Field Pancreas(float from, float to) {
  return UpTo(WholePancreas(), [to](Vec p) { return p.x - to; }).Keep(HalfSpace({from, 0, 0}, {-1, 0, 0}));
}

// The falciform ligament, a thin fold that stands on the border between the lobes and leads to the belly's wall, where it is cut off.
constexpr float Fold = 0.3f;
// How far a place is behind the front face.
float BehindFront(Vec p) { return std::max(0.5f - p.z, 0.85f * (4.9f - 0.5f * (p.y - 116) - p.z)); }
// What is left of the round ligament lies in its furrow.
Field RoundLigament() {
  return Sweep({{{-0.36f, 117.95f, 2.4f}, 0.1f}, {{-0.35f, 117.6f, 2.9f}, 0.14f}, {{-0.33f, 117.2f, 3.45f}, 0.16f}, {{-0.33f, 116.9f, 4.0f}, 0.15f}, {{-0.33f, 116.8f, 4.5f}, 0.1f}});
}
Field Falciform() {
  const auto outside = [](Vec p) {
    const float above = Liver()(p), height = Fold * Smooth(126, 124, p.y) * Smooth(-0.2f, 0.8f, AboveFace(p)), half = Mix(0.13f, 0.05f, std::clamp(above / Fold, 0.f, 1.f));
    return std::max({std::abs(Left(p) - 0.05f) - half, above - height, -0.1f - above, BehindFront(p)});
  };
  return Formula(outside, Liver().Node()->Bounds().Grown(0.5f)).Join(RoundLigament(), 0.12f);
}

Paint LiverPaint(Vec p, Vec, const FieldNode&) {
  static const Field cord = RoundLigament();
  const float soft = Clouds(p / 2.6f, 3, 5), above = Liver()(p);
  const float border = Smooth(1.6f, 0.1f, AboveFace(p)) * Smooth(1, 3, p.z);  // thin, and lighter
  const Vec flesh = glm::mix(glm::mix(Colour("8C4534"), Colour("622A22"), std::clamp(0.5f + 0.65f * soft, 0.f, 1.f)), Colour("A35A45"), 0.45f * border);
  // Where the fold leaves the liver, its coat runs out over the flesh.
  const float root = BehindFront(p) < 0 ? Smooth(0.42f, 0.1f, std::abs(Left(p) - 0.05f)) * Smooth(126, 124.5f, p.y) : 0;
  const float fold = std::max(0.3f * root, 0.85f * root * Smooth(0.02f, 0.12f, above)), ligament = std::max(fold, 0.85f * Smooth(0.1f, 0, cord(p)));
  const float lobule = Smooth(-0.1f, 0.45f, Cells(p / 0.21f, 8));  // as fine as poppy seeds
  return {glm::mix(flesh * (0.9f + 0.13f * lobule), Colour("D9B39A"), ligament), (0.004f * lobule + 0.0015f * Noise(p / 0.5f, 9)) * (1 - ligament)};
}

// Bile shines through its wall, which is paler towards the duct and covered with fine vessels.
Paint GallbladderPaint(Vec p, Vec normal, const FieldNode& body) {
  static const Painter coat = Coated(Colour("8E9A62"), Colour("66764A"), 0.35f);
  const Paint paint = coat(p, normal, body);
  return {glm::mix(paint.colour, Colour("BDAE84"), 0.15f + 0.4f * Smooth(116, 118, p.y)), paint.height};
}

// Its pulp shines dark through a thin grey capsule.
Paint SpleenPaint(Vec p, Vec, const FieldNode&) {
  const float soft = std::clamp(0.5f + 0.7f * Clouds(p / 2.2f, 3, 17), 0.f, 1.f), grain = Noise(p / 0.16f, 8) + 0.7f * Noise(p / 0.36f, 9);
  return {glm::mix(Colour("7C3A43"), Colour("5C2831"), soft) * (1 + 0.05f * grain), 0.003f * grain};
}

const Shapes shapes([](ShapeList& list) {
  list.Add("lobus quadratus hepatis", 400, [] { return LiverLobe(2); }).Painted(LiverPaint).Sharp(20).LitAs(Liver);
  list.Add("lobus caudatus hepatis", 360, [] { return LiverLobe(0); }).Painted(LiverPaint).Sharp(20);
  list.Add("lobus sinister hepatis", 780, [] { return LiverLobe(1).Join(Falciform(), 0.3f); }).Painted(LiverPaint).Sharp(20).LitAs(Liver, 0.1f).Detail(0.1f);
  list.Add("lobus dexter hepatis", 1400, [] { return LiverLobe(3); }).Painted(LiverPaint).Sharp(20).LitAs(Liver);

  list.Add("vesica biliaris", 360, [] { return Sweep({{{-8.3f, 114.1f, 4.42f}, 1.25f}, {{-7.9f, 114.87f, 3.9f}, 1.48f}, {{-7.3f, 115.8f, 3.3f}, 1.68f}, {{-6.65f, 116.8f, 2.65f}, 1.5f}, {{-5.9f, 117.5f, 1.8f}, 0.98f}, {{-5.2f, 117.88f, 1.05f}, 0.52f}, {{-4.55f, 118.05f, 0.6f}, 0.27f}}).Carve(FieldOf("duodenum").Grown(0.02f), 0.2f); }).Painted(GallbladderPaint).Sharp(14);
  list.Add("ductus cysticus", 100, [] { return Tube({{-4.6f, 118.03f, 0.62f}, {-3.95f, 118.1f, 0.35f}, {-3.25f, 117.55f, 0.1f}, {-2.8f, 116.6f, 0.15f}}, 0.26f, 0.2f); });
  list.Add("ductus hepaticus communis", 160, [] { return Tube({{-2.7f, 118.8f, 1.0f}, {-2.8f, 117.6f, 0.5f}, {-2.8f, 116.6f, 0.15f}}, 0.28f).Join(Tube({{-2.7f, 118.8f, 1.0f}, {-3.15f, 119.2f, 1.1f}}, 0.25f, 0.2f), 0.1f).Join(Tube({{-2.7f, 118.8f, 1.0f}, {-2.2f, 119.2f, 1.3f}}, 0.25f, 0.2f), 0.1f); });
  list.Add("ductus choledochus", 140, [] { return Tube({{-2.8f, 116.6f, 0.15f}, {-2.6f, 115.0f, 0.5f}, {-2.7f, 113.4f, 1.5f}, {-3.1f, 112.2f, 1.85f}, {-4.5f, 111.5f, 1.5f}}, 0.3f, 0.24f); });

  const Painter lobules = Lobulated(Colour("EBB796"), Colour("C5866A"), 0.5f, 0.05f);
  list.Add("caput pancreatis", 480, [] { return Pancreas(-9, 0); }).LitAs(WholePancreas).Painted(lobules).Sharp(20);
  list.Add("corpus pancreatis", 400, [] { return Pancreas(0, 5.6f); }).LitAs(WholePancreas).Painted(lobules).Sharp(20);
  list.Add("cauda pancreatis", 260, [] { return Pancreas(5.6f, 12); }).LitAs(WholePancreas).Painted(lobules).Sharp(20);
  list.Add("splen", 660, Spleen).Painted(SpleenPaint).Sharp(18);
});

}  // namespace
}  // namespace sample
