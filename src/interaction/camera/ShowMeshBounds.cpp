/*
 * Draws the twelve edges of a box as debug lines. One shared reference holds the component enabled
 * last, and the static drawing takes its colour from there.
 */
#include "interaction/camera/ShowMeshBounds.h"

#include "engine/render/Overlay.h"

namespace atlas {

REGISTER_CLASS(ShowMeshBounds);

namespace {

constexpr float ShownSeconds = 3;

engine::Ref<ShowMeshBounds> present;

// Each bit of the number chooses the side along one axis.
engine::Vector3 Corner(const engine::Bounds& bounds, int number) {
    // Number 5 is 1 + 4, so it gives the corner at plus x, minus y and plus z.
    const auto side = [number](int bit) { return number & bit ? 1.0f : -1.0f; };
    return bounds.center + bounds.extents * engine::Vector3(side(1), side(2), side(4));
}

}  // namespace

void ShowMeshBounds::Draw(const engine::Bounds& bounds) {
    if (!present) return;
    // An edge is drawn only from the corner that lacks the bit of its axis, so none is drawn
    // twice: corner 0 starts three edges, corner 7 none.
    for (int corner = 0; corner < 8; ++corner)
        for (const int axis : {1, 2, 4})
            if (!(corner & axis))
                engine::DebugLines::Add(Corner(bounds, corner), Corner(bounds, corner | axis), present->color,
                                        ShownSeconds);
}

void ShowMeshBounds::OnEnabled() {
    present = this;
    if (showsDebugLines) engine::DebugLines::SetShown(true);
}

void ShowMeshBounds::OnDisabled() {
    // Another one may have been enabled meanwhile, and its place must not be cleared.
    if (present.Get() == this) present = nullptr;
    if (showsDebugLines) engine::DebugLines::SetShown(false);
}

}  // namespace atlas
