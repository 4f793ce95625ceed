/*
 * Each setter stores its value and lets the canvas on the same node fit itself again, while
 * FactorFor works out the factor for a given screen size.
 */
#include "engine/ui/CanvasScaler.h"

#include "engine/ui/Canvas.h"

namespace engine {

REGISTER_CLASS(CanvasScaler);

void CanvasScaler::SetMode(ScaleMode mode) {
    _mode = mode;
    Apply();
}

void CanvasScaler::SetReferenceResolution(Vector2 resolution) {
    _referenceResolution = resolution;
    Apply();
}

void CanvasScaler::SetMatch(float match) {
    _match = match;
    Apply();
}

void CanvasScaler::SetPixelFactor(float factor) {
    _pixelFactor = factor;
    Apply();
}

void CanvasScaler::SetLeastHeight(float units) {
    _leastHeight = units;
    Apply();
}

float CanvasScaler::FactorFor(Vector2 screen) const {
    const Vector2 ratio = screen / _referenceResolution;
    const bool isScaled = _mode == ScaleMode::ScaleWithScreenSize && ratio.x > 0 && ratio.y > 0;
    // The match weighs the ratios as exponents. A screen of 3840 x 1080 against 1920 x 1080 has
    // the ratios 2 and 1, and a match of 0.5 gives about 1.41.
    const float factor = isScaled ? std::pow(ratio.x, 1 - _match) * std::pow(ratio.y, _match) : _pixelFactor;
    // With 600 pixels and a least height of 800 units, the factor is at most 0.75.
    return _leastHeight > 0 && screen.y > 0 ? std::min(factor, screen.y / _leastHeight) : factor;
}

void CanvasScaler::OnCreated() { Apply(); }

void CanvasScaler::Apply() {
    if (Canvas* canvas = Get<Canvas>()) canvas->Fit();
}

}  // namespace engine
