//! name Somavista/Highlight Always
#include "overlay.glsl"
//! state _ZTest 8
