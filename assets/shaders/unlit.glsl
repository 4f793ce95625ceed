// A picture in its own colours, seen from both sides: pins, sprites, the painting canvas.
//! name Unlit
//! texture _MainTex white
//! texture _MaskTex white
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
    oColor = texture(_MainTex, vUV) * _TintColor;
    oColor.a *= texture(_MaskTex, vUV).a;
}
#endif
