// The keys that scene files name have their texts, and a database without them leaves no label blank.
#include <fstream>

#include <gtest/gtest.h>

#include "engine/base/Text.h"
#include "engine/scene/SceneFile.h"
#include "support/Folders.h"

using namespace engine;

namespace {

// The attribute that names a key, and the one that holds the English text beside it.
const std::map<std::string, std::string> TextOfKey{
    {"key", "text"}, {"titleKey", "title"}, {"placeholderKey", "placeholder"}};

std::set<std::string> KeysInAllLanguages() {
    constexpr int Languages = 9;
    std::set<std::string> keys;
    std::ifstream table(SourceFolder() / "sample/tables/interface_texts.tsv");
    for (std::string line; std::getline(table, line);) {
        const auto cells = Split(line, "\t");
        if (std::ranges::count_if(cells, [](const auto& cell) { return !cell.empty(); }) == Languages + 1)
            keys.emplace(cells.front());
    }
    return keys;
}

void CheckKeys(const SceneFile& file, pugi::xml_node element, const std::set<std::string>& known) {
    for (const pugi::xml_node child : element.children()) CheckKeys(file, child, known);
    const std::string_view kind = element.name();
    for (const pugi::xml_attribute attribute : element.attributes()) {
        const std::string name = attribute.name(), key = attribute.value();
        const bool isParameter = (kind == "node" || kind == "template") && TextOfKey.contains(name);
        if (!isParameter && name != "localizationTextKey") continue;
        if (key.empty() || key.find('{') != std::string::npos) continue;  // checked where it is filled in
        EXPECT_TRUE(known.contains(key)) << file.PlaceOf(element) << ": " << key << " lacks a language";
        if (!isParameter) continue;
        EXPECT_STRNE(element.attribute(TextOfKey.at(name).c_str()).value(), "")
            << file.PlaceOf(element) << ": " << key << " has no " << TextOfKey.at(name) << "= beside it";
    }
}

}  // namespace

TEST(SceneTextsTest, EveryKeyHasItsTexts) {
    const std::set<std::string> known = KeysInAllLanguages();
    for (const char* folder : {"assets/scenes", "assets/templates"})
        for (const Path& path : std::filesystem::recursive_directory_iterator(SourceFolder() / folder)) {
            if (path.extension() != ".xml") continue;
            const SceneFile file(path);
            CheckKeys(file, file.Root(), known);
        }
}
