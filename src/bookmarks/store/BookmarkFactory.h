// Takes down the scene as it is now. SceneCommands::LoadFromBookmark is the way back.
#pragma once

#include "common/saved/Bookmark.h"
#include "engine/io/Files.h"

namespace atlas {

class BodyModel;

class BookmarkFactory {
public:
    // What is selected is stored as if it were not.
    static Bookmark CreateBookmark(const BodyModel& bodyModel, std::string name, std::string description,
                                   std::string customID);
    // From a file of the binary form; none, and a line in the log, when it is missing or holds no bookmark.
    static std::optional<Bookmark> Load(const engine::Path& file);
};

}  // namespace atlas
