// A line through points in space: a ribbon that faces the camera, with a colour and a width that change from end to
// end.
#pragma once

#include "engine/base/Color.h"
#include "engine/render/Renderer.h"

namespace engine {

class LineRenderer final : public Renderer {
public:
    void SetPoints(std::vector<Vector3> points) { _points = std::move(points); }
    void SetPoint(int index, Vector3 point);  // grows the list when needed
    void SetColors(Color start, Color end);
    void SetWidths(float start, float end);
    float WidthMultiplier() const { return _widthMultiplier; }
    void SetWidthMultiplier(float multiplier) { _widthMultiplier = multiplier; }

    Bounds WorldBounds() const override;
    const Mesh* MeshFor(const Camera& camera) override;
    std::vector<Vector3> WorldPoints() const;
    Matrix4 Placement() const override { return Matrix4(1); }

    void OnEnabled() override;

    BOOST_DESCRIBE_CLASS(LineRenderer, (Renderer), (), (),
                         (_points, _inWorldSpace, _startColor, _endColor, _startWidth, _endWidth, _widthMultiplier))

private:
    std::vector<Vector3> _points;
    bool _inWorldSpace = true;  // the points; else in the node's space
    Color _startColor = White;
    Color _endColor = White;
    float _startWidth = 1;
    float _endWidth = 1;
    float _widthMultiplier = 1;
    std::shared_ptr<Mesh> _ribbon;  // as the last camera saw it
};

}  // namespace engine
