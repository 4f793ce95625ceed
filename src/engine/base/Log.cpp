/*
 * Builds log entries, prints them to stderr and keeps them for reading back. Write is the one way
 * in: it drops the entry when nobody listens, names the node or the present LogPlace, then prints
 * and records independently. LogPlace objects form a chain per thread, with the innermost one
 * answering.
 */
#include "engine/base/Log.h"

#include <cstdio>

namespace engine {

namespace {
std::string (*nodePath)(const Node&) = nullptr;
bool isEnabled = true;
bool isForced = false;
bool isRecording = false;
std::vector<LogEntry> recorded;
thread_local const LogPlace* presentPlace = nullptr;

const char* Prefix(LogLevel level) {
    switch (level) {
        case LogLevel::Warning:
            return "warning: ";
        case LogLevel::Error:
            return "error: ";
        default:
            return "";
    }
}

void Print(const LogEntry& entry) {
    const std::string place = entry.node.empty() ? "" : " (" + entry.node + ")";
    const std::string line = Prefix(entry.level) + entry.text + place + "\n";
    // One call for the whole line keeps lines of different threads from mixing.
    std::fwrite(line.data(), 1, line.size(), stderr);
}
}  // namespace

// Puts itself in front of the thread's chain; destruction must run in reverse order on the same
// thread to restore it.
LogPlace::LogPlace(std::function<std::string()> text)
    : _text(std::move(text)), _outer(std::exchange(presentPlace, this)) {}
LogPlace::~LogPlace() { presentPlace = _outer; }
std::string LogPlace::Present() { return presentPlace ? presentPlace->_text() : std::string(); }

void Log::Write(LogLevel level, std::string_view text, const Node* node) {
    if (!Wanted(level)) return;
    LogEntry entry{level, std::string(text), node && nodePath ? nodePath(*node) : LogPlace::Present()};
    // Printing comes first because recording moves the entry away.
    if (isEnabled || isForced) Print(entry);
    if (isRecording) recorded.push_back(std::move(entry));
}

void Log::SetEnabled(bool enabled) { isEnabled = enabled; }
bool Log::Enabled() { return isEnabled || isForced; }
void Log::ForceEnabled(bool forced) { isForced = forced; }
// The level is not looked at: the three switches decide for all levels.
bool Log::Wanted(LogLevel) { return isEnabled || isForced || isRecording; }

void Log::NameNodesBy(std::string (*path)(const Node&)) { nodePath = path; }

void Log::StartRecording() {
    recorded.clear();
    isRecording = true;
}

void Log::StopRecording() { isRecording = false; }

const std::vector<LogEntry>& Log::Recorded() { return recorded; }

void LogInfo(std::string_view text, const Node* node) { Log::Write(LogLevel::Information, text, node); }
void LogWarning(std::string_view text, const Node* node) { Log::Write(LogLevel::Warning, text, node); }
void LogError(std::string_view text, const Node* node) { Log::Write(LogLevel::Error, text, node); }

}  // namespace engine
