// The picture behind the scene. Fine grain keeps soft gradients from showing steps; colours that fit are left as they are.
//! name Internal/Background
//! texture _MainTex white
#include "pass.glsl"

#ifdef FRAGMENT
uniform vec4 _Part;  // of the texture: size, lower left corner

float Grain(vec2 place) {
    return fract(52.9829189 * fract(dot(place, vec2(0.06711056, 0.00583715)))) - 0.5;
}

vec4 Texel(ivec2 place) {
    return texelFetch(_MainTex, clamp(place, ivec2(0), textureSize(_MainTex, 0) - 1), 0);
}

// Between the four nearest texels. Some drivers round what they filter themselves to whole steps, which no grain can hide.
vec4 Picture(vec2 place) {
    vec2 texel = place * vec2(textureSize(_MainTex, 0)) - 0.5;
    ivec2 corner = ivec2(floor(texel));
    vec2 rest = texel - floor(texel);
    return mix(mix(Texel(corner), Texel(corner + ivec2(1, 0)), rest.x),
               mix(Texel(corner + ivec2(0, 1)), Texel(corner + ivec2(1, 1)), rest.x), rest.y);
}

void main() {
    vec4 color = Picture(vPlace * _Part.xy + _Part.zw);
    oColor = vec4(color.rgb + Grain(gl_FragCoord.xy) * 0.98 / 255.0, color.a);
}
#endif
