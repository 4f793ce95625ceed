// Sizes and places as bookmarks hold them, which may be missing or no numbers.
#pragma once

#include <optional>

#include "common/EncodedVectors.h"

namespace atlas {

inline std::optional<engine::Vector2> UsableVector(const std::optional<SomaVector2>& stored) {
    if (!stored || !std::isfinite(stored->x + stored->y)) return std::nullopt;
    return stored->GetVector2();
}

inline std::optional<engine::Vector3> UsableVector(const std::optional<SomaVector3>& stored) {
    if (!stored || !std::isfinite(stored->x + stored->y + stored->z)) return std::nullopt;
    return stored->GetVector3();
}

}  // namespace atlas
