/*
 * Keeps the trees of vessels and nerves in the table that Plans() returns, and answers from it
 * what room they take. AddTree enters how a tree is made and styled, and hands the list functions
 * that look the plan up again by its id when the shape is made. VesselsBeside, DepthUnderVeins and
 * VesselsIn go through the whole table, so they see only the trees that were added before they
 * ran.
 */
#include "body/vessels/Vessel.h"

#include <set>

#include "body/muscles/Arrangement.h"
#include "body/surface/Skin.h"
#include "body/vessels/Trees.h"
#include "body/vessels/Tubes.h"

namespace sample {
namespace {

// What its neighbours leave free for it.
const Field& HeededFormOf(const std::string& id) {
  // A vessel is heeded as it is drawn. A nerve is drawn thicker, so its form in its own thickness
  // is made apart, once per plan, even when several threads ask for it together.
  if (!IsNerve(id)) return FieldOf(id);
  Plan& plan = Plans().at(id);
  std::call_once(plan.heededOnce, [&] { plan.heeded = TreeOf(id, plan.Runs(), CoursesOf(id)); });
  return plan.heeded;
}

// A tree without some of its runs.
Field Without(const std::string& id, const std::function<bool(const Run&)>& isLeftOut) {
  const std::vector<Run>& runs = Plans().at(id).Runs();
  // With nothing to leave out, the form that is already kept serves, and no second one is built.
  if (std::ranges::none_of(runs, isLeftOut)) return HeededFormOf(id);
  std::vector<Run> rest;
  std::vector<Course> courses;
  // Runs and courses belong together by index. The courses are those of the whole tree, so the
  // runs that stay lie where they lay.
  for (size_t i = 0; i < runs.size(); ++i)
    if (!isLeftOut(runs[i])) rest.push_back(runs[i]), courses.push_back(CoursesOf(id)[i]);
  return TreeOf(id, rest, courses);
}

struct Piece {
  Vec from, to;
  float radius;
};
// Where the veins right under the skin are meant to run: the muscles are laid by that, before any vein.
std::vector<Piece> VeinsUnderSkin() {
  std::vector<Piece> pieces;
  for (auto& [id, plan] : Plans()) {
    if (!id.starts_with("v. ") || plan.style.laid != Laid::Flat) continue;
    for (const Run& run : plan.Runs()) {
      // A run that is laid in its own way is passed over, whatever that way is.
      if (run.laid) continue;
      RunPlaces places = PlacesOf(run, Room::None);
      // Minus is inwards: the middle lies its radius and UnderTheSkin below the surface, so the
      // vein's upper side is UnderTheSkin deep.
      for (size_t i = 0; i < places.way.size(); ++i) places.way[i] = Onto(BodyForm(), places.way[i], -places.radii[i] - UnderTheSkin);
      for (size_t i = 0; i + 1 < places.way.size(); ++i) pieces.push_back({places.way[i], places.way[i + 1], places.radii[i]});
    }
  }
  return pieces;
}

}  // namespace

Field Tree(const std::vector<Run>& runs, const TreeStyle& style) { return TreeOf("", runs, CoursesOf(runs, style, "")); }

Branches TreeLines(const std::vector<Run>& runs, const TreeStyle& style) { return LinesOf(runs, CoursesOf(runs, style, "")); }

Shape& AddTree(ShapeList& list, const std::string& id, const std::vector<Run>& runs, Laid laid) { return AddTree(list, id, runs, TreeStyle{.laid = laid}); }

Shape& AddTree(ShapeList& list, const std::string& id, const std::vector<Run>& runs, const TreeStyle& style) {
  float triangles = 24, thickest = 0, thinnest = 1;
  for (const Run& run : runs) {
    // A `to` of 0 marks a run that is no part of a trunk and takes its whole way, which must not
    // be empty.
    const size_t last = run.to > 0 ? run.to : run.way.size() - 1;
    float length = 0, bends = 0;
    for (size_t i = run.from + 1; i <= last; ++i) {
      const Vec step = run.way[i] - run.way[i - 1];
      length += glm::length(step);
      // Rounding can bring the product of two unit vectors just past 1, where acos gives no
      // number. Neighbouring places must differ, or the step has no direction.
      if (i < last) bends += std::acos(std::clamp(glm::dot(glm::normalize(step), glm::normalize(run.way[i + 1] - run.way[i])), -1.f, 1.f));
    }
    triangles += 7.7f * length + 13 * bends;
    thickest = std::max({thickest, run.first, run.last}), thinnest = std::min({thinnest, run.first, run.last});
  }
  triangles += 75 * thickest;
  // Sampled as coarsely as their few triangles would have it, thick tubes become lumpy; thin ones are fine.
  constexpr float Finest = 0.07f;
  // A straight run 10 long with radii 0.3 and 0.2 gets 24 + 77 + 22.5, cut to 123 triangles. Its
  // cell is the smaller of 0.105 and 0.16, which is above Finest, so Detail is set to 0.105.
  const float cell = std::min(0.35f * thickest, 0.8f * thinnest);
  Shape& shape = AddTree(list, id, size_t(triangles), [runs] { return runs; }, style);
  Plans()[id].isWritten = true;
  return cell > Finest ? shape.Detail(cell) : shape;
}

Shape& AddTree(ShapeList& list, const std::string& id, size_t triangles, std::function<std::vector<Run>()> runs, const TreeStyle& style) {
  Plan& plan = Plans()[id];
  plan.makeRuns = std::move(runs), plan.style = style;
  // The functions hold the id and not the runs, since those may lie on shapes that are not made
  // yet.
  Shape& shape = list.Add(id, triangles, [id] { return TreeOf(id, Plans().at(id).Runs(), CoursesOf(id), Thickness::Drawn); });
  const bool isSpared = id != "v. saphena parva" && id != "n. ulnaris";  // these lie right on muscles
  if (IsNerve(id)) return shape.Branching([id] { return LinesOf(id); }, isSpared);
  // Thick short vessels look best as they are, and one fills the canal of its bone.
  const auto isThick = [id] {
    // Named before the radii are asked, as its own, 0.29 at most, would not count as thick.
    if (id == "a. carotis interna") return true;
    if (id.starts_with("a. pulmonalis")) return false;  // it branches again and again
    constexpr float Thick = 0.43f;
    return std::ranges::any_of(Plans().at(id).Runs(), [=](const Run& run) { return std::max(run.first, run.last) > Thick; });
  };
  constexpr float Mouth = 0.3f;  // there it is lit as one with what it grows out of
  return shape.Branching([=] { return isThick() ? Branches{} : LinesOf(id); }, isSpared, style.ends).LitAs([id] { return Forked(id); }, Mouth);
}

std::vector<Field> VesselsBeside(const std::string& muscle) {
  constexpr float Thick = 0.12f, Room = 0.1f;  // no skin of muscle stays between a vessel and a bone
  const Box box = BeforeVessels(muscle).Node()->Bounds();
  std::vector<Field> beside;
  for (auto& [id, plan] : Plans()) {
    const auto pierces = [&](const auto& one) { return std::ranges::find(one.through, muscle) != one.through.end(); };
    const bool isThick = std::ranges::any_of(plan.Runs(), [](const Run& run) { return std::max(run.first, run.last) > Thick; });
    // One thick run is enough for the whole tree to count, thin twigs included. If the style names
    // the muscle, the tree is dropped; if only some runs do, just these are left out. The boxes
    // are compared, not the forms, so a tree may be returned that does not touch the muscle.
    if (isThick && Meet(RoomOf(plan), box) && !pierces(plan.style)) beside.push_back(Without(id, pierces).Grown(Room));
  }
  return beside;
}

float DepthUnderVeins(Vec at, float half, float near) {
  constexpr float Farthest = 2, Thick = 0.6f;  // a thicker belly yields to a vein
  // Gathered at the first call and kept, so veins added later are not heeded.
  static const std::vector<Piece> veins = VeinsUnderSkin();
  const Vec out = SkinNormal(at);
  float depth = 0;
  for (const auto& [from, to, radius] : veins) {
    // From the place to the nearest point of the piece; the clamp keeps that point between its
    // ends.
    const Vec along = to - from, by = from + along * std::clamp(glm::dot(at - from, along) / glm::dot(along, along), 0.f, 1.f) - at;
    if (glm::length(by) > Farthest) continue;
    // Only the distance sideways along the skin counts here. With `near` at 1.1 the effect begins
    // at 1.1 and is full from 0.5 inwards.
    const float isOver = Smooth(near, near * (0.5f / 1.1f), glm::length(by - out * glm::dot(by, out)));
    // Down to the vein, through its whole thickness, and on by half the muscle's. Where several
    // pieces pass, the deepest counts; they do not add up.
    depth = std::max(depth, isOver * (UnderTheSkin + 2 * radius + std::min(half, Thick)));
  }
  return depth;
}

Field VesselsIn(const Box& room, const std::vector<std::string>& within) {
  static const std::set<std::string> unpaired = {  // all others are there on both sides
      "v. azygos", "v. hemiazygos", "truncus brachiocephalicus", "truncus coeliacus", "a. gastrica sinistra", "a. hepatica communis", "a. splenica", "v. splenica", "a. mesenterica superior", "v. mesenterica superior", "a. mesenterica inferior", "v. mesenterica inferior", "v. portae hepatis", "vv. hepaticae"};
  std::vector<Field> all;
  for (auto& [id, plan] : Plans()) {
    const Box box = RoomOf(plan);
    if (std::ranges::find(within, id.substr(0, id.find("_CLONED"))) != within.end()) continue;
    if (Meet(box, room)) all.push_back(HeededFormOf(id));
    // Each side is tested by itself, as a room may hold only the mirrored half. A tree with a
    // right one of its own is not mirrored, or that side would have it twice.
    if (!HasOwnRight(id) && !unpaired.count(id) && Meet(Mirrored(box), room)) all.push_back(HeededFormOf(id).Mirrored());
  }
  return JoinAll(all, 0.2f);
}

}  // namespace sample
