// Fetches a content database and puts it in the place of the installed one. It is written beside that one, opened and
// tested first: whatever is wrong with it leaves the old one as it is.
#pragma once

#include <string>

#include "engine/scene/Routine.h"
#include "shell/update/BackendController.h"

namespace atlas::DownloadDatabase {

engine::Routine UpdateDatabaseAction(std::string address, BackendController::OnFinished onFinished);

// For authoring: fetches an export into the program's own resources, where it is the built-in database from then on.
// The caller waits. False, with the reason in the log, when nothing was written.
bool UpdateDBInResources(BackendController::DBUpdateType type);

}  // namespace atlas::DownloadDatabase
