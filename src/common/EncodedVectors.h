// Plain holders that carry vectors, rotations and colours between the engine's types and stored files, and the encoded
// vector text of the content database: "1.50000,-0.25000,0.00000". Field names and order are part of file formats.
#pragma once

#include <string>
#include <string_view>

#include "engine/base/Color.h"
#include "engine/base/Maths.h"

namespace atlas {

struct SomaVector2 {
    static constexpr std::string_view StoredName = "Somavista.App.Database.Persistance.SomaVector2";
    float x = 0, y = 0;

    SomaVector2() = default;
    SomaVector2(engine::Vector2 vector) : x(vector.x), y(vector.y) {}
    // Never fails: a text that cannot be read is logged, and the components behind the fault stay 0.
    explicit SomaVector2(std::string_view encoded);
    engine::Vector2 GetVector2() const { return {x, y}; }
    std::string ToString() const;
    bool operator==(const SomaVector2&) const = default;
};
BOOST_DESCRIBE_STRUCT(SomaVector2, (), (x, y))

struct SomaVector3 {
    static constexpr std::string_view StoredName = "Somavista.App.Database.Persistance.SomaVector3";
    float x = 0, y = 0, z = 0;

    SomaVector3() = default;
    SomaVector3(engine::Vector3 vector) : x(vector.x), y(vector.y), z(vector.z) {}
    explicit SomaVector3(std::string_view encoded);
    engine::Vector3 GetVector3() const { return {x, y, z}; }
    std::string ToString() const;
    bool operator==(const SomaVector3&) const = default;
};
BOOST_DESCRIBE_STRUCT(SomaVector3, (), (x, y, z))

struct SomaQuaternion {
    static constexpr std::string_view StoredName = "Somavista.App.Database.Persistance.SomaQuaternion";
    float w = 0, x = 0, y = 0, z = 0;

    SomaQuaternion() = default;
    SomaQuaternion(engine::Quaternion rotation) : w(rotation.w), x(rotation.x), y(rotation.y), z(rotation.z) {}
    engine::Quaternion GetQuaternion() const { return {w, x, y, z}; }
    bool operator==(const SomaQuaternion&) const = default;
};
BOOST_DESCRIBE_STRUCT(SomaQuaternion, (), (w, x, y, z))

struct SomaColor {
    static constexpr std::string_view StoredName = "Somavista.App.Database.Persistance.SomaColor";
    float r = 0, g = 0, b = 0, a = 0;

    SomaColor() = default;
    SomaColor(engine::Color color) : r(color.r), g(color.g), b(color.b), a(color.a) {}
    engine::Color GetColor() const { return {r, g, b, a}; }
    bool operator==(const SomaColor&) const = default;
};
BOOST_DESCRIBE_STRUCT(SomaColor, (), (r, g, b, a))

}  // namespace atlas
