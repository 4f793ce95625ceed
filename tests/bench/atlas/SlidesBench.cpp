// A slide with many pointing labels comes into a window of another size.
#include <benchmark/benchmark.h>

#include "Started.h"
#include "annotation/Annotations.h"
#include "annotation/labels/LabelManager.h"
#include "annotation/labels/LabelView.h"
#include "body/model/BodyModelManager.h"
#include "common/GlobalState.h"
#include "engine/app/Application.h"
#include "engine/app/Device.h"
#include "interaction/ModelsVisibilityTracker.h"
#include "shell/Program.h"

using namespace atlas;

namespace {

// Measures how long a running program takes to follow a change of window size while many labels
// stand on the slide. MeasureNewWindow starts the program, fills up the labels to the benchmark's
// argument, spreads them over the window and then times Resize to the other size. Resize also
// brings the window back, outside the measured time.
void Resize(glm::ivec2 window) {
    engine::Device::SetResolution(window.x, window.y, false);
    for (int frame = 0; frame < 3; ++frame) engine::Application::Step();
}

void MeasureNewWindow(benchmark::State& state, bool isPhone, glm::ivec2 own, glm::ivec2 other) {
    const Started program(false);
    engine::Device::SetResolution(own.x, own.y, false);
    Program::Begin(isPhone);
    while (!Program::HasArrived()) engine::Application::Step();
    LabelManager& labels = LabelManager::Instance();
    const ModelObjectList shown = ModelsVisibilityTracker::Shown();
    // The loop ends on the label count, so labels already there count too. The remainder starts
    // the list again when it is shorter than the number wanted.
    for (std::size_t i = 0; labels.LabelCount() < state.range(); ++i)
        labels.CreateWithModelObject(shown[i * 37 % shown.size()], {});
    // Label 43 is odd and goes to the right: column 43 / 40 = 1 gives x = 0.77 of the width, row
    // 21 % 20 = 1 gives y = 0.865 of the height.
    for (int i = 0; LabelView * label : labels.GetAllLabels()) {  // in columns at both sides
        const float side = i % 2 ? 0.75f : 0.02f, column = float(i / 40) * 0.02f;
        label->SetPosition((side + column) * float(own.x), (0.9f - float(i / 2 % 20) * 0.035f) * float(own.y));
        ++i;
    }
    for (auto _ : state) {
        Resize(other);
        state.PauseTiming();
        // Untimed, so that a further pass would start from the same size.
        Resize(own);
        state.ResumeTiming();
    }
}

void BM_SlideInSmallerWindow(benchmark::State& state) { MeasureNewWindow(state, false, {1280, 800}, {1024, 768}); }
void BM_SlideInLowerWindow(benchmark::State& state) { MeasureNewWindow(state, false, {1280, 800}, {1100, 600}); }
void BM_SlideOnTallerPhone(benchmark::State& state) { MeasureNewWindow(state, true, {412, 915}, {360, 900}); }
BENCHMARK(BM_SlideInSmallerWindow)->Arg(20)->Arg(40)->Arg(100)->Arg(300)->Unit(benchmark::kMillisecond)->Iterations(1);
BENCHMARK(BM_SlideInLowerWindow)->Arg(20)->Arg(100)->Arg(300)->Unit(benchmark::kMillisecond)->Iterations(1);
BENCHMARK(BM_SlideOnTallerPhone)->Arg(20)->Arg(100)->Arg(300)->Unit(benchmark::kMillisecond)->Iterations(1);

}  // namespace
