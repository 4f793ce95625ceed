// Muscles of the chest, back and pelvic floor.
#include <array>

#include "body/joints/Band.h"
#include "body/landmarks.h"
#include "body/muscles/Arrangement.h"
#include "body/muscles/FlatEnd.h"
#include "body/muscles/Holds.h"
#include "body/muscles/Mimic.h"
#include "body/muscles/Muscle.h"
#include "body/muscles/Softened.h"
#include "body/organs/Spaces.h"
#include "body/surface/Skin.h"

namespace sample {
namespace {

using namespace mark;

// The place straight in front of the ribs' outer side, or behind it, where a flat muscle lies on them.
Vec OnRibs(Vec at) {
  constexpr float Lift = 0.65f;  // from the middle of the rib to that of the muscle
  Vec nearest(1e3f);
  for (int rib = 1; rib <= 10; ++rib)
    for (float t = 0.1f; t < 1; t += 0.02f)
      if (const Vec on = CurveAt(RibPath(rib), t); glm::distance(on, at) < glm::distance(nearest, at)) nearest = on;
  const Vec out = glm::normalize(Vec(nearest.x, 0, nearest.z + 1.5f));
  return at + out * (Lift - glm::dot(at - nearest, out));
}

// The diaphragm's fibres, which run down from its top to all sides.
struct Rays : FieldNode {
  float At(Vec) const override { return 0; }
  Box Bounds() const override { return {}; }
  Grain GrainAt(Vec p) const override {
    constexpr float Length = 16, Around = 9;
    const Vec2 out(p.x, p.z + 1);
    return {std::clamp((127 - p.y) / Length, 0.f, 1.f), std::atan2(out.x, out.y) * Around, Length, std::max(glm::length(out), 2.f) / Around};
  }
};

// The furrow between the parts of pectoralis major that come from the collarbone and from the sternum, and the swelling of both: in its light alone.
constexpr float MostPectoral = 0.3f;
float PectoralSeam(float x) { return 141.2f - 0.62f * x + 0.0165f * x * x; }
float PectoralRelief(Vec p) {
  const float x = std::abs(p.x), below = PectoralSeam(x) - p.y;
  const float flesh = Smooth(1.5f, 5, x) * Smooth(17.5f, 13, x) * Smooth(0, 2, p.z);
  const float sternal = Smooth(0.4f, 3.5f, below) * Smooth(14, 8, below), clavicular = Smooth(-0.4f, -2, below) * Smooth(-6, -3, below);
  return flesh * (0.22f * std::max(sternal, 0.6f * clavicular) - 0.3f * Smooth(0.8f, 0, std::abs(below)));
}
Field PectoralForm() { return Outline().Ridged(PectoralRelief, MostPectoral); }

// The fibres of pectoralis major, which come together in a flat tendon.
std::vector<std::vector<Vec>> PectoralRows() {
  constexpr float UnderDeltoid = 0.9f;  // its upper border slips below that
  const auto row = [](Vec2 a, Vec2 b, Vec2 c, Vec d, Vec end) {
    const float depth = b.y < 128 ? 0.65f : 1.2f;  // below, it lies over the muscles of the belly
    return std::vector<Vec>{FromFront(a, 0.7f), FromFront(b, depth), FromFront(c, depth + UnderDeltoid * Smooth(137.5f, 138.8f, c.y)), d, end};
  };
  return {row({9.8f, 143.0f}, {12.4f, 141.5f}, {15.4f, 139.2f}, {18.0f, 137.1f, 0.6f}, {20.0f, 136.7f, -0.9f}),
          row({3.0f, 142.0f}, {7.6f, 139.4f}, {13.4f, 136.8f}, {17.6f, 135.6f, 0.95f}, {20.0f, 135.6f, -0.9f}),
          row({0.8f, 138.4f}, {6.4f, 135.8f}, {12.8f, 134.6f}, {17.3f, 134.2f, 1.3f}, {20.0f, 134.4f, -0.9f}),
          row({0.8f, 132.4f}, {6.4f, 130.6f}, {12.4f, 131.2f}, {17.0f, 132.6f, 1.5f}, {20.0f, 133.0f, -0.9f}),
          row({1.1f, 126.4f}, {6.1f, 125.3f}, {11.9f, 127.6f}, {16.7f, 130.9f, 1.5f}, {20.1f, 131.0f, -0.9f})};
}

// Where it runs out on the outer oblique muscle; towards the arm it leaves that.
Field BelowPectoralis() { return FieldOf("m. obliquus externus abdominis").Keep(HalfSpace({9, 0, 8.7f}, {0.75f, 0, 0.66f})); }

// Between the two parts lies a line of fat, and below its lowest fibres run out into the sheath of the belly's straight muscle.
Painter PectoralPainter() {
  return [flesh = MusclePainter(0, 0.05f), sheath = PainterFor("aponeurosis")](Vec p, Vec n, const FieldNode& body) {
    constexpr float Fringe = 0.45f;
    Paint paint = flesh(p, n, body);
    const Grain g = body.GrainAt(p);
    const float x = std::abs(p.x), toBorder = (g.breadth - g.across) * g.spread + 0.3f * Clouds(Vec(p.x / 0.4f, p.y / 1.5f, 0), 2, 22);
    paint.colour = glm::mix(paint.colour, sheath(p, n, body).colour, Smooth(Fringe, 0, toBorder) * Smooth(7.4f, 6.6f, x));
    const float off = std::abs(PectoralSeam(x) + 0.12f * Clouds(p / 0.9f, 2, 21) - p.y), here = Smooth(1.2f, 3, x) * Smooth(16.5f, 13, x);
    paint.colour = glm::mix(paint.colour, Colour("451410"), 0.75f * here * Smooth(0.32f, 0.06f, off));
    return paint;
  };
}

// Each slip of serratus anterior is a finger of its own as far as its ribs reach; between two of them is a furrow: 1 in its middle.
constexpr float Slips = 8;
float BetweenSlips(float along, float across) { return Smooth(0.7f, 0.4f, along) * std::pow(std::abs(std::sin(3.14159f * Slips * across)), 4.f); }

Painter SerratusPainter() {
  return [flesh = MusclePainter(0, 0.03f)](Vec p, Vec n, const FieldNode& body) {
    Paint paint = flesh(p, n, body);
    const Grain g = body.GrainAt(p);
    if (g.breadth <= 0) return paint;
    const float furrow = BetweenSlips(g.along, g.across / g.breadth);
    paint.colour = glm::mix(paint.colour, Colour("3E100C"), 0.7f * furrow);
    paint.height -= 0.2f * furrow;
    return paint;
  };
}

// Where the diaphragm holds on, from the sternum to the spine: on the inner side of the costal margin and of the last ribs, to whose
// ends it comes down, then in an arch over quadratus lumborum and one over psoas, which meet on the side process of the first
// lumbar vertebra.
const std::vector<Vec>& DiaphragmRim() {
  static const std::vector<Vec> rim = [] {
    constexpr float Inside = -0.65f, BehindMuscle = -1.05f;  // the innermost one of the belly
    const auto onCartilage = [](int rib, float along) { return BesideRib(CostalCartilagePath(rib), along, 0, 0, BehindMuscle); };
    const auto onRib = [](int rib, float along) { return BesideRib(RibPath(rib), along, 0, 0, Inside); };
    const std::vector<Vec> places{{0, 125.0f, 7.2f}, {1.6f, 125.3f, 7.4f}, {3.3f, 124.8f, 7.9f}, {5.2f, 122.8f, 8.3f}, {7.0f, 121.0f, 8.1f},
                                  onCartilage(8, 0.67f), onCartilage(9, 0.95f), onCartilage(9, 0.67f), onCartilage(10, 0.8f), onCartilage(10, 0.5f), onCartilage(10, 0.2f),
                                  BesideRib(RibPath(10), 0.96f, 0, 0, -0.5f), onRib(11, 1), onRib(11, 0.93f), onRib(11, 0.84f), {10.3f, 113.8f, -5.5f}, onRib(12, 0.97f), onRib(12, 0.84f), onRib(12, 0.68f),
                                  {6.7f, 117.0f, -7.2f}, {6.0f, 117.7f, -6.95f}, {5.2f, 117.85f, -6.75f}, {4.6f, 117.5f, -6.55f}, {4.15f, 117.0f, -6.3f}, {3.85f, 117.45f, -5.2f}, {3.4f, 117.65f, -4.0f}, {2.85f, 117.5f, -2.75f}, {2.3f, 117.05f, -2.1f}, {1.75f, 116.1f, -2.0f}};
    std::vector<Vec> fine;
    constexpr int Rows = 96;
    for (int i = 0; i <= Rows; ++i) fine.push_back(CurveAt(places, float(i) / Rows));
    return fine;
  }();
  return rim;
}

// How far a place is from a line across the fibres, the way they run: below 0 before it.
float Past(const std::vector<Vec>& line, const std::vector<Vec>& ways, Vec p) {
  float least = 1e6f, past = 0;
  for (size_t i = 0; i + 1 < line.size(); ++i) {
    const Vec along = line[i + 1] - line[i];
    const float share = std::clamp(glm::dot(p - line[i], along) / glm::dot(along, along), 0.f, 1.f);
    const Vec off = p - line[i] - along * share;
    if (const float far = glm::dot(off, off); far < least) least = far, past = glm::dot(off, glm::mix(ways[i], ways[i + 1], share));
  }
  return past;
}

// How far outside of the dome it lies: at the sides a little within, which leaves room for the nerves along the ribs, but for the places
// where it holds on these.
float AgainstRibs(Vec p) {
  struct Hold {
    Vec at;
    float high, wide;
  };
  static constexpr std::array<Hold, 4> Holds{{{{11.6f, 120.6f, 5.7f}, 0.62f, 2.3f}, {{12.2f, 117.4f, 4.6f}, 0.3f, 1.2f}, {{12.6f, 114.8f, 3.1f}, 0.34f, 1.2f}, {{12.5f, 112.7f, 1.2f}, 0.62f, 1.2f}}};
  constexpr float Within = 0.22f;
  float out = 0;
  for (const Hold& hold : Holds) {
    const float far = glm::distance(Vec(std::abs(p.x), p.y, p.z), hold.at) / hold.wide;
    out += hold.high * std::exp(-far * far);
  }
  return out - Within * Smooth(119, 116, p.y) * Smooth(6, 9, std::abs(p.x));
}

void AddChest(ShapeList& list) {
  AddMuscle(list, "m. pectoralis major", 930, [] {
    return Layer{PectoralRows(), {.thickness = 1.5f, .profile = [](float along, float across) {
                                    // Its lower border is thin on the belly; free of the ribs it is a round fold, the front of the armpit.
                                    const float fold = Smooth(0.3f, 0.62f, along), lower = Mix(0.2f, 0.85f, fold);
                                    return std::max(Mix(0.28f, 0.16f, Smooth(0.05f, 0.2f, along)), Mix(0.35f, 1, Smooth(0, 0.25f, along)) * Mix(1, 0.3f, Smooth(Mix(0.45f, 0.68f, across), Mix(0.8f, 1, across), along)) * Mix(1, 0.6f, std::pow(std::max(1 - 2 * across, 0.f), 4.f)) * Mix(1, lower, Smooth(0.8f, 1, across)));
                                  }}};
  }).Painted(WithFibres([] { return Sheet(PectoralRows(), {.thickness = 1.5f}); }, PectoralPainter())).Sharp(13).Rooted(BelowPectoralis, 0.4f).LitAs(PectoralForm, 1.6f);
  AddMuscle(list, "m. pectoralis minor", 350, [] {
    const auto row = [](Vec a, Vec b, int rib) { return std::vector<Vec>{a, OnBone(b, 0.8f), OnBone(CurveAt(RibPath(rib), 0.94f) + Vec(0.1f, 0, 0.4f), 0.5f)}; };
    return Broad({row({13.5f, 142.7f, -0.2f}, {10.8f, 137.6f, 4.2f}, 3), row({13.6f, 142.6f, -0.3f}, {11.5f, 136.4f, 5.2f}, 4), row({13.7f, 142.5f, -0.4f}, {12.2f, 134.6f, 5.2f}, 5)}, 0.7f).Covered(1.1f);
  }, 0.14f, 0.05f);
  AddMuscle(list, "m. subclavius", 175, [] { return Belly({{{4.8f, 142.1f, 3.1f}, 0.2f}, {{5.7f, 142.2f, 3.1f}, 0.26f}, {{6.8f, 142.3f, 2.8f}, 0.36f}, {{8.2f, 142.75f, 2.2f}, 0.38f}, {{9.4f, 143.1f, 1.5f}, 0.3f}, {{10.5f, 143.6f, 0.9f}, 0.2f}}, Lie::Deep, 0); }, 0.15f, 0.05f);
  AddMuscle(list, "m. serratus anterior", 900, [] {
    const std::vector<std::vector<Vec>> net{{{8.8f, 143.2f, -3.8f}, {10.9f, 140.2f, -2.4f}, {13.2f, 135.0f, -2.0f}, {14.4f, 130.6f, -2.4f}, {14.9f, 125.6f, -3.2f}, {14.6f, 118.9f, -5.1f}},
                                            {{8.8f, 143.1f, -6.6f}, {10.0f, 141.0f, -7.2f}, {11.4f, 137.6f, -8.0f}, {12.2f, 133.6f, -8.8f}, {12.8f, 129.8f, -9.0f}, {12.7f, 124.8f, -9.5f}},
                                            {{8.0f, 143.1f, -8.6f}, {7.6f, 141.6f, -9.4f}, {7.3f, 138.0f, -10.4f}, {7.4f, 133.0f, -11.4f}, {8.3f, 130.0f, -11.8f}, {8.6f, 128.8f, -11.8f}}};
    // A tooth on each rib.
    const std::vector<Vec> teeth{{7.2f, 143.8f, -0.9f}, {9.8f, 139.8f, 1.2f}, {11.4f, 136.1f, 1.9f}, {12.4f, 132.6f, 2.9f}, {12.8f, 128.7f, 4.5f}, {14.2f, 126.0f, 2.8f}, {14.5f, 122.5f, 2.4f}, {14.7f, 119.2f, 1.7f}, {14.5f, 116.6f, 0.6f}};
    std::vector<std::vector<Vec>> rows;
    for (size_t i = 0; i + 1 < 2 * teeth.size(); ++i) {
      const float across = float(i) / float(2 * teeth.size() - 2);
      // Between ribs and shoulder blade there is little room.
      const Vec beside = OnRibs(CurveAt(net[0], across)), under = OnRibs(CurveAt(net[1], across));
      Vec front = glm::mix(teeth[i / 2], teeth[(i + 1) / 2], 0.5f);
      const bool isBelowChest = i > 6 && i < 12;  // there pectoralis major rises from it to the arm
      front += (isBelowChest ? 1.4f : i > 2 ? 1.2f : 0.9f) * glm::normalize(front - beside);  // under those of the outer oblique muscle
      if (i % 2 == 1) front += (isBelowChest ? 0.5f : i > 2 ? 1.1f : 2.6f) * glm::normalize(beside - front);  // below the collarbone the plexus passes
      rows.push_back({OnBone(front, 0.6f), OnRibs(glm::mix(front, beside, 0.5f)), beside, under, CurveAt(net[2], across)});
    }
    return Broad(rows, 0.6f).Covered(0.45f);
  }).Painted(SerratusPainter()).Detail(0.16f).Sharp(14);

  // With a point on each cartilage from the second to the sixth, like half a star.
  AddMuscle(list, "m. transversus thoracis", 315, [] {
    constexpr std::array<std::array<Vec, 2>, 5> Points{{{{{0.8f, 131.4f, 6.1f}, {4.0f, 136.8f, 4.9f}}}, {{{0.8f, 130.2f, 6.3f}, {5.6f, 133.5f, 6.4f}}}, {{{0.7f, 128.8f, 6.5f}, {6.4f, 130.5f, 7.3f}}}, {{{0.7f, 127.3f, 6.7f}, {7.2f, 127.3f, 7.95f}}}, {{{0.6f, 125.6f, 6.8f}, {7.6f, 124.1f, 8.2f}}}}};
    std::vector<std::vector<Vec>> rows;
    for (size_t i = 0; i + 1 < 2 * Points.size(); ++i) {
      const auto [from, to] = Points[i / 2];
      const auto [nextFrom, nextTo] = Points[(i + 1) / 2];
      const Vec first = glm::mix(from, nextFrom, 0.5f), last = glm::mix(first, glm::mix(to, nextTo, 0.5f), i % 2 == 1 ? 0.72f : 1.f);
      rows.push_back({first, glm::mix(first, last, 0.5f) + Vec(0, 0, i < 3 ? -0.3f : 0.1f), last});  // behind the artery there
    }
    return Broad(rows, 0.3f);
  }, 0.1f, 0.06f).Detail(0.14f);

  // A sheet of tendon on top, two pillars on the spine, and openings for the caval vein, the gullet and the aorta.
  list.Add("diaphragma", 2350, [] {
    constexpr float Thick = 0.42f, Overlap = 3.2f;
    // Outside of it the vessels and nerves of the ribs run.
    constexpr float BesideNerves = 0.28f;
    std::vector<Field> ofRibs{FieldOf("nn. intercostales").Symmetric()};
    for (const char* id : {"aa. intercostales posteriores", "aa. intercostales posteriores_CLONED", "vv. intercostales posteriores", "vv. intercostales posteriores_CLONED"}) ofRibs.push_back(FieldOf(id));
    const Field alongRibs = JoinAll(ofRibs), outside = alongRibs.Cached(0.2f);
    const auto inwards = [](Vec p) { return glm::normalize(Vec(-p.x, 0, -1 - p.z)); };
    // From its rim it rises against the wall until it lies on the dome.
    const Field room = Formula([](Vec p) { return UnderDiaphragm()(p) - AgainstRibs(p); }, UnderDiaphragm().Node()->Bounds().Grown(1)).Cached(0.25f);
    std::vector<std::vector<Vec>> around;
    std::vector<Vec> seam, ways;
    const int last = int(DiaphragmRim().size()) - 1;
    for (int i = -last; i <= last; ++i) {
      const Vec at = i < 0 ? Mirror(DiaphragmRim()[size_t(-i)]) : DiaphragmRim()[size_t(i)];
      Vec top = at + Vec(0, Mix(Overlap, 0.6f, Smooth(1, 7, at.z)), 0);
      for (int step = 0; step < 60 && room(top) > 0; ++step) top += inwards(at) * 0.1f;
      const float off = std::max(room(at), 0.f);
      std::vector<Vec>& fibre = around.emplace_back();
      for (const float share : {0.f, 0.2f, 0.45f, 0.72f, 1.f}) {
        const Vec p = glm::mix(at, top, share);
        fibre.push_back(share > 0 && room(p) < off * (1 - share) * (1 - share) ? Onto(room, p, off * (1 - share) * (1 - share)) : p);
      }
      fibre.push_back(Onto(room, top + 0.6f * glm::normalize(top - at)));
      seam.push_back(top);
    }
    // Even from fibre to fibre.
    for (int pass = 0; pass < 6; ++pass)
      for (size_t k = 0; k < around.front().size(); ++k) {
        Vec before = around.front()[k];
        for (size_t i = 1; i + 1 < around.size(); ++i) {
          const Vec here = around[i][k];
          Vec& there = around[i][k] = 0.5f * here + 0.25f * (before + around[i + 1][k]);
          before = here;
          for (int step = 0; k < 4 && step < 10 && outside(there) < BesideNerves; ++step) there += inwards(there) * 0.05f;
        }
      }
    for (std::vector<Vec>& fibre : around)
      for (size_t k = fibre.size() - 2; k < fibre.size(); ++k) fibre[k] = Onto(room, fibre[k]);
    // On the dome, at right angles to the seam.
    constexpr size_t Around = 5;
    for (size_t i = 0; i < seam.size(); ++i) ways.push_back(glm::normalize(glm::normalize(glm::cross(Slope(room, seam[i], 0.3f), seam[std::min(i + Around, seam.size() - 1)] - seam[std::max(i, Around) - Around])) + Vec(0, 0.7f, 0)));
    const Vec overAorta(0.2f, 119.3f, -1);
    for (std::vector<Vec>* line : {&seam, &ways}) line->insert(line->begin(), line == &seam ? overAorta : Vec(0, 1, 0)), line->push_back(line->front());
    const Field hem = Sheet(around, {.thickness = Thick, .profile = [](float along, float across) { return Mix(Mix(0.75f, 0.5f, Smooth(0.66f, 0.72f, std::abs(2 * across - 1))), 1, Smooth(0, 0.25f, along)) * Mix(1, 0.6f, Smooth(0.8f, 1, along)); }});
    // The front of the spine, drawn straight over the waists of the vertebrae.
    std::vector<Station> bodies;
    for (int i = 18; i <= 24; ++i) bodies.push_back({Vertebra(i).centre, 0.5f * Vertebra(i).width + 0.1f, 0.5f * Vertebra(i).depth + 0.22f});
    const Field spine = Sweep(bodies, {.square = 2.3f});
    const auto onSpine = [&](Vec p, float lift) {
      for (p.z = 1; spine(p) > 0.01f && p.z > -4;) p.z -= 0.6f * spine(p);
      return p + Vec(0, 0, lift);
    };
    // Two pillars fan out from their tendons on the spine into the diaphragm's back wall; the right one reaches further down. Their inner
    // borders meet in an arch over the aorta, right above its first branch.
    const auto pillar = [&](float side, const std::vector<std::array<Vec, 2>>& borders) {
      constexpr float BesideAorta = 118.9f, OnSpine = 116.9f;
      constexpr std::array<float, 4> Sunk{-0.42f, -0.1f, 0, 0.02f};  // their tendons grow into the ligament there
      constexpr int Rows = 7;
      std::vector<std::vector<Vec>> rows;
      for (int i = 0; i < Rows; ++i) {
        const float share = float(i) / float(Rows - 1);
        std::vector<Vec>& fibre = rows.emplace_back();
        for (const auto& [inner, outer] : borders) {
          const Vec p = glm::mix(inner, outer, share) * Vec(side, 1, 1) + Vec(0, 0, 0.12f * std::sin(3.14159f * share));
          fibre.push_back(p.y > BesideAorta ? Onto(room, p, -0.1f) : p.y < OnSpine ? onSpine(p, Sunk[std::min(fibre.size(), Sunk.size() - 1)]) : p);
        }
        fibre.push_back(Onto(room, fibre.back() + Vec(0, 2.2f, 0)));
      }
      return Sheet(rows, {.thickness = 0.46f, .profile = [](float along, float across) { return Mix(0.75f, 1, Smooth(0.1f, 0.5f, along)) * Mix(1, 0.7f, std::pow(std::abs(2 * across - 1), 3.f)) * Mix(1, 0.25f, Smooth(0.85f, 1, along)); }});
    };
    const Field pillars = pillar(-1, {{{{0.3f, 109.4f, 0}, {1.35f, 109.4f, 0}}}, {{{0.3f, 111.2f, 0}, {1.7f, 111.2f, 0}}}, {{{0.35f, 113.0f, 0}, {1.78f, 113.0f, 0}}}, {{{0.55f, 114.8f, 0}, {1.78f, 114.8f, 0}}}, {{{0.9f, 116.2f, 0}, {1.75f, 116.2f, 0}}}, {{{1.35f, 117.3f, -2.05f}, {2.1f, 117.5f, -2.6f}}}, {{{1.42f, 118.3f, -2.3f}, {2.5f, 119.0f, -3.15f}}}, {{{0.85f, 119.1f, -1.6f}, {2.5f, 119.9f, -3.15f}}}, {{{0.4f, 119.7f, -0.65f}, {2.5f, 120.7f, -3.15f}}}, {{{-0.4f, 120.3f, -0.65f}, {2.4f, 121.6f, -3.2f}}}})
                              .Join(pillar(1, {{{{0.45f, 110.6f, 0}, {1.45f, 110.6f, 0}}}, {{{0.62f, 112.2f, 0}, {1.8f, 112.2f, 0}}}, {{{0.78f, 113.7f, 0}, {1.78f, 113.7f, 0}}}, {{{0.92f, 115.1f, 0}, {1.8f, 115.1f, 0}}}, {{{1.1f, 116.3f, 0}, {1.8f, 116.3f, 0}}}, {{{1.4f, 117.4f, -1.3f}, {2.1f, 117.6f, -2.55f}}}, {{{1.34f, 118.3f, -0.85f}, {2.4f, 119.0f, -2.9f}}}, {{{0.95f, 119.2f, -0.6f}, {2.4f, 120.2f, -2.9f}}}, {{{0.1f, 120.1f, -0.65f}, {2.3f, 121.4f, -3.0f}}}}), 0.2f);
    // Where the hemiazygos vein comes through beside the left one, it is closed in front of it.
    const Field beforeVein = Tube({{2.45f, 119.8f, -3.0f}, {2.7f, 118.5f, -2.75f}, {2.55f, 117.35f, -2.35f}}, 0.25f, 0.13f);
    const Field& caval = FieldOf("v. cava inferior");
    const Field byHeart = caval.Grown(0.08f).Keep(HalfSpace({0, 128.1f, 0}, {0, -1, 0}));  // there the atrium lies around it
    const Field openings = caval.Grown(-0.17f).Join(FieldOf("oesophagus").Grown(-0.08f)).Join(byHeart);  // it holds on to both
    const Field aorta = JoinAll({FieldOf("pars thoracica aortae"), FieldOf("pars abdominalis aortae")}).Grown(0.05f);
    const Field betweenPillars = Sweep({{{0.25f, 120.6f, 0}, 0.4f, 3}, {{0.25f, 120.0f, 0}, 0.9f, 3}, {{0.2f, 119.0f, 0}, 1.5f, 3}, {{0.15f, 118.0f, 0}, 1.8f, 3}, {{0.1f, 115, 0}, 2.0f, 3}}, {.ends = 0.1f});
    const Field above = Formula([=](Vec p) { return Past(seam, ways, p); }, {{-16, 108, -12}, {16, 131, 12}}).Cached(0.3f);
    const Field dome = Formula([=](Vec p) { return std::abs(room(p)) - Mix(0.25f, 0.31f, Smooth(118, 120.5f, p.y) * Smooth(5, 8, std::abs(p.x))) + Mix(0.35f, 1.5f, Smooth(1, 5, p.z)) * std::max(-above(p), 0.f); }, {{-14, 110, -12}, {14, 131, 10}});
    // These run down on the spine behind it.
    const Field behind = JoinAll({FieldOf("truncus sympathicus").Symmetric(), FieldOf("v. azygos"), FieldOf("v. hemiazygos")}).Grown(0.04f);
    const Field piercing = FieldOf("plexus coeliacus").Keep(HalfSpace({0, 0, -2.2f}, {0, 0, 1}));
    return dome.Join(hem, 0.3f).Carve(betweenPillars, 0.3f).Join(pillars, 0.5f).Join(beforeVein, 0.4f).Carve(behind, 0.15f).Carve(piercing.Grown(0.05f)).Carve(alongRibs.Grown(0.05f), 0.2f).Carve(FieldOf("ren").Join(FieldOf("ren_CLONED")).Grown(-0.14f), 0.2f).Carve(aorta, 0.1f).Carve(openings, 0.25f);
  }).Detail(0.2f).Finer([] { return Capsule({0.1f, 118.4f, -1.5f}, {0.1f, 109.5f, -0.5f}, 2.4f).Join(Tube(DiaphragmRim(), 0.6f).Symmetric()); }, 0.6f).Painted([flesh = MusclePainter(0, 0), sinew = PainterFor("tendon")](Vec p, Vec n, const FieldNode&) {
    // A clover leaf, from which the fibres run down to all sides.
    const auto leaf = [&](Vec2 centre, Vec2 radii) { return glm::length((Vec2(std::abs(p.x), p.z) - centre) / radii); };
    const float tendon = Smooth(1.15f, 0.9f, std::min({leaf({5.8f, -1.8f}, {3.8f, 2.2f}), leaf({2.7f, -0.3f}, {2.2f, 1.9f}), leaf({0, 1.9f}, {3.6f, 2.2f})}) + 0.15f * Clouds(p / 1.2f, 2, 3)) * Smooth(123, 125.5f, p.y);
    // The pillars end in tendons, which take on the colour of the ligament on the vertebrae.
    const float streak = Noise({p.x / 0.14f, p.y / 2.5f, 0}, 23), down = p.y + (p.x > 0 ? -0.9f : 0.f) + 0.6f * streak;
    const float onSpine = Smooth(2.6f, 2.2f, std::abs(p.x)) * Smooth(113.4f, 110.9f, down);
    // Its arches beside the spine have a thin border, which lies in their shadow.
    float rim = 1e6f;
    for (const Vec at : DiaphragmRim()) rim = std::min(rim, glm::distance(Vec2(std::abs(p.x), p.y), Vec2(at)) + std::max(at.z + 2, 0.f));
    const float arch = Smooth(0.5f, 0.05f, rim) * Smooth(-1.0f, -2.2f, p.z) * Smooth(2.2f, 2.7f, std::abs(p.x)) * Smooth(8.2f, 7.0f, std::abs(p.x));
    const Rays rays;
    Vec colour = glm::mix(flesh(p, n, rays).colour, sinew(p, n, rays).colour, tendon);
    colour = glm::mix(colour, Colour("E0D0B0") * (1 + 0.05f * streak), onSpine);
    return Paint{glm::mix(colour, Colour("6E3A30"), 0.6f * arch), 0};
  });
}

void AddPelvicFloor(ShapeList& list) {
  // From the pubis, along the inner side of obturator internus, to the ischial spine; behind, it borders on coccygeus.
  static const std::vector<std::vector<Vec>> rows = {
      {{0.8f, 88.0f, 4.0f}, {1.42f, 87.35f, 1.5f}, {1.58f, 87.3f, -0.9f}, {1.55f, 86.95f, -4.4f}, {0.05f, 87.15f, -5.8f}},
      {{2.7f, 89.3f, 3.0f}, {2.5f, 88.1f, 0.9f}, {2.3f, 87.7f, -1.4f}, {2.0f, 87.8f, -4.4f}, {0.4f, 88.2f, -6.05f}},
      {{4.2f, 90.3f, 0.6f}, {3.7f, 89.2f, -1.1f}, {3.0f, 88.4f, -2.9f}, {1.9f, 88.8f, -4.9f}, {0.35f, 89.2f, -6.3f}},
      {{5.1f, 90.9f, -3.5f}, {4.5f, 90.6f, -4.2f}, {3.8f, 90.4f, -4.9f}, {2.3f, 90.3f, -5.8f}, {0.45f, 90.1f, -6.6f}}};
  // Its innermost part is a strong sling around the rectum; furrows part it from the middle one, and that from the outer one.
  const auto parts = [](Vec p) {
    constexpr float Thicker = 0.06f, Sunk = 0.04f, Narrow = 0.12f;
    static const Field sling = Tube(rows[0], 0.6f), outer = Tube(rows[2], 0.1f);
    const auto furrow = [](float off) { return std::exp(-off * off / (Narrow * Narrow)); };
    const float in = sling(p);
    return Thicker * Smooth(0.05f, -0.3f, in) - Sunk * std::max(furrow(in - 0.12f), furrow(std::max(outer(p), 0.f)));
  };
  AddMuscle(list, "m. levator ani", 385, [] { return Broad(rows, 0.4f); }, 0.04f, 0).Raised(parts, 0.1f).Sharp(22);
  // A fan from the spine to the edge of sacrum and coccyx.
  AddMuscle(list, "m. coccygeus", 160, [] {
    return Broad({{IschialSpine + Vec(0.05f, -0.05f, 0.15f), {3.8f, 90.4f, -5.0f}, {2.3f, 90.35f, -6.0f}, {0.55f, 90.45f, -6.75f}}, {IschialSpine + Vec(0.1f, 0.1f, 0.05f), {3.75f, 91.3f, -5.75f}, {2.4f, 91.65f, -6.7f}, {1.0f, 91.9f, -7.4f}},
                  {IschialSpine + Vec(0.1f, 0.25f, 0), {3.8f, 91.85f, -6.1f}, {2.6f, 92.55f, -7.1f}, {1.6f, 93.1f, -7.75f}}}, 0.35f).Join(Cord({IschialSpine + Vec(-0.05f, 0, 0.15f), {4.5f, 90.8f, -5.1f}, {3.8f, 91.0f, -5.6f}}, 0.4f, 0.12f), 0.2f);
  }, 0.1f, 0.1f);
}

std::vector<Knot> IliocostalisWay() {
  return {{{4.6f, 101.6f, -8.7f}, 0.9f, 0.4f}, {{5.4f, 105.5f, -8.6f}, 1.3f, 0.85f}, {{6.0f, 110.0f, -8.7f}, 1.5f, 0.95f}, {{6.3f, 114.0f, -9.3f}, 1.5f, 0.75f}, {{6.5f, 117.6f, -9.8f}, 1.45f, 0.5f}, {{6.8f, 120.8f, -10.4f}, 1.4f, 0.34f}, {{7.05f, 124.7f, -11.1f}, 1.2f, 0.22f}, {{6.75f, 128.8f, -11.6f}, 1.0f, 0.27f}, {{6.35f, 133.2f, -11.5f}, 0.85f, 0.35f}, {{6.2f, 137.2f, -10.7f}, 0.75f, 0.33f}, {{5.95f, 140.5f, -9.3f}, 0.65f, 0.3f}, {{5.7f, 143.4f, -7.9f}, 0.6f, 0.3f}, {{4.7f, 146.2f, -6.0f}, 0.5f, 0.3f}, {{3.8f, 148.8f, -4.0f}, 0.4f, 0.26f}, {{3.0f, 151.0f, -2.4f}, 0.25f, 0.18f}};
}

// To each rib that it passes it sends a slender tendon, which leaves its flesh at the outer border.
Painter IliocostalisPainter() {
  struct Slip {
    Vec2 from, to;
  };
  static const std::vector<Slip> slips = [] {
    std::vector<Slip> all;
    const std::vector<Knot> way = IliocostalisWay();
    for (int rib = 4; rib <= 12; ++rib) {
      // Where the rib comes out from under it.
      float nearest = 1e3f;
      Vec2 at(0);
      for (float t = 0.05f; t < 0.5f; t += 0.01f) {
        const Vec p = CurveAt(RibPath(rib), t);
        for (size_t i = 1; i < way.size(); ++i) {
          const float up = (p.y - way[i - 1].at.y) / (way[i].at.y - way[i - 1].at.y);
          if (up < 0 || up > 1) continue;
          const float border = Mix(way[i - 1].at.x + way[i - 1].width, way[i].at.x + way[i].width, up);
          if (const float off = std::abs(p.x - border); off < nearest) nearest = off, at = Vec2(border, p.y);
        }
      }
      if (nearest < 0.5f) all.push_back({at + Vec2(-1.0f, -3.4f), at + Vec2(0.1f, 0.2f)});
    }
    return all;
  }();
  return [flesh = MusclePainter(0.1f, 0.06f), tendon = PainterFor("tendon")](Vec p, Vec n, const FieldNode& body) {
    Paint paint = flesh(p, n, body);
    const Vec2 at(std::abs(p.x), p.y);
    float most = 0;
    for (const auto& [from, to] : slips) {
      const Vec2 run = to - from;
      const float along = glm::dot(at - from, run) / glm::dot(run, run), off = glm::distance(at, from + run * std::clamp(along, 0.f, 1.f));
      most = std::max(most, Smooth(-0.1f, 0.55f, along) * Smooth(0.12f + 0.14f * along, 0.03f, off));
    }
    paint.colour = glm::mix(paint.colour, tendon(p, n, body).colour, 0.8f * most);
    return paint;
  };
}

// Beside the neck trapezius sinks a little, so that the outline runs down to the shoulder in a hollow curve; not at its thin
// front border, which would be notched. The inner side of its lower tip leaves room to latissimus.
constexpr float MostSunk = 0.32f, ForLatissimus = 0.1f;
float TrapeziusRelief(Vec p) {
  constexpr Vec From(7.4f, 151.1f, -4.6f), Run(4.1f, -3.6f, 0);
  const Vec at = Vec(std::abs(p.x), p.y, p.z) - From, off = (at - Run * std::clamp(glm::dot(at, Run) / glm::dot(Run, Run), 0.f, 1.f)) / 1.8f;
  const float near = std::exp(-glm::dot(off, off));
  if (p.y > 160) return 0;
  if (p.y < 124) return -ForLatissimus * Smooth(124, 120, p.y) * Smooth(-0.55f, -0.8f, Outline()(p));
  return near < 0.02f ? 0.f : -MostSunk * near * Smooth(-4.0f, -5.2f, p.z) * Smooth(-1.0f, -0.6f, Outline()(p));  // its inner side stays
}

// Both halves of it meet over the tips of the spines, drawn tight from one to the next.
Field OverTips(const Field& bed) {
  constexpr float Top = 107.0f, Bottom = 97.5f, Step = 0.3f, Above = 0.1f;
  constexpr int Places = int((Top - Bottom) / Step), Tightened = 200;
  std::vector<Vec> line;
  for (int i = 0; i <= Places; ++i) {
    Vec at(0, Top - Step * float(i), -16);
    for (int k = 0; k < 60 && bed(at) > Above; ++k) at.z += 0.8f * (bed(at) - Above) + 0.005f;
    line.push_back(at);
  }
  for (int round = 0; round < Tightened; ++round)
    for (size_t i = 1; i + 1 < line.size(); ++i) line[i].z = std::min(line[i].z, 0.5f * (line[i - 1].z + line[i + 1].z));
  std::vector<Station> strip;
  for (size_t i = 0; i < line.size(); i += 3) strip.push_back({line[i], 0.5f, 0.14f});
  return Sweep(strip, {.side = {1, 0, 0}});
}

// Below the last spine a tongue of it bridges the open end of the sacral canal, and runs out on the coccyx.
Field OverCoccyx(const Field& bed) {
  constexpr float Top = 97.4f, Bottom = 90.4f, Step = 0.35f, Above = 0.04f, Sunk = 0.15f;
  constexpr int Places = int((Top - Bottom) / Step), Rows = 5, Tightened = 60;
  const auto breadth = [](float y) { return Mix(Mix(0.3f, 1.3f, Smooth(90.0f, 93.4f, y)), 2.0f, Smooth(93.2f, 95.6f, y)); };
  std::vector<std::vector<Vec>> rows(Rows);
  for (int r = 0; r < Rows; ++r)
    for (int i = 0; i <= Places; ++i) {
      const float y = Top - Step * float(i);
      Vec at(breadth(y) * float(r) / (Rows - 1), y, -13);
      for (int k = 0; k < 60 && at.z < -6 && bed(at) > Above; ++k) at.z += 0.8f * (bed(at) - Above) + 0.005f;
      rows[size_t(r)].push_back(at);
    }
  // Drawn tight, along and across.
  for (int round = 0; round < Tightened; ++round)
    for (size_t r = 0; r < Rows; ++r)
      for (size_t i = 1; i + 1 < rows[r].size(); ++i) {
        const float along = 0.5f * (rows[r][i - 1].z + rows[r][i + 1].z), across = r + 1 < Rows ? 0.5f * (rows[r > 0 ? r - 1 : 1][i].z + rows[r + 1][i].z) : along;
        rows[r][i].z = std::min({rows[r][i].z, along, across});
      }
  for (std::vector<Vec>& row : rows) row.back().z += Sunk;
  for (size_t r = 1; r < Rows; ++r) {
    rows.insert(rows.begin(), rows[2 * r - 1]);
    for (Vec& at : rows.front()) at.x = -at.x;
  }
  return Sheet(rows, {.thickness = 0.3f, .edge = 0.5f}).Keep(HalfSpace({-0.15f, 0, 0}, {-1, 0, 0}));  // both halves overlap
}

// The sheet of tendon in which latissimus begins goes on over the deep muscles of the back, down to the crest of the hip and the
// back of the sacrum, where it runs out on the bone.
const Field& LumbarFascia() {
  static const Field fascia = [] {
    std::vector<Field> beneath;
    for (const char* id : {"os sacrum", "os coxae", "vertebra lumbalis iv", "vertebra lumbalis v", "mm. multifidi", "m. longissimus", "m. iliocostalis", "ligamenta sacroiliaca posteriora"}) beneath.push_back(FieldOf(id));
    const Field bed = JoinAll(beneath, 0.4f).Cached(0.25f);
    const auto row = [](std::vector<Vec2> places) {
      std::vector<Vec> fibre;
      for (const Vec2 at : places) fibre.push_back(FormPoint({at, -16}, {at, -2}, fibre.empty() ? 1.4f : 0.85f));
      return fibre;
    };
    return FlatEnd(bed, {row({{0, 108.0f}, {0, 101.5f}, {0, 96.5f}, {0, 92.9f}}), row({{1.3f, 106.0f}, {1.2f, 101.0f}, {0.95f, 96.5f}, {0.7f, 93.1f}}), row({{2.7f, 105.0f}, {2.3f, 100.6f}, {1.9f, 97.0f}, {1.6f, 94.1f}}),
                         row({{4.1f, 104.6f}, {3.5f, 101.2f}, {2.9f, 97.9f}, {2.8f, 95.3f}}), row({{5.5f, 105.0f}, {4.8f, 102.2f}, {4.3f, 100.0f}, {4.0f, 98.1f}}), row({{7.1f, 105.8f}, {6.5f, 104.0f}, {6.0f, 102.0f}, {5.9f, 100.3f}}),
                         row({{8.6f, 106.6f}, {8.1f, 105.2f}, {7.7f, 103.8f}, {7.5f, 102.3f}}), row({{10.6f, 107.6f}, {10.2f, 106.4f}, {9.9f, 105.1f}, {9.7f, 103.7f}})},
                   {.thickness = 0.26f, .thinning = 1.2f}).Carve(bed.Grown(-0.12f)).Join(OverTips(bed), 0.2f).Keep(HalfSpace({-0.04f, 100, 0}, {-1, 0, 0})).Join(OverCoccyx(bed.Join(FieldOf("os coccygis"), 0.4f)), 0.15f);
  }();
  return fascia;
}

std::vector<std::vector<Vec>> LatissimusRows() {
// Its last stretch winds around the lower border of teres major to the front of the arm bone, within the fold before the armpit.
const auto row = [](Vec a, Vec b, Vec c, Vec d, Vec e, Vec f, Vec end) { return std::vector<Vec>{Below(a, a.y > 120 ? 1.0f : 0.62f), OnBone(Below(b, a.y > 120 ? 1.0f : 0.66f), 0.7f), OnBone(Below(c, c.y > 118 ? 0.8f : 0.6f), c.y > 125 ? 0.38f : 0.5f), Below(glm::mix(c, d, 0.5f), c.y > 118 ? 0.85f : 0.62f), Below(d, 0.85f), AtLeastBelow(e, 0.85f), AtLeastBelow(f, 0.85f), end}; };
// The upper border lies flat on what it crosses: the lower corner of the shoulder blade, then teres major.
return {{Below({0.2f, 131.0f, -13.4f}, 1.0f), {4.6f, 131.4f, -12.45f}, {8.8f, 132.2f, -12.7f}, {11.4f, 132.8f, -11.1f}, {13.8f, 132.8f, -8.2f}, {15.7f, 133.3f, -5.1f}, {17.5f, 134.0f, -2.1f}, {18.9f, 135.8f, -1.0f}},
                  row({0.32f, 124.0f, -13.2f}, {4.6f, 126.4f, -13.6f}, {8.7f, 128.4f, -12.8f}, {13.8f, 128.8f, -8.2f}, {15.6f, 131.3f, -5.0f}, {17.45f, 133.6f, -2.25f}, {18.9f, 135.3f, -0.9f}),
                  row({0.12f, 115.0f, -11.8f}, {5.0f, 117.4f, -12.0f}, {10.0f, 121.4f, -10.8f}, {13.9f, 126.6f, -7.6f}, {15.4f, 130.4f, -4.7f}, {17.4f, 133.2f, -2.35f}, {18.8f, 134.8f, -0.9f}),
                  row({0.32f, 106.0f, -10.8f}, {5.4f, 109.4f, -10.8f}, {10.6f, 115.6f, -9.4f}, {14.0f, 123.4f, -6.2f}, {15.2f, 129.5f, -4.3f}, {17.4f, 132.95f, -2.5f}, {18.8f, 134.4f, -0.9f}),
                  row({0.5f, 96.6f, -11.3f}, {6.4f, 104.8f, -10.0f}, {11.2f, 111.0f, -8.4f}, {14.2f, 120.6f, -5.0f}, {15.0f, 128.6f, -3.9f}, {17.4f, 132.7f, -2.65f}, {18.8f, 134.0f, -0.8f}),
                  row({3.2f, 99.2f, -10.6f}, {8.6f, 105.7f, -9.2f}, {12.0f, 111.3f, -7.4f}, {14.35f, 120.2f, -4.3f}, {14.9f, 128.2f, -3.7f}, {17.4f, 132.6f, -2.7f}, {18.8f, 133.85f, -0.8f}),
                  row({6.6f, 102.9f, -9.2f}, {10.8f, 106.9f, -8.1f}, {13.3f, 111.8f, -5.6f}, {14.55f, 119.8f, -3.1f}, {14.85f, 127.5f, -3.2f}, {17.4f, 132.5f, -2.75f}, {18.8f, 133.7f, -0.8f})};
}

// Painted, they run up to the armpit in one bend, though the muscle lies over the corner of the shoulder blade.
Field LatissimusFibres() {
  constexpr std::array<float, 6> Bend{0, -0.9f, -1.1f, -0.2f, 0.9f, 0.2f};
  std::vector<std::vector<Vec>> rows = LatissimusRows();
  for (size_t i = 0; i < Bend.size(); ++i) rows[1][i].y += Bend[i];
  return Sheet(rows, {.thickness = 0.8f});
}

// The room for trapezius at the occiput: its thin tendon draws together towards the middle of the nuchal line.
Field NarrowAbove() {
  const Vec onLine(1.8f, 163.3f, 0), aside = glm::normalize(Vec(2, 1, 0));
  return HalfSpace(onLine, aside).Join(HalfSpace({0, 158, 0}, {0, 1, 0}));
}

// Below the nape it ends on the ligament over the spines, each half on its own side.
Field BesideSpines() { return HalfSpace({0.06f, 0, 0}, {-1, 0, 0}).Join(HalfSpace({0, 150, 0}, {0, -1, 0})); }

void AddBack(ShapeList& list) {
  AddMuscle(list, "m. trapezius", 1000, [] {
    std::vector<std::vector<Vec>> rows{{{2.2f, 162.2f, -8.8f}, {4.6f, 155.2f, -5.6f}, {8.6f, 148.2f, -3.2f}, {13.6f, 145.4f, -1.4f}},
                  {{0.3f, 161.4f, -9.0f}, {3.8f, 153.2f, -7.0f}, {9.0f, 146.8f, -5.2f}, {15.2f, 145.1f, -3.2f}},
                  {{0.1f, 155.6f, -7.4f}, {4.4f, 150.6f, -7.8f}, {10.2f, 146.3f, -6.0f}, {16.4f, 145.0f, -4.2f}},
                  {{0.1f, 152.5f, -8.8f}, {5.4f, 148.6f, -8.4f}, {11.8f, 145.8f, -7.0f}, {17.4f, 144.8f, -5.2f}},
                  {{0.1f, 146.0f, -10.4f}, {6.4f, 145.4f, -10.6f}, {12.2f, 144.9f, -9.8f}, {16.2f, 144.8f, -7.6f}},
                  {{0.1f, 141.4f, -11.8f}, {5.8f, 142.2f, -12.2f}, {10.2f, 142.6f, -11.3f}, {13.6f, 143.0f, -9.1f}},
                  {{0.1f, 136.0f, -12.8f}, {4.8f, 138.8f, -13.4f}, {8.0f, 140.8f, -12.3f}, {10.8f, 141.6f, -10.6f}},
                  {{0.1f, 128.4f, -12.9f}, {3.9f, 133.8f, -13.8f}, {6.6f, 138.4f, -13.1f}, {9.5f, 141.0f, -11.0f}},
                  {{0.1f, 122.4f, -12.0f}, {4.4f, 132.9f, -13.8f}, {6.8f, 137.7f, -13.1f}, {8.9f, 140.7f, -11.0f}},
                  {{0.1f, 117.4f, -10.9f}, {4.8f, 132.2f, -13.7f}, {6.9f, 137.2f, -13.1f}, {8.4f, 140.5f, -11.0f}}};
    // Its uppermost fibres come from the whole line on the occiput, side by side.
    const std::vector<Grip> grips = GripsOf("m. trapezius");
    const Grip& nape = *std::ranges::max_element(grips, {}, [](const Grip& grip) { return grip.Middle().y; });
    std::vector<Vec> between;
    for (size_t i = 0; i < rows[0].size(); ++i) between.push_back(glm::mix(rows[0][i], rows[1][i], 0.5f));
    rows.insert(rows.begin() + 1, between);
    for (size_t r = 0; r < 3; ++r) rows[r][0] = CurveAt(nape.line, 1 - 0.5f * float(r)) - 0.08f * nape.out;
    for (auto& row : rows) row.insert(row.begin() + 1, glm::mix(row[0], row[1], 0.45f));  // down the hollow of the neck
    // Between the occiput and the first spine the two meet on the ligament of the nape.
    std::vector<std::vector<Vec>> nuchal(3);
    for (const Vec at : {Vec(-0.15f, 163.4f, -8.95f), {-0.15f, 162.4f, -8.8f}, {-0.15f, 161.4f, -8.5f}, {-0.15f, 160, -7.95f}, {-0.15f, 158.8f, -7.7f}, {-0.15f, 157.4f, -7.48f}, {-0.15f, 156, -7.2f}, {-0.15f, 154.6f, -6.8f}})
      for (size_t r = 0; r < nuchal.size(); ++r) nuchal[r].push_back(at + float(r) * Vec(0.45f, 0, 0.1f));
    return Broad(rows, 0.9f, 0.8f).Join(Flesh(Sheet(nuchal, {.thickness = 0.4f})), 0.2f);
  }).Detail(0.17f).Painted(FadingInto({"os occipitale"}, SheetTendonPainter([](Vec p) {
    // Along the nape short tendons, beside the lowest vertebrae of the neck a leaf of them, a small one at its lower tip, and one where it glides over the root of the shoulder blade's spine.
    const float x = std::abs(p.x), neck = 2.5f - x - 0.42f * std::abs(p.y - 143.5f), tip = 1.1f * Smooth(126, 118, p.y) - x;
    const float root = 0.7f - glm::length(Vec2(x - 8.7f, 0.8f * (p.y - 140.2f)));
    const float nape = p.y > 153 ? 0.3f - x : -1;
    return std::max({neck, tip, p.z < -9 ? root : -1, nape});
  }, 0.03f), [](const Grain& g) { return Smooth(1.5f, 0.1f, g.along * g.length + 0.5f * Uneven(g)); }, 0.8f)).Raised(TrapeziusRelief, MostSunk).Trimmed([] { return OnNuchalLine("m. trapezius", 0.9f).Keep(NarrowAbove(), 0.3f).Keep(BesideSpines()); }, 0.1f).Rooted([] { return FieldOf("os occipitale"); }, 0.25f).Sharp(13).SharpAt([] { return Ball({0, 161, -8.5f}, 4); });
  AddToArrangement("m. latissimus dorsi", [] {
    return Layer{LatissimusRows(),
                 {.thickness = 0.8f, .profile = [](float along, float across) {
                    const float tendon = Smooth(0.6f, 0.8f, along), upperBorder = Mix(Mix(0.45f, 0.55f, tendon), 1, Smooth(0, Mix(0.3f, 0.15f, tendon), across));
                    return std::max(Mix(0.35f, 0.4f, tendon), upperBorder * Mix(0.45f, 1, Smooth(0.12f, 0.5f, along) * Smooth(0.92f, 0.65f, along)) * Mix(1, 0.75f, std::pow(std::abs(2 * across - 1), 4.f)));
                  }}};
  });
  static const Field OverSpine = Block({0, 116.75f, -11}, {0.36f, 8.25f, 4}, 0.1f);  // there the ligament over the spines lies between both halves
  list.Add("m. latissimus dorsi", 1600, [] { return Arranged("m. latissimus dorsi").Carve(OverSpine, 0.05f).Join(LumbarFascia(), 0.35f); }).Single().Detail(0.2f).Sharp(13).Painted(WithFibres(LatissimusFibres, SheetTendonPainter([](Vec p) {
    // Flesh nearly up to the spines of the chest; further down it begins in a broader and broader sheet of tendon.
    const float sheet = 0.7f + 8.3f * std::pow(Smooth(128, 99, p.y), 1.3f);
    return std::max(sheet - std::abs(p.x), std::abs(p.x) - 17.6f);
  }))).Showing({"m. longissimus", "m. iliocostalis"}, {.tint = 0}).Feathered({"os sacrum", "os coccygis", "os coxae", "m. gluteus maximus"}, 0.7f);
  AddMuscle(list, "m. rhomboideus major", 315, [] {
    return Broad({{{0.3f, 142.6f, -10.4f}, {3.6f, 140.8f, -11.6f}, {6.7f, 138.8f, -11.2f}}, {{0.3f, 139.7f, -10.9f}, {3.7f, 137.8f, -12.2f}, {6.6f, 136.0f, -11.8f}},
                  {{0.3f, 137.2f, -11.4f}, {3.8f, 135.0f, -12.6f}, {6.9f, 133.0f, -12.2f}}, {{0.3f, 134.8f, -11.8f}, {4.0f, 132.4f, -12.9f}, {7.5f, 130.0f, -12.6f}}}, 0.7f, 1.6f);
  }, 0.05f, 0.04f);
  AddMuscle(list, "m. rhomboideus minor", 175, [] {
    return Broad({{{0.4f, 147.3f, -8.2f}, {3.6f, 144.3f, -9.6f}, {6.8f, 141.0f, -10.3f}}, {{0.3f, 144.6f, -9.2f}, {3.6f, 142.4f, -10.4f}, {6.8f, 139.9f, -10.8f}}}, 0.55f).Covered(1.1f);
  }, 0.06f, 0.05f);
  AddMuscle(list, "m. levator scapulae", 315, [] { return Belly({{{2.9f, 157.0f, -1.4f}, 0.5f}, {{4.0f, 152.5f, -2.9f}, 1.05f, 0.62f}, {{4.9f, 149.3f, -4.15f}, 1.3f, 0.66f}, {{6.4f, 146.0f, -7.1f}, 0.95f, 0.55f}, {{7.8f, 143.2f, -9.0f}, 0.6f, 0.2f}}, Lie::Covered); }, 0.06f, 0.04f);
  // From the spines over the long muscles of the back to the ribs beside them: one downwards, one upwards.
  const auto toRibs = [](std::vector<std::vector<Vec>> rows) { return Flesh(Layer{std::move(rows), {.thickness = 0.35f, .edge = 0.7f}}).Covered(0.9f); };
  AddMuscle(list, "m. serratus posterior superior", 385, [=] {
    const auto row = [](Vec spine, Vec between, int rib, Vec end) { return std::vector<Vec>{spine, Below(between, 2.2f), CurveAt(RibPath(rib), 0.3f) + Vec(0, 0, -1.0f), end}; };
    return toRibs({row({0.3f, 147.6f, -7.5f}, {3.2f, 145.6f, -9.6f}, 2, {7.8f, 142.6f, -6.9f}), row({0.3f, 144.7f, -8.5f}, {3.4f, 142.8f, -11.0f}, 3, {7.6f, 140.2f, -8.9f}),
                   row({0.3f, 142.7f, -9.2f}, {3.6f, 140.6f, -11.8f}, 4, {7.5f, 137.9f, -10.1f}), row({0.3f, 139.9f, -9.8f}, {3.6f, 138.0f, -12.0f}, 5, {7.6f, 135.5f, -10.8f})});
  }, 0.3f, 0.05f);
  AddMuscle(list, "m. serratus posterior inferior", 385, [=] {
    const auto row = [](Vec spine, Vec between, Vec beside, Vec end) { return std::vector<Vec>{spine, Below(between, 1.3f), Below(beside, 1.2f), end}; };
    return toRibs({row({0.3f, 120.4f, -10.0f}, {3.8f, 121.9f, -12.2f}, {7.4f, 123.6f, -12.2f}, {11.3f, 124.1f, -9.5f}), row({0.3f, 118.0f, -9.4f}, {3.8f, 119.4f, -11.6f}, {7.2f, 121.1f, -11.4f}, {11.1f, 121.5f, -9.2f}),
                   row({0.3f, 115.2f, -9.3f}, {3.7f, 116.6f, -10.8f}, {7.0f, 118.2f, -10.9f}, {10.4f, 117.9f, -8.1f}), row({0.3f, 112.4f, -8.7f}, {3.2f, 113.4f, -10.2f}, {5.9f, 114.2f, -10.2f}, {8.3f, 114.7f, -7.9f})});
  }, 0.35f, 0.05f);
  AddMuscle(list, "m. splenius capitis", 350, [] {
    return Broad({{{0.3f, 147.4f, -6.9f}, {1.5f, 151.5f, -7.4f}, {2.6f, 157.2f, -7.6f}, {2.95f, 160.4f, -7.7f}, {3.2f, 162.4f, -7.7f}}, {{0.3f, 144.7f, -8.0f}, {2.0f, 150.3f, -7.9f}, {3.5f, 156.8f, -6.9f}, {4.15f, 160.0f, -6.1f}, {4.4f, 161.9f, -5.4f}},
                  {{0.3f, 142.7f, -8.9f}, {2.4f, 148.8f, -8.2f}, {4.3f, 155.8f, -6.0f}, {5.15f, 159.5f, -5.05f}, {5.4f, 161.4f, -4.1f}}, {{0.3f, 140.2f, -9.65f}, {3.1f, 147.0f, -8.5f}, {4.95f, 154.0f, -4.7f}, {5.4f, 158.2f, -3.8f}, {5.5f, 160.2f, -3.4f}}}, 0.8f).Covered(0.9f);
  }).Painted(FadingInto({"os occipitale", "os temporale"}, MusclePainter(0.05f, 0), [](const Grain& g) { return Smooth(1.1f, 0.1f, (1 - g.along) * g.length + 0.4f * Uneven(g)); }, 0.8f)).Rooted([] { return BonesInOne({"os occipitale", "os temporale"}); }, 0.2f);
  AddMuscle(list, "m. splenius cervicis", 245, [] {
    return Broad({{{0.3f, 140.4f, -9.2f}, {1.9f, 147.0f, -8.0f}, {3.5f, 153.2f, -5.1f}, {3.8f, 157.0f, -2.2f}}, {{0.3f, 132.3f, -11.6f}, {2.2f, 141.2f, -10.2f}, {3.8f, 149.3f, -5.6f}, {2.8f, 154.9f, -2.3f}}}, 0.5f).Covered(1.3f);
  }, 0.08f, 0.08f);
  const auto column = [&](const char* id, size_t triangles, std::vector<Knot> knots) { AddMuscle(list, id, triangles, [knots] { return Belly(knots, Lie::Covered); }, 0.1f, 0.06f); };
  // Flat on the ribs, where they bend, then up beside the neck.
  AddMuscle(list, "m. iliocostalis", 725, [] { return Belly(IliocostalisWay(), Lie::Deep, 0.1f).Covered(0.7f); }).Painted(IliocostalisPainter());
  // The sheet of tendon in which it begins spreads from the spines of the loins and the sacrum, over the deeper muscles.
  AddMuscle(list, "m. longissimus", 1100, [] {
    const std::vector<Knot> knots{{{2.6f, 98.4f, -9.2f}, 0.8f, 0.2f}, {{3.3f, 102.0f, -9.1f}, 1.2f, 0.45f}, {{3.7f, 105.6f, -8.9f}, 1.6f, 1.0f}, {{3.5f, 109.5f, -9.0f}, 1.8f, 1.5f}, {{4.3f, 119.5f, -10.8f}, 1.8f, 1.2f}, {{4.5f, 130.0f, -12.3f}, 1.6f, 0.9f}, {{3.85f, 139.8f, -9.85f}, 1.15f, 0.8f}, {{3.8f, 145.0f, -7.0f}, 0.7f}, {{3.1f, 150.0f, -5.5f}, 0.6f}, {{4.9f, 160.2f, -2.9f}, 0.5f}};
    std::vector<std::vector<Vec>> rows{{{0.4f, 94.4f, -9.1f}, {1.5f, 96.4f, -9.1f}, {2.6f, 99.0f, -8.9f}}, {{0.4f, 97.6f, -8.4f}, {1.7f, 99.6f, -8.9f}, {3.0f, 102.6f, -8.8f}}};
    for (int number = 24; number >= 19; --number) {
      const VertebraSpot& v = Vertebra(number);
      const Vec tip = v.At({0.35f, -0.5f * v.height, -0.5f * v.depth - (number < 21 ? 3.75f : number < 22 ? 4.15f : 4.4f)});  // the upper ones lie under serratus posterior
      rows.push_back({tip, Vec(1.8f, tip.y + 1.6f, tip.z), Vec(3.4f, tip.y + 4.0f, tip.z + 0.2f)});
    }
    return Belly(knots, Lie::Covered).Join(Broad(rows, 0.55f).Covered(1.1f), 0.3f);
  }).Painted(LongMusclePainter([](Vec p) {
    const float sheet = std::max(4.6f * Smooth(123, 99, p.y), 1.2f * Smooth(124, 121, p.y)) - std::abs(p.x);
    return std::max(1.5f * sheet, 1.5f * (p.y - 158.5f));
  }));
  // Flat against the spines of the vertebrae.
  AddMuscle(list, "m. spinalis", 360, [] {
    const auto row = [](float x, float lift) {
      std::vector<Vec> way;
      for (int number = 21; number >= 9; number -= 2) {
        const VertebraSpot& v = Vertebra(number);
        way.push_back(v.At({x, -0.5f * v.height - 0.6f, -0.5f * v.depth - (number > 20 ? 2.8f : number > 18 ? 3.0f : 3.2f) + (number > 20 ? 0.3f : 1.f) * lift}));
      }
      return way;
    };
    return Broad({row(0.55f, 0), row(1.2f, 0.2f), row(1.9f, 0.5f)}, 0.8f).Covered(1.2f);
  }, 0.08f, 0.06f);
  column("m. semispinalis capitis", 655, {{{3.2f, 136.4f, -10.0f}, 0.4f}, {{2.8f, 142.0f, -9.0f}, 0.8f, 0.6f}, {{2.3f, 149.5f, -7.0f}, 1.2f, 0.9f}, {{1.8f, 156.5f, -7.4f}, 1.3f, 0.9f}, {{1.7f, 162.0f, -7.9f}, 1.2f, 0.3f}});
  // Bundle beside bundle, each from the side of a vertebra up to the spine of the third one above.
  AddMuscle(list, "mm. multifidi", 700, [] {
    const auto side = [](int number) {
      const VertebraSpot& v = Vertebra(number);
      return v.At({number < 8 ? 1.6f : number < 20 ? 1.9f : 2.4f, 0.4f, -0.5f * v.depth - (number < 8 ? 1.6f : number < 18 ? 1.9f : 2.4f)});
    };
    const auto spine = [](int number) {
      const VertebraSpot& v = Vertebra(number);
      return v.At({number < 20 ? 0.5f : 0.9f, -0.5f * v.height, -0.5f * v.depth - (number < 8 ? 2.0f : number < 20 ? 2.3f : 3.1f)});
    };
    std::vector<std::vector<Vec>> rows;
    for (int number = 24; number > 4; --number) rows.push_back({side(number), glm::mix(side(number), spine(number - 3), 0.5f) - Vec(0, 0, 0.3f), spine(number - 3)});
    const float bundles = float(rows.size() - 1);
    return Flesh(Layer{std::move(rows), {.thickness = 2.0f, .profile = [bundles](float along, float across) {
                         const float furrow = std::pow(std::sin(3.14159f * bundles * across), 2.f);
                         return Mix(1, 0.3f, Smooth(0.2f, 0.45f, across)) * Mix(0.45f, 1, std::sin(3.14159f * along)) * Mix(1, 0.75f, furrow);
                       }}})
        // They fill the hollow behind the sacrum, where they run into one.
        .Join(Belly({{{1.2f, 93.6f, -9.1f}, 0.6f, 0.2f}, {{1.5f, 96.2f, -8.7f}, 1.1f, 0.5f}, {{1.8f, 99.2f, -8.0f}, 1.35f, 0.75f}, {{1.95f, 102.6f, -7.1f}, 1.3f, 0.9f}, {{1.85f, 106.4f, -6.5f}, 1.15f, 0.85f}, {{1.7f, 110.0f, -6.0f}, 0.5f, 0.4f}}, Lie::Deep, 0), 0.5f)
        .Covered(1.4f);
  }, 0.08f, 0.1f);
  // The short ones between the skull and its first two vertebrae spread from the vertebra to a broad end on the skull.
  const auto suboccipital = [&](const char* id, size_t triangles, std::vector<const char*> into, std::vector<Knot> knots) {
    AddMuscle(list, id, triangles, [knots] { return Belly(knots, Lie::Deep); }, 0.08f, 0.06f).Rooted([into] { return BonesInOne(into); }, 0.2f);
  };
  suboccipital("m. rectus capitis posterior major", 160, {"axis", "os occipitale"}, {{{0.6f, 154.6f, -5.4f}, 0.35f}, {{1.7f, 157.4f, -6.2f}, 0.85f, 0.5f}, {{2.6f, 160.2f, -6.2f}, 0.95f, 0.25f}});
  suboccipital("m. rectus capitis posterior minor", 120, {"atlas", "os occipitale"}, {{{0.3f, 157.7f, -4.3f}, 0.2f}, {{0.55f, 159.0f, -4.9f}, 0.45f, 0.32f}, {{0.8f, 160.3f, -5.3f}, 0.55f, 0.15f}});
  suboccipital("m. obliquus capitis superior", 140, {"atlas", "os occipitale"}, {{{3.75f, 157.6f, -1.95f}, 0.3f}, {{3.5f, 159.2f, -3.8f}, 0.58f, 0.38f}, {{3.05f, 160.9f, -5.1f}, 0.6f, 0.18f}});
  suboccipital("m. obliquus capitis inferior", 160, {"axis", "atlas"}, {{{0.7f, 154.7f, -5.2f}, 0.38f}, {{2.3f, 156.1f, -4.2f}, 0.85f, 0.65f}, {{3.8f, 157.2f, -2.0f}, 0.38f}});
}

const Shapes shapes([](ShapeList& list) {
  AddChest(list);
  AddPelvicFloor(list);
  AddBack(list);
});

}  // namespace
}  // namespace sample
