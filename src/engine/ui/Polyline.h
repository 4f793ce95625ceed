// A line through points on a canvas, open or closed. It takes no pointers.
#pragma once

#include "engine/ui/Graphic.h"

namespace engine {

class Polyline final : public Graphic {
public:
    Polyline() { SetTakesPointers(false); }

    // In the node's local space, from its pivot.
    const std::vector<Vector2>& Points() const { return _points; }
    void SetPoints(std::vector<Vector2> points);
    void SetLineWidth(float width);  // canvas units

    void Draw(const Paint& paint) override;

    BOOST_DESCRIBE_CLASS(Polyline, (Graphic), (), (), (_points, _width, _closed))

private:
    std::vector<Vector2> _points;
    float _width = 2;
    bool _closed = false;
};

}  // namespace engine
