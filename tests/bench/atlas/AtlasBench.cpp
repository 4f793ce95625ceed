// The whole program with the sample atlas: from the start to a body that can be touched, and one frame.
#include <benchmark/benchmark.h>
#include <epoxy/gl.h>

#include "Started.h"
#include "annotation/labels/LabelManager.h"
#include "body/model/BodyModelManager.h"
#include "common/GlobalState.h"
#include "content/database/DataControl.h"
#include "content/registry/ContentWrapper.h"
#include "content/registry/HierarchyWrapper.h"
#include "engine/app/Application.h"
#include "engine/app/Clock.h"
#include "engine/render/Camera.h"
#include "engine/scene/Scene.h"
#include "engine/ui/CanvasRenderer.h"
#include "engine/ui/Graphic.h"
#include "interaction/selection/Selector.h"
#include "shell/Bindings.h"
#include "shell/Program.h"

using namespace atlas;

namespace {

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

// The drawing is that of this machine's graphics card, or of its processor without one; the time of all its threads is
// the CPU time. A body that rests is what the user sees most of the time.
void MeasureFrames(benchmark::State& state, bool withGraphics, const std::function<void(engine::Node& body)>& change) {
    const Started program(withGraphics);
    Program::Begin(false);
    while (!Program::HasArrived()) engine::Application::Step();
    engine::Node& body = *BodyModelManager::Instance().BodyModelNode();
    for (auto _ : state) {
        change(body);
        engine::Application::Step();
        if (withGraphics) glFinish();
    }
}

void Turn(engine::Node& body) { body.RotateAround({0, 90, 0}, engine::Up, 1); }

void BM_TurningNotDrawn(benchmark::State& state) { MeasureFrames(state, false, &Turn); }
// Against the one above it tells what the labels add: following their structures, and the shapes of their lines.
void BM_TurningWithTwentyLabelsNotDrawn(benchmark::State& state) {
    MeasureFrames(state, false, [](engine::Node& body) {
        LabelManager& labels = LabelManager::Instance();
        for (const char* id : {"femur", "tibia", "humerus", "sternum", "mandibula"})
            for (int i = 0; i < 4 && labels.LabelCount() < 20; ++i)
                labels.CreateWithModelObject(BodyModelManager::Instance().FindBy(id), {});
        Turn(body);
        benchmark::DoNotOptimize(engine::CanvasRenderer::Instance().Lists());
    });
}
void BM_Turning(benchmark::State& state) { MeasureFrames(state, true, &Turn); }
void BM_CameraMoving(benchmark::State& state) {
    MeasureFrames(state, true, [](engine::Node&) { engine::Camera::Main()->GetNode()->Translate({0, 0, 0.01f}); });
}
void BM_InterfaceMoving(benchmark::State& state) {
    MeasureFrames(state, true, [](engine::Node&) {
        static engine::Ref<engine::Graphic> graphic;
        if (!graphic) graphic = engine::FindFirst<engine::Graphic>();
        graphic->SetColor(graphic->GetColor().WithAlpha(1.5f - graphic->GetColor().a));
    });
}
void BM_Resting(benchmark::State& state) {
    MeasureFrames(state, true, [](engine::Node&) {});
}
BENCHMARK(BM_TurningNotDrawn)->Unit(benchmark::kMillisecond);
BENCHMARK(BM_TurningWithTwentyLabelsNotDrawn)->Unit(benchmark::kMillisecond);
BENCHMARK(BM_Turning)->Unit(benchmark::kMillisecond)->MeasureProcessCPUTime()->UseRealTime();
BENCHMARK(BM_CameraMoving)->Unit(benchmark::kMillisecond)->MeasureProcessCPUTime()->UseRealTime();
BENCHMARK(BM_InterfaceMoving)->Unit(benchmark::kMillisecond)->MeasureProcessCPUTime()->UseRealTime();
BENCHMARK(BM_Resting)->Unit(benchmark::kMillisecond)->MeasureProcessCPUTime()->UseRealTime();

// From the choice of a structure to the end of the frame that has its page, for each structure once, so that little
// has been measured before. The counters are milliseconds.
void BM_TapToBriefPage(benchmark::State& state) {
    const Started program(false);
    Program::Begin(false);
    while (!Program::HasArrived()) engine::Application::Step();
    BodyModelManager& body = BodyModelManager::Instance();
    std::vector<std::pair<double, std::string>> times;
    for (auto _ : state)
        for (const auto& [id, object] : body.GetBodyModel().ModelObjects) {
            if (!object->IsFinalBodyObject() || object->IsCloned() || !object->IsVisibleInSex()) continue;
            const std::clock_t begin = std::clock();
            body.GetSelector()->ClickedOn(object, {.forceToSelect = true});
            engine::Application::Step();
            times.emplace_back(1000.0 * static_cast<double>(std::clock() - begin) / CLOCKS_PER_SEC, id);
        }
    state.counters["first"] = times.front().first;
    times.erase(times.begin());
    std::sort(times.begin(), times.end());
    state.counters["median"] = times[times.size() / 2].first;
    state.counters["99%"] = times[times.size() * 99 / 100].first;
    state.counters["slowest"] = times.back().first;
    state.SetLabel(times.back().second);
}
BENCHMARK(BM_TapToBriefPage)->Unit(benchmark::kMillisecond)->Iterations(1);

}  // namespace
