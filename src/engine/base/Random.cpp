/*
 * Draws its random values from one shared generator, seeded by the system at first use; Seed
 * restarts its sequence.
 */
#include "engine/base/Random.h"

#include <random>

namespace engine {

namespace {
std::mt19937_64& Generator() {
    static std::mt19937_64 generator{(std::uint64_t{std::random_device()()} << 32) | std::random_device()()};
    return generator;
}
}  // namespace

void Random::Seed(std::uint64_t seed) { Generator().seed(seed); }

int Random::Int(int from, int below) {
    if (below <= from) return from;
    // The distribution includes its upper end, hence the minus 1.
    return std::uniform_int_distribution<int>(from, below - 1)(Generator());
}

float Random::Float(float from, float to) {
    // A double holds 53 bits exactly; dividing by the largest such number lets the result reach 1.
    const double part = static_cast<double>(Generator()() >> 11) / static_cast<double>((std::uint64_t{1} << 53) - 1);
    return static_cast<float>(from + (static_cast<double>(to) - from) * part);
}

std::string Random::Guid() {
    std::string guid;
    for (int group : {8, 4, 4, 4, 12}) {
        if (!guid.empty()) guid += '-';
        while (group-- > 0) guid += "0123456789abcdef"[Generator()() & 15];
    }
    guid[14] = '4';                        // a random GUID
    guid[19] = "89ab"[Generator()() & 3];  // of the standard layout
    return guid;
}

}  // namespace engine
