// Lets materials pulse: those of selected and coloured structures, and the highlighted part of a bone. A material
// pulses until nobody wears it, or until its structure is no longer selected.
#pragma once

#include <memory>

#include <boost/describe.hpp>

#include "engine/base/Curve.h"
#include "engine/render/Material.h"

namespace atlas {

class ModelObject;

// Authored with the scene's camera controller.
struct FlickerTiming {
    float flickeringSelectedAlphaDuration = 1.6f;
    engine::Curve flickeringSelectedAlphaCurve;
    engine::Curve flickeringSelectedEmissionCurve;
    float flickeringHighlitedPartDuration = 1;
    engine::Curve flickeringHighlitedPartCurve;

    FlickerTiming();  // a gentle pulse; between two beats a selected structure shows the colour it was given
    static FlickerTiming& Current();
};
BOOST_DESCRIBE_STRUCT(FlickerTiming, (),
                      (flickeringSelectedAlphaDuration, flickeringSelectedAlphaCurve, flickeringSelectedEmissionCurve,
                       flickeringHighlitedPartDuration, flickeringHighlitedPartCurve))

// Starting one for a material that pulses already adds the structure to those that keep it going.
void StartColorizedAndAlphaFlickering(const ModelObject& modelObject,
                                      const std::shared_ptr<engine::Material>& material);
void StartAlphaFlickering(const ModelObject& modelObject, const std::shared_ptr<engine::Material>& material);
void StartColorizedFlickering(const ModelObject& modelObject, const std::shared_ptr<engine::Material>& material);
// Ends with the next change of the interface state.
void StartFlickeringHighlightSkeletalPart(const ModelObject& modelObject,
                                          const std::shared_ptr<engine::Material>& material);

}  // namespace atlas
