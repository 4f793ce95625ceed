// Marks where a mesh is, so that its outline stays outside.
//! name Custom/Outline Mask
//! queue 4000
//! stencil mark
//! state _ZWrite 0
//! state _ZTest 8
//! state _Cull 0
#include "flat-vertex.glsl"

#ifdef FRAGMENT
void main() {
    oColor = vec4(0.0);
}
#endif
