// Draws what one camera sees. Until the painter ends, its target stays ready for overlays. Without an OpenGL context it
// does nothing.
//
// Before it draws, it collects all that it would draw from, down to the versions of meshes, materials and textures. In
// the frame loop the picture of the last frame is left standing when it was drawn from the same.
#pragma once

#include <vector>

#include "engine/base/Maths.h"
#include "engine/render/gpu/CameraValues.h"
#include "engine/render/gpu/GpuState.h"
#include "engine/render/gpu/Recipe.h"

namespace engine {

class Camera;
class GpuMesh;
class RenderTarget;
class TargetBuffers;
struct DrawItem;

class CameraPainter {
public:
    // Null: the screen. `mayStand`: nobody else draws into the target in this frame.
    CameraPainter(const Camera& camera, RenderTarget* target, bool mayStand);
    ~CameraPainter();
    CameraPainter(const CameraPainter&) = delete;
    CameraPainter& operator=(const CameraPainter&) = delete;

    // The innermost one; null when no camera is drawing.
    static CameraPainter* Current();
    const Camera& GetCamera() const { return _camera; }
    // Before each drawing over the camera's own, with all that decides how it looks. False: it is not to be drawn now.
    bool BeginOverlay(const Recipe& overlay);
    // Over a standing picture that has overlays, those of this frame are at first only taken down. True when they have
    // turned out to be others: the camera's own is then drawn anew, and they have to come once more.
    bool NeedsOverlaysAgain();

private:
    // A renderer in the picture.
    struct Seen {
        const GpuMesh* mesh = nullptr;  // null: not in the picture
        int object = 0;
        Matrix4 placement{1};
        float distance = 0;  // of the middle
        float front = 0;     // of the nearest point, along the view
    };

    struct Drawn {
        const DrawItem* item;
        const Seen* seen;
    };

    void Prepare();
    void Draw();
    void Clear() const;
    void DrawBackground() const;
    void Draw(const std::vector<Drawn>& list) const;
    CameraValues MakeValues() const;
    void FindSeen();
    template <class Before>
    std::vector<Drawn> Sorted(const std::vector<DrawItem>& items, Before before) const;
    Recipe MakeRecipe() const;
    void MakeCurrent() const;

    const Camera& _camera;
    TargetBuffers* _target = nullptr;
    bool _isScreen;
    bool _isOld = false;  // what is on the screen is the last frame's picture
    bool _isDrawn = false;
    bool _isComparingOverlays = false;
    FrameBinding _frame;
    CameraValues _values{};
    std::uint64_t _shadowVersion = 0;
    std::vector<Seen> _seen;  // by the renderers' places in the draw lists
    std::vector<Drawn> _solid, _seeThrough;
    Recipe _recipe;
    Recipe _overlays;
    CameraPainter* _outer = nullptr;
};

}  // namespace engine
