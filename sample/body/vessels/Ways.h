// Ways that vessels and nerves share, and what leads a way along bones.
#pragma once

#include "body/vessels/Vessel.h"

namespace sample {

// From beside the vertebra along the groove under each rib from the first to the eleventh, `lower`
// centimetres further down.
std::vector<std::vector<Vec>> UnderRibs(float lower);
// From the arch in the palm to both sides of every finger. Between two fingers there is one stem for their two sides.
struct FingerStem {
  std::vector<Vec> way;
  std::vector<std::vector<Vec>> sides;
};
// For arteries, which join in the fingertips, or for the nerves beside them.
enum class Along { Arteries, Nerves };
std::vector<FingerStem> AlongFingers(Along which);
// The stem and its branches.
std::vector<Run> Runs(const FingerStem& stem, float first, float last);

// On the back of a finger or toe, beside its tendon, from the knuckle to the last bone, or as large a `share` of that. A finger has a side towards
// the thumb (1) and one away from it (-1).
std::vector<Vec> AlongFingerBack(int ray, float towardsThumb, float share = 1);
std::vector<Vec> AlongToeBack(int ray, float outwards, float share = 1);

// From the last place to the first, as the blood of the veins runs.
Trunk Back(Trunk trunk);
std::vector<Run> Runs(const std::vector<std::vector<Vec>>& ways, float first, float last);
// A piece of a long way, from one of its places to another: where a vessel goes on under another name, no corner shows.
std::vector<Vec> Stretch(const std::vector<Vec>& way, size_t from, size_t to);
// A place or a way within the skull, led over what the bones raise there.
Vec InBrainRoom(Vec p, float radius);
std::vector<Vec> InBrainRoom(const std::vector<Vec>& way, float radius);
// On the lower jaw.
std::vector<Vec> OnJaw(const std::vector<Vec>& way, float radius);
// Where the opening over the orbit leads out.
Vec OverOrbit();
// On the frontal bone, below the muscle there. As many of the last places as come `out` of it lie under the skin.
std::vector<Vec> OnForehead(std::vector<Vec> way, float radius, size_t out = 0);
// Out of the orbit under the inner end of its upper border, and up on the bone.
std::vector<Vec> OverInnerBorder(float aside, float radius);
std::vector<Vec> Beside(std::vector<Vec> way, Vec by);
std::vector<Vec> Mirrored(std::vector<Vec> way);
std::vector<Run> Mirrored(std::vector<Run> runs);

}  // namespace sample
