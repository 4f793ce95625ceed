// Fits a slide into a window. Labels and pictures stand as near to their own places as it has room for, and the camera
// goes back until all is seen there that the slide shows. In the window of the slide, everything is where it was.
#pragma once

#include "annotation/Slide.h"

namespace atlas {

// What the window shows is told by the slide and the window alone, never by the way to it. The window is the present
// one, and camera and body stand where the slide has them; they stand there again afterwards.
ShownSlide FitInto(const SlideWindow& window, const Slide& slide);
// For a phone that has no room beside the body: in rows at the top and the foot of this part of the screen, with the
// body between them.
ShownSlide InRows(const SlideWindow& window, const Slide& slide, const engine::Rect& room);
// Out from under the cards.
ShownSlide InSight(ShownSlide shown);
// Where the sheet lies there. Labels keep their size: one that has no room beside the page waits.
ShownSlide OnSheet(const ShownSlide& shown, const SlideMap& sheet);

}  // namespace atlas
