// Darkens corners and hollows in the picture of its node's camera. Reaches solid surfaces only: faded ones, overlays
// and canvases stay as they are. All values act at once.
#pragma once

#include <string_view>

#include "engine/scene/Component.h"

namespace engine {

// Single looks around each point once, Double a second time at a wider radius.
enum class OcclusionFrequency { Single, Double };

// Distances from the camera are those of one with the usual field of view (`Camera::FocalLength`).
enum class OcclusionValue {
    SecondFrequencyStep,  // the second radius, in multiples of the first
    MaxDistance,          // from the camera; the effect fades out towards it
    DownSampleDistance,   // beyond it the radius grows with the distance, so that hollows still show in small pictures
    SampleDistribution,   // below 1 samples gather at the rim, above 1 near the middle
    Radius,               // in the world
    AngleBias,            // surfaces that bend less than this share stay bright
    Intensity,
    ExponentialBias,  // above 1 deep hollows stand out
    DistanceBias,     // height above the surface that does not count yet, in shares of the radius
};

struct OcclusionRange {
    std::string_view name;
    float lowest;
    float highest;
};

class AmbientOcclusion final : public Component {
public:
    static const OcclusionRange& Range(OcclusionValue value);

    OcclusionFrequency Frequency() const { return _frequency; }
    void SetFrequency(OcclusionFrequency frequency) { _frequency = frequency; }
    float Value(OcclusionValue value) const;
    void SetValue(OcclusionValue value, float to);  // kept within the range

    BOOST_DESCRIBE_CLASS(AmbientOcclusion, (Component), (), (),
                         (_frequency, _secondFrequencyStep, _maxDistance, _downSampleDistance, _sampleDistribution,
                          _radius, _angleBias, _intensity, _exponentialBias, _distanceBias))

private:
    struct Entry;
    static const Entry& EntryOf(OcclusionValue value);

    OcclusionFrequency _frequency = OcclusionFrequency::Single;
    float _secondFrequencyStep = 4;
    float _maxDistance = 1000;
    float _downSampleDistance = 150;
    float _sampleDistribution = 0.8f;
    float _radius = 4;
    float _angleBias = 0.1f;
    float _intensity = 2.5f;
    float _exponentialBias = 1;
    float _distanceBias = 0.02f;
};

BOOST_DESCRIBE_ENUM(OcclusionFrequency, Single, Double)

}  // namespace engine
