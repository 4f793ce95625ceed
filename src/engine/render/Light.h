// A light that shines along its node's forward axis from infinitely far away. The strongest ones count, as many as the
// quality settings allow; the strongest of all casts the shadows.
#pragma once

#include <vector>

#include "engine/base/Color.h"
#include "engine/scene/Component.h"

namespace engine {

class Light final : public Component {
public:
    // The enabled ones, the strongest first.
    static std::vector<Light*> Enabled();

    Color GetColor() const { return _color; }
    void SetColor(Color color) { _color = color; }
    float Intensity() const { return _intensity; }
    void SetIntensity(float intensity) { _intensity = intensity; }
    // How strongly the surroundings throw this light back onto the sides that it does not reach.
    float BounceIntensity() const { return _bounceIntensity; }
    void SetBounceIntensity(float intensity) { _bounceIntensity = intensity; }

    void OnEnabled() override;
    void OnDisabled() override;

    BOOST_DESCRIBE_CLASS(Light, (Component), (), (), (_color, _intensity, _bounceIntensity))

private:
    Color _color = White;
    float _intensity = 1;
    float _bounceIntensity = 1;
};

}  // namespace engine
