// One number for where everything stands in the world and what shape it has; rects aside, which settle only when they
// are asked. While it stays the same, whoever has looked at thousands of nodes need not look again.
#pragma once

#include <atomic>
#include <cstdint>

namespace engine {

class Places {
public:
    // A node counts as moved once after each time that somebody has asked for its place.
    static std::uint64_t Version() { return _version.load(std::memory_order_relaxed); }
    static void Changed() { _version.fetch_add(1, std::memory_order_relaxed); }

private:
    static inline std::atomic<std::uint64_t> _version = 1;  // meshes are also shaped by background workers
};

}  // namespace engine
