// A frame in the middle of a stroke, drawing aside. It has to cost the same on a small screen and on a large one.
#include <benchmark/benchmark.h>

#include "annotation/paint/ScreenPainter.h"
#include "engine/app/Application.h"
#include "engine/app/Device.h"
#include "engine/base/Log.h"
#include "engine/input/Input.h"
#include "engine/io/Resources.h"
#include "engine/scene/Scene.h"
#include "support/Folders.h"

using namespace atlas;
using engine::InputEvent;

namespace {

// Steps the application once for each event, so every move is handled in a frame of its own.
void Feed(InputEvent::Kind kind, engine::Vector2 place) {
    engine::Input::Feed(InputEvent::Mouse(kind, place));
    engine::Application::Step();
}

// The two arguments are the width and height of the screen. The scene file has to be written and
// the folders set before the scene is loaded by name.
void BM_FrameOfAStroke(benchmark::State& state) {
    const engine::Path folder = ScratchFolder() / "atlas-bench-paint";
    engine::Log::SetEnabled(false);
    engine::Application::Start({.withGraphics = false, .dataFolder = folder.string()});
    engine::Device::SetResolution(static_cast<int>(state.range(0)), static_cast<int>(state.range(1)), false);
    engine::Files::MakeFolder(folder / "scenes");
    engine::Files::Write(folder / "scenes/paint.xml",
                         R"(<scene><node name="Canvas"><Canvas/><node use="annotation/painter"/></node></scene>)");
    engine::Resources::SetFolders({folder, SourceFolder() / "assets"});
    engine::SceneManager::Load("paint");
    auto* painter = engine::FindNode("Canvas")->GetBelow<ScreenPainter>(true);
    painter->SetPaintSetting(std::make_shared<PaintSetting>(PaintSetting{.BrushSize = PaintBrushSize::Large}), true);

    // The stroke begins where the circle below has angle 0: 640 + 300 is 940, at height 400.
    Feed(InputEvent::Kind::Press, {940, 400});
    int frame = 0;
    for (auto _ : state) {
        // One frame turns by 1/20 radian, about 15 pixels along the circle of radius 300. A round
        // takes about 126 frames.
        const float angle = static_cast<float>(++frame) / 20;
        painter->SetPaintColor({static_cast<std::uint8_t>(frame), 0, 0, 255});  // or the second round paints nothing
        Feed(InputEvent::Kind::Move, {640 + 300 * std::cos(angle), 400 + 300 * std::sin(angle)});
    }
    state.counters["width"] = painter->Pixels().Width();
    // Becomes 1 only if the place of the press holds paint, which shows that the timed frames
    // belonged to a real stroke.
    state.counters["painted"] = painter->Pixels().At(940, 400).a > 0;
    // The application is shut down before its data folder is removed.
    engine::Application::Shutdown();
    std::filesystem::remove_all(folder);
}
BENCHMARK(BM_FrameOfAStroke)->Args({1280, 800})->Args({3840, 2160})->Unit(benchmark::kMicrosecond);

}  // namespace
