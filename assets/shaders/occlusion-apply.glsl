// Darkens the picture.
//! name Internal/Occlusion Apply
//! texture _Occlusion white
#include "pass.glsl"

#ifdef FRAGMENT
void main() {
    float light = texture(_Occlusion, vPlace).r;
    // Light that is thrown to and fro in a hollow takes on the warm colour of tissue.
    oColor = vec4(light + (1.0 - light) * light * vec3(0.14, 0.04, 0.0), 1.0);
}
#endif
