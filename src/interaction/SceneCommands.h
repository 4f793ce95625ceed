// What the user does to the scene as a whole.
#pragma once

namespace atlas {
struct Bookmark;
}

namespace atlas::SceneCommands {

void MoveCameraAndBodyModelToDefaultPosition();
void ResetAllEnvironment();  // Home
void DoUndo();
void DoRedo();
void LoadFromBookmark(const Bookmark& bookmark);

}  // namespace atlas::SceneCommands
