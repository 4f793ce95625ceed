// What the paint panel sets, and what the paint tool asks of its two painters.
#pragma once

#include <memory>

#include <boost/describe.hpp>

#include "engine/base/Color.h"

namespace engine {
class Node;
}

namespace atlas {

enum class PaintType { Unknown, Paint2D, Paint3D };
enum class PaintBrushType { Circle, Ellipse, Spray };
enum class PaintBrushSize { Small, Middle, Large };
BOOST_DESCRIBE_ENUM(PaintType, Unknown, Paint2D, Paint3D)

struct PaintSetting {
    engine::Color Color{1, 0, 0, 1};
    PaintBrushType BrushType = PaintBrushType::Circle;
    PaintBrushSize BrushSize = PaintBrushSize::Middle;
    bool IsErasing = false;
};
using PaintSettingPtr = std::shared_ptr<PaintSetting>;  // the panel and the painter hold the same one

class IPainter {
public:
    virtual ~IPainter() = default;
    // `initialize` is true at the first call of a painting.
    virtual void SetPaintSetting(PaintSettingPtr paintSetting, bool initialize) = 0;
    virtual void DoUndo() = 0;
    virtual void DoRedo() = 0;
    virtual void ClearImage() = 0;
    virtual void Close(bool save) = 0;
    virtual engine::Node* GetSceneNode() const = 0;
};

}  // namespace atlas
