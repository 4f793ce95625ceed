// The rules of undo: which actions take back an entry of the history, seen together with the entry before it.
#pragma once

#include "interaction/selection/SomavistaAction.h"

namespace atlas::BodySceneActionUndoHelper {

// Takes back the entry at the index, perhaps with the one before it. Returns the newest entry that is still applied.
int DoUndo(const std::vector<SomavistaAction>& history, int index);

}  // namespace atlas::BodySceneActionUndoHelper
