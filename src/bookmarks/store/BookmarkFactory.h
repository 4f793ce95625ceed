// Takes down the scene, in two ways that differ while an isolation, a chapter or a page stands before it.
// SceneCommands::LoadFromBookmark is the way back from both.
#pragma once

#include "common/saved/Bookmark.h"
#include "engine/io/Files.h"

namespace atlas {

class BodyModel;
class ModelObject;

class BookmarkFactory {
public:
    // What is selected is stored as if it were not.
    // For an ePoster: the scene as the user sees it now.
    static Bookmark CreateBookmarkOfWhatIsSeen(const BodyModel& bodyModel, std::string name = "",
                                               std::string description = "", std::string customID = "");
    // For the next start: what the user has done for good, whatever stands before it.
    static Bookmark CreateBookmarkOfWhatLasts(const BodyModel& bodyModel, std::string name = "");

    static bool TakesDown(const ModelObject& object);  // as every structure, but for the regions

    // From a file of the binary form; none, and a line in the log, when it is missing or holds no bookmark.
    static std::optional<KeptScene> Load(const engine::Path& file);
};

}  // namespace atlas
