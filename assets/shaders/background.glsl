// The picture behind the scene. Fine grain keeps soft gradients from showing steps; colours that fit are left as they are.
//! name Internal/Background
//! texture _MainTex white
#include "pass.glsl"

#ifdef FRAGMENT
uniform vec4 _Part;  // of the texture: size, lower left corner

float Grain(vec2 place) {
    return fract(52.9829189 * fract(dot(place, vec2(0.06711056, 0.00583715)))) - 0.5;
}

void main() {
    vec4 color = texture(_MainTex, vPlace * _Part.xy + _Part.zw);
    oColor = vec4(color.rgb + Grain(gl_FragCoord.xy) * 0.98 / 255.0, color.a);
}
#endif
