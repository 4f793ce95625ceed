// ePosters that were made when the program looked through another lens: the camera goes back until its picture is the
// same, and only the perspective is calmer.
#pragma once

#include "common/saved/Bookmark.h"

namespace atlas::OtherLens {

// Once the scene of the bookmark stands. Moves the camera, and those of the bookmark's other views.
void TakeOver(Bookmark& bookmark);

}  // namespace atlas::OtherLens
