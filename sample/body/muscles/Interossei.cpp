/*
 * Fills the gaps between neighbouring long bones with muscle and paints it. AddInterossei() makes
 * one belly for a gap, or a web in the first one, and hands them over as a single deep body.
 * Between() gives the line in a gap along which the bellies run and to which the painted fibres
 * lead, so that shape and paint keep together. AlongBones() turns a place back into the same
 * measure, for the change to tendon.
 */
#include "body/muscles/Interossei.h"

#include "body/landmarks.h"

namespace sample {
namespace {

// Four gaps lie between five rays, so jointsOf() is asked for rays 1 to 5 and has to give at least
// two places for each, and three for ray 2 where there is a web.
constexpr int Gaps = 4;

// A place beside both bones of a gap: 0 at their bases, 1 at their heads.
Vec Between(const Interossei& muscles, int ray, float along) {
  const std::vector<Vec> a = muscles.jointsOf(ray), b = muscles.jointsOf(ray + 1);
  return glm::mix(glm::mix(a[0], a[1], along), glm::mix(b[0], b[1], along), ray == 1 ? muscles.firstPlace : 0.5f);
}

Field Barbs(const Interossei& muscles) {
  constexpr int Fibres = 8;
  constexpr float Last = 0.72f, Slant = 0.34f, Tendon = 0.9f;  // what lies beyond is tendon
  std::vector<Field> heads;
  for (int ray = 1; ray <= Gaps; ++ray)
    for (const int bone : {ray, ray + 1}) {
      const std::vector<Vec> joints = muscles.jointsOf(bone);
      std::vector<std::vector<Vec>> rows;
      for (int i = 0; i < Fibres; ++i) {
        const float along = Last * float(i) / (Fibres - 1);
        // A fibre ends farther on than it starts: the first goes from 0 to 0.34. The seventh
        // starts at 0.62 and would pass 0.9, so the last two end in the same place.
        const Vec from = glm::mix(joints[0], joints[1], along), to = Between(muscles, ray, std::min(along + Slant, Tendon));
        rows.push_back({from, glm::mix(from, to, 0.5f), to});
      }
      heads.push_back(Sheet(rows, {.thickness = 0.3f}));
    }
  return JoinAll(heads);
}

// How far along the bone beside it a place lies, as in Between().
float AlongBones(const Interossei& muscles, Vec p) {
  float nearest = 1e6f, along = 0;
  for (int ray = 1; ray <= Gaps + 1; ++ray) {
    const std::vector<Vec> joints = muscles.jointsOf(ray);
    const Vec bone = joints[1] - joints[0];
    // Not clamped: beyond the heads it is more than 1, before the bases less than 0. The distance
    // too is taken to the endless line.
    const float there = glm::dot(p - joints[0], bone) / glm::dot(bone, bone), away = glm::distance(p, joints[0] + there * bone);
    if (away < nearest) nearest = away, along = there;
  }
  return along;
}

// Beyond the heads there is only the tendon.
Painter Feathered(const Interossei& muscles) {
  return [muscles, heads = WithFibres([=] { return Barbs(muscles); }, MusclePainter(0, 0.11f, 0.5f)), tendon = PainterFor("tendon")](Vec p, Vec normal, const FieldNode& body) {
    const Paint flesh = heads(p, normal, body), pale = tendon(p, normal, body);
    const float end = Smooth(0.76f, 0.88f, AlongBones(muscles, p));
    return Paint{glm::mix(flesh.colour, pale.colour, end), Mix(flesh.height, pale.height, end)};
  };
}

// A triangle that fills the web of the thumb: from both bones to the thumb's side of the next finger, with a hollow free border.
Flesh Web(const Interossei& muscles) {
  constexpr float Thickness = 0.85f, Aside = 0.62f, OnBone = 0.3f, Behind = 0.2f;
  const std::vector<Vec> thumb = muscles.jointsOf(1), next = muscles.jointsOf(2);
  const Vec towardsThumb = glm::normalize(thumb[1] - next[1]), back = -Behind * mark::HandAxes()[2];
  const auto on = [](const std::vector<Vec>& joints, float along) { return glm::mix(joints[0], joints[1], along); };
  // The rows of the web share this end, a little beyond the head of the next bone, so they run
  // together like a fan.
  const Vec end = glm::mix(next[1], next[2], 0.1f) + towardsThumb * Aside;
  const auto row = [&](Vec from, float along, float aside) {
    const Vec middle = on(next, along) + towardsThumb * aside;
    return std::vector<Vec>{from + back, glm::mix(from, middle, 0.55f) + 1.5f * back, middle + 1.5f * back, end + 2.f * back};
  };
  return Broad({row(on(next, 0.14f) + towardsThumb * OnBone, 0.68f, 0.5f), row(glm::mix(on(next, 0.12f), on(thumb, 0.2f), 0.5f), 0.7f, 0.75f), row(on(thumb, 0.38f) - towardsThumb * OnBone, 0.74f, 1.0f), row(on(thumb, 0.62f) - towardsThumb * OnBone, 0.78f, 1.2f)}, Thickness);
}

}  // namespace

Shape& AddInterossei(ShapeList& list, const std::string& id, size_t triangles, const Interossei& muscles) {
  return AddMuscle(list, id, triangles, [=] {
    std::vector<Flesh> all;
    if (muscles.isWebbed) all.push_back(Web(muscles));
    const Vec raised = muscles.isWebbed ? -0.1f * mark::HandAxes()[2] : Vec(0);  // the palm has its own before them
    // The web stands for the belly of the first gap, and widths[0] is then not read.
    for (int ray = muscles.isWebbed ? 2 : 1; ray <= Gaps; ++ray) {
      const auto at = [&](float along) { return Between(muscles, ray, along) + raised; };
      const float width = muscles.widths[size_t(ray - 1)];
      // The places have to follow one another, so `begin` must stay below 0.4: from 0.1 they lie
      // at 0.1, 0.3, 0.6 and 1.03.
      all.push_back(Belly({{at(muscles.begin), 0.5f * width, 0.25f}, {at(muscles.begin + 0.2f), width, 0.48f}, {at(0.6f), 0.9f * width, 0.48f}, {at(1.03f), 0.15f}}, Lie::Deep));
    }
    return Together(all);
  }).Painted(Feathered(muscles)).Loose();
}

}  // namespace sample
