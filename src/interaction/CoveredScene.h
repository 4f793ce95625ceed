// Whether a message, a form or a panel that fills the screen lies over the scene. Keys and double taps then leave alone
// what nobody sees.
#pragma once

namespace atlas {

bool IsSceneCovered();

}  // namespace atlas
