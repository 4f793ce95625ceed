//! name Somavista/Highlight
#include "overlay.glsl"
