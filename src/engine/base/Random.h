// The program's one source of chance; tests seed it.
#pragma once

#include <cstdint>
#include <string>

namespace engine {

class Random {
public:
    static void Seed(std::uint64_t seed);
    static int Int(int from, int below);       // in [from, below)
    static float Float(float from, float to);  // in [from, to]
    static std::string Guid();                 // 8-4-4-4-12, lower case
};

}  // namespace engine
