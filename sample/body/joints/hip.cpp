// Ligaments and cartilages of the pelvis and the hip.
#include <cmath>

#include "body/joints/Band.h"
#include "body/landmarks.h"
#include "body/muscles/Arrangement.h"

namespace sample {
namespace {

using namespace mark;

Vec ByHip(float x, float y, float z) { return Hip + Vec(x, y, z); }

// The hip's capsule and the bones around it, without clefts: its ligaments are drawn tight over this.
const Field& ClosedHip() {
  static const Field closed = JoinAll({FieldOf("femur"), FieldOf("labrum acetabuli"), Capsule(Hip, {12.4f, 89.4f, -0.6f}, 2.7f, 1.75f)}, 0.5f).Join(FieldOf("os coxae"), 0.25f).Keep(Ball(Hip, 7.5f)).Cached(0.15f);
  return closed;
}

const Vec SocketOut = glm::normalize(Vec(0.80f, -0.42f, 0.36f)), NeckOut = glm::normalize(Vec(0.74f, -0.66f, -0.13f));

// Where a fibre of the capsule begins outside of the socket's rim, and where it ends on the femur: degrees around the joint, 0 above, 90 in front.
struct Fibre {
  float atSocket, atFemur;
};

// In front it reaches the line between the trochanters, behind only the middle of the neck.
std::vector<Vec> OverJoint(const Fibre& fibre, float lift) {
  constexpr int Places = 8;
  std::vector<Vec> way;
  for (int i = 0; i < Places; ++i) {
    const float along = float(i) / (Places - 1), around = glm::radians(Mix(fibre.atSocket, fibre.atFemur, along));
    const float end = glm::radians(fibre.atFemur), length = 5.05f + std::sin(end) - 0.35f * std::cos(end);
    const Vec axis = glm::normalize(glm::mix(SocketOut, NeckOut, along)), up = glm::normalize(Vec(0, 1, 0) - axis * axis.y), front = glm::cross(axis, up);
    const Vec at = Hip + axis * Mix(0.75f, length, along) + (up * std::cos(around) + front * std::sin(around)) * Mix(3.35f, 2.3f, along);
    way.push_back(Onto(ClosedHip(), at, lift));
  }
  return way;
}

// The part of the capsule between two fibres.
Field Wound(const Fibre& first, const Fibre& last, float thickness, int tightened = 0, const std::function<float(float along, float across)>& share = {}) {
  constexpr int Fibres = 11;
  std::vector<std::vector<Vec>> rows;
  for (int i = 0; i < Fibres; ++i) {
    const float across = float(i) / (Fibres - 1);
    rows.push_back(OverJoint({Mix(first.atSocket, last.atSocket, across), Mix(first.atFemur, last.atFemur, across)}, 0.5f * thickness));
  }
  // Drawn tight between its borders: it bridges the furrow beside the socket's rim, and its fibres keep their distance.
  const auto highest = [](Vec p) { return 0.25f * Smooth(88.6f, 90.4f, p.y); };  // further down the iliacus lies close on it
  for (int round = 0; round < tightened; ++round) {
    const std::vector<std::vector<Vec>> before = rows;
    for (size_t r = 1; r + 1 < rows.size(); ++r)
      for (size_t i = 0; i < rows[r].size(); ++i) {
        const bool isEnd = i == 0 || i + 1 == rows[r].size();
        const Vec across = 0.5f * (before[r - 1][i] + before[r + 1][i]), tight = isEnd ? across : 0.5f * across + 0.25f * (before[r][i - 1] + before[r][i + 1]);
        rows[r][i] = Onto(ClosedHip(), tight, 0.5f * thickness + (isEnd ? 0 : std::clamp(ClosedHip()(tight) - 0.5f * thickness, 0.f, highest(tight))));
      }
  }
  return Strap(ClosedHip(), rows, thickness, share);
}

void AddHip(ShapeList& list) {
  list.Add("labrum acetabuli", 440, [] { return Lip(Hip + SocketOut * 0.95f, SocketOut, {0, 1, 0}, 2.8f, 2.8f, 0.36f).Carve(Ball(Hip, 2.41f), 0.12f); });
  AddLigament(list, "ligamentum capitis femoris", 140, {"os coxae", "femur"}, [](const Field&) { return Tube({ByHip(-2.35f, 0.1f, -0.4f), ByHip(-2.4f, -0.8f, -0.1f), ByHip(-1.7f, -2.0f, 0.5f)}, 0.2f, 0.28f); }, 0.3f);
  // The three ligaments are the whole capsule, wound around the neck like a screw: where one ends, the next begins.
  // The strongest is an inverted Y, from below the front spine to the line between the trochanters; between its limbs it is thin.
  AddLigament(list, "ligamentum iliofemorale", 420, {"os coxae", "femur"}, [](const Field&) {
    const auto limbs = [](float along, float across) { return Mix(1, 0.4f, Smooth(0.25f, 0.55f, along) * Smooth(0.2f, 0.08f, std::abs(across - 0.48f))) * Mix(0.4f, 1, Smooth(0, 0.12f, std::min(across, 1 - across))); };  // and thin where the others join it
    return Wound({-23, -18}, {82, 137}, 0.3f, 8, limbs);
  }, 0.35f);
  AddLigament(list, "ligamentum pubofemorale", 270, {"os coxae", "femur"}, [](const Field&) { return Wound({70, 125}, {172, 212}, 0.2f); }, 0.35f);
  AddLigament(list, "ligamentum ischiofemorale", 420, {"os coxae", "femur"}, [](const Field&) { return Wound({167, 202}, {340, 344}, 0.2f); }, 0.35f);
}

// Fibres that cross from bone to bone cover the disc in front and arch below it.
Paint SymphysisPaint(Vec p, Vec normal, const FieldNode& body) {
  static const Painter disc = PainterFor("cartilage");
  const Paint inner = disc(p, normal, body);
  const float fibres = Noise({p.x / 1.6f, (p.y + 0.35f * p.x * p.x) / 0.11f, p.z / 0.2f}, 5);
  const float covered = Smooth(-0.2f, 0.3f, normal.z - std::max(normal.y, 0.f) - 0.6f * std::min(normal.y, 0.f));
  return {glm::mix(inner.colour, glm::mix(Colour("E8DCC0"), Colour("C6AF84"), std::clamp(0.5f + 0.6f * fibres, 0.f, 1.f)), 0.85f * covered), inner.height + 0.015f * fibres * covered};
}

void AddPelvis(ShapeList& list) {
  // The disc fills the gap between both bones, as high as they are. Below it an arched ligament fills the angle between them.
  list.Add("symphysis pubica", 230, [] {
    constexpr float Beside = 0.45f, Bulge = 0.04f;
    const Field& bone = FieldOf("os coxae");
    const Field disc = Formula([&bone](Vec p) { return std::max(bone({Beside, p.y, p.z}) - Bulge, std::abs(p.x) - Beside); }, Box{PubicJoint - Vec(0.5f, 3, 2), PubicJoint + Vec(0.5f, 3, 2)});
    Vec lower = PubicJoint - Vec(-Beside, 3, 0.75f);
    while (bone(lower) > 0) lower.y += 0.02f;
    return Capsular(disc.Join(Ellipsoid({0, lower.y - 0.05f, lower.z}, {1.3f, 0.42f, 0.32f}), 0.3f), {"os coxae"}, 0.01f).Carve(bone.Mirrored(), 0.05f);
  }).Detail(0.08f).Painted(SymphysisPaint).Sharp(18);
  // Broad layers over the joint of sacrum and hip bone, before and behind it.
  const auto overJoint = [](std::vector<std::vector<Vec>> rows, float thickness) {
    const Field bones = FieldOf("os sacrum").Join(FieldOf("os coxae"), 0.8f).Cached(0.12f);
    for (std::vector<Vec>& row : rows)
      for (Vec& p : row) p = Onto(bones, p, 0.3f * thickness);
    return Strap(bones, rows, thickness);
  };
  AddLigament(list, "ligamenta sacroiliaca anteriora", 290, {"os sacrum", "os coxae"}, [=](const Field&) {
    // Short fibres all along the joint, longest in its middle, which spread on the hip bone.
    constexpr int Fibres = 11;
    constexpr float Shortest = 0.45f, Longest = 1.45f;
    std::vector<std::vector<Vec>> rows;
    for (int i = 0; i < Fibres; ++i) {
      const float down = float(i) / (Fibres - 1), half = Mix(Shortest, Longest, std::sin(down * 3.14159f)) * (1 + 0.15f * Noise({float(i) * 1.7f, 0, 0}, 3));
      const Vec joint = CurveAt({{6.0f, 100.9f, -3.0f}, {5.7f, 99.5f, -3.7f}, {5.3f, 98.1f, -4.6f}, {4.8f, 96.7f, -5.8f}}, down);
      rows.push_back({joint + Vec(-1, 0.2f, 0.1f) * half, joint, joint + Vec(0.95f, Mix(0.25f, -0.45f, down), 0.25f) * half});
    }
    return overJoint(rows, 0.18f);
  }, 0.15f).Detail(0.08f).Painted(GrowingIn(0.45f, 1.2f));
  AddLigament(list, "ligamenta sacroiliaca posteriora", 230, {"os sacrum", "os coxae"}, [=](const Field&) {
    // From the hip bone's rear spine they spread over the sacrum, the lower ones ever steeper.
    return overJoint({{{3.0f, 99.8f, -7.5f}, {3.8f, 100.4f, -7.8f}, {4.8f, 101.2f, -8.1f}}, {{2.9f, 98.4f, -8.3f}, {3.7f, 99.3f, -8.6f}, {4.5f, 100.4f, -8.7f}}, {{2.7f, 96.8f, -9.2f}, {3.5f, 97.9f, -9.2f}, {4.3f, 99.5f, -9.2f}}, {{2.4f, 95.0f, -9.8f}, {3.3f, 96.4f, -9.5f}, {4.2f, 98.4f, -9.0f}}}, 0.26f);
  }, 0.15f).Detail(0.08f).Painted(GrowingIn(0.45f, 1.4f));
  // From the hip bone's rear spine and the edges of sacrum and coccyx, like a fan.
  AddLigament(list, "ligamentum sacrotuberale", 260, {"os sacrum", "os coccygis", "os coxae"}, [](const Field&) {
    // Between the bones it is narrow; it grows broad again on the tuber, and runs out along its inner border.
    const auto onTuber = [](Vec at) { return Onto(FieldOf("os coxae"), at, -0.15f); };
    return Sheet(Finer({{{5.0f, 97.0f, -8.35f}, {5.55f, 93.2f, -7.8f}, {6.15f, 89.6f, -6.35f}, {6.7f, 87.2f, -5.1f}, onTuber({7.0f, 85.6f, -4.2f})},
                        {{3.5f, 94.8f, -8.35f}, {4.65f, 92.1f, -7.8f}, {5.8f, 89.2f, -6.35f}, {6.2f, 86.9f, -4.9f}, onTuber({6.4f, 85.1f, -3.9f})},
                        {{1.7f, 92.8f, -8.3f}, {3.7f, 91.2f, -7.8f}, {5.45f, 88.9f, -6.35f}, {5.8f, 86.7f, -4.6f}, onTuber({5.7f, 84.9f, -3.1f})},
                        {{0.7f, 91.5f, -7.95f}, {2.9f, 90.4f, -7.75f}, {5.1f, 88.6f, -6.4f}, {5.4f, 86.6f, -4.2f}, onTuber({5.2f, 85.2f, -2.2f})}}, 0.6f), {.thickness = 0.3f, .edge = 0.5f});
  }, 0.25f);
  AddLigament(list, "ligamentum sacrospinale", 250, {"os sacrum", "os coccygis", "os coxae"}, [](const Field&) { 
    // A fan from the spine, whose fibres end in the edge of sacrum and coccyx.
    return Sheet(Finer({{{1.85f, 93.6f, -8.0f}, {3.7f, 92.3f, -6.65f}, IschialSpine + Vec(0.1f, 0.3f, 0.1f)}, {{1.4f, 92.6f, -8.15f}, {3.45f, 91.65f, -6.6f}, IschialSpine + Vec(0.1f, 0.1f, 0.1f)}, {{0.75f, 91.5f, -7.95f}, {3.2f, 90.95f, -6.5f}, IschialSpine + Vec(0.1f, -0.12f, 0.1f)}}, 0.6f), {.thickness = 0.3f, .edge = 0.4f});
  }, 0.25f);
  AddLigament(list, "ligamentum iliolumbale", 250, {"vertebra lumbalis v", "os coxae"}, [](const Field&) { return Band({Vertebra(24).At({3.6f, 0.4f, -2.7f}), {5.2f, 104.1f, -5.6f}, {7.2f, 103.6f, -6.1f}}, 0.8f, 2.0f, 0.25f, {0.5f, 1, 0}); });
  AddLigament(list, "ligamentum inguinale", 170, {"os coxae"}, [](const Field&) { return Band(GroinLigament(), 0.58f, 0.48f, 0.24f, {0, 0.8f, 0.6f}); });
  AddLigament(list, "membrana obturatoria", 280, {"os coxae"}, [](const Field&) {
    // Its border sinks into the bone, all but the upper corner, where the canal leads out.
    return Sheet(Finer({{{7.2f, 91.6f, 2.3f}, {5.6f, 91.6f, 3.8f}, {3.4f, 90.8f, 5.0f}}, {{7.4f, 88.8f, -0.9f}, {5.2f, 88.6f, 2.0f}, {2.72f, 88.75f, 4.69f}}, {{6.7f, 86.0f, -1.7f}, {4.9f, 86.0f, 0.9f}, {2.6f, 87.2f, 3.93f}}}, 0.6f), {.thickness = 0.2f, .edge = 0.9f}).Carve(Ellipsoid({5.5f, 91.55f, 3.5f}, {1.35f, 1.45f, 1.45f}), 0.12f);
  }, 0.35f).Detail(0.09f);
}

const Shapes shapes([](ShapeList& list) {
  AddHip(list);
  AddPelvis(list);
});

}  // namespace
}  // namespace sample
