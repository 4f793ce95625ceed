// What lies behind something else, faintly: in the colour that it wears where nothing covers it, and its form by more of
// it where the surface turns away. Nothing is drawn over what is marked.
//! name Custom/Inside
//! color _Color 1 1 1 1
//! color _VeilColor 1 1 1 0.8    how much of its own colour it hides
//! texture _MainTex white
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
    vec3 color = ToLinear(texture(_MainTex, vUV).rgb) * _Color.rgb;
    float lightness = 0.35 + 0.75 * sqrt(dot(color, vec3(0.3, 0.5, 0.2)));
    color = mix(color, lightness * ToLinear(_VeilColor.rgb), _VeilColor.a) * mix(0.35, 1.0, facing);
    oColor = vec4(ToScreenColor(min(color, 1.0)), mix(0.75, 0.55, facing));
}
#endif
