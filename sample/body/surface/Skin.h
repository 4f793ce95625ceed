// The body's outline, in two: the form that the flesh follows, and the skin that is seen. Whoever mends the skin changes
// Skin() alone, and no muscle moves.
#pragma once

#include "sculpt/Field.h"

namespace sample {

// What muscles, vessels and organs keep below: `.Keep(BodyForm().Grown(-0.3f))` trims what sticks out.
const Field& BodyForm();
// The form with all that belongs to the skin alone.
const Field& Skin();
// The same with a woman's belly, hips and thighs.
const Field& FemaleSkin();
// Penis and scrotum: a structure of its own, which stands on the skin that both sexes share.
const Field& MaleSkin();

// `at`, moved inwards where less than `depth` lies above it.
Vec UnderForm(Vec at, float depth);
// Where the way from `from` to `to` meets the form, or a layer that lies `depth` below it.
Vec FormPoint(Vec from, Vec to, float depth = 0);
Vec SkinPoint(Vec from, Vec to, float depth = 0);

}  // namespace sample
