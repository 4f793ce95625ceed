// Which part of the screen the body covers, looked up where it matters. All places are drawn pixels.
#pragma once

#include <map>

#include "engine/base/Maths.h"

namespace atlas {

class BodyOnScreen {
public:
    explicit BodyOnScreen(float cell) : _cell(cell) {}

    // How many points of a grid over this part of the screen, up to its borders, lie on the body.
    int Under(const engine::Rect& area) { return Count(area, {5, 12}); }
    // Which part of the box hides any of it: in a wide one, that grid would let an arm or a leg slip through.
    float HiddenBy(const engine::Rect& box);
    bool IsHiddenBy(const engine::Rect& box) { return HiddenBy(box) >= 1 / 12.0f; }  // noticeably much of it
    // How long the part of this way is that lies on the body.
    float Along(engine::Vector2 from, engine::Vector2 to);

private:
    int Count(const engine::Rect& area, glm::ivec2 points);
    bool IsAt(engine::Vector2 place);

    float _cell;
    std::map<std::pair<int, int>, bool> _known;
};

}  // namespace atlas
