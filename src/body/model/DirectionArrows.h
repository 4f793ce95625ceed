// The arrows of general anatomy, which show a direction. One that is selected grows, and swings that way.
#pragma once

namespace engine {
class Node;
}

namespace atlas {

class AbstractHierarchy;

// Makes the system's arrows ready for it: those structures that wear a material named "arrow...".
void LetArrowsSwing(engine::Node& system, AbstractHierarchy& hierarchy);

}  // namespace atlas
