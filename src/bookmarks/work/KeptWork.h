// What the user has added to the scene and would lose with it: labels, pins, pictures, and colours and paint on
// structures. Selected and hidden structures are not among it, nor are help lines, which come back at a tap.
#pragma once

#include "bookmarks/store/BookmarkFolder.h"

namespace atlas::KeptWork {

// Whether one of the ePosters has all of it, or there is none.
bool IsAllKept();
// The pictures of the scene are now those of this ePoster: it was made of the scene, or opened.
void NotePicturesOf(const BookmarkPtr& poster);
// After a new start this is not known of any. One that may have all of it, if its pictures are the same: they have to
// be read and noted before `IsAllKept` can tell.
BookmarkPtr FindUnread();
void NotePicturesIn(const BookmarkPtr& poster, const Bookmark& whole);

}  // namespace atlas::KeptWork
