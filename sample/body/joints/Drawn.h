// A skin drawn tight over bones, as capsules and the ligaments in them lie.
#pragma once

#include "sculpt/Paint.h"

namespace sample {

// The bones within `radius` of the joint's middle as one body, whose hollows are bridged wherever a ball of the size `bridged` would not go in.
Field DrawnOver(const Field& bones, Vec middle, float radius, float bridged);

// A strong strip of such a skin, `lift` above it, as far as these fibres go. At both ends it sinks into what it holds on to.
Field StripOf(const Field& skin, const std::vector<std::vector<Vec>>& fibres, float lift = 0.15f);

// A capsule as thin as a membrane, with its outer side `lift` above the skin drawn over these bones, as far as `reach` goes. Towards
// its border it comes down to them, also where the skin bridges a hollow, and sinks in.
Field CapsuleOf(const Field& skin, const Field& bones, const Field& reach, float lift);
// The capsule of a small joint, which closes the gap between its two bones and runs out on both, as far as `reach` goes. What is `bridged` more
// widely bulges between them.
Field CapsuleBetween(const Field& one, const Field& other, const Field& reach, float bridged);
// What ties many small bones together: it fills the clefts between them, as far as `reach` goes, and leaves their surfaces bare.
Field TiesBetween(const std::vector<Field>& bones, const Field& reach);
// Its look: `fibres` are streaks from -1 to 1. At its border it runs out on the bones.
Painter CapsulePainter(std::function<float(Vec)> fibres, const Field& reach);

}  // namespace sample
