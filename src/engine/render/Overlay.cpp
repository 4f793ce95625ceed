/*
 * Draws meshes and lines on top of what the current camera paints, and keeps timed debug lines.
 * Lines are turned into a temporary mesh, so both kinds end in the same Draw, which does nothing
 * unless a camera is painting. Each drawing carries a recipe of its shape, look and placement,
 * handed to the painter before anything is drawn. The matrix stack applies to lines only; meshes
 * bring their own matrix.
 */
#include "engine/render/Overlay.h"

#include "engine/app/Clock.h"
#include "engine/render/Camera.h"
#include "engine/render/Material.h"
#include "engine/render/Mesh.h"
#include "engine/render/gpu/CameraPainter.h"
#include "engine/render/gpu/GpuMesh.h"
#include "engine/render/gpu/MaterialState.h"
#include "engine/render/gpu/Uniforms.h"

namespace engine {

namespace {

// Each entry is already the product of all those below it, so the last one alone places the lines.
std::vector<Matrix4> placements;

struct DebugLine {
    LinePoint from;
    LinePoint to;
    float end;  // the time after which it is gone
};
std::vector<DebugLine> debugLines;
// Lines are collected while this is false too; those whose time is not over appear once it is set.
bool debugLinesShown = false;

// The recipe comes with what tells this mesh from others.
void Draw(const Mesh& mesh, Recipe recipe, const Matrix4& localToWorld, const Material& material, int layer) {
    CameraPainter* painter = CameraPainter::Current();
    if (!painter || !(painter->GetCamera().LayerMask() & LayerBit(layer))) return;
    // The caller's recipe tells only the shape. Look and matrix are added here, so a change in
    // either gives a different recipe.
    MaterialState::AddLook(recipe, material);
    recipe.AddValue(localToWorld);
    if (!painter->BeginOverlay({std::move(recipe), {}}, mesh.LocalBounds(), localToWorld)) return;
    const auto [drawn, level] = painter->AsShown(mesh, localToWorld);
    Uniforms::SetObject(localToWorld);
    MaterialState::Draw(material, *drawn, GpuMesh::AllParts, level);
}

}  // namespace

void Overlay::DrawMesh(const Mesh& mesh, const Matrix4& localToWorld, const Material& material, int layer) {
    Recipe recipe;
    // The version stands for the mesh's content, which spares going through its points.
    recipe.Add(mesh.Version());
    Draw(mesh, std::move(recipe), localToWorld, material, layer);
}

// The pair is tied to the object's lifetime, so the end is reached also when an exception leaves
// the scope.
Overlay::Together::Together() { MaterialState::BeginOneThing(); }
Overlay::Together::~Together() { MaterialState::EndOneThing(); }

void Overlay::DrawLines(const std::vector<LinePoint>& pairs) {
    if (!CameraPainter::Current() || pairs.size() < 2) return;
    static const Material material("Lines");
    std::vector<Vector3> positions;
    std::vector<Color> colors;
    SubMesh lines{{}, Topology::Lines};
    // An odd point at the end has no partner and is left out: 5 / 2 * 2 = 4.
    for (std::size_t i = 0; i < pairs.size() / 2 * 2; ++i) {
        positions.push_back(pairs[i].position);
        colors.push_back(pairs[i].color);
        lines.indices.push_back(static_cast<unsigned>(i));
    }
    Mesh mesh("Lines");
    mesh.SetPositions(std::move(positions));
    mesh.SetColors(std::move(colors));
    mesh.SetSubMeshes({std::move(lines)});
    Recipe recipe;
    // The mesh is new at each call, so the points and colours themselves identify it.
    recipe.AddValues(pairs);
    Draw(mesh, std::move(recipe), placements.empty() ? Matrix4(1) : placements.back(), material, 0);
}

void Overlay::PushMatrix(const Matrix4& localToWorld) {
    // The newest matrix acts first: after pushing A and then B, a point p lands at A * B * p.
    placements.push_back(placements.empty() ? localToWorld : placements.back() * localToWorld);
}

void Overlay::PopMatrix() {
    if (!placements.empty()) placements.pop_back();
}

void DebugLines::Add(Vector3 from, Vector3 to, Color color, float seconds) {
    // Lines that have run out are removed here and nowhere else, so the list stays bounded by what
    // is still alive even if nothing is drawn.
    std::erase_if(debugLines, [](const DebugLine& line) { return line.end < Clock::Time(); });
    // A line added at time 10 for 2 seconds is shown up to and including 12. With 0 seconds it
    // lasts as long as the clock shows the same time.
    debugLines.push_back({{from, color}, {to, color}, Clock::Time() + seconds});
}

bool DebugLines::Shown() { return debugLinesShown; }
void DebugLines::SetShown(bool shown) { debugLinesShown = shown; }

int DebugLines::Count() {
    // Lines past their end may still be in the list until the next Add, so its size would count
    // too many.
    return static_cast<int>(std::count_if(debugLines.begin(), debugLines.end(),
                                          [](const DebugLine& line) { return line.end >= Clock::Time(); }));
}

void DebugLines::Draw() {
    if (!debugLinesShown) return;
    std::vector<LinePoint> pairs;
    for (const DebugLine& line : debugLines)
        if (line.end >= Clock::Time()) pairs.insert(pairs.end(), {line.from, line.to});
    // Going through DrawLines means that a matrix still pushed at this point moves the debug lines
    // as well.
    Overlay::DrawLines(pairs);
}

}  // namespace engine
