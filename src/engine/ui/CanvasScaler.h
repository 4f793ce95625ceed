// How many drawn pixels make one unit of the root canvas on the same node. A change acts at once.
#pragma once

#include "engine/scene/Component.h"

namespace engine {

enum class ScaleMode { ConstantPixelSize, ScaleWithScreenSize };
BOOST_DESCRIBE_ENUM(ScaleMode, ConstantPixelSize, ScaleWithScreenSize)

class CanvasScaler final : public Component {
public:
    ScaleMode Mode() const { return _mode; }
    void SetMode(ScaleMode mode);
    void SetReferenceResolution(Vector2 resolution);
    // 0 follows the screen's width, 1 its height.
    void SetMatch(float match);

    // The factor of a constant pixel size; more than 1 for fine displays.
    void SetPixelFactor(float factor);
    // In a lower window everything is smaller, so that what stands one below the other still fits.
    void SetLeastHeight(float units);

    float FactorFor(Vector2 screen) const;

    void OnCreated() override;

    BOOST_DESCRIBE_CLASS(CanvasScaler, (Component), (), (),
                         (_mode, _referenceResolution, _match, _pixelFactor, _leastHeight))

private:
    void Apply();

    ScaleMode _mode = ScaleMode::ConstantPixelSize;
    Vector2 _referenceResolution{1920, 1080};
    float _match = 0;
    float _pixelFactor = 1;
    float _leastHeight = 0;  // of the canvas
};

}  // namespace engine
