// The usual forms of ligaments.
#pragma once

#include "sculpt/Paint.h"

namespace sample {

// Cells for what is as thin as a ligament, or its edges fray.
inline constexpr float Fine = 0.06f;
// Capsules that go all round a joint are woven without a direction.
Painter Film();

// A flat band through points; `side` is the direction of its width. Widths and thickness are whole.
Field Band(const std::vector<Vec>& points, float firstWidth, float lastWidth, float thickness, Vec side);
// A capsule that is open at both ends, where it holds on to the bones and sinks into them. It also goes over what lies `within` it.
Field Sleeve(const std::vector<Station>& stations, float thickness, Vec side, const Field& within = {});
// The body, without the bones and what lies close to them.
Field Capsular(const Field& body, const std::vector<const char*>& bones, float slack = 0.08f);

}  // namespace sample
