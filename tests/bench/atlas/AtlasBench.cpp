// The whole program with the sample atlas: from the start to a body that can be touched, and one frame.
#include <benchmark/benchmark.h>

#include "body/model/BodyModelManager.h"
#include "common/GlobalState.h"
#include "content/database/DataControl.h"
#include "content/registry/ContentWrapper.h"
#include "content/registry/HierarchyWrapper.h"
#include "engine/app/Application.h"
#include "engine/app/Clock.h"
#include "engine/base/Log.h"
#include "engine/io/Resources.h"
#include "engine/scene/Scene.h"
#include "shell/Bindings.h"
#include "shell/Program.h"

using namespace atlas;

namespace {

class Started {
public:
    explicit Started(bool withGraphics) : _folder(std::filesystem::temp_directory_path() / "atlas-bench") {
        std::filesystem::remove_all(_folder);
        const engine::Path source = ATLAS_SOURCE_DIR;
        engine::Log::SetEnabled(false);
        engine::Resources::SetFolders({source / "build/sample", source / "assets"});
        engine::Application::Start({.hidden = true, .withGraphics = withGraphics, .dataFolder = _folder.string()});
    }
    ~Started() {
        engine::Application::Shutdown();
        std::filesystem::remove_all(_folder);
    }

private:
    engine::Path _folder;
};

void Measure(benchmark::State& state, const char* share, const std::function<void()>& work) {
    const double begin = engine::Clock::Stopwatch();
    work();
    state.counters[share] = benchmark::Counter((engine::Clock::Stopwatch() - begin) * 1000);
}

// Everything that has to be done, without the time that the loading picture takes for itself. Shares in milliseconds.
void BM_StartToUsableBody(benchmark::State& state) {
    for (auto _ : state) {
        const Started program(false);
        GlobalState::SetIsPhone(false);
        BindEverything();
        Measure(state, "database", [] { DataControl::Instance().InitDatabase(); });
        Measure(state, "hierarchies", [] { HierarchyWrapper::Init(); });
        Measure(state, "scene", [] { engine::SceneManager::Load("main_scene"); });
        Measure(state, "content", [] { ContentWrapper::Instance(); });
        Measure(state, "body", [] { BodyModelManager::Instance(); });
        Measure(state, "first frame", [] { engine::Application::Step(); });
    }
}
BENCHMARK(BM_StartToUsableBody)->Unit(benchmark::kMillisecond)->Iterations(3);

// While the body turns. The drawing is that of this machine's graphics card, or of its processor without one.
void BM_Frame(benchmark::State& state) {
    const Started program(state.range(0) != 0);
    Program::Begin(false);
    while (!Program::HasArrived()) engine::Application::Step();
    engine::Node* body = BodyModelManager::Instance().BodyModelNode();
    for (auto _ : state) {
        body->RotateAround({0, 90, 0}, engine::Up, 1);
        engine::Application::Step();
    }
}
BENCHMARK(BM_Frame)->ArgName("drawn")->Arg(0)->Arg(1)->Unit(benchmark::kMillisecond);

}  // namespace
