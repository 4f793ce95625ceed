// Asks whether there is a newer version of the program. Nobody publishes versions yet, so there never is one.
#pragma once

#include <functional>
#include <string>

namespace atlas {

class VersioningManager {
public:
    static VersioningManager& Instance();

    using OnComplete = std::function<void(bool needsUpdate)>;
    using OnFailed = std::function<void(long code, const std::string& error)>;
    // One of the two is called, perhaps at once.
    void NeedsUpdate(const OnComplete& onComplete, const OnFailed& onFailed);
};

}  // namespace atlas
