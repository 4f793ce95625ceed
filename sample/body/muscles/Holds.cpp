/*
 * Turns the table of attachments into places on the bones. SetHolds comes first: it stores the
 * holds and makes an entry for each bone, whose coarse mesh is built when first needed or
 * beforehand by PrepareHeldBones. GripsOf then finds each line of a muscle on those meshes.
 */
#include "body/muscles/Holds.h"

#include <mutex>

#include "sculpt/Parallel.h"
#include "sculpt/Shape.h"
#include "sculpt/Surface.h"
#include "sculpt/Ways.h"

namespace sample {
namespace {

// A bone as coarse as it may be to find places on it.
struct CoarseBone {
  // Lets one thread build the mesh while others wait. It can be neither copied nor moved, so the
  // bones stay in a map, which makes them in place.
  std::once_flag once;
  Mesh mesh;

  const Mesh& Of(const std::string& id) {
    std::call_once(once, [&] {
      const Field& bone = FieldOf(id);
      const Vec size = bone.Node()->Bounds().Size();
      // A bone 12 long gets cells of 0.2; one of 45 is held at 0.35, one of 3 at 0.12.
      mesh = Surface(bone, std::clamp(std::max({size.x, size.y, size.z}) / 60, 0.12f, 0.35f)).Triangles();
    });
    return mesh;
  }
};

std::vector<Hold>& Holds() {
  static std::vector<Hold> holds;
  return holds;
}

std::map<std::string, CoarseBone>& Bones() {
  static std::map<std::string, CoarseBone> bones;
  return bones;
}

}  // namespace

void SetHolds(std::vector<Hold> holds) {
  Holds() = std::move(holds);
  // Naming the entry creates it, so later lookups need not change the map, even from several
  // threads.
  for (const Hold& hold : Holds()) Bones()[hold.bone];
}

std::set<std::string> HeldBones() {
  std::set<std::string> bones;
  for (const Hold& hold : Holds()) bones.insert(hold.bone);
  return bones;
}

void PrepareHeldBones() {
  std::vector<std::pair<const std::string, CoarseBone>*> bones;
  for (auto& bone : Bones()) bones.push_back(&bone);
  InParallel(int(bones.size()), [&](int from, int to) {
    for (int i = from; i < to; ++i) bones[size_t(i)]->second.Of(bones[size_t(i)]->first);
  });
}

Vec Grip::NearestTo(Vec p) const {
  Vec nearest = line[0];
  for (size_t i = 0; i + 1 < line.size(); ++i) {
    const Vec at = glm::mix(line[i], line[i + 1], ShareAlong(line[i], line[i + 1], p));
    if (glm::distance(at, p) < glm::distance(nearest, p)) nearest = at;
  }
  return nearest;
}

Vec Grip::PlaceFor(Vec p, float length) const {
  constexpr float Long = 4, LongShare = 0.25f;
  // For a muscle 12 long the limit is 3: a line of 2 gives its middle, one of 3.5 the nearest
  // place. From 16 on the limit stays 4.
  return glm::distance(line.front(), line.back()) < std::min(Long, LongShare * length) ? Middle() : NearestTo(p);
}

std::vector<Grip> GripsOf(const std::string& muscle) {
  std::vector<Grip> grips;
  for (const Hold& hold : Holds()) {
    if (hold.muscle != muscle) continue;
    const Mesh& bone = Bones().at(hold.bone).Of(hold.bone);
    const Box box = bone.Bounds();
    Grip& grip = grips.emplace_back(Grip{hold.isInsertion, {}});
    for (Vec share : hold.line) {
      Vec at = box.low + share * box.Size();
      // Folded to the left side before the search: -2 becomes 2.
      at.x = std::abs(at.x);
      grip.line.push_back(NearestSpot(bone, at).at);
    }
    const Spot middle = NearestSpot(bone, grip.Middle());
    grip.out = middle.normal;
  }
  return grips;
}

}  // namespace sample
