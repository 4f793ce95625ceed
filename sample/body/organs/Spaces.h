// The rooms that the organs of the trunk share.
#pragma once

#include "sculpt/Field.h"

namespace sample {

const Field& ChestRoom();       // within the ribs and the muscles between them
const Field& UnderDiaphragm();  // below the domes; further down it goes on as a column
const Field& BellyRoom();       // under the diaphragm, within the muscles of the belly, in front of the spine

}  // namespace sample
