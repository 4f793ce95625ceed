// A picture in its own colours, seen from both sides: pins, lines, the sides of the cube. The mask is a second picture
// that lies over the first.
//! name Unlit
//! texture _MainTex white
//! texture _MaskTex clear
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
    vec4 picture = texture(_MainTex, vUV) * _TintColor;
    vec4 mask = texture(_MaskTex, vUV);
    float alpha = mask.a + picture.a * (1.0 - mask.a);
    vec3 color = mask.rgb * mask.a + picture.rgb * (picture.a * (1.0 - mask.a));
    oColor = vec4(color / max(alpha, 0.001), alpha);
}
#endif
