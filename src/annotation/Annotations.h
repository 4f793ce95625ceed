// Pins, labels and pictures together, for Home, bookmarks and the menus.
#pragma once

#include <functional>

namespace engine {
class Object;
}

namespace atlas {
struct Bookmark;
}

namespace atlas::Annotations {

bool AreThereAny();  // labels or pictures
// Called whenever that may have changed, in place of the owner's earlier listener.
void Watch(const engine::Object* owner, const std::function<void()>& onChanged);
void DeleteAll();
void ResetForHome();  // also brings the help lines back to the middle of the body
void SetupFromBookmark(const Bookmark& bookmark);
// What lies under a card comes out from there, and the body systems collapse for a picture or a label at their
// place, and for what a label points at.
void BringIntoSight();

}  // namespace atlas::Annotations
