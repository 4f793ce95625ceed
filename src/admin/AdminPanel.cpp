/*
 * Connects the panel's controls to the live render state. Occlusion, quality and the backlight are
 * changed in the engine's own objects and read back for the button texts, so the panel keeps no
 * copy of them; the resolution to return to is the one setting it stores. OnCreated subscribes to
 * what closes the panel, while OnEnabled binds the controls and refreshes what they show. A click
 * runs a Cycle or Switch method, which calls the matching Render method after its change.
 */
#include "admin/AdminPanel.h"

#include "admin/AdminShowSelectedObjectsController.h"
#include "admin/RenderingBenchmark.h"
#include "body/model/BodyModelManager.h"
#include "engine/base/Log.h"
#include "engine/base/Text.h"
#include "engine/fields/Enums.h"
#include "engine/render/AmbientOcclusion.h"
#include "engine/render/Camera.h"
#include "engine/render/LodGroup.h"
#include "engine/render/MeshRenderer.h"
#include "engine/render/QualitySettings.h"
#include "engine/scene/Scene.h"
#include "engine/ui/Button.h"
#include "engine/ui/Label.h"
#include "engine/ui/Slider.h"
#include "interaction/EscapeKey.h"
#include "interaction/camera/CameraController.h"
#include "interaction/camera/ScenePose.h"
#include "interaction/touch/TouchInterface.h"
#include "state/FollowState.h"
#include "ui/panels/PanelOfLayout.h"
#include "ui/widgets/Widgets.h"

