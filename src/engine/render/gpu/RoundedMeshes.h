// What a camera draws of the meshes that are near: the same with curved triangles (Rounding.h), as many as its pixels
// show. They are made when they are first needed, and those that nobody has drawn for longest make room for others.
#pragma once

#include <memory>
#include <vector>

#include "engine/render/Mesh.h"

namespace engine {

class RoundedMeshes {
public:
    struct Wish {
        const Mesh* mesh;
        float error;  // that the pixels show, in the mesh's own space
    };
    // In the same order; null where the mesh itself will do. When `end` has come by the stopwatch, no further one is
    // begun, and those that are missing have fewer triangles for now. `isComplete` tells whether there are none.
    static std::vector<std::shared_ptr<const Mesh>> For(const std::vector<Wish>& wishes, double end, bool& isComplete);
};

}  // namespace engine
