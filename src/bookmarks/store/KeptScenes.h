// The last scene of each body that was shown on this data folder, each in a file of its own: the first body's is
// "autosave", those of others have a number behind it.
#pragma once

#include <optional>

#include "common/saved/Bookmark.h"
#include "engine/io/Files.h"

namespace atlas {
class BodyModel;
}

namespace atlas::KeptScenes {

constexpr std::string_view Name = "autosave";

struct Kept {
    engine::Path file;
    std::optional<KeptScene> scene;  // none where the body is new here: the file is missing, or nobody can read it
};
Kept Find(const BodyModel& body);

// An atlas keeps its scene while its content is edited, and wherever its folder goes.
bool IsOf(const BodyModel& body, const KeptScene& kept);

const engine::Path& ContentFolder();

}  // namespace atlas::KeptScenes