namespace atlas {

REGISTER_CLASS(AdminPanel);

using engine::AmbientOcclusion;
using engine::OcclusionFrequency;
using engine::OcclusionValue;
using engine::QualitySettings;

namespace {

// Ties a node below aoSliders to the occlusion value its slider sets and to the text put before
// the number.
struct AoRow {
    std::string_view node;
    OcclusionValue value;
    std::string_view text;
};
// Each name has to exist below aoSliders, since SetupAoSliders uses the found node at once. The
// table lives as long as the program, so slider handlers may keep references to its rows.
constexpr AoRow AoRows[] = {
    {"ao_SecondFrequencyStep", OcclusionValue::SecondFrequencyStep, "Second Frequency Step: "},
    {"ao_maxDistance", OcclusionValue::MaxDistance, "Max Distance: "},
    {"ao_downSample", OcclusionValue::DownSampleDistance, "Down Sample Distance: "},
    {"ao_SampleDistribution", OcclusionValue::SampleDistribution, "Sample Distribution: "},
    {"ao_aoRadius", OcclusionValue::Radius, "AO Radius: "},
    {"ao_angleBias", OcclusionValue::AngleBias, "Angle Bias: "},
    {"ao_intensity", OcclusionValue::Intensity, "Intensity: "},
    {"ao_Exponential", OcclusionValue::ExponentialBias, "AO Exponential Bias: "},
    {"ao_distanceBias", OcclusionValue::DistanceBias, "Distance Bias: "},
};

// Looked up anew on each call. Null without a main camera or without the component on it, so
// callers have to check.
AmbientOcclusion* Occlusion() {
    const engine::Camera* camera = GlobalState::MainCamera();
    return camera ? camera->Get<AmbientOcclusion>() : nullptr;
}

// Null while there is no camera controller, or when its light is not set.
engine::Light* Backlight() {
    const CameraController* controller = CameraController::Instance();
    return controller ? controller->Backglight.Get() : nullptr;
}

engine::Label* LabelOf(const engine::Button* button) { return button->GetNode()->GetBelow<engine::Label>(); }

}  // namespace

AdminPanel* AdminPanel::Instance() { return PanelOfLayout<AdminPanel>(); }

void AdminPanel::ShowPanel() {
    GetNode()->SetAsLastSibling();
    PanelController::ShowPanel();
}

void AdminPanel::ClosePanel() { PanelController::ClosePanel(); }
void AdminPanel::TogglePanel() { IsShown() ? ClosePanel() : ShowPanel(); }

void AdminPanel::OnCreated() {
    for (const auto habit : {PanelHabits::AloneOnTablets, PanelHabits::AloneOnPhones})  // all but menus and bars
        for (const UIFlag panel : PanelsThat(habit))
            FollowFlag(this, panel, [this](bool isOpen) {
                // Only the opening of another panel matters; when one closes, this panel stays as
                // it is.
                if (isOpen) ClosePanel();
            });
    // The state arrives whole, so the handler remembers the last value to find the moment of
    // opening. For closed, open, open it closes this panel once, at the second call; afterwards
    // the panel can be opened again beside the learning panel.
    FollowState(this, [this, wasOpen = false](const UIState& state) mutable {
        const bool isOpen = state.GetLearningPanelState().IsOpened;
        if (!std::exchange(wasOpen, isOpen) && isOpen) ClosePanel();
    });
}

void AdminPanel::OnEnabled() {
    HandleEscape(this, [this] { ClosePanel(); });
    BindClick(aoButton, this, &AdminPanel::CycleAo);
    BindClick(QualityButton, this, &AdminPanel::CycleQuality);
    BindClick(BacklightButton, this, &AdminPanel::SwitchBacklight);
    RenderAoButton();
    RenderQualityButton();
    RenderBacklightButton();
    SetupAoSliders();
}

// --- how the body is drawn ---

// Off, Single, Double, off.
void AdminPanel::CycleAo() {
    AmbientOcclusion* occlusion = Occlusion();
    if (!occlusion) return;
    if (!occlusion->Enabled()) {
        // Set before enabling, because a cycle that ended at Double left that frequency behind.
        occlusion->SetFrequency(OcclusionFrequency::Single);
        occlusion->SetEnabled(true);
    } else if (occlusion->Frequency() == OcclusionFrequency::Single) {
        occlusion->SetFrequency(OcclusionFrequency::Double);
    } else {
        occlusion->SetEnabled(false);
    }
    RenderAoButton();
}

// A missing component and a disabled one both read "off".
void AdminPanel::RenderAoButton() {
    const AmbientOcclusion* occlusion = Occlusion();
    const bool isOn = occlusion && occlusion->Enabled();
    SetText(aoLabel, "AO: " + (isOn ? engine::EnumName(occlusion->Frequency()) : "off"));
}

void AdminPanel::SetupAoSliders() {
    const engine::Ref<AmbientOcclusion> occlusion = Occlusion();
    if (!occlusion) return;
    for (const AoRow& row : AoRows) {
        const engine::Node* node = aoSliders->Find(row.node);
        // Writes the row's text and number. It is used for the first display as well as for each
        // later move of the slider.
        const auto render = [&row, label = node->GetBelow<engine::Label>()](float value) {
            SetText(label, std::string(row.text) + engine::ToText(value));
        };
        auto* slider = node->GetBelow<engine::Slider>();
        // Set silently, so that showing the present value does not write it back through a
        // handler. The label therefore needs its own call to render.
        slider->SetValueSilently(occlusion->Value(row.value));
        render(occlusion->Value(row.value));
        // Drops this panel's handler from an earlier setup; otherwise each further setup would add
        // one more.
        slider->OnValueChanged.RemoveAllOf(this);
        slider->OnValueChanged.Add(this, [&row, occlusion, render](float value) {
            // The component can be gone by the time the slider moves, so the reference is tested
            // on each change.
            if (occlusion) occlusion->SetValue(row.value, value);
            render(value);
        });
    }
}

void AdminPanel::CycleQuality() {
    const auto count = static_cast<int>(QualitySettings::Presets().size());
    // Wraps from the last preset to the first: with three presets, index 2 gives (2 + 1) % 3 = 0.
    // There has to be at least one preset.
    QualitySettings::ApplyPreset((QualitySettings::PresetIndex() + 1) % count);
    RenderQualityButton();
}

// Until the button is pressed, the values are those of the user's settings and need not be any preset's.
void AdminPanel::RenderQualityButton() {
    const auto& preset = QualitySettings::Presets()[static_cast<std::size_t>(QualitySettings::PresetIndex())];
    SetText(LabelOf(QualityButton),
            "quality: " + (preset.values == QualitySettings::Values() ? preset.name : "as in the settings"));
}

void AdminPanel::SwitchBacklight() {
    engine::Light* light = Backlight();
    if (!light) return;
    // Counts as on only if the component is enabled and its node active. Both are then set
    // together, so a light that was off for just one of these reasons is switched on by a single
    // click.
    const bool isOn = !light->IsActiveAndEnabled();
    light->SetEnabled(isOn);
    light->GetNode()->SetActive(isOn);
    RenderBacklightButton();
}

// Reads "OFF" also when there is no light at all.
void AdminPanel::RenderBacklightButton() {
    const engine::Light* light = Backlight();
    SetText(LabelOf(BacklightButton), light && light->IsActiveAndEnabled() ? "backlight: ON" : "backlight: OFF");
}

// Switches between half and full size. At 1920 x 1080 the first call remembers that size and asks
// for 960 x 540; the second asks for 1920 x 1080 and forgets it.
void AdminPanel::OnResolutionChange() {
    const engine::Resolution present{engine::Device::ScreenWidth(), engine::Device::ScreenHeight()};
    const engine::Resolution wanted =
        previousResolution.value_or(engine::Resolution{present.width / 2, present.height / 2});
    // Has to follow the choice of the wanted size, which depends on the old value.
    previousResolution = previousResolution ? std::nullopt : std::optional(present);
    engine::LogInfo(engine::Format("trying to change resoltuon to: {0} {1}", wanted.width, wanted.height));
    // A window stays one: on entering the full screen, the program takes the display's largest resolution.
    engine::Device::SetResolution(wanted.width, wanted.height, engine::Device::IsFullScreen());
}

// --- measuring and looking ---

void AdminPanel::StartBenchmark() { benchmark->StartRendering(false); }
void AdminPanel::StartRendering() { benchmark->StartRendering(true); }

void AdminPanel::ResetModel() {
    // Camera moves and orbiting are ended first, so that they do not carry on over the pose that
    // is then taken.
    CameraController::FinishMoves();
    if (TouchInterface* touch = TouchInterface::Instance()) touch->CancelOrbit();
    Take(GlobalState::Instance()->sceneSetup);
}

void AdminPanel::LogDebug() {
    // An example object that is set but has no levels of detail leads to the message below, not to
    // a search of the scene.
    const auto* group =
        lodObjectExample ? lodObjectExample->Get<engine::LodGroup>() : engine::FindFirst<engine::LodGroup>();
    if (!group) return engine::LogInfo("There is no object with levels of detail.");
    for (const engine::LodLevel& level : group->Levels()) {
        if (level.renderers.empty()) continue;
        // The first renderer stands for its whole level. Levels whose first renderer is not a
        // visible mesh renderer with a mesh are passed over, and more than one level can be
        // logged.
        const auto* renderer = dynamic_cast<const engine::MeshRenderer*>(level.renderers.front().Get());
        if (renderer && renderer->IsVisible() && renderer->SharedMesh())
            engine::LogInfo("This LODlevel is used: " + renderer->SharedMesh()->Name());
    }
}

void AdminPanel::ShowSelectedObjects() {
    if (auto* panel = AdminShowSelectedObjectsController::Instance())
        panel->ShowPanel(BodyModelManager::Instance().GetCurrentlySelectedObjects());
}

}  // namespace atlas
