// Where the teeth stand: both jaws are modelled around them.
#pragma once

#include "sculpt/Field.h"

namespace sample {

struct ToothSpot {
  Vec neck;             // middle of the neck, at the edge of the gum
  Vec out, side;        // towards the lip or cheek; along the row, away from the middle
  Vec crown;            // towards the biting edge
  float width, depth;   // of the crown, whole
  float height, root;   // lengths of crown and root
};
// 1 to 8: from the inner incisor to the wisdom tooth, on the left.
ToothSpot Tooth(int number, bool upper);
Field Sockets(bool upper);  // what the left teeth leave open in their jaw

}  // namespace sample
