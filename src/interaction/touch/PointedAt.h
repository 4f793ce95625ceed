// What the user points at with a label or a pin: who has faded something wants to see what lies behind it. So do taps
// in a chapter, which fades what is in the way.
#pragma once

#include <optional>

#include "body/model/ModelObject.h"
#include "engine/rays/MeshHit.h"

namespace atlas {

struct PointedAt {
    ModelObjectPtr structure;
    engine::MeshHit hit;

    bool IsFaded() const;
    // The first structure on the ray that is not faded; else the first one.
    static std::optional<PointedAt> On(const engine::Ray& ray);
    // The first surface, be it a pin; in a chapter without what is faded before others.
    static std::optional<engine::MeshHit> ByTap(const engine::Ray& ray);
};

}  // namespace atlas
