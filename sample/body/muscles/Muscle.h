// How muscles are built: from a few places along their way, laid under the skin.
#pragma once

#include "body/muscles/Flesh.h"
#include "body/muscles/Holds.h"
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

// A long muscle, from origin to insertion. Its breadth follows the skin all the way. Where it is thick it swells by
// `swelling`, to meet its neighbours.
Flesh Belly(const std::vector<Knot>& knots, Lie lie = Lie::Under, float swelling = 0.35f);

// A long flat one, whose fibres come side by side from a line on a bone and end in one tendon. `across` points from the first of them to the last.
Flesh FlatBelly(const std::vector<Vec>& from, const std::vector<Knot>& knots, Vec across);

// A broad one: every row is one bundle of fibres, from origin to insertion. With `below` its middle lies that deep under
// the skin, and its outer side is level; it tapers towards its ends.
// `border` is the share of the thickness that is left at its two sides.
Flesh Broad(std::vector<std::vector<Vec>> rows, float thickness, float below = -1, float border = 0.5f);

// A muscle whose tendons begin where `reached` grows above 0; they look like that material.
Painter LongMusclePainter(std::function<float(Vec)> reached, float firstTendon = 0.04f, const std::string& tendon = "tendon");
// The share of tendon where the flesh of a broad one fades into a sheet of it, along the clean curve where `beyond` is 0 centimetres.
float IntoSheet(Vec p, const Grain& grain, float beyond);
// One whose sheet of tendon begins where `reached` grows above 0 centimetres.
Painter SheetTendonPainter(std::function<float(Vec)> reached, float firstTendon = 0.04f);
// A muscle of two bellies, with a tendon between these shares of its length.
Painter TwoBelliedPainter(float from, float to);

// Paints along the fibres of another body, where those of the muscle's own form are not as one sees them.
Painter WithFibres(std::function<Field()> fibres, Painter painter);

// The place `depth` below the skin that is seen at x and y from the front.
Vec FromFront(Vec2 at, float depth);
// The place `depth` below the skin that is nearest to `at`; beside the midline straight in front of it or behind, so that
// nothing is pushed out of the furrows there.
Vec Below(Vec at, float depth);
Vec AtLeastBelow(Vec at, float depth);  // the same for what lies nearer to the skin

// `at`, moved outwards as far as a layer of that thickness needs to lie on skull, eyeball, jaw, ribs, collarbone and shoulder blade.
Vec OnBone(Vec at, float thickness);

// A round strand of tendon.
Strand Cord(const std::vector<Vec>& way, float first, float last);

// Adds a muscle whose ends are tendon over the given shares of its length. It finds its place among the others by itself
// (Arrangement.h).
Shape& AddMuscle(ShapeList& list, const std::string& id, size_t triangles, std::function<Flesh()> model, float firstTendon = 0.05f, float lastTendon = 0.12f);

}  // namespace sample
