// The smooth, bluish white cartilage where bones meet in a joint. It is only painted.
#pragma once

#include <functional>
#include <string>
#include <vector>

#include "sculpt/Paint.h"

namespace sample {

// Above 0 on the joint's face; its border lies at 0. Centimetres, roughly.
using Facet = std::function<float(Vec p, Vec normal)>;

// Over the colours of that bone, or over those of a painter of its own.
Painter WithFacets(const std::string& bone, Facet facet, Painter plain = {});

// Where the bone looks at one of these others from no farther than that.
Facet FacingBones(std::vector<std::string> others, float farthest);
Facet Either(Facet a, Facet b);
// What lies within several borders: the corners between them are round.
float WithinAll(std::initializer_list<float> borders);

}  // namespace sample
