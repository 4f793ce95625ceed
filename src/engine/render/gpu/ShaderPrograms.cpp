/*
 * Builds OpenGL programs from a shader's one source text: a preamble of definitions, chosen by the
 * bits of the keywords, stands before it for each stage. `Program` looks the keywords up, compiles
 * on first need and keeps the result. A failure goes up as an exception with the shader's own file
 * names and is logged once for each context, and the magenta shader stands in.
 */
#include "engine/render/gpu/ShaderPrograms.h"

#include <regex>

#include <epoxy/gl.h>

#include "engine/base/Log.h"
#include "engine/base/Text.h"
#include "engine/render/Shader.h"
#include "engine/render/gpu/GpuState.h"

namespace engine {

namespace {

std::string Preamble(const Shader& shader, std::uint64_t keywords, bool embedded, GLenum stage) {
    // The version has to be the first line of the whole text. OpenGL ES gives fragment shaders no
    // default precision for floats or shadow samplers, so it is stated here.
    std::string text = embedded ? "#version 300 es\nprecision highp float;\nprecision highp int;\n"
                                  "precision highp sampler2DShadow;\n"
                                : "#version 330 core\n";
    text += stage == GL_VERTEX_SHADER ? "#define VERTEX 1\n" : "#define FRAGMENT 1\n";
    if (keywords & ShaderPrograms::Covered) text += "#define COVERED 1\n";
    if (keywords & ShaderPrograms::Shadows) text += "#define SHADOWS 1\n";
    if (keywords & ShaderPrograms::Draft) text += "#define DRAFT 1\n";
    if (keywords & ShaderPrograms::Coarse) text += "#define COARSE 1\n";
    if (keywords & ShaderPrograms::Worn) text += "#define WORN 1\n";
    // The number of lights fills bits 58 to 61, so 15 is the most: 3 lights arrive as 3 << 58 and
    // give LIGHTS 3.
    text += Format("#define LIGHTS {0}\n", static_cast<int>(keywords >> ShaderPrograms::LightsShift & 15));
    // Bit i is the shader's keyword i, so these must end below bit 55, where the engine's own
    // begin.
    for (std::size_t i = 0; i < shader.Keywords().size(); ++i)
        if (keywords >> i & 1) text += "#define " + shader.Keywords()[i] + " 1\n";
    return text;
}

// "0:31(5): error: ..." and "0(31) : error ..." become "surface.glsl:31: ...".
std::string WithFileNames(const std::string& log, const Shader& shader) {
    static const std::regex place(R"((\d+)[:(](\d+)[^:]*:\s*(.*))");
    std::string text;
    for (const std::string& line : Split(log, "\n")) {
        std::smatch match;
        if (line.empty()) continue;
        if (!text.empty()) text += '\n';
        const bool isPlaced = std::regex_search(line, match, place);
        // The first number is taken as the index of the file. A line without a place gets an index
        // past the end and is kept as it stands.
        const auto file =
            isPlaced ? static_cast<std::size_t>(ParseInt(match.str(1)).value_or(0)) : shader.Files().size();
        text += file < shader.Files().size() ? shader.Files()[file] + ":" + match.str(2) + ": " + match.str(3) : line;
    }
    return text;
}

template <class GetLength, class GetText>
std::string ReadLog(unsigned object, GetLength getLength, GetText getText) {
    GLint length = 0;
    getLength(object, GL_INFO_LOG_LENGTH, &length);
    std::string log(static_cast<std::size_t>(std::max(length, 1)), '\0');
    getText(object, length, nullptr, log.data());
    // Ends at the first zero, which leaves the terminator out of the message.
    return log.c_str();
}

class Stage {
public:
    Stage(const Shader& shader, std::uint64_t keywords, bool embedded, GLenum stage) : _name(glCreateShader(stage)) {
        const std::string preamble = Preamble(shader, keywords, embedded, stage);
        const char* const texts[] = {preamble.c_str(), shader.Source().c_str()};
        glShaderSource(_name, 2, texts, nullptr);
        glCompileShader(_name);
        GLint compiled = 0;
        glGetShaderiv(_name, GL_COMPILE_STATUS, &compiled);
        if (compiled) return;
        const std::string log = ReadLog(_name, glGetShaderiv, glGetShaderInfoLog);
        // No destructor runs for an object whose constructor throws, so the name is given back
        // here.
        glDeleteShader(_name);
        throw std::runtime_error(WithFileNames(log, shader));
    }
    // A shader that is still attached to a program is only marked, and goes when the program lets
    // go of it.
    ~Stage() { glDeleteShader(_name); }
    Stage(const Stage&) = delete;
    unsigned Name() const { return _name; }

private:
    unsigned _name;
};

void ConnectUniforms(unsigned program, const Shader& shader) {
    constexpr std::pair<const char*, int> blocks[] = {
        {"CameraValues", CameraBlock}, {"ObjectValues", ObjectBlock}, {"MaterialValues", MaterialBlock}};
    for (const auto& [name, block] : blocks) {
        const GLuint index = glGetUniformBlockIndex(program, name);
        if (index != GL_INVALID_INDEX) glUniformBlockBinding(program, index, static_cast<GLuint>(block));
    }
    // `glUniform1i` acts on the program in use. Names that the program lacks give location -1,
    // which OpenGL ignores.
    GpuState::UseProgram(program);
    glUniform1i(glGetUniformLocation(program, "_ShadowMap"), ShadowUnit);
    glUniform1i(glGetUniformLocation(program, "_Reflections"), ReflectionUnit);
    for (const Shader::Property& property : shader.Properties())
        if (property.kind == Shader::Kind::Texture)
            glUniform1i(glGetUniformLocation(program, property.name.c_str()), property.slot);
}

}  // namespace

GpuObject ShaderPrograms::Compile(const Shader& shader, std::uint64_t keywords, bool embedded) {
    const Stage vertex(shader, keywords, embedded, GL_VERTEX_SHADER);
    const Stage fragment(shader, keywords, embedded, GL_FRAGMENT_SHADER);
    GpuObject program(GpuKind::Program);
    for (const unsigned stage : {vertex.Name(), fragment.Name()}) glAttachShader(program.Name(), stage);
    const char* const worn = "vWorn";
    // The outputs to record take effect at linking, so they are named before it.
    if (keywords & Worn) glTransformFeedbackVaryings(program.Name(), 1, &worn, GL_INTERLEAVED_ATTRIBS);
    glLinkProgram(program.Name());
    GLint linked = 0;
    glGetProgramiv(program.Name(), GL_LINK_STATUS, &linked);
    if (!linked)
        throw std::runtime_error(shader.Files()[0] + ": " +
                                 ReadLog(program.Name(), glGetProgramiv, glGetProgramInfoLog));
    ConnectUniforms(program.Name(), shader);
    return program;
}

ShaderPrograms::ShaderPrograms(const Shader& shader)
    : _shader(shader),
      _isLit(shader.Source().find("LIGHTS") != std::string::npos),
      _hasWorn(shader.Source().find("defined(WORN)") != std::string::npos) {}

unsigned ShaderPrograms::Program(std::uint64_t keywords) {
    // Unlit shaders share one program for all numbers of lights, instead of compiling the same
    // text again.
    if (!_isLit) keywords &= ~(Shadows | Draft | Coarse | std::uint64_t{15} << LightsShift);
    GpuObject& program = _programs[keywords];
    if (program.IsValid()) return program.Name();
    int& brokenIn = _brokenIn[keywords];
    // A new entry holds 0. After a failure it holds this context's number, so there is no further
    // attempt until the context changes.
    if (brokenIn != GpuContext::Number()) {
        try {
            program = Compile(_shader, keywords, GpuContext::IsEmbedded());
            return program.Name();
        } catch (const std::runtime_error& error) {
            LogError(Format("The shader \"{0}\" does not compile:\n{1}", _shader.Name(), error.what()));
            brokenIn = GpuContext::Number();
        }
    }
    return Shader::Magenta()->Programs().Program(0);
}

}  // namespace engine
