// Fits a slide into a window. Labels and pictures stand as near to their places in another window as this one has room
// for, and the camera goes back until all is seen that is seen there.
#pragma once

#include "annotation/Slide.h"

namespace atlas {

// What the window shows is told by the two alone, never by the way to it, nor by the language. The window is the
// present one, and the camera stands where the other one has it; it stays where this one has it.
SlideView FitInto(const SlideWindow& window, const SlideView& other);
// For a phone that has no room beside the body: in rows at the top and the foot of this part of the screen, with the
// body between them.
SlideView InRows(const SlideView& present, const engine::Rect& room);

// A note as it is seen.
struct ShownNote {
    CanvasPlace place;
    float scale = 1;     // of a label
    bool waits = false;  // for room, until the page has gone for which the sheet makes way
};
// Out from under the cards, with boxes as large as their words need.
ByNote<ShownNote> InSight(const SlideView& view);
// Where the sheet lies there. Labels keep their size: one that has no room beside the page waits.
ByNote<ShownNote> OnSheet(const SlideView& view, const SlideMap& sheet);
int LabelsOutOfSight(const SlideView& view, const SlideMap& sheet);  // that wait there, or lie under a panel

// Where these are shown on the canvas, whatever the language: so large as they are chosen.
ByNote<engine::Rect> ChosenBoxes(const SlideView& view);
std::vector<engine::Rect> CardsOnCanvas(const SlideWindow& window, std::vector<engine::Rect> cards, float air);
// A picture may reach over the edges, but is never out of reach.
CanvasPlace WithinReach(const SlideWindow& window, const CanvasPlace& picture);

}  // namespace atlas
