// Small stateless operations on points, angles and colours. Angles are in degrees.
#pragma once

#include <algorithm>
#include <string>
#include <string_view>

#include "engine/base/Color.h"
#include "engine/base/Maths.h"

namespace engine {
class Node;
}

namespace atlas::Utils3D {

engine::Vector3 RotatePointAroundPivot(engine::Vector3 point, engine::Vector3 pivot, engine::Vector3 angles);
engine::Vector3 RotateAroundPivot(engine::Vector3 point, engine::Vector3 pivot, engine::Quaternion rotation);
// Where the node would be after the turn; the node itself stays.
void RotateAround(const engine::Node& node, engine::Vector3 center, engine::Vector3 axis, float angle,
                  engine::Vector3& newPosition, engine::Quaternion& newRotation);
float ClampAngle(float angle, float min, float max);
float NormalizeAngleTo180(float angle);
std::string ColorToHex(engine::Color32 color);
// From the first six characters; NullColor when they are no colour.
engine::Color HexToColor(std::string_view text);
engine::Color MixColors(engine::Color background, engine::Color foreground);
float MaxVector(engine::Vector3 vector);

// The same elements, whatever their order and number.
template <class List>
bool Compare(const List& a, const List& b) {
    const auto holdsAll = [](const List& outer, const List& inner) {
        return std::all_of(inner.begin(), inner.end(), [&](const auto& element) {
            return std::find(outer.begin(), outer.end(), element) != outer.end();
        });
    };
    return holdsAll(a, b) && holdsAll(b, a);
}

}  // namespace atlas::Utils3D
