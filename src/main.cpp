// The program. Everything that it does stands in src/shell/Program.h.
#include <cstdio>
#include <exception>

#include "shell/Program.h"

// The exit code is that of Run, 0 after the help text, or 2 after a standard exception, including
// one thrown while the options are read.
int main(int count, char** arguments) {
    try {
        const auto options = atlas::ProgramOptions::Read({arguments + 1, arguments + count});
        if (!options.wantsHelp) return atlas::Program::Run(options);
        std::fputs(atlas::ProgramOptions::Help.data(), stdout);
        return 0;
    } catch (const std::exception& error) {
        std::fprintf(stderr, "atlas: %s\n", error.what());
        return 2;
    }
}
