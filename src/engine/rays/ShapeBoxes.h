// The boxes around all shapes that rays can hit, side by side in memory: a ray passes ten thousand of them in less time
// than it takes to visit a thousand shapes. Each lies in the space of its shape's root node, and the ray is taken
// there, so a body that turns as a whole costs nothing. Any other change costs the next ray only the shapes it touches.
#pragma once

#include <vector>

#include "engine/base/Maths.h"

namespace engine {

class Node;
class RayShape;

class ShapeBoxes {
public:
    struct Met {
        RayShape* shape;  // may be switched off
        float distance;   // at which the ray enters its box
    };
    // The nearest first.
    static std::vector<Met> Along(const Ray& ray, float reach);

    static void Add(RayShape& shape);
    static void Remove(RayShape& shape);
    // The node has another local pose.
    static void Moved(const Node& node);
    // It is about to leave its parent, or something on it is another: a mesh, a size, a rect.
    static void Changed(const Node& node);
    // A mesh that may be any shape's has other triangles. Also for background workers.
    static void MeshChanged();
};

}  // namespace engine
