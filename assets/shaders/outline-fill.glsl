// The mesh pushed out on the screen, where no mesh is marked. The width is in percent of the picture's height.
//! name Custom/Outline Fill
//! data _OutlineColor 1 1 1 1
//! float _OutlineWidth 0.4
//! queue 4000
//! stencil unmarked
//! state _SrcBlend 5
//! state _DstBlend 10
//! state _ZWrite 0
//! state _ZTest 8
//! state _Cull 0
#include "scene.glsl"

#ifdef VERTEX
void main() {
    vec4 place = PlaceVertex();
    vec2 outwards = (_ViewProjection * vec4(ToWorldDirection(aOutline.xyz), 0.0)).xy * _ScreenSize.xy;
    outwards *= inversesqrt(max(dot(outwards, outwards), 1e-12));
    place.xy += outwards * _ScreenSize.zw * (_OutlineWidth * 0.02 * _ScreenSize.y * place.w);
    gl_Position = place;
}
#else
out vec4 oColor;
void main() {
    oColor = vec4(min(_OutlineColor.rgb, 1.0), _OutlineColor.a);
}
#endif
