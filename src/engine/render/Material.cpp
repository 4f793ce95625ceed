/*
 * Holds a surface's values in one list per sort of value, at the slots that the shader gives its
 * properties. Names are looked up in the shader at each access; one that is undeclared or of
 * another sort reads as an empty value and is ignored when written. A real change of a value or
 * keyword takes a fresh number, so that users can compare numbers instead of contents. Global
 * floats live outside the materials, and the drawing order has a counter of its own that all
 * materials share.
 */
#include "engine/render/Material.h"

#include "engine/base/Single.h"
#include "engine/render/Shader.h"
#include "engine/render/Texture.h"

namespace engine {

namespace {

int liveCount = 0;
unsigned orderVersion = 1;
std::uint64_t globalVersion = 1;

struct Globals {
    // The transparent comparison lets a string_view be looked up without building a string first.
    std::map<std::string, float, std::less<>> floats;
};

using List = Shader::List;

// The place of a value in one of the material's lists; -1 when the shader declares no such value.
int SlotOf(const Shader& shader, std::string_view name, List list) {
    const Shader::Property* property = shader.Declared(name);
    return property && Shader::ListOf(property->kind) == list ? property->slot : -1;
}

// Null for slot -1, which is how the setters recognise a name to ignore. The pointer leads into
// the list itself, so that Change can write through it.
template <class T>
T* At(std::vector<T>& values, int slot) {
    return slot < 0 ? nullptr : &values[static_cast<std::size_t>(slot)];
}
template <class T>
T ValueAt(const std::vector<T>& values, int slot) {
    return slot < 0 ? T{} : values[static_cast<std::size_t>(slot)];
}

}  // namespace

Material::Material(std::string_view shader, std::string name) : Material(Shader::Find(shader), std::move(name)) {}

// The name is read from the shader before the shader is moved away; this rests on _name being
// declared ahead of _shader in the class.
Material::Material(std::shared_ptr<Shader> shader, std::string name)
    : _name(name.empty() ? shader->Name() : std::move(name)), _shader(std::move(shader)) {
    const auto sizeOf = [&](List list) { return static_cast<std::size_t>(_shader->CountOf(list)); };
    _numbers.resize(sizeOf(List::Numbers));
    _colors.resize(sizeOf(List::Colors));
    _colorLists.resize(sizeOf(List::ColorLists));
    _textures.resize(sizeOf(List::Textures));
    // Numbers and colours start at the shader's defaults; textures start as null and colour lists
    // as empty. A number's default sits in the red channel.
    for (const Shader::Property& property : _shader->Properties()) {
        const auto slot = static_cast<std::size_t>(property.slot);
        if (Shader::ListOf(property.kind) == List::Numbers) _numbers[slot] = property.standard.r;
        if (Shader::ListOf(property.kind) == List::Colors) _colors[slot] = property.standard;
    }
    ++liveCount;
}

// _version and _state are not in this list, so their initialisers run: the copy gets a number of
// its own and no share in the original's state. Shader and textures are shared, not duplicated.
Material::Material(const Material& other)
    : _name(other._name + " (Instance)"),
      _shader(other._shader),
      _numbers(other._numbers),
      _colors(other._colors),
      _colorLists(other._colorLists),
      _textures(other._textures),
      _keywords(other._keywords),
      _queue(other._queue) {
    ++liveCount;
}

Material::~Material() { --liveCount; }

// The copy constructor is private, so make_shared could not reach it.
std::shared_ptr<Material> Material::Copy() const { return std::shared_ptr<Material>(new Material(*this)); }

bool Material::Has(std::string_view property) const { return _shader->Declared(property) != nullptr; }

float Material::Float(std::string_view property) const {
    const Shader::Property* declared = _shader->Declared(property);
    if (!declared || Shader::ListOf(declared->kind) != List::Numbers) return 0;
    const auto& globals = Single<Globals>::Instance().floats;
    const auto global = globals.find(property);
    // A global that has been set wins over the material's own number, but only for properties
    // declared as global.
    if (declared->kind == Shader::Kind::Global && global != globals.end()) return global->second;
    return _numbers[static_cast<std::size_t>(declared->slot)];
}

// Rounds instead of cutting off, so 2.9999 reads as 3.
int Material::Int(std::string_view property) const { return static_cast<int>(std::lround(Float(property))); }

Color Material::GetColor(std::string_view property) const {
    return ValueAt(_colors, SlotOf(*_shader, property, List::Colors));
}

std::shared_ptr<Texture> Material::GetTexture(std::string_view property) const {
    return ValueAt(_textures, SlotOf(*_shader, property, List::Textures));
}

std::vector<Color> Material::Colors(std::string_view property) const {
    return ValueAt(_colorLists, SlotOf(*_shader, property, List::ColorLists));
}

template <class T>
void Material::Change(T& value, T to) {
    // Setting the same value again keeps the version, so nothing that depends on it looks changed.
    if (value == to) return;
    value = std::move(to);
    _version = NextVersion();
}

void Material::SetFloat(std::string_view property, float value) {
    if (float* known = At(_numbers, SlotOf(*_shader, property, List::Numbers))) Change(*known, value);
}

void Material::SetColor(std::string_view property, Color color) {
    if (Color* known = At(_colors, SlotOf(*_shader, property, List::Colors))) Change(*known, color);
}

void Material::SetTexture(std::string_view property, std::shared_ptr<Texture> texture) {
    if (auto* known = At(_textures, SlotOf(*_shader, property, List::Textures))) Change(*known, std::move(texture));
}

void Material::SetTexture(std::shared_ptr<Texture> texture) { SetTexture("_MainTex", std::move(texture)); }

void Material::SetColors(std::string_view property, const std::vector<Color>& colors) {
    auto* known = At(_colorLists, SlotOf(*_shader, property, List::ColorLists));
    if (!known) return;
    // Declared cannot be null here, because a slot was found for the name just above.
    const auto most = static_cast<std::size_t>(_shader->Declared(property)->count);
    // Surplus colours are dropped: with a declared count of 4, a list of six keeps its first four.
    Change(*known, {colors.begin(), colors.begin() + static_cast<std::ptrdiff_t>(std::min(colors.size(), most))});
}

bool Material::HasKeyword(std::string_view keyword) const {
    return std::find(_keywords.begin(), _keywords.end(), keyword) != _keywords.end();
}

void Material::SetKeyword(std::string_view keyword, bool on) {
    // Also keeps a keyword from entering the list twice.
    if (HasKeyword(keyword) == on) return;
    if (on)
        _keywords.emplace_back(keyword);
    else
        std::erase(_keywords, keyword);
    _version = NextVersion();
}

void Material::SetQueue(int queue) {
    if (_queue == queue) return;
    _queue = queue;
    // Marks the order as changed for all materials and leaves this one's version alone, since its
    // values are the same.
    ++orderVersion;
}

int Material::EffectiveQueue() const { return _queue < 0 ? _shader->Queue() : _queue; }

void Material::SetGlobalFloat(std::string_view property, float value) {
    if (GlobalFloat(property) == value) return;
    Single<Globals>::Instance().floats.insert_or_assign(std::string(property), value);
    globalVersion = NextVersion();
}

float Material::GlobalFloat(std::string_view property) {
    const auto& globals = Single<Globals>::Instance().floats;
    const auto found = globals.find(property);
    return found == globals.end() ? 0 : found->second;
}

int Material::LiveCount() { return liveCount; }
unsigned Material::OrderVersion() { return orderVersion; }
std::uint64_t Material::GlobalVersion() { return globalVersion; }

}  // namespace engine
