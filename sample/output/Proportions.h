// The finished body is drawn into its proportions as one piece: bones, muscles, vessels and skin move together, so who
// lies beside whom stays as it is. Everything before that, tables and examination included, knows the places as they
// are modelled.
#pragma once

#include "sculpt/Mesh.h"

namespace sample {

Vec InProportion(Vec place);
Mesh InProportion(Mesh mesh);

}  // namespace sample
