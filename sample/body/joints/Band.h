// The usual forms of ligaments.
#pragma once

#include "sculpt/Shape.h"

namespace sample {

// Cells for what is as thin as a ligament, or its edges fray.
inline constexpr float Fine = 0.06f;
// Capsules that go all round a joint are woven without a direction.
Painter Film();

// Golden in the middle, and over this share of its length at both ends, but no more than `longest` centimetres, like the bones.
Painter GrowingIn(float share = 0.24f, float longest = 0.9f);

// Over its last centimetres each fibre takes on the colour of bone at a place of its own. `left` tells how many a place has before it, if not its fibres.
Painter RunningOut(Painter own, float length, std::function<float(Vec)> left = {});

// These bones as one body, with those of the other side.
Field BonesInOne(const std::vector<const char*>& bones);

// A ligament that grows into these bones: towards them it flares, and takes on their light and, fibre by fibre, their colour.
// Of paired bones the right ones count as well. The model may reach into them; what it does there is left out.
Shape& AddLigament(ShapeList& list, const std::string& id, size_t triangles, const std::vector<const char*>& bones, std::function<Field(const Field& bones)> model, float foot = 0.5f);

// A flat one that is drawn tight over the bones and runs out on them: at both ends it lies on their surface, in between nowhere below it. Widths and thickness are whole.
struct Across {
  Vec at;
  float width;
};
Field Strap(const Field& bones, const std::vector<Across>& way, float thickness, Vec side);
// The same for a fan: each row is a fibre. `share` makes it thinner in places.
Field Strap(const Field& bones, std::vector<std::vector<Vec>> rows, float thickness, const std::function<float(float along, float across)>& share = {});

// A flat band through points; `side` is the direction of its width. Widths and thickness are whole.
Field Band(const std::vector<Vec>& points, float firstWidth, float lastWidth, float thickness, Vec side);
// A ring of cartilage around a socket that looks along `axis`, half as wide and half as long as said.
Field Lip(Vec centre, Vec axis, Vec along, float width, float length, float thickness);
// A capsule that is open at both ends, where it holds on to the bones and sinks into them. It also goes over what lies `within` it.
Field Sleeve(const std::vector<Station>& stations, float thickness, Vec side, const Field& within = {});
// The body, without the bones and what lies close to them.
Field Capsular(const Field& body, const std::vector<const char*>& bones, float slack = 0.08f);

}  // namespace sample
