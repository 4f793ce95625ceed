// The openings of the skull. One list makes the holes in the bones, the structures that can be chosen in them, and the way of
// whatever runs through, so that all of these lie in the same place.
#pragma once

#include <string>

#include "sculpt/Field.h"

namespace sample {

// The places of a canal's middle line on the left, to lead a vessel or nerve through it: from the mouth where the opening is
// seen into the bone, and back.
std::vector<Vec> Into(const std::string& opening);
std::vector<Vec> OutOf(const std::string& opening);
// The internal carotid artery goes on from its canal beside the pituitary gland.
std::vector<Vec> CarotidGroove();
// Ways in a row, as one.
std::vector<Vec> Way(std::initializer_list<std::vector<Vec>> parts);

// What the openings leave free in the skull, or in the lower jaw, which is given without them.
enum class OpeningsOf { Skull, Jaw };
Field Holes(OpeningsOf where, const Field& solid);

const Field& BackOfOrbits();  // the two slits there, and the canal of the optic nerve

// Where the olfactory nerves pass the left half of the sieve between nose and brain, and how wide.
const std::vector<Vec>& SieveHoles();
inline constexpr float SieveHole = 0.075f;

}  // namespace sample
