#include "body/skeleton/Hollows.h"

#include <algorithm>
#include <memory>
#include <mutex>
#include <set>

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

// The chest is a cage: what looks into it lies in its shade, so that one tells the near ribs from the far ones.
float WithinChest(const std::string& bone, Vec p, Vec normal) {
  if (!bone.starts_with("costa ") && bone != "scapula" && bone != "sternum") return 0;
  const Vec inwards = glm::normalize(Vec(-p.x, 0, -2 - p.z));
  return 0.45f * Smooth(0.1f, 0.9f, glm::dot(inwards, normal));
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
    // Little light comes into the orbits, and less through their openings into the room of the brain.
    const float within = isOfSkull ? std::max(0.65f * Smooth(0.3f, 0, BrainRoom()(p)), 0.6f * Smooth(0.25f, 0, Orbits()(p)) * Smooth(8.2f, 4.5f, p.z)) : 0;
    paint.colour *= glm::mix(Vec(1.02f), Vec(0.42f, 0.32f, 0.23f), std::max({HollowAt(shade->of, p, normal), within, WithinChest(bone, p, normal)}));
    return paint;
  };
}

}  // namespace sample
