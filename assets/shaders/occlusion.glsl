// How much of the sky above each point its surroundings hide, from the depths of the picture. Writes the share of light
// that is left, and the depth for the blur.
//! name Internal/Occlusion
//! texture _Depth white
//! keyword TWICE
#include "pass.glsl"
#include "depth-reading.glsl"

#ifdef FRAGMENT
const int Samples = 8;

uniform vec4 _Radius;       // in the world; in heights of the picture at distance 1; factor for a second look; growth
uniform vec4 _Shape;        // intensity, exponent, angle bias, distance bias
uniform vec4 _Reach;        // 1 / greatest distance
uniform vec4 _Offsets[Samples];  // inside a circle of radius 1

// A texel's place in the camera's space; beyond the borders that of its mirror image.
vec3 PlaceAt(ivec2 texel) {
    ivec2 size = textureSize(_Depth, 0);
    texel = size - 1 - abs(size - 1 - abs(texel));
    float distance = ToDistance(texelFetch(_Depth, texel, 0).r);
    vec2 onScreen = (vec2(texel) + 0.5) / vec2(size) * 2.0 - 1.0;
    return vec3((onScreen * _Lens.xy + _LensShift.xy) * (_Lens.z > 0.5 ? distance : 1.0), distance);
}

// The shorter step of the two sides lies on the same surface.
vec3 Shorter(vec3 back, vec3 forth) {
    return abs(back.z) < abs(forth.z) ? back : forth;
}

float Hidden(ivec2 texel, vec3 place, vec3 normal, float radius, vec2 turn) {
    float onScreen = min(_Radius.y * radius / (_Lens.z > 0.5 ? place.z : 1.0), 0.25) * float(textureSize(_Depth, 0).y);
    float hidden = 0.0;
    for (int i = 0; i < Samples; ++i) {
        vec2 offset = _Offsets[i].xy;
        offset = vec2(offset.x * turn.x - offset.y * turn.y, offset.x * turn.y + offset.y * turn.x) * onScreen;
        vec3 towards = PlaceAt(texel + ivec2(round(offset))) - place;
        float length2 = dot(towards, towards) + 1e-6;
        float rise = (dot(towards, normal) - _Shape.w * radius) * inversesqrt(length2);
        hidden += max(rise - _Shape.z, 0.0) * max(1.0 - length2 / (radius * radius), 0.0);
    }
    return hidden * 2.0 / float(Samples);
}

void main() {
    ivec2 texel = ivec2(gl_FragCoord.xy) * 2;
    vec3 place = PlaceAt(texel);
    vec3 alongX = Shorter(place - PlaceAt(texel - ivec2(2, 0)), PlaceAt(texel + ivec2(2, 0)) - place);
    vec3 alongY = Shorter(place - PlaceAt(texel - ivec2(0, 2)), PlaceAt(texel + ivec2(0, 2)) - place);
    vec3 normal = normalize(cross(alongY, alongX));
    // A pattern of 4 x 4 pixels, which the blur averages.
    ivec2 cell = ivec2(gl_FragCoord.xy) & 3;
    float angle = float((cell.x * 4 + cell.y) * 5 & 15) * 0.3926991;
    vec2 turn = vec2(cos(angle), sin(angle)) * (0.75 + float((cell.y * 4 + cell.x) * 7 & 15) * 0.03);

    float radius = _Radius.x * max(place.z * _Radius.w, 1.0);
    float hidden = Hidden(texel, place, normal, radius, turn);
#ifdef TWICE
    hidden = max(hidden, Hidden(texel, place, normal, radius * _Radius.z, turn.yx));
#endif
    float fade = clamp(4.0 - 4.0 * place.z * _Reach.x, 0.0, 1.0);
    // Some light reaches every hollow: none is black.
    float light = exp(-_Shape.x * hidden * _Shape.y);
    oColor = vec4(mix(1.0, light, fade), PackDepth(texelFetch(_Depth, texel, 0).r));
}
#endif
