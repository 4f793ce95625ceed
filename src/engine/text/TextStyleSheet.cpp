/*
 * Reads named pairs of markup from JSON and holds the default sheet for the whole program. A
 * chosen sheet goes before the built-in one, which is loaded when first needed. Each change of the
 * choice raises a revision, by which TextLayout notices that its remembered sizes are out of date.
 */
#include "engine/text/TextStyleSheet.h"

#include "engine/base/Log.h"
#include "engine/base/Single.h"
#include "engine/fields/PlainJson.h"
#include "engine/io/Resources.h"
#include "engine/scene/Scene.h"
#include "engine/ui/Label.h"

namespace engine {

namespace {

struct SheetState {
    std::shared_ptr<TextStyleSheet> builtIn;
    std::shared_ptr<TextStyleSheet> chosen;
    unsigned revision = 1;
};
SheetState& State() { return Single<SheetState>::Instance(); }

// { "title": ["<b>", "</b>"] }
std::shared_ptr<void> Load(const Path& file, std::string_view) {
    std::map<std::string, StyleMarkup, std::less<>> styles;
    const nlohmann::json records = ParsePlainJson(Files::ReadText(file));
    // A record without two strings throws, and no sheet is made.
    for (const auto& [name, markup] : records.items())
        styles[name] = {markup.at(0).get<std::string>(), markup.at(1).get<std::string>()};
    return std::make_shared<TextStyleSheet>(std::move(styles));
}

// Initialising this constant is what registers the loader.
const bool isKind = Resources::AddKind<TextStyleSheet>({.endings = {".json"}, .load = &Load});

}  // namespace

const StyleMarkup* TextStyleSheet::Find(std::string_view name) const {
    const auto found = _styles.find(name);
    if (found != _styles.end()) return &found->second;
    // Only the first emplace of a name succeeds, so each sheet warns once per name.
    if (_missing.emplace(name).second) LogWarning("There is no text style \"" + std::string(name) + "\".");
    return nullptr;
}

void TextStyleSheet::SetDefault(std::shared_ptr<TextStyleSheet> sheet) {
    SheetState& state = State();
    if (state.chosen == sheet) return;
    state.chosen = std::move(sheet);
    // Raised before the labels are laid out, or they could still be given sizes measured with the
    // old sheet.
    ++state.revision;
    for (Label* label : FindAll<Label>(true)) label->LayOutAnew();
}

const std::shared_ptr<TextStyleSheet>& TextStyleSheet::Default() {
    SheetState& state = State();
    if (state.chosen) return state.chosen;
    if (!state.builtIn) state.builtIn = Resources::Load<TextStyleSheet>("styles/default");
    // An empty sheet stands in when loading gives none, so the result is never null.
    if (!state.builtIn) state.builtIn = std::make_shared<TextStyleSheet>();
    return state.builtIn;
}

unsigned TextStyleSheet::Revision() { return State().revision; }

}  // namespace engine
