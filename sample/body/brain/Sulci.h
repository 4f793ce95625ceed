// The named furrows of the left hemisphere, and the borders of its lobes, which follow them.
#pragma once

#include "body/brain/Furrows.h"

namespace sample {

const Furrows& Sulci();  // all, with the nameless ones between them

// How far a place lies from a border, roughly.
float BeforeCentral(Vec p);           // in front of the central sulcus
float AboveLateral(Vec p);            // above the lateral sulcus and the line that carries it on
float BeforeParietoOccipital(Vec p);  // in front of that sulcus and the line down to the notch in the lower border

}  // namespace sample
