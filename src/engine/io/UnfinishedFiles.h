// What is written lies beside its file until it is whole (Files). A program that was killed meanwhile leaves that, and
// where no file of the same name is written again, it would stay for good.
#pragma once

#include "engine/io/Files.h"

namespace engine {

// Those beside files of this ending. What another program is writing at this moment stays.
void DeleteUnfinishedFiles(const Path& folder, std::string_view ending);

}  // namespace engine
