#include "body/vessels/Vessel.h"

#include "body/landmarks.h"
#include "body/surface/Skin.h"

namespace sample {

using namespace mark;

namespace {

// All bones but the skull, whose openings let vessels and nerves through.
const Field& Bones() {
  static const Field bones = [] {
    const std::vector<std::string> kinds = {"vertebra ", "costa ", "phalanx ", "os meta", "os cunei", "os na", "os cuboideum", "os coxae", "os sacrum", "os coccygis", "atlas", "axis", "sternum", "clavicula", "scapula", "humerus", "radius", "ulna",
                                            "os scaph", "os lunatum", "os triq", "os pisi", "os trap", "os capitatum", "os hamatum", "femur", "patella", "tibia", "fibula", "talus", "calcaneus", "mandibula"};
    std::vector<Field> all;
    for (const auto& [id, shape] : ShapeList::Instance().All())
      if (std::any_of(kinds.begin(), kinds.end(), [&](const std::string& kind) { return id.rfind(kind, 0) == 0; }) && id != "os nasale") all.push_back(shape->Model());
    return JoinAll(all).Symmetric().Cached(0.25f);
  }();
  return bones;
}

std::vector<Vec> Resampled(const std::vector<Vec>& way, float step) {
  std::vector<Vec> out;
  for (size_t i = 0; i + 1 < way.size(); ++i) {
    const int parts = std::max(int(glm::length(way[i + 1] - way[i]) / step), 1);
    for (int k = 0; k < parts; ++k) out.push_back(CurveAt(way, (float(i) + float(k) / float(parts)) / float(way.size() - 1)));
  }
  out.push_back(way.back());
  return out;
}

// Moves a place until it is at least that far from the bones and from the skin.
Vec Clear(Vec p, float fromBones, float fromSkin) {
  for (int i = 0; i < 4; ++i) {
    if (Bones()(p) < fromBones) p = glm::mix(p, Onto(Bones(), p, fromBones), 0.8f);
    if (Skin()(p) > -fromSkin) p = Onto(Skin(), p, -fromSkin);
  }
  return p;
}

// Whatever the places say, nothing looks out of the skin.
std::vector<Vec> Covered(std::vector<Vec> way, float radius) {
  for (Vec& p : way)
    if (Skin()(p) > -radius - 0.08f) p = Onto(Skin(), p, -radius - 0.08f);
  return way;
}

std::vector<Vec> Settled(const Run& run, Laid laid) {
  const float radius = std::max(run.first, run.last);
  if (laid == Laid::Free) return Covered(run.way, radius);
  const std::vector<Vec> meant = Resampled(run.way, 1.6f);
  std::vector<Vec> way = meant;
  for (int round = 0; round < 3; ++round) {
    // The ends stay, as other vessels go on from there.
    for (size_t i = 1; i + 1 < way.size(); ++i) way[i] = laid == Laid::Flat ? Onto(Skin(), way[i], -radius - 0.1f) : Clear(way[i], radius + 0.06f, radius + 0.3f);
    // The detour is shared with the neighbours, so that no corner shows; last of all only a little, as it must stay clear.
    for (int pass = 0; pass < (round < 2 ? 3 : 1); ++pass)
      for (size_t i = 1; i + 1 < way.size(); ++i) way[i] = meant[i] + (way[i] - meant[i]) * 0.5f + (way[i - 1] - meant[i - 1] + way[i + 1] - meant[i + 1]) * 0.25f;
  }
  return Covered(std::move(way), radius);
}

// The end of a branch, on the tube that it leaves, even where one of them had to give way. Ends that lie beside the
// stem's ends belong to tubes that run in parallel.
Vec OnStem(Vec end, const std::vector<std::vector<Vec>>& stems) {
  constexpr int Steps = 80;
  constexpr float Near = 1.2f, FromEnds = 1.5f, Touching = 0.1f;
  Vec nearest = end;
  float least = Near;
  for (const std::vector<Vec>& stem : stems)
    for (int i = 0; i <= Steps; ++i) {
      const Vec p = CurveAt(stem, float(i) / Steps);
      const float distance = glm::distance(p, end);
      if (distance < Touching) return end;
      if (distance < least && glm::distance(p, stem.front()) > FromEnds && glm::distance(p, stem.back()) > FromEnds) least = distance, nearest = p;
    }
  return nearest;
}

}  // namespace

Field Tree(const std::vector<Run>& runs, Laid laid) {
  std::vector<Field> tubes;
  std::vector<std::vector<Vec>> ways;
  float thinnest = 1;
  for (const Run& run : runs) {
    std::vector<Vec> way = Settled(run, run.laid.value_or(laid));
    way.front() = OnStem(way.front(), ways), way.back() = OnStem(way.back(), ways);
    tubes.push_back(Tube(way, run.first, run.last)), thinnest = std::min(thinnest, run.last);
    ways.push_back(std::move(way));
  }
  return JoinAll(tubes, thinnest * 0.8f);
}

Shape& AddTree(ShapeList& list, const std::string& id, const std::vector<Run>& runs, Laid laid) {
  float triangles = 24;
  for (const Run& run : runs) {
    float length = 0;
    for (size_t i = 1; i < run.way.size(); ++i) length += glm::length(run.way[i] - run.way[i - 1]);
    triangles += 6 * length / (1 + std::max(run.first, run.last));
  }
  return list.Add(id, size_t(triangles), [runs, laid] { return Tree(runs, laid); });
}

std::vector<std::vector<Vec>> UnderRibs(float lower) {
  std::vector<std::vector<Vec>> ways;
  for (int rib = 1; rib <= 11; ++rib) {
    const std::vector<Vec> path = RibPath(rib);
    const VertebraSpot& v = Vertebra(rib + 7);
    std::vector<Vec> way{v.At({0.9f, -0.1f, v.depth * 0.5f + 0.15f}), v.At({v.width * 0.5f + 0.25f, -0.2f, 0})};
    for (const float t : {0.2f, 0.34f, 0.5f, 0.66f, 0.8f}) {
      const Vec p = CurveAt(path, t), inwards = glm::normalize(Vec(-p.x, 0, -1.5f - p.z));
      way.push_back(p + inwards * (t < 0.3f ? 0.05f : 0.3f) - Vec(0, (rib < 3 ? 0.3f : RibHeight(rib) * 0.5f) + lower, 0));  // the upper two lie flat
    }
    ways.push_back(way);
  }
  return ways;
}

Vec InHand(float x, float y, float z) { return Wrist + HandAxes() * Vec(x, y, z); }

std::vector<std::vector<Vec>> AlongFingers(float up) {
  std::vector<std::vector<Vec>> ways;
  for (int ray = 1; ray <= 5; ++ray) {
    const auto j = FingerJoints(ray);
    // The thumb is turned: its pad looks towards the fingers.
    const Vec across = HandAxes() * (ray == 1 ? Vec(0.45f, 0.1f, -0.9f) : Vec(1, 0, 0)), palm = HandAxes() * (ray == 1 ? Vec(-0.9f, 0, -0.45f) : Vec(0, 0, 1));
    const float out = ray == 5 ? 0.48f : ray == 1 ? 0.62f : 0.56f;
    for (const float side : {-1.f, 1.f}) {
      std::vector<Vec> way{ray == 1 ? InHand(2.0f, -3.8f, 1.7f) : InHand(Mix(1.2f, -1.3f, float(ray - 2) / 3 + side * -0.12f), -5.3f, 1.55f), j[1] + across * (side * out * 1.45f) + palm * (0.55f + up)};
      for (size_t i = 2; i < j.size(); ++i) way.push_back(glm::mix(j[i - 1], j[i], i + 1 == j.size() ? 0.6f : 0.85f) + across * (side * out) + palm * (0.35f + up));
      ways.push_back(way);
    }
  }
  return ways;
}

std::vector<Run> Runs(const std::vector<std::vector<Vec>>& ways, float first, float last) {
  std::vector<Run> runs;
  for (const auto& way : ways) runs.push_back({way, first, last});
  return runs;
}

std::vector<Vec> Stretch(const std::vector<Vec>& way, size_t from, size_t to) {
  constexpr size_t Parts = 3;
  std::vector<Vec> out;
  for (size_t i = from * Parts; i <= to * Parts; ++i) out.push_back(CurveAt(way, float(i) / float(Parts * (way.size() - 1))));
  return out;
}

std::vector<Vec> Beside(std::vector<Vec> way, Vec by) {
  for (Vec& p : way) p += by;
  return way;
}

std::vector<Vec> Mirrored(std::vector<Vec> way) {
  for (Vec& p : way) p = Mirror(p);
  return way;
}

std::vector<Run> Mirrored(std::vector<Run> runs) {
  for (Run& run : runs) run.way = Mirrored(run.way);
  return runs;
}

}  // namespace sample
