// Darkens the picture. Each pixel takes from the coarser occlusion what belongs to its own surface.
//! name Internal/Occlusion Apply
//! texture _Occlusion white
//! texture _Depth white
#include "pass.glsl"
#include "depth-reading.glsl"

#ifdef FRAGMENT
uniform vec4 _Radius;

void main() {
    ivec2 size = textureSize(_Occlusion, 0);
    vec2 place = vPlace * vec2(size) - 0.5;
    ivec2 corner = ivec2(floor(place));
    vec2 share = place - vec2(corner);
    float distance = ToDistance(texelFetch(_Depth, ivec2(gl_FragCoord.xy), 0).r);
    vec2 sum = vec2(0.0);
    for (int i = 0; i < 4; ++i) {
        ivec2 step = ivec2(i & 1, i >> 1);
        vec4 near = texelFetch(_Occlusion, clamp(corner + step, ivec2(0), size - 1), 0);
        vec2 weight = mix(1.0 - share, share, vec2(step));
        float apart = abs(ToDistance(UnpackDepth(near.yzw)) - distance);
        sum += vec2(near.x, 1.0) * (weight.x * weight.y + 0.001) * max(1.0 - apart / _Radius.x, 0.001);
    }
    float light = sum.x / sum.y;
    // Light that is thrown to and fro in a hollow takes on the warm colour of tissue.
    oColor = vec4(light * vec3(1.0, 1.0, 1.0) + (1.0 - light) * light * vec3(0.10, 0.03, 0.0), 1.0);
}
#endif
