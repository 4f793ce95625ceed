// Six pictures that surround the scene, for skies and reflections. As a file it is one picture of the whole round
// (twice as wide as high, the middle is +z) with the ending ".sky.png" or ".sky.jpg".
#pragma once

#include <array>
#include <functional>
#include <memory>
#include <string>

#include "engine/base/Maths.h"
#include "engine/render/Image.h"

namespace engine {

class CubeMap {
public:
    // Squares of one size in the order +x, -x, +y, -y, +z, -z, with rows and columns as OpenGL's cubes have them.
    // Throws std::invalid_argument when they do not fit.
    explicit CubeMap(std::array<Image, 6> sides, std::string name = "");
    static std::shared_ptr<CubeMap> FromPanorama(const Image& panorama, std::string name = "");

    int Size() const { return _sides[0].Width(); }
    const Image& Side(int index) const { return _sides[static_cast<std::size_t>(index)]; }
    // The colour in a direction, smoothly.
    Color At(Vector3 direction) const;

    // The direction of a point on a side, both coordinates from -1 to 1; not of length 1.
    static Vector3 Direction(int side, float x, float y);
    // Visits the middles of a grid on each side, with their shares of the whole round: together 4 pi.
    static void ForEachDirection(int grid, const std::function<void(Vector3 direction, float share)>& visit);

private:
    std::string _name;
    std::array<Image, 6> _sides;
};

}  // namespace engine
