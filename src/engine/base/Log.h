// The program's log: information, warnings and errors, with the node they are about. Tests read what was written.
#pragma once

#include <concepts>
#include <functional>
#include <string>
#include <string_view>
#include <vector>

namespace engine {

class Node;

enum class LogLevel { Information, Warning, Error };

struct LogEntry {
    LogLevel level;
    std::string text;
    std::string node;  // the node's path, or else the LogPlace; mostly empty
};

// While it lives, whatever this thread logs about no node says that it is about this place. The text is made only then.
class LogPlace {
public:
    explicit LogPlace(std::function<std::string()> text);
    ~LogPlace();
    LogPlace(const LogPlace&) = delete;
    LogPlace& operator=(const LogPlace&) = delete;
    static std::string Present();

private:
    std::function<std::string()> _text;
    const LogPlace* _outer;
};

class Log {
public:
    static void Write(LogLevel level, std::string_view text, const Node* node = nullptr);

    // Switched off, nothing is printed; tests that record still get every entry.
    static void SetEnabled(bool enabled);
    static bool Enabled();
    // An option of the program keeps the log on whatever SetEnabled says.
    static void ForceEnabled(bool forced);
    // False when nobody would see or record this level, so that its text need not be built.
    static bool Wanted(LogLevel level);

    // How the scene names its nodes; set by it.
    static void NameNodesBy(std::string (*path)(const Node& node));

    // For tests: starts an empty record; entries are kept until the next one begins.
    static void StartRecording();
    static void StopRecording();
    static const std::vector<LogEntry>& Recorded();
};

void LogInfo(std::string_view text, const Node* node = nullptr);
void LogWarning(std::string_view text, const Node* node = nullptr);
void LogError(std::string_view text, const Node* node = nullptr);

// With a function in place of the text, the text is only built when somebody wants it.
template <std::invocable MakeText>
void LogInfo(MakeText makeText, const Node* node = nullptr) {
    if (Log::Wanted(LogLevel::Information)) Log::Write(LogLevel::Information, std::string(makeText()), node);
}
template <std::invocable MakeText>
void LogWarning(MakeText makeText, const Node* node = nullptr) {
    if (Log::Wanted(LogLevel::Warning)) Log::Write(LogLevel::Warning, std::string(makeText()), node);
}
template <std::invocable MakeText>
void LogError(MakeText makeText, const Node* node = nullptr) {
    if (Log::Wanted(LogLevel::Error)) Log::Write(LogLevel::Error, std::string(makeText()), node);
}

}  // namespace engine
