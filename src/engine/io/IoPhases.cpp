// Where files, resources and settings take part in the life of the program.
#include "engine/app/Application.h"
#include "engine/io/Files.h"
#include "engine/io/Resources.h"
#include "engine/io/Settings.h"

namespace engine {

namespace {

const PhaseHook folders(FramePhase::Startup, [] {
    const ApplicationOptions& options = Application::Options();
    if (!options.dataFolder.empty()) Files::SetDataFolder(options.dataFolder);
    if (!options.assetsFolder.empty()) Resources::SetFolders({options.assetsFolder});
});

const PhaseHook settings(FramePhase::Cleanup, &Settings::Save);

}  // namespace

}  // namespace engine
