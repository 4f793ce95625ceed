// Averages the pattern of 4 x 4 pixels along a row or a column, but not across the edges of things.
//! name Internal/Occlusion Blur
//! texture _Occlusion white
#include "pass.glsl"
#include "depth-reading.glsl"

#ifdef FRAGMENT
uniform vec4 _Radius;
uniform vec4 _Direction;  // one pixel along the row or the column

void main() {
    ivec2 last = textureSize(_Occlusion, 0) - 1;
    ivec2 here = ivec2(gl_FragCoord.xy), along = ivec2(_Direction.xy);
    vec4 center = texelFetch(_Occlusion, here, 0);
    float distance = ToDistance(UnpackDepth(center.yzw));
    vec2 sum = vec2(center.x, 1.0) * 0.001;
    for (int i = -4; i < 4; ++i) {
        vec4 near = texelFetch(_Occlusion, clamp(here + along * i, ivec2(0), last), 0);
        float apart = abs(ToDistance(UnpackDepth(near.yzw)) - distance);
        sum += vec2(near.x, 1.0) * max(1.0 - apart / _Radius.x, 0.0);
    }
    oColor = vec4(sum.x / sum.y, center.yzw);
}
#endif
