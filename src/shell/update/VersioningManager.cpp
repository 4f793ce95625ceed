/*
 * Passes the question on to the check that is set, or answers no at once.
 */
#include "shell/update/VersioningManager.h"

#include "engine/base/Single.h"
#include "engine/io/Web.h"

namespace atlas {

VersioningManager& VersioningManager::Instance() { return engine::Single<VersioningManager>::Instance(); }

void VersioningManager::NeedsUpdate(const OnComplete& onComplete, const OnFailed& onFailed) {
    if (_check) return _check(onComplete, onFailed);
    if (onComplete) onComplete(false);
}

// The shared pointer is held by value, which keeps the request alive until the callback returns.
engine::Routine VersioningManager::DoExecute(std::shared_ptr<engine::WebRequest> request, OnAnswer onComplete) {
    co_await request;
    if (onComplete) onComplete(*request);
}

}  // namespace atlas
