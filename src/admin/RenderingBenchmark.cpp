/*
 * Runs the benchmark as a coroutine spread over many frames. StartRendering gathers the system
 * types and starts Run, which for each system sets the view, renews the meter, turns the body
 * twice and adds a line to the summary. Meanwhile OnUpdate feeds the same meter with every frame
 * and shows each completed sample. EndBenchmark presents the collected lines.
 */
#include "admin/RenderingBenchmark.h"

#include "body/model/BodyModelManager.h"
#include "bookmarks/editing/ScreenshotMaker.h"
#include "common/FrameRate.h"
#include "common/GlobalState.h"
#include "engine/app/Clock.h"
#include "engine/app/Device.h"
#include "engine/base/Log.h"
#include "engine/base/Text.h"
#include "engine/fields/Enums.h"
#include "engine/ui/Label.h"
#include "interaction/camera/ScenePose.h"
#include "interaction/touch/TouchInterface.h"
#include "ui/dialogs/ModalDialogPanel.h"

namespace atlas {

REGISTER_CLASS(RenderingBenchmark);

using engine::Clock;
using engine::Format;
using engine::Vector3;

namespace {

constexpr int PictureCount = 60;
constexpr float PictureSide = 1024;

BodyModelManager& Body() { return BodyModelManager::Instance(); }

// Without a touch interface nothing zooms, and both turns are measured from the same distance.
void Zoom(float delta) {
    if (TouchInterface* touch = TouchInterface::Instance()) touch->ZoomToObject(delta);
}

}  // namespace

void RenderingBenchmark::StartRendering(bool renderToFiles) {
    if (IsRunning()) return;
    _renderToFileAmount = renderToFiles ? PictureCount : 0;
    engine::Device::SetTargetFrameRate(TARGET_FRAME_RATE);
    _summaryResult.clear();
    std::vector<BodySystemsType> systems;
    for (const auto& system : Body().GetBodyModel().BodySystems) systems.push_back(system->Type());
    if (systems.empty()) return engine::LogError("There are no body systems - can not make benchmark test!");
    _run = StartRoutine(Run(std::move(systems)));
}

// Takes the list by value so that the coroutine owns it: a reference to the caller's vector would
// dangle after the first suspension.
engine::Routine RenderingBenchmark::Run(std::vector<BodySystemsType> systems) {
    engine::Node* camera = GlobalState::MainCamera()->GetNode();
    const Vector3 originalCameraPosition = camera->Position();
    // For a whole turn: a rotateRoundTime of 4 gives 8 seconds.
    const float duration = static_cast<float>(rotateRoundTime) * 2;
    const Excursion excursion;
    for (const BodySystemsType system : systems) {
        ShowAlone(system);
        // A new meter for each system, so that extremes and mean do not carry over from the one
        // before.
        _meter = FrameRateMeter(updateInterval);
        co_await RotateAround(engine::Up, 360, duration, true);
        Zoom(zoomDelta);
        co_await RotateAround(engine::Up, 360, duration, false);
        Zoom(-zoomDelta);
        camera->SetPosition(originalCameraPosition);  // a step out is shorter than the step in
        EndBechmarkRound(system);
    }
    _system.End();
    EndBenchmark();
}

// All structures of the system, whatever its layers show. An isolation is measured as it is.
void RenderingBenchmark::ShowAlone(BodySystemsType system) {
    if (Body().IsIsolationMode()) return;
    PassingView next;
    for (const auto& [id, object] : Body().GetBodyModel().ModelObjects)
        if (object->IsFinalBodyObject())
            next.Show(*object, object->GetParentSystemType() == system ? SelectionType::Default : SelectionType::Hide);
    _system.GiveWayTo(std::move(next));
}

// Each angle is applied to the rotation at the start, so rounding errors do not add up. Progress
// follows the frame time: with 8 seconds for 360 degrees, a frame of 0.02 s advances 0.0025, or
// 0.9 degrees.
engine::Routine RenderingBenchmark::RotateAround(Vector3 axis, float degrees, float duration, bool ticks) {
    engine::Node* body = Body().BodyModelNode();
    const engine::Quaternion start = body->Rotation();
    for (float progress = 0; progress <= 1;) {
        if (ticks) Tick();
        body->SetRotation(start * engine::AngleAxis(degrees * progress, axis));
        progress += Clock::FrameTime() / duration;
        co_await engine::NextFrame();
    }
    // The loop's last step rarely falls on exactly 1, so the full angle is set here.
    body->SetRotation(start * engine::AngleAxis(degrees, axis));
}

void RenderingBenchmark::Tick() {
    ScreenshotMaker* maker = _renderToFileAmount > 0 ? ScreenshotMaker::Instance() : nullptr;
    if (!maker) return;
    // Counts down, so the first of 60 pictures is "59_render" and the last "0_render".
    const std::string filename = engine::ToText(--_renderToFileAmount) + "_render";
    try {
        maker->MakeScreenshot({.res = engine::Vector2(PictureSide), .filename = filename, .amountOfFrames = 50});
    } catch (const std::runtime_error& error) {
        engine::LogError(Format("The benchmark goes on without pictures: {0}", error.what()));
        // Ends further attempts after one failure, while the measuring continues.
        _renderToFileAmount = 0;
    }
}

void RenderingBenchmark::OnUpdate() {
    if (!IsRunning()) return;
    if (const auto fps = _meter.AddFrame(Clock::FrameTime(), Clock::TimeScale()))
        Show(Format("{0:F2} FPS", *fps), FrameRateMeter::ColorOf(*fps));
}

void RenderingBenchmark::EndBechmarkRound(BodySystemsType system) {
    const std::string line = Format("{0} FPS: min: {1:F2} max: {2:F2} avg: {3:F2}", engine::EnumName(system),
                                    _meter.MinFps(), _meter.MaxFps(), _meter.AvgFps());
    _summaryResult += line + "\n";
    engine::LogInfo("bechmark result: " + line);
}

void RenderingBenchmark::EndBenchmark() {
    if (ModalDialogPanel* dialog = ModalDialogPanel::Instance())
        dialog->ShowMessage("benchmark result\n" + _summaryResult);
    // The label gets the summary too, so it can be read even where no dialog exists.
    Show(_summaryResult, engine::White);
    engine::Device::SetTargetFrameRate(TARGET_FRAME_RATE);
}

void RenderingBenchmark::Show(std::string_view text, engine::Color color) const {
    fpsLabel->GetNode()->Parent()->SetActive(true);
    fpsLabel->SetText(text);
    fpsLabel->SetColor(color);
}

}  // namespace atlas
