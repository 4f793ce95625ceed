#include "body/skeleton/Hollows.h"

#include <algorithm>
#include <memory>
#include <mutex>
#include <set>

#include "body/skeleton/Openings.h"
#include "body/skeleton/Skull.h"
#include "sculpt/Shape.h"

namespace sample {
namespace {

// The bones that are cut out of the skull shade each other.
bool IsOfSkull(const std::string& bone) {
  static const std::set<std::string> all = {"os frontale", "os parietale", "os occipitale", "os temporale", "os sphenoidale", "os ethmoidale", "maxilla", "os zygomaticum", "os nasale", "os lacrimale", "os palatinum", "vomer", "concha nasalis inferior"};
  return all.contains(bone);
}

Field ShadingOf(const std::string& bone) {
  constexpr float Cell = 0.12f;
  if (!IsOfSkull(bone)) return FieldOf(bone).Cached(Cell);
  static const Field skull = WholeSkull().Cached(Cell);
  return skull;
}

// 0 on what is flat or stands out, up to 1 deep in a pit: how soon one meets bone again on the way out.
float HollowAt(const Field& bone, Vec p, Vec normal) {
  struct Reach {
    float far, weight;
  };
  const float here = bone(p);
  float sum = 0;
  for (const Reach& reach : {Reach{0.25f, 0.25f}, {0.8f, 0.35f}, {2.5f, 0.4f}}) sum += reach.weight * Smooth(0.8f, 0, (bone(p + normal * reach.far) - here) / reach.far);
  return sum;
}

// How sharply the surface bends, in turns to a centimetre: above 0 on an edge, below it in a crease.
float BendAt(const Field& bone, Vec p, Vec normal) {
  constexpr float Reach = 0.3f;
  const Vec u = glm::normalize(glm::cross(normal, std::abs(normal.y) < 0.9f ? Vec(0, 1, 0) : Vec(1, 0, 0))) * Reach, v = glm::cross(normal, u);
  return (bone(p + u) + bone(p - u) + bone(p + v) + bone(p - v) - 4 * bone(p)) / (Reach * Reach);
}

// Edges are worn to a light ivory, creases are brown, and where a plate is thin, light shines through, if its other side is not dark. Thick bodies and ends are
// spongy beneath, which shows as fine pores.
void Weather(Paint& paint, const Field& bone, Vec p, Vec normal, bool isClosed, float thick) {
  const float bend = BendAt(bone, p, normal), thin = isClosed ? 0 : Smooth(-0.12f, 0.04f, bone(p - 0.36f * normal)) * Smooth(2.5f, 0.5f, std::abs(bend)), spongy = Smooth(0.53f * thick, 0.7f * thick, -bone(p - thick * normal));
  paint.colour = glm::mix(paint.colour, Colour("FBF6E9"), 0.5f * Smooth(1, 6, bend));
  paint.colour *= glm::mix(Vec(1), Vec(0.66f, 0.54f, 0.42f), 0.8f * Smooth(-0.3f, -4, bend)) * glm::mix(Vec(1), Vec(0.93f, 0.87f, 0.8f), thin);
  const float patch = Clouds(p / 1.1f, 2, 61), pores = Smooth(0.15f, 0.6f, Noise(p / 0.075f, 62)) * spongy * Smooth(-0.3f, 0.3f, patch);
  paint.colour *= (1 + 0.05f * patch) * glm::mix(Vec(1), Vec(0.84f, 0.76f, 0.67f), pores);
  paint.height -= 0.012f * pores;
}

// The chest is a cage: what looks into it lies in its shade, so that one tells the near ribs from the far ones.
float WithinChest(const std::string& bone, Vec p, Vec normal) {
  if (!bone.starts_with("costa ") && bone != "scapula" && bone != "sternum") return 0;
  const Vec inwards = glm::normalize(Vec(-p.x, 0, -2 - p.z));
  return (bone == "scapula" ? 0.25f : 0.45f) * Smooth(0.1f, 0.9f, glm::dot(inwards, normal));
}

}  // namespace

Painter InHollows(const std::string& bone, Painter own) {
  struct Shade {
    std::once_flag making;
    Field of;
  };
  const bool isOfSkull = IsOfSkull(bone);
  return [=, own = std::move(own), shade = std::make_shared<Shade>()](Vec p, Vec normal, const FieldNode& body) {
    std::call_once(shade->making, [&] { shade->of = ShadingOf(bone); });
    Paint paint = own(p, normal, body);
    Weather(paint, shade->of, p, normal, isOfSkull || bone == "mandibula", bone.starts_with("vertebra ") ? 1.1f : 1.8f);
    // Little light comes into the orbits, and less through their openings into the room of the brain, whose walls that look forwards are seen there.
    const float within = isOfSkull ? std::max(Mix(0.65f, 1, Smooth(0.2f, 0.7f, normal.z)) * Smooth(0.3f, 0, BrainRoom()(p)), 0.75f * Smooth(0.25f, 0, Orbits()(p)) * Smooth(8.0f, 5.0f, p.z)) : 0;
    paint.colour *= glm::mix(Vec(1.02f), Vec(0.42f, 0.32f, 0.23f), std::max({HollowAt(shade->of, p, normal), within, WithinChest(bone, p, normal)}));
    // Towards the openings at the back of the orbits the light fades, or they would look as if cut with a knife; their own walls are dark.
    if (isOfSkull)
      if (const float inOrbit = Smooth(1.2f, 0.3f, Orbits()(p)); inOrbit > 0) {
        const float from = BackOfOrbits()(p);
        paint.colour *= Mix(1, 0.55f, inOrbit * Smooth(0.5f, 0.05f, from)) * Mix(1, 0.3f, inOrbit * Smooth(0.08f, 0.02f, from));
      }
    // Through them one sees the far wall of the brain's room: nearly black, so that they look open.
    if (isOfSkull) paint.colour *= Mix(1, 0.22f, Smooth(0.3f, 0, BrainRoom()(p)) * Smooth(0.4f, 0.75f, normal.z) * Smooth(169, 166, p.y) * Smooth(-3.5f, -5.5f, p.z));
    return paint;
  };
}

}  // namespace sample
