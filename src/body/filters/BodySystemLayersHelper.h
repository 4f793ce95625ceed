// Operations on the visible levels of a body system. Each one ends in a new visibility state, which the body then
// shows.
#pragma once

#include <vector>

#include "common/BodySystems.h"
#include "state/ModelObjects.h"

namespace atlas {
class BodySystemVisibilityState;
}

namespace atlas::BodySystemLayersHelper {

// 0, and a line in the log, for a system without hierarchy rows.
int NumberOfLevels(BodySystemsType system);

// Its own system shows its level, or another one to which it is lent.
bool IsInShownLayer(const ModelObject& object, const BodySystemVisibilityState& layers);

// One level more or less.
void Select(BodySystemsType system, int deltaLevel);
// True when the level is shown now.
bool ToggleLayer(BodySystemsType system, int layer);
void ShowLayers(BodySystemsType system, std::vector<int> layers);
void ClearLayers(BodySystemsType system, bool forceIteratingOverAllObjects);
// Flags the systems of which a structure is hidden or shown otherwise than these levels say: the next change of their
// levels applies all of them anew. Before every change of the interface state is told.
void SetDirtyLayers(const BodySystemVisibilityState& layers);
// After regions were locked or unlocked.
void RefreshRegionVisibility();

}  // namespace atlas::BodySystemLayersHelper
