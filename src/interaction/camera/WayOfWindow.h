// A slide from another window may have no room in this one as it is: then the camera stands elsewhere than on the
// slide, further back or aside. The user moves it on from there, and that is as far a way on the slide.
#pragma once

#include "common/GlobalState.h"

namespace atlas {

struct WayOfWindow {
    // Where the camera stood at first. From the same place, it comes back to the very same one.
    engine::Vector3 onSlide{0}, inWindow{0};
    engine::Vector2 lensWay{0};
    float scale = 1;  // so many times as far away lies here what is looked at

    SceneSetup ToWindow(SceneSetup pose) const;
    SceneSetup ToSlide(SceneSetup pose) const;
    // To where the camera of a window like that of the slide shows what the user now looks at here, from this place in
    // the window. It comes no nearer than that takes, and leaves its place only for what it does not show there.
    engine::Vector3 ToOthers(engine::Vector3 camera, engine::Vector3 lookedAt, float aspect, float aspectOfSlide) const;

    static WayOfWindow& Present();
    // How far before the camera that lies, when it stands at this place.
    static float DepthFrom(engine::Vector3 camera, engine::Vector3 lookedAt);
};

}  // namespace atlas
