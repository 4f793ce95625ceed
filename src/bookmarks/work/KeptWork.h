// What the user has added to the scene and would lose with it: labels, pins, pictures, and colours and paint on
// structures. Selected and hidden structures are not among it, nor are help lines, which come back at a tap.
#pragma once

#include "bookmarks/store/BookmarkFolder.h"

namespace atlas::KeptWork {

// Whether one of the ePosters has all of it, or there is none.
bool IsAllKept();
// The pictures of the scene are now those of this ePoster: it was made of the scene, or opened. After a new start this
// is not known of any, and so the user is rather asked once too often.
void NotePicturesOf(const BookmarkPtr& poster);

}  // namespace atlas::KeptWork
