// The colours of the vertices, for lines.
//! name Lines
//! data _TintColor 1 1 1 1
//! queue 3000
//! state _SrcBlend 5
//! state _DstBlend 10
//! state _ZWrite 0
//! state _ZTest 4
//! state _Cull 0
#include "flat-vertex.glsl"

#ifdef FRAGMENT
void main() {
    oColor = vColor * _TintColor;
}
#endif
