// Constants that many folders share.
#pragma once

#include "engine/base/Color.h"

namespace atlas {

// No colour: the colorize colour of an uncoloured object.
inline constexpr engine::Color NullColor{0, 0, 0, 1};
// The colour of a content row that has no model object.
inline constexpr engine::Color DefaultColor{65 / 255.0f, 62 / 255.0f, 76 / 255.0f, 1};
// The hierarchy state of a skeletal part that marks an invisible one.
inline constexpr int SkeletalPartInvisibleHierarchyState = 0;

// The layers of scene nodes.
namespace LayerMapping {
inline constexpr int Default = 0;
inline constexpr int IgnoringRaycast = 2;
inline constexpr int UI = 5;
inline constexpr int CustomPins = 8;
inline constexpr int BodyModel = 9;
inline constexpr int PaintTools = 10;
inline constexpr int LandmarkPins = 11;
}  // namespace LayerMapping

}  // namespace atlas
