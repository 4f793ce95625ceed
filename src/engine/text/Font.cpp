/*
 * Finds fonts by name, loads each on first use and remembers the shapes of texts. Find asks the
 * shared table first and otherwise calls Load, which follows the settings: another name, an icon
 * font or an outline font from a file. Bold and Italic go through Find again, so the forms of a
 * font are loaded when they are first needed.
 */
#include "engine/text/Font.h"

#include "engine/base/Log.h"
#include "engine/base/Single.h"
#include "engine/fields/PlainJson.h"
#include "engine/io/Resources.h"
#include "engine/text/IconFont.h"
#include "engine/text/OutlineFont.h"

namespace engine {

namespace {

// Counts for each direction of each font, as these have separate maps.
constexpr std::size_t MaxShapedWords = 50'000;

// A missing key gives an empty string, while a value that is no string throws; Find catches that
// when it loads a font.
std::string Field(const nlohmann::json& record, const char* key) {
    const auto found = record.find(key);
    return found != record.end() ? found->get<std::string>() : std::string();
}

}  // namespace

// The fonts that were asked for, also the ones that do not exist.
struct Font::Table {
    // Begins as an empty object, so that lookups still work when the file is missing or cannot be
    // parsed.
    nlohmann::json settings = nlohmann::json::object();
    std::map<std::string, std::shared_ptr<Font>, std::less<>> fonts;

    Table() {
        const Path file = Resources::FindFile("fonts/fonts", {".json"});
        try {
            if (!file.empty()) settings = ParsePlainJson(Files::ReadText(file));
        } catch (const std::exception& error) {
            LogError("Cannot read " + file.string() + ": " + error.what());
        }
    }
    nlohmann::json Record(std::string_view name) const {
        const auto fonts = settings.find("fonts");
        return fonts != settings.end() ? fonts->value(std::string(name), nlohmann::json::object())
                                       : nlohmann::json::object();
    }
    static Table& Instance() { return Single<Table>::Instance(); }
};

std::shared_ptr<Font> Font::Find(std::string_view name) {
    auto& fonts = Table::Instance().fonts;
    if (const auto found = fonts.find(name); found != fonts.end()) return found->second;
    std::shared_ptr<Font> font;
    try {
        font = Load(name);
        if (!font) LogWarning("There is no font \"" + std::string(name) + "\" in assets/fonts.");
    } catch (const std::exception& error) {
        LogError("Cannot read the font \"" + std::string(name) + "\": " + error.what());
    }
    // Null is stored too, so a missing or faulty font is neither searched for nor logged again.
    return fonts.emplace(name, std::move(font)).first->second;
}

std::shared_ptr<Font> Font::FindOrDefault(std::string_view name) {
    const std::shared_ptr<Font> font = Find(name);
    return font ? font : Find(DefaultName);
}

std::shared_ptr<Font> Font::Load(std::string_view name) {
    const Table& table = Table::Instance();
    const nlohmann::json record = table.Record(name);
    // Another name shares the font object of the first one, whose _name, _bold and _italic
    // therefore apply to both.
    if (const std::string other = Field(record, "same as"); !other.empty()) return Find(other);

    std::shared_ptr<Font> font;
    if (record.contains("icons")) {
        font = std::make_shared<IconFont>(record["icons"].get<std::map<std::string, std::string>>());
    } else {
        const std::vector<std::string> endings{".ttf", ".otf"};
        const Path file = Resources::FindFile("fonts/" + std::string(name), endings);
        // Find turns this null into a warning; a file that exists but cannot be read ends as an
        // error instead.
        if (file.empty()) return nullptr;
        const std::string fallback = Field(table.settings, "fallback");
        font = std::make_shared<OutlineFont>(file, Resources::FindFile("fonts/" + fallback, endings));
    }
    font->_name = name;
    font->_bold = Field(record, "bold");
    font->_italic = Field(record, "italic");
    return font;
}

// Without an entry for the form, the font's own name leads back through the table to this same
// font.
std::shared_ptr<Font> Font::Bold() { return Find(_bold.empty() ? _name : _bold); }
std::shared_ptr<Font> Font::Italic() { return Find(_italic.empty() ? _name : _italic); }

const std::shared_ptr<const ShapedText>& Font::Shape(std::string_view text, bool isFromRight) {
    ShapedTexts& shaped = isFromRight ? _shapedFromRight : _shaped;
    if (const auto found = shaped.find(text); found != shaped.end()) return found->second;
    // Emptied before the new entry goes in, so that the returned reference is valid. It lasts
    // until a later call clears the map; whoever needs the shape longer has to copy the
    // shared_ptr.
    if (shaped.size() >= MaxShapedWords) shaped.clear();
    return shaped.emplace(text, std::make_shared<const ShapedText>(MakeShape(text, isFromRight))).first->second;
}

}  // namespace engine
