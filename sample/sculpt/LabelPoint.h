// Where the label of a structure points.
#pragma once

#include "sculpt/Build.h"

namespace sample {

struct LabelPoint {
    Vec at;
    bool isMiddle;  // of the structure's box: there the program points by itself
    float off;      // centimetres between the point and the structure
};

// The middle, if it lies inside the mesh. Else the place on it that is nearest to the middle and can be seen from the
// direction, if there is one. Of what branches, as a vessel, a place on the thickest part that is seen: the trunk. The
// right side of the body uses the mirrored point; where its structure has another shape, `right` is that one, mirrored
// to the left.
LabelPoint LabelPointOf(const Mesh& mesh, const Mesh* right, Vec seenFrom, bool isBranched);

}  // namespace sample
