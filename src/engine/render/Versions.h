// Numbers for the contents of meshes, materials and textures. Each is given once, so whoever finds the same number
// again finds the same content, and a later change has a higher one.
#pragma once

#include <atomic>
#include <cstdint>

namespace engine {

inline std::uint64_t NextVersion() {
    static std::atomic<std::uint64_t> last = 0;  // meshes are also made by background workers
    return ++last;
}

}  // namespace engine
