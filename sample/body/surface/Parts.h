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
Field EarForm();  // the left one
Vec InEar(float x, float y, float z);  // in the plane of the ear: x to the front, y up, z out of the head

// Where many bodies meet, their creases are smoothed away, as far as `reach` to both sides. What stands out is pressed in
// by `deepest` at most, and what is hollow filled by `highest`.
Field PressedSmooth(const Field& body, const Field& where, float reach, float deepest = 0.3f, float highest = 0.3f);

// How a surface bends within `reach`: below 0 in a hollow, above it on a ridge.
float Bend(const Field& form, Vec p, Vec normal, float reach);

// The outer genitals.
Field WithVulva(const Field& skin);
Field ScrotumForm();
float ScrotalFolds(Vec p);  // the finest ones, from -1 to 1
Field GlansForm();
Field PenisForm();
Field WithThroat(const Field& skin);
constexpr float DeepestNeckHollow = 0.6f;
float NeckHollows(Vec p);  // below zero
Field WithSeat(const Field& skin);
// Calf, knee, waist and upper arm: where there is more fat under the skin, and where less.
Field WithContours(const Field& skin);
// Muscles and collar bones, as they show through the skin.
Field WithMuscles(const Field& skin);
// All that lies beneath, softly: where it is nearer to the skin `alone` than around there, this rises.
Field WithFlesh(const Field& skin, const Field& alone);
// A woman's belly, hips and thighs, rounded by the fat under the skin.
Field WithHips(const Field& skin);
// The same seen from the front: one line from her waist to the knee.
Field WithHipLine(const Field& skin);
// The left breast of a woman.
Field BreastForm();

}  // namespace sample
