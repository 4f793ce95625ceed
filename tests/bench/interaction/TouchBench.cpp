// Hands on the whole sample body: what one tap and one frame of turning cost besides drawing. Needs the sample atlas.
#include <numeric>

#include <benchmark/benchmark.h>

#include "body/filters/BodySystemLayersHelper.h"
#include "body/looks/EnvironmentStyleManager.h"
#include "body/looks/SelectionTypes.h"
#include "body/model/BodyModelManager.h"
#include "common/GlobalState.h"
#include "engine/app/Application.h"
#include "engine/base/Log.h"
#include "engine/input/Input.h"
#include "engine/io/Resources.h"
#include "engine/render/Camera.h"
#include "engine/scene/Scene.h"
#include "interaction/InteractionServices.h"
#include "interaction/camera/CameraController.h"
#include "interaction/camera/ObjectZoomer.h"
#include "support/Folders.h"

using namespace atlas;
using engine::InputEvent;
using engine::Vector2;

namespace {

// Sets up the body without graphics for as long as the object lives: services first, then the
// scene, the global state, the style and the layers, and at last one step. The destructor shuts
// the application down, so two of these must not overlap.
class TouchedBody {
public:
    TouchedBody() : _folder(ScratchFolder() / "atlas-bench-interaction") {
        const engine::Path source = SourceFolder();
        engine::Log::SetEnabled(false);
        engine::Application::Start(
            {.width = 1280, .height = 800, .withGraphics = false, .dataFolder = _folder.string()});
        engine::Resources::SetFolders({source / "build/sample", source / "assets"});
        BindInteraction();
        // The services are in place before the scene is loaded and GlobalState is added, so
        // whatever asks for them on the way finds them.
        GlobalState::SetServices(
            {.mainCamera = &engine::Camera::Main, .isCameraMoving = &CameraController::IsAnythingMoving});
        engine::SceneManager::Load("main_scene");
        engine::Node::Create("State")->Add<GlobalState>();
        EnvironmentStyleManager::ChangeStyle(*SelectionTypes::Instance()->EnvironmentStyle, true);
        for (const BodySystemsType system : BodySystemVisibilityState::ListForControl()) {
            // The levels count from 1, so a system with three of them gets {1, 2, 3}. All levels
            // are shown, which puts the whole body in the way of taps and turns.
            std::vector<int> levels(static_cast<std::size_t>(BodySystemLayersHelper::NumberOfLevels(system)));
            std::iota(levels.begin(), levels.end(), 1);
            BodySystemLayersHelper::ShowLayers(system, levels);
        }
        // A first frame takes up the changes made above, so that their cost does not fall into the
        // first measurement.
        engine::Application::Step();
    }
    ~TouchedBody() {
        // The folder is in use until the shutdown, so it is removed after it. The member still
        // exists here, as members are destroyed after this body has run.
        engine::Application::Shutdown();
        std::filesystem::remove_all(_folder);
    }

    // Hands over one event and runs the frame that deals with it. BM_Tap feeds its release without
    // this, to time that frame alone.
    static void Feed(InputEvent::Kind kind, Vector2 place) {
        engine::Input::Feed(InputEvent::Mouse(kind, place));
        engine::Application::Step();
    }

private:
    engine::Path _folder;
};

// From the finger that lifts to the committed selection: each tap selects the other one of two structures.
void BM_Tap(benchmark::State& state) {
    const TouchedBody body;
    const Vector2 places[]{{640, 700}, {640, 450}};
    int taps = 0;
    for (auto _ : state) {
        state.PauseTiming();
        // The count is raised first, so the taps go to places[1], places[0], places[1] and so on,
        // and no tap repeats the one before.
        const Vector2 place = places[++taps % 2];
        TouchedBody::Feed(InputEvent::Kind::Press, place);
        // The press has had its own frame outside the time; the release is just handed over here,
        // and the timed step below deals with it.
        engine::Input::Feed(InputEvent::Mouse(InputEvent::Kind::Release, place));
        state.ResumeTiming();
        engine::Application::Step();
    }
    // Shows in the report whether the taps hit something: 0 would mean that the last one left
    // nothing selected.
    state.counters["selected"] = static_cast<double>(BodyModelManager::Instance().SelectedObjects().size());
}
BENCHMARK(BM_Tap)->Unit(benchmark::kMillisecond);

// With the new place of every structure, as drawing needs it.
void BM_FrameWhileTurning(benchmark::State& state) {
    const TouchedBody body;
    const engine::Node& femur = *BodyModelManager::Instance().FindBy("femur")->SceneNode();
    // The press is not followed by a release, so the moves in the loop count as one long drag.
    TouchedBody::Feed(InputEvent::Kind::Press, {100, 400});
    float x = 100;
    // Taken after the press, so that a higher version at the end comes from the moves. The counter
    // "turned" is then 1, and 0 if the body stood still.
    const std::uint64_t before = femur.PoseVersion();
    for (auto _ : state) {
        // Each move goes 5 further to the right than the last, so no frame gets the same place
        // twice.
        TouchedBody::Feed(InputEvent::Kind::Move, {x += 5, 400});
        for (const auto& [id, object] : BodyModelManager::Instance().GetBodyModel().ModelObjects)
            benchmark::DoNotOptimize(object->SceneNode()->LocalToWorld());
    }
    state.counters["turned"] = femur.PoseVersion() > before;
}
BENCHMARK(BM_FrameWhileTurning)->Unit(benchmark::kMillisecond);

// The start of a turn looks for everything that can be seen.
void BM_PivotOfATurn(benchmark::State& state) {
    const TouchedBody body;
    // The zoomer is new in each iteration, so nothing that it keeps in itself can shorten the next
    // search.
    for (auto _ : state) ObjectZoomer().CalculatePivot();
}
BENCHMARK(BM_PivotOfATurn)->Unit(benchmark::kMillisecond);

}  // namespace
