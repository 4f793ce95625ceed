// What the program asks of the desktop around it: file dialogs, links, other programs, sharing. Nothing passes a shell.
#pragma once

#include <functional>
#include <optional>
#include <string>
#include <string_view>
#include <vector>

#include "engine/io/Files.h"

namespace engine {

struct FileFilter {
    std::string name;                     // "Pictures"
    std::vector<std::string> extensions;  // "png"
};

class Desktop {
public:
    // The answer always comes, in a later frame; none for cancel and for failure.
    using PathAnswer = std::function<void(std::optional<Path>)>;
    static void OpenFile(std::string_view title, const std::vector<FileFilter>& filters, PathAnswer answer);
    static void SaveFile(std::string_view title, std::string_view suggestedName, PathAnswer answer);
    static void ChooseFolder(std::string_view title, PathAnswer answer);
    static void PickPicture(PathAnswer answer);
    static bool IsPickingPicture();
    static void SharePicture(const Path& picture, std::string_view text);

    // http, https and mailto only; an empty address does nothing, others are logged.
    static void OpenLink(std::string_view address);
    // Starts a program with these arguments; false when it could not be started.
    static bool StartProgram(const std::vector<std::string>& command);

    // For tests: answers dialogs, and sees links and programs in place of the system.
    struct Stand {
        std::function<std::optional<Path>(std::string_view title)> answer;
        std::function<void(const std::vector<std::string>& command)> start;
    };
    static void SetStand(std::optional<Stand> stand);
};

}  // namespace engine
