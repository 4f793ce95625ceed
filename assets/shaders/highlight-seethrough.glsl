// Full where nothing lies in front, faint where something does.
//! name Somavista/Highlight Seethrough
//! covered
#include "overlay.glsl"
