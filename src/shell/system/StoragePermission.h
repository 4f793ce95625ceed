// The permission to write files that phones ask their users for. Computers grant it without a question.
#pragma once

#include "engine/scene/Routine.h"

namespace atlas::StoragePermission {

bool IsGranted();
// Ends when the user has answered; at once when there is nothing to ask.
engine::Routine Ask();

}  // namespace atlas::StoragePermission
