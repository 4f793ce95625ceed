// Capsules, ligaments, menisci and membranes of the limbs.
#include "body/joints/Band.h"
#include "body/joints/Beneath.h"
#include "body/landmarks.h"
#include "body/muscles/Arrangement.h"
#include "body/muscles/Muscle.h"
#include "body/surface/Skin.h"
#include "body/vessels/Vessel.h"
#include "sculpt/Shape.h"

namespace sample {
namespace {

using namespace mark;

// A ring of cartilage around a socket.
Field Lip(Vec centre, Vec axis, Vec along, float width, float length, float thickness) {
  const Vec n = glm::normalize(axis), v = glm::normalize(along - n * glm::dot(along, n)), u = glm::cross(v, n);
  std::vector<Vec> points;
  for (int i = 0; i <= 12; ++i) {
    const float a = float(i) * 6.2831853f / 12;
    points.push_back(centre + u * std::cos(a) * width + v * std::sin(a) * length);
  }
  return Tube(points, thickness);
}

// Of a sheet whose rows spread, one to each finger or toe: its end is parted between them.
std::function<float(float, float)> Slips(int rays, float from) {
  return [=](float along, float across) {
    const float beside = std::abs(std::remainder(across * float(rays - 1), 1.f));  // 0 on a ray, half between two
    const float border = Mix(0.6f, 1, Smooth(0, 0.12f, std::min(across, 1 - across)));
    const float half = Mix(0.56f, 0.28f, Smooth(from, 1, along));  // of a slip: the gaps open like wedges
    return border * Smooth(half + 0.04f, half - 0.04f, beside);
  };
}

// A band under the skin that is drawn tight between its two ends, over what lies beneath, also beneath its borders:
// these are `aside` of its middle. Within `nearVein` of a vein it goes down to pass below it. More `places` follow closer what lies beneath.
std::vector<Vec> Taut(const std::vector<Vec>& loose, const Field& beneath, float lift, Vec aside = Vec(0), size_t places = 15, float nearVein = 1.1f) {
  constexpr float UnderSkin = 0.12f, HalfThickness = 0.08f, Deepest = 2, Step = 0.03f;
  const auto gapUnder = [&](Vec at) { return std::min({beneath(at), beneath(at + aside), beneath(at - aside)}); };
  std::vector<Vec> way, in;
  std::vector<float> room;  // from there into the depth
  for (size_t i = 0; i < places; ++i) {
    const bool isEnd = i == 0 || i + 1 == places;
    Vec at = CurveAt(loose, float(i) / float(places - 1));
    const Vec end = at;
    way.push_back(at = Onto(Outline(), at, -std::max(UnderSkin, DepthUnderVeins(at, HalfThickness, nearVein))));
    in.push_back(isEnd && glm::distance(end, at) > Step ? glm::normalize(end - at) : -SkinNormal(at));
    float& depth = room.emplace_back(isEnd ? glm::distance(end, at) : 0);
    while (!isEnd && depth < Deepest && gapUnder(at + in.back() * depth) > lift) depth += Step;
  }
  const std::vector<Vec> top = way;
  for (size_t i : {size_t(0), size_t(places - 1)}) way[i] += in[i] * room[i];
  for (int round = 0; round < (places > 15 ? 400 : 100); ++round)
    for (size_t i = 1; i + 1 < places; ++i) way[i] = top[i] + in[i] * std::clamp(glm::dot(0.5f * (way[i - 1] + way[i + 1]) - top[i], in[i]), 0.f, room[i]);
  return way;
}

void AddArm(ShapeList& list) {
  // The rims of the capsules lie within the bones.
  list.Add("capsula articulationis sternoclavicularis", 460, [] {
    const auto at = [](float x, float y, float z) { return SternoclavicularJoint + Vec(x, y, z); };
    return Sleeve({{at(-1.7f, -0.7f, -0.25f), 0.7f, 0.5f}, {at(-1.0f, -0.45f, 0.0f), 1.0f, 0.8f}, {at(-0.1f, 0.0f, 0.05f), 1.15f, 0.92f}, {at(0.8f, 0.4f, 0.14f), 1.12f, 1.02f}, {at(1.5f, 0.6f, 0.3f), 0.82f, 0.8f}, {at(2.2f, 0.8f, 0.4f), 0.4f, 0.4f}}, 0.14f, {0, 1, 0});
  }).Detail(0.07f);
  list.Add("ligamentum costoclaviculare", 120, [] { return Band({SternoclavicularJoint + Vec(1.9f, 0.4f, 0.1f), SternoclavicularJoint + Vec(1.7f, -0.5f, 0.1f)}, 0.9f, 0.8f, 0.3f, {1, 0, 0}); }).Detail(Fine);
  list.Add("ligamentum acromioclaviculare", 170, [] {
    const Field &clavicle = FieldOf("clavicula"), &scapula = FieldOf("scapula");
    return Band({Onto(clavicle, AcromioclavicularJoint + Vec(-1, 1.1f, 0.15f), 0.03f), Onto(clavicle.Join(scapula, 0.5f), AcromioclavicularJoint + Vec(0.1f, 1.1f, -0.05f), 0), Onto(scapula, AcromioclavicularJoint + Vec(1.3f, 0.9f, -0.3f), 0.03f)}, 1.3f, 1.5f, 0.26f, {0, 0, 1});
  }).Detail(Fine);
  list.Add("ligamentum coracoclaviculare", 170, [] {
    return Band({Coracoid + Vec(-1.4f, 1.3f, -3.3f), Coracoid + Vec(-1.5f, 2.6f, -2.2f)}, 0.5f, 0.9f, 0.22f, {1, 0, 0}).Join(Band({Coracoid + Vec(-0.9f, 1.1f, -2), Coracoid + Vec(0.35f, 2.7f, -2.5f)}, 0.7f, 0.9f, 0.2f, {0, 0, 1}), 0.05f);
  });
  list.Add("ligamentum coracoacromiale", 140, [] { return Band({Coracoid + Vec(-0.3f, 0.8f, -1), Coracoid + Vec(1.3f, 2, -1.8f), Acromion + Vec(-1.3f, 0.4f, 1.1f)}, 1.3f, 0.8f, 0.16f, {0.2f, -0.4f, 1}); }).Detail(Fine);
  list.Add("capsula articulationis humeri", 810, [] {
    // From the socket's rim close over the head, down to its neck, and over the tendon that crosses the head under it; the muscle's other head passes before it.
    constexpr float Thickness = 0.2f;
    const Field tendon = BeforeVessels("m. biceps brachii").Keep(Ball(Shoulder, 3)).Keep(HalfSpace(Shoulder + Vec(0, 0.55f, 0), {0, -1, 0})).Grown(Thickness + 0.03f);
    const Vec out = glm::normalize(Shoulder - Glenoid), neck = glm::normalize(Vec(0.8f, -0.58f, -0.05f));
    return Sleeve({{Glenoid - out * 1.2f, 1.5f, 1.0f}, {Glenoid - out * 0.3f, 2.1f, 1.6f}, {Glenoid + out * 0.9f, 2.36f, 2.2f}, {Shoulder, 2.58f, 2.56f}, {Shoulder + out * 1.1f, 2.34f, 2.32f}, {Shoulder + out * 2.0f, 1.6f, 1.6f}, {Shoulder + out * 2.7f, 0.7f, 0.7f}}, Thickness, {0, 1, 0}, tendon).Keep(HalfSpace(Shoulder + neck * 1.1f, neck), 0.06f);
  }).Painted(Film()).Detail(0.08f);
  list.Add("labrum glenoidale", 440, [] { return Lip(Glenoid + Vec(0.25f, 0.03f, 0.1f), {0.97f, 0.08f, 0.22f}, {0, 1, 0}, 1.42f, 1.95f, 0.34f).Carve(Ball(Shoulder, 2.4f), 0.16f); }).Detail(0.08f);
  list.Add("ligamentum coracohumerale", 140, [] {
    // A layer over the capsule and the tendon that crosses the head under it, to both tubercles and over the groove between them.
    const Field beneath = JoinAll({Ball(Shoulder, 2.62f), FieldOf("humerus"), BeforeVessels("m. biceps brachii").Keep(Ball(Shoulder, 3.3f)).Grown(0.2f)}, 0.3f);
    const auto at = [](float x, float y, float z) { return Shoulder + Vec(x, y, z); };
    const Field reach = Sweep({{at(-1.5f, 2.2f, 1.5f), 0.45f, 0.9f}, {at(-0.2f, 2.5f, 1.2f), 0.55f, 0.9f}, {at(1.1f, 2.1f, 1.2f), 0.7f, 0.9f}, {at(1.9f, 1.0f, 1.4f), 1.0f, 0.9f}}, {.side = {0, -0.5f, 1}, .ends = 0.3f, .square = 3});
    return beneath.Grown(0.17f).Carve(beneath.Grown(0.02f)).Keep(reach, 0.03f).Join(Band({Coracoid + Vec(0, 0.8f, -1.2f), Onto(beneath, at(-1.6f, 2.2f, 1.5f), 0.12f), Onto(beneath, at(-0.7f, 2.4f, 1.3f), 0.1f)}, 0.8f, 1.0f, 0.18f, {0, -0.5f, 1}), 0.08f);
  }).Detail(Fine);
  list.Add("membrana interossea antebrachii", 230, [] {
    // Its upper border runs down to the ulna; below it reaches the joint between the two bones.
    return Capsular(Sheet({{{22.45f, 102.7f, -4.2f}, {23.1f, 99.0f, -3.9f}, {24.1f, 94.0f, -3.3f}, InHand(-1.93f, 3.74f, -1.13f), InHand(-1.5f, 2.2f, -0.8f), InHand(-1.3f, 1.1f, -0.65f)}, {{24.35f, 104.3f, -2.9f}, {25.6f, 99.0f, -2.9f}, {26.7f, 94.0f, -2.6f}, InHand(0.04f, 3.86f, -0.41f), InHand(-0.6f, 2.2f, -0.4f), InHand(-0.8f, 1.1f, -0.4f)}}, {.thickness = 0.14f, .edge = 0.9f}), {"ulna", "radius"}, 0.0f);
  });

  // Both run from the radius over the first row of the wrist.
  const auto on = [=](const char* bone, float x, float y, float z, float lift) { return Onto(FieldOf(bone), InHand(x, y, z), lift); };
  const auto overWrist = [](std::vector<std::vector<Vec>> rows) {
    const Field bones = JoinAll({FieldOf("radius"), FieldOf("os scaphoideum"), FieldOf("os lunatum"), FieldOf("os triquetrum"), FieldOf("os capitatum"), FieldOf("os hamatum")}, 0.3f);
    for (std::vector<Vec>& row : rows) {
      for (Vec* end : {&row.front(), &row.back()}) *end = Onto(bones, *end, 0.02f);
      row = Taut(row, bones, 0.09f);
    }
    return Sheet(rows, {.thickness = 0.16f, .edge = 0.7f});
  };
  list.Add("ligamentum radiocarpale palmare", 170, [=] {
    return overWrist({{InHand(1.7f, 0.5f, 1.3f), InHand(1.0f, -0.6f, 1.3f), InHand(0.55f, -1.9f, 1.2f)}, {InHand(0.8f, 0.6f, 1.2f), InHand(0.3f, -0.6f, 1.3f), InHand(0.15f, -2.0f, 1.2f)}, {InHand(-0.5f, 0.5f, 1.2f), InHand(-0.6f, -0.5f, 1.3f), InHand(-0.35f, -1.8f, 1.2f)}});
  }).Detail(Fine);
  list.Add("ligamentum radiocarpale dorsale", 170, [=] {
    return overWrist({{InHand(1.2f, 0.4f, -1.4f), InHand(0.1f, -0.5f, -1.4f), InHand(-1.2f, -1.4f, -1.3f)}, {InHand(0.3f, 0.45f, -1.4f), InHand(-0.5f, -0.3f, -1.4f), InHand(-1.5f, -1.1f, -1.3f)}, {InHand(-0.5f, 0.5f, -1.4f), InHand(-1.0f, -0.1f, -1.4f), InHand(-1.8f, -0.8f, -1.2f)}});
  }).Detail(Fine);
  // Right under the skin.
  const auto under = [=](float x, float y, float z) { return UnderForm(InHand(x, y, z), 0.33f); };
  // On the side of the little finger it leaves room for the ulnar nerve and artery.
  list.Add("retinaculum musculorum flexorum", 200, [=] { return Band({InHand(-1.55f, -1.7f, 1.0f), InHand(-1.1f, -1.8f, 1.27f), under(-0.5f, -1.9f, 1.64f), under(0.75f, -1.9f, 1.88f), under(1.85f, -1.8f, 1.48f)}, 1.9f, 1.9f, 0.2f, HandAxes()[1]); }).Detail(Fine);
  // From the outer edge of the radius over the tendons and around the ulna, below its styloid process.
  list.Add("retinaculum musculorum extensorum", 230, [=] {
    const Field beneath = Beneath("retinaculum musculorum extensorum");
    const std::vector<Vec> loose = {on("radius", 2.0f, 1.1f, 0.85f, 0.05f), InHand(2.9f, 1.1f, 0.3f), InHand(2.7f, 1.0f, -0.7f), InHand(2.2f, 0.9f, -1.5f), InHand(1.4f, 0.8f, -2.1f), InHand(0.0f, 0.3f, -2.2f), InHand(-1.7f, -0.6f, -1.9f), InHand(-2.7f, -1.1f, -0.9f), on("os triquetrum", -2.2f, -1.2f, 0.3f, 0.05f)};
    return Band(Taut(loose, beneath, 0.13f, HandAxes()[1] * 0.6f, 29, 0.55f), 1.4f, 1.4f, 0.16f, HandAxes()[1]);
  }).Detail(Fine);
  // A slip to each finger, right under the skin: tendons, vessels and nerves lie beneath it.
  list.Add("aponeurosis palmaris", 330, [=] {
    std::vector<std::vector<Vec>> rows = Finer({{InHand(0.55f, -1.4f, 2.2f), InHand(1.25f, -4.5f, 2.2f), InHand(2.0f, -7.0f, 2.2f), InHand(2.6f, -9.2f, 2.0f)},
                                                {InHand(0.25f, -1.35f, 2.2f), InHand(0.45f, -4.5f, 2.2f), InHand(0.6f, -7.1f, 2.2f), InHand(0.6f, -9.4f, 2.0f)},
                                                {InHand(-0.05f, -1.35f, 2.2f), InHand(-0.45f, -4.5f, 2.2f), InHand(-0.9f, -7.0f, 2.2f), InHand(-1.3f, -9.0f, 2.0f)},
                                                {InHand(-0.35f, -1.4f, 2.2f), InHand(-1.15f, -4.4f, 2.2f), InHand(-2.0f, -6.4f, 2.2f), InHand(-2.8f, -8.1f, 2.0f)}}, 0.6f);
    for (std::vector<Vec>& row : rows)
      for (Vec& at : row) at = UnderForm(at, 0.06f);
    return Sheet(rows, {.thickness = 0.14f, .profile = Slips(4, 0.62f)});
  }).Detail(Fine);
}

void AddHipAndKnee(ShapeList& list) {
  const Vec out = glm::normalize(Vec(0.80f, -0.42f, 0.36f));
  list.Add("labrum acetabuli", 520, [=] { return Lip(Hip + out * 0.95f, out, {0, 1, 0}, 2.8f, 2.8f, 0.36f).Carve(Ball(Hip, 2.41f), 0.12f); });
  list.Add("ligamentum capitis femoris", 120, [] { return Tube({Hip + Vec(-2.35f, 0.1f, -0.4f), Hip + Vec(-2.4f, -0.8f, -0.1f), Hip + Vec(-1.7f, -2.0f, 0.5f)}, 0.2f, 0.28f); }).Detail(Fine);
  // Drawn tight over the joint, from the hip bone to the line between the trochanters.
  const auto onJoint = [](const std::vector<std::vector<Vec>>& loose, const Field& rim = {}) {
    const Field capsule = JoinAll({Capsule(Hip, {13.0f, 88.9f, -0.7f}, 2.7f, 1.8f), FieldOf("labrum acetabuli"), FieldOf("femur")}, 0.7f), joint = rim ? capsule.Join(rim, 0.3f) : capsule;
    std::vector<std::vector<Vec>> rows = Finer(loose, 1);
    for (std::vector<Vec>& row : rows)
      for (size_t i = 1; i + 1 < row.size(); ++i) {
        const float along = float(i) / float(row.size() - 1);
        row[i] = glm::mix(row[i], Onto(joint, row[i], 0.2f), Smooth(0, 0.35f, along));
      }
    return rows;
  };
  list.Add("ligamentum iliofemorale", 260, [=] {
    // An inverted Y: between its two limbs the capsule is thin.
    const auto limbs = [](float along, float across) { return Mix(0.6f, 1, Smooth(0, 0.2f, std::min(across, 1 - across))) * Mix(1, -0.4f, Smooth(0.3f, 0.6f, along) * Smooth(0.22f, 0.08f, std::abs(across - 0.5f))); };
    return Capsular(Sheet(onJoint({{Hip + Vec(2.2f, 2.95f, 2.5f), Hip + Vec(3.8f, 1.9f, 1.4f), Hip + Vec(5.3f, -0.3f, 0.5f)}, {Hip + Vec(1.8f, 2.5f, 4.3f), Hip + Vec(3.4f, 0.8f, 2.8f), Hip + Vec(5.1f, -1.6f, 0.7f)}, {Hip + Vec(1.1f, 2.3f, 4.4f), Hip + Vec(2.5f, -1, 3.1f), Hip + Vec(4.4f, -4, 0.8f)}, {Hip + Vec(0.5f, 2, 3.6f), Hip + Vec(1.6f, -1.9f, 3), Hip + Vec(3.4f, -5.1f, 0.3f)}}), {.thickness = 0.42f, .profile = limbs}), {"femur", "os coxae"}, 0.0f);
  });
  // It closes the capsule between the one before and the socket's lower rim.
  list.Add("ligamentum pubofemorale", 220, [=] {
    const auto onPelvis = [](float x, float y, float z) { return Onto(FieldOf("os coxae"), Hip + Vec(x, y, z), 0.05f); };
    return Capsular(Sheet(onJoint({{onPelvis(0.3f, 1.6f, 3.8f), Hip + Vec(1.4f, -1.6f, 3.0f), Hip + Vec(3.3f, -4.8f, 0.5f)}, {Hip + Vec(-1.9f, -0.6f, 3.7f), Hip + Vec(-0.1f, -2.2f, 2.9f), Hip + Vec(2.9f, -4.2f, 0.2f)}, {onPelvis(-1.8f, -1.7f, 2.9f), Hip + Vec(-0.2f, -2.9f, 1.6f), Hip + Vec(2.6f, -4.1f, -0.4f)}}), {.thickness = 0.32f, .edge = 0.6f}), {"femur", "os coxae"}, 0.0f);
  }).Detail(Fine);
  // Behind the joint and over its top, forwards to the greater trochanter.
  list.Add("ligamentum ischiofemorale", 240, [=] {
    const auto onPelvis = [](float x, float y, float z) { return Onto(FieldOf("os coxae"), Hip + Vec(x, y, z), 0.05f); };
    const auto inNeck = [](float x, float y, float z) { return Onto(FieldOf("femur"), Hip + Vec(x, y, z), -0.08f); };
    return Capsular(Sheet(onJoint({{Hip + Vec(-1, -2.4f, -3.0f), Hip + Vec(1.3f, -1.9f, -2.8f), Hip + Vec(3.0f, -1.1f, -2.2f), inNeck(3.7f, -1.0f, -1.4f)}, {onPelvis(0.2f, 0.0f, -3.4f), Hip + Vec(1.9f, 0.3f, -2.7f), Hip + Vec(3.4f, 0.5f, -1.6f), inNeck(4.0f, -0.1f, -0.7f)}, {onPelvis(1.5f, 2.3f, -2.2f), Hip + Vec(2.6f, 2.1f, -1.5f), Hip + Vec(3.6f, 1.5f, -0.3f), inNeck(4.2f, 0.3f, 0.3f)}, {onPelvis(2.3f, 2.8f, 1.3f), Hip + Vec(3.1f, 2.3f, 1.1f), Hip + Vec(3.9f, 1.4f, 0.7f), inNeck(4.3f, 0.3f, 0.6f)}}, FieldOf("os coxae")), {.thickness = 0.28f, .edge = 0.6f}), {"femur", "os coxae"}, 0.0f);
  }).Detail(Fine);

  AddMuscle(list, "tractus iliotibialis", 420, [] {
    // It lies right under the skin, the thigh's and not the arm's, and narrows towards the knee.
    std::vector<std::vector<Vec>> rows(3);
    for (int r = 0; r < 3; ++r) {
      rows[size_t(r)].push_back(Onto(FieldOf("os coxae"), IliacCrest + Vec(0.8f, -0.6f, 0.8f + 2.2f * float(1 - r)), 0.1f));
      for (const Vec at : {Vec(1.9f, 100, -0.4f), Vec(2.0f, 94, -1.1f), Vec(2.3f, 86, -0.6f), Vec(2.3f, 76, 0), Vec(2.0f, 66, 0.1f), Vec(1.5f, 58, 0.2f)}) {
        const float z = at.z + at.x * float(1 - r);
        rows[size_t(r)].push_back(FormPoint({19, at.y, z * 1.4f}, {9, at.y, z * 0.6f}, 0.42f));
      }
      // Close over the outer side of the joint.
      rows[size_t(r)].push_back(Onto(FieldOf("femur"), ByKnee(5.5f, 3.4f, 0.5f + 1.0f * float(1 - r)), 0.3f));
      rows[size_t(r)].push_back(Onto(FieldOf("tibia"), ByKnee(5.0f, -0.9f, 1.0f + 0.75f * float(1 - r)), 0.25f));
      rows[size_t(r)].push_back(Onto(FieldOf("tibia"), ByKnee(3.0f, -2.6f, 1.6f + 0.55f * float(1 - r)), 0.06f));
    }
    return Layer{rows, {.thickness = 0.36f, .edge = 0.8f}};
  }).Painted(PainterFor("ligament")).Detail(0.12f);
  list.Add("membrana interossea cruris", 230, [] {
    const std::vector<Vec> inner = {ByKnee(1.2f, -6.5f, -1.3f), {9.2f, 33, -1.1f}, {8.8f, 22, -1.6f}, ByAnkle(1.0f, 3.7f, 0.1f)}, outer = {ByKnee(3.1f, -6.5f, -2.4f), {11.3f, 33, -2.7f}, {10.8f, 22, -3.2f}, ByAnkle(2.6f, 3.7f, -0.7f)};
    std::vector<std::vector<Vec>> rows;
    for (float t = 0; t <= 1; t += 0.25f) {
      std::vector<Vec>& row = rows.emplace_back();
      for (size_t i = 0; i < inner.size(); ++i) row.push_back(glm::mix(inner[i], outer[i], t));
      // Its ends are hollowed out: above, a vessel passes over it to the front.
      const float hollow = 4 * t * (1 - t);
      row.front().y -= 1.6f * hollow, row.back().y += 0.8f * hollow;
    }
    return Capsular(Sheet(Finer(rows, 1.5f), {.thickness = 0.14f, .edge = 0.9f}), {"tibia", "fibula"}, 0.0f);
  });
}

void AddFoot(ShapeList& list) {
  list.Add("ligamentum deltoideum", 200, [] {
    // A fan from the inner malleolus over the talus to navicular, sustentaculum and the talus' back.
    const auto on = [](const char* bone, Vec at, float lift) { return Onto(FieldOf(bone), at, lift); };
    return Sheet(Finer({{on("tibia", InnerMalleolus + Vec(0.1f, 0.2f, 0.5f), 0), on("talus", InnerMalleolus + Vec(0.3f, -1, 1.8f), 0.12f), on("os naviculare", InnerMalleolus + Vec(0.1f, -2.2f, 2.9f), 0.04f)},
                        {on("tibia", InnerMalleolus + Vec(0, 0.1f, 0), 0), on("talus", InnerMalleolus + Vec(0.2f, -1.3f, 0), 0.14f), on("calcaneus", InnerMalleolus + Vec(0.4f, -2.6f, -0.1f), 0.04f)},
                        {on("tibia", InnerMalleolus + Vec(0.1f, 0.2f, -0.6f), 0), on("talus", InnerMalleolus + Vec(0.4f, -0.9f, -1.6f), 0.12f), on("talus", InnerMalleolus + Vec(1.2f, -1.8f, -2.5f), 0.04f)}}, 0.4f),
                 {.thickness = 0.22f, .edge = 0.7f});
  }).Detail(Fine);
  list.Add("ligamentum talofibulare anterius", 120, [] { return Band({OuterMalleolus + Vec(-0.05f, 0.7f, 0.7f), OuterMalleolus + Vec(-0.5f, 0.7f, 1.9f), OuterMalleolus + Vec(-1.4f, 0.5f, 2.5f)}, 0.6f, 0.8f, 0.2f, {0, 1, 0}); }).Detail(Fine);
  list.Add("ligamentum talofibulare posterius", 120, [] { return Band({OuterMalleolus + Vec(-0.25f, 0.6f, -0.7f), OuterMalleolus + Vec(-1.2f, 0.2f, -1.3f), OuterMalleolus + Vec(-2.4f, -0.3f, -1.4f)}, 0.5f, 0.6f, 0.22f, {0, 1, 0}); }).Detail(Fine);
  list.Add("ligamentum calcaneofibulare", 120, [] { return Band({Onto(FieldOf("fibula"), OuterMalleolus + Vec(0.1f, 0, -0.2f), 0.04f), OuterMalleolus + Vec(-0.2f, -1.1f, -0.8f), Onto(FieldOf("calcaneus"), OuterMalleolus + Vec(-1, -2.2f, -1.3f), 0.04f)}, 0.55f, 0.6f, 0.2f, {0, 0.3f, 1}); }).Detail(Fine);
  list.Add("ligamentum calcaneonaviculare plantare", 120, [] { return Band({InFoot(-1.1f, 3.8f, 1.0f), InFoot(-1.4f, 3.65f, 2.2f), InFoot(-1.5f, 3.8f, 3.5f)}, 1.3f, 1.6f, 0.3f, {1, 0.2f, 0}); }).Detail(Fine);
  list.Add("ligamentum plantare longum", 170, [] {
    // It closes the groove of the cuboid bone, in which a tendon crosses the sole.
    const Field above = Beneath("ligamentum plantare longum");
    const auto below = [&](float x, float z) { return Onto(above, InFoot(x, 1, z), 0.15f); };
    return Band({Onto(FieldOf("calcaneus"), InFoot(0.9f, 1.2f, -1.3f), 0.04f), below(1.4f, 0.7f), below(1.75f, 2.4f), below(2.0f, 4.1f), InFoot(1.85f, 2.6f, 6.3f)}, 1.2f, 3.2f, 0.25f, {1, 0, 0});
  }).Detail(Fine);
  // Y-shaped: from the heel bone over the tendons, to the inner malleolus and to the inner edge of the foot.
  list.Add("retinaculum musculorum extensorum inferius", 300, [] {
    const Field beneath = Beneath("retinaculum musculorum extensorum inferius");
    const auto on = [](const char* bone, Vec at) { return Onto(FieldOf(bone), at, 0.04f); };
    const Vec heel = on("calcaneus", ByAnkle(2.9f, -3.5f, 1.5f)), fork = ByAnkle(0.9f, 0.4f, 5.0f), along(0, 0.55f, -0.83f);
    const auto branch = [&](std::vector<Vec> way, Vec side) { return Band(Taut(way, beneath, 0.06f, glm::normalize(side) * 0.45f), 1.15f, 0.8f, 0.14f, side); };
    return branch({heel, ByAnkle(3.0f, -1.2f, 3.9f), fork, ByAnkle(-1.6f, 0.6f, 4.4f), ByAnkle(-3.2f, 0.2f, 2.6f), on("tibia", InnerMalleolus + Vec(0, 1.4f, 1.4f))}, {0, 0.8f, -0.6f}).Keep(HalfSpace(InnerMalleolus + Vec(0, 0, 1.42f), {0, 0, -1}), 0.03f).Keep(HalfSpace(fork + Vec(0.3f, 0, 0), {1, -0.7f, 0}), 0.03f)  // upright, or it would twist around the malleolus
        .Join(branch({heel, ByAnkle(3.0f, -1.2f, 3.9f), fork, ByAnkle(-1.4f, -1.2f, 5.6f), ByAnkle(-2.8f, -2.2f, 5.2f), on("os naviculare", ByAnkle(-2.9f, -3.6f, 4.0f))}, along), 0.05f);
  }).Detail(Fine);
  AddMuscle(list, "aponeurosis plantaris", 290, [] {
    // Right under the sole, a slip to each toe; the short flexors lie above it.
    const auto row = [](std::vector<Vec2> places) {
      std::vector<Vec> points;
      for (Vec2 at : places) points.push_back(FormPoint(InFoot(at.x, -2, at.y), InFoot(at.x, 5, at.y), 0.38f));
      return points;
    };
    std::vector<std::vector<Vec>> ways = {row({{-0.7f, -3.8f}, {-0.5f, 1.0f}, {-0.5f, 5.0f}, {-0.9f, 8.8f}, {-1.3f, 12.4f}}), row({{-0.5f, -3.9f}, {0.0f, 1.0f}, {0.4f, 5.0f}, {0.7f, 8.8f}, {0.9f, 12.9f}}), row({{-0.25f, -4.0f}, {0.5f, 1.0f}, {1.25f, 5.0f}, {1.9f, 8.5f}, {2.55f, 12.2f}}), row({{0.0f, -3.9f}, {0.9f, 1.0f}, {2.0f, 5.0f}, {3.1f, 8.0f}, {4.05f, 11.2f}}), row({{0.25f, -3.8f}, {1.3f, 1.0f}, {2.7f, 4.8f}, {4.2f, 7.4f}, {5.4f, 10.0f}})};
    ways[0][4].y += 0.1f;  // over the thick ball of the great toe
    Layer whole{{}, {.thickness = 0.26f, .edge = 0.8f}};
    Flesh slips;
    for (const std::vector<Vec>& way : ways) {
      whole.rows.push_back({Onto(FieldOf("calcaneus"), way[0], 0.05f), way[1], way[2], glm::mix(way[2], way[3], 0.8f)});
      const Strand slip{{{way[2], 0.3f, 0.1f}, {way[3], 0.42f, 0.12f}, {way[4], 0.36f, 0.1f}}, {1, 0, 0}};
      slips = way == ways[0] ? Flesh(slip) : slips.Join(slip);
    }
    return Flesh(whole).Join(slips, 0.1f);
  }).Painted(PainterFor("ligament")).Detail(0.12f);
}

const Shapes shapes([](ShapeList& list) {
  AddArm(list);
  AddHipAndKnee(list);
  AddFoot(list);
});

}  // namespace
}  // namespace sample
