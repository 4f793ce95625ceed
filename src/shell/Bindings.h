// Connects the parts of the program that only know each other by small interfaces. Once, when the program has started
// and before any scene is loaded.
#pragma once

namespace atlas {

void BindEverything();

}  // namespace atlas
