// A line through points in space: a ribbon that faces the camera, with a colour and a width that change from end to
// end.
#pragma once

#include "engine/base/Color.h"
#include "engine/render/Renderer.h"

namespace engine {

class LineRenderer final : public Renderer {
public:
    const std::vector<Vector3>& Points() const { return _points; }
    void SetPoints(std::vector<Vector3> points) { _points = std::move(points); }
    void SetPoint(int index, Vector3 point);  // grows the list when needed
    // Whether the points are in the world or in the node's space.
    bool InWorldSpace() const { return _inWorldSpace; }
    void SetInWorldSpace(bool inWorldSpace) { _inWorldSpace = inWorldSpace; }
    Color StartColor() const { return _startColor; }
    Color EndColor() const { return _endColor; }
    void SetColors(Color start, Color end);
    float StartWidth() const { return _startWidth; }
    float EndWidth() const { return _endWidth; }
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
    bool _inWorldSpace = true;
    Color _startColor = White;
    Color _endColor = White;
    float _startWidth = 1;
    float _endWidth = 1;
    float _widthMultiplier = 1;
    std::shared_ptr<Mesh> _ribbon;  // as the last camera saw it
};

}  // namespace engine
