// Ribs and breastbone.
#include "body/landmarks.h"
#include "sculpt/Shape.h"

namespace sample {
namespace {

using namespace mark;

constexpr const char* Numbers[] = {"", "i", "ii", "iii", "iv", "v", "vi", "vii", "viii", "ix", "x", "xi", "xii"};

// Two shallow grooves lead the vessels of the arm across the first rib's upper side. Between them, on its inner border, a
// muscle holds on to a tubercle.
Field UnderArmVessels(const Field& rib) {
  const auto over = [&](float along, float outwards, float lift) {
    const std::vector<Vec> path = RibPath(1);
    const Vec way = CurveAt(path, along + 0.02f) - CurveAt(path, along - 0.02f), out = glm::normalize(glm::cross(way, {0, -1, 0}));
    return Onto(rib, CurveAt(path, along) + out * outwards + Vec(0, 0.6f, 0), lift);
  };
  const auto groove = [&](float along, float radius) {
    const Vec in = over(along, -0.4f, radius - 0.2f), out = over(along, 0.4f, radius - 0.2f);
    return Capsule(in + (in - out), out + (out - in), radius);
  };
  return rib.Join(Ellipsoid(over(0.812f, -0.5f, 0), {0.34f, 0.34f, 0.42f}), 0.35f).Carve(groove(0.75f, 0.75f).Join(groove(0.875f, 0.8f), 0), 0.2f);
}

// The section of a rib's shaft around its middle line, as shares of half its height and half its thickness: flat on the
// inner side, round above, and drawn out to an edge below. Angle 0 points up, a quarter turn inwards.
float FlatBand(float angle, float groove) {
  constexpr int Steps = 12;
  constexpr float Plain[Steps] = {1.0f, 0.93f, 0.71f, 0.62f, 0.72f, 0.98f, 1.06f, 1.02f, 1.03f, 0.98f, 1.06f, 1.1f};
  constexpr float Hollow[Steps] = {0, 0, 0, 0.04f, 0.2f, 0.2f, 0, 0, 0, 0, 0, 0};  // for vessels and nerve
  const float at = angle / 6.2831853f * Steps + Steps;
  const int step = int(at);
  const float share = Smooth(0, 1, at - float(step));
  const auto reach = [=](int i) { return Plain[i % Steps] - groove * Hollow[i % Steps]; };
  return Mix(reach(step), reach(step + 1), share);
}

Field Rib(int number) {
  const std::vector<Vec> path = RibPath(number);
  const float height = 0.5f * RibHeight(number) * (number > 2 && number < 10 ? 1.07f : 1);  // a bit beyond the muscles that end in it
  const float lean = -RibLean(number) - (number == 3 ? 8.f : number == 4 ? 5.f : 0);
  const float thick = number == 1 ? 0.26f : 0.36f;
  const bool first = number == 1;  // its neck leaves room for the nerve before it
  const Vec neck = glm::mix(path[0], path[1], 0.5f) + (first ? Vec(0, 0.12f, -0.15f) : Vec(0));
  std::vector<Station> stations = {{path[0], 0.52f, 0.5f, 0}, {neck, first ? 0.36f : 0.42f, first ? 0.29f : 0.34f, 0}, {path[1], 0.55f, 0.46f, lean * 0.3f}};
  for (size_t i = 2; i < path.size(); ++i) {
    const bool end = i + 1 == path.size();
    stations.push_back({path[i], height * (end && number < 11 ? 0.98f : end ? 0.55f : 1), end && number < 11 ? thick * 1.25f : thick, lean});
  }
  const auto section = [number](float angle, float along) {
    if (number == 1 || number > 9) return 1.f;  // the lowest ones are slender anyway
    const float flat = Smooth(0.1f, 0.24f, along) * Mix(1, 0.2f, Smooth(0.86f, 0.97f, along));
    return Mix(1, FlatBand(angle, number < 3 ? 0 : 1 - Smooth(0.6f, 0.8f, along)), flat);
  };
  const Field body = Sweep(stations, {.side = {0, 1, 0}, .ends = 0.35f, .profile = section});
  const Field head = Ellipsoid(path[0] + glm::normalize(path[1] - path[0]) * 0.12f, Vec(0.38f, 0.5f, 0.44f));
  const Field rib = number > 10 ? body.Join(head, 0.2f) : body.Join(head, 0.2f).Join(Ball(path[1] + Vec(0.05f, 0, -0.22f), 0.42f), 0.3f);
  // A shallow facet, where it leans on the process.
  // Before the neck of the first one runs the lowest root of the arm's nerves.
  return (number == 1 ? UnderArmVessels(rib).Carve(Capsule({2.2f, 144.65f, -3.78f}, {3.9f, 145.35f, -3.78f}, 0.2f), 0.1f) : rib).Carve(FieldOf(Vertebra(number + 7).id).Grown(-0.22f), 0.04f);
}

Field Sternum() {
  // Drawn flat, then bent to the line of the chest.
  const auto at = [](float y) { return CurveAt({JugularNotch, {0, 139.12f, 4.45f}, {0, 136.24f, 5.55f}, {0, 133.36f, 6.22f}, {0, 130.48f, 6.88f}, SternumEnd}, (JugularNotch.y - y) / (JugularNotch.y - SternumEnd.y)); };
  // A shield above, a blade below that is broadest in its lower third; a little wider wherever a cartilage sits.
  const Field blade = Sweep({{at(142.2f), 2.4f, 0.6f}, {at(141.3f), 3.05f, 0.6f}, {at(140.6f), 3.0f, 0.56f}, {at(139.7f), 2.45f, 0.5f}, {at(138.6f), 1.95f, 0.46f}, {at(137.5f), 1.9f, 0.48f}, {at(136.1f), 1.48f, 0.42f}, {at(134.6f), 1.8f, 0.42f},
                             {at(133.3f), 1.6f, 0.4f}, {at(132.0f), 2.02f, 0.42f}, {at(131.0f), 1.84f, 0.41f}, {at(130.0f), 2.14f, 0.42f}, {at(129.3f), 1.95f, 0.4f}, {at(128.6f), 1.85f, 0.38f}, {at(127.8f), 1.1f, 0.33f}},
                            {.ends = 0.5f, .square = 3});
  const Field tip = Sweep({{SternumEnd + Vec(0, 0.9f, -0.25f), 0.8f, 0.2f}, {SternumEnd + Vec(0, -0.2f, 0), 0.74f, 0.22f}, {{0, 126.4f, 7.6f}, 0.6f, 0.2f}, {{0, 125.5f, 7.66f}, 0.62f, 0.18f}, {{0, 124.9f, 7.64f}, 0.5f, 0.17f}, {XiphoidTip + Vec(0, 0.1f, 0), 0.3f, 0.15f}}, {.square = 2.3f});
  // Shallow seats for the cartilages.
  std::vector<Field> seats;
  for (int i = 1; i <= 6; ++i) {
    const Vec seat = CostalCartilagePath(i).back() + Vec(i == 1 ? 0.3f : 0, 0, 0);
    seats.push_back(Capsule(seat + Vec(0.8f, 0, -1), seat + Vec(0.8f, 0, 1), 0.75f));
  }
  // In front its pieces are slightly hollow, between low ridges where they have grown together; the highest is the angle below the shield.
  const auto relief = [at](Vec p) {
    const auto hill = [](float from, float half) { return std::exp(-from * from / (half * half)); };
    const float front = Smooth(0, 0.25f, p.z - at(p.y).z);
    if (front <= 0 || p.y < 127) return 0.f;
    float ridges = 0.13f * hill(p.y - SternalAngle.y, 0.34f);
    for (int rib = 3; rib <= 5; ++rib) ridges += 0.09f * hill(p.y - CostalCartilagePath(rib).back().y, 0.24f);
    return front * (ridges * hill(p.x, 1.7f) - 0.11f * hill(p.x, p.y > SternalAngle.y ? 1.5f : 1.0f) * Smooth(127.6f, 128.6f, p.y) * Smooth(142.0f, 141.0f, p.y));
  };
  return blade.Join(tip, 0.3f)
      .Carve(Capsule({0, 143.1f, 1.6f}, {0, 142.7f, 4.4f}, 1.25f), 0.3f)
      .Carve(Ellipsoid(SternoclavicularJoint + Vec(0.55f, 0.55f, 0.1f), {1.15f, 0.95f, 1.1f}).Symmetric(), 0.2f)
      .Carve(JoinAll(seats).Symmetric(), 0.08f)
      .Ridged(relief, 0.14f);
}

const Shapes shapes([](ShapeList& list) {
  for (int i = 1; i <= 12; ++i) list.Add(std::string("costa ") + Numbers[i], i < 11 ? 734 : 450, [i] { return Rib(i); }).Detail(0.08f);
  list.Add("sternum", 1500, Sternum);
});

}  // namespace
}  // namespace sample
