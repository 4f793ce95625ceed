// Draws at once, over what a camera has just drawn. Only inside the callback after a camera; what is drawn lands in
// this camera's target, in the order of the calls. The same overlays over the same picture are left standing; to find
// that out, the callback may run twice in a frame. Nothing may reach further out of its mesh's bounds than a
// two-hundredth of the picture's height.
#pragma once

#include <memory>
#include <vector>

#include "engine/base/Color.h"
#include "engine/base/Maths.h"

namespace engine {

class Material;
class Mesh;

struct LinePoint {
    Vector3 position;
    Color color;
};

class Overlay {
public:
    // All sub-meshes in one material. A camera whose mask lacks the layer skips it.
    static void DrawMesh(const Mesh& mesh, const Matrix4& localToWorld, const Material& material, int layer = 0);

    // What is drawn as long as this is there is one thing: a material that tints each pixel once does so for all of it.
    class Together {
    public:
        Together();
        ~Together();
        Together(const Together&) = delete;
        Together& operator=(const Together&) = delete;
    };

    // Lines from each even point to the next: blended, hidden behind what is nearer, without hiding anything
    // themselves.
    static void DrawLines(const std::vector<LinePoint>& pairs);
    // Places the lines; a pushed matrix is multiplied onto the one before.
    static void PushMatrix(const Matrix4& localToWorld);
    static void PopMatrix();
};

// Lines for developers, in the world. Nothing shows unless switched on.
class DebugLines {
public:
    static void Add(Vector3 from, Vector3 to, Color color = White, float seconds = 0);  // 0: one frame
    static bool Shown();
    static void SetShown(bool shown);
    static int Count();  // those still alive
    static void Draw();  // for cameras
};

}  // namespace engine
