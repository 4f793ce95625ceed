// One colour over a mesh. Each pixel is tinted once, however often the mesh covers it.
//! data _Color 1 1 1 0.5
//! queue 4000
//! stencil once
//! state _SrcBlend 5
//! state _DstBlend 10
//! state _ZWrite 0
//! state _ZTest 4
//! state _Cull 0
#include "flat-vertex.glsl"

#ifdef FRAGMENT
#ifdef COVERED
const float Strength = 0.45;
#else
const float Strength = 1.0;
#endif

void main() {
    oColor = vec4(_Color.rgb, _Color.a * Strength);
}
#endif
