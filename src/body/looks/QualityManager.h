// Picks one of five quality levels, by the user's choice or the device, and sets the renderer up for it. The values of
// each level are a resource, "Quality/Quality Setup".
#pragma once

#include <string>
#include <vector>

#include "common/QualityLevel.h"
#include "engine/scene/Event.h"

namespace atlas {

struct QualitySetupLevel {
    int TextureLimit = 0;  // halves the textures so many times
    std::string ModelScene = "main_scene";
    int MaxLODLevel = 0;
    float LODBias = 1;
    bool SSAO = false;
    int MSAA = 0;
    bool Shadows = false;
    int PixelLightCount = 4;
    QualityLevel Level = QualityLevel::Low;
};
BOOST_DESCRIBE_STRUCT(QualitySetupLevel, (),
                      (TextureLimit, ModelScene, MaxLODLevel, LODBias, SSAO, MSAA, Shadows, PixelLightCount, Level))

struct QualitySetup {
    std::vector<QualitySetupLevel> _levels;
    // A level that is missing has the standard values, and is logged.
    const QualitySetupLevel& Get(QualityLevel level) const;
};
BOOST_DESCRIBE_STRUCT(QualitySetup, (), (_levels))

class QualityManager {
public:
    using Quality = QualityLevel;

    static Quality GetQuality();
    static void SetQuality(Quality quality);
    static void SetQualitySettings();  // of the current level, to the renderer
    static engine::Event<QualityLevel>& OnQualityChanged();

    static const QualitySetup& Settings();
    // The values of the current level.
    static const QualitySetupLevel& Current() { return Settings().Get(GetQuality()); }
    static const std::string& GetModelSceneName() { return Current().ModelScene; }
    static bool GetSSAO() { return Current().SSAO; }
};

}  // namespace atlas
