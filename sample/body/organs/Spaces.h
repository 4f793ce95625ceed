// The rooms that the organs of the trunk share.
#pragma once

#include "sculpt/Field.h"

namespace sample {

const Field& ChestRoom();       // within the ribs and the muscles between them
const Field& UnderDiaphragm();  // below the domes; further down it goes on as a column

}  // namespace sample
