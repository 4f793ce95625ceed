/*
 * Turns the text of a shader file into GLSL for the compiler and a table of the values that it
 * declares. The constructor goes through the text line by line, puts includes in and gathers the
 * declarations, then sets the uniforms made from them in front. A shared library does this for the
 * shader files in the resource folders and finds them by name. Programs are made only when drawing
 * first asks for them.
 */
#include "engine/render/Shader.h"

#include "engine/base/Log.h"
#include "engine/base/Single.h"
#include "engine/base/Text.h"
#include "engine/io/Files.h"
#include "engine/io/Resources.h"
#include "engine/render/Texture.h"
#include "engine/render/gpu/ShaderPrograms.h"

namespace engine {

namespace {

// Needs no file, so that it can stand in for whatever is missing or broken.
constexpr std::string_view MagentaSource = R"(
//! name Magenta
layout(std140) uniform CameraValues { mat4 _ViewProjection; };
layout(std140) uniform ObjectValues { mat4 _LocalToWorld; };
#ifdef VERTEX
layout(location = 0) in vec3 aPosition;
void main() { gl_Position = _ViewProjection * (_LocalToWorld * vec4(aPosition, 1.0)); }
#else
out vec4 oColor;
void main() { oColor = vec4(1.0, 0.0, 1.0, 1.0); }
#endif
)";

Path ShaderFile(std::string_view name) { return Resources::FindFile("shaders/" + std::string(name), {".glsl"}); }

class Library {
public:
    Library() {
        for (const Path& folder : Resources::Folders())
            for (const Path& file : Files::List(folder / "shaders"))
                if (file.extension() == ".glsl") Add(file);
    }

    std::shared_ptr<Shader> Find(std::string_view name) {
        const auto found = _shaders.find(name);
        if (found != _shaders.end()) return found->second;
        LogError(Format("There is no shader named \"{0}\".", name));
        return _magenta;
    }
    // Not in the map, so Names does not list it.
    const std::shared_ptr<Shader>& Magenta() const { return _magenta; }

    std::vector<std::string> Names() const {
        std::vector<std::string> names;
        for (const auto& [name, shader] : _shaders) names.push_back(name);
        return names;
    }

private:
    // Files without a name are there to be included.
    void Add(const Path& file) {
        auto shader = std::make_shared<Shader>(Files::ReadText(file), file.filename().string());
        // emplace leaves an entry that is there alone: of two files with the same shader name, the
        // one found first stays.
        if (!shader->Name().empty()) _shaders.emplace(shader->Name(), std::move(shader));
    }

    // std::less<> lets Find look up a string_view without making a string of it.
    std::map<std::string, std::shared_ptr<Shader>, std::less<>> _shaders;
    std::shared_ptr<Shader> _magenta = std::make_shared<Shader>(MagentaSource, "magenta");
};

// What a texture value is when the material has none.
std::shared_ptr<Texture> PlainTexture(std::string_view name) {
    static const auto make = [](Color32 color) {
        return std::make_shared<Texture>(Image(1, 1, color), TextureOptions{TextureContent::Data}, "plain");
    };
    // Made once and shared by all properties with that default. In "flat", 128 stands for about 0
    // in x and y, and 255 for 1 in z.
    static const std::map<std::string_view, std::shared_ptr<Texture>> textures{{"white", make({255, 255, 255, 255})},
                                                                               {"black", make({0, 0, 0, 255})},
                                                                               {"clear", make({0, 0, 0, 0})},
                                                                               {"flat", make({128, 128, 255, 255})}};
    const auto found = textures.find(name);
    // An unknown or missing word gives white.
    return found == textures.end() ? textures.at("white") : found->second;
}

// Cuts the next word off the front of the text: " _Cutoff 0.5" gives "_Cutoff" and leaves " 0.5".
// When nothing is left the word is empty, so callers can go on asking and fall back on their
// defaults.
std::string_view TakeWord(std::string_view& text) {
    const std::size_t start = std::min(text.find_first_not_of(' '), text.size());
    const std::size_t end = std::min(text.find(' ', start), text.size());
    const std::string_view word = text.substr(start, end - start);
    text.remove_prefix(end);
    return word;
}

}  // namespace

std::shared_ptr<Shader> Shader::Find(std::string_view name) { return Single<Library>::Instance().Find(name); }
std::shared_ptr<Shader> Shader::Magenta() { return Single<Library>::Instance().Magenta(); }
std::vector<std::string> Shader::Names() { return Single<Library>::Instance().Names(); }

Shader::Shader(std::string_view source, std::string file) {
    Read(source, file);
    // The uniforms are known only when all lines are read. They go before the first #line, so they
    // do not shift the line numbers in the compiler's messages.
    _source = DeclareUniforms() + _source;
}

// Stands here because the header only names ShaderPrograms, and unique_ptr needs the whole type to
// delete it.
Shader::~Shader() = default;

// Colours and data share a list, as both are four numbers. Float, global and state values are
// single numbers.
Shader::List Shader::ListOf(Kind kind) {
    switch (kind) {
        case Kind::Color:
        case Kind::Data:
            return List::Colors;
        case Kind::Colors:
            return List::ColorLists;
        case Kind::Texture:
            return List::Textures;
        default:
            return List::Numbers;
    }
}

int Shader::CountOf(List list) const {
    const auto isIn = [&](const Property& property) { return ListOf(property.kind) == list; };
    return static_cast<int>(std::count_if(_properties.begin(), _properties.end(), isIn));
}

