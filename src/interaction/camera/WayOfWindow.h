// A slide from another window may have no room in this one as it is: then the camera stands elsewhere than on the
// slide, further back or aside. The user moves it on from there, and that is as far a way on the slide.
#pragma once

#include "common/GlobalState.h"

namespace atlas {

class WayOfWindow {
public:
    WayOfWindow() = default;
    // What is looked at lies `scale` times as far away.
    WayOfWindow(const SceneSetup& onSlide, const SceneSetup& inWindow, float scale);

    SceneSetup ToWindow(SceneSetup pose) const;
    SceneSetup ToSlide(SceneSetup pose) const;

    static WayOfWindow& Present();

private:
    // Where the camera stood at first. From the same place, it comes back to the very same one.
    engine::Vector3 _onSlide{0}, _inWindow{0};
    engine::Vector2 _lensWay{0};
    float _scale = 1;
};

}  // namespace atlas
