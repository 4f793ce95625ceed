// Other programs, started from a list of arguments and never through a shell.
#pragma once

#include <atomic>
#include <optional>
#include <string>
#include <string_view>
#include <vector>

namespace engine {

class Programs {
public:
    static bool Exists(std::string_view name);  // on the search path
    // Leaves the program to itself; false when it could not be started.
    static bool Start(const std::vector<std::string>& command);
    // What the program writes until it ends; none when it fails. Ends the program when the flag goes up.
    static std::optional<std::string> OutputOf(const std::vector<std::string>& command, const std::atomic<bool>& stop);
};

}  // namespace engine
