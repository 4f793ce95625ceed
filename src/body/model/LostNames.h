// For the log: what the tables of the content database name, and neither the model nor another table answers to. The
// row would do nothing, as if all were right.
#pragma once

#include "body/model/BodyModel.h"

namespace atlas {

void TellLostNames(const BodyModel& body);

}  // namespace atlas
