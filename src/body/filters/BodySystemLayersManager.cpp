/*
 * Moves a body system up or down through its layers and reports the current one. Systems listed in
 * _settings have fixed steps, each a set of levels that replaces the one before; the others are
 * left to BodySystemLayersHelper. The body's visible levels decide which step is current, and
 * GetMaxLevel derives CurrentLevel from them anew. Callers count layers from 1, with 0 for none,
 * while CurrentLevel and the handlers count from 0, with -1 for none.
 */
#include "body/filters/BodySystemLayersManager.h"

#include "body/filters/BodySystemLayersHelper.h"
#include "body/looks/ModelObjectMaterialSetter.h"
#include "body/model/BodyModelManager.h"
#include "common/LocalizationManager.h"
#include "common/Tracking.h"
#include "engine/base/Single.h"

namespace atlas {

namespace {
// The pointer lets Destroy drop the manager; the next Instance() builds another, without the
// change handlers set before.
struct Holder {
    std::unique_ptr<BodySystemLayersManager> instance;
};
}  // namespace

void GeneralAnatomyBodyLayerEventHandler::OnLayerChanged(int layer) {
    using enum SpecialSelection;
    BodyModelManager& body = BodyModelManager::Instance();
    // The layer is an index into Levels, so 2 and 3 are the steps {1, 3, 4} and {1, 5}. Other
    // values, -1 included, bring back Default.
    const SpecialSelection display = layer == 3 ? Surfaces : layer == 2 ? Parts : Default;
    if (const ModelObjectPtr shell = body.FindBy("body main"))
        shell->SetSpecialType(ModelObjectMaterialSetter::Instance(), body.GetBodyModel(), display);
}

BodySystemLayersManager& BodySystemLayersManager::Instance() {
    auto& instance = engine::Single<Holder>::Instance().instance;
    if (!instance) instance = std::make_unique<BodySystemLayersManager>();
    return *instance;
}

void BodySystemLayersManager::Destroy() { engine::Single<Holder>::Instance().instance.reset(); }

// LevelNames needs one key for each step, in the same order, because GetLevelName indexes it by
// step.
BodySystemLayersManager::BodySystemLayersManager()
    : _settings{
          {BodySystemsType::Integumentary, {{1}}, "Level_Silhouette", {"Level_Silhouette"}},
          {BodySystemsType::GeneralAnatomy,
           {{1}, {1, 2}, {1, 3, 4}, {1, 5}},
           "Level_Layers",
           {"Level_Parts", "Level_Planes", "Level_Directions", "Level_Lines"}},
      } {}

// Equal size and containment together mean equality as long as no level is listed twice. For
// general anatomy {4, 1, 3} gives 2, while {1, 3} and an empty list give -1.
int BodySystemLayersManager::OverrideSettings::GetCurrentLevel(const std::vector<int>& visibleLevels) const {
    const auto found = std::find_if(Levels.begin(), Levels.end(), [&](const std::vector<int>& step) {
        return step.size() == visibleLevels.size() &&
               std::all_of(visibleLevels.begin(), visibleLevels.end(),
                           [&](int level) { return std::find(step.begin(), step.end(), level) != step.end(); });
    });
    return found == Levels.end() ? -1 : static_cast<int>(found - Levels.begin());
}

const BodySystemLayersManager::OverrideSettings* BodySystemLayersManager::Find(BodySystemsType type) const {
    const auto found = std::find_if(_settings.begin(), _settings.end(),
                                    [&](const OverrideSettings& settings) { return settings.Type == type; });
    return found == _settings.end() ? nullptr : &*found;
}

BodySystemLayersManager::OverrideSettings* BodySystemLayersManager::Find(BodySystemsType type) {
    // The cast takes off just the const that as_const put on for sharing the search.
    return const_cast<OverrideSettings*>(std::as_const(*this).Find(type));
}

void BodySystemLayersManager::SetChangeHandler(BodySystemsType type, IBodyLayerEventHandler* handler) {
    if (OverrideSettings* settings = Find(type)) settings->ChangeHandler = handler;
}

void BodySystemLayersManager::SelectLayer(BodySystemsType type, int delta) {
    SendAnalyticsEvent("Select Layer", {{"System", engine::EnumName(type)}, {"Delta", engine::ToText(delta)}});
    OverrideSettings* settings = Find(type);
    if (!settings) return BodySystemLayersHelper::Select(type, delta);
    // The step is read from the visible levels, which may have changed by other ways since the
    // last call. From {1, 2} shown is 1, and a delta of 1 leads to {1, 3, 4}. Levels that match no
    // step give -1, so going up starts at the first step.
    const int shown = GetMaxLevel(type) - 1;
    settings->CurrentLevel = std::clamp(shown + delta, -1, static_cast<int>(settings->Levels.size()) - 1);
    BodySystemLayersHelper::ShowLayers(type, settings->CurrentLevel < 0
                                                 ? std::vector<int>()
                                                 : settings->Levels[static_cast<std::size_t>(settings->CurrentLevel)]);
    // Called after the levels are handed over, and also when the clamp left the step as it was.
    if (settings->ChangeHandler) settings->ChangeHandler->OnLayerChanged(settings->CurrentLevel);
}

void BodySystemLayersManager::ClearLayers(BodySystemsType type, bool forceIteratingOverAllObjects) {
    // CurrentLevel keeps its old value here until GetMaxLevel next derives it.
    BodySystemLayersHelper::ClearLayers(type, forceIteratingOverAllObjects);
}

engine::OptionalText BodySystemLayersManager::GetLevelName(BodySystemsType type, int level) const {
    const OverrideSettings* settings = Find(type);
    if (!settings) return LocalizationManager::Instance().Get("Level_Layers");
    // The level is counted as GetMaxLevel returns it: 2 in general anatomy reads LevelNames[1],
    // "Level_Planes". A level above the number of names makes at() throw.
    return LocalizationManager::Instance().Get(
        level <= 0 ? settings->DefaultName : settings->LevelNames.at(static_cast<std::size_t>(level - 1)));
}

int BodySystemLayersManager::GetMaxLevel(BodySystemsType type) {
    const auto entry = BodyModelManager::Instance().GetBodySystemVisibilityState()->Get(type);
    const std::vector<int>& levels = entry->VisibleLevels;
    if (OverrideSettings* settings = Find(type)) {
        settings->CurrentLevel = settings->GetCurrentLevel(levels);
        return settings->CurrentLevel + 1;
    }
    // The highest visible level, not how many there are: {1, 3} gives 3.
    return levels.empty() ? 0 : *std::max_element(levels.begin(), levels.end());
}

int BodySystemLayersManager::GetNumberOfLevels(BodySystemsType type) const {
    const OverrideSettings* settings = Find(type);
    return settings ? static_cast<int>(settings->Levels.size()) : BodySystemLayersHelper::NumberOfLevels(type);
}

}  // namespace atlas
