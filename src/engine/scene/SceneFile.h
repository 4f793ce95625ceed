// An XML file of the assets that describes nodes, and the place that an element of it has, for errors.
#pragma once

#include <map>
#include <memory>
#include <stdexcept>
#include <string>
#include <string_view>

#include <pugixml.hpp>

#include "engine/io/Files.h"

namespace engine {

// What is wrong with a scene file, beginning with file and line.
class SceneError : public std::runtime_error {
    using std::runtime_error::runtime_error;
};

class SceneFile {
public:
    explicit SceneFile(const Path& file);
    // By its path among the resources: "scenes/main", "templates/button/icon".
    static std::shared_ptr<const SceneFile> Load(std::string_view path);
    static bool Exists(std::string_view path);

    pugi::xml_node Root() const { return _document.document_element(); }
    std::string PlaceOf(pugi::xml_node element) const;  // "assets/scenes/main.xml:12"

private:
    std::string PlaceOf(std::ptrdiff_t offset) const;

    std::string _name;
    std::string _text;
    pugi::xml_document _document;
};

using SceneParameters = std::map<std::string, std::string, std::less<>>;

// A scene or template file in use, with the values given to its parameters.
struct SceneScope {
    std::shared_ptr<const SceneFile> file;
    bool isTemplate = false;
    SceneParameters parameters;
    std::shared_ptr<const SceneScope> user;  // of a template, when another file uses it
    pugi::xml_node usedBy;
    int depth = 0;

    // With the parameters filled in: "{icon}".
    std::string Text(pugi::xml_node element, const char* text) const;
    [[noreturn]] void Fail(pugi::xml_node element, std::string_view reason) const;
};

}  // namespace engine
