// From the start to the first picture that shows the body, as in a window, against reading the same files and drawing
// them once in a bare loop. Both by turns; counters in milliseconds, "cpu" of all cores together. It is the second
// start of a user: the first one also installs the database and makes the coarser meshes.
#include <benchmark/benchmark.h>
#include <epoxy/gl.h>
#include <tiny_gltf.h>

#include "BareLoop.h"
#include "Started.h"
#include "engine/app/Clock.h"
#include "engine/render/Camera.h"
#include "engine/render/Image.h"
#include "engine/render/gpu/GpuObject.h"
#include "engine/render/gpu/GpuState.h"
#include "engine/render/gpu/Motion.h"
#include "engine/scene/Scene.h"
#include "engine/ui/CanvasGroup.h"
#include "shell/Program.h"

using namespace atlas;
using engine::Clock;
using engine::Files;
using engine::Path;

namespace {

// Times two pieces of work in turn within one running program: Begin steps the program until the
// cover over the body starts to fade, and ReadAndDraw loads model and textures by hand and draws
// once. The benchmark starts a new program in every pass and carries the levels folder over from
// an earlier one, since each program begins with an empty data folder. The smallest value of each
// cost is reported.
bool IsBodySeen() {
    const engine::Node* cover = engine::FindNode("Cover");
    // A cover that is gone counts as seen through; one that is there must be at least slightly
    // transparent.
    return !cover || cover->Get<engine::CanvasGroup>()->Alpha() < 1;
}

void Begin() {
    engine::Motion::SetAllowsDrafts(true);
    Program::Begin(false);
    for (double last = Clock::Stopwatch(); !IsBodySeen();) {
        const double now = Clock::Stopwatch();
        // The exchange returns the earlier time while it stores the new one, so each step gets the
        // seconds that really passed.
        engine::Application::Step(static_cast<float>(now - std::exchange(last, now)));
    }
    // Waits for the GPU, so that the drawing itself falls within the measured time.
    glFinish();
}

void ReadAndDraw() {
    const Path sample = SampleAtlas();
    tinygltf::Model model;
    std::string error, warning;
    tinygltf::TinyGLTF parser;
    // Images inside the model are accepted without decoding; the textures come from the PNG files
    // below.
    parser.SetImageLoader([](auto...) { return true; }, nullptr);
    parser.LoadBinaryFromFile(&model, &error, &warning, sample / "Models/main_scene.glb");
    // Holds the textures until the drawing has finished.
    std::vector<engine::GpuObject> textures;
    for (const char* kind : {"albedo", "normals"})
        for (const Path& file : Files::List(sample / "skeleton" / kind)) {
            if (file.extension() != ".png") continue;
            const engine::Image picture = engine::Image::Load(file);
            glBindTexture(GL_TEXTURE_2D, textures.emplace_back(engine::GpuKind::Texture).Name());
            glTexImage2D(GL_TEXTURE_2D, 0, GL_RGBA8, picture.Width(), picture.Height(), 0, GL_RGBA, GL_UNSIGNED_BYTE,
                         picture.Pixels().data());
        }
    // The textures were bound by direct GL calls, past GpuState, so what it remembers may no
    // longer hold.
    engine::GpuState::Forget();
    const BareLoop bare(*engine::Camera::Main());
    bare.Draw(engine::Matrix4(1));
    glFinish();
}

void BM_StartAgainstBareReading(benchmark::State& state) {
    const Path kept = ScratchFolder() / "levels";
    std::map<std::string, std::vector<double>> costs;
    const auto take = [&](const std::string& name, const std::function<void()>& work) {
        const double begin = Clock::Stopwatch();
        const std::clock_t processor = std::clock();
        work();
        costs[name].push_back(1000 * (Clock::Stopwatch() - begin));
        costs[name + " cpu"].push_back(1000.0 * static_cast<double>(std::clock() - processor) / CLOCKS_PER_SEC);
    };
    for (auto _ : state) {
        std::optional<Started> program;
        take("window", [&] { program.emplace(true); });
        const Path levels = Files::DataFolder() / "levels";
        const bool isFirst = !Files::Exists(kept);
        // Has to come before Begin, so that this start finds the levels already made.
        if (!isFirst) std::filesystem::copy(kept, levels);
        take(isFirst ? "first start" : "start", &Begin);
        if (isFirst) std::filesystem::copy(levels, kept);
        // Runs while the program still lives, because it draws with that program's GL context and
        // main camera.
        take("bare", &ReadAndDraw);
    }
    for (auto& [name, values] : costs) state.counters[name] = std::ranges::min(values);
    // Needs a start with kept levels; at least four of the five passes have them.
    state.counters["ratio"] = state.counters["start"] / state.counters["bare"];
    state.counters["ratio cpu"] = state.counters["start cpu"] / state.counters["bare cpu"];
}
BENCHMARK(BM_StartAgainstBareReading)->Iterations(5)->Unit(benchmark::kMillisecond);

}  // namespace
