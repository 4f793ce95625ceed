// What the user looks at lies on the screen as one sheet: the scene, with the labels, lines and pictures over it. Where
// a page comes up, the sheet makes way: it shrinks and moves aside, and lies flat again when the page has gone. The
// camera is the user's alone. What he does to the scene meanwhile is done to it for good, and nobody stores where the
// sheet lies.
#pragma once

#include "engine/base/Maths.h"
#include "state/ModelObjects.h"

namespace atlas {

// Ends with its owner.
class WayForPage {
public:
    WayForPage() = default;
    ~WayForPage() { End(); }
    WayForPage(const WayForPage&) = delete;
    WayForPage& operator=(const WayForPage&) = delete;

    void Make(ModelObjectList objects);  // keeps these in sight, or without any all that is in the picture
    void End();

private:
    int _id = 0;  // none before it is made
};

// Like a sheet of paper that has shrunk about the middle of the screen and moved aside, in halves of the screen's
// height. What lay beyond its edges is then seen, too.
struct SheetPlace {
    float scale = 1;
    engine::Vector2 way{0};
    bool operator==(const SheetPlace&) const = default;
};

namespace Sheet {

// Of the main camera, on the flat sheet. Its lens follows from this and from where the sheet lies.
engine::Vector2 LensShift();
void SetLensShift(engine::Vector2 shift);

// In each frame, before anything lies down on it.
void Step();
SheetPlace Place();
SheetPlace Goal();  // where it comes to rest
// How much is left of its way, of what was left in the last frame. Whatever lies on it goes along.
float ShareLeft();
bool IsMoving();
void PlanAnew();  // the camera is flying elsewhere
void Clear();     // for another scene: the pages have gone, and it lies flat at once
// Counts the labels that nobody would see with the sheet there.
void SetLabelsOutOfSight(std::function<int(const SheetPlace&)> count);
// Where these are on the flat sheet, in pixels, once the camera has arrived; without any, all that is in the picture.
std::optional<engine::Rect> PlaceOf(const ModelObjectList& objects);

// As long as one is there, the sheet lies flat: for whoever looks at the scene as it is stored.
class Flat {
public:
    Flat();
    ~Flat();
    Flat(const Flat&) = delete;
    Flat& operator=(const Flat&) = delete;
    static bool IsThere();
};

}  // namespace Sheet

}  // namespace atlas
