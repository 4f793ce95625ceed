// Muscles of jaw and neck.
#include "body/joints/Band.h"
#include "body/landmarks.h"
#include "body/muscles/Arrangement.h"
#include "body/muscles/FlatEnd.h"
#include "body/muscles/Mimic.h"
#include "body/muscles/Muscle.h"
#include "body/skeleton/Skull.h"
#include "body/surface/Skin.h"

namespace sample {
namespace {

using namespace mark;

// The chewing muscles have thin leaves of tendon on their flesh, which shines through.
Painter Veiled(float first, float last) {
  return [flesh = MusclePainter(0, 0), sinew = MusclePainter(first, last)](Vec p, Vec n, const FieldNode& body) {
    constexpr float Dense = 0.75f;
    const Paint a = flesh(p, n, body), b = sinew(p, n, body);
    return Paint{glm::mix(a.colour, b.colour, Dense), Mix(a.height, b.height, Dense)};
  };
}

// A sheet of tendon comes down from the arch of the cheek over the flesh, and ends in long points.
Painter UnderArch() {
  return [flesh = MusclePainter(0, 0), sinew = PainterFor("tendon")](Vec p, Vec n, const FieldNode& body) {
    constexpr float Dense = 0.85f, Length = 0.9f, Points = 1.3f, Finer = 0.55f;  // centimetres, and how much finer than a bundle of flesh
    const Grain g = body.GrainAt(p);
    const Paint a = flesh(p, n, body), b = sinew(p, n, body);
    const float share = Dense * Interlocked(p, g, Length - g.along * g.length, Points, Finer);
    return Paint{glm::mix(a.colour, b.colour, share), Mix(a.height, b.height, share)};
  };
}

// Behind its oblique part, the deeper one of the masseter comes to the surface before the jaw's joint: so far behind the border.
float BehindMasseter(Vec p) {
  const Vec2 upper{3.2f, 161.2f}, lower{1.5f, 157.0f}, way = glm::normalize(lower - upper);  // z and y
  return glm::dot(Vec2(p.z, p.y) - upper, Vec2(way.y, -way.x));
}

std::vector<std::vector<Vec>> MasseterRows() {
  return {{{5.7f, 160.6f, 6.1f}, {5.5f, 157.9f, 4.65f}, {4.85f, 154.9f, 3.25f}},
          {{6.1f, 161.0f, 5.0f}, {5.75f, 158.1f, 3.85f}, {4.95f, 154.7f, 2.75f}},
          {{6.4f, 161.3f, 4.0f}, {5.8f, 158.3f, 3.0f}, {5.2f, 154.9f, 2.4f}},
          {{6.6f, 161.25f, 3.0f}, {5.75f, 158.5f, 2.1f}, {5.2f, 155.3f, 1.8f}},
          {{6.55f, 161.15f, 2.0f}, {5.6f, 158.8f, 1.35f}, {5.2f, 156.0f, 1.25f}}};
}

// The deeper fibres run straight down.
Painter MasseterPainter() {
  const auto fibres = [] {
    std::vector<std::vector<Vec>> rows;
    for (int i = 0; i < 5; ++i) rows.push_back({{6.5f, 161.5f, 4.0f - 0.8f * float(i)}, {6.0f, 159.0f, 3.7f - 0.8f * float(i)}, {5.5f, 156.0f, 3.5f - 0.8f * float(i)}});
    return Sheet(rows, {.thickness = 0.8f});
  };
  return [oblique = WithFibres([] { return Sheet(MasseterRows(), {.thickness = 1.3f}); }, UnderArch()), upright = WithFibres(fibres, MusclePainter(0.06f, 0))](Vec p, Vec n, const FieldNode& body) {
    const float behind = BehindMasseter(p);
    const Paint a = oblique({std::abs(p.x), p.y, p.z}, n, body), b = upright({std::abs(p.x), p.y, p.z}, n, body);
    const float share = Smooth(-0.04f, 0.04f, behind);
    return WithFat({glm::mix(a.colour, b.colour, share), Mix(a.height, b.height, share)}, 0.6f * Smooth(0.1f, 0.03f, std::abs(behind)));
  };
}

// The end of the masseter lies flat on the jaw's angle, down to its border.
Field OnJawsAngle() {
  return FlatEnd(FieldOf("mandibula"), {{{5.05f, 156.7f, 3.75f}, {5.15f, 155.9f, 3.45f}, {4.95f, 154.8f, 3.2f}}, {{5.1f, 156.7f, 3.05f}, {5.25f, 155.7f, 2.85f}, {5.0f, 154.5f, 2.6f}}, {{5.15f, 156.9f, 2.4f}, {5.3f, 155.9f, 2.2f}, {5.05f, 154.7f, 2.0f}}, {{5.2f, 157.3f, 1.9f}, {5.3f, 156.4f, 1.75f}, {5.05f, 155.1f, 1.6f}}}, {.thickness = 0.34f, .thinning = 0.7f});
}

void AddJaw(ShapeList& list) {
  // From the arch it slants inwards, and lies flat on the jaw's angle.
  AddMuscle(list, "m. masseter", 385, [] {
    return Flesh(Layer{MasseterRows(),
                 {.thickness = 1.3f, .profile = [](float along, float across) {
                    return std::max(0.25f, Mix(0.4f, 1, Smooth(0, 0.25f, along)) * Mix(1, 0.6f, Smooth(0.3f, 0.65f, along)) * Mix(1, 0.35f, Smooth(0.7f, 1, along)) * Mix(1, 0.5f, std::pow(std::abs(2 * across - 1), 4.f)));
                  }}}).Join(Flesh(OnJawsAngle()), 0.25f);
  }, 0.2f, 0).Painted(MasseterPainter()).Raised([](Vec p) { return -0.09f * Smooth(0, 0.3f, BehindMasseter(p)); }, 0.09f).Rooted([] { return BonesInOne({"os zygomaticum", "os temporale"}); }, 0.2f);
  // A fan: it begins along an arch on the side of the skull, where it runs out on the bone, and draws together under the cheek's
  // arch. Vessels lie on it in its fascia, and leave no grooves.
  AddToArrangement("m. temporalis", [] {
    constexpr int Rows = 9;
    std::vector<std::vector<Vec>> rows;
    for (int i = 0; i < Rows; ++i) {
      const float t = float(i) / (Rows - 1), turn = glm::radians(Mix(16, 176, t));
      const float round = Mix(1, 0.64f, Smooth(0.7f, 1.05f, t));  // behind, it has no corner
      const Vec from(6.8f, 164.4f + 5.3f * round * std::sin(turn), -0.8f + Mix(6.7f, 5.8f, t) * round * std::cos(turn)), through(Mix(6.1f, 6.6f, t), Mix(163.6f, 163.4f, t), Mix(4.4f, 1.0f, t)), end(Mix(4.35f, 4.95f, Smooth(0.3f, 0.7f, t)), 160.6f, 3.4f);
      std::vector<Vec>& row = rows.emplace_back();
      for (const float along : {0.f, 0.25f, 0.5f, 0.75f, 1.f}) row.push_back(OnBone(Below(glm::mix(from, through, along), Mix(0.62f, 1.05f, along)), 0.2f));
      Vec before = glm::mix(through, end, 0.45f);  // the hindmost fibres glide over the arch's root, and turn down before the jaw's joint
      before.z = std::max(before.z, 3.2f);
      row.push_back(before);
      row.push_back(end);
      row.front() -= 0.3f * SkinNormal(row.front());
    }
    return Layer{rows, {.thickness = 1, .profile = [](float along, float) { return Mix(0.26f, 0.75f, Smooth(0.5f, 0.9f, along)); }}};
  });
  list.Add("m. temporalis", 680, [] { return BeforeVessels("m. temporalis"); }).Single().Detail(0.12f).LitAs(WholeSkull, 0.12f).Painted(FadingInto({"os parietale", "os frontale", "os temporale", "os sphenoidale"}, Veiled(0, 0.35f), [](const Grain& g) { return Smooth(2.2f, 0.3f, g.along * g.length + 0.7f * Uneven(g)); }, 0.7f));
  // Four-sided: from the pit between the plates down to the inner side of the jaw's angle.
  AddMuscle(list, "m. pterygoideus medialis", 290, [] { return Broad({{{1.45f, 159.4f, 2.6f}, {2.0f, 158.5f, 2.75f}, {2.55f, 157.7f, 2.85f}, {3.45f, 156.8f, 2.75f}, {4.15f, 155.4f, 2.6f}}, {{1.45f, 159.8f, 2.4f}, {1.92f, 158.7f, 2.25f}, {2.5f, 157.95f, 2.1f}, {3.45f, 157.0f, 1.95f}, {4.3f, 155.8f, 1.9f}}, {{1.45f, 160.0f, 2.15f}, {1.92f, 158.9f, 1.85f}, {2.4f, 158.3f, 1.55f}, {3.45f, 157.6f, 1.3f}, {4.4f, 156.5f, 1.3f}}}, 0.95f); }, 0.06f, 0.06f).Detail(0.08f);
  // A fan: one head from the wing's underside, one from the plate below it.
  AddMuscle(list, "m. pterygoideus lateralis", 340, [] {
    return Broad({{{3.3f, 161.4f, 2.75f}, {3.9f, 161.2f, 2.4f}, {4.75f, 160.95f, 1.85f}}, {{2.7f, 160.9f, 2.7f}, {3.7f, 160.75f, 2.4f}, {4.75f, 160.8f, 1.8f}}, {{2.4f, 160.3f, 2.7f}, {3.6f, 160.35f, 2.45f}, {4.75f, 160.65f, 1.75f}}, {{2.3f, 159.6f, 2.8f}, {3.5f, 159.9f, 2.5f}, {4.75f, 160.5f, 1.7f}}}, 0.95f);
  }, 0.05f, 0.12f).Detail(0.08f);
}

const std::vector<std::vector<Vec>>& SternocleidomastoidRows() {
  static const std::vector<std::vector<Vec>> rows{{{0.9f, 141.0f, 4.2f}, {1.35f, 142.5f, 4.35f}, {2.9f, 146.6f, 3.9f}, {3.7f, 149.5f, 3.3f}, {4.4f, 152.4f, 2.4f}, {5.5f, 157.2f, 0.2f}, {5.8f, 159.9f, -1.6f}},
                                                  {{1.15f, 141.1f, 4.2f}, {1.62f, 142.65f, 4.6f}, {3.4f, 146.8f, 3.5f}, {4.3f, 149.7f, 2.7f}, {4.9f, 152.6f, 1.4f}, {5.9f, 157.8f, -1.2f}, {6.1f, 161.6f, -2.6f}},
                                                  {{1.4f, 141.15f, 4.2f}, {1.88f, 142.85f, 4.8f}, {4.0f, 147.0f, 3.1f}, {4.8f, 150.0f, 1.9f}, {5.2f, 153.0f, 0.3f}, {5.9f, 158.6f, -3.0f}, {4.7f, 162.6f, -6.0f}},
                                                  {{1.65f, 141.2f, 4.2f}, {2.1f, 143.05f, 4.85f}, {4.6f, 147.2f, 2.7f}, {5.2f, 150.3f, 1.0f}, {5.3f, 153.4f, -0.7f}, {5.6f, 159.2f, -4.6f}, {3.3f, 163.2f, -8.0f}}};
  return rows;
}

// Its thin, broad tendon ends from the mastoid along the outer half of the nuchal line, over the muscles that end below it.
constexpr Vec TendonsEnd[] = {{6.1f, 161.0f, -1.5f}, {6.2f, 162.6f, -2.9f}, {5.5f, 163.2f, -5.2f}, {3.2f, 163.4f, -8.0f}};
Field OnMastoidAndLine() {
  const Field& muscle = BeforeVessels("m. sternocleidomastoideus");
  std::vector<std::vector<Vec>> rows;
  for (size_t r = 0; r < std::size(TendonsEnd); ++r) {
    const Vec from = Onto(muscle, CurveAt(SternocleidomastoidRows()[r], 0.88f), -0.2f);
    rows.push_back({from, glm::mix(from, TendonsEnd[r], 0.5f), TendonsEnd[r]});
  }
  return FlatEnd(JoinAll({WholeSkull(), BeforeVessels("m. splenius capitis")}, 0.2f), rows, {.thickness = 0.26f, .thinning = 1.2f});
}

// Above, its fibres run up to that line, and are lost on the bone.
Painter SternocleidomastoidPainter() {
  const auto fibres = [] {
    std::vector<std::vector<Vec>> rows = SternocleidomastoidRows();
    for (size_t r = 0; r < rows.size(); ++r) rows[r].back() = TendonsEnd[r];
    return Sheet(rows, {.thickness = 0.8f});
  };
  return [flesh = MusclePainter(0.1f, 0), head = WithFibres(fibres, FadingInto({"os temporale", "os occipitale"}, MusclePainter(0, 0), [](const Grain& g) { return Smooth(1.3f, 0.1f, (1 - g.along) * g.length + 0.5f * Uneven(g)); }, 0.8f))](Vec p, Vec n, const FieldNode& body) {
    const float share = Smooth(154, 157, p.y);
    if (share <= 0) return flesh(p, n, body);
    const Paint a = flesh(p, n, body), b = head({std::abs(p.x), p.y, p.z}, p.x < 0 ? Mirror(n) : n, body);
    return Paint{glm::mix(a.colour, b.colour, share), Mix(a.height, b.height, share)};
  };
}

void AddNeck(ShapeList& list) {
  using Bones = std::vector<const char*>;
  // Its tendons spread over these bones and run out there.
  const auto grows = [](Shape& muscle, const Bones& into) -> Shape& { return muscle.Rooted([into] { return BonesInOne(into); }, 0.2f); };
  AddToArrangement("m. sternocleidomastoideus", [] {
    return Broad(SternocleidomastoidRows(), 0.8f, 0.83f)
        .Join(Belly({{{5.6f, 143.9f, 2.75f}, 1.2f, 0.15f}, {{5.4f, 145.6f, 2.4f}, 1.05f, 0.2f}, {{5.3f, 148.2f, 1.9f}, 0.9f, 0.28f}, {Below({5.4f, 150.6f, 1.2f}, 0.95f), 0.7f, 0.22f}, {Below({5.1f, 153.0f, 0.6f}, 0.85f), 0.4f, 0.1f}}, Lie::Deep), 0.3f);
  });
  list.Add("m. sternocleidomastoideus", 585, [] { return Arranged("m. sternocleidomastoideus").Join(OnMastoidAndLine(), 0.3f); }).Single().Painted(SternocleidomastoidPainter())
      .Trimmed([] { return OnNuchalLine("m. sternocleidomastoideus", 0.6f).Carve(Ball(SternoclavicularJoint + Vec(-0.1f, 0.7f, 0), 0.7f), 0.1f); }, 0.1f).Rooted([] { return BonesInOne({"os temporale", "os occipitale", "sternum", "clavicula"}); }, 0.2f);
  const auto deep = [&](const char* id, size_t triangles, const Bones& into, std::vector<Knot> knots, float first = 0.05f, float last = 0.06f) {
    grows(AddMuscle(list, id, triangles, [knots] { return Belly(knots, Lie::Deep); }, first, last), into);
  };
  const auto twoBellied = [&](const char* id, size_t triangles, const Bones& into, std::vector<Knot> knots, float from, float to) {
    grows(AddMuscle(list, id, triangles, [knots] { return Belly(knots, Lie::Deep); }).Painted(TwoBelliedPainter(from, to)), into);
  };
  twoBellied("m. digastricus", 385, {"os temporale", "mandibula"}, {{{4.6f, 160.2f, -1.9f}, 0.3f}, {{4.35f, 158.1f, -0.4f}, 0.5f}, {{3.95f, 155.8f, 1.35f}, 0.42f}, {{3.3f, 153.9f, 2.6f}, 0.16f}, {{2.5f, 152.9f, 3.7f}, 0.14f}, {{2.1f, 152.7f, 4.6f}, 0.18f}, {{1.5f, 152.6f, 5.9f}, 0.6f, 0.32f}, {{1.0f, 152.6f, 6.9f}, 0.55f, 0.28f}, {{0.85f, 152.85f, 7.5f}, 0.5f, 0.25f}}, 0.48f, 0.66f);
  deep("m. stylohyoideus", 157, {"os temporale", "os hyoideum"}, {{{4.1f, 159.6f, 0.0f}, 0.15f}, {{3.75f, 157.6f, 0.35f}, 0.22f}, {{3.4f, 155.9f, 1.1f}, 0.26f}, {{2.8f, 154.5f, 2.3f}, 0.25f}, {{1.6f, 153.0f, 4.1f}, 0.15f}}, 0.1f, 0.1f);
  grows(AddMuscle(list, "m. mylohyoideus", 227, [] { return Broad({{{0.03f, 153.2f, 7.2f}, {0.03f, 153.0f, 6.0f}, {0.05f, 152.9f, 4.9f}}, {{2.3f, 154.0f, 6.2f}, {1.3f, 153.4f, 5.4f}, {0.6f, 153.0f, 4.7f}}, {{3.3f, 155.0f, 4.0f}, {2.0f, 153.9f, 4.0f}, {1.1f, 153.0f, 4.3f}}}, 0.28f); }, 0.03f, 0.05f), {"mandibula", "os hyoideum"});
  deep("m. geniohyoideus", 140, {"mandibula", "os hyoideum"}, {{{0.4f, 153.8f, 7.3f}, 0.25f}, {{0.5f, 153.6f, 6.0f}, 0.4f}, {{0.5f, 153.0f, 4.8f}, 0.35f, 0.2f}});
  // The two that begin behind the breastbone and its joint arch over the thyroid gland.
  grows(AddMuscle(list, "m. sternohyoideus", 227, [] { return Broad({{{0.9f, 141.1f, 2.6f}, {0.85f, 142.1f, 2.25f}, {0.75f, 143.2f, 2.45f}, {0.65f, 145.0f, 3.75f}, {0.6f, 147.0f, 3.9f}, {0.45f, 149.2f, 4.5f}, {0.3f, 151.0f, 4.8f}, {0.2f, 152.1f, 4.8f}}, {{1.5f, 141.1f, 2.6f}, {1.5f, 142.1f, 1.98f}, {1.4f, 143.3f, 2.1f}, {1.35f, 145.0f, 3.45f}, {1.3f, 147.0f, 3.8f}, {1.1f, 149.2f, 4.2f}, {0.85f, 151.0f, 4.6f}, {0.6f, 152.1f, 4.7f}}, {{2.3f, 141.9f, 2.3f}, {2.2f, 142.6f, 1.8f}, {2.05f, 143.4f, 1.95f}, {2.0f, 145.0f, 3.15f}, {2.0f, 147.0f, 3.6f}, {1.75f, 149.2f, 3.9f}, {1.35f, 151.0f, 4.4f}, {1.0f, 152.2f, 4.6f}}}, 0.32f); }, 0.04f, 0.05f), {"sternum", "clavicula", "os hyoideum"});
  twoBellied("m. omohyoideus", 345, {"scapula", "os hyoideum"}, {{{11.2f, 142.9f, -6.6f}, 0.4f, 0.2f}, {{9.1f, 145.0f, -2.0f}, 0.5f, 0.28f}, {{7.7f, 145.65f, -0.45f}, 0.4f, 0.18f}, {{6.4f, 145.95f, 0.25f}, 0.36f, 0.17f}, {{5.3f, 146.7f, 1.0f}, 0.17f, 0.11f}, {{4.6f, 147.65f, 1.95f}, 0.17f, 0.11f}, {{3.7f, 148.3f, 2.6f}, 0.17f, 0.11f}, {{2.9f, 149.1f, 2.8f}, 0.4f, 0.2f}, {{2.1f, 150.6f, 3.6f}, 0.45f, 0.2f}, {{1.3f, 152.3f, 4.5f}, 0.35f, 0.12f}}, 0.46f, 0.64f);
  // These two meet on the side of the thyroid cartilage, along a line that falls to the front.
  grows(AddMuscle(list, "m. sternothyroideus", 210, [] { return Broad({{{0.4f, 139.8f, 3.0f}, {0.45f, 141.4f, 2.0f}, {0.5f, 143.2f, 2.1f}, {0.65f, 145.0f, 3.3f}, {1.05f, 147.0f, 3.45f}, {1.15f, 148.1f, 3.4f}, {1.2f, 148.9f, 3.25f}}, {{1.0f, 139.8f, 3.0f}, {1.1f, 141.4f, 1.95f}, {1.1f, 143.2f, 1.8f}, {1.25f, 145.0f, 3.3f}, {1.55f, 147.0f, 3.3f}, {1.55f, 148.3f, 3.15f}, {1.5f, 149.3f, 2.75f}}, {{1.6f, 139.8f, 3.0f}, {1.7f, 141.4f, 2.0f}, {1.7f, 143.2f, 1.6f}, {1.9f, 145.0f, 3.15f}, {2.0f, 147.0f, 3.0f}, {2.0f, 148.5f, 2.8f}, {1.85f, 149.8f, 2.1f}}}, 0.26f); }, 0.03f, 0.04f), {"sternum"});
  grows(AddMuscle(list, "m. thyrohyoideus", 140, [] { return Broad({{{1.15f, 149.1f, 3.35f}, {1.05f, 150.7f, 3.85f}, {1.0f, 152.2f, 4.4f}}, {{1.55f, 149.5f, 2.75f}, {1.6f, 151.0f, 3.15f}, {1.45f, 152.5f, 3.8f}}, {{1.9f, 150.0f, 2.1f}, {2.0f, 151.3f, 2.45f}, {1.75f, 152.7f, 3.1f}}}, 0.26f); }, 0.05f, 0.06f), {"os hyoideum"});
  deep("m. scalenus anterior", 192, {"vertebra cervicalis iii", "vertebra cervicalis iv", "vertebra cervicalis v", "vertebra cervicalis vi", "costa i"}, {{{2.5f, 153.0f, -0.4f}, 0.3f}, {{3.25f, 149.4f, -0.5f}, 0.62f, 0.34f}, {{3.8f, 146.8f, -0.25f}, 0.7f, 0.4f}, {{5.3f, 143.3f, 1.15f}, 0.35f}}, 0.06f, 0.14f);
  deep("m. scalenus medius", 227, {"axis", "vertebra cervicalis iii", "vertebra cervicalis iv", "vertebra cervicalis v", "vertebra cervicalis vi", "vertebra cervicalis vii", "costa i"}, {{{2.6f, 156.0f, -1.0f}, 0.3f}, {{3.35f, 152.8f, -1.2f}, 0.55f, 0.45f}, {{4.15f, 149.5f, -1.5f}, 1.0f, 0.55f}, {{6.6f, 144.3f, -1.3f}, 0.6f, 0.3f}}, 0.06f, 0.1f);
  deep("m. scalenus posterior", 192, {"vertebra cervicalis iv", "vertebra cervicalis v", "vertebra cervicalis vi", "costa ii"}, {{{2.75f, 150.2f, -1.9f}, 0.32f}, {{5.3f, 146.6f, -3.3f}, 0.5f, 0.34f}, {{9.0f, 142.4f, -4.9f}, 0.5f, 0.18f}}, 0.06f, 0.1f);
  AddMuscle(list, "m. longus colli", 245, [] {
    // On the vertebrae from the atlas to the third of the chest, beside the ligament on their bodies.
    constexpr int First = 1, Last = 10;
    std::vector<Knot> knots;
    for (int v = First; v <= Last; ++v) {
      const VertebraSpot& spot = Vertebra(v);
      const float width = Mix(0.25f, 0.5f, Smooth(0, 3, float(std::min(v - First, Last - v)))), depth = std::min(width, 0.28f);
      const Vec before = spot.At(v == First ? Vec(0.55f, -0.2f, 2) : Vec(1.16f, 0, spot.depth));  // the atlas has only its arch there
      knots.push_back({Onto(FieldOf(spot.id), before, depth), width, depth});
    }
    return Belly(knots, Lie::Deep);
  }, 0.05f, 0.06f);
  deep("m. longus capitis", 192, {"os occipitale", "vertebra cervicalis iii", "vertebra cervicalis iv", "vertebra cervicalis v", "vertebra cervicalis vi"}, {{{2.1f, 150.0f, -0.1f}, 0.25f}, {{1.6f, 155.4f, 0.5f}, 0.55f, 0.35f}, {{0.9f, 160.2f, 0.9f}, 0.45f, 0.25f}});
}

const Shapes shapes([](ShapeList& list) {
  AddJaw(list);
  AddNeck(list);
});

}  // namespace
}  // namespace sample
