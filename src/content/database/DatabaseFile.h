// The content database as a file of the data folder: which content it was installed from, and whether somebody has
// edited it since. What was edited is never replaced, but put aside.
#pragma once

#include <string>

#include "engine/base/Text.h"
#include "engine/io/Files.h"

namespace atlas::DatabaseFile {

// Replaces a database that is not open. Until all bytes are written the old one stays.
void Install(const engine::Path& path, engine::ByteSpan bytes);
// What tells one content from another. Of an installed file, also after edits; empty when that is not known.
std::string OriginOf(engine::ByteSpan builtIn);
std::string OriginOf(const engine::Path& installed);

// Whether another program that has it open keeps changes beside it, in write-ahead mode.
bool HasEditsBeside(const engine::Path& path);

// An atlas that ran beside another one with other content had a file of its own. Once all have ended, it is put aside,
// or deleted when nobody has edited it.
void ClearOthers(const engine::Path& path);

// Under this setting stands where edited databases have been put aside, until somebody who has told the user deletes
// it.
constexpr std::string_view EditsNote = "Note_EditsPutAside";
// What this run has put aside is where it was, as if the start had never been.
void PutBackEdits();

}  // namespace atlas::DatabaseFile
