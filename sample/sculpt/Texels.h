// Where the texels of a mesh's texture lie on its surface.
#pragma once

#include "sculpt/Mesh.h"
#include "sculpt/Picture.h"

namespace sample {

struct Texel {
    int x, y;
    size_t triangle;
    Vec point;
    Mat axes;    // of the normal map
    Vec normal;  // of the mesh, until somebody knows better
};
std::vector<Texel> TexelsOf(const Mesh& mesh, int width, int height);

// Continues the picture beyond its texels, so that filtering never finds the background.
void Pad(Picture& picture, const std::vector<Texel>& texels);

// The directions in which a normal map tilts the normal, as the program takes them from the corners: columns for red,
// green and blue. `weights` are the corners' shares in the place.
Mat BumpAxes(const Mesh& mesh, const uint32_t corners[3], Vec weights);

}  // namespace sample
