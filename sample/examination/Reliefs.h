// The form of a surface around a place: whether a tubercle stands out of it, how deep a groove is.
#pragma once

#include "examination/Points.h"
#include "sculpt/Solid.h"

namespace sample {

// Which way leads out of the solid at a place on its surface.
Vec OutOf(const Solid& solid, Vec at);

// Each looks around the points as far as something rises or sinks that has the centimetres `least`.
// How far the surface stands out of the ground on both sides of it.
Extreme RiseOf(const Solid& solid, const Points& points, float least);
// How deep it lies below a ruler across it.
Extreme DepthOf(const Solid& solid, const Points& points, float least);

}  // namespace sample
