// Where the parts of the brain make room for each other.
#pragma once

#include "sculpt/Paint.h"

namespace sample {

const Field& BrainCore();   // what the hemispheres cover: corpus callosum, thalamus, brainstem
const Field& Hemisphere();  // the left one, without its folds
const Field& UnderTent();   // the cerebellum's place, below the occipital lobes

// The ways of the great arteries between the lobes, which leave them room: from the ring at the base into the lateral furrow, around the
// corpus callosum, and around the midbrain.
inline constexpr Vec ArterialRing{1.4f, 165.0f, 1.1f}, BasilarTop{0, 164.1f, -0.2f};
inline constexpr Vec ChiasmCentre{0, 164.8f, 1.3f};  // where the optic nerves cross, below the front of the hypothalamus
const std::vector<Vec>& MiddleCerebralWay();
const std::vector<Vec>& AnteriorCerebralWay();
const std::vector<Vec>& PosteriorCerebralWay();

// The medulla oblongata, which goes over into the spinal cord without a border, and both as one; where the first is said to end.
Field Medulla();
Vec CordMiddle(float vertebra);
const Field& MedullaAndCord();
inline constexpr float UpperEndOfCord = 158.75f;
// White matter is combed: its fibres run along the body, or from side to side across it.
enum class Combed { Along, Across };
Painter WhiteMatter(Combed combed, Vec light = Colour("F8EFE1"), Vec dark = Colour("C9AE97"));
// White strands along both, parted by a furrow in front, one behind, and those where the roots enter.
Paint StrandPaint(Vec p, Vec normal, const FieldNode& body);

}  // namespace sample
