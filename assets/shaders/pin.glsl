// A disc that fills a square, for the heads of the pins on a bone. The tint counts twice: mid grey is white.
//! name Pin
//! data _TintColor 0.5 0.5 0.5 1
//! queue 3100
//! state _SrcBlend 5
//! state _DstBlend 10
//! state _ZWrite 0
//! state _ZTest 4
//! state _Cull 0
#include "flat-vertex.glsl"

#ifdef FRAGMENT
void main() {
    float radius = length(vUV - 0.5) * 2.0;
    float inside = clamp((1.0 - radius) / fwidth(radius), 0.0, 1.0);
    oColor = vec4(min(_TintColor.rgb * 2.0, 1.0), _TintColor.a * inside);
}
#endif
