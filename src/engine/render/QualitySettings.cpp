/*
 * Keeps the values in force and the number of the last preset in one shared object. ApplyPreset
 * replaces both together; whoever changes a value through the reference from Values leaves the
 * number as it was.
 */
#include "engine/render/QualitySettings.h"

#include <algorithm>

#include "engine/base/Single.h"

namespace engine {

namespace {

struct Settings {
    QualityValues values;
    // Stands for "Beautiful", whose values are the defaults, so both members agree from the start.
    int preset = 3;
};

}  // namespace

QualityValues& QualitySettings::Values() { return Single<Settings>::Instance().values; }
int QualitySettings::PresetIndex() { return Single<Settings>::Instance().preset; }

const std::vector<QualityPreset>& QualitySettings::Presets() {
    static const std::vector<QualityPreset> presets{
        {"Fastest",
         {.lodBias = 0.5f, .maximumLodLevel = 3, .antiAliasing = 0, .textureLimit = 2, .pixelLightCount = 1}},
        {"Fast", {.lodBias = 0.7f, .maximumLodLevel = 3, .antiAliasing = 0, .textureLimit = 1, .pixelLightCount = 2}},
        {"Good", {.lodBias = 1, .maximumLodLevel = 3, .antiAliasing = 2}},
        {"Beautiful", {}},
        {"Fantastic", {.lodBias = 2, .antiAliasing = 8, .shadows = true}},
    };
    return presets;
}

void QualitySettings::ApplyPreset(int index) {
    // An index out of range takes the nearest preset: 9 becomes 4, and -1 becomes 0.
    index = std::clamp(index, 0, static_cast<int>(Presets().size()) - 1);
    Single<Settings>::Instance() = {Presets()[static_cast<std::size_t>(index)].values, index};
}

}  // namespace engine
