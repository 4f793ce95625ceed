// Turns the canvases into lists of triangles for the painter. While nothing on any canvas changes, the lists of the last
// frame are handed out again; otherwise only those graphics draw anew that did change.
#pragma once

#include "engine/scene/Object.h"
#include "engine/ui/Canvas.h"
#include "engine/ui/DrawnGraphic.h"

namespace engine {

class CanvasRenderer {
public:
    static CanvasRenderer& Instance();

    // The backmost canvas first. They hold until the next call.
    std::vector<const CanvasDrawList*> Lists();
    // How many graphics have drawn anew so far; tests and benchmarks compare it.
    int DrawCount() const { return _drawCount; }

private:
    struct Layer {
        std::uint64_t canvas = 0;
        // Each graphic with the version of its drawing, in the order of drawing.
        std::vector<std::pair<std::shared_ptr<DrawnGraphic>, std::uint64_t>> graphics;
        CanvasDrawList list;
    };
    // What a node takes over from those above.
    struct Surroundings {
        Vector2 parentSize{0};
        float alpha = 1;
        std::optional<Rect> clip;
    };

    void Draw(Canvas& canvas, Layer& layer);
    void DrawBelow(const RectTransform& rect, Surroundings surroundings);
    void DrawGraphic(Graphic& graphic, const Surroundings& surroundings, Vector2 size);

    std::vector<std::unique_ptr<Layer>> _layers;
    std::uint64_t _revision = 0;
    int _drawCount = 0;

    // Of the canvas that is being drawn.
    const Canvas* _canvas = nullptr;
    std::vector<std::pair<std::shared_ptr<DrawnGraphic>, std::uint64_t>> _drawn;
};

}  // namespace engine
