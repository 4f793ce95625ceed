// A frame with 3,000 visible meshes in 60 materials, all of them turning: as a whole, and without what the driver does
// to draw triangles. The second is the program's own share and stays below 3 ms.
#include <benchmark/benchmark.h>
#include <epoxy/gl.h>

#include "engine/app/Application.h"
#include "engine/render/Camera.h"
#include "engine/render/Light.h"
#include "engine/render/MeshRenderer.h"
#include "engine/render/QualitySettings.h"
#include "engine/render/Screen.h"

using namespace engine;

namespace {

constexpr int Count = 3000;

class Frames {
public:
    Frames() {
        Application::Start({.width = 1280, .height = 800, .hidden = true});
        QualitySettings::Values().antiAliasing = 0;
        Node* camera = Node::Create("Camera");
        camera->SetPosition({0, 0, -60});
        camera->Add<Camera>();
        Node::Create("Light", camera)->Add<Light>();
        std::vector<std::shared_ptr<Material>> materials;
        for (int i = 0; i < 60; ++i) materials.push_back(std::make_shared<Material>("Surface"));
        for (int i = 0; i < Count; ++i) {
            Node* node = Node::Create("Mesh", _root);
            node->SetPosition({i % 60 - 30, i / 60 - 25, 0});
            auto* renderer = node->Add<MeshRenderer>();
            renderer->SetMesh(Mesh::Sphere());
            renderer->SetMaterials({materials[static_cast<std::size_t>(i % 60)]});
        }
        Application::Step();
    }
    ~Frames() { Application::Shutdown(); }

    void Draw() const {
        _root->Rotate({0, 0, 0.1f});
        Camera::DrawAll();
        glFinish();
    }

private:
    Node* _root = Node::Create("Root");
};

void WholeFrame(benchmark::State& state) {
    const Frames frames;
    for (auto _ : state) frames.Draw();
    state.counters["meshes"] = Graphics::Statistics().renderers;
}

void OwnShareOfAFrame(benchmark::State& state) {
    const Frames frames;
    const auto draw = std::exchange(epoxy_glDrawElements, [](GLenum, GLsizei, GLenum, const void*) {});
    for (auto _ : state) frames.Draw();
    epoxy_glDrawElements = draw;
}

// Panels come and go all the time, and each change may have moved a mesh in the scene's order.
void OwnShareWhileNodesChange(benchmark::State& state) {
    const Frames frames;
    Node* panel = Node::Create("Panel");
    const auto draw = std::exchange(epoxy_glDrawElements, [](GLenum, GLsizei, GLenum, const void*) {});
    for (auto _ : state) {
        panel->SetActive(!panel->ActiveSelf());
        frames.Draw();
    }
    epoxy_glDrawElements = draw;
}

BENCHMARK(WholeFrame)->Unit(benchmark::kMillisecond);
BENCHMARK(OwnShareOfAFrame)->Unit(benchmark::kMillisecond);
BENCHMARK(OwnShareWhileNodesChange)->Unit(benchmark::kMillisecond);

}  // namespace
