// Whether what a camera sees is in motion. Without a graphics card such pictures are drafts: no shadows, no occlusion,
// no smoothing, and tiny triangles are shaded at their corners only. The whole picture fades in when all has come to
// rest.
#pragma once

#include <cstdint>

#include "engine/base/Maths.h"

namespace engine {

class Camera;
class Renderer;

class Motion {
public:
    // Off until a window that somebody sees switches it on.
    static bool AllowsDrafts();
    static void SetAllowsDrafts(bool allows);

    // Once a frame, with the draw lists refreshed. The camera counts, and the largest solid or see-through mesh: a
    // small thing that moves for ever must not cost the rest their looks.
    bool Follow(const Camera& camera, const Matrix4& viewProjection);

private:
    bool _isKnown = false;
    Matrix4 _viewProjection{1};
    std::uint64_t _lists = 0;          // the version of the draw lists
    const Renderer* _found = nullptr;  // the largest in these
    std::uint64_t _largest = 0;        // its number in the last frame
    Matrix4 _placement{1};
    double _movedAt = -Infinity;
    std::int64_t _movedInFrame = -100;
};

}  // namespace engine
