// The paint tool: starts and ends a painting, and owns its painter. A painting and the paint panel come and go
// together, and the body stands still meanwhile.
#pragma once

#include "annotation/paint/IPainter.h"
#include "engine/scene/Component.h"

namespace atlas {

class Painter3D;
class ScreenPainter;

class PaintController : public engine::Component {
public:
    static PaintController* Instance();

    // During a painting it only ends that one. On a texture it needs an isolation, and says so.
    void Setup(PaintType paintType);
    void Close();
    IPainter* CurrentPainter() const;  // null between paintings

    void PressedUndo() const;
    void PressedRedo() const;
    void PressedClear() const;

    BOOST_DESCRIBE_CLASS(PaintController, (engine::Component), (PressedUndo, PressedRedo, PressedClear), (),
                         (_phonePaintCanvas, _tabletPaintCanvas, _phoneScreenPaintererTemplate,
                          _tabletScreenPaintererTemplate, paint3dWrapper))

private:
    void SetupPaint2D();
    void SetupPaint3D();

    engine::Ref<engine::Node> _phonePaintCanvas, _tabletPaintCanvas;  // the parents of screen painters
    engine::Ref<ScreenPainter> _phoneScreenPaintererTemplate, _tabletScreenPaintererTemplate;
    engine::Ref<engine::Node> paint3dWrapper;  // that of texture painters

    engine::Ref<ScreenPainter> _screenPainter;  // at most one of these two is there
    engine::Ref<Painter3D> _texturePainter;
};

}  // namespace atlas
