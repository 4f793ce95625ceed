// The pixels of pictures make nearly all of a large bookmark file. The list of bookmarks does without them.
#pragma once

#include "common/saved/Bookmark.h"
#include "engine/io/Files.h"

namespace atlas::PictureData {

// The content of the file with an empty list in place of each list of pixels. The older, binary form comes whole.
std::string ReadWithout(const engine::Path& file, bool& hasPixels);
// With its pictures ready to be shown.
Bookmark Decoded(Bookmark bookmark);
// For one whose file has just been written.
void LeaveInFile(Bookmark& bookmark);

}  // namespace atlas::PictureData
