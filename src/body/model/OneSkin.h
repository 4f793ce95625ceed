// The skin is one structure, of which some meshes are there in one sex alone. Models may bring all that it is made of
// as structures of their own; older ePosters speak of them so.
#pragma once

#include "common/saved/Bookmark.h"

namespace engine {
class Node;
}

namespace atlas {
class BodyModel;
}

namespace atlas::OneSkin {

// Puts the structures of the system into one, if only one sex has some of them.
void Join(engine::Node& system);
// With the labels and pins on the skin where they were, and each structure once.
void TakeOver(Bookmark& older, const BodyModel& body);

}  // namespace atlas::OneSkin
