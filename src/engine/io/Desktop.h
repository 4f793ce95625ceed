// What the program asks of the desktop around it: file dialogs, links, other programs, sharing. Nothing passes a shell.
// A file dialog stands before the program's window. One that got lost all the same gives way to the next, and answers
// with none.
#pragma once

#include <functional>
#include <optional>
#include <string>
#include <string_view>
#include <vector>

#include "engine/base/Text.h"
#include "engine/io/Files.h"
#include "engine/scene/Object.h"

namespace engine {

struct FileFilter {
    std::string name;                     // "Pictures"
    std::vector<std::string> extensions;  // "png"
};

class Desktop {
public:
    // The answer always comes, in a later frame: none for cancel and for failure. Only an owner that is gone by then
    // hears nothing; null stands for an owner that never goes.
    using PathAnswer = std::function<void(std::optional<Path>)>;
    static void OpenFile(const Object* owner, std::string_view title, const std::vector<FileFilter>& filters,
                         PathAnswer answer);
    static void SaveFile(const Object* owner, std::string_view title, std::string_view suggestedName,
                         PathAnswer answer);
    static void ChooseFolder(const Object* owner, std::string_view title, PathAnswer answer);
    // A PNG or JPEG file; `pictures` names their kind.
    static void PickPicture(const Object* owner, std::string_view title, std::string_view pictures, PathAnswer answer);
    static bool IsPickingPicture();
    static bool HasFileDialogs();  // without a program for them every answer is none
    // Saves the picture where the user wants it, as a file that ends in ".png". The call comes in any case, with the
    // reason when the file cannot be written.
    static void SharePicture(const Object* owner, std::string_view title, Bytes png,
                             std::function<void(const OptionalText& failure)> done);

    // http, https and mailto only; an empty address does nothing, others are logged.
    static void OpenLink(std::string_view address);
    // Starts a program with these arguments; false when it could not be started.
    static bool StartProgram(const std::vector<std::string>& command);

    // For tests: answers dialogs, and sees links and programs in place of the system. Ends with the program.
    struct Stand {
        std::function<std::optional<Path>(std::string_view title)> answer;
        std::function<void(const std::vector<std::string>& command)> start;
    };
    static void SetStand(std::optional<Stand> stand);
};

}  // namespace engine
