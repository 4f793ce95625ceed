/*
 * Calculates rotations about a pivot, brings angles into range, and converts and blends colours.
 * The functions keep no state; the three rotations all end in RotateAroundPivot.
 */
#include "common/Utils3D.h"

#include <charconv>

#include "common/Constants.h"
#include "engine/base/Log.h"
#include "engine/base/Text.h"
#include "engine/scene/Node.h"

namespace atlas::Utils3D {

using engine::Color;
using engine::Quaternion;
using engine::Vector3;

Vector3 RotatePointAroundPivot(Vector3 point, Vector3 pivot, Vector3 angles) {
    return RotateAroundPivot(point, pivot, engine::FromEuler(angles));
}

Vector3 RotateAroundPivot(Vector3 point, Vector3 pivot, Quaternion rotation) {
    // Shifts the pivot to the origin, turns, and shifts back: (2,0,0) turned by 180 degrees about
    // the y axis at pivot (1,0,0) lands on (0,0,0).
    return pivot + rotation * (point - pivot);
}

void RotateAround(const engine::Node& node, Vector3 center, Vector3 axis, float angle, Vector3& newPosition,
                  Quaternion& newRotation) {
    const Quaternion turn = engine::AngleAxis(angle, axis);
    newPosition = RotateAroundPivot(node.Position(), center, turn);
    // The turn stands on the left, so it applies after the node's own rotation, about the given
    // axis as it stands outside the node.
    newRotation = turn * node.Rotation();
}

float ClampAngle(float angle, float min, float max) {
    // Takes off one full turn at most before clamping: 400 becomes 40, while 800 becomes 440 and
    // ends at max if that is lower.
    if (angle < -360) angle += 360;
    if (angle > 360) angle -= 360;
    return std::clamp(angle, min, max);
}

float NormalizeAngleTo180(float angle) {
    // 630 leaves 270, which becomes -90; 180 itself stays.
    const float rest = std::fmod(angle, 360.0f);
    return rest > 180 ? rest - 360 : rest;
}

std::string ColorToHex(engine::Color32 color) { return Color(color).ToHex(); }

Color HexToColor(std::string_view text) {
    if (text.size() < 6) return NullColor;
    std::array<std::uint8_t, 3> channels{};
    for (std::size_t i = 0; i < channels.size(); ++i) {
        const std::string pair = engine::Trim(text.substr(2 * i, 2));
        const char* end = pair.data() + pair.size();
        // The parse must use up the whole pair: "1G" stops at the G and is refused.
        if (pair.empty() || std::from_chars(pair.data(), end, channels[i], 16).ptr != end) {
            engine::LogWarning("Warning: invalid format for hex to Color: " + std::string(text));
            return NullColor;
        }
    }
    return engine::Color32{channels[0], channels[1], channels[2], 255};
}

Color MixColors(Color background, Color foreground) {
    if (background.a == 1 || foreground.a == 1) return foreground;
    const float alpha = 1 - (1 - background.a) * (1 - foreground.a);
    // Two fully transparent colours would otherwise divide by zero below.
    if (alpha == 0) return engine::Clear;
    const auto mix = [&](float back, float front) {
        // Weighs each colour by its share of the result. With both alphas 0.5 the total is 0.75,
        // and a front of 1 over a back of 0 gives 0.5 / 0.75, about 0.67.
        return (front * foreground.a + back * background.a * (1 - foreground.a)) / alpha;
    };
    return {mix(background.r, foreground.r), mix(background.g, foreground.g), mix(background.b, foreground.b), alpha};
}

float MaxVector(Vector3 vector) { return std::max({std::abs(vector.x), std::abs(vector.y), std::abs(vector.z)}); }

}  // namespace atlas::Utils3D
