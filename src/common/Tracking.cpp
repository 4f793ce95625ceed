/*
 * Stamps usage events with a session id and the time in UTC before they go to engine::Reports, and
 * gives access to the shared Tracking.
 */
#include "common/Tracking.h"

#include "engine/app/Clock.h"
#include "engine/base/Culture.h"
#include "engine/base/Log.h"
#include "engine/base/Random.h"
#include "engine/base/Single.h"
#include "engine/io/Reports.h"

namespace atlas {

namespace {

const std::string& SessionId() {
    static const std::string id = engine::Random::Guid();
    return id;
}

}  // namespace

void SendAnalyticsEvent(std::string_view name, UsageValues values) {
    // Both stamps replace values the caller passed under these keys.
    values["Session"] = SessionId();
    values["Timestamp"] = engine::Culture::Current().DateAndTime(engine::Clock::UtcNow());
    engine::LogInfo([&] { return "Usage event: " + std::string(name); });
    engine::Reports::Usage(name, values);
}

Tracking& Tracking::Instance() { return engine::Single<Tracking>::Instance(); }

}  // namespace atlas
