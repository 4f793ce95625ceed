// From a shape to what the program shows: triangles and textures.
#pragma once

#include "sculpt/Picture.h"
#include "sculpt/Shape.h"
#include "sculpt/Surface.h"

namespace sample {

struct Model {
  std::string id;
  Mesh mesh;
  Picture albedo, normals;  // empty when the structure shares its family's textures
  Picture parts;            // flat colours, for bones with parts
};

struct BuildOrder {
  const Shape* shape = nullptr;
  std::string material;
  bool ownTextures = false;
  std::map<std::string, Vec> partColours;  // by the part's name
};

Model Build(const BuildOrder& order);
// All at once, on all cores; the answers keep the order of the orders.
std::vector<Model> BuildAll(const std::vector<BuildOrder>& orders, bool progress);

}  // namespace sample
