// From a shape to what the program shows: triangles and textures.
#pragma once

#include "sculpt/Areas.h"
#include "sculpt/Shape.h"
#include "sculpt/Surface.h"

namespace sample {

// The greatest distance between two surfaces, in centimetres.
struct Difference {
    float by = 0;
    Vec at{0};
};

struct Model {
    std::string id;
    Mesh mesh;
    Picture albedo, normals;       // empty when the structure shares its family's textures
    std::vector<PaintedMap> maps;  // parts, surfaces, attachments
    Difference lost;               // in the reduction, where the order is examined
};

struct BuildOrder {
    const Shape* shape = nullptr;
    std::string material;
    bool ownTextures = false;
    bool symmetric = false;  // areas count for both sides
    std::vector<AreaMap> maps;
    std::optional<int> holes;  // that go through it; none: any number
    bool examined = false;
};

Model Build(const BuildOrder& order);
// All at once, on all cores; the answers keep the order of the orders.
std::vector<Model> BuildAll(const std::vector<BuildOrder>& orders, bool progress);

}  // namespace sample
