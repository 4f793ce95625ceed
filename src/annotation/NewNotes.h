// Labels and pictures that have no place yet in a window, since they were made or moved in another one. They take free
// room there, and leave the others where they are.
#pragma once

#include <vector>

#include "annotation/Slide.h"

namespace atlas {

class NewNotes {
public:
    explicit NewNotes(SlideView& view) : _view(view) {}  // whose camera stands there
    void Add(ArrangedPanel& note, const SlideView& from);
    void AddEnd(ArrangedPanel& label, const SlideView& from);
    void Place();  // also of others that lie on each other

private:
    // Where this window shows what lies under a place of the other one.
    SlideMap SceneOf(const SlideView& from) const;
    void PlaceLabels();
    void PlaceInFreeRoom(ArrangedPanel& note, const CanvasPlace& wanted);

    SlideView& _view;
    // From a phone to the desk, or back; and the others.
    std::vector<std::pair<ArrangedPanel*, CanvasPlace>> _labels, _others;
};

}  // namespace atlas
