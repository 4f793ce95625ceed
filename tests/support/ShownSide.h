// Whether a structure is shown from the side from which a book shows it.
#pragma once

#include "body/model/BodyModelManager.h"
#include "content/rows/AbstractObjectHierarchy.h"
#include "engine/base/Text.h"

namespace support {

// All structures, or those that somebody wants to look at: ATLAS_STRUCTURES="iris,a. poplitea".
inline bool IsWanted(const atlas::ModelObject& structure) {
    const char* wanted = std::getenv("ATLAS_STRUCTURES");
    return !wanted || std::ranges::count(engine::Split(wanted, ","), structure.ObjectId()) > 0;
}

// x to the person's left, y up, z to the front.
inline engine::Vector3 SideSeenAfter(engine::Quaternion turnOfBody) {
    return glm::inverse(turnOfBody) * engine::Forward * engine::Vector3(-1, 1, 1);
}

// As its author says; and what no author speaks of, from the front, or from its own side. Empty when it is.
inline std::string FaultOfSide(const atlas::ModelObject& structure) {
    using engine::Vector3;
    constexpr float AboutThere = 0.6f, Plainly = 0.3f;  // the cosine of an angle
    const Vector3 seen = SideSeenAfter(atlas::BodyModelManager::Instance().BodyModelNode()->Rotation());
    const std::string from = engine::Format("{0:0.00} {1:0.00} {2:0.00}", seen.x, seen.y, seen.z);
    const atlas::AbstractObjectHierarchy* row = structure.ObjectHierarchy();
    if (row && row->BodyRotation && row->HitNormal) {
        const Vector3 mirror(structure.IsCloned() ? Vector3(-1, 1, 1) : Vector3(1));
        const Vector3 told = SideSeenAfter(engine::FromEuler(*row->BodyRotation)) * mirror;
        return glm::dot(told, seen) < AboutThere ? "not as told: " + from : "";
    }
    using enum atlas::BodyObjectPosition;
    const atlas::BodyObjectPosition position = structure.BodyPosition();
    const float outwards = position == Left ? seen.x : position == Right ? -seen.x : -std::abs(seen.x);
    if (seen.z < -Plainly) return "from behind: " + from;
    if (std::abs(seen.y) > Plainly) return "from above or below: " + from;
    return outwards < -Plainly ? "from the other side: " + from : "";
}

}  // namespace support
