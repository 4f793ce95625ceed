// How the runs of a tree are drawn once they are laid: as tubes that flare out of others, fork, and run out into twigs.
#pragma once

#include "body/vessels/Vessel.h"
#include "sculpt/Slender.h"

namespace sample {

// The thin nerves of the limbs and of the belly's wall are drawn thicker than they are: the whole figure would not show them. Their neighbours
// heed their own thickness, and where these are close, there is less room.
enum class Thickness { Own, Drawn };

Field TreeOf(const std::string& id, const std::vector<Run>& runs, const std::vector<Course>& courses, Thickness thickness = Thickness::Own);
// The same tubes as lines that bend as they do.
Branches LinesOf(const std::string& id);
Branches LinesOf(const std::vector<Run>& runs, const std::vector<Course>& courses);
// A tree and what it forks into, or comes from, as one form: lit as that, they show no seam.
Field Forked(const std::string& id);

}  // namespace sample
