/*
 * Keeps one list of pulsing materials and, while it is not empty, a routine that recolours each of
 * them once per frame from the look it had at the start. The Start functions differ only in the
 * step they pass, which computes the colours of the moment from the timing curves. A change of the
 * selection takes entries out again and puts the starting colours back. Materials are held weakly,
 * so pulsing does not keep them alive.
 */
#include "body/looks/Flickering.h"

#include <unordered_set>

#include "body/looks/Sight.h"
#include "body/model/ModelObject.h"
#include "engine/base/Log.h"
#include "engine/base/Single.h"
#include "engine/render/Pulse.h"
#include "state/UIStateManager.h"

namespace atlas {

using engine::Color;
using engine::Material;
using MaterialPtr = std::shared_ptr<Material>;

FlickerTiming::FlickerTiming()
    : flickeringSelectedAlphaCurve({{0, 0.8f}, {0.3f, 0}, {0.7f, 0}, {1, 0.8f}}),
      flickeringSelectedEmissionCurve({{0, 1}, {0.5f, 0.5f}, {1, 1}}),
      flickeringHighlitedPartCurve({{0, 0}, {0.5f, 0.5f}, {1, 0}}) {}

FlickerTiming& FlickerTiming::Current() { return engine::Single<FlickerTiming>::Instance(); }

namespace {

// Keeps hue and saturation and replaces the brightness outright, so callers that want to scale it
// must multiply by the old one first.
Color InBrightness(Color color, float brightness) {
    float hue = 0, saturation = 0, value = 0;
    color.ToHSV(hue, saturation, value);
    return Color::FromHSV(hue, saturation, brightness);
}

float Brightness(Color color) {
    float hue = 0, saturation = 0, value = 0;
    color.ToHSV(hue, saturation, value);
    return value;
}

// What a material looked like when its flicker began.
struct StartLook {
    Color color;
    Color emission;
};

// The curve scales the alpha from the start: a material that began at 0.5 has 0.4 where the curve
// gives 0.8. The beat depends on the duration alone and not on when a flicker began, so materials
// with the same duration pulse together.
void StepAlpha(Material& material, const StartLook& start) {
    const FlickerTiming& timing = FlickerTiming::Current();
    const float alpha =
        timing.flickeringSelectedAlphaCurve.Evaluate(engine::TimeWithinBeat(timing.flickeringSelectedAlphaDuration));
    material.SetColor(start.color.WithAlpha(alpha * start.color.a));
}

void StepColorizedAndAlpha(Material& material, const StartLook& start) {
    const FlickerTiming& timing = FlickerTiming::Current();
    const float time = engine::TimeWithinBeat(timing.flickeringSelectedAlphaDuration);
    const float alpha = engine::Clamp01(timing.flickeringSelectedAlphaCurve.Evaluate(time));
    material.SetColor(start.color.WithAlpha(alpha * start.color.a));
    // Scales the starting brightness and not the present one; otherwise each frame would darken
    // the result of the last.
    const float brightness = timing.flickeringSelectedEmissionCurve.Evaluate(time) * Brightness(start.emission);
    material.SetColor("_EmissionColor", InBrightness(start.emission, brightness));
}

// Glows in the material's own colour, and the curve's value is both the brightness and the alpha
// of the glow. At the middle key that is 0.5 for each. The base colour is not touched.
void StepColorized(Material& material, const StartLook& start) {
    const FlickerTiming& timing = FlickerTiming::Current();
    const float value =
        timing.flickeringHighlitedPartCurve.Evaluate(engine::TimeWithinBeat(timing.flickeringHighlitedPartDuration));
    material.SetColor("_EmissionColor", InBrightness(start.color, value).WithAlpha(value));
}

void StepHighlightedPart(Material& material, const StartLook&) {
    const FlickerTiming& timing = FlickerTiming::Current();
    const float value =
        timing.flickeringHighlitedPartCurve.Evaluate(engine::TimeWithinBeat(timing.flickeringHighlitedPartDuration));
    // The value is converted as a grey, so any channel would do. A linear 0.5 becomes about 0.74.
    material.SetFloat("_HighlightFlickerRatio", Color(value, value, value).ToSRGB().r);
}

using Step = void (*)(Material&, const StartLook&);

class Flickers : public engine::Object {
public:
    Flickers() { UIStateManager::Instance().OnSelectionChangedHandler.Add(this, &Flickers::OnStateChanged); }

