/*
 * Turns a material into what OpenGL needs to draw with it: a program, bound textures, a uniform
 * buffer and a render state. What is derived from a material is cached in the state that hangs on
 * it and is worked out again in Refresh when the material's version moves on. Use puts it all in
 * place, and Draw and DrawPicked then run the mesh once or several times with variations of that
 * state. Lights, shading and the stencil turn are shared by all materials in this file, so they
 * have to be set before the drawing that they concern.
 */
#include "engine/render/gpu/MaterialState.h"

#include <epoxy/gl.h>

#include "engine/render/Material.h"
#include "engine/render/PictureReading.h"
#include "engine/render/Screen.h"
#include "engine/render/Shader.h"
#include "engine/render/Texture.h"
#include "engine/render/gpu/GpuMesh.h"
#include "engine/render/gpu/ShaderPrograms.h"

namespace engine {

namespace {

std::uint64_t sceneKeywords = 0;  // what the lights ask of all shaders
Shading shading = Shading::Whole;

// Bit i stands for the i-th keyword that the shader declares, so reordering the declarations
// changes what the bits mean. Use joins the scene's own bits into the same word; the two must not
// overlap.
std::uint64_t KeywordBits(const Material& material) {
    std::uint64_t bits = 0;
    const auto& declared = material.GetShader()->Keywords();
    for (std::size_t i = 0; i < declared.size(); ++i)
        if (material.HasKeyword(declared[i])) bits |= std::uint64_t{1} << i;
    return bits;
}

// What the shader does not declare gets the standard value given here. The depth test and the
// culling are held within their ranges before the cast, so a stored test of 0 becomes 1 and a
// culling of 5 becomes 2.
DrawState DrawStateOf(const Material& material) {
    const Shader& shader = *material.GetShader();
    const auto value = [&](std::string_view name, int standard) {
        return shader.Declared(name) ? material.Int(name) : standard;
    };
    DrawState state;
    state.sourceBlend = static_cast<BlendFactor>(value("_SrcBlend", 1));
    state.targetBlend = static_cast<BlendFactor>(value("_DstBlend", 0));
    state.depthTest = static_cast<DepthTest>(std::clamp(value("_ZTest", 4), 1, 8));
    state.writesDepth = value("_ZWrite", 1) != 0;
    state.cull = static_cast<CullMode>(std::clamp(value("_Cull", 2), 0, 2));
    state.stencil = shader.StencilUse();
    state.writesColor = state.stencil != Shader::Stencil::Mark;
    return state;
}

int lastStencilTurn = 0;
bool isOneThing = false;

// Runs from 1 to 127 and starts over: 0 gives 1, 126 gives 127, 127 gives 1. It never yields 0,
// which StencilTurnFor returns for shaders that do not use the stencil this way.
int NextStencilTurn() { return lastStencilTurn = lastStencilTurn % 127 + 1; }

int StencilTurnFor(const Shader& shader) {
    if (shader.StencilUse() != Shader::Stencil::Once) return 0;
    // Within one thing all drawings share the turn that BeginOneThing took; otherwise each drawing
    // gets its own.
    return isOneThing ? lastStencilTurn : NextStencilTurn();
}

// What is see-through and yet has a depth shows its nearest surface alone, so its depth comes first. Without one, what
// is seen from both sides shows its far walls behind the near ones, in whatever order its triangles stand.
template <class Triangles>
void DrawInOrder(const DrawState& state, const GpuMesh& mesh, Triangles draw) {
    // Changes one member in a copy, so the next drawing starts from the material's own state
    // again.
    const auto drawAs = [&](auto member, auto value) {
        DrawState changed = state;
        changed.*member = value;
        GpuState::Set(changed);
        draw();
    };
    const bool isSeeThrough = state.targetBlend != BlendFactor::Zero && state.stencil == Shader::Stencil::None;
    // The first run fills in depths only. The normal run below then lets pass just the nearest
    // surface, whose depth is equal; this is why it needs a test that accepts equality.
    if (isSeeThrough && state.writesDepth && state.depthTest == DepthTest::LessOrEqual)
        drawAs(&DrawState::writesColor, false);
    if (isSeeThrough && !state.writesDepth && state.cull == CullMode::Off && mesh.HasSides()) {
        // Culling the front faces draws the far walls first, then the near ones go over them. The
        // return keeps the mesh from being drawn a third time.
        drawAs(&DrawState::cull, CullMode::Front);
        drawAs(&DrawState::cull, CullMode::Back);
        return;
    }
    GpuState::Set(state);
    draw();
}

// Copies the bytes as they lie in memory, so T must be trivially copyable and laid out as the
// shader expects it.
template <class T>
void Append(std::vector<std::uint8_t>& bytes, const T& value) {
    const auto* first = reinterpret_cast<const std::uint8_t*>(&value);
    bytes.insert(bytes.end(), first, first + sizeof(T));
}

}  // namespace

// These bits stay out of the cached keywords and are joined in Use, so a change of lights makes no
// material refresh.
void MaterialState::SetLights(int count, bool withShadows) {
    sceneKeywords =
        static_cast<std::uint64_t>(count) << ShaderPrograms::LightsShift | (withShadows ? ShaderPrograms::Shadows : 0);
}

void MaterialState::SetShading(Shading to) { shading = to; }

// Made on first use and kept by the material, even a const one. Since this refreshes, a mere
// question such as StateOf or CanBeCoarse can upload a buffer and needs the GL context.
MaterialState& MaterialState::Of(const Material& material) {
    if (!material._state) material._state = std::make_shared<MaterialState>();
    material._state->Refresh(material);
    return *material._state;
}

const DrawState& MaterialState::StateOf(const Material& material) { return Of(material)._drawState; }

bool MaterialState::CanBeCoarse(const Material& material) {
    return StateOf(material).cull == CullMode::Back && !material.HasKeyword("_ALPHATEST_ON");
}

std::int64_t MaterialState::LargestColors(const Material& material) {
    std::int64_t largest = 0;
    // Empty slots are passed over, and without any picture of colours the result is 0. The width
    // is widened before the multiplication, so large pictures do not overflow an int.
    for (const auto& texture : material._textures)
        if (texture && texture->Options().content == TextureContent::Color)
            largest = std::max(largest, std::int64_t{texture->Width()} * texture->Height());
    return largest;
}

std::uint64_t MaterialState::VersionOfPictures(const Material& material) {
    std::uint64_t version = 0;
    for (const auto& texture : material._textures)
        if (texture) version = std::max(version, texture->Version());
    return version;
}

bool MaterialState::ReadAhead(const Material& material) {
    bool isReading = false;
    // The |= evaluates its right side each time, so decoding begins for every picture; a
    // short-circuiting || would stop at the first.
    for (const auto& texture : material._textures) isReading |= texture && PictureReading::Begin(*texture);
    return isReading;
}

void MaterialState::AddLook(Recipe& recipe, const Material& material) {
    const MaterialState& state = Of(material);
    const DrawState& draw = state._drawState;
    recipe.AddValue(material._shader.get());
    // The hash stands for the values in place of the version, so a value that is changed and set
    // back gives the same recipe. The stencil turn is left out, because it moves on between
    // drawings and would keep equal looks apart.
    recipe.Add(state._keywords, state._valuesHash);
    recipe.Add(draw.sourceBlend, draw.targetBlend, draw.depthTest, draw.writesDepth, draw.cull);
    // An empty slot adds 0 rather than nothing, so the same picture in another slot makes another
    // recipe.
    for (const auto& texture : material._textures) recipe.Add(texture ? texture->Version() : 0);
}

void MaterialState::BeginOneThing() {
    // A fresh turn first, so that this thing is told apart from whatever was drawn before it.
    NextStencilTurn();
    isOneThing = true;
}

void MaterialState::EndOneThing() { isOneThing = false; }

unsigned MaterialState::Use(const Material& material, bool covered) {
    MaterialState& state = Of(material);
    const Shader& shader = *material.GetShader();
    BindTextures(material);  // first, because it may draw into a texture
    std::uint64_t keywords = state._keywords | sceneKeywords;
    if (covered) keywords |= ShaderPrograms::Covered;
    if (shading != Shading::Whole) keywords |= ShaderPrograms::Draft;
    // Coarse comes on top of Draft: a material that cannot be coarse is still drawn as a draft.
    if (shading == Shading::Coarse && CanBeCoarse(material)) keywords |= ShaderPrograms::Coarse;
    if (shading == Shading::Worn) keywords |= ShaderPrograms::Worn;
    const unsigned program = shader.Programs().Program(keywords);
    GpuState::UseProgram(program);
    // Without packed values no buffer was ever made, so there is nothing to bind.
    if (!state._values.empty())
        GpuState::BindUniforms(MaterialBlock, state._buffer.Name(), 0, static_cast<int>(state._values.size()));
    // Kept in the cached state, where DrawInOrder finds it through StateOf. The covered drawing
    // takes no new turn but reuses this one, so it has to follow the ordinary Use.
    if (!covered) state._drawState.stencilTurn = StencilTurnFor(shader);
    DrawState drawState = state._drawState;
    // Passes only where something nearer is already in the depth buffer. The change is made in a
    // copy, so the cached state keeps the material's own test.
    if (covered) drawState.depthTest = DepthTest::Greater;
    GpuState::Set(drawState);
    return program;
}

void MaterialState::Draw(const Material& material, const GpuMesh& mesh, int part, int level) {
    const auto draw = [&] {
        Graphics::Statistics().triangles += mesh.Draw(part, level);
        ++Graphics::Statistics().drawCalls;
    };
    Use(material);
    // Use has set the plain state already; DrawInOrder sets it again, once for each run that it
    // makes. Each run counts in the statistics.
    DrawInOrder(StateOf(material), mesh, draw);
    if (!material.GetShader()->DrawsCovered()) return;
    Use(material, true);
    draw();
}

// Like Draw, but for a picked range of triangles and without the covered drawing.
void MaterialState::DrawPicked(const Material& material, const GpuMesh& mesh, DraftTriangles::Range triangles) {
    Use(material);
    DrawInOrder(StateOf(material), mesh, [&] {
        Graphics::Statistics().triangles += mesh.DrawPicked(triangles);
        ++Graphics::Statistics().drawCalls;
    });
}

void MaterialState::BindTextures(const Material& material) {
    for (const Shader::Property& property : material.GetShader()->Properties()) {
        if (property.kind != Shader::Kind::Texture) continue;
        // The first picture of a start is a draft, and need not wait for what it does without.
        if (shading != Shading::Whole && property.name == "_BumpMap") continue;
        // The slot is both the index into the material's textures and the texture unit. An empty
        // slot falls back to the shader's standard texture, which must exist.
        const auto& own = material._textures[static_cast<std::size_t>(property.slot)];
        const auto& texture = own ? own : property.standardTexture;
        const unsigned name = texture->GpuName();
        GpuState::BindTexture(property.slot, GL_TEXTURE_2D, name);
    }
}

void MaterialState::Refresh(const Material& material) {
    // An unchanged version is not always enough to stop here: globals change without the material
    // noticing, and a buffer can have become invalid. In both cases only the values are packed
    // again, while keywords and draw state stay.
    if (_version != material.Version()) {
        _version = material.Version();
        _keywords = KeywordBits(material);
        _drawState = DrawStateOf(material);
        const auto& properties = material.GetShader()->Properties();
        _hasGlobals = std::any_of(properties.begin(), properties.end(),
                                  [](const auto& property) { return property.kind == Shader::Kind::Global; });
    } else if (!_hasGlobals && (_values.empty() || _buffer.IsValid())) {
        return;
    }
    Upload(Pack(material));
}

void MaterialState::Upload(const std::vector<std::uint8_t>& values) {
    // Equal bytes are not sent again, which keeps materials with globals cheap although they are
    // packed on every call.
    if (values.empty() || (values == _values && _buffer.IsValid())) return;
    const bool isNew = !_buffer.IsValid();
    if (isNew) _buffer = GpuObject(GpuKind::Buffer);
    // This touches the general binding point only; the indexed one that the shader reads is set by
    // BindUniforms in Use.
    glBindBuffer(GL_UNIFORM_BUFFER, _buffer.Name());
    glBufferData(GL_UNIFORM_BUFFER, static_cast<GLsizeiptr>(values.size()), values.data(), GL_DYNAMIC_DRAW);
    _values = values;
    _valuesHash = std::hash<std::string_view>()({reinterpret_cast<const char*>(values.data()), values.size()});
}

// In the order and with the gaps of the uniform block that the shader declares.
std::vector<std::uint8_t> MaterialState::Pack(const Material& material) {
    const auto& properties = material.GetShader()->Properties();
    std::vector<std::uint8_t> bytes;
    for (const Shader::Property& property : properties) {
        const auto slot = static_cast<std::size_t>(property.slot);
        // Colours are converted to linear light, while data goes in untouched.
        if (property.kind == Shader::Kind::Color) Append(bytes, material._colors[slot].ToLinear());
        if (property.kind == Shader::Kind::Data) Append(bytes, material._colors[slot]);
    }
    for (const Shader::Property& property : properties) {
        if (property.kind != Shader::Kind::Colors) continue;
        auto colors = material._colorLists[static_cast<std::size_t>(property.slot)];
        // The list is a copy, cut or filled up to the declared count, so whatever follows the
        // array stays at its offset even when the material has fewer entries.
        colors.resize(static_cast<std::size_t>(property.count));
        for (const Color& color : colors) Append(bytes, color);
    }
    // Single floats come last, where they lie close together without gaps between them and the
    // vectors.
    for (const Shader::Property& property : properties)
        if (property.kind == Shader::Kind::Float || property.kind == Shader::Kind::Global)
            Append(bytes, material.Float(property.name));
    // Rounds up to a multiple of 16: 44 bytes become 59 / 16 * 16 = 48, and 48 stay 48.
    bytes.resize((bytes.size() + 15) / 16 * 16);
    return bytes;
}

}  // namespace engine
