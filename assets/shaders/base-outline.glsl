// A drawn look: a few even tones, and ink where the surface turns away.
//! name Custom/Base Outline
//! color _Color 1 1 1 1
//! color _EmissionColor 0 0 0 1
//! data _InkColor 0.12 0.10 0.10 1
//! float _InkWidth 1.3
//! float _BumpScale 1
//! float _Cutoff 0.5
//! texture _MainTex white
//! texture _BumpMap flat
//! keyword _ASYM_ON
//! keyword _COLOR_ON
//! keyword _VCOLOR_ON
//! keyword _ALPHATEST_ON
//! state _SrcBlend 1
//! state _DstBlend 0
//! state _ZWrite 1
//! state _ZTest 4
//! state _Cull 2
#include "surface-vertex.glsl"
#include "light.glsl"

#ifdef FRAGMENT
// How much ink lies here, for a line of this many pixels. Near a contour the square of the facing falls evenly to
// zero, so its slope tells how far that is. What is only a few pixels thick gets less ink, or it would be all ink.
float Ink(float width) {
    float facing = dot(normalize(vNormal), TowardsCamera(vPosition));
    float square = facing * facing;
    float slope = length(vec2(dFdx(square), dFdy(square)));
    float pixelsToContour = square / max(slope, 1e-5);
    return (1.0 - smoothstep(width - 0.8, width + 0.8, pixelsToContour)) * (1.0 - 0.6 * smoothstep(0.1, 0.5, slope));
}

void main() {
    vec4 base = vec4(1.0);
#ifdef _COLOR_ON
    base = texture(_MainTex, vUV);
    base = vec4(ToLinear(base.rgb), base.a) * _Color;
#endif
#ifdef _VCOLOR_ON
    base.rgb *= ToLinear(vColor.rgb);
#endif
#ifdef _ALPHATEST_ON
    if (base.a < _Cutoff) discard;
#endif

    vec3 normal = SurfaceNormal();
    float facing = dot(normal, _LightDirections[0].xyz);
    float tone = mix(0.62, 1.0, smoothstep(-0.02, 0.02, facing)) + 0.14 * smoothstep(0.62, 0.66, facing);
    float width = _InkWidth;
#ifdef _ASYM_ON
    width *= 1.1 - 0.3 * facing;  // heavier on the side away from the light
#endif
    vec3 color = ToScreenColor(min(base.rgb * tone + _EmissionColor.rgb, 1.0));
    float ink = Ink(width) * _InkColor.a;
    oColor = vec4(mix(color, _InkColor.rgb, ink), mix(_Color.a, 1.0, ink));
}
#endif
