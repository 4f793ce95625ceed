/*
 * Answers no at once, before NeedsUpdate returns; onFailed is not called, and an empty onComplete
 * is skipped.
 */
#include "shell/VersioningManager.h"

#include "engine/base/Single.h"

namespace atlas {

VersioningManager& VersioningManager::Instance() { return engine::Single<VersioningManager>::Instance(); }

void VersioningManager::NeedsUpdate(const OnComplete& onComplete, const OnFailed&) {
    if (onComplete) onComplete(false);
}

}  // namespace atlas
