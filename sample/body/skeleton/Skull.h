// The skull in one piece, without the lower jaw and with the gaps of no suture: to lay something against it.
#pragma once

#include <string>

#include "sculpt/Field.h"

namespace sample {

const Field& WholeSkull();
const Field& BrainRoom();  // its inside
const Field& Orbits();
Field NasalBridge(float thickness);  // its left half, which the nasal bone takes its form from
Field EthmoidPlace();  // what the bones around it leave free
Field PlaceOf(const std::string& bone);  // up to its sutures, also where they cross an opening

// Before the openings are cut into them.
const Field& SolidSkull();
const Field& SolidJaw();

}  // namespace sample
