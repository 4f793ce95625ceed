/*
 * Keeps a list of the lights that are switched on and hands out a copy of it sorted by brightness.
 */
#include "engine/render/Light.h"

#include "engine/scene/Node.h"

namespace engine {

REGISTER_CLASS(Light);

namespace {

std::vector<Light*> enabled;

float Strength(const Light& light) {
    const Color color = light.GetColor();
    return light.Intensity() * (0.3f * color.r + 0.59f * color.g + 0.11f * color.b);
}

}  // namespace

void Light::OnEnabled() { enabled.push_back(this); }
void Light::OnDisabled() { std::erase(enabled, this); }

std::vector<Light*> Light::Enabled() {
    std::vector<Light*> lights = enabled;
    // Stable, so that lights of equal strength keep the order in which they were enabled.
    std::stable_sort(lights.begin(), lights.end(),
                     [](const Light* a, const Light* b) { return Strength(*a) > Strength(*b); });
    return lights;
}

}  // namespace engine
