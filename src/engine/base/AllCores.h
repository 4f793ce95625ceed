// Work that somebody waits for, dealt out to all cores.
#pragma once

#include <cstddef>
#include <functional>

namespace engine {

// Calls `work` with each number below `count`, from several threads at once. What fails ends the rest; the failure with
// the lowest number is thrown.
void OnAllCores(std::size_t count, const std::function<void(std::size_t)>& work);

}  // namespace engine
