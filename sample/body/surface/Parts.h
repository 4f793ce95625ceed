// The pieces that the skin is made of. Each models the left half; the skin joins them and mirrors the whole.
#pragma once

#include "sculpt/Field.h"

namespace sample {

Field TrunkForm();
Field LegForm();
Field FootForm();
Field ArmForm();
Field HandForm();
Field NeckForm();
Field HeadForm();
Field ScalpForm();  // the head without ears and features, on its neck
Field NoseForm();  // without its openings
Vec InEar(float x, float y, float z);  // in the plane of the ear: x to the front, y up, z out of the head

// The outer genitals.
Field WithVulva(const Field& skin);
Field ScrotumForm();
Field PenisForm();
Field WithThroat(const Field& skin);
Field WithSeat(const Field& skin);
// The muscles of chest and belly, as they show through the skin.
Field WithMuscles(const Field& skin);
// The two heads of the calf, of which the inner one reaches lower.
Field WithCalves(const Field& skin);
// A woman's belly, hips and thighs, rounded by the fat under the skin.
Field WithHips(const Field& skin);
// The left breast of a woman.
Field BreastForm();

}  // namespace sample
