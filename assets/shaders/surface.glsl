//! name Surface
//! color _Color 1 1 1 1
//! color _EmissionColor 0 0 0 1
//! color _SpecColor 0.2 0.2 0.2 1
//! float _Glossiness 0.3
//! float _BumpScale 1
//! float _BumpSoftness 0      in halvings of the map's size
//! float _Cutoff 0.5
//! float _Recess 0            how much further away it lies for what is in the same place, which covers it
//! texture _MainTex white
//! texture _BumpMap flat
//! texture _SpecGlossMap white
//! keyword _NORMALMAP
//! keyword _SPECGLOSSMAP
//! keyword _EMISSION
//! keyword _ALPHATEST_ON
//! keyword _ALPHABLEND_ON
//! keyword _ALPHAPREMULTIPLY_ON
//! state _Mode 0
//! state _SrcBlend 1
//! state _DstBlend 0
//! state _ZWrite 1
//! state _ZTest 4
//! state _Cull 2
#if defined(WORN) || (defined(COARSE) && !defined(_ALPHATEST_ON))
#define AT_VERTICES 1
#endif
#define RELIEF_SOFTNESS _BumpSoftness
#define RECESS _Recess
#include "surface-vertex.glsl"
#include "light.glsl"

#ifdef SHADING
Surface Wear() {
    vec4 base = Sample(_MainTex);
    base = vec4(ToLinear(base.rgb), base.a) * _Color;
#ifdef _ALPHATEST_ON
    if (base.a < _Cutoff) discard;
#endif

    Surface surface;
    surface.albedo = base.rgb;
    surface.specular = _SpecColor.rgb;
    surface.smoothness = _Glossiness;
#ifdef _SPECGLOSSMAP
    vec4 gloss = Sample(_SpecGlossMap);
    surface.specular = ToLinear(gloss.rgb);
    surface.smoothness = gloss.a * _Glossiness;
#endif
    surface.normal = SurfaceNormal();

    surface.alpha = 1.0;
    surface.edge = 0.0;
#if defined(_ALPHABLEND_ON) || defined(_ALPHAPREMULTIPLY_ON)
    surface.alpha = base.a;
#endif
#ifdef _ALPHAPREMULTIPLY_ON
    surface.albedo *= surface.alpha;
#endif
    surface.glow = vec3(0.0);
#ifdef _EMISSION
    surface.glow = _EmissionColor.rgb;
#endif
    return surface;
}
#endif
#include "shade.glsl"
