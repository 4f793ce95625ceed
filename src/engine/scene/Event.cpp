#include "engine/scene/Event.h"

#include <exception>

#include "engine/base/Log.h"

namespace engine::event_detail {

std::uint64_t NextSubscription() {
    static std::uint64_t last = 0;
    return ++last;
}

void LogListenerException(const LifeHolder& owner) {
    try {
        throw;
    } catch (const std::exception& error) {
        LogError("A listener of object " + std::to_string(owner.Number()) + " failed: " + error.what());
    } catch (...) {
        LogError("A listener of object " + std::to_string(owner.Number()) + " failed.");
    }
}

}  // namespace engine::event_detail
