// Six pictures that surround the scene, for skies and reflections. As a file it is one picture of the whole round
// (twice as wide as high, the middle is +z) with the ending ".sky.png" or ".sky.jpg".
#pragma once

#include <array>
#include <memory>
#include <string>

#include "engine/base/Maths.h"
#include "engine/render/Image.h"

namespace engine {

class CubeMap {
public:
    // Squares of one size in the order +x, -x, +y, -y, +z, -z, each seen from the middle with y up; for +y and -y the
    // picture's top points to -z and +z. Throws std::invalid_argument when they do not fit.
    explicit CubeMap(std::array<Image, 6> sides, std::string name = "");
    static std::shared_ptr<CubeMap> FromPanorama(const Image& panorama, std::string name = "");

    const std::string& Name() const { return _name; }
    int Size() const { return _sides[0].Width(); }
    const Image& Side(int index) const { return _sides[static_cast<std::size_t>(index)]; }
    // The colour in a direction, smoothly.
    Color At(Vector3 direction) const;

private:
    std::string _name;
    std::array<Image, 6> _sides;
};

}  // namespace engine
