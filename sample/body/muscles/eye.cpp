// Muscles of the eye: flat bands that lie on the eyeball where they come to it.
#include "body/landmarks.h"
#include "body/muscles/Muscle.h"

namespace sample {
namespace {

using namespace mark;

constexpr float Radius = 1.2f;  // of the eyeball

struct Place {
  Vec at;
  float width;        // half the breadth
  float lift = 0.02f;  // the least distance of the middle from the eyeball: more above another muscle
};

// Through the places, and around the eyeball. `share` is the tendon's part of the length; it may melt into the eyeball.
Field Band(const std::vector<Place>& places, float belly, float share, bool melts) {
  constexpr int Parts = 6;
  const float tendon = melts ? 0.08f : 0.1f, edge = melts ? 0.5f : 0.8f, end = melts ? 0.3f : 1;
  std::vector<Vec> middle;
  for (const Place& place : places) middle.push_back(place.at);
  std::vector<Place> way;
  const size_t last = Parts * (places.size() - 1);
  for (size_t i = 0; i <= last; ++i) {
    const Place &from = places[i / Parts], &to = places[std::min(i / Parts + 1, places.size() - 1)];
    const float t = float(i % Parts) / Parts;
    way.push_back({CurveAt(middle, float(i) / float(last)), Mix(from.width, to.width, t), Mix(from.lift, to.lift, t)});
  }
  const auto fromEye = [](Vec p, float distance) { return Eye + glm::normalize(p - Eye) * distance; };
  for (Place& place : way) place.at = fromEye(place.at, std::max(glm::distance(place.at, Eye), Radius + place.lift));
  std::vector<std::vector<Vec>> rows(5);
  for (size_t i = 0; i <= last; ++i) {
    const Vec run = way[std::min(i + 1, last)].at - way[i > 0 ? i - 1 : 0].at;
    const Vec across = glm::normalize(glm::cross(way[i].at - Eye, run)) * way[i].width;
    for (int r = 0; r < 5; ++r) rows[size_t(r)].push_back(fromEye(way[i].at + across * (0.5f * float(r) - 1), glm::distance(way[i].at, Eye)));
  }
  return Sheet(rows, {.thickness = belly, .profile = [=](float along, float across) {
    return Mix(tendon / belly, 1, Smooth(0, 0.35f, along) * Smooth(1 - share, 0.75f - share, along)) * Mix(1, edge, std::pow(std::abs(2 * across - 1), 3.f)) * Mix(end, 1, Smooth(1, melts ? 0.85f : 0.95f, along));
  }});
}

const Shapes shapes([](ShapeList& list) {
  const Vec back(1.74f, 163.9f, 3.75f);  // the ring of tendon around the optic nerve
  const auto add = [&](const std::string& id, std::vector<Place> places, float belly, float last, bool melts = false) {
    list.Add(id, melts ? 360 : 320, [=] {
      std::vector<Place> way = places;
      for (const Grip& grip : GripsOf(id)) way.front().at = grip.Middle() + grip.out * 0.05f;
      return Band(way, belly, last, melts);
    }).Painted([paint = MusclePainter(0.06f, last), melts](Vec p, Vec normal, const FieldNode& body) {
      // Its fibres run out into the white of the eye.
      const Paint own = paint(p, normal, body);
      return melts ? Paint{glm::mix(own.colour, Colour("F2EFE7"), Smooth(0.86f, 0.99f, body.GrainAt(p).along)), own.height} : own;
    }).Detail(melts ? 0.035f : 0.05f);
  };
  // They end before the equator of the eyeball, in a spiral around the cornea.
  const auto straight = [&](const std::string& id, Vec side, float forwards, float lift, float fromNerve = 0.3f) {
    add(id, {{back + side * fromNerve, 0.12f}, {glm::mix(back, Eye, 0.55f) + side * (0.85f + lift), 0.4f, lift}, {Eye + side * 1.3f + Vec(0, 0, -0.2f), 0.44f, lift}, {Eye + side + Vec(0, 0, forwards), 0.46f, -0.02f}}, 0.26f, 0.22f, true);
  };
  straight("m. rectus medialis", {-1, 0, 0}, 0.72f, 0.1f);
  straight("m. rectus inferior", {0, -1, 0}, 0.66f, 0.1f);
  straight("m. rectus lateralis", {1, 0, 0}, 0.6f, 0.2f, 0.43f);  // and so does the end of the lower one here; three nerves come in beside its origin
  straight("m. rectus superior", {0, 1, 0}, 0.54f, 0.2f);  // the tendon of the upper oblique one lies below
  add("m. levator palpebrae superioris", {{{1.6f, 164.07f, 3.5f}, 0.12f}, {{2.55f, 165.15f, 5.3f}, 0.35f, 0.4f}, {{3.1f, 165.2f, 7.0f}, 0.6f, 0.42f}, {{3.2f, 164.65f, 7.9f}, 0.85f, 0.2f}}, 0.18f, 0.3f);
  // Its tendon turns back at the inner rim of the orbit, and keeps to the eyeball below the upper straight muscle.
  add("m. obliquus superior", {{{1.4f, 164.01f, 3.5f}, 0.1f}, {{1.75f, 164.9f, 5.6f}, 0.2f}, {{1.95f, 165.0f, 7.9f}, 0.08f}, {{2.4f, 164.74f, 7.2f}, 0.12f}, {{2.85f, 164.75f, 6.8f}, 0.2f}, {{3.65f, 164.55f, 6.3f}, 0.4f}}, 0.24f, 0.55f);
  add("m. obliquus inferior", {{{1.9f, 162.25f, 8.0f}, 0.14f}, {{3.1f, 162.1f, 7.0f}, 0.34f, 0.3f}, {{4.09f, 163.27f, 6.2f}, 0.38f}}, 0.18f, 0.12f);
});

}  // namespace
}  // namespace sample
