// Capsules, ligaments, menisci and membranes of the limbs.
#include "body/joints/Band.h"
#include "body/joints/Beneath.h"
#include "body/joints/Drawn.h"
#include "body/landmarks.h"
#include "body/muscles/Mimic.h"
#include "body/muscles/Arrangement.h"
#include "body/muscles/Muscle.h"
#include "body/surface/Skin.h"
#include "body/vessels/Vessel.h"
#include "sculpt/Shape.h"

namespace sample {
namespace {

using namespace mark;

// Tendons are seen through the bands that hold them down.
constexpr Veil OverTendons{.relief = 1.5f, .tint = 0.12f, .soft = 0.25f, .deepest = 0.6f};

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

// A flat band that holds tendons down: each of its fibres is drawn tight over what lies beneath, and grows into the bones at both ends.
// `way` is that of its middle. A branch begins in its `stem`.
Field HeldDown(const std::vector<Vec>& way, const Field& beneath, Vec side, float width, size_t places, float nearVein = 1.1f, const Field& stem = {}) {
  constexpr int Fibres = 5;
  constexpr float Thickness = 0.13f, Lift = 0.08f, Sunk = 0.06f, Sagging = 0.45f, Deepest = 0.14f;
  std::vector<std::vector<Vec>> rows;
  for (int i = 0; i < Fibres; ++i) {
    std::vector<Vec> loose;
    for (size_t k = 0; k < way.size(); ++k) {
      const bool isEnd = k == 0 || k + 1 == way.size();
      loose.push_back(way[k] + glm::normalize(side) * ((isEnd ? 0.75f : 1) * width * (float(i) / (Fibres - 1) - 0.5f)));
    }
    loose.front() = Onto(stem ? stem : beneath, loose.front(), -Sunk);
    loose.back() = Onto(beneath, loose.back(), -Sunk);
    std::vector<Vec>& row = rows.emplace_back(Taut(loose, beneath, Lift, glm::normalize(side) * (0.2f * width), places, nearVein));
    // Between the tendons it gives way a little, so that one sees them beneath it.
    for (size_t k = 1; k + 1 < row.size(); ++k)
      if (const float gap = beneath(row[k]) - Lift; gap > 0) row[k] -= SkinNormal(row[k]) * std::min(Sagging * gap, Deepest);
  }
  const auto thinner = [=](float along, float across) {
    return Mix(0.4f, 1, Smooth(0, 0.15f, std::min(along, 1 - along))) * Mix(0.6f, 1, Smooth(0, 0.2f, std::min(across, 1 - across)));
  };
  return Sheet(rows, {.thickness = Thickness, .profile = thinner});
}

// A band so thin that it is darker wherever none of these tendons lies right beneath it.
Painter ThinOver(const std::vector<const char*>& tendons) {
  return [own = PainterFor("aponeurosis"), tendons](Vec p, Vec normal, const FieldNode& body) {
    constexpr float Near = 0.12f, Far = 0.5f;
    const Vec left(std::abs(p.x), p.y, p.z);
    float away = Far;
    for (const char* id : tendons) away = std::min(away, FieldOf(id)(left));
    Paint paint = own(p, normal, body);
    paint.colour *= glm::mix(Vec(0.97f, 0.95f, 0.92f), Vec(0.74f, 0.68f, 0.6f), Smooth(Near, Far, away));
    return paint;
  };
}

// A membrane from one bone to the other, through these lines beside them. Its fibres run down from the first to the second; its upper border is hollowed out.
Field BetweenBones(const char* first, const std::vector<Vec>& byFirst, const char* second, const std::vector<Vec>& bySecond, float hollow) {
  constexpr float Sunk = 0.15f, Slant = 0.09f, Step = 0.03f, Farthest = 1.5f;  // coarse bones lie deeper in places
  constexpr int Fibres = 21, Places = 5;
  const auto into = [](const char* bone, Vec at, Vec way) {
    for (float gone = 0; gone < Farthest && FieldOf(bone)(at) > -Sunk; gone += Step) at += Step * way;
    return at;
  };
  std::vector<std::vector<Vec>> rows;
  for (int i = 0; i < Fibres; ++i) {
    const float along = float(i) / (Fibres - 1), lower = std::min(along + Slant * Smooth(0, 0.2f, std::min(along, 1 - along)), 1.f);
    const Vec a = CurveAt(byFirst, along), b = CurveAt(bySecond, lower), middle = 0.5f * (a + b), way = glm::normalize(b - a);
    const Vec from = into(first, glm::mix(a, middle, 0.5f), -way), to = into(second, glm::mix(b, middle, 0.5f), way);
    std::vector<Vec>& row = rows.emplace_back();
    for (int k = 0; k < Places; ++k) {
      const float across = float(k) / (Places - 1);
      row.push_back(glm::mix(from, to, across) - Vec(0, hollow * Smooth(0.15f, 0, along) * 4 * across * (1 - across), 0));
    }
  }
  const auto thinner = [](float, float along) { return Mix(0.6f, 1, Smooth(0, 0.08f, std::min(along, 1 - along))); };
  return Capsular(Sheet(rows, {.thickness = 0.14f, .profile = thinner}), {first, second}, -Sunk);
}

void AddArm(ShapeList& list) {
  // Its upper border runs down to the ulna; below it reaches the joint between the two bones.
  AddLigament(list, "membrana interossea antebrachii", 230, {"ulna", "radius"}, [](const Field&) {
    return BetweenBones("radius", {{24.35f, 104.3f, -2.9f}, {25.6f, 99.0f, -2.9f}, {26.7f, 94.0f, -2.6f}, InHand(0.04f, 3.86f, -0.41f), InHand(-0.6f, 2.2f, -0.4f), InHand(-0.8f, 1.1f, -0.4f)},
                        "ulna", {{22.45f, 102.7f, -4.2f}, {23.1f, 99.0f, -3.9f}, {24.1f, 94.0f, -3.3f}, InHand(-1.93f, 3.74f, -1.13f), InHand(-1.5f, 2.2f, -0.8f), InHand(-1.3f, 1.1f, -0.65f)}, 0);
  }, 0).Painted(PainterFor("interosseous")).Detail(0.07f);

  // Both run from the radius over the first row of the wrist, as strong parts of its capsule.
  const auto on = [=](const char* bone, float x, float y, float z, float lift) { return Onto(FieldOf(bone), InHand(x, y, z), lift); };
  const auto overWrist = [](const std::vector<std::vector<Vec>>& fibres) {
    static const Field skin = DrawnOver(JoinAll({FieldOf("radius"), FieldOf("ulna"), FieldOf("os scaphoideum"), FieldOf("os lunatum"), FieldOf("os triquetrum"), FieldOf("os capitatum")}), InHand(0, -0.7f, 0), 3.4f, 1.6f);
    return StripOf(skin, fibres, 0.12f);
  };
  AddLigament(list, "ligamentum radiocarpale palmare", 200, {"radius", "os scaphoideum", "os lunatum", "os triquetrum", "os capitatum"}, [=](const Field&) {
    return overWrist({{InHand(1.9f, 0.8f, 1.2f), InHand(1.1f, -0.6f, 1.3f), InHand(0.5f, -2.3f, 1.2f)}, {InHand(0.8f, 1.0f, 1.2f), InHand(0.2f, -0.6f, 1.3f), InHand(0.1f, -2.3f, 1.2f)}, {InHand(-0.6f, 0.9f, 1.2f), InHand(-0.9f, -0.5f, 1.3f), InHand(-0.6f, -2.0f, 1.2f)}});
  }, 0).Sharp(30);
  AddLigament(list, "ligamentum radiocarpale dorsale", 190, {"radius", "os scaphoideum", "os lunatum", "os triquetrum", "os capitatum"}, [=](const Field&) {
    return overWrist({{InHand(1.6f, 0.7f, -1.4f), InHand(0.2f, -0.8f, -1.4f), InHand(-1.5f, -1.7f, -1.2f)}, {InHand(0.5f, 0.8f, -1.4f), InHand(-0.5f, -0.3f, -1.4f), InHand(-1.8f, -1.3f, -1.2f)}, {InHand(-0.6f, 0.8f, -1.4f), InHand(-1.1f, 0.0f, -1.4f), InHand(-2.1f, -0.9f, -1.0f)}});
  }, 0).Sharp(30);
  // Short bands between the bones of the wrist, and from these to the metacarpals.
  list.Add("ligamenta carpi", 640, [] {
    std::vector<Field> bones;
    for (const char* bone : {"radius", "os scaphoideum", "os lunatum", "os triquetrum", "os pisiforme", "os trapezium", "os trapezoideum", "os capitatum", "os hamatum", "os metacarpi i", "os metacarpi ii", "os metacarpi iii", "os metacarpi iv", "os metacarpi v"}) bones.push_back(FieldOf(bone));
    return TiesBetween(bones, Ellipsoid(Vec(0.2f, -1.7f, 0.2f), {3.6f, 2.3f, 2.0f}).Placed(HandAxes(), Wrist));
  }).Detail(Fine).Sharp(30);
  // Right under the skin.
  const auto under = [=](float x, float y, float z) { return UnderForm(InHand(x, y, z), 0.33f); };
  // On the side of the little finger it leaves room for the ulnar nerve and artery.
  AddLigament(list, "retinaculum musculorum flexorum", 200, {"os scaphoideum", "os trapezium", "os hamatum", "os pisiforme"}, [=](const Field&) {
    constexpr int Fibres = 5;
    constexpr float Width = 1.9f;
    std::vector<std::vector<Vec>> rows;
    for (int i = 0; i < Fibres; ++i) {
      const Vec aside = HandAxes()[1] * (Width * (float(i) / (Fibres - 1) - 0.5f));
      std::vector<Vec>& row = rows.emplace_back();
      for (const Vec at : {InHand(-1.55f, -1.7f, 1.0f), InHand(-1.1f, -1.8f, 1.27f), under(-0.5f, -1.9f, 1.64f), under(0.75f, -1.9f, 1.88f), under(1.85f, -1.8f, 1.48f)}) row.push_back(at + aside);
    }
    return Sheet(rows, {.thickness = 0.2f, .profile = [](float along, float across) { return Mix(0.5f, 1, Smooth(0, 0.12f, std::min(along, 1 - along))) * Mix(0.55f, 1, Smooth(0, 0.3f, std::min(across, 1 - across))); }});
  }, 0.15f).Painted(PainterFor("aponeurosis")).Sharp(30);
  // From the outer edge of the radius over the tendons and around the ulna, below its styloid process.
  AddLigament(list, "retinaculum musculorum extensorum", 340, {"radius", "os triquetrum"}, [=](const Field&) {
    const Field beneath = Beneath("retinaculum musculorum extensorum");
    const std::vector<Vec> loose = {on("radius", 2.0f, 1.1f, 0.85f, 0.05f), InHand(2.9f, 1.1f, 0.3f), InHand(2.7f, 1.0f, -0.7f), InHand(2.2f, 0.9f, -1.5f), InHand(1.4f, 0.8f, -2.1f), InHand(0.0f, 0.3f, -2.2f), InHand(-1.7f, -0.6f, -1.9f), InHand(-2.7f, -1.1f, -0.9f), on("os triquetrum", -2.2f, -1.2f, 0.3f, 0.05f)};
    return HeldDown(loose, beneath, HandAxes()[1], 1.5f, 29, 0.55f);
  }, 0.3f).Showing({"m. extensor digitorum", "m. extensor pollicis longus", "m. extensor carpi radialis longus", "m. extensor carpi radialis brevis", "m. extensor carpi ulnaris", "m. abductor pollicis longus"}, OverTendons).Painted(PainterFor("aponeurosis"));
}

void AddLeg(ShapeList& list) {
  // Below, it goes on into the joint between the two bones; above, a vessel passes over it to the front.
  AddLigament(list, "membrana interossea cruris", 230, {"tibia", "fibula"}, [](const Field&) {
    return BetweenBones("tibia", {ByKnee(1.2f, -7.2f, -1.3f), {9.2f, 33, -1.1f}, {8.8f, 22, -1.6f}, ByAnkle(1.0f, 3.7f, 0.1f), ByAnkle(1.6f, 1.2f, -0.2f)},
                        "fibula", {ByKnee(3.1f, -7.2f, -2.4f), {11.3f, 33, -2.7f}, {10.8f, 22, -3.2f}, ByAnkle(2.6f, 3.7f, -0.7f), ByAnkle(2.5f, 1.2f, -0.8f)}, 1.3f);
  }, 0).Painted(PainterFor("interosseous")).Detail(0.1f);
}

void AddFoot(ShapeList& list) {
  AddLigament(list, "ligamentum deltoideum", 274, {"tibia", "talus", "calcaneus", "os naviculare"}, [](const Field& bones) {
    // A fan from the inner malleolus over the talus to the navicular bone, the shelf of the heel bone and the back of the talus. Below the
    // malleolus it sinks to the bones, where the long flexor of the toes runs over it.
    const auto by = [](float x, float y, float z) { return InnerMalleolus + Vec(x, y, z); };
    return Strap(bones, {{by(0.0f, 0.75f, 0.75f), by(0.1f, -0.4f, 1.5f), by(0.1f, -1.5f, 2.3f), by(0.1f, -2.3f, 3.1f)},
                         {by(-0.15f, 0.55f, 0.35f), by(-0.15f, -0.7f, 0.85f), by(-0.05f, -1.8f, 1.4f), by(0.0f, -2.7f, 1.8f)},
                         {by(-0.2f, 0.45f, 0.0f), by(-0.2f, -0.8f, 0.0f), by(0.45f, -1.7f, 0.0f), by(0.85f, -2.5f, 0.1f)},
                         {by(-0.1f, 0.55f, -0.35f), by(0.0f, -0.5f, -0.7f), by(0.7f, -1.25f, -0.95f), by(0.95f, -2.3f, -1.1f)},
                         {by(0.1f, 0.75f, -0.65f), by(0.5f, -0.2f, -1.3f), by(0.95f, -1.0f, -1.85f), by(1.3f, -1.8f, -2.5f)}}, 0.2f);
  }, 0.4f);
  // Flat bands from the outer malleolus; the one to the heel bone is a cord.
  const auto beside = [](float x, float y, float z) { return OuterMalleolus + Vec(x, y, z); };
  AddLigament(list, "ligamentum talofibulare anterius", 130, {"fibula", "talus"}, [=](const Field& bones) { return Strap(bones, {{beside(0.0f, 0.85f, 0.6f), 0.65f}, {beside(-0.4f, 0.8f, 1.6f), 0.55f}, {beside(-0.9f, 0.7f, 2.1f), 0.58f}, {beside(-1.5f, 0.7f, 2.55f), 0.7f}}, 0.18f, {0, 1, 0}); }, 0.4f);
  AddLigament(list, "ligamentum talofibulare posterius", 140, {"fibula", "talus"}, [=](const Field& bones) { return Strap(bones, {{beside(-0.2f, 0.8f, -0.8f), 0.7f}, {beside(-1.2f, 0.35f, -1.4f), 0.6f}, {beside(-2.0f, 0.0f, -1.6f), 0.65f}, {beside(-2.7f, -0.2f, -1.7f), 0.8f}}, 0.24f, {0, 1, 0}); }, 0.4f);
  AddLigament(list, "ligamentum calcaneofibulare", 160, {"fibula", "calcaneus"}, [=](const Field& bones) { return Strap(bones, {{beside(0.1f, 0.35f, -0.1f), 0.6f}, {beside(-0.15f, -0.7f, -0.6f), 0.5f}, {beside(-0.6f, -1.6f, -1.1f), 0.55f}, {beside(-1.0f, -2.5f, -1.5f), 0.75f}}, 0.26f, {0, 0.3f, 1}); }, 0.4f);
  AddLigament(list, "ligamentum calcaneonaviculare plantare", 160, {"calcaneus", "os naviculare"}, [](const Field& bones) { return Strap(bones, {{InFoot(-1.05f, 3.75f, 0.7f), 1.4f}, {InFoot(-1.3f, 3.6f, 1.6f), 1.4f}, {InFoot(-1.45f, 3.6f, 2.6f), 1.55f}, {InFoot(-1.55f, 3.7f, 3.8f), 1.7f}}, 0.28f, {1, 0.2f, 0}); }, 0.35f);
  AddLigament(list, "ligamentum plantare longum", 170, {"calcaneus", "os cuboideum", "os metatarsi ii", "os metatarsi iii", "os metatarsi iv", "os metatarsi v"}, [](const Field&) {
    // It closes the groove of the cuboid bone, in which a tendon crosses the sole.
    const Field above = Beneath("ligamentum plantare longum");
    const auto below = [&](float x, float z) { return Onto(above, InFoot(x, 1, z), 0.15f); };
    return Band({Onto(FieldOf("calcaneus"), InFoot(0.6f, 1.2f, -2.2f), -0.08f), Onto(FieldOf("calcaneus"), InFoot(0.95f, 1.2f, -1.0f), 0.1f), below(1.4f, 0.7f), below(1.75f, 2.4f), below(2.0f, 4.1f), InFoot(1.85f, 2.6f, 6.5f)}, 0.9f, 3.1f, 0.25f, {1, 0, 0});
  }, 0.3f);
  // Y-shaped: from the heel bone over the tendons, to the inner malleolus and to the inner edge of the foot.
  static const Vec OnHeel = ByAnkle(2.9f, -3.5f, 1.1f), OnMalleolus = InnerMalleolus + Vec(0, 1.7f, 1.3f), OnArch = ByAnkle(-2.9f, -3.6f, 4.0f);
  const auto toEnd = [](Vec p) {
    const Vec left(std::abs(p.x), p.y, p.z);
    return std::min({glm::distance(left, OnHeel), glm::distance(left, OnMalleolus), glm::distance(left, OnArch)}) - 0.3f;
  };
  AddLigament(list, "retinaculum musculorum extensorum inferius", 300, {"calcaneus", "tibia", "os naviculare"}, [](const Field&) {
    const Field beneath = Beneath("retinaculum musculorum extensorum inferius");
    const auto on = [](const char* bone, Vec at) { return Onto(FieldOf(bone), at, 0.04f); };
    // From the outer side it runs on to the malleolus in one bend; the lower branch leaves it over the tendons.
    const Vec heel = on("calcaneus", OnHeel), fork = ByAnkle(0.9f, 0.1f, 4.9f);
    const Field upper = HeldDown({heel, ByAnkle(3.0f, -1.4f, 3.8f), fork, ByAnkle(-1.4f, 1.1f, 4.2f), ByAnkle(-3.1f, 1.4f, 2.6f), on("tibia", OnMalleolus)}, beneath, {0, 0.77f, -0.63f}, 1.05f, 29);
    return upper.Join(HeldDown({fork + Vec(0.5f, -0.1f, 0), ByAnkle(-1.4f, -1.1f, 5.6f), ByAnkle(-2.8f, -2.2f, 5.2f), on("os naviculare", OnArch)}, beneath, {0, 0.55f, -0.83f}, 0.85f, 21, 1.1f, upper), 0.12f);
  }, 0.2f).Showing({"m. tibialis anterior", "m. extensor hallucis longus", "m. extensor digitorum longus"}, {.relief = 2.4f, .tint = 0.35f, .soft = 0.15f, .deepest = 0.6f}).Feathered({"m. tibialis anterior", "m. extensor hallucis longus", "m. extensor digitorum longus", "calcaneus", "talus", "os naviculare", "tibia"}, 0.3f).Painted(RunningOut(ThinOver({"m. tibialis anterior", "m. extensor hallucis longus", "m. extensor digitorum longus"}), 0.9f, toEnd));
}

const Shapes shapes([](ShapeList& list) {
  AddArm(list);
  AddLeg(list);
  AddFoot(list);
});

}  // namespace
}  // namespace sample
