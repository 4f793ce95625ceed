/*
 * Gives out subscription numbers from one counter shared by all events; counting starts at 1,
 * because 0 means no subscription.
 */
#include "engine/scene/Event.h"

#include "engine/scene/Failure.h"

namespace engine::event_detail {

std::uint64_t NextSubscription() {
    static std::uint64_t last = 0;
    return ++last;
}

void LogListenerException(const LifeHolder& owner) { LogFailure(owner.Get()->object, "A listener"); }

}  // namespace engine::event_detail
