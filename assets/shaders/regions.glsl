// Shows areas of flat colour on a lit surface and is clear elsewhere: parts of bones, attachments of muscles, paint.
//! name Regions
//! texture _RegionsTex clear
//! texture _MainTex white
//! texture _BumpMap flat
//! data _ActiveColorToHighlight 0 0 0 0
//! colors _ShownColors 256
//! float _ShownColorsCount 0
//! float _ShownSide 0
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

// The colour of an area; black where there is none.
vec3 AreaAt(ivec2 texel) {
    vec4 area = texelFetch(_RegionsTex, clamp(texel, ivec2(0), textureSize(_RegionsTex, 0) - 1), 0);
    return area.a < 0.004 ? vec3(0.0) : area.rgb;
}

// Two areas that meet near this pixel, and how much of it the second one covers.
struct Border {
    vec3 here, beside;
    float share;
};

// From near, the corners of the texels would be seen as saw-teeth. So the border runs where the texels around that belong
// to the one area weigh as much as those of the other.
Border FindBorder() {
    vec2 place = vUV * vec2(textureSize(_RegionsTex, 0));
    float texelsPerPixel = max(length(dFdx(place)), length(dFdy(place)));
    ivec2 middle = ivec2(floor(place));
    Border border = Border(AreaAt(middle), vec3(0.0), 0.0);
    vec3 near[9];
    bool isFlat = true;
    for (int i = 0; i < 9; ++i) {
        near[i] = AreaAt(middle + ivec2(i % 3, i / 3) - 1);
        isFlat = isFlat && near[i] == border.here;
    }
    if (isFlat) return border;

    float weights[9] = float[](0.0, 0.0, 0.0, 0.0, 0.0, 0.0, 0.0, 0.0, 0.0), all = 0.0;
    for (int i = 0; i < 25; ++i) {
        ivec2 texel = middle + ivec2(i % 5, i / 5) - 2;
        vec2 aside = vec2(texel) + 0.5 - place;
        float weight = exp(-0.5 * dot(aside, aside));
        vec3 area = AreaAt(texel);
        all += weight;
        for (int j = 0; j < 9; ++j)
            if (near[j] == area) weights[j] += weight;
    }
    int first = 0;
    for (int i = 1; i < 9; ++i)
        if (weights[i] > weights[first]) first = i;
    border.here = near[first];
    float second = 0.0;
    for (int i = 0; i < 9; ++i)
        if (near[i] != border.here && weights[i] > second) {
            second = weights[i];
            border.beside = near[i];
        }
    const float Steepness = 0.8;  // of the difference of weights, for each texel away from a straight border
    float pixelsAway = (weights[first] - second) / (all * Steepness * texelsPerPixel);
    border.share = clamp(0.5 - 0.5 * pixelsAway, 0.0, 0.5);
    return border;
}

// How strongly an area is seen: not at all where there is none, or none that is to be shown.
float StrengthOf(vec3 color) {
    if (color == vec3(0.0) || !IsShown(color)) return 0.0;
    bool isOther = _ActiveHighlight > 0.5 && !IsSame(color, _ActiveColorToHighlight.rgb);
    const float Beside = 0.3;  // among fifty others, the chosen one is the one that is seen
    return !isOther ? _Strength : _ShowNonHighlightedRegions < 0.5 ? 0.0 : Beside * _Strength;
}

float IsActive(vec3 color) {
    return _ActiveHighlight > 0.5 && IsSame(color, _ActiveColorToHighlight.rgb) ? 1.0 : 0.0;
}

// Along the x axis of the object, whose middle is that of the body.
bool IsOnShownSide() {
    return _ShownSide * dot(vPosition - _LocalToWorld[3].xyz, _LocalToWorld[0].xyz) >= 0.0;
}

void main() {
    if (!IsOnShownSide()) discard;
    vec3 albedo;
    float alpha, glow;
    if (_BlackIsClear < 0.5) {  // paint
        vec4 paint = texture(_RegionsTex, vUV);
        paint.rgb /= max(paint.a, 0.004);
        albedo = ToLinear(paint.rgb);
        alpha = paint.a;
        glow = 0.0;
    } else {
        Border border = FindBorder();
        float here = StrengthOf(border.here) * (1.0 - border.share), beside = 0.0;
        if (border.share > 0.0) beside = StrengthOf(border.beside) * border.share;
        alpha = here + beside;
        float share = beside / max(alpha, 0.004);
        albedo = mix(ToLinear(border.here), ToLinear(border.beside), share);
        glow = mix(IsActive(border.here), IsActive(border.beside), share);
    }
    if (alpha < 0.004) discard;

    Surface surface;
    surface.albedo = albedo;
    surface.specular = vec3(0.03);
    surface.smoothness = 0.2;
    surface.normal = SurfaceNormal();
    vec3 light = Lit(surface) + glow * (albedo + 0.15) * _HighlightFlickerRatio;
    oColor = vec4(Finish(light), alpha);
}
#endif
