// The rooms that the organs of the trunk share.
#pragma once

#include "sculpt/Field.h"

namespace sample {

const Field& ChestRoom();       // within the ribs and the muscles between them
const Field& UnderDiaphragm();  // below the domes; further down it goes on as a column

inline constexpr float BellyWall = 2.3f;  // from the skin to the back of the straight muscle

}  // namespace sample
