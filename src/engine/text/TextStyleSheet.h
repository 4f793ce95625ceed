// Named pairs of markup for rich texts: `<style=title>` stands for the opening one, `</style>` for the closing one. As
// a resource it is a JSON file: { "title": ["<b>", "</b>"] }.
#pragma once

#include <map>
#include <memory>
#include <set>
#include <string>
#include <string_view>

namespace engine {

struct StyleMarkup {
    std::string opening;
    std::string closing;
};

class TextStyleSheet {
public:
    TextStyleSheet() = default;
    explicit TextStyleSheet(std::map<std::string, StyleMarkup, std::less<>> styles) : _styles(std::move(styles)) {}

    // Null when there is none, which is logged once.
    const StyleMarkup* Find(std::string_view name) const;

    // The sheet of all labels, which are laid out anew. Null: the built-in one, `assets/styles/default.json`.
    static void SetDefault(std::shared_ptr<TextStyleSheet> sheet);
    static const std::shared_ptr<TextStyleSheet>& Default();
    // Grows with every change of the default sheet.
    static unsigned Revision();

private:
    std::map<std::string, StyleMarkup, std::less<>> _styles;
    mutable std::set<std::string, std::less<>> _missing;
};

}  // namespace engine
