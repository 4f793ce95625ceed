// What surrounds the scene: a picture of the whole round, or three colours from above to below.
//! name Skybox
//! data _TopColor 0.66 0.68 0.71 1
//! data _HorizonColor 0.50 0.515 0.55 1
//! data _BottomColor 0.33 0.305 0.29 1
//! float _Exposure 1
//! texture _MainTex clear
#include "pass.glsl"

#ifdef FRAGMENT
uniform mat4 _ScreenToDirection;

void main() {
    vec3 direction = normalize((_ScreenToDirection * vec4(vPlace * 2.0 - 1.0, 1.0, 1.0)).xyz);
    vec3 color = direction.y > 0.0 ? mix(_HorizonColor.rgb, _TopColor.rgb, sqrt(direction.y))
                                   : mix(_HorizonColor.rgb, _BottomColor.rgb, sqrt(-direction.y));
    vec2 around = vec2(atan(direction.x, direction.z) / 6.2831853 + 0.5, asin(direction.y) / 3.1415927 + 0.5);
    vec4 picture = textureLod(_MainTex, around, 0.0);
    oColor = vec4(mix(color, picture.rgb, picture.a) * _Exposure, 1.0);
}
#endif
