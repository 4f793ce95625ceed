// Shows areas of flat colour on a lit surface and is clear elsewhere: parts of bones, attachments of muscles, paint.
//! name Regions
//! texture _RegionsTex clear
//! texture _MainTex white
//! texture _BumpMap flat
//! data _ActiveColorToHighlight 0 0 0 0
//! colors _ShownColors 256
//! float _ShownColorsCount 0
//! float _ActiveHighlight 0
//! float _ShowNonHighlightedRegions 1
//! float _HighlightFlickerRatio 0
//! float _BumpScale 1
//! float _BlackIsClear 1
//! float _Strength 0.85
//! global _CompareColorDelta 0.1
//! keyword _NORMALMAP
//! queue 2600
//! state _SrcBlend 5
//! state _DstBlend 10
//! state _ZWrite 0
//! state _ZTest 4
//! state _Cull 2
#include "surface-vertex.glsl"
#include "light.glsl"

#ifdef FRAGMENT
// The same rule as that of the pick under a finger: each channel differs by less than the tolerance.
bool IsSame(vec3 a, vec3 b) {
    return all(lessThan(abs(a - b), vec3(_CompareColorDelta)));
}

bool IsShown(vec3 color) {
    int count = int(_ShownColorsCount);
    for (int i = 0; i < count; ++i)
        if (IsSame(color, _ShownColors[i].rgb)) return true;
    return count == 0;
}

void main() {
    vec4 region = texture(_RegionsTex, vUV);
    bool painted = _BlackIsClear < 0.5;
    if (painted) region.rgb /= max(region.a, 0.004);
    if (region.a < 0.004 || (!painted && region.rgb == vec3(0.0)) || !IsShown(region.rgb)) discard;

    bool isActive = _ActiveHighlight > 0.5 && IsSame(region.rgb, _ActiveColorToHighlight.rgb);
    if (_ActiveHighlight > 0.5 && !isActive && _ShowNonHighlightedRegions < 0.5) discard;

    Surface surface;
    surface.albedo = ToLinear(region.rgb);
    surface.specular = vec3(0.03);
    surface.smoothness = 0.2;
    surface.normal = SurfaceNormal();
    vec3 light = Lit(surface);
    if (isActive) light += (surface.albedo + 0.15) * _HighlightFlickerRatio;
    oColor = vec4(Finish(light), region.a * (painted ? 1.0 : _Strength));
}
#endif
