/*
 * Loads an XML file, finds the line of an element for error messages, and fills parameters into
 * the text of templates. A SceneFile keeps the text next to the parsed document, because places
 * are counted from offsets into it. A SceneScope adds the parameters and the chain of users, which
 * Fail follows outwards.
 */
#include "engine/scene/SceneFile.h"

#include "engine/io/Resources.h"

namespace engine {

namespace {

const std::vector<std::string> endings = {".xml"};

// Where the file lies below the folder that the program was given: short, and the same on every machine.
std::string ShortNameOf(const Path& file) {
    for (const Path& folder : Resources::Folders()) {
        // Relative to the folder's parent, so that the folder's own name stays: with the folder
        // "/game/assets" the result is "assets/scenes/main.xml". An inside that begins with ".."
        // lies elsewhere, and the next folder is tried.
        const Path inside = file.lexically_relative(folder.parent_path());
        if (!inside.empty() && *inside.begin() != "..") return inside.generic_string();
    }
    return file.generic_string();
}

// The cast matters, because isalnum is undefined for negative values of char.
bool IsNameCharacter(char c) { return std::isalnum(static_cast<unsigned char>(c)) || c == '_'; }

// The name in "{name}" at the front of the text; empty when there is none.
std::string_view ParameterAt(std::string_view text) {
    // The caller has made sure that a brace stands at index 0. For "{icon}" the end stops at 5 and
    // four characters from index 1 are the name. "{0}" is no parameter, as names do not begin with
    // a digit.
    std::size_t end = 1;
    while (end < text.size() && IsNameCharacter(text[end])) ++end;
    const bool isName =
        end > 1 && end < text.size() && text[end] == '}' && !std::isdigit(static_cast<unsigned char>(text[1]));
    return isName ? text.substr(1, end - 1) : std::string_view();
}

}  // namespace

SceneFile::SceneFile(const Path& file) : _name(ShortNameOf(file)), _text(Files::ReadText(file)) {
    const pugi::xml_parse_result result = _document.load_buffer(_text.data(), _text.size());
    if (!result) throw SceneError(PlaceOf(result.offset) + ": " + result.description());
}

std::shared_ptr<const SceneFile> SceneFile::Load(std::string_view path) {
    const Path file = Resources::FindFile(path, endings);
    if (file.empty()) throw SceneError("there is no file \"" + std::string(path) + ".xml\"");
    return std::make_shared<SceneFile>(file);
}

bool SceneFile::Exists(std::string_view path) { return !Resources::FindFile(path, endings).empty(); }

std::string SceneFile::PlaceOf(pugi::xml_node element) const { return PlaceOf(element.offset_debug()); }

std::string SceneFile::PlaceOf(std::ptrdiff_t offset) const {
    const auto end = _text.begin() + std::clamp<std::ptrdiff_t>(offset, 0, std::ssize(_text));
    return _name + ":" + std::to_string(1 + std::count(_text.begin(), end, '\n'));
}

std::string SceneScope::Text(pugi::xml_node element, const char* text) const {
    if (!isTemplate) return text;
    std::string filled;
    for (std::string_view rest = text; !rest.empty();) {
        const std::size_t brace = rest.find('{');
        filled += rest.substr(0, brace);
        if (brace == std::string_view::npos) break;
        rest.remove_prefix(brace);
        const std::string_view name = ParameterAt(rest);
        if (name.empty()) {
            filled += '{';
            rest.remove_prefix(1);
            continue;
        }
        const auto parameter = parameters.find(name);
        if (parameter == parameters.end()) Fail(element, "the template has no parameter \"" + std::string(name) + "\"");
        // The value is not scanned again, so braces inside it stay as they are. With icon =
        // "star", "{icon}_big" becomes "star_big".
        filled += parameter->second;
        rest.remove_prefix(name.size() + 2);
    }
    return filled;
}

void SceneScope::Fail(pugi::xml_node element, std::string_view reason) const {
    std::string text = file->PlaceOf(element) + ": " + std::string(reason);
    // Each usedBy element belongs to the file of the user, one scope further out, so its place has
    // to be asked from that file.
    for (const SceneScope* scope = this; scope->user; scope = scope->user.get())
        text += ", used by " + scope->user->file->PlaceOf(scope->usedBy);
    throw SceneError(text);
}

}  // namespace engine
