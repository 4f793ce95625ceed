// Draws what one camera sees. Until the painter ends, its target stays ready for overlays. Without an OpenGL context it
// does nothing.
#pragma once

#include <vector>

#include "engine/base/Maths.h"
#include "engine/render/gpu/CameraValues.h"
#include "engine/render/gpu/GpuState.h"

namespace engine {

class Camera;
class GpuMesh;
class RenderTarget;
class TargetBuffers;
struct DrawItem;

class CameraPainter {
public:
    // Null: the screen.
    CameraPainter(const Camera& camera, RenderTarget* target);
    ~CameraPainter();
    CameraPainter(const CameraPainter&) = delete;
    CameraPainter& operator=(const CameraPainter&) = delete;

    // The innermost one; null when no camera is drawing.
    static const CameraPainter* Current();
    const Camera& GetCamera() const { return _camera; }

private:
    // A renderer in the picture.
    struct Seen {
        const GpuMesh* mesh = nullptr;  // null: not in the picture
        int object = 0;
        float distance = 0;  // of the middle
        float front = 0;     // of the nearest point, along the view
    };

    void Draw(bool isOld);
    void Clear(bool isOld) const;
    void DrawBackground() const;
    CameraValues MakeValues() const;
    void FindSeen();
    template <class Before>
    void DrawSorted(const std::vector<DrawItem>& items, Before before) const;
    void MakeCurrent() const;

    const Camera& _camera;
    TargetBuffers* _target = nullptr;
    bool _isScreen;
    FrameBinding _frame;
    CameraValues _values{};
    std::vector<Seen> _seen;  // by the renderers' places in the draw lists
    const CameraPainter* _outer = nullptr;
};

}  // namespace engine
