// What the interface is drawn on. On a root canvas, world position is drawn pixels from the lower left of the screen
// and world scale is the scaler's factor; the canvas's own origin is its centre. A disabled canvas is gone from the
// picture and takes no pointers, while everything on it runs on.
#pragma once

#include "engine/scene/Component.h"
#include "engine/ui/RectTransform.h"

namespace engine {

class Canvas final : public Component {
public:
    Canvas();
    ~Canvas() override;

    // Root canvases draw from the lowest order to the highest, those of equal order as they stand in the scenes. A
    // canvas below another one draws in its place there; with an order of its own (not 0) it draws among the root
    // canvases instead, free of the clips above it.
    int Order() const { return _order; }
    void SetOrder(int order);

    bool IsRoot() const;
    // The topmost canvas above the node, which may be this one's.
    static Canvas* TopmostAbove(const Node* node);
    // Drawn pixels for one canvas unit, for a root canvas.
    float ScaleFactor() const;

    // Takes the present screen size and scaler; for the frame loop and the scaler.
    void Fit();
    static void FitAll();
    static const std::vector<Canvas*>& All();  // inactive ones too

    void FillAbsentFields() override { Fit(); }  // inactive canvases of a new scene have their size at once
    void OnCreated() override { Fit(); }
    void OnParentChanged() override { Fit(); }

    BOOST_DESCRIBE_CLASS(Canvas, (Component), (), (), (_order))

private:
    int _order = 0;
};

}  // namespace engine
