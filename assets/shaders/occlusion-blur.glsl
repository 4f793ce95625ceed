// Averages the pattern of 4 x 4 pixels along a row or a column, but not across the edges of things. Where nothing is,
// it goes on as beside it, so that the finer pixels of an edge find what belongs to them.
//! name Internal/Occlusion Blur
//! texture _Occlusion white
#include "pass.glsl"
#include "depth-reading.glsl"

#ifdef FRAGMENT
uniform vec4 _Radius;
uniform vec4 _Direction;  // one pixel along the row or the column

float IsNothing(float depth) {
    return step(0.999999, depth);
}

void main() {
    ivec2 last = textureSize(_Occlusion, 0) - 1;
    ivec2 here = ivec2(gl_FragCoord.xy), along = ivec2(_Direction.xy);
    vec4 center = texelFetch(_Occlusion, here, 0);
    float depth = UnpackDepth(center.yzw), distance = ToDistance(depth);
    vec2 sum = vec2(center.x, 1.0) * 0.001;
    for (int i = -4; i < 4; ++i) {
        vec4 near = texelFetch(_Occlusion, clamp(here + along * i, ivec2(0), last), 0);
        float nearDepth = UnpackDepth(near.yzw);
        float isSame = max(1.0 - abs(ToDistance(nearDepth) - distance) / _Radius.x, 0.0);
        sum += vec2(near.x, 1.0) * mix(isSame, 1.0 - IsNothing(nearDepth), IsNothing(depth));
    }
    oColor = vec4(sum.x / sum.y, center.yzw);
}
#endif
