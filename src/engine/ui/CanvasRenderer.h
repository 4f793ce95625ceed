// Turns the canvases into lists of triangles for the painter. While nothing on any canvas changes, the lists of the
// last frame are handed out again; otherwise only those graphics draw anew that did change.
#pragma once

#include "engine/ui/Canvas.h"
#include "engine/ui/DrawnGraphic.h"

namespace engine {

class CanvasRenderer {
public:
    static CanvasRenderer& Instance();

    // From back to front, without what a page over the whole screen hides. They hold until the next call.
    std::vector<const CanvasDrawList*> Lists();
    bool HidesCameras();
    bool IsStill() const;  // nothing on any canvas has changed for a moment
    // How many graphics have drawn anew so far; tests and benchmarks compare it.
    int DrawCount() const { return _drawCount; }

private:
    // Graphics with the versions of their drawings.
    using Graphics = std::vector<std::pair<std::shared_ptr<DrawnGraphic>, std::uint64_t>>;
    // Some that follow one another, drawn into one list.
    struct Stretch {
        Graphics graphics;
        CanvasDrawList list;
    };
    // What a node takes over from those above.
    struct Surroundings {
        Vector2 parentSize{0};
        float alpha = 1;
        std::optional<Rect> clip;
    };

    void Refresh();
    void Draw(const Canvas& canvas);
    void DrawBelow(const RectTransform& rect, const Canvas& canvas, Surroundings surroundings);
    void DrawGraphic(Graphic& graphic, const Surroundings& surroundings, Vector2 size);
    void JoinStretches();

    std::uint64_t _revision = 0;
    double _changedAt = -Infinity;
    Graphics _drawn;  // from back to front
    std::vector<std::unique_ptr<Stretch>> _stretches;
    int _drawCount = 0;
    std::uint64_t _lastNumber = 0;
};

}  // namespace engine
