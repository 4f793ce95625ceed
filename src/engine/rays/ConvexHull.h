// The corners of the smallest convex shape around a set of points, as indices into it. Inner points, doubles and points
// in line with two corners are left out. Flat and tiny sets give their extreme points: a line its two ends, equal
// points one, no points none.
#pragma once

#include <span>
#include <vector>

#include "engine/base/Maths.h"

namespace engine {

std::vector<int> ConvexHull2D(std::span<const Vector2> points);  // counter-clockwise
std::vector<int> ConvexHull3D(std::span<const Vector3> points);  // ascending

}  // namespace engine