    // The material must not be null. One that pulses already keeps its first step and starting
    // look, even when another step is asked for, since its colours are now those of the pulse and
    // no longer the true ones.
    void Start(const ModelObject& modelObject, const MaterialPtr& material, Step step) {
        const auto known = std::find_if(_running.begin(), _running.end(),
                                        [&](const Flicker& flicker) { return flicker.material.lock() == material; });
        if (known != _running.end()) {
            known->structures.insert(&modelObject);
            return;
        }
        const StartLook start{material->GetColor(), material->GetColor("_EmissionColor")};
        _running.push_back({material, step, start, {&modelObject}});
        // The first step is done at once, so that the pulse does not wait for the next frame. The
        // look had to be recorded before it.
        step(*material, start);
        // The routine ends when the list runs empty, so a later start needs a new one.
        if (!_routine.IsRunning()) _routine = engine::RoutineRunner::Start(Run(), this);
    }

private:
    struct Flicker {
        std::weak_ptr<Material> material;
        Step step;
        StartLook start;
        std::unordered_set<engine::Ref<const ModelObject>> structures;
    };

    engine::Routine Run() {
        while (!_running.empty()) {
            co_await engine::NextFrame();
            // The list may have changed during the wait, and materials may be gone, so it is
            // tidied before the steps.
            std::erase_if(_running, [](const Flicker& flicker) { return flicker.material.expired(); });
            for (const Flicker& flicker : _running)
                if (const MaterialPtr material = flicker.material.lock()) flicker.step(*material, flicker.start);
        }
    }

    // The step also tells the kind of flicker: a highlighted part ends with any change, the others
    // only when none of their structures is selected any more. One selected structure is enough to
    // keep a shared material pulsing, and structures that no longer exist do not count.
    void OnStateChanged() {
        std::erase_if(_running, [](const Flicker& flicker) {
            if (flicker.step == StepHighlightedPart) return true;
            engine::LogInfo("MODEL CHANGED");
            const bool isSelected =
                std::any_of(flicker.structures.begin(), flicker.structures.end(),
                            [](const auto& structure) { return structure && Sight::LookOf(*structure).IsSelected(); });
            if (isSelected) return false;
            engine::LogInfo("Stop Flickering");
            // The next structure that is selected may wear it, too, and begins from here.
            if (const MaterialPtr material = flicker.material.lock()) {
                material->SetColor(flicker.start.color);
                material->SetColor("_EmissionColor", flicker.start.emission);
            }
            return true;
        });
    }

    // At most one entry for each living material, which Start ensures by searching first.
    std::vector<Flicker> _running;
    engine::RoutineHandle _routine;
};

void Start(const ModelObject& modelObject, const MaterialPtr& material, Step step) {
    engine::Single<Flickers>::Instance().Start(modelObject, material, step);
}

}  // namespace

void StartColorizedAndAlphaFlickering(const ModelObject& modelObject, const MaterialPtr& material) {
    Start(modelObject, material, StepColorizedAndAlpha);
}

void StartAlphaFlickering(const ModelObject& modelObject, const MaterialPtr& material) {
    Start(modelObject, material, StepAlpha);
}

void StartColorizedFlickering(const ModelObject& modelObject, const MaterialPtr& material) {
    Start(modelObject, material, StepColorized);
}

void StartFlickeringHighlightSkeletalPart(const ModelObject& modelObject, const MaterialPtr& material) {
    Start(modelObject, material, StepHighlightedPart);
}

}  // namespace atlas
