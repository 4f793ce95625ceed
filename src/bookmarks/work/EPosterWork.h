// What happens while ePosters are saved, opened and exported. Large ones take seconds: the user's input waits, and so
// does a window that is closed meanwhile; a sign shows that the program works, and a failure is told.
#pragma once

#include <functional>

#include "bookmarks/store/BookmarkFolder.h"

namespace engine {
class Image;
}

namespace atlas::EPosterWork {

using Action = std::function<void()>;

bool IsUnderWay();

void Save(const BookmarkPtr& poster, engine::Image preview, Action whenSaved);
void Change(const BookmarkPtr& poster, Bookmark edited, Action whenSaved);
// Brings its scene back; without its pictures when these cannot be read.
void Open(const BookmarkPtr& poster);
// The same; but whoever has added something to the scene that no ePoster has is asked first.
void OpenAfterAsking(const BookmarkPtr& poster);
// All of the user's, into a new folder inside this one, which a message names.
void Export(const engine::Path& folder);

}  // namespace atlas::EPosterWork
