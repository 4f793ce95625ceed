// From a tap to the finished page, drawing aside, for the structure with the longest brief page. The goal is 8 ms.
#include <benchmark/benchmark.h>

#include "body/model/BodyModelManager.h"
#include "engine/app/Application.h"
#include "engine/base/Log.h"
#include "engine/io/Resources.h"
#include "engine/ui/RectTransform.h"
#include "engine/ui/ScrollView.h"
#include "info/InfoPanelContentController.h"
#include "interaction/selection/Selector.h"
#include "shell/Program.h"
#include "support/Folders.h"

using namespace atlas;
using engine::Application;

namespace {

// The selection is followed by one step of the application, and callers rely on the page being
// laid out when this returns: WithLongestPage reads its height at once.
void Tap(const ModelObjectPtr& structure) {
    BodyModelManager::Instance().GetSelector()->ClickedOn(structure);
    Application::Step(1);
}

// Finds the structure by trying: each candidate is tapped and the height of its brief page
// measured. The result is empty if no page has a list higher than 0, so the body needs at least
// one.
ModelObjectPtr WithLongestPage() {
    std::pair<float, ModelObjectPtr> longest;
    for (const auto& [id, object] : BodyModelManager::Instance().GetBodyModel().ModelObjects) {
        // Groups, mirrored copies and structures that the current sex does not show are left out.
        if (!object->IsFinalBodyObject() || object->IsCloned() || !object->IsVisibleInSex()) continue;
        Tap(object);
        const auto* list = InfoPanelContentController::Instance()
                               ->NodeOfPage(InfoPanelContentType::Brief)
                               ->GetBelow<engine::ScrollView>();
        // A page without a scroll view is passed over, and of equal heights the first one met
        // stays.
        if (list && list->Content()->Height() > longest.first) longest = {list->Content()->Height(), object};
    }
    return longest.second;
}

void BM_TapToLongestPage(benchmark::State& state) {
    const engine::Path source = SourceFolder(), data = ScratchFolder() / "info-bench";
    engine::Log::SetEnabled(false);
    engine::Resources::SetFolders({source / "build/sample", source / "assets"});
    Application::Start({.hidden = true, .withGraphics = false, .dataFolder = data.string()});
    // The program arrives over several frames, so the loop below steps until then; the body and
    // the pages are used after it.
    Program::Begin(false);
    while (!Program::HasArrived()) Application::Step();
    {
        // The pointer lives in a block of its own, so that it is gone before the application shuts
        // down.
        const ModelObjectPtr longest = WithLongestPage();
        state.SetLabel(longest->ObjectId());
        for (auto _ : state) {
            state.PauseTiming();
            // Another structure is selected outside the time, so that each timed tap really
            // changes the selection. The femur stands in for all but itself, where the sternum
            // takes its place.
            Tap(BodyModelManager::Instance().FindBy(longest->ObjectId() == "femur" ? "sternum" : "femur"));
            state.ResumeTiming();
            Tap(longest);
        }
    }
    Application::Shutdown();
    // The folder goes after the shutdown, because the application uses it for its data until then.
    std::filesystem::remove_all(data);
}
BENCHMARK(BM_TapToLongestPage)->Unit(benchmark::kMillisecond)->Iterations(50);

}  // namespace
