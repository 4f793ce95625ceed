// The open eyes of the face. With the skin alone nothing lies behind their opening, so the face has balls of its own.
#include "body/landmarks.h"
#include "body/nerves/Eye.h"
#include "body/surface/Face.h"

namespace sample {
namespace {

using namespace mark;

constexpr float Iris = 0.58f;
constexpr Vec Middle = Eye + Vec(0, 0, 0.48f);  // as far behind the bridge of the nose as the lids need

}  // namespace

Lids::Lids(const Shape& shape) {
  constexpr int Steps = 14;
  const auto arch = [](float t, float lean, float full) {
    const float u = std::pow(t, lean);
    return std::pow(4 * u * (1 - u), full);
  };
  for (int i = 0; i < Steps; ++i) {
    const float t = float(i) / Steps;
    _outline.push_back(glm::mix(shape.inner, shape.outer, t) + Vec2(0, shape.above * arch(t, 0.88f, 0.72f)));
  }
  for (int i = Steps; i > 0; --i) {
    const float t = float(i) / Steps;
    _outline.push_back(glm::mix(shape.inner, shape.outer, t) - Vec2(0, shape.below * arch(t, 1.25f, 0.85f)));
  }
}

Lids::Place Lids::At(Vec2 p) const {
  Place place{1e6f, false, 0};
  bool isInside = false;
  const size_t count = _outline.size();
  for (size_t i = 0; i < count; ++i) {
    const Vec2 a = _outline[i], b = _outline[(i + 1) % count], run = b - a, from = p - a;
    const float t = std::clamp(glm::dot(from, run) / glm::dot(run, run), 0.f, 1.f), away = glm::distance(from, run * t);
    if (away < place.inside) place = {away, i < count / 2, (float(i) + t) / float(count / 2)};
    if ((a.y > p.y) != (b.y > p.y) && p.x < a.x + run.x * (p.y - a.y) / run.y) isInside = !isInside;
  }
  if (!place.isUpper) place.along = 2 - place.along;
  if (!isInside) place.inside = -place.inside;
  return place;
}

Field WithLids(const Field& face) {
  const Field lids = Ellipsoid(Middle + Vec(0.03f, 0.1f, 0), {1.67f, 1.5f, 1.62f}, {0, 38, 0});
  return face.Join(lids.Symmetric(), 0.45f);
}

// The opening is sunk into the lids, and the ball stands in it: so it has a floor in its corners, too.
Field WithEyes(const Field& face, const Lids& lids) {
  constexpr float Thick = 0.2f;
  const Field ball = Ellipsoid(Middle, {1.46f, 1.33f, 1.38f}, {0, 38, 0}).Join(Ball(Middle + Vec(0, 0, 0.56f), 0.84f), 0.1f);
  const Field opened = face.Ridged(
      [=](Vec p) {
        p.x = std::abs(p.x);
        if (p.z < 6.5f || p.x < 1.5f || p.x > 4.9f || std::abs(p.y - Eye.y) > 1) return 0.f;
        const Lids::Place at = lids.At(Vec2(p));
        return -Thick * Smooth(-0.04f, 0.05f, at.inside) * Smooth(0, 0.16f, at.along) * Smooth(1, 0.84f, at.along);  // it runs out in the corners
      },
      Thick);
  return opened.Join(ball.Symmetric(), 0.06f);
}

Paint PaintEyes(Vec q, Vec normal, Paint skin, const Lids& lids, float lashes, Vec iris) {
  const Vec p(std::abs(q.x), q.y, q.z);
  if (p.z < 5.5f || p.x < 1 || p.x > 5.6f || std::abs(p.y - Eye.y) > 2) return skin;
  const Lids::Place at = lids.At(Vec2(p));

  // White, darker below the upper lid and in the corners, and the iris with a light in it that is on the same side in both.
  Vec eye = glm::mix(Colour("DED5CA"), Colour("BE9A8A"), 0.75f * Smooth(0.6f, 1.6f, std::abs(p.x - Eye.x)));
  const float out = glm::distance(Vec2(p), Vec2(Eye));
  eye = glm::mix(eye, IrisColour(p) * iris, Smooth(Iris + 0.03f, Iris - 0.03f, out));
  const float fromCorner = p.x - lids.Inner().x;  // there lies the caruncle, and a fold before it
  eye = glm::mix(eye, Colour("CF8A7C"), Smooth(0.8f, 0.35f, fromCorner));
  eye = glm::mix(eye, Colour("E8B3A6"), 0.7f * Smooth(0.1f, 0.05f, glm::distance(Vec2(p), lids.Inner() + Vec2(0.2f, 0.03f))));
  const float below = at.isUpper ? at.inside : 1;
  eye *= Mix(0.5f, 1, Smooth(0, 0.32f, below)) * Mix(0.75f, 1, Smooth(0, 0.14f, at.inside));
  const Vec2 light = Vec2(q.x > 0 ? Eye.x : -Eye.x, Eye.y) + Vec2(-0.17f, 0.19f);
  eye = glm::mix(eye, Vec(1), 0.95f * Smooth(0.12f, 0.07f, glm::distance(Vec2(q), light)));

  // The border of the lids is moist, and bears the lashes.
  const float outside = -at.inside, ends = Smooth(0.04f, 0.35f, at.along) * Smooth(1.03f, 0.9f, at.along);
  Vec lid = skin.colour;
  if (!at.isUpper) lid = glm::mix(lid, Colour("CD9687"), 0.8f * Smooth(0.12f, 0.04f, outside));
  const float line = at.isUpper ? Smooth(lashes * lashes * (0.06f + 0.05f * at.along), 0.015f, outside) * Smooth(0.05f, 0.3f, at.along) : 0.35f * Smooth(0.14f, 0.06f, outside) * Smooth(0.3f, 0.8f, at.along);
  // Single hairs, which fan out to the side and taper.
  const float reach = lashes * (at.isUpper ? 0.27f : 0.13f) * (0.5f + 0.7f * at.along), beyond = outside / reach;
  const float row = at.along * (at.isUpper ? 34 : 26) - 1.6f * beyond * (at.along - 0.3f), hair = std::abs(row - std::round(row));
  const float fringe = (at.isUpper ? 0.65f : 0.3f) * Smooth(1, 0.3f, beyond + 0.25f * Noise({std::round(row), 0.5f, 0}, 7)) * Smooth(0.36f, 0.16f, hair + 0.2f * beyond);
  const float outer = Smooth(0.15f, 0.5f, normal.z);  // not on the wall beside the ball
  lid = glm::mix(lid, Colour("3B2A23"), outer * ends * std::max(0.85f * line, fringe));
  skin.colour = glm::mix(lid, eye, Smooth(-0.015f, 0.015f, at.inside));
  return skin;
}

}  // namespace sample
