// What of the screen belongs into the preview of a scene: the body and its labels and pictures, whole, with some air.
#pragma once

#include "engine/base/Maths.h"
#include "engine/render/Image.h"

namespace atlas::PreviewFrame {

// In drawn pixels; the whole screen when nothing is seen. It has the shape of a card, and so may reach beyond the top
// and foot of a wide screen, and beyond the sides of an upright one.
engine::Rect OfScene();
// That part of a picture of the screen, as large as previews are.
engine::Image Cut(const engine::Image& screen, const engine::Rect& frame);
// The preview of what is on the screen just now, of which this is the picture. A frame that reaches beyond it is drawn
// for itself, as a whole, for whatever is joined shows a seam.
engine::Image Take(const engine::Image& screen);

}  // namespace atlas::PreviewFrame
