// Lets a pin grow with its distance from the camera, so that it is about as large on the screen at any zoom.
#pragma once

#include <vector>

#include "engine/scene/Node.h"

namespace engine {
class Camera;
class LineRenderer;
}  // namespace engine

namespace atlas {

class CameraDistanceScaler : public engine::Component {
public:
    engine::Ref<engine::Camera> targetCamera;                 // else the main one
    std::vector<engine::Ref<engine::Node>> targetTransforms;  // heads, which hang below the pin lines
    std::vector<engine::Ref<engine::Node>> targetPinLinesTransforms;
    std::vector<engine::Ref<engine::LineRenderer>> targetLineRenderers;
    float DefaultDistance = 50;  // with the usual lens
    float MinScaleMod = 0.1f, MaxScaleMod = 2;
    float PinLineMinScaleMod = 0.1f, PinLineMaxScaleMod = 2;
    float LineMinScaleMod = 0.1f, LineMaxScaleMod = 2;
    float scaleLength = 1;
    float scalePinHead = 1;

    void OnCreated() override;
    void OnLateUpdate() override;

    BOOST_DESCRIBE_CLASS(CameraDistanceScaler, (engine::Component),
                         (targetCamera, targetTransforms, targetPinLinesTransforms, targetLineRenderers,
                          DefaultDistance, MinScaleMod, MaxScaleMod, PinLineMinScaleMod, PinLineMaxScaleMod,
                          LineMinScaleMod, LineMaxScaleMod, scaleLength, scalePinHead),
                         (), ())

private:
    float Factor(const engine::Node& node, float least, float most) const;

    std::vector<engine::Vector3> _headScales, _pinLineScales;  // at the start
    std::vector<float> _lineWidths;
};

}  // namespace atlas
