// Darkens the picture.
//! name Internal/Occlusion Apply
//! texture _Occlusion white
#include "pass.glsl"

#ifdef FRAGMENT
// What tissue throws back, by which light that goes to and fro in a hollow brightens and warms it again.
const vec3 Albedo = vec3(0.7, 0.56, 0.46);

void main() {
    float light = texture(_Occlusion, vPlace).r;
    vec3 a = 2.0404 * Albedo - 0.3324, b = 0.6417 - 4.7951 * Albedo, c = 2.7552 * Albedo + 0.6903;
    oColor = vec4(max(vec3(light), ((light * a + b) * light + c) * light), 1.0);
}
#endif
