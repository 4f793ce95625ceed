// How vessels and nerves are laid: along a way of a few places, around the bones and under the skin.
#pragma once

#include <optional>

#include "body/vessels/Course.h"
#include "sculpt/Shape.h"

namespace sample {

// What a tree lies on (Laid::OnBed): the muscles and vessels on the belly's back wall.
struct Bed {
  std::vector<std::string> of{};
  float above = 0;                // how far in front of them
  std::vector<std::string> on{};  // and what it touches
};

// One tube of a tree.
struct Run {
  std::vector<Vec> way;
  float first, last;         // radii
  std::optional<Laid> laid;             // when not as the whole tree
  std::vector<std::string> through{};  // the muscles that it pierces, but the rest of the tree does not
  // Of a trunk: the radii at its places, and the places between which the tube runs.
  std::vector<float> radii{};
  size_t from = 0, to = 0;
};

// A long way that vessels share. The whole of it is laid for each of them, so that they go on in each other.
struct Trunk {
  std::vector<Vec> way;
  std::vector<float> radii;
  Run Part(size_t from, size_t to) const { return {way, radii[from], radii[to], {}, {}, radii, from, to}; }
};

struct TreeStyle {
  Laid laid = Laid::Deep;
  std::vector<std::string> with{};     // the trees that it runs beside or begins on: where those give way, it follows
  std::vector<std::string> through{};  // the muscles that all of it pierces
  std::vector<std::string> into{};     // the trees that its ends open into
  std::vector<Side> past{};
  Bed bed{};
  TubeEnds ends = TubeEnds::Domed;  // where what it goes on in is hidden
};

// One that no other heeds, and its lines for Shape::Branching.
Field Tree(const std::vector<Run>& runs, const TreeStyle& style);
Branches TreeLines(const std::vector<Run>& runs, const TreeStyle& style);
// With as many triangles as its length needs.
Shape& AddTree(ShapeList& list, const std::string& id, const std::vector<Run>& runs, Laid laid = Laid::Deep);
Shape& AddTree(ShapeList& list, const std::string& id, const std::vector<Run>& runs, const TreeStyle& style);
// One whose places lie on other shapes, and are only found when it is made.
Shape& AddTree(ShapeList& list, const std::string& id, size_t triangles, std::function<std::vector<Run>()> runs, const TreeStyle& style);

// The trees that run beside a muscle and are thick enough to need room there.
std::vector<Field> VesselsBeside(const std::string& muscle);
// How deep the middle of a muscle, half that thick, has to lie where a vein passes over it, right under the skin. No vein
// that near, as seen from the skin: 0.
float DepthUnderVeins(Vec at, float half, float near = 1.1f);
// All vessels and nerves in a room, on both sides of the body, but for those that belong `within` the organ there: it makes way for them.
Field VesselsIn(const Box& room, const std::vector<std::string>& within);

}  // namespace sample
