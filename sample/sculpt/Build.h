// From a shape to what the program shows: triangles and textures.
#pragma once

#include "sculpt/Picture.h"
#include "sculpt/Shape.h"
#include "sculpt/Surface.h"

namespace sample {

// A named area of a bone, around a point or along a line. Points are fractions of the bone's box, as in the tables.
struct Area {
    Vec colour, from, to;
    float width = 0;  // of a patch, in centimetres; 0: by the size of the bone
};

// The flat colours of a bone's areas. The surface belongs to the nearest one.
struct AreaMap {
    bool sided = false;    // areas lie on the surface, and keep to their side of a thin bone
    bool patches = false;  // they reach no further than their width
    std::vector<Area> areas;
};

struct Model {
    std::string id;
    Mesh mesh;
    Picture albedo, normals;    // empty when the structure shares its family's textures
    std::vector<Picture> maps;  // for bones: parts, surfaces, attachments
};

// The directions in which a normal map tilts the normal, as the program works them out from how the texture runs across
// a triangle: columns for red, green and blue.
Mat BumpAxes(const Mesh& mesh, size_t firstIndex, Vec normal);

struct BuildOrder {
    const Shape* shape = nullptr;
    std::string material;
    std::string colour;  // RRGGBB, where the structure has one of its own
    bool ownTextures = false;
    bool symmetric = false;  // areas count for both sides
    std::vector<AreaMap> maps;
};

// The point of the surface that is nearest to a fraction of the shape's box, for pins.
struct Pin {
    Vec at, normal;
};
Pin PinAt(const Mesh& mesh, Vec fraction);

Model Build(const BuildOrder& order);
// All at once, on all cores; the answers keep the order of the orders.
std::vector<Model> BuildAll(const std::vector<BuildOrder>& orders, bool progress);

}  // namespace sample
