// What scene files name is there: keys have their texts in all languages, with the same English one beside them, which
// is shown without a database; icons are drawn.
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

struct Known {
    std::map<std::string, std::string> english;  // of the keys that have a text in all languages
    std::set<std::string> icons;
};

std::map<std::string, std::string> EnglishTexts() {
    constexpr int Languages = 9;
    std::map<std::string, std::string> english;
    std::ifstream table(SourceFolder() / "sample/tables/interface_texts.tsv");
    for (std::string line; std::getline(table, line);) {
        const auto cells = Split(line, "\t");
        if (std::ranges::count_if(cells, [](const auto& cell) { return !cell.empty(); }) == Languages + 1)
            english.emplace(cells[0], Replace(cells[1], "\\n", " "));
    }
    return english;
}

std::set<std::string> IconNames() {
    std::set<std::string> names;
    std::ifstream icons(SourceFolder() / "assets/icons/icons.txt");
    for (std::string line; std::getline(icons, line);) names.insert(line.substr(0, line.find(' ')));
    return names;
}

void Check(const SceneFile& file, pugi::xml_node element, const Known& known) {
    for (const pugi::xml_node child : element.children()) Check(file, child, known);
    const std::string_view kind = element.name();
    for (const pugi::xml_attribute attribute : element.attributes()) {
        const std::string name = attribute.name(), key = attribute.value();
        if (key.empty() || key.find('{') != std::string::npos) continue;  // checked where it is filled in
        const bool mayHaveParameters = kind == "node" || kind == "template";
        if (name == "icon" && (mayHaveParameters || kind == "IconView"))
            EXPECT_TRUE(known.icons.contains(key)) << file.PlaceOf(element) << ": there is no icon " << key;
        const bool isParameter = mayHaveParameters && TextOfKey.contains(name);
        if (!isParameter && name != "localizationTextKey") continue;
        const auto english = known.english.find(key);
        if (english == known.english.end())
            ADD_FAILURE() << file.PlaceOf(element) << ": " << key << " lacks a language";
        else if (isParameter)
            EXPECT_EQ(element.attribute(TextOfKey.at(name).c_str()).value(), english->second)
                << file.PlaceOf(element) << ": the text beside " << key << " is not that of interface_texts.tsv";
    }
}

}  // namespace

TEST(SceneTextsTest, EveryKeyHasItsTextsAndEveryIconItsDrawing) {
    const Known known{EnglishTexts(), IconNames()};
    for (const char* folder : {"assets/scenes", "assets/templates"})
        for (const Path& path : std::filesystem::recursive_directory_iterator(SourceFolder() / folder)) {
            if (path.extension() != ".xml") continue;
            const SceneFile file(path);
            Check(file, file.Root(), known);
        }
}
