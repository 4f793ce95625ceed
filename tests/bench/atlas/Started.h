// The program on the sample atlas, with a data folder of its own, for as long as this object lives.
#pragma once

#include "common/SettingsStore.h"
#include "engine/app/Application.h"
#include "engine/base/Log.h"
#include "engine/io/Resources.h"
#include "support/Folders.h"

class Started {
public:
    // Files in the other content folder stand in for those of the sample.
    explicit Started(bool withGraphics, const engine::Path& otherContent = {})
        : _folder(ScratchFolder() / "atlas-bench") {
        std::filesystem::remove_all(_folder);
        const engine::Path source = SourceFolder();
        engine::Log::SetEnabled(false);
        std::vector folders{source / "build/sample", source / "assets"};
        if (!otherContent.empty()) folders.insert(folders.begin(), otherContent);
        engine::Resources::SetFolders(folders);
        engine::Application::Start({.hidden = true, .withGraphics = withGraphics, .dataFolder = _folder.string()});
        // As a user who has been here before: no language panel covers what is measured.
        atlas::SettingsStore::CreateFirstTime();
        atlas::SettingsStore::CreateCurrentVersion();
    }
    ~Started() {
        engine::Application::Shutdown();
        std::filesystem::remove_all(_folder);
    }

private:
    engine::Path _folder;
};
