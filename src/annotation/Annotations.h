// Pins, labels and pictures together, for Home, bookmarks and the menus.
#pragma once

namespace atlas {
struct Bookmark;
}

namespace atlas::Annotations {

bool AreThereAny();  // labels or pictures
void DeleteAll();
void ResetForHome();  // also brings the help lines back to the middle of the body
void SetupFromBookmark(const Bookmark& bookmark);

}  // namespace atlas::Annotations
