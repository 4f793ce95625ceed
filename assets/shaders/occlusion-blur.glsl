// Averages the pattern of 4 x 4 pixels, but not across the edges of things.
//! name Internal/Occlusion Blur
//! texture _Occlusion white
#include "pass.glsl"
#include "depth-reading.glsl"

#ifdef FRAGMENT
uniform vec4 _Radius;

void main() {
    ivec2 last = textureSize(_Occlusion, 0) - 1;
    ivec2 here = ivec2(gl_FragCoord.xy);
    vec4 center = texelFetch(_Occlusion, here, 0);
    float distance = ToDistance(UnpackDepth(center.yzw));
    vec2 sum = vec2(center.x, 1.0) * 0.001;
    for (int y = -2; y < 2; ++y)
        for (int x = -2; x < 2; ++x) {
            vec4 near = texelFetch(_Occlusion, clamp(here + ivec2(x, y), ivec2(0), last), 0);
            float apart = abs(ToDistance(UnpackDepth(near.yzw)) - distance);
            sum += vec2(near.x, 1.0) * max(1.0 - apart / _Radius.x, 0.0);
        }
    oColor = vec4(sum.x / sum.y, center.yzw);
}
#endif
