// The colours by which lists mark structures. The program takes them from the numbers of the rows: each turns the hue
// by the golden angle.
#pragma once

#include "database/Atlas.h"

namespace sample {

constexpr int ListColours = 377;
constexpr double GoldenAngle = 2.39996323;  // radians

// Gives each structure a part of the circle of hues, so that those that lie beside another one, and stand in one list,
// can be told apart.
void ChooseHues(std::vector<Entry>& entries);
// The next number after this one whose row gets such a hue.
int NextNumber(int last, const Entry& entry);

}  // namespace sample
