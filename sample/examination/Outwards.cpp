/*
 * Finds the way out to the skin: the skin's normal, or the slope of the outline around the place
 * where following that normal does not lead out.
 */
#include "examination/Outwards.h"

#include "body/muscles/Arrangement.h"

namespace sample {

Vec TowardsSkin(Vec at) {
    constexpr float Deep = 2;
    const Vec out = SkinNormal(at);
    const float depth = -Outline()(at);
    // At a depth of 4, the normal is kept if 4 steps along it leave a depth below 2.
    if (depth < Deep || Outline()(at + out * depth) > -0.5f * depth) return out;
    const Vec around = Slope(Outline(), at, depth);
    return glm::length(around) > 0.01f ? glm::normalize(around) : out;
}

}  // namespace sample
