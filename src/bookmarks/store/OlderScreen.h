// Files from before did not tell the window in whose pixels their pictures lie: the settings know that of some.
#pragma once

#include "common/SettingsStore.h"
#include "common/saved/Bookmark.h"

namespace atlas {

// The scene is named by the GUID of its ePoster, or else "autosave".
inline void AddOlderScreen(Bookmark& bookmark, std::string_view scene) {
    if (bookmark.arrangement) return;
    if (const auto screen = SettingsStore::GetScreenOf(scene)) bookmark.arrangement.emplace().screen = *screen;
}

}  // namespace atlas
