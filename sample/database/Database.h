// Writes the content database "db/somavista" and the records that go with it: what every structure is called, where it
// belongs and what is true of it.
#pragma once

#include <filesystem>

namespace sample {

// `out` may already hold the model scene. Then only structures that have a node there are written, and pins find their
// place on the surface.
void WriteDatabase(const std::filesystem::path& tables, const std::filesystem::path& out);

// Throws what WriteDatabase would say against the tables, and writes nothing.
void CheckTables(const std::filesystem::path& tables);

}  // namespace sample
