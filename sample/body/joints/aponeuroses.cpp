// The triangular sheets under the skin of palm and sole, whose fibres part into a slip for each finger or toe.
#include <cmath>

#include "body/joints/Band.h"
#include "body/landmarks.h"
#include "body/muscles/AroundFinger.h"
#include "body/muscles/Muscle.h"
#include "body/surface/Skin.h"
#include "sculpt/Shape.h"

namespace sample {
namespace {

using namespace mark;

// Shares are those of its length, from the tip on.
struct Fan {
  std::vector<std::vector<Vec>> rays;  // the middle of each slip, from the tip of the triangle on
  Field stem, ground;                  // what its tip grows out of, and what the slips sink into
  std::function<Vec(Vec at)> level;    // the place of the sheet above or below this one
  float arches;                        // from there on the slips are free: cross fibres bridge the gaps with arches
  float thickness;
  float tip = 0.09f;  // so far it rises out of the stem
  bool isForked = true;  // each slip parts around the tendons that it lies on
};

constexpr float Beyond = 0.2f;     // so far the outer slips reach beyond their middle, as a share of the way between two
constexpr float Broadest = 0.62f;  // along the fibres

// Where a place of the fan lies among its rays: 0 on the first, 1 on the second.
float Among(size_t rays, float across) { return Mix(-Beyond, float(rays - 1) + Beyond, across); }

Field Spread(const Fan& fan) {
  constexpr int Places = 23, ToEachRay = 8;
  constexpr float Sunk = 0.045f, Arch = 0.12f, Free = 0.21f, Last = 0.17f, Edge = 0.05f, Gone = -0.6f, ForkFrom = 0.86f, Least = 0.09f;  // a thinner rim frays
  const float widest = fan.isForked ? 0.1f : -0.1f, rim = std::max(0.45f, Least / fan.thickness);
  const size_t count = fan.rays.size();
  const int rows = int(count) * ToEachRay;
  const float sinks = fan.arches + 0.06f;
  std::vector<std::vector<Vec>> net;
  for (int i = 0; i <= rows; ++i) {
    const float at = Among(count, float(i) / float(rows));
    const size_t ray = size_t(std::clamp(int(at), 0, int(count) - 2));
    std::vector<Vec>& row = net.emplace_back();
    for (int k = 0; k < Places; ++k) {
      const float along = float(k) / (Places - 1);
      const Vec place = fan.level(glm::mix(CurveAt(fan.rays[ray], along), CurveAt(fan.rays[ray + 1], along), at - float(ray)));
      const Field& in = along < 0.5f ? fan.stem : fan.ground;
      row.push_back(glm::mix(place, Onto(in, place, -Sunk), std::max(Smooth(fan.tip, 0, along), Smooth(sinks, 1, along))));
    }
  }
  const auto there = [=, arches = fan.arches](float along, float across) {
    const float at = Among(count, across), beside = std::abs(at - std::round(std::clamp(at, 0.f, float(count - 1))));
    const float open = std::clamp((along - arches) / Arch, 0.f, 1.f);
    const float half = open > 0 ? Mix(0.5f, Free, std::sqrt(open * (2 - open))) - (Free - Last) * Smooth(arches + Arch, 1, along) : 1;
    const float fork = Mix(-2 * Edge, widest, Smooth(ForkFrom, 1, along));
    const float thin = Mix(1, 0.4f, std::max(Smooth(fan.tip, 0, along), Smooth(sinks, 1, along))) * Mix(rim, 1, Smooth(0, 0.08f, std::min(across, 1 - across)));
    return Mix(Gone, thin, Smooth(half + Edge, half - Edge, beside) * Smooth(fork - Edge, fork + Edge, beside));
  };
  return Sheet(net, {.thickness = fan.thickness, .profile = there, .broadest = Broadest});
}

// Its fibres fan out into the slips. Between these, others run across.
Painter Fanned(const std::vector<std::vector<Vec>>& rays, float arches) {
  constexpr float Shortest = 5;  // what is shorter are the rings on the fingers
  const float apart = glm::distance(CurveAt(rays.front(), Broadest), CurveAt(rays.back(), Broadest)) / float(rays.size() - 1);
  return [=, own = PainterFor("aponeurosis")](Vec p, Vec normal, const FieldNode& body) {
    const Grain grain = body.GrainAt(p);
    Paint paint = own(p, normal, body);
    const float ray = grain.across / apart - Beyond, between = 2 * std::abs(ray - std::round(ray)) + 0.5f * Streaks(p, grain, 0.3f, 91);
    const float crossed = grain.length < Shortest ? 0 : Smooth(0.35f, 0.75f, between) * Smooth(arches - 0.38f, arches - 0.08f, grain.along) * Smooth(arches + 0.14f, arches + 0.06f, grain.along);
    const float lines = Noise(Vec(grain.along * grain.length / 0.12f, grain.across / 1.8f, 0.5f), 92);
    const float thin = grain.length < Shortest ? 0 : Smooth(0.25f, 0.8f, between) * Smooth(0.05f, 0.3f, grain.along) * Smooth(arches, arches - 0.15f, grain.along);
    paint.colour = glm::mix(paint.colour, Colour("B08F80"), 0.5f * thin);  // there the flesh shines through
    paint.colour = glm::mix(paint.colour, Colour("CFC4AE") * (1 + 0.22f * lines), 0.6f * crossed);
    paint.height += 0.015f * crossed * (lines - 1);
    return paint;
  };
}

std::vector<std::vector<Vec>> InPalm() {
  const Vec front = HandAxes()[2], across = HandAxes()[0];
  std::vector<std::vector<Vec>> rays;
  for (int ray = 2; ray <= 5; ++ray) {
    const auto j = FingerJoints(ray);
    const float aside = 3.5f - float(ray);
    rays.push_back({InHand(0.05f + 0.42f * aside, -0.45f - 0.6f * std::abs(aside), 2.2f), InHand(0.05f + 0.8f * aside, -4.3f, 2.2f), glm::mix(j[0], j[1], 0.8f) + front * 1.5f - across * (0.2f * aside), glm::mix(j[1], j[2], 0.3f) + front * 1.2f});
  }
  return rays;
}

// The sheath that holds the flexors' tendons to a finger, from the end of the slip over the last joint. Its fibres arch from one edge of
// the bones to the other and sink into them.
Field FingerSheath(int ray, const Field& tendons) {
  constexpr float From = 1.28f, To = 3.5f, Step = 0.4f, Lift = 0.13f, Highest = 1.8f, Square = 0.8f, Share = 0.85f, Edge = 0.16f, Thickness = 0.12f, Sunk = 0.12f, Closes = 0.45f, Narrow = 0.5f, Opens = 0.2f, AtMouth = 0.8f, EdgeAtMouth = 0.27f;
  constexpr int Arch = 9;
  const std::vector<AroundFinger> places = PlacesAround(ray, From, To, Step);
  std::vector<float> tops;
  for (const AroundFinger& place : places) {
    float& top = tops.emplace_back(Highest);
    while (top > Edge && tendons(place.at - place.back * top) > Lift) top -= 0.02f;
  }
  const std::vector<float> own = tops;
  for (int round = 0; round < 12; ++round)  // drawn tight
    for (size_t i = 1; i + 1 < tops.size(); ++i) tops[i] = std::max(tops[i], 0.5f * (tops[i - 1] + tops[i + 1]));
  std::vector<std::vector<Vec>> fibres;
  for (size_t i = 0; i < places.size(); ++i) {
    const AroundFinger& place = places[i];
    const float closed = Smooth(Closes, 0, To - place.along);  // with the deep tendon it runs out on the last bone
    const float half = place.half * Share * Mix(1, Narrow, closed) * Mix(AtMouth, 1, Smooth(0, Opens, place.along - From)), top = Mix(tops[i], own[i], closed);
    const float open = Smooth(0, Opens, place.along - From), edge = Mix(EdgeAtMouth, Edge, open), sunk = Sunk * open;  // beside its mouth tendons run to the back of the finger
    const auto at = [&](float aside, float out) { return place.at + place.side * aside - place.back * out; };
    std::vector<Vec>& fibre = fibres.emplace_back(std::vector<Vec>{at(half - sunk, edge - 0.5f * sunk - 0.02f)});
    for (int k = 0; k < Arch; ++k) {
      const float angle = 3.14159f * float(k) / (Arch - 1), side = std::cos(angle);
      fibre.push_back(at(std::copysign(std::pow(std::abs(side), Square), side) * half, Mix(edge, top, std::pow(std::sin(angle), Square))));
    }
    fibre.push_back(at(sunk - half, edge - 0.5f * sunk - 0.02f));
  }
  return Sheet(fibres, {.thickness = Thickness, .edge = 0.8f});
}

std::vector<std::vector<Vec>> InSole() {
  std::vector<std::vector<Vec>> rays;
  for (int ray = 1; ray <= 5; ++ray) {
    const auto j = ToeJoints(ray);
    const float aside = float(ray) - 3;
    rays.push_back({InFoot(-0.2f + 0.4f * aside, 0, -4.6f), InFoot(0.55f + 0.64f * aside, 0, 1.0f), InFoot(1.15f + 0.95f * aside, 0, 5.0f), glm::mix(j[0], j[1], 0.85f), glm::mix(j[1], j[2], ray == 1 ? 0.1f : 0.25f)});
  }
  return rays;
}

const Shapes shapes([](ShapeList& list) {
  constexpr float PalmArches = 0.68f, SoleArches = 0.7f;
  list.Add("aponeurosis palmaris", 1080, [] {
    const Field tendons = JoinAll({FieldOf("m. flexor digitorum superficialis"), FieldOf("m. flexor digitorum profundus")}, 0.1f).Keep(Ball(InHand(0, -9, 0), 8)).Cached(0.08f);
    std::vector<Field> sheaths;
    for (int ray = 2; ray <= 5; ++ray) sheaths.push_back(FingerSheath(ray, tendons));
    const Field onFingers = JoinAll(sheaths);
    return Spread({InPalm(), FieldOf("m. palmaris longus").Join(FieldOf("retinaculum musculorum flexorum"), 0.2f), tendons.Join(onFingers).Grown(0.02f), [](Vec at) { return UnderForm(at, 0.07f); }, PalmArches, 0.13f, 0.065f, false}).Join(onFingers, 0.06f);
  }).Painted(Fanned(InPalm(), PalmArches)).LitAs([] { return FieldOf("m. palmaris longus").Join(FieldOf("m. flexor digitorum superficialis")); }, 0.1f).Showing({"m. flexor digitorum superficialis", "m. flexor digitorum profundus", "mm. lumbricales manus", "m. adductor pollicis"}, {.relief = 1.4f, .tint = 0.3f, .soft = 0.25f, .deepest = 0.9f}).Detail(Fine).Sharp(30);
  // It shares the room with the muscles of the sole, which lie on it.
  AddMuscle(list, "aponeurosis plantaris", 560, [] {
    constexpr float Fat = 0.36f, Tendons = 0.4f, Tuber = 0.94f, Slope = 0.058f;
    // Drawn tight from the heel bone's tuber, under the muscles.
    const auto level = [](Vec at) {
      const Vec onFat = FormPoint(Vec(at.x, -2, at.z), Vec(at.x, 5, at.z), Fat);
      return Vec(onFat.x, std::max(onFat.y, Tuber - Slope * (at.z - InFoot(0, 0, -4.6f).z)), onFat.z);
    };
    std::vector<Field> toes;
    for (const char* bone : {"os metatarsi i", "os metatarsi ii", "os metatarsi iii", "os metatarsi iv", "os metatarsi v", "phalanx proximalis hallucis", "phalanx proximalis digiti secundi pedis", "phalanx proximalis digiti tertii pedis", "phalanx proximalis digiti quarti pedis", "phalanx proximalis digiti minimi pedis"}) toes.push_back(FieldOf(bone));
    return Flesh(Spread({InSole(), FieldOf("calcaneus"), JoinAll(toes, 0.3f).Grown(Tendons).Cached(0.1f), level, SoleArches, 0.2f}));
  }).Painted(Fanned(InSole(), SoleArches)).LitAs([] { return FieldOf("calcaneus"); }, 0.1f).Detail(0.08f);
});

}  // namespace
}  // namespace sample
