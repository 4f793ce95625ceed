// Finds the part of a bone that lies under a finger: a bone that shows its parts wears a texture in which every part
// has a colour of its own, and the content database knows these colours.
#pragma once

#include "body/model/CoverTypes.h"
#include "engine/rays/MeshHit.h"

namespace atlas {

class ModelObject;

namespace SkeletalPartPick {

using CoverType = SkeletalPartHierarchy::CoverType;

// Of the texture at the hit; NullColor when the bone shows no parts there.
engine::Color GetSelectedColor(const ModelObject& modelObject, const engine::MeshHit& hit);
// The first row of the bone whose colour is near enough; null when there is none.
SkeletalPartPtr GetSkeletalPartHierarchy(const ModelObject& modelObject, engine::Color color, CoverType coverType);
// Whether areas of this colour are seen on the bone, which may show only some.
bool Shows(const ModelObject& bone, engine::Color color);
// Nearer than the difference in each channel; alpha does not count.
bool IsBare(engine::Color color);  // nothing is painted there
bool Compare(engine::Color baseColor, engine::Color similar, float difference);

// Whether a list of this kind of parts has the row.
bool IsCurrentCoverTypeShowing(const SkeletalPartHierarchy& part, CoverType current);
// The display that shows a single part or surface.
SpecialSelection GetOnlySelection(CoverType coverType);
bool IsOnlySelection(SpecialSelection display);

}  // namespace SkeletalPartPick

}  // namespace atlas
