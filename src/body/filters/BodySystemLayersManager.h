// Peels a body system layer by layer. Most systems go through their hierarchy levels one by one, some through steps of
// their own, each of which shows certain levels and has a name.
#pragma once

#include <string>
#include <vector>

#include "common/BodySystems.h"
#include "engine/base/Text.h"

namespace atlas {

// Hears of every new step of a system with steps of its own.
class IBodyLayerEventHandler {
public:
    virtual ~IBodyLayerEventHandler() = default;
    virtual void OnLayerChanged(int layer) = 0;
};

// Shows the regions or the parts of the body's shell with the last two steps of general anatomy. It is not installed:
// the shell would be coloured beneath the directions and lines of those steps.
class GeneralAnatomyBodyLayerEventHandler : public IBodyLayerEventHandler {
public:
    void OnLayerChanged(int layer) override;
};

class BodySystemLayersManager {
public:
    struct OverrideSettings {
        BodySystemsType Type;
        std::vector<std::vector<int>> Levels;  // of each step
        std::string DefaultName;               // keys of interface texts; this one when no step is shown
        std::vector<std::string> LevelNames;
        int CurrentLevel = -1;  // an index into Levels; -1: no step is shown
        IBodyLayerEventHandler* ChangeHandler = nullptr;

        // The step that shows exactly these levels, in any order; -1 when there is none.
        int GetCurrentLevel(const std::vector<int>& visibleLevels) const;
    };

    static BodySystemLayersManager& Instance();
    static void Destroy();  // the next scene starts with fresh steps
    BodySystemLayersManager();

    // For a system with steps of its own; null for none. The caller keeps it alive.
    void SetChangeHandler(BodySystemsType type, IBodyLayerEventHandler* handler);
    void SelectLayer(BodySystemsType type, int delta);
    void ClearLayers(BodySystemsType type, bool forceIteratingOverAllObjects);
    engine::OptionalText GetLevelName(BodySystemsType type, int level) const;
    // The number that is shown as the system's current layer; 0: none.
    int GetMaxLevel(BodySystemsType type);
    int GetNumberOfLevels(BodySystemsType type) const;

private:
    const OverrideSettings* Find(BodySystemsType type) const;
    OverrideSettings* Find(BodySystemsType type);

    std::vector<OverrideSettings> _settings;
};

}  // namespace atlas
