/*
 * Decides in each frame whether a camera's picture counts as moving, by comparing the view and the
 * placement of the largest mesh with those of the last frame. Any movement is stamped with time
 * and frame number, and the answer stays true until both have aged enough.
 */
#include "engine/render/gpu/Motion.h"

#include "engine/app/Clock.h"
#include "engine/render/Camera.h"
#include "engine/render/DrawLists.h"
#include "engine/render/MeshRenderer.h"
#include "engine/scene/Node.h"

namespace engine {

namespace {

// A hand that drags does not move in every frame.
constexpr double RestSeconds = 0.12;
constexpr int RestFrames = 2;

bool allowsDrafts = false;

bool IsFor(const Camera& camera, const Renderer& renderer) {
    return camera.LayerMask() & LayerBit(renderer.GetNode()->Layer());
}

const Renderer* LargestFor(const Camera& camera) {
    const Renderer* largest = nullptr;
    float largestSize = 0;
    for (const Renderer* renderer : DrawLists::Instance().Renderers()) {
        const auto* shown = dynamic_cast<const MeshRenderer*>(renderer);
        if (!shown || !shown->SharedMesh() || !IsFor(camera, *shown)) continue;
        const Vector3 extents = shown->SharedMesh()->LocalBounds().extents;
        const float size = glm::length(glm::mat3(shown->GetNode()->LocalToWorld()) * extents);
        // After a size of 10, 10.05 does not take over but 10.2 does.
        if (size > largestSize * 1.01f) largest = renderer, largestSize = size;  // twins may differ by rounding
    }
    return largest;
}

}  // namespace

bool Motion::AllowsDrafts() { return allowsDrafts; }
void Motion::SetAllowsDrafts(bool allows) { allowsDrafts = allows; }

bool Motion::Follow(const Camera& camera, const Matrix4& viewProjection) {
    const std::uint64_t lists = DrawLists::Instance().Version();
    // The pointer is looked up again as soon as the lists change, so it is not used beyond the
    // lists it came from.
    if (std::exchange(_lists, lists) != lists || (_found && !IsFor(camera, *_found))) _found = LargestFor(camera);
    const Renderer* largest = _found;
    const std::uint64_t number = largest ? largest->Number() : 0;
    const Matrix4 placement = largest ? largest->Placement() : Matrix4(1);
    // Another mesh becoming the largest is no movement; placements are compared only for the same
    // one.
    const bool hasMoved = viewProjection != _viewProjection || (number == _largest && placement != _placement);
    // The very first picture is a draft, too: somebody waits for it.
    if (allowsDrafts && (!_isKnown || hasMoved)) {
        _movedAt = Clock::RealTime();
        _movedInFrame = Clock::FrameNumber();
    }
    _isKnown = true;
    _viewProjection = viewProjection;
    _largest = number;
    _placement = placement;
    // When frames take 0.2 seconds, time alone would end the draft at the first still frame. Moved
    // in frame 10, frame 11 is still a draft and 12 is not.
    return allowsDrafts &&
           (Clock::RealTime() - _movedAt < RestSeconds || Clock::FrameNumber() - _movedInFrame < RestFrames);
}

}  // namespace engine
