// A slide as windows show it: a value for each window in which the user has had it.
#pragma once

#include <map>
#include <optional>

#include "common/GlobalState.h"
#include "common/saved/Bookmark.h"

namespace atlas {

class ArrangedPanel;

struct SlideWindow {
    engine::Vector2 screen{0};  // drawn pixels
    engine::Vector2 canvas{0};  // canvas units
    float labelScale = 1;       // where there is little room, all labels are smaller

    static SlideWindow Present();
    // For which the known fields of a file were arranged, as far as it tells, or as it must have been.
    static SlideWindow Of(const Bookmark& bookmark);

    engine::Vector2 ToCanvas(engine::Vector2 pixel) const { return (pixel - screen / 2.0f) * canvas / screen; }
    engine::Vector2 ToScreen(engine::Vector2 place) const { return screen / 2.0f + place * screen / canvas; }
    bool HasRoomFor(const SlideWindow& other) const;
    float Aspect() const { return canvas.x / canvas.y; }

    // What is arranged in one of them suits the others of its kind.
    enum class Kind { Phone, Upright, Wide };
    Kind GetKind() const;
    bool IsOfPhone() const { return GetKind() == Kind::Phone; }
    bool IsLike(const SlideWindow& other) const;  // the same canvas, though it may have more pixels
};

// In canvas units, from the middle of the canvas.
struct CanvasPlace {
    engine::Vector2 position{0};
    engine::Vector2 size{0};
    bool operator==(const CanvasPlace&) const = default;
};

// From one canvas to another.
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

struct SlideView {
    SlideWindow window;
    engine::Vector3 camera{0};
    engine::Vector2 lensShift{0};
    ByNote<CanvasPlace> places{};    // also of those that are hidden
    ByNote<engine::Vector2> ends{};  // of lines that end between structures
    bool isArranged = false;         // by hand; else the user has only looked at the slide here
    // Where the camera has to be led from, since something was done in other windows; none: all is as it was left here.
    std::optional<engine::Vector3> led{};
    bool isCrowded = false;  // since labels or pictures have grown in other windows

    void Stand() const;  // takes the camera there
    void TakeCamera();   // from where it stands
};

}  // namespace atlas
