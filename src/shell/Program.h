// The program as its user starts it: options, window, first scene; a picture of the loaded atlas when one is wanted.
#pragma once

#include <optional>
#include <string>
#include <vector>

namespace atlas {

struct ProgramOptions {
    bool isPhone = false;
    int width = 0;  // drawn pixels; 0: as fits the layout. That of phones is always upright
    int height = 0;
    std::string screenshot;     // a file; the program ends when it is written
    std::string dataFolder;     // empty: the system's place for this user
    std::string contentFolder;  // empty: the sample atlas
    std::string scene;          // for developers; empty: the atlas
    bool writesLog = false;
    bool wantsHelp = false;

    static constexpr std::string_view Help =
        "atlas [options]\n"
        "  --layout phone|tablet  panels for a small upright screen, or for a large one (tablet)\n"
        "  --size WIDTHxHEIGHT    of the window, in pixels\n"
        "  --screenshot FILE      writes a picture of the loaded atlas, and ends\n"
        "  --data FOLDER          where settings and saved work are kept\n"
        "  --content FOLDER       a model and content of your own, in place of the sample atlas\n"
        "  --scene NAME           opens a scene for developers, such as model-tools, in place of the atlas\n"
        "  --log                  writes what the program does\n"
        "  --help\n";

    // Throws std::invalid_argument with what is wrong.
    static ProgramOptions Read(const std::vector<std::string>& arguments);
};

class Program {
public:
    // Returns the exit code.
    static int Run(const ProgramOptions& options);

    // Connects everything and opens the loading scene, or the one that is named. The platform has started.
    static void Begin(bool isPhone, std::string_view scene = {});
    // The loading scene has gone, and nothing moves on its own.
    static bool HasArrived();
};

}  // namespace atlas
