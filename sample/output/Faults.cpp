/*
 * Gathers faults, words them and prints them by kind, each with the source line that adds its
 * structure. Print first searches the shape sources for those lines, then groups the faults and
 * sorts each group with the worst on top.
 */
#include "output/Faults.h"

#include <cstdarg>
#include <cstdio>
#include <fstream>
#include <map>
#include <regex>

namespace sample {
namespace {

// By the structure: "muscles/arm.cpp:34". A shape is added by a call that begins its line with the name.
std::map<std::string, std::string> PlacesInSources(const std::filesystem::path& shapes) {
    // Takes the first quoted name in a line such as `Add(list, "femur", ...`. A call broken before
    // the name is not recognised.
    const std::regex adding(R"re(^\s*[\w.]+\((?:list, )?"([^"]+)",.*)re");
    // Of several lines that add the same name, the first one met is kept.
    std::map<std::string, std::string> places;
    for (const auto& entry : std::filesystem::recursive_directory_iterator(shapes)) {
        if (entry.path().extension() != ".cpp") continue;
        std::ifstream file(entry.path());
        int number = 1;
        for (std::string line; std::getline(file, line); ++number)
            if (std::smatch name; std::regex_match(line, name, adding))
                places.emplace(name[1],
                               std::filesystem::relative(entry.path(), shapes).string() + ":" + std::to_string(number));
    }
    return places;
}

}  // namespace

std::vector<Fault> Joined(const std::vector<std::vector<Fault>>& lists) {
    std::vector<Fault> all;
    for (const auto& some : lists) all.insert(all.end(), some.begin(), some.end());
    return all;
}

std::string Line(const char* format, ...) {
    // Longer texts are cut off at 299 characters, so long names are better joined on outside, as
    // callers do.
    char text[300];
    va_list values;
    va_start(values, format);
    std::vsnprintf(text, sizeof text, format, values);
    va_end(values);
    return text;
}

void Print(const std::vector<Fault>& faults, const std::filesystem::path& shapes) {
    const auto places = PlacesInSources(shapes);
    std::map<std::string, std::vector<Fault>> kinds;
    for (const Fault& fault : faults) kinds[fault.kind].push_back(fault);
    for (auto& [kind, some] : kinds) {
        // Faults equally far off keep the order in which they were found.
        std::ranges::stable_sort(some, std::greater<>(), &Fault::off);
        std::printf("\n%s: %zu\n", kind.c_str(), some.size());
        for (const Fault& fault : some) {
            // A right side without a line of its own is looked up again by the name before
            // "_CLONED".
            auto place = places.find(fault.structure);
            if (place == places.end()) place = places.find(fault.structure.substr(0, fault.structure.find("_CLONED")));
            // A fault without a distance gets six blanks instead, which keeps the texts in one
            // column.
            std::printf("%s  %s", fault.off > 0 ? Line("%6.2f", fault.off).c_str() : "      ", fault.what.c_str());
            // The origin stands for no place given.
            if (fault.at != Vec(0)) std::printf("  at %.1f, %.1f, %.1f", fault.at.x, fault.at.y, fault.at.z);
            std::printf("%s\n", place == places.end() ? "" : ("  (" + place->second + ")").c_str());
        }
    }
}

}  // namespace sample
