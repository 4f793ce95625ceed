/*
 * Ties each occlusion value to its name, its range and the field that holds it, so that one getter
 * and one setter serve them all through the same table.
 */
#include "engine/render/AmbientOcclusion.h"

namespace engine {

REGISTER_CLASS(AmbientOcclusion);

struct AmbientOcclusion::Entry {
    OcclusionRange range;
    // A pointer to a member, not to a float: it needs an object, which lets one static table serve
    // every component.
    float AmbientOcclusion::*field;
};

const AmbientOcclusion::Entry& AmbientOcclusion::EntryOf(OcclusionValue value) {
    // In the order of OcclusionValue.
    static constexpr Entry entries[] = {
        {{"SecondFrequencyStep", 1, 10}, &AmbientOcclusion::_secondFrequencyStep},
        {{"MaxDistance", 10, 5000}, &AmbientOcclusion::_maxDistance},
        {{"DownSampleDistance", 1, 5000}, &AmbientOcclusion::_downSampleDistance},
        {{"SampleDistribution", 0.2f, 3}, &AmbientOcclusion::_sampleDistribution},
        {{"Radius", 0.1f, 30}, &AmbientOcclusion::_radius},
        {{"AngleBias", 0, 1}, &AmbientOcclusion::_angleBias},
        {{"Intensity", 0, 5}, &AmbientOcclusion::_intensity},
        {{"ExponentialBias", 0.2f, 4}, &AmbientOcclusion::_exponentialBias},
        {{"DistanceBias", 0, 1}, &AmbientOcclusion::_distanceBias},
    };
    // The enumerator is the index, so a new value needs its row at the same position.
    return entries[static_cast<std::size_t>(value)];
}

const OcclusionRange& AmbientOcclusion::Range(OcclusionValue value) { return EntryOf(value).range; }
float AmbientOcclusion::Value(OcclusionValue value) const { return this->*EntryOf(value).field; }

void AmbientOcclusion::SetValue(OcclusionValue value, float to) {
    // An intensity of 7 is stored as 5, a radius of 0 as 0.1.
    this->*EntryOf(value).field = std::clamp(to, Range(value).lowest, Range(value).highest);
}

}  // namespace engine
