// Hands the GPU what is not shown yet, a little in each frame in which nothing changes, so that a layer that is shown
// for the first time is there at once.
#pragma once

#include "engine/render/MeshRenderer.h"

namespace engine {

class HiddenMeshes {
public:
    // For the frame loop, while a picture stands.
    void PrepareSome();

private:
    std::vector<Ref<MeshRenderer>> _waiting;  // the next one last
    std::size_t _sceneCount = 0;              // when they were listed
};

}  // namespace engine
