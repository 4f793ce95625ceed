// A lit veil of one colour: what a structure wears over itself while it is selected or coloured, and in place of itself
// while it is faded. Its edges are denser than its middle, as those of glass, so that shapes behind shapes stay clear.
//! name Custom/Veil
//! color _Color 1 1 1 0.5
//! color _EmissionColor 0 0 0 1
//! float _Wash 1              how much of the texture's colour is washed out; its light and dark stay
//! float _Edge 0              how dense the edges are
//! float _Glossiness 0.3
//! float _BumpScale 1
//! float _BumpSoftness 0      in halvings of the map's size
//! texture _MainTex white
//! texture _BumpMap flat
//! keyword _NORMALMAP
//! keyword _EMISSION
//! queue 3000
//! state _SrcBlend 5
//! state _DstBlend 10
//! state _ZWrite 0
//! state _ZTest 4
//! state _Cull 2
#if defined(WORN) || defined(COARSE)
#define AT_VERTICES 1
#endif
#define RELIEF_SOFTNESS _BumpSoftness
#include "surface-vertex.glsl"
#include "light.glsl"

#ifdef SHADING
Surface Wear() {
    vec3 base = ToLinear(Sample(_MainTex).rgb);
    float lightness = 0.35 + 0.75 * sqrt(dot(base, vec3(0.3, 0.5, 0.2)));
    Surface surface;
    surface.albedo = mix(base, vec3(lightness), _Wash) * _Color.rgb;
    surface.specular = vec3(0.03);
    surface.smoothness = _Glossiness;
    surface.normal = SurfaceNormal();
    surface.alpha = _Color.a;
    surface.edge = _Edge;
    surface.glow = vec3(0.0);
#ifdef _EMISSION
    surface.glow = _EmissionColor.rgb * lightness;
#endif
    return surface;
}
#endif
#include "shade.glsl"
