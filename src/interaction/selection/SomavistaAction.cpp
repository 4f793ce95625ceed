/*
 * Tells which action takes back another, and gives Unknown where there is none. The pairs need not
 * work both ways: FadeOthers leads to Show, but Show leads to Hide.
 */
#include "interaction/selection/SomavistaAction.h"

namespace atlas {

SceneAction GetOpposite(SceneAction action) {
    using enum SceneAction;
    switch (action) {
        case Select:
            return Deselect;
        case Deselect:
            return Select;
        case Hide:
        case HideAllOthers:
        case FadeOthers:
            return Show;
        case Fade:
            return RemoveFade;
        case Isolate:
            return Deisolate;
        case Deisolate:
            return Isolate;
        case Show:
            return Hide;
        // Its own opposite, since the action data holds the colours from before and after.
        case Colorize:
            return Colorize;
        case Unknown:
        case ShowOthers:
        case RemoveFade:
            break;
    }
    return Unknown;
}

}  // namespace atlas
