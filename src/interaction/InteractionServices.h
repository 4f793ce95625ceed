// What the panels tell the interaction and hear from it. The shell binds it; without it the body has the whole screen
// for itself, and picked parts of bones go nowhere.
#pragma once

#include <functional>
#include <memory>

#include "engine/base/Maths.h"

namespace atlas {

struct Bookmark;
struct PartOnSide;

// In canvas units, whether a panel is open or not.
// A page comes and goes over the scene, which stays for the whole screen; only the sheet makes way (camera/Sheet.h).
enum class PagesOnScreen { Count, Pass };

struct PanelSizes {
    engine::Vector2 selectPanel{0};
    engine::Vector2 learningPanel{0};
    engine::Vector2 globalSearch{0};
    float unfoldedSystems = 0;  // the width of their card at the left
    float canvasScale = 1;      // drawn pixels for one unit
    // What the other cards take of the screen, with some air: at the left and the foot, at the right and the top.
    engine::Vector2 lowRim{0}, highRim{0};
};

struct InteractionServices {
    std::function<PanelSizes(PagesOnScreen)> panelSizes;
    // A part of a bone was picked, by a tap on the body or otherwise; none: a place without a part.
    std::function<void(const PartOnSide& part, bool isClickedOnBodyModel)> selectPart;
    // Pins, labels, help lines and pictures: Home takes them away, a bookmark brings its own.
    std::function<void()> resetAnnotations;
    std::function<void(const Bookmark&)> annotationsFromBookmark;

    static InteractionServices& Current();
};

// Gives the body its selector and its isolations, and the interface state its services. Once, before the model
// scene is loaded.
void BindInteraction();

}  // namespace atlas
