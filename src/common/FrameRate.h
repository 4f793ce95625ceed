// How many pictures a second the program aims at.
#pragma once

namespace atlas {

inline constexpr int TARGET_FRAME_RATE = 60;

}  // namespace atlas
