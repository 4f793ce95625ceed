/*
 * Keeps one table of quality levels, works out which level applies, and copies its values to the
 * renderer. The level itself is not kept: it is derived anew on each call from the stored choice
 * or the device. The first request for the settings loads the table and also sets up the renderer.
 */
#include "body/looks/QualityManager.h"

#include "common/SettingsStore.h"
#include "engine/app/Device.h"
#include "engine/base/Log.h"
#include "engine/base/Single.h"
#include "engine/fields/Enums.h"
#include "engine/io/Resources.h"
#include "engine/render/QualitySettings.h"

namespace atlas {

namespace {

struct Loaded {
    std::shared_ptr<QualitySetup> setup;
    engine::Event<QualityLevel> onQualityChanged;
};
Loaded& State() { return engine::Single<Loaded>::Instance(); }

}  // namespace

const QualitySetupLevel& QualitySetup::Get(QualityLevel level) const {
    const auto found = std::find_if(_levels.begin(), _levels.end(),
                                    [&](const QualitySetupLevel& entry) { return entry.Level == level; });
    if (found != _levels.end()) return *found;
    // Static, because the caller gets a reference that must outlive this call.
    static const QualitySetupLevel standard;
    engine::LogWarning("The quality setup lacks the level " + engine::EnumName(level));
    return standard;
}

const QualitySetup& QualityManager::Settings() {
    if (State().setup) return *State().setup;
    State().setup = engine::Resources::Load<QualitySetup>("Quality/Quality Setup");
    // An empty setup takes the place of a failed load, so every level falls back to the standard
    // values and the load is not tried again. The pointer must be set before SetQualitySettings,
    // which comes back here through Current and would otherwise recurse without end.
    if (!State().setup) State().setup = std::make_shared<QualitySetup>();
    SetQualitySettings();
    return *State().setup;
}

QualityLevel QualityManager::GetQuality() {
    const engine::DeviceFacts& device = engine::Device::Facts();
    if (device.isAuthoringTool) return QualityLevel::High;
    if (SettingsStore::HasCurrentQuality()) return SettingsStore::GetCurrentQuality();
    if (device.platform == engine::PlatformKind::IOS) return QualityLevel::High;
    // 2048 MB still gives VeryLow, 2049 gives High.
    if (device.platform == engine::PlatformKind::Android)
        return device.memoryMegabytes <= 2048 ? QualityLevel::VeryLow : QualityLevel::High;
    return QualityLevel::Extreme;
}

void QualityManager::SetQuality(QualityLevel quality) {
    // Stored first, since SetQualitySettings reads the level back through GetQuality; listeners
    // hear of it once the renderer is set up.
    SettingsStore::SetCurrentQuality(quality);
    SetQualitySettings();
    OnQualityChanged().Raise(quality);
}

void QualityManager::SetQualitySettings() {
    const QualitySetupLevel& level = Current();
    engine::QualitySettings::Values() = {.lodBias = level.LODBias,
                                         .maximumLodLevel = level.MaxLODLevel,
                                         .antiAliasing = level.MSAA,
                                         .textureLimit = level.TextureLimit,
                                         .shadows = level.Shadows,
                                         .pixelLightCount = level.PixelLightCount};
}

engine::Event<QualityLevel>& QualityManager::OnQualityChanged() { return State().onQualityChanged; }

}  // namespace atlas
