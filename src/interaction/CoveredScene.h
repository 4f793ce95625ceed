// Whether a message or a panel that fills the screen lies over the scene. Keys then leave alone what nobody sees.
#pragma once

namespace atlas {

bool IsSceneCovered();

}  // namespace atlas
