// The knee: menisci, cruciate and collateral ligaments, and the one below the kneecap.
#include <cmath>

#include "body/joints/Band.h"
#include "body/landmarks.h"
#include "body/muscles/FlatEnd.h"

namespace sample {
namespace {

using namespace mark;

// A place of a meniscus as seen from above, by the middle of the joint: its outer wall, how broad it is from there inwards, and how high the wall.
struct Rim {
  float x, z, breadth, height;
};

// Wedges between the bones: high outside, sharp inside, hollow above where the femur rolls on them. The way goes around the middle clockwise, as seen from above.
Field Meniscus(const std::vector<Rim>& rims) {
  constexpr float Sunk = 0.34f, Rounded = 0.62f, Highest = 1.2f;  // share of the height that the blunt corners leave
  constexpr float Held = 0.08f;  // it reaches into the cartilage of both bones, so that no cleft is left
  const Field &femur = FieldOf("femur"), &tibia = FieldOf("tibia");
  std::vector<Station> stations;
  for (size_t i = 0; i < rims.size(); ++i) {
    const auto rim = [&](size_t k) { return ByKnee(rims[k].x, 0.7f, rims[k].z); };
    const Vec along = rim(std::min(i + 1, rims.size() - 1)) - rim(i > 0 ? i - 1 : 0), inwards = glm::normalize(glm::cross(along, Vec(0, 1, 0)));
    Vec on = rim(i) + inwards * (0.5f * rims[i].breadth);
    while (on.y > Knee.y - 1.2f && tibia(on) > 0) on.y -= 0.02f;
    // The wall reaches up to the femur where that curves away, as far as a wedge may.
    const Vec outside = on - inwards * (0.35f * rims[i].breadth);
    float wall = rims[i].height;
    while (wall < Highest * rims[i].height && femur(outside + Vec(0, wall - Sunk, 0)) > 0) wall += 0.02f;
    const float height = wall / Rounded;
    stations.push_back({on - inwards * (rims[i].breadth / 6) + Vec(0, height / 3 - Sunk, 0), height / 2, rims[i].breadth / 2});
  }
  // The section is a triangle around its centre, sharp inside and round outside: angle 0 points up, a quarter turn inwards.
  const auto wedge = [](float angle, float) {
    constexpr float Blunt = 9;
    const float up = std::cos(angle), in = std::sin(angle);
    const auto side = [](float towards) { return std::pow(std::max(1.5f * towards, 0.f), Blunt); };
    return std::pow(side(-up) + side(-in) + side(up + in) + side(0.75f * up - 0.65f * in) + side(-0.5f * up - 0.6f * in), -1 / Blunt);
  };
  return Sweep(stations, {.side = {0, 1, 0}, .ends = 0.6f, .profile = wedge}).Carve(femur.Grown(-Held)).Carve(tibia.Grown(-Held));
}

// A strong cord whose bundles run from one line on the tibia to another on the femur, each as thick as `radius` says and to a place of its own: both ends lie broad on the bones. In between it is drawn together, and bulges by `out`.
Field Cruciate(const std::vector<Vec>& tibial, const std::vector<Vec>& femoral, float radius, Vec out) {
  constexpr int Bundles = 6, Places = 7;
  constexpr float Blend = 0.3f, Drawn = 0.5f;
  const Vec low = CurveAt(tibial, 0.5f), high = CurveAt(femoral, 0.5f);
  std::vector<Field> bundles;
  for (int i = 0; i < Bundles; ++i) {
    const Vec from = CurveAt(tibial, float(i) / (Bundles - 1)), to = CurveAt(femoral, float(i) / (Bundles - 1));
    std::vector<Vec> way;
    for (int k = 0; k < Places; ++k) {
      const float along = float(k) / (Places - 1), middle = 4 * along * (1 - along);
      way.push_back(glm::mix(glm::mix(from, to, along), glm::mix(low, high, along), Drawn * middle) + out * middle);
    }
    bundles.push_back(Tube(way, radius));
  }
  return JoinAll(bundles, Blend);
}

// Its fibres wrap the kneecap's tip, from its front and from both borders, run straight down and out on the tuberosity in a broad tongue.
Field KneecapLigament(const Field& bones) {
  constexpr int Places = 31, Every = 5;
  constexpr float Thickness = 0.5f, Sunk = 0.12f, AtTip = 1.25f, AtShin = 0.85f;  // half its breadth there
  // At the kneecap its front half lies on the bone's tip, so that the two are one; on the tuberosity it thins out.
  const auto full = [](float along) { return std::min(Smooth(0, 0.2f, along), Smooth(1, 0.72f, along)); };
  const auto above = [](float along) { return std::min(Smooth(0.08f, 0.42f, along), Smooth(1, 0.72f, along)); };
  std::vector<std::vector<Vec>> rows;
  for (const float across : {-1.f, -0.7f, -0.35f, 0.f, 0.35f, 0.7f, 1.f}) {
    const float aside = across * across;
    const Vec from = Onto(bones, Patella + Vec(AtTip * across, -1.3f + 0.35f * aside, 1.3f - 0.3f * aside), -Sunk), to = Onto(bones, TibialTuberosity + Vec(AtShin * across, -0.1f + 0.9f * aside, 0), -Sunk);
    std::vector<Vec>& row = rows.emplace_back();
    for (int i = 0; i < Places; ++i) {
      const float along = float(i) / (Places - 1);
      Vec at = glm::mix(from, to, along);
      at.x = Mix(Patella.x, TibialTuberosity.x, along) + across * Mix(AtTip, AtShin, Smooth(-0.2f, 0.9f, along));
      // Drawn tight, it touches the bones only where they stand out.
      while (bones(at) < Mix(-Sunk, 0.5f * Thickness, above(along))) at.z += 0.01f;
      row.push_back(at);
    }
    for (int round = 0; round < 400; ++round)
      for (size_t i = 1; i + 1 < row.size(); ++i) row[i].z = std::max(row[i].z, 0.5f * (row[i - 1].z + row[i + 1].z));
    // On the tuberosity it bends around to both sides.
    for (size_t i = 0; i < row.size(); ++i) {
      const float along = float(i) / (Places - 1), on = Smooth(0.84f, 0.97f, along);
      if (on > 0) row[i] = glm::mix(row[i], Onto(bones, row[i], Mix(-Sunk, 0.5f * Thickness, above(along))), on);
    }
    // Fewer places are enough to draw it, and leave it smooth.
    for (size_t i = 1; i * Every < row.size(); ++i) row[i] = row[i * Every];
    row.resize((Places - 1) / Every + 1);
  }
  return Sheet(rows, {.thickness = Thickness, .profile = [=](float along, float across) { return Mix(0.3f, 1, full(along)) * Mix(0.2f, 1, std::sqrt(std::max(1 - std::pow(2 * across - 1, 2.f), 0.f))); }});
}

// The back of the capsule: drawn tight from condyle to condyle, down to the tibia's border, and outside to where popliteus comes out below it.
Field BehindKnee(const Field& bones) {
  constexpr int Fibres = 9;
  constexpr float Half = 3.0f;
  constexpr float Sunk = 0.13f;  // on both sides it has grown to the condyles, over which the heads of gastrocnemius run
  const Field bed = bones.Keep(Ball(ByKnee(0, 1.5f, -1), 7)).Join(Ellipsoid(ByKnee(0, 1.6f, -1.4f), {2.4f, 3.4f, 1.7f}), 0.8f).Ridged([](Vec p) { return -Sunk * Smooth(1.0f, 1.9f, std::abs(p.x - Knee.x)); }, Sunk).Cached(0.15f);
  std::vector<std::vector<Vec>> rows;
  for (int i = 0; i < Fibres; ++i) {
    const float x = Half * (2 * float(i) / (Fibres - 1) - 1), aside = x * x / (Half * Half), lowest = -2.3f + 0.6f * aside + 1.1f * std::max(x + 0.3f, 0.f);
    const float highest = 5.2f - 3.2f * aside;  // on both sides the heads of gastrocnemius take hold above it
    const auto at = [&](float along) { return Mix(highest, lowest, along); };
    // Its strands rise from the tendon of semimembranosus outwards.
    rows.push_back({ByKnee(0.85f * x + 0.7f, highest, -3), ByKnee(x + 0.45f, at(0.24f), -4.2f), ByKnee(x, at(0.54f), -4.2f), ByKnee(0.95f * x - 0.5f, at(0.82f), -4), ByKnee(0.85f * x - 0.7f, lowest, -3.6f)});
  }
  return SpreadOver(bed, rows, 0.12f, 1.2f);
}

// It shines more than other tendons, and one sees the strands that it consists of.
Paint Silvery(Vec p, Vec normal, const FieldNode& body) {
  static const Painter tendon = PainterFor("tendon");
  const float strands = Streaks(p, body.GrainAt(p), 0.2f, 61, 0.05f);
  Paint paint = tendon(p, normal, body);
  paint.colour = glm::mix(paint.colour, Colour("FFFBF0"), 0.4f) * (1 + 0.12f * strands);
  paint.height += 0.012f * strands;
  return paint;
}

const Shapes shapes([](ShapeList& list) {
  list.Add("meniscus medialis", 320, [] { return Meniscus({{-0.6f, 1.54f, 0.5f, 0.21f}, {-2.15f, 1.85f, 0.95f, 0.41f}, {-3.31f, 1.12f, 1.1f, 0.47f}, {-4.0f, -0.34f, 1.25f, 0.49f}, {-3.66f, -1.75f, 1.3f, 0.5f}, {-2.92f, -2.73f, 1.45f, 0.53f}, {-1.9f, -2.97f, 1.35f, 0.49f}, {-1.12f, -2.54f, 0.5f, 0.21f}}); }).Detail(0.07f);
  list.Add("meniscus lateralis", 320, [] { return Meniscus({{0.93f, -2.1f, 0.5f, 0.21f}, {1.66f, -2.49f, 1.1f, 0.47f}, {2.73f, -2.34f, 1.25f, 0.5f}, {3.51f, -1.41f, 1.3f, 0.5f}, {3.66f, -0.15f, 1.3f, 0.5f}, {3.07f, 1.12f, 1.25f, 0.49f}, {2.0f, 1.66f, 1.1f, 0.47f}, {0.58f, 1.27f, 0.5f, 0.21f}}); }).Detail(0.07f);

  // Both cruciate ligaments twist, so that their ends lie broad on the bones. They take on the shade of the notch.
  const auto inNotch = [](Shape& ligament) {
    ligament.Painted([own = ligament.Look()](Vec p, Vec normal, const FieldNode& body) {
      Paint paint = own(p, normal, body);
      paint.colour *= Mix(1, 0.62f, Smooth(0.6f, 0.95f, body.GrainAt(p).along));
      return paint;
    });
  };
  inNotch(AddLigament(list, "ligamentum cruciatum anterius", 240, {"femur", "tibia"}, [](const Field&) {
    return Cruciate({ByKnee(-0.2f, -0.7f, 1.4f), ByKnee(-0.25f, -0.7f, 0.8f), ByKnee(-0.1f, -0.7f, 0.2f)}, {ByKnee(1.3f, 2.4f, -1.6f), ByKnee(1.4f, 1.7f, -1.75f), ByKnee(1.45f, 0.9f, -1.85f)}, 0.24f, Vec(0));
  }, 0.35f));
  inNotch(AddLigament(list, "ligamentum cruciatum posterius", 240, {"femur", "tibia"}, [](const Field&) {
    return Cruciate({ByKnee(0.8f, -1.5f, -2.5f), ByKnee(0.2f, -1.7f, -2.6f), ByKnee(-0.4f, -1.5f, -2.6f)}, {ByKnee(-1.1f, 2.2f, -0.2f), ByKnee(-1.3f, 1.7f, -0.9f), ByKnee(-1.3f, 0.9f, -1.6f)}, 0.31f, {0.1f, 0, -0.45f});
  }, 0.35f));
  AddLigament(list, "ligamentum collaterale tibiale", 300, {"femur", "tibia"}, [](const Field& bones) {
    // Drawn tight over the condyle and the meniscus, which it holds; on the tibia it runs out in a tongue.
    constexpr float Thickness = 0.2f, Hollow = 0.3f;  // beside the joint it is thicker, down to the condyle
    const std::vector<Across> way{{ByKnee(-4.2f, 4.2f, -0.8f), 1.3f}, {ByKnee(-4.4f, 2.9f, -0.75f), 1.45f}, {ByKnee(-4.4f, 1.4f, -0.65f), 1.45f}, {ByKnee(-4.4f, 0.0f, -0.55f), 1.45f}, {ByKnee(-4.3f, -1.6f, -0.45f), 1.45f}, {ByKnee(-3.7f, -3.0f, -0.2f), 1.45f}, {ByKnee(-3.2f, -4.3f, 0), 1.45f}, {ByKnee(-2.6f, -5.6f, 0.25f), 1.3f}, {ByKnee(-2.2f, -6.7f, 0.5f), 0.7f}};
    const Field bed = bones.Join(FieldOf("meniscus medialis"));
    std::vector<std::vector<Vec>> rows;
    for (const float side : {-0.5f, -0.25f, 0.f, 0.25f, 0.5f}) {
      std::vector<Vec>& row = rows.emplace_back();
      for (const auto& [middle, width] : way) row.push_back(Onto(bed, middle + Vec(0, 0, side * width), 0.5f * Thickness));
      const std::vector<Vec> clinging = row;
      for (int round = 0; round < 50; ++round)
        for (size_t i = 1; i < 5; ++i) row[i].x = std::min(row[i].x, 0.5f * (row[i - 1].x + row[i + 1].x));
      for (size_t i = 1; i < 5; ++i) row[i].x = 0.5f * (row[i].x + clinging[i].x);
    }
    return Strap(bones, rows, Thickness, [](float along, float) { return 1 + Hollow / Thickness * Smooth(0.08f, 0.25f, along) * Smooth(0.5f, 0.32f, along); });
  });
  AddLigament(list, "ligamentum collaterale fibulare", 200, {"femur", "fibula"}, [](const Field&) { return Sweep({{ByKnee(4.05f, 3.25f, -0.95f), 0.34f, 0.2f}, {ByKnee(4.2f, 2.0f, -1.1f), 0.25f, 0.2f}, {ByKnee(4.22f, 0.0f, -1.55f), 0.23f, 0.2f}, {FibularHead + Vec(0.25f, 0.35f, -0.2f), 0.3f, 0.22f}}, {.side = {0, 0, 1}}); }, 0.25f);
  AddLigament(list, "ligamentum popliteum obliquum", 360, {"femur", "tibia"}, BehindKnee, 0).Painted(RunningOut(PainterFor("capsule"), 0.9f));
  AddLigament(list, "ligamentum patellae", 300, {"patella", "tibia"}, KneecapLigament, 0).Painted(RunningOut(Silvery, 1.5f, [](Vec p) {
    const float aside = std::min(std::abs(std::abs(p.x) - Patella.x) / 1.2f, 1.f);  // the bone's tip shows between its fibres
    return std::min(Patella.y - 1.6f + 1.2f * aside - p.y, p.y - TibialTuberosity.y + 0.5f);
  })).Sharp(36);
});

}  // namespace
}  // namespace sample
