// How muscles are built: from a few places along their way, laid under the skin.
#pragma once

#include "sculpt/Shape.h"

namespace sample {

// A place on a muscle's way. `width` is half its breadth along the skin, `depth` half its thickness (0: 0.8 of the width).
struct Knot {
  Vec at;
  float width, depth = 0;
};

enum class Lie {
  Under,  // right under the skin: the inner knots move until the muscle's surface is there
  Deep,     // where the knots say, but never in the fat
  Covered,  // where the knots say, but with room for another muscle above
};

// A long muscle, from origin to insertion. Its breadth follows the skin all the way.
Field Belly(const std::vector<Knot>& knots, Lie lie = Lie::Under);

// A broad one: every row is one bundle of fibres, from origin to insertion. With `below` the rows lie that deep under the skin.
Field Broad(std::vector<std::vector<Vec>> rows, float thickness, float below = -1);

// A ring of fibres around an opening: two loops, or more.
Field Ring(Vec centre, Vec2 inner, Vec2 outer, float thickness, float below);

// Tendons along the joints of fingers or toes 2 to 5, up to the given joint, `lift` beside the bones.
Field RayTendons(std::vector<Vec> (*joints)(int ray), Vec from, size_t lastJoint, Vec lift, float radius);
// A muscle whose tendons begin where `reached` grows above 0.
Painter LongMusclePainter(std::function<float(Vec)> reached);

// The place `depth` below the skin that is nearest to `at`.
Vec Below(Vec at, float depth);

// Adds a muscle whose ends are tendon over the given shares of its length.
Shape& AddMuscle(ShapeList& list, const std::string& id, size_t triangles, std::function<Field()> model, float firstTendon = 0.05f, float lastTendon = 0.12f);

}  // namespace sample
