// What of the screen belongs into the preview of a scene: the body and its labels and pictures, whole, with some air.
#pragma once

#include "engine/base/Maths.h"
#include "engine/render/Image.h"

namespace atlas::PreviewFrame {

// In drawn pixels; the whole screen when nothing is seen. It has the shape of a card where it can, and so may reach
// beyond the top and foot of a wide screen, and beyond the sides of an upright one.
engine::Rect OfScene();
// That part of a picture of the screen, as large as previews are.
engine::Image Cut(const engine::Image& screen, const engine::Rect& frame);
// The preview of what this picture of the screen shows just now. Around it, the scene goes on.
engine::Image Take(const engine::Image& screen);

}  // namespace atlas::PreviewFrame
