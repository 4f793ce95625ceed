// Commands for the system's own side of the program. There is none on the systems that this one runs on.
#pragma once

#include <string_view>

namespace atlas::NativeCommands {

inline void RunCommand(std::string_view) {}

}  // namespace atlas::NativeCommands
