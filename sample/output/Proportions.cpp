#include "output/Proportions.h"

#include <glm/gtx/string_cast.hpp>
#include <span>
#include <stdexcept>

namespace sample {
namespace {

struct Station {
    float at, by;
};

// Through the stations, level at each of them.
float Eased(std::span<const Station> stations, float at) {
    if (at <= stations.front().at) return stations.front().by;
    for (size_t i = 1; i < stations.size(); ++i) {
        const auto &from = stations[i - 1], &to = stations[i];
        if (at < to.at) return glm::mix(from.by, to.by, glm::smoothstep(from.at, to.at, at));
    }
    return stations.back().by;
}

// Centimetres that the sides of jaw and neck lie nearer to the middle, by height; what is far from them stays.
constexpr Station Slimmer[] = {{141.5f, 0}, {147.5f, 0.45f}, {152, 1.25f}, {157.5f, 0.45f}, {163, 0}};
constexpr Station Beside[] = {{0, 0}, {6, 1}, {15, 0}};
// The nape is hollower by this.
constexpr Station Hollow[] = {{144, 0}, {153, 1.1f}, {160, 0}};
constexpr Station Behind[] = {{-8.5f, 1}, {-1.5f, 0}};
// The ears lie closer to the head.
constexpr Station AtEars[] = {{156, 0}, {159, 1}, {166, 1}, {169, 0}};
constexpr Station Closer[] = {{7.6f, 0}, {9.8f, 0.55f}};
// They lean back, each by this at its top and its lobe.
constexpr Station Leaning[] = {{156.5f, 0}, {159, 0.35f}, {165.8f, -0.6f}, {169, 0}};
// They are smaller, towards their middle.
constexpr Station Smaller[] = {{154, 0}, {158, 0.35f}, {166.5f, -0.5f}, {171, 0}};
constexpr Station WithTemples[] = {{6, 0}, {7.7f, 1}};
constexpr Station OnEar[] = {{7.3f, 0}, {8.3f, 1}};
// The nose is finer by this.
constexpr Station AtNose[] = {{158.5f, 0}, {160, 0.12f}, {163.5f, 0.15f}, {165.5f, 0}};
constexpr Station InFront[] = {{8.8f, 0}, {10, 1}};
constexpr Station BesideNose[] = {{0, 0}, {1.3f, 1}, {2.7f, 0}};
// Neck and lower face are shorter by this.
constexpr Station Lower[] = {{146.5f, 0}, {152, -0.3f}, {160, -1.75f}};
// Shoulders, ribs and hips are narrower by this, most of all the waist, and the arms hang nearer to them.
constexpr Station Narrower[] = {{46, 0}, {82, 1.0f}, {95, 1.0f}, {110, 1.1f}, {125, 0.8f}, {141, 1.0f}, {151, 0}};
constexpr Station Outwards[] = {{5, 0}, {17, 1}};
// The thighs converge, so that knees and feet stand nearer together; the hands beside them stay.
constexpr Station Converging[] = {{46, 1.3f}, {84, 0}};
constexpr Station OnLeg[] = {{0, 0}, {2.5f, 1}, {20.5f, 1}, {24, 0}};
// The share by which the leg is more slender above the ankle, and where its middle lies there.
constexpr Station Slender[] = {{3, 0}, {12, 0.1f}, {18, 0.1f}, {36, 0}};
constexpr Vec2 MidLeg(7.9f, -2.9f);

}  // namespace

Vec InProportion(Vec place) {
    const float aside = Eased(Slimmer, place.y) * Eased(Beside, std::abs(place.x)) +
                        Eased(AtEars, place.y) * Eased(Closer, std::abs(place.x)) +
                        Eased(AtNose, place.y) * Eased(InFront, place.z) * Eased(BesideNose, std::abs(place.x));
    const float inwards = Eased(Narrower, place.y) * Eased(Outwards, std::abs(place.x));
    const float forward = Eased(Hollow, place.y) * Eased(Behind, place.z) +
                          Eased(Leaning, place.y) * Eased(OnEar, std::abs(place.x)),
                slender = Eased(Slender, place.y);
    const float converging = Eased(Converging, place.y) * Eased(OnLeg, std::abs(place.x));
    const float out = slender * (MidLeg.x - std::abs(place.x)) - aside - inwards - converging,
                side = place.x < 0 ? -1.f : 1.f;
    const float up = Eased(Lower, place.y) + Eased(Smaller, place.y) * Eased(WithTemples, std::abs(place.x));
    return place + Vec(side * out, up, forward + slender * (MidLeg.y - place.z));
}

Mesh InProportion(Mesh mesh) {
    constexpr float Step = 0.02f;
    for (size_t i = 0; i < mesh.positions.size(); ++i) {
        Vec& place = mesh.positions[i];
        Mat moved;  // what becomes of the three axes here
        for (int axis = 0; axis < 3; ++axis) {
            Vec step(0);
            step[axis] = Step;
            moved[axis] = (InProportion(place + step) - InProportion(place - step)) / (2 * Step);
        }
        if (glm::determinant(moved) <= 0)
            throw std::runtime_error("The proportions fold the body at " + glm::to_string(place));
        place = InProportion(place);
        mesh.normals[i] = glm::normalize(glm::transpose(glm::inverse(moved)) * mesh.normals[i]);
        if (mesh.tangents.empty()) continue;
        glm::vec4& tangent = mesh.tangents[i];
        tangent = glm::vec4(glm::normalize(moved * Vec(tangent)), tangent.w);
    }
    return mesh;
}

}  // namespace sample
