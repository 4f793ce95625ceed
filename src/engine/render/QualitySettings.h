// How much work the pictures may cost. Values read back at once and hold from the next frame on.
#pragma once

#include <string>
#include <vector>

namespace engine {

struct QualityValues {
    float lodBias = 1;        // multiplies the measured heights of objects
    int maximumLodLevel = 0;  // the highest level that may be drawn; 0 means full detail only
    int antiAliasing = 4;     // samples for each pixel; the device may have fewer
    int textureLimit = 0;     // halves textures with mipmaps so many times
    bool shadows = false;
    int pixelLightCount = 4;
    bool operator==(const QualityValues&) const = default;
};

struct QualityPreset {
    std::string name;
    QualityValues values;
};

class QualitySettings {
public:
    static QualityValues& Values();

    // A named list, the cheapest first.
    static const std::vector<QualityPreset>& Presets();
    static int PresetIndex();  // the one applied last
    static void ApplyPreset(int index);
};

}  // namespace engine
