// The named areas of a structure (parts, surfaces, attachments of muscles), painted in flat colours.
#pragma once

#include <string>

#include "sculpt/Texels.h"

namespace sample {

// Around points and along lines, which are given in fractions of the structure's box, as in the tables.
struct Area {
    std::string name, colour;
    std::vector<std::vector<Vec>> lines;
    enum class Reach {
        Nearest,  // shares with its like whatever no patch covers
        Patch,
    } reach = Reach::Nearest;
    float width = 0;     // of a patch, in centimetres; 0: by the size of the structure
    bool sided = false;  // lies on the surface and spreads along it; otherwise it goes right through
};
using AreaMap = std::vector<Area>;  // those of one texture

// What has become of an area.
struct PaintedArea {
    std::string name, colour;
    size_t texels = 0;
    float size = 0;  // square centimetres
    bool canBeTapped = false;
    Vec pin{0}, seenFrom{0};  // a place well inside it, and the direction from which most of it shows
};

struct PaintedMap {
    Picture picture;  // black where there is no area; empty when there is none at all
    std::vector<PaintedArea> areas;
};

// With `symmetric`, every line counts for both sides. With `standing`, what lies across the middle is shown as one
// shows it on a person: from the front, unless it lies on the back.
std::vector<PaintedMap> PaintAreas(const Mesh& mesh, int width, int height, const std::vector<AreaMap>& maps,
                                   bool symmetric, bool standing = false);

}  // namespace sample
