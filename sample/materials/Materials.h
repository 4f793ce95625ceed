// What the structures wear: each family's material, those of the display states, and those of the drawn style.
#pragma once

#include <filesystem>

namespace sample {

void WriteMaterials(const std::filesystem::path& tables, const std::filesystem::path& out);

}  // namespace sample
