// What lies behind something else: in the colour that marks it elsewhere, only fainter, whatever covers it, and its form
// by more of it where the surface turns away. Nothing is drawn over what is marked.
//! name Custom/Inside
//! color _Color 1 1 1 1
//! queue 4000
//! stencil first
//! state _SrcBlend 5
//! state _DstBlend 10
//! state _ZWrite 0
//! state _ZTest 5
//! state _Cull 2
#include "surface-vertex.glsl"

#ifdef FRAGMENT
void main() {
    vec3 towardsCamera = normalize(_CameraPosition.w > 0.5 ? _CameraPosition.xyz - vPosition : -_CameraForward.xyz);
    float facing = clamp(dot(normalize(vNormal), towardsCamera), 0.0, 1.0);
    vec3 color = (1.4 * _Color.rgb + 0.14) * mix(0.5, 1.0, facing);  // as light as the veil is where nothing covers it
    oColor = vec4(ToScreenColor(color), mix(0.85, 0.7, facing));
}
#endif
