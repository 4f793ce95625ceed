// Surfaces of many materials in one drawing, shaded at their vertices, which bring what each is made of (shade.glsl).
//! name Internal/Worn
//! state _SrcBlend 1
//! state _DstBlend 0
//! state _ZWrite 1
//! state _ZTest 4
//! state _Cull 2
#define AT_VERTICES 1
#include "surface-vertex.glsl"
#include "light.glsl"

#ifdef SHADING
Surface Wear() {
    vec4 color = aColor, gloss = aOutline, glow = aTangent;
    Surface surface;
    surface.albedo = ToLinear(color.rgb);
    surface.alpha = color.a;
    surface.specular = ToLinear(gloss.rgb);
    surface.smoothness = gloss.a;
    surface.normal = SurfaceNormal();
    surface.glow = ToLinear(glow.rgb);
    surface.edge = glow.a;
    return surface;
}
#endif
#include "shade.glsl"
