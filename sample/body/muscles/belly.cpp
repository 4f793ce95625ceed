// Muscles of the belly's wall.
#include <array>

#include "body/landmarks.h"
#include "body/muscles/Arrangement.h"
#include "body/muscles/Muscle.h"
#include "body/organs/Spaces.h"
#include "body/surface/Skin.h"

namespace sample {
namespace {

// The three bands of tendon that divide the straight muscle of the belly: 1 in their middle.
constexpr std::array TendonBands{120.6f, 114.0f, 107.6f};
float TendonBand(Vec p, float halfWidth) {
  float band = 0;
  for (const float y : TendonBands) band = std::max(band, Smooth(halfWidth * 1.5f, halfWidth * 0.6f, std::abs(p.y - y - 0.15f * std::sin(std::abs(p.x) * 3))));
  return band;
}

// The outer border of the straight muscle.
float RectusBorder(float y) { return Mix(1.6f, 7.7f, std::sqrt(std::clamp((y - 90) / 28, 0.f, 1.f))); }

// How far its bellies swell the sheath before them: that is seen from the side.
constexpr float MostSwelling = 0.26f;
float Swelling(Vec p) {
  const float x = std::abs(p.x), border = RectusBorder(p.y), across = Smooth(0.5f, 2.4f, x) * Smooth(border + 0.5f, border - 1.8f, x);
  float bands = 0;
  for (const float y : TendonBands) bands = std::max(bands, Smooth(1.9f, 0.1f, std::abs(p.y - y)));
  const float outside = Smooth(-0.62f, -0.44f, Outline()(p));
  return MostSwelling * outside * across * (1 - 0.9f * bands) * Smooth(127, 124.6f, p.y) * Smooth(93, 104, p.y);
}

// The outer opening of the groin's canal in the tendon of the outer oblique muscle, seen from the front: a slanting triangle on
// the pubis, between two pillars. Below 0 inside.
float GroinRing(Vec p) {
  constexpr Vec2 Tip(4.0f, 93.4f), Foot(1.75f, 90.9f);
  constexpr float Narrow = 0.08f, Wide = 0.62f;
  const Vec2 at = Vec2(std::abs(p.x), p.y) - Tip, run = Foot - Tip;
  const float along = std::clamp(glm::dot(at, run) / glm::dot(run, run), 0.f, 1.f);
  return glm::length(at - run * along) - Mix(Narrow, Wide, along);
}

bool IsByRing(Vec p) { return p.y < 96 && p.z > 0; }
// A thin fascia closes it, between the pillars: it is a little dimmer than they.
Paint WithRing(Paint paint, Vec p) {
  if (!IsByRing(p)) return paint;
  const float ring = GroinRing(p);
  paint.colour = glm::mix(paint.colour, Colour("F4EFE4"), 0.6f * Smooth(0.28f, 0.08f, ring));
  paint.colour = glm::mix(paint.colour, glm::mix(Colour("D8C9B8"), Colour("C3AB9B"), Smooth(-0.1f, -0.5f, ring)), Smooth(0.08f, -0.12f, ring));
  return paint;
}

// Smooth as the skin, whatever lies below.
Field SwollenForm() { return Outline().Ridged(Swelling, MostSwelling); }

// The sheath of the straight muscle, where the tendons of the broad ones pass it: that of the middle one has a leaf before it and one behind it.
// Below the arcuate line all of them pass in front.
constexpr float ArcuateLine = 102.6f, Sinew = 0.2f;  // its height, and the thickness of the tendons

// One of the three broad muscles, which lie on each other like the leaves of a book: each at its own depth below the
// skin, so that they never cross, whatever the way of their fibres.
struct Leaf {
  float side, front, back;  // how deep its middle lies: at the front where the straight muscle is, at the back under latissimus dorsi
  float flesh;              // its thickness
  std::function<float(Vec)> sinew;  // 1 where it is tendon
  // Bundles of fibres from origin to insertion: degrees from the front, and height.
  std::vector<std::vector<Vec2>> rows;
  std::vector<Vec> hem{};  // where the last rows but `behindHem` end
  size_t behindHem = 0;
  float turn = 0.45f;  // the share of a row after which it makes for the hem
  std::vector<Vec> arises{};  // where the last rows begin
  std::vector<Vec> onRibs{};  // and the first ones
  float rim = 0.75f;  // the share of its thickness that is left where it ends,
  float sinks = 0;    // and how far it goes down there to the crest of the hip
};

// Seen from the middle of the body in that direction.
Vec OnWall(Vec2 at, float depth) {
  const float angle = glm::radians(at.x);
  const Vec out(std::sin(angle), 0, std::cos(angle));
  Vec p = Vec(0, at.y, -1) + out * 7.f;
  constexpr float Known = 2.2f;  // deeper, the outline is too far away to be told from; from there straight inwards
  for (int i = 0; i < 60; ++i) p -= out * 0.8f * (Outline()(p) + std::min(depth, Known));
  return p - out * std::max(depth - Known, 0.f) / std::max(glm::dot(out, SkinNormal(p)), 0.5f);
}

Layer Wall(const Leaf& leaf) {
  constexpr int Columns = 9;
  std::vector<std::vector<Vec>> rows;
  std::vector<std::vector<float>> shares;
  for (const std::vector<Vec2>& row : leaf.rows) {
    std::vector<Vec> fibre, places;
    for (const Vec2 at : row) fibre.push_back({at, 0});
    std::vector<float> share;
    for (int i = 0; i < Columns; ++i) {
      const Vec2 at = CurveAt(fibre, float(i) / (Columns - 1));
      const float border = RectusBorder(at.y), atFront = Smooth(border + 1.6f, border - 0.4f, OnWall(at, leaf.side).x);
      // Up there the teeth of the straight muscle lift the leaf before it.
      const float front = leaf.front - (leaf.front < leaf.side ? 0.1f * Smooth(122.5f, 125.5f, at.y) * Smooth(128, 127, at.y) : 0);
      places.push_back(OnWall(at, Mix(Mix(leaf.side, leaf.back, TowardsBack(at.x)), front, atFront)));
      if (leaf.sinks > 0 && places.back().x > 9) places.back() -= SkinNormal(places.back()) * std::clamp(FieldOf("os coxae")(places.back()) - 0.2f, 0.f, leaf.sinks) * Smooth(0.6f, 1, float(i) / (Columns - 1)) * Smooth(97, 100, places.back().y);
      const float end = Mix(0.75f, 1, std::min(1.f, 0.7f * float(i))) * Mix(leaf.rim, 1, std::min(1.f, 0.7f * float(Columns - 1 - i)));
      share.push_back(std::max(Sinew, Mix(leaf.flesh * end, Sinew, leaf.sinew(places.back()))));
    }
    rows.push_back(places), shares.push_back(share);
  }
  for (size_t i = 0; i < leaf.hem.size(); ++i) {
    std::vector<Vec>& row = rows[rows.size() - leaf.behindHem - leaf.hem.size() + i];
    const Vec by = leaf.hem[i] - row.back();
    for (size_t k = 0; k < Columns; ++k) row[k] += by * Smooth(leaf.turn, 1, float(k) / (Columns - 1));
  }
  const auto begin = [](std::vector<Vec>& row, Vec at) {
    const Vec by = at - row.front();
    for (size_t k = 0; k < Columns; ++k) row[k] += by * Smooth(0.35f, 0, float(k) / (Columns - 1));
  };
  for (size_t i = 0; i < leaf.arises.size(); ++i) begin(rows[rows.size() - leaf.arises.size() + i], leaf.arises[i]);
  for (size_t i = 0; i < leaf.onRibs.size(); ++i) begin(rows[i], leaf.onRibs[i]);
  const auto thickness = [shares](float along, float across) {
    const float r = across * float(shares.size() - 1), c = along * float(Columns - 1);
    const size_t i = std::min(size_t(r), shares.size() - 2), k = std::min(size_t(c), size_t(Columns - 2));
    return Mix(Mix(shares[i][k], shares[i][k + 1], c - float(k)), Mix(shares[i + 1][k], shares[i + 1][k + 1], c - float(k)), r - float(i));
  };
  return Layer{std::move(rows), {.thickness = 1, .profile = thickness}, !leaf.hem.empty()};
}

// On its crest, that far before the middle of the joint.
Vec OnPubis(float aside, float before) { return mark::PubicJoint + Vec(aside, 1.9f, before); }

// On the ligament of the groin, at that share of its way from the hip bone's spine to the pubis, and that far behind its middle.
Vec OnGroin(float share, float behind) { return CurveAt(mark::GroinLigament(), share) + Vec(0, 0.35f, -behind); }

Painter WallPainter(std::function<float(Vec)> sinew) {
  return [flesh = MusclePainter(0, 0), tendon = PainterFor("tendon"), sinew = std::move(sinew)](Vec p, Vec n, const FieldNode& body) {
    const float share = sinew(Vec(std::abs(p.x) + 0.5f * Clouds(Vec(0, p.y / 0.5f, 0), 2, 12), p.y, p.z));
    const Paint a = flesh(p, n, body), b = tendon(p, n, body);
    return Paint{glm::mix(a.colour, b.colour, share), Mix(a.height, 0.6f * b.height, share)};
  };
}

// Where the flesh of the outer oblique muscle turns into tendon, from the middle: above it reaches over the straight one, and
// beside the hip bone's spine it turns outwards.
float ObliqueEdge(Vec p) { return RectusBorder(p.y) + 0.7f - 1.6f * Smooth(117, 127, p.y) + 5.5f * Smooth(108, 98, p.y); }

// They fan out, like fingers into a pocket: from the ribs forwards and down, and nearly straight down to the crest of the hip.
Field ObliqueFibres() {
  std::vector<std::vector<Vec>> rows;
  const std::vector<std::array<Vec2, 3>> fan{{{{80, 131}, {42, 128.0f}, {3, 125}}}, {{{84, 127.5f}, {46, 122.2f}, {3, 118}}}, {{{88, 124}, {50, 116.6f}, {3, 111}}},
                                             {{{92, 120.5f}, {54, 111.6f}, {3, 104}}}, {{{96, 117.5f}, {57, 107.4f}, {3, 96.5f}}}, {{{101, 115}, {62, 104.4f}, {20, 92}}},
                                             {{{107, 113.5f}, {73, 104}, {45, 95}}}, {{{115, 113}, {91, 106}, {69, 99}}}, {{{127, 114}, {110, 109}, {94, 104}}}};
  for (const auto& fibre : fan) {
    std::vector<Vec>& row = rows.emplace_back();
    const std::vector<Vec> way{{fibre[0], 0}, {fibre[1], 0}, {fibre[2], 0}};
    for (int i = 0; i <= 6; ++i) row.push_back(OnWall(Vec2(CurveAt(way, float(i) / 6)), 0.7f));
  }
  return Sheet(rows, {.thickness = 0.5f});
}

Painter ObliquePainter() {
  return [flesh = MusclePainter(0, 0), tendon = PainterFor("tendon")](Vec p, Vec n, const FieldNode& body) {
    const Paint a = flesh(p, n, body), b = tendon(p, n, body);
    const float share = IntoSheet(p, body.GrainAt(p), ObliqueEdge(p) - std::abs(p.x));
    return Paint{glm::mix(a.colour, b.colour, share), Mix(a.height, 0.6f * b.height, share)};
  };
}

// What the teeth of the outer oblique muscle lie on: they grow into it, so that no gap is left around them.
Field BelowTeeth() {
  constexpr float Around = 0.6f;  // in the notches ribs and their muscles lie free
  constexpr float Above = 0.13f;  // so the slopes lie on it, not in it
  const Field serratus = FieldOf("m. serratus anterior");
  std::vector<Field> beneath{serratus, FieldOf("mm. intercostales externi")};
  for (const char* rib : {"v", "vi", "vii", "viii", "ix", "x"}) beneath.push_back(FieldOf(std::string("costa ") + rib));
  return JoinAll(beneath).Keep(serratus.Grown(Around)).Grown(Above).Cached(0.15f);
}

void AddBelly(ShapeList& list) {
  // It ends in three teeth on the cartilages of the ribs. Below, pyramidalis lies on it.
  AddMuscle(list, "m. rectus abdominis", 805, [] {
    const std::vector<Vec2> teeth = {{0.6f, 126.2f}, {2.5f, 126.0f}, {3.3f, 124.2f}, {4.7f, 125.6f}, {5.9f, 124.6f}, {6.8f, 126.6f}, {7.7f, 126.5f}};
    constexpr std::array<float, 7> depths = {2.45f, 2.15f, 1.78f, 1.52f, 1.48f, 1.43f, 1.15f};
    std::vector<std::vector<Vec>> rows;
    for (const Vec2 tooth : teeth) {
      std::vector<Vec>& row = rows.emplace_back();
      const float share = (tooth.x - teeth[0].x) / (teeth.back().x - teeth[0].x);
      for (size_t i = 0; i < depths.size(); ++i) {
        const float y = Mix(91.2f, 121, float(i) / 6);
        const Vec at = Below({Mix(0.85f, RectusBorder(y) - 0.3f, share), y, 9}, depths[i]);
        row.push_back(y > 117 ? OnBone(at, 0.45f) : at);
      }
      row.push_back(OnBone(Below({tooth, 9}, tooth.x < 6.5f ? 1.4f : 0.95f), 0.25f));
    }
    return Flesh(Layer{rows, {.thickness = 1.15f, .profile = [](float along, float across) {
                         return Mix(along < 0.5f ? 0.35f : 0.2f, 1, Smooth(0, 0.3f, along) * Smooth(1, 0.75f, along)) * Mix(1, 0.5f, std::pow(std::abs(2 * across - 1), 5.f));
                       }}}).Ridged([](Vec p) { return -0.22f * TendonBand(p, 0.6f); }, 0.22f);
  }).Painted([flesh = MusclePainter(0.05f, 0.02f), sinew = PainterFor("tendon")](Vec p, Vec n, const FieldNode& body) {
    const Paint a = flesh(p, n, body), b = sinew(p, n, body);
    return Paint{glm::mix(a.colour, b.colour, TendonBand(p, 0.45f)), a.height};
  });
  AddMuscle(list, "m. pyramidalis", 140, [] {
    const auto at = [](float x, float y, float below, float width, float depth) { return Knot{Below({x, y, 9}, below), width, depth}; };
    return Belly({at(0.9f, 90.3f, 2.3f, 0.7f, 0.12f), at(1.1f, 92.4f, 2.0f, 0.75f, 0.18f), at(0.9f, 95.0f, 1.6f, 0.55f, 0.2f), at(0.4f, 99.4f, 1.3f, 0.12f, 0.1f)}, Lie::Deep, 0);
  }, 0.1f, 0.1f);
  const auto wall = [&](const char* id, size_t triangles, std::vector<Leaf> (*leaves)()) -> Shape& {
    return AddMuscle(list, id, triangles, [=] {
      Flesh all;
      for (const Leaf& leaf : leaves()) all = all.Join(Wall(leaf), 0.05f);
      return all;
    }).Painted(WallPainter(leaves()[0].sinew)).Detail(0.16f).Sharp(13);
  };
  // Its tendon is the front of the sheath around the straight muscle, which shows through. It begins with a point on each rib from the fifth.
  wall("m. obliquus externus abdominis", 1335, [] {
    const auto sinew = [](Vec p) { const float edge = RectusBorder(p.y) + 0.7f + 5.5f * Smooth(108, 98, p.y); return Smooth(edge + 0.5f, edge - 0.5f, p.x); };
    return std::vector{Leaf{0.7f, 0.5f, 1.3f, 0.75f, sinew,
                {{{80, 129.2f}, {46, 128.6f}, {6, 126.7f}}, {{72, 126.4f}, {42, 124.2f}, {3, 123.4f}},
                 {{87, 126.2f}, {46, 120.6f}, {3, 118.8f}}, {{75, 122.3f}, {46, 117.0f}, {3, 115.0f}},
                 {{87, 122.9f}, {49, 113.6f}, {3, 111.2f}}, {{79, 118.4f}, {50, 110.4f}, {3, 107.4f}},
                 {{91, 119.5f}, {54, 107.2f}, {3, 103.6f}}, {{83, 115.1f}, {55, 104.4f}, {3, 99.6f}},
                 {{95, 116.6f}, {52.5f, 102.7f}, {3, 95.2f}}, {{88, 111.2f}, {53.5f, 101.8f}, {5, 91.6f}},
                 {{92, 111.6f}, {54.5f, 101.3f}, {11, 91.2f}},
                 {{97, 112.0f}, {56, 100.7f}, {18, 90.5f}}, {{102, 112.5f}, {59.5f, 101.0f}, {34, 92.3f}},
                 {{106, 112.8f}, {65.5f, 102.3f}, {50, 95.8f}}, {{112, 113.1f}, {74.3f, 105.0f}, {63, 99.4f}},
                 {{116, 112.6f}, {85.5f, 107.3f}, {73, 103.5f}}, {{121, 113.2f}, {100, 108.6f}, {82, 105.0f}},
                 {{124, 114.0f}, {112, 110.0f}, {93, 105.5f}}},
                // On the crest of the pubis, then along the ligament.
                {OnPubis(0.6f, 1.45f), OnPubis(1.7f, 1.4f), mark::GroinLigament()[3], mark::GroinLigament()[2], mark::GroinLigament()[1], mark::GroinLigament()[0]}, 3, 0.87f, {}, {}, 0.3f, 0.6f}};
  }).Painted([wall = WithFibres(ObliqueFibres, ObliquePainter())](Vec p, Vec n, const FieldNode& body) { return WithRing(wall(p, n, body), p); }).Raised(Swelling, MostSwelling).Rooted(BelowTeeth, 0.55f).LitAs(SwollenForm).Showing({"m. rectus abdominis"}, {.relief = 2, .tint = 0.25f, .deepest = 1.3f});
  wall("m. obliquus internus abdominis", 800, [] {
    const auto sinew = [](Vec p) { const float edge = RectusBorder(p.y) + 0.9f; return Smooth(edge + 0.5f, edge - 0.5f, p.x); };
    const Leaf before{1.38f, 0.78f, 2.25f, 0.58f, sinew,
                      {{{126, 107.4f}, {124, 110.0f}, {121, 112.4f}}, {{118, 106.4f}, {115, 110.6f}, {112, 114.8f}}, {{110, 105.9f}, {103, 109.0f}, {95, 111.7f}},
                       {{104, 105.8f}, {92, 109.0f}, {78, 112.0f}}, {{96, 105.8f}, {78, 109.6f}, {60, 112.4f}},
                       {{90, 105.7f}, {68, 110.6f}, {45, 116.0f}}, {{86, 105.5f}, {60, 111.4f}, {28, 120.4f}},
                       {{82, 105.2f}, {50, 112.0f}, {3, 122.6f}}, {{78, 104.6f}, {46, 109.6f}, {3, 117.0f}},
                       {{74, 103.8f}, {42, 107.0f}, {3, 111.6f}}, {{70, 102.6f}, {40, 104.2f}, {3, 106.4f}},
                       {{66, 101.2f}, {40, 101.4f}, {3, 101.6f}}, {{62, 99.2f}, {44, 99.4f}, {24, 98.4f}, {3, 97.6f}},
                       {{57, 97.9f}, {44, 98.2f}, {26, 96.6f}, {4, 94.2f}}, {{50, 96.2f}, {43, 97.3f}, {29, 96.5f}, {8, 93.0f}},
                       {{42.5f, 94.4f}, {39, 95.8f}, {34.5f, 96.2f}, {28, 95.3f}, {12, 91.8f}}},
                      // The last rows arch from the ligament over the cord.
                      {OnPubis(0.8f, 1.15f), OnPubis(1.35f, 1.05f), OnPubis(1.9f, 0.95f)}, 0, 0.45f,
                      {OnGroin(0.14f, 0.3f), OnGroin(0.36f, 0.3f), OnGroin(0.56f, 0.3f)}};
    // It leaves the other one at the border of the straight muscle.
    const Leaf behind{1.38f, 2.38f, 2.25f, Sinew, sinew,
                      {{{41, 116.4f}, {22, 118.8f}, {2, 121.0f}}, {{49, 114.4f}, {25, 116.2f}, {2, 117.8f}}, {{54, 112.4f}, {28, 113.4f}, {2, 114.2f}},
                       {{54, 109.6f}, {28, 110.0f}, {2, 110.5f}}, {{52, 106.0f}, {27, 106.2f}, {2, 106.5f}}, {{49, ArcuateLine + 2.0f}, {25, ArcuateLine + 1.0f}, {2, ArcuateLine + 0.3f}}}};
    return std::vector{before, behind};
  }).Painted(WallPainter([](Vec p) {
    // Its last fibres go down through the ring with the cord.
    const float edge = RectusBorder(p.y) + 0.9f;
    return Smooth(edge + 0.5f, edge - 0.5f, p.x) * (IsByRing(p) ? Smooth(0.1f, 0.5f, GroinRing(p)) : 1);
  })).LitAs(SwollenForm);
  wall("m. transversus abdominis", 720, [] {
    const auto sinew = [](Vec p) {
      const float edge = RectusBorder(p.y) + 1.4f - 4.5f * Smooth(112, 121, p.y), fascia = Smooth(-4.6f, -5.6f, p.z) * Smooth(104, 106, p.y);
      return std::max(Smooth(edge + 0.5f, edge - 0.5f, p.x), fascia);
    };
    const Leaf behind{2.2f, 2.85f, 2.8f, 0.46f, sinew,
                      {{{30, 121.6f}, {16, 122.0f}, {1, 122.4f}}, {{42, 118.4f}, {22, 118.8f}, {1, 119.2f}},
                       {{56, 114.8f}, {30, 115.2f}, {1, 115.6f}}, {{66, 113.4f}, {36, 113.6f}, {1, 114.0f}}, {{74, 112.4f}, {40, 112.2f}, {1, 112.4f}},
                       {{96, 112.2f}, {50, 110.4f}, {1, 110.4f}}, {{122, 112.6f}, {60, 108.4f}, {1, 108.2f}},
                       {{127, 109.8f}, {60, 106.4f}, {1, 106.0f}}, {{122, 106.6f}, {60, 104.2f}, {1, ArcuateLine}}},
                      {}, 0, 0.45f, {},
                      // On the inner side of the cartilages, right below the diaphragm.
                      {{4.1f, 122.0f, 7.1f}, {6.4f, 120.7f, 8.25f}, {8.5f, 117.7f, 7.2f}, {10.2f, 115.5f, 6.4f}, {11.45f, 113.5f, 4.3f}}};
    const Leaf before{2.2f, 0.99f, 2.8f, 0.46f, sinew,
                      {{{122, 106.6f}, {60, 104.2f}, {3, ArcuateLine}},
                       {{106, 105.2f}, {56, 102.8f}, {3, 101.2f}}, {{84, 104.5f}, {60, 101.6f}, {30, 99.8f}, {3, 99.2f}},
                       {{70, 102.2f}, {52, 99.6f}, {28, 97.6f}, {3, 97.0f}}, {{62, 99.6f}, {46, 98.4f}, {26, 96.0f}, {4, 94.0f}},
                       {{57, 97.9f}, {46, 98.0f}, {30, 96.0f}, {12, 92.4f}}, {{51, 96.4f}, {45, 97.4f}, {31, 96.0f}, {15, 91.8f}}},
                      {OnPubis(0.9f, 0.9f), OnPubis(1.45f, 0.82f), OnPubis(2.0f, 0.75f)}, 0, 0.45f,
                      {OnGroin(0.14f, 0.7f), OnGroin(0.33f, 0.7f)}};
    return std::vector{behind, before};
  });
  // Between the straight muscles it reaches back to the hind leaves of their sheaths.
  AddMuscle(list, "linea alba", 360, [] {
    // As far forward as the tendons that meet in it, whatever the furrow of the skin. Its borders lie below them, so that none is seen.
    constexpr float Sunk = 0.1f;
    const auto at = [](float y, float width) { return Station{{0, y, OnWall({3, y}, 0.5f + Sunk).z}, 1.4f * width, 0.13f + Sunk}; };
    const auto septum = [](float y) { return Station{Below({0, y, 9}, 1.45f), 0.15f, 1.1f}; };
    // It begins as a fan over the end of the breastbone and the cartilages beside it.
    return Sweep({{Onto(FieldOf("sternum"), {0, 128.4f, 9}, 0.02f), 1.5f, 0.07f}, {Onto(FieldOf("sternum"), {0, 127.2f, 9}, 0.14f), 1.6f, 0.14f}, {Onto(FieldOf("sternum"), {0, 125.8f, 9}, 0.25f), 1.45f, 0.16f}, at(123.4f, 1.0f), at(121.5f, 0.8f), at(119.5f, 0.8f), at(116.0f, 0.86f), at(111.8f, 0.88f), at(107.5f, 0.9f), at(103.2f, 0.88f), at(99.0f, 0.85f), at(94.0f, 0.75f), {Onto(FieldOf("symphysis pubica"), {0, 90.2f, 8}), 0.4f, 0.14f}}, {.side = {1, 0, 0}})
        .Join(Sweep({septum(121.6f), septum(112), septum(ArcuateLine + 0.6f)}, {.side = {1, 0, 0}, .ends = 0.1f}), 0.1f);
  }).Painted([seam = PainterFor("aponeurosis")](Vec p, Vec n, const FieldNode& body) {
    // The tendons of both sides run out in it.
    const Shape& side = *ShapeList::Instance().Find("m. obliquus externus abdominis");
    const Paint own = seam(p, n, body), sinew = side.Look()({std::abs(p.x), p.y, p.z}, n, *side.Model().Node());
    const float share = Smooth(0.05f, 0.5f, std::abs(p.x) + 0.2f * Clouds(Vec(p.x > 0 ? 5 : 0, p.y / 0.35f, 0), 2, 13));
    return Paint{glm::mix(own.colour, sinew.colour, share), Mix(own.height, sinew.height, share)};
  }).LitAs(SwollenForm);
  AddMuscle(list, "m. quadratus lumborum", 240, [] {
    return Broad({{{6.5f, 117.6f, -8.1f}, {7.4f, 111.8f, -6.1f}, {9.7f, 105.7f, -5.0f}}, {{5.0f, 118.0f, -8.3f}, {5.6f, 111.5f, -6.2f}, {7.8f, 104.8f, -5.8f}}, {{3.5f, 118.2f, -8.2f}, {3.8f, 111.3f, -6.1f}, {5.9f, 103.7f, -6.7f}}}, 1.3f);
  }, 0.05f, 0.05f);
}

const Shapes shapes([](ShapeList& list) { AddBelly(list); });

}  // namespace
}  // namespace sample
