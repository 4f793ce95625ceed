// What the examination of the body finds.
#pragma once

#include <filesystem>
#include <string>
#include <vector>

#include "sculpt/Field.h"

namespace sample {

struct Fault {
    std::string kind;       // the heading it is listed under
    std::string structure;  // whose shape is to be mended
    std::string what;       // names the structure, too
    float off = 0;          // how far: the worst come first
    Vec at{0};
    std::string other;  // the structure by which it was measured, if any
};

std::vector<Fault> Joined(const std::vector<std::vector<Fault>>& lists);

std::string Line(const char* format, ...) __attribute__((format(printf, 1, 2)));

// Under their headings, the worst first, each with the place below `shapes` where the structure gets its own.
void Print(const std::vector<Fault>& faults, const std::filesystem::path& shapes);

}  // namespace sample
