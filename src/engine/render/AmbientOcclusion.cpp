#include "engine/render/AmbientOcclusion.h"

namespace engine {

REGISTER_CLASS(AmbientOcclusion);

namespace {

// In the order of OcclusionValue.
constexpr std::array<OcclusionRange, 9> Ranges{{
    {"SecondFrequencyStep", 4, 1, 10},
    {"MaxDistance", 1000, 10, 5000},
    {"DownSampleDistance", 150, 1, 5000},
    {"SampleDistribution", 0.8f, 0.2f, 3},
    {"Radius", 4, 0.1f, 30},
    {"AngleBias", 0.1f, 0, 1},
    {"Intensity", 2.5f, 0, 5},
    {"ExponentialBias", 1, 0.2f, 4},
    {"DistanceBias", 0.02f, 0, 1},
}};

}  // namespace

const OcclusionRange& AmbientOcclusion::Range(OcclusionValue value) { return Ranges[static_cast<std::size_t>(value)]; }

AmbientOcclusion::AmbientOcclusion() {
    for (std::size_t i = 0; i < Ranges.size(); ++i) _values[i] = Ranges[i].standard;
}

void AmbientOcclusion::SetValue(OcclusionValue value, float to) {
    _values[static_cast<std::size_t>(value)] = std::clamp(to, Range(value).lowest, Range(value).highest);
}

}  // namespace engine
