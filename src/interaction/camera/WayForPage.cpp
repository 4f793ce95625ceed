/*
 * Has the zoomer uncover a page's objects as a passing move, and lets it use the larger room once
 * that has ended.
 */
#include "interaction/camera/WayForPage.h"

#include "interaction/camera/ObjectZoomer.h"

namespace atlas {

void WayForPage::Make(ModelObjectList objects) {
    _move.Begin([objects = std::move(objects)] {
        // Looked up when this runs, not when the page asks.
        return ObjectZoomer::Uncover(objects.empty() ? ObjectZoomer::WhollyInPicture() : objects);
    });
}

void WayForPage::End() {
    _move.End();
    ObjectZoomer::UseLargerRoom();
}

}  // namespace atlas
