// Materials as resources.
#include "engine/base/Text.h"
#include "engine/fields/PlainJson.h"
#include "engine/io/Resources.h"
#include "engine/render/Material.h"
#include "engine/render/Shader.h"
#include "engine/render/Texture.h"

namespace engine {

namespace {

using Json = nlohmann::json;

// A list of any other length falls through to the error below, since it is not a string either.
Color ReadColor(const Json& value) {
    if (value.is_array()) {
        const auto numbers = value.get<std::vector<float>>();
        if (numbers.size() == 3) return {numbers[0], numbers[1], numbers[2]};
        if (numbers.size() == 4) return {numbers[0], numbers[1], numbers[2], numbers[3]};
    }
    const auto color = value.is_string() ? Color::FromHex(value.get<std::string>()) : std::nullopt;
    if (!color) throw std::runtime_error("a colour is \"RRGGBB\", \"RRGGBBAA\" or a list of three or four numbers");
    return *color;
}

// Null is a valid value and means no texture, whereas a path that loads nothing is an error.
std::shared_ptr<Texture> ReadTexture(const Json& value) {
    if (value.is_null()) return nullptr;
    const auto path = value.get<std::string>();
    const auto texture = Resources::Load<Texture>(path);
    if (!texture) throw std::runtime_error(Format("there is no picture \"{0}\"", path));
    return texture;
}

void ReadValue(Material& material, const std::string& name, const Json& value) {
    const Shader::Property* property = material.GetShader()->Declared(name);
    if (!property)
        throw std::runtime_error(Format("the shader \"{0}\" does not have it", material.GetShader()->Name()));
    // The shader's declaration decides how the JSON is read, not the look of the JSON; a value of
    // the wrong type throws from the JSON library.
    switch (Shader::ListOf(property->kind)) {
        case Shader::List::Numbers:
            return material.SetFloat(name, value.get<float>());
        case Shader::List::Colors:
            return material.SetColor(name, ReadColor(value));
        case Shader::List::Textures:
            return material.SetTexture(name, ReadTexture(value));
        case Shader::List::ColorLists: {
            std::vector<Color> colors;
            for (const Json& color : value) colors.push_back(ReadColor(color));
            return material.SetColors(name, colors);
        }
    }
}

std::shared_ptr<Material> ReadMaterial(const Path& file) {
    const Json json = ParsePlainJson(Files::ReadText(file));
    // The name is the file's without folder and ending, so `Materials/selected.material` becomes
    // "selected". Without a "shader" entry it is "Surface".
    auto material = std::make_shared<Material>(json.value("shader", "Surface"), file.stem().string());
    // Kept in a variable because items() only refers to the object, which has to outlive the loop.
    const Json values = json.value("values", Json::object());
    for (const auto& [name, value] : values.items()) {
        try {
            ReadValue(*material, name, value);
        } catch (const std::exception& error) {
            // Puts the value's name in front, so a bad colour reads "_Color: a colour is ..."; the
            // loader below adds the file in the same way.
            throw std::runtime_error(Format("{0}: {1}", name, error.what()));
        }
    }
    for (const Json& keyword : json.value("keywords", Json::array()))
        material->EnableKeyword(keyword.get<std::string>());
    // Without an entry the queue stays at -1, which leaves the choice to the shader.
    material->SetQueue(json.value("queue", -1));
    return material;
}

// The constant is there for its initialiser, which registers the loader during static
// initialisation. Every failure inside leaves it as one runtime_error that names the file.
const bool isKnown = Resources::AddKind<Material>(
    {{".material"}, [](const Path& file, std::string_view) {
         try {
             return ReadMaterial(file);
         } catch (const std::exception& error) {
             throw std::runtime_error(Format("The material \"{0}\" cannot be read: {1}", file.string(), error.what()));
         }
     }});

}  // namespace

}  // namespace engine
