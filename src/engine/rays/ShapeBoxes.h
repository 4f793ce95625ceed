// The boxes around all shapes that rays can hit, side by side in memory and kept while nothing moves. A ray passes
// ten thousand of them in less time than it takes to visit a thousand shapes.
#pragma once

#include <vector>

#include "engine/base/Maths.h"

namespace engine {

class RayShape;

class ShapeBoxes {
public:
    struct Met {
        RayShape* shape;  // may have been switched off since
        float distance;   // at which the ray enters its box
        int age;          // later shapes have a higher one
    };
    // The nearest first.
    static std::vector<Met> Along(const Ray& ray, float reach);

private:
    struct Box {
        Vector3 min, max;
    };

    void Refresh();

    std::vector<Box> _boxes;
    std::vector<RayShape*> _shapes;
    std::uint64_t _placesVersion = 0;
    std::uint64_t _treeVersion = 0;
};

}  // namespace engine
