// Owns one OpenGL object: makes it, counts it, frees it. An object that outlives its context is forgotten with it.
#pragma once

#include <utility>

namespace engine {

// The window opens and closes the context; its number tells objects of an earlier one apart.
class GpuContext {
public:
    static void Open();                      // the context is current
    static void Close();                     // it is about to go
    static int Number();                     // 0: there is none
    static bool IsEmbedded();                // OpenGL ES
    static bool IsSoftware();                // drawn by the processor, without a graphics card
    static void SetSoftware(bool software);  // for tests of what a card would do

    // Logs and counts what OpenGL complained about since the last call.
    static void CollectErrors(const char* where);
    static int ErrorCount();
    static int ObjectCount();
};

enum class GpuKind { Texture, Buffer, VertexArray, Framebuffer, Renderbuffer, Program };

class GpuObject {
public:
    GpuObject() = default;
    explicit GpuObject(GpuKind kind);
    GpuObject(GpuObject&& other) noexcept
        : _kind(other._kind), _name(std::exchange(other._name, 0)), _context(std::exchange(other._context, 0)) {}
    GpuObject& operator=(GpuObject&& other) noexcept {
        std::swap(_kind, other._kind);
        std::swap(_name, other._name);
        std::swap(_context, other._context);
        return *this;
    }
    ~GpuObject();

    // False for an empty one and for one of a context that is gone: make it anew.
    bool IsValid() const { return _name != 0 && _context == GpuContext::Number(); }
    unsigned Name() const { return _name; }

private:
    GpuKind _kind = GpuKind::Buffer;
    unsigned _name = 0;
    int _context = 0;
};

}  // namespace engine
