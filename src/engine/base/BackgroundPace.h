// For tests: background work that takes as many frames on any machine.
#pragma once

#include <functional>

namespace engine {

// Asked when a piece of work begins; frames wait for those whose time has come. Null: as long as it needs.
void SetBackgroundPace(std::function<int()> framesOfNext);

}  // namespace engine
