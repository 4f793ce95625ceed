// The content database as a file of the data folder: which content it was installed from, and whether somebody has
// edited it since. What was edited is never replaced, but put aside.
#pragma once

#include <string>

#include "engine/base/Text.h"
#include "engine/io/Files.h"

namespace atlas::DatabaseFile {

// Replaces a database that is not open. Until all bytes are written the old one stays.
void Install(const engine::Path& path, engine::ByteSpan bytes);
void Delete(const engine::Path& path);
// What tells one content from another. Of an installed file, also after edits; empty when that is not known.
std::string OriginOf(engine::ByteSpan builtIn);
std::string OriginOf(const engine::Path& installed);

// Where this start has put an edited database aside. Told once.
engine::OptionalText TakeNoteOfEdits();

}  // namespace atlas::DatabaseFile
