// How this window has shown a slide from another one, with what the user has turned and zoomed since: a file keeps it,
// so that the slide comes back here as he has left it.
#pragma once

#include "annotation/Slide.h"
#include "interaction/camera/WayOfWindow.h"

namespace atlas {

struct LastView {
    ShownSlide shown;
    WayOfWindow way;

    // When the file was written in a window like the present one, and its labels and pictures are here as they were.
    static std::optional<LastView> Of(const Bookmark& bookmark);
    Bookmark::StoredView Stored(engine::Vector3 camera) const;  // which stands there in this window
};

}  // namespace atlas
