// How much of the sky above each point its surroundings hide, from the depths of the picture. Writes the share of light
// that is left, and the depth for the passes that follow.
//! name Internal/Occlusion
//! texture _Depth white
#include "pass.glsl"
#include "depth-reading.glsl"

#ifdef FRAGMENT
uniform vec4 _Radius;       // in the world; in heights of the picture at distance 1; factor of a second look, 0 for none
uniform vec4 _Counts;       // samples near by, samples in the distance, where that begins, width / height
uniform vec4 _Shape;        // intensity, exponent, angle bias, distance bias
uniform vec4 _Reach;        // 1 / greatest distance
uniform vec4 _Offsets[16];  // inside a circle of radius 1

vec3 PlaceAt(vec2 uv) {
    float distance = ToDistance(texture(_Depth, uv).r);
    return vec3((uv * 2.0 - 1.0) * _Lens.xy * (_Lens.z > 0.5 ? distance : 1.0), distance);
}

// The shorter step of the two sides lies on the same surface.
vec3 Shorter(vec3 back, vec3 forth) {
    return abs(back.z) < abs(forth.z) ? back : forth;
}

float Hidden(vec3 place, vec3 normal, float radius, vec2 turn, int count) {
    float onScreen = min(_Radius.y * radius / (_Lens.z > 0.5 ? place.z : 1.0), 0.25);
    float hidden = 0.0;
    for (int i = 0; i < count; ++i) {
        vec2 offset = _Offsets[i].xy;
        offset = vec2(offset.x * turn.x - offset.y * turn.y, offset.x * turn.y + offset.y * turn.x) * onScreen;
        vec3 towards = PlaceAt(vPlace + offset / vec2(_Counts.w, 1.0)) - place;
        float length2 = dot(towards, towards) + 1e-6;
        float rise = (dot(towards, normal) - _Shape.w * radius) * inversesqrt(length2);
        hidden += max(rise - _Shape.z, 0.0) * max(1.0 - length2 / (radius * radius), 0.0);
    }
    return hidden * 2.0 / float(count);
}

void main() {
    vec2 pixel = 1.0 / vec2(textureSize(_Depth, 0));
    vec3 place = PlaceAt(vPlace);
    vec3 alongX = Shorter(place - PlaceAt(vPlace - vec2(pixel.x, 0.0)), PlaceAt(vPlace + vec2(pixel.x, 0.0)) - place);
    vec3 alongY = Shorter(place - PlaceAt(vPlace - vec2(0.0, pixel.y)), PlaceAt(vPlace + vec2(0.0, pixel.y)) - place);
    vec3 normal = normalize(cross(alongY, alongX));
    // A pattern of 4 x 4 pixels, which the blur averages.
    ivec2 cell = ivec2(gl_FragCoord.xy) & 3;
    float angle = float((cell.x * 4 + cell.y) * 5 & 15) * 0.3926991;
    vec2 turn = vec2(cos(angle), sin(angle));
    int count = int(place.z > _Counts.z ? _Counts.y : _Counts.x);

    float hidden = Hidden(place, normal, _Radius.x, turn, count);
    if (_Radius.z > 0.0) hidden = max(hidden, Hidden(place, normal, _Radius.x * _Radius.z, turn.yx, count));
    float fade = clamp(4.0 - 4.0 * place.z * _Reach.x, 0.0, 1.0);
    float light = pow(clamp(1.0 - _Shape.x * hidden, 0.0, 1.0), _Shape.y);
    oColor = vec4(mix(1.0, light, fade), PackDepth(texture(_Depth, vPlace).r));
}
#endif
