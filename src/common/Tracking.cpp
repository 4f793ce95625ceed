#include "common/Tracking.h"

#include <fstream>

#include "engine/app/Clock.h"
#include "engine/base/Culture.h"
#include "engine/base/Log.h"
#include "engine/base/Random.h"
#include "engine/base/Single.h"
#include "engine/fields/Json.h"
#include "engine/io/Files.h"

namespace atlas {

namespace {

const std::string& SessionId() {
    static const std::string id = engine::Random::Guid();
    return id;
}

// {"event":"Undo Clicked","Session":"…","Timestamp":"…"}
std::string ToLine(std::string_view name, const UsageValues& values) {
    std::string line = "{\"event\":" + engine::ToJson(std::string(name));
    for (const auto& [key, value] : values) line += "," + engine::ToJson(key) + ":" + engine::ToJson(value);
    return line + "}\n";
}

}  // namespace

void SendAnalyticsEvent(std::string_view name, UsageValues values) {
    values["Session"] = SessionId();
    values["Timestamp"] = engine::Culture::Current().DateAndTime(engine::Clock::UtcNow());
    engine::LogInfo([&] { return "Usage event: " + std::string(name); });
    std::ofstream file(engine::Files::DataFolder() / "usage-events.jsonl", std::ios::app | std::ios::binary);
    file << ToLine(name, values);
}

Tracking& Tracking::Instance() { return engine::Single<Tracking>::Instance(); }

}  // namespace atlas
