/*
 * Keeps track of the current OpenGL context and ties the life of OpenGL names to it. `Open` gives
 * each context a new number, which objects made from then on carry. An object is deleted in OpenGL
 * only while its number is still the current one; otherwise its name has gone with the context.
 * Errors are fetched on request, with the driver's words added where the debug callback has caught
 * some.
 */
#include "engine/render/gpu/GpuObject.h"

#include <epoxy/gl.h>

#include "engine/base/Log.h"
#include "engine/base/Text.h"
#include "engine/render/gpu/GpuState.h"

namespace engine {

namespace {

int contextNumber = 0;
// Is not set back on closing, so a number doesn't come again and an old object can't pass for one
// of a later context.
int contextsOpened = 0;
bool isEmbedded = false;
bool isSoftware = false;
int errorCount = 0;
int objectCount = 0;
std::string lastMessage;  // OpenGL's own words for an error, where it has some

void APIENTRY KeepMessage(GLenum, GLenum type, GLuint, GLenum, GLsizei length, const GLchar* text, const void*) {
    if (type == GL_DEBUG_TYPE_ERROR) lastMessage.assign(text, static_cast<std::size_t>(length));
}

}  // namespace

void GpuContext::Open() {
    contextNumber = ++contextsOpened;
    isEmbedded = !epoxy_is_desktop_gl();
    const std::string device = ToLower(reinterpret_cast<const char*>(glGetString(GL_RENDERER)));
    isSoftware = false;
    for (const char* name : {"llvmpipe", "softpipe", "swiftshader", "software"})
        isSoftware |= device.find(name) != std::string::npos;
    // Objects of an earlier context no longer count, and their destructors return before they
    // would subtract themselves.
    objectCount = 0;
    // What was noted belongs to the earlier context and would hold back calls that the new one
    // needs.
    GpuState::Forget();
    GpuState::BindFrame({});
    // Without the callback errors are still counted, only their text stays empty.
    if (!epoxy_has_gl_extension("GL_KHR_debug") || isEmbedded) return;
    glEnable(GL_DEBUG_OUTPUT);
    glDebugMessageCallback(&KeepMessage, nullptr);
}

void GpuContext::Close() {
    // Has to come first, while there is still a context to ask.
    CollectErrors("while closing");
    contextNumber = 0;
    objectCount = 0;
}

int GpuContext::Number() { return contextNumber; }
bool GpuContext::IsEmbedded() { return isEmbedded; }
bool GpuContext::IsSoftware() { return isSoftware; }
void GpuContext::SetSoftware(bool software) { isSoftware = software; }
int GpuContext::ErrorCount() { return errorCount; }
int GpuContext::ObjectCount() { return objectCount; }

void GpuContext::CollectErrors(const char* where) {
    // OpenGL hands out one error per call, so this goes on until there is none. The message is
    // emptied with the first one, so it isn't repeated for the next.
    while (const GLenum error = glGetError()) {
        ++errorCount;
        LogError(Format("OpenGL error {0:X} {1}. {2}", error, where, std::exchange(lastMessage, "")));
    }
}

GpuObject::GpuObject(GpuKind kind) : _kind(kind), _context(contextNumber) {
    // Made without a context, it stays empty: name 0, not counted, not valid.
    if (!_context) return;
    ++objectCount;
    switch (kind) {
        case GpuKind::Texture:
            glGenTextures(1, &_name);
            break;
        case GpuKind::Buffer:
            glGenBuffers(1, &_name);
            break;
        case GpuKind::VertexArray:
            glGenVertexArrays(1, &_name);
            break;
        case GpuKind::Framebuffer:
            glGenFramebuffers(1, &_name);
            break;
        case GpuKind::Renderbuffer:
            glGenRenderbuffers(1, &_name);
            break;
        case GpuKind::Program:
            _name = glCreateProgram();
            break;
    }
}

GpuObject::~GpuObject() {
    // In a later context the same name may belong to something else, which must not be deleted.
    if (!IsValid()) return;
    --objectCount;
    GpuState::Forget();  // the name may be given to a new object
    switch (_kind) {
        case GpuKind::Texture:
            glDeleteTextures(1, &_name);
            break;
        case GpuKind::Buffer:
            glDeleteBuffers(1, &_name);
            break;
        case GpuKind::VertexArray:
            glDeleteVertexArrays(1, &_name);
            break;
        case GpuKind::Framebuffer:
            // OpenGL itself falls back to frame 0 when the bound one is deleted. `Forget` leaves
            // the noted frame alone, so it is put right here.
            if (GpuState::BoundFrame().frame == _name) GpuState::BindFrame({});
            glDeleteFramebuffers(1, &_name);
            break;
        case GpuKind::Renderbuffer:
            glDeleteRenderbuffers(1, &_name);
            break;
        case GpuKind::Program:
            glDeleteProgram(_name);
            break;
    }
}

}  // namespace engine
