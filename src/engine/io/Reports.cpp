/*
 * Appends each report as one line of JSON to its file in the data folder, and logs a warning when
 * a full file cannot be moved away or the line cannot be written.
 */
#include "engine/io/Reports.h"

#include <fstream>

#include "engine/base/Log.h"
#include "engine/fields/Json.h"
#include "engine/io/Files.h"

namespace engine {

namespace {

constexpr std::int64_t MostBytes = 1'000'000;

// A full file makes room and stays readable until the next one is full.
void Append(std::string_view name, const Reports::Values& line) {
    const Path path = Files::DataFolder() / name;
    try {
        // The move replaces the earlier ".old", so one older file is kept for each name. If it
        // fails, the line still goes to the full file.
        if (Files::Exists(path) && Files::Size(path) > MostBytes) Files::Move(path, path.native() + ".old");
    } catch (const FileError& error) {
        LogWarning(error.what());
    }
    std::ofstream file(path, std::ios::app);
    file << ToJson(line) << '\n';
    if (!file.flush()) LogWarning("Cannot write to " + path.string());
}

}  // namespace

void Reports::Usage(std::string_view event, const Values& values) {
    Values line{{"event", std::string(event)}};
    for (const auto& [key, value] : values) line[key] = value;
    Append("usage-events.jsonl", line);
}

void Reports::Feedback(const Values& report) { Append("feedback.log", report); }

}  // namespace engine
