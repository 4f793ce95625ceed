// The one way to the Escape key. Of the panels that have asked for it, the front-most whose node is active gets it, and
// no other. An open drop-down or a message lies before them all.
//
//     HandleEscape(this, [] { UIStateManager::Instance().ClickedOnShareButton(); });
#pragma once

#include <functional>

namespace engine {
class Component;
}

namespace atlas {

// Once, when the panel is initialised; it holds for as long as the panel lives.
void HandleEscape(engine::Component* panel, std::function<void()> close);

}  // namespace atlas
