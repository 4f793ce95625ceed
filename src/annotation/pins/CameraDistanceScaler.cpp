/*
 * Rescales pin heads, pin lines and drawn lines by their distance from the camera. OnCreated
 * records the scales and widths they start with, and OnLateUpdate multiplies those, not the
 * current ones, so that the factors do not pile up. Records and targets are paired by index: the
 * target lists must not shrink or change order afterwards.
 */
#include "annotation/pins/CameraDistanceScaler.h"

#include "common/GlobalState.h"
#include "engine/render/Camera.h"
#include "engine/render/LineRenderer.h"

namespace atlas {

REGISTER_CLASS(CameraDistanceScaler);

void CameraDistanceScaler::OnCreated() {
    if (!targetCamera) targetCamera = GlobalState::MainCamera();
    for (const engine::Node* head : targetTransforms) _headScales.push_back(head->LocalScale());
    for (const engine::Node* line : targetPinLinesTransforms) _pinLineScales.push_back(line->LocalScale());
    for (const engine::LineRenderer* line : targetLineRenderers) _lineWidths.push_back(line->WidthMultiplier());
}

float CameraDistanceScaler::Factor(const engine::Node& node, float least, float most) const {
    const float distance = glm::distance(targetCamera->GetNode()->Position(), node.Position());
    // With a DefaultDistance of 50, a focal length of 1 and limits of 0.1 and 2, a distance of 25
    // gives 0.5, and 150 gives 3, cut to 2.
    return std::max(least, std::min(distance / (DefaultDistance * targetCamera->FocalLength()), most));
}

void CameraDistanceScaler::OnLateUpdate() {
    if (!targetCamera) return;
    float length = 1;
    for (std::size_t i = 0; i < _pinLineScales.size(); ++i) {
        engine::Node& line = *targetPinLinesTransforms[i];
        length = scaleLength * Factor(line, PinLineMinScaleMod, PinLineMaxScaleMod);
        line.SetLocalScale(length * _pinLineScales[i]);
    }
    // Heads are authored by the root of their size.
    for (std::size_t i = 0; i < _headScales.size(); ++i) {
        engine::Node& head = *targetTransforms[i];
        const float factor = scalePinHead * Factor(head, MinScaleMod, MaxScaleMod);
        // The head inherits the scale of its line, so the length is divided out again. It is that
        // of the last line above, or 1 without lines.
        head.SetLocalScale(factor * _headScales[i] * _headScales[i] / length);
    }
    for (std::size_t i = 0; i < _lineWidths.size(); ++i) {
        engine::LineRenderer& line = *targetLineRenderers[i];
        line.SetWidthMultiplier(Factor(*line.GetNode(), LineMinScaleMod, LineMaxScaleMod) * _lineWidths[i]);
    }
}

}  // namespace atlas
