/*
 * Builds the paint of soft organs from two patterns in space: cells around scattered centres, and
 * thin lines where a noise passes through zero. Lobulated turns two sizes of Cells into domes and
 * grooves, Coated lays two sizes of Vessels over a clouded coat. Both return a Painter that keeps
 * copies of its arguments and reads the point alone, not the normal or body.
 */
#include "sculpt/Living.h"

#include <cmath>

namespace sample {
namespace {

// Hashes a lattice point; 24 bits over 2^24 fit a float exactly, so the result is at least 0 and
// below 1.
float Random(int x, int y, int z, int seed) {
    uint32_t h = uint32_t(x) * 0x8da6b343u ^ uint32_t(y) * 0xd8163841u ^ uint32_t(z) * 0xcb1ab31fu ^
                 uint32_t(seed) * 0x9e3779b9u;
    h ^= h >> 15, h *= 0x2c1b3c6du, h ^= h >> 12, h *= 0x297a2d39u, h ^= h >> 15;
    return float(h >> 8) / float(1 << 24);
}

// Thin lines that branch and fade.
float Vessels(Vec p, int seed) {
    const Vec bent = p + 0.35f * Vec(Noise(p * 1.7f, seed + 1), Noise(p * 1.7f, seed + 2), Noise(p * 1.7f, seed + 3));
    // The line lies where the noise is 0; at 0.05 to either side the exponential has fallen to
    // about 0.37.
    const float away = std::abs(Noise(bent, seed)) / 0.05f;
    return std::exp(-away * away) * Smooth(-0.1f, 0.3f, Noise(p * 0.6f, seed + 4));
}

}  // namespace

float Cells(Vec p, int seed) {
    const Vec f = glm::floor(p);
    const int x = int(f.x), y = int(f.y), z = int(f.z);
    float first = 1e9f, second = 1e9f;
    for (int i = x - 1; i <= x + 1; ++i)
        for (int j = y - 1; j <= y + 1; ++j)
            for (int k = z - 1; k <= z + 1; ++k) {
                // Keeps each centre within 0.15 to 0.85 of its cube. The axes use seed to seed +
                // 2, so independent patterns need seeds at least 3 apart, like 3 and 7 below.
                const Vec middle =
                    Vec(i, j, k) + 0.15f +
                    0.7f * Vec(Random(i, j, k, seed), Random(i, j, k, seed + 1), Random(i, j, k, seed + 2));
                const float away = glm::distance(middle, p);
                if (away < first)
                    second = first, first = away;
                else
                    second = std::min(second, away);
            }
    return second - first;
}

Painter Lobulated(Vec colour, Vec between, float size, float relief) {
    return [=](Vec p, Vec, const FieldNode&) {
        // Domes, not tiles.
        const float lobule = Smooth(-0.15f, 0.75f, Cells(p / size, 3)),
                    fine = Smooth(-0.15f, 0.75f, Cells(p / (0.4f * size), 7));
        const float soft = Clouds(p / (4 * size), 2, 17), groove = 0.7f * (1 - lobule) + 0.3f * (1 - fine);
        return Paint{glm::mix(colour * (1 + 0.12f * soft), between, 0.8f * groove), relief * (lobule + 0.25f * fine)};
    };
}

Painter Coated(Vec colour, Vec deeper, float vessels) {
    return [=](Vec p, Vec, const FieldNode&) {
        const float soft = std::clamp(0.5f + 0.9f * Clouds(p / 2.4f, 3, 17), 0.f, 1.f);
        // The larger one counts, so crossing lines do not add up.
        const float line = std::max(Vessels(p / 1.9f, 31), 0.6f * Vessels(p / 0.9f, 41));
        const Vec blood = glm::mix(colour, Colour("A3443A"), 0.75f);
        return Paint{glm::mix(glm::mix(colour, deeper, soft), blood, vessels * line), 0.002f * Noise(p / 0.3f, 8)};
    };
}

}  // namespace sample
