// How flat tendons end on a bone.
#pragma once

#include "body/joints/Band.h"
#include "body/muscles/Flesh.h"

namespace sample {

// The end of a tendon that lies on the bone along `way` and runs out into it, at its sides and at its end: no edge is left.
// Widths and thickness are whole.
Field RunOut(const Field& bone, std::vector<Across> way, float thickness);

// A muscle whose tendon ends so. Its neighbours make way for all of it, but take nothing from that end.
Shape& AddRunningOut(ShapeList& list, const std::string& id, size_t triangles, std::function<Flesh()> model, std::function<Field()> end, float blend);

}  // namespace sample
