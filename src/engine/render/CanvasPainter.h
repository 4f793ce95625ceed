// How canvases reach the screen: the interface layer fills a list of coloured, textured triangles for each root canvas;
// the painter draws them in order, in sRGB, over what the cameras have drawn. Colours reach the screen byte for byte.
#pragma once

#include <functional>
#include <memory>
#include <optional>
#include <vector>

#include "engine/base/Color.h"
#include "engine/base/Maths.h"
#include "engine/render/Texture.h"

namespace engine {

class RenderTarget;

struct CanvasVertex {
    Vector2 position;  // drawn pixels from the lower left corner of the screen
    Vector2 uv;
    Color32 color;
};

struct CanvasBatch {
    std::shared_ptr<Texture> texture;  // null: plain colour
    // What the texture's pixels are: straight alpha as pictures have it, premultiplied as render targets may have it,
    // or a coverage mask in the alpha channel as text has it.
    enum class Blend { Straight, Premultiplied, Mask } blend = Blend::Straight;
    std::optional<Rect> clip;  // drawn pixels
    int firstIndex = 0;
    int indexCount = 0;
};

struct CanvasDrawList {
    std::vector<CanvasVertex> vertices;
    std::vector<unsigned> indices;  // triangles
    std::vector<CanvasBatch> batches;
    void Clear();
    // Four corners in the order lower left, upper left, upper right, lower right. Joins the last batch when it fits.
    void AddQuad(const CanvasVertex (&corners)[4], const std::shared_ptr<Texture>& texture, CanvasBatch::Blend blend,
                 const std::optional<Rect>& clip);
    void AddTriangles(const std::vector<CanvasVertex>& points, const std::vector<unsigned>& triangles,
                      const std::shared_ptr<Texture>& texture, CanvasBatch::Blend blend,
                      const std::optional<Rect>& clip);
};

class CanvasPainter {
public:
    // The interface layer gives the lists of the canvases that are to be drawn, the backmost first.
    using Source = std::function<std::vector<const CanvasDrawList*>()>;
    static void SetSource(Source source);
    static void DrawAll();  // for the frame loop, after the cameras
    // The same canvases over another picture, which shows this part of the screen, or reaches beyond it.
    static void DrawOver(const RenderTarget& picture, const Rect& part);
};

}  // namespace engine
