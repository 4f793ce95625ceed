// A slide as the user has arranged it, and as a window shows it. Both are values: one is fitted into the other by
// `SlideLayout.h`, and kept by `SlideFit.h`.
#pragma once

#include <map>

#include "common/GlobalState.h"
#include "common/saved/Bookmark.h"

namespace atlas {

class ArrangedPanel;

// The window for which a slide was arranged, or the one that shows it.
struct SlideWindow {
    engine::Vector2 screen{0};  // drawn pixels
    engine::Vector2 canvas{0};  // canvas units
    float labelScale = 1;

    static SlideWindow Present();
    static SlideWindow Of(const Bookmark& bookmark);  // as far as its file tells, or as it must have been

    engine::Vector2 ToCanvas(engine::Vector2 pixel) const { return (pixel - screen / 2.0f) * canvas / screen; }
    engine::Vector2 ToScreen(engine::Vector2 place) const { return screen / 2.0f + place * screen / canvas; }
    bool HasRoomFor(const SlideWindow& other) const;
    float Aspect() const { return canvas.x / canvas.y; }
};

// In canvas units, from the middle of the canvas.
struct CanvasPlace {
    engine::Vector2 position{0};
    engine::Vector2 size{0};
    bool operator==(const CanvasPlace&) const = default;
};

// From the canvas of the slide to that of the window.
struct SlideMap {
    float scale = 1;
    engine::Vector2 way{0};

    engine::Vector2 FromSlide(engine::Vector2 place) const { return place * scale + way; }
    engine::Vector2 ToSlide(engine::Vector2 place) const { return (place - way) / scale; }
    bool operator==(const SlideMap&) const = default;
};

// By labels and pictures, in the order in which they were made.
struct MadeEarlier {
    using is_transparent = void;
    bool operator()(const ArrangedPanel* one, const ArrangedPanel* other) const;
};
template <class Value>
using ByNote = std::map<ArrangedPanel*, Value, MadeEarlier>;

struct Slide {
    SlideWindow window;
    SceneSetup pose;
    ByNote<CanvasPlace> places;  // also of those that are hidden
};

struct ShownSlide {
    struct Note {
        CanvasPlace place;
        float scale = 1;         // of a label
        engine::Vector2 way{0};  // from its place on the slide, as far as it is that of all
        bool waits = false;      // for room, until the page has gone for which the sheet makes way
    };
    SlideWindow window;
    SceneSetup pose;
    ByNote<Note> notes;
    SlideMap scene;  // for what lies on that
};

}  // namespace atlas