const Shader::Property* Shader::Declared(std::string_view property) const {
    for (const Property& known : _properties)
        if (known.name == property) return &known;
    return nullptr;
}

// Made at the first call and kept, which is why the member is mutable.
ShaderPrograms& Shader::Programs() const {
    if (!_programs) _programs = std::make_unique<ShaderPrograms>(*this);
    return *_programs;
}

// Takes the declarations out and puts included files in, each once.
void Shader::Read(std::string_view text, const std::string& file) {
    const int fileNumber = static_cast<int>(_files.size());
    // Entered before its lines are read, so that files which include each other come to an end:
    // the second include finds the name here.
    _files.push_back(file);
    int lineNumber = 0;
    const auto markLine = [&] { _source += Format("#line {0} {1}\n", lineNumber + 1, fileNumber); };
    markLine();
    for (const std::string& line : Split(text, "\n")) {
        ++lineNumber;
        // The line also stays in the source, where it is a mere comment, so the count of lines
        // holds.
        if (line.starts_with("//!")) Declare(std::string_view(line).substr(3));
        if (!line.starts_with("#include ")) {
            _source += line + "\n";
            continue;
        }
        // The ending is cut off for the search, but the name is compared and kept with it, as the
        // library does for its own files.
        const std::string included = Trim(Trim(line.substr(9)), '"');
        if (std::find(_files.begin(), _files.end(), included) == _files.end())
            Read(Files::ReadText(ShaderFile(included.substr(0, included.rfind('.')))), included);
        // Needed even if the file was left out as a repeat, for the include line itself is missing
        // from the source.
        markLine();
    }
}

// Takes what follows "//!". Words that it does not know have no effect. Declarations in included
// files count too, and for name, queue and stencil the last one holds.
void Shader::Declare(std::string_view declaration) {
    const std::string_view what = TakeWord(declaration);
    const auto is = [&](std::string_view word) { return what == word; };
    if (is("name")) _name = Trim(declaration);
    if (is("keyword")) _keywords.emplace_back(TakeWord(declaration));
    // What is no number leaves the queue as it was.
    if (is("queue")) _queue = ParseInt(TakeWord(declaration)).value_or(_queue);
    if (is("covered")) _drawsCovered = true;
    if (is("stencil")) {
        const std::string_view use = TakeWord(declaration);
        _stencil = use == "mark"       ? Stencil::Mark
                   : use == "unmarked" ? Stencil::Unmarked
                   : use == "first"    ? Stencil::First
                                       : Stencil::Once;
    }
    if (is("float")) Add(Kind::Float, declaration);
    if (is("global")) Add(Kind::Global, declaration);
    if (is("state")) Add(Kind::State, declaration);
    if (is("color")) Add(Kind::Color, declaration);
    if (is("data")) Add(Kind::Data, declaration);
    if (is("colors")) Add(Kind::Colors, declaration);
    if (is("texture")) Add(Kind::Texture, declaration);
}

// A later declaration of the same name changes the default of the earlier one.
void Shader::Add(Kind kind, std::string_view rest) {
    const std::string_view name = TakeWord(rest);
    Property* property = const_cast<Property*>(Declared(name));
    if (!property) {
        // Counted before the property is added, so slots start at 0 in each list: the third
        // texture gets 2, however many numbers stand between.
        const int slot = CountOf(ListOf(kind));
        // The pointer holds only until the next property is added, since the vector may move its
        // elements then.
        property = &_properties.emplace_back(Property{.name = std::string(name), .kind = kind, .slot = slot});
    }
    if (kind == Kind::Texture) {
        property->standardTexture = PlainTexture(TakeWord(rest));
        return;
    }
    // Stand in for numbers that are not given: "1 1" becomes 1 1 0 1, and a float of 0.5 becomes
    // 0.5 0 0 1, of which only the first counts.
    std::array<float, 4> numbers{0, 0, 0, 1};
    for (float& number : numbers) number = ParseFloat(TakeWord(rest)).value_or(number);
    // For a list the first number is its length, not a value.
    if (kind == Kind::Colors)
        property->count = static_cast<int>(numbers[0]);
    else
        property->standard = {numbers[0], numbers[1], numbers[2], numbers[3]};
}

// The order in the block is that in which materials pack their values: colours, lists, single numbers.
std::string Shader::DeclareUniforms() const {
    std::string block, textures;
    const auto declareAll = [&](auto isWanted, std::string_view type) {
        for (const Property& property : _properties) {
            if (!isWanted(property.kind)) continue;
            const std::string count = property.kind == Kind::Colors ? Format("[{0}]", property.count) : "";
            block += Format("    {0} {1}{2};\n", type, property.name, count);
        }
    };
    // In std140 a vec4 takes 16 bytes and a float 4, so with the floats last there are no gaps.
    // Two colours, a list of 3 and two floats lie at 0, 16, 32, 80 and 84.
    declareAll([](Kind kind) { return kind == Kind::Color || kind == Kind::Data; }, "vec4");
    declareAll([](Kind kind) { return kind == Kind::Colors; }, "vec4");
    // State values get no uniform, though they have slots among the numbers.
    declareAll([](Kind kind) { return kind == Kind::Float || kind == Kind::Global; }, "float");
    for (const Property& property : _properties)
        if (property.kind == Kind::Texture) textures += Format("uniform sampler2D {0};\n", property.name);
    // GLSL allows neither an empty block nor samplers inside one, so the block is left out when it
    // has no members and textures stand alone.
    return (block.empty() ? "" : "layout(std140) uniform MaterialValues {\n" + block + "};\n") + textures;
}

}  // namespace engine
