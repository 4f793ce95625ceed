// What of the screen belongs into the preview of a scene: the body and its labels and pictures, whole, with some air.
#pragma once

#include "engine/base/Maths.h"
#include "engine/render/Image.h"

namespace atlas::PreviewFrame {

engine::Rect OfScene();  // in drawn pixels; the whole screen when nothing is seen
// That part of a picture of the screen, as large as previews are.
engine::Image Cut(const engine::Image& screen, const engine::Rect& frame);

}  // namespace atlas::PreviewFrame
