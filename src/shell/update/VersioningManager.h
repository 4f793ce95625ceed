// Asks whether there is a newer version of the program. There is no service that publishes versions, so the answer is
// no, unless a check is set that knows better.
#pragma once

#include <functional>
#include <memory>
#include <string>

#include "engine/scene/Routine.h"

namespace engine {
class WebRequest;
}

namespace atlas {

class VersioningManager {
public:
    static VersioningManager& Instance();

    using OnComplete = std::function<void(bool needsUpdate)>;
    using OnFailed = std::function<void(long code, const std::string& error)>;
    // One of the two is called, perhaps at once.
    void NeedsUpdate(const OnComplete& onComplete, const OnFailed& onFailed);

    using Check = std::function<void(const OnComplete& onComplete, const OnFailed& onFailed)>;
    void SetCheck(Check check) { _check = std::move(check); }
    // For checks that ask a service: waits for its answer, whatever that is.
    using OnAnswer = std::function<void(const engine::WebRequest& request)>;
    static engine::Routine DoExecute(std::shared_ptr<engine::WebRequest> request, OnAnswer onComplete);

private:
    Check _check;
};

}  // namespace atlas
