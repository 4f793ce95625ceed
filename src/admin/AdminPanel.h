// Diagnostics for administrators, on tablets and computers: tunes how the body is drawn while one watches, and starts
// the benchmark. Nothing that is set here outlives the run.
#pragma once

#include <optional>

#include "engine/app/Device.h"
#include "ui/panels/PanelController.h"

namespace engine {
class Button;
class Label;
}  // namespace engine

namespace atlas {

class RenderingBenchmark;

class AdminPanel : public PanelController {
public:
    static AdminPanel* Instance();  // null on phones

    void ShowPanel();  // over the other panels of its zone; one that opens later takes its place
    void ClosePanel();
    void TogglePanel();

    void StartBenchmark();
    void StartRendering();  // the benchmark, with pictures of its first frames
    void ResetModel();      // body and camera to where they stood at the start
    void OnResolutionChange();
    void LogDebug();
    void ShowSelectedObjects();

    void OnCreated() override;
    void OnEnabled() override;

    BOOST_DESCRIBE_CLASS(AdminPanel, (PanelController),
                         (ClosePanel, StartBenchmark, StartRendering, ResetModel, OnResolutionChange, LogDebug,
                          ShowSelectedObjects),
                         (),
                         (benchmark, BacklightButton, QualityButton, aoButton, aoLabel, aoSliders, lodObjectExample))

private:
    void CycleAo();
    void CycleQuality();
    void SwitchBacklight();
    void RenderAoButton();
    void RenderQualityButton();
    void RenderBacklightButton();
    void SetupAoSliders();

    engine::Ref<RenderingBenchmark> benchmark;
    engine::Ref<engine::Button> BacklightButton;
    engine::Ref<engine::Button> QualityButton;
    engine::Ref<engine::Button> aoButton;
    engine::Ref<engine::Label> aoLabel;
    engine::Ref<engine::Node> aoSliders;         // holds a row with slider and label for each value, found by its name
    engine::Ref<engine::Node> lodObjectExample;  // without one, the first object that has levels of detail

    std::optional<engine::Resolution> previousResolution;  // while it is halved
};

}  // namespace atlas
