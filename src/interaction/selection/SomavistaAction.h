// What the user does to structures, as the history of undo keeps it.
#pragma once

#include <memory>
#include <vector>

#include "engine/base/Color.h"
#include "interaction/selection/PreviousDisplay.h"

#include <boost/describe.hpp>

namespace atlas {

enum class SceneAction {
    Unknown = 0,
    Select = 1,
    Deselect = 2,
    Hide = 3,
    HideAllOthers = 4,
    Fade = 5,
    Isolate = 6,
    Deisolate = 7,
    FadeOthers = 8,
    Show = 9,
    ShowOthers = 10,
    RemoveFade = 11,
    Colorize = 12,
};
BOOST_DESCRIBE_ENUM(SceneAction, Unknown, Select, Deselect, Hide, HideAllOthers, Fade, Isolate, Deisolate, FadeOthers,
                    Show, ShowOthers, RemoveFade, Colorize)

SceneAction GetOpposite(SceneAction action);

// The colours of the objects, in their order, and whether each was selected (none: nobody knows).
struct ColorizeActionParameters {
    std::vector<bool> selected;
    std::vector<engine::Color> color;
    std::vector<float> hue = {};  // what is added to those of the colours; empty: nothing
};

// Before and after a change of colours; or how structures look that are shown again.
struct SceneActionData {
    ColorizeActionParameters previous = {};
    ColorizeActionParameters current = {};
    std::vector<SelectionType> types = {};  // of the objects, in their order
};

struct SomavistaAction {
    SceneAction sceneAction = SceneAction::Unknown;
    SharedModelObjects modelObjects;
    std::shared_ptr<const SceneActionData> actionData;  // of Colorize
    PreviousDisplay previous;
    int scene = 0;              // the passing one in which it was done
    PreviousDisplay following;  // of a selection, which may have been added to another one
};

}  // namespace atlas
