// A clear plane through the body: what of it lies in the body or behind it is fainter.
//! covered
#include "surface.glsl"
//! name Custom/Section
