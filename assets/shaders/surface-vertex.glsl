// The vertex function of lit surfaces and of the layers that lie on them. A shader that defines AT_VERTICES before
// this file has its function Shade called for each vertex, and the pixels only mix the results.
#include "scene.glsl"
#ifdef DRAFT
#undef _NORMALMAP
#endif
#if defined(AT_VERTICES)
#define Sample(picture) textureLod(picture, vUV, 2.0)
#define PASSED
#elif defined(VERTEX)
#define PASSED out
#else
#define Sample(picture) texture(picture, vUV)
#define PASSED in
#endif
#if defined(AT_VERTICES) == defined(VERTEX)
#define SHADING 1
#endif

PASSED vec3 vNormal;
PASSED vec3 vPosition;
PASSED vec2 vUV;
#ifdef _NORMALMAP
PASSED vec4 vTangent;
#endif
#ifdef _VCOLOR_ON
PASSED vec4 vColor;
#endif

#ifdef VERTEX
#ifdef WORN
flat out uvec3 vWorn;
uvec3 Worn();
#elif defined(AT_VERTICES)
out vec4 vShade;
vec4 Shade();
#endif

void main() {
    gl_Position = PlaceVertex();
    vNormal = ToWorldDirection(aNormal.xyz);
    vPosition = (_LocalToWorld * vec4(aPosition, 1.0)).xyz;
#ifdef RECESS
    if (RECESS > 0.0) {
        vec3 way = _CameraPosition.w > 0.5 ? normalize(vPosition - _CameraPosition.xyz) : _CameraForward.xyz;
        vec4 behind = _ViewProjection * vec4(vPosition + way * RECESS, 1.0);
        gl_Position.z = behind.z / behind.w * gl_Position.w;
    }
#endif
    vUV = aUV;
#ifdef _NORMALMAP
    vTangent = vec4(mat3(_LocalToWorld) * aTangent.xyz, aTangent.w > 0.0 ? _NormalToWorld[0].w : -_NormalToWorld[0].w);
#endif
#ifdef _VCOLOR_ON
    vColor = aColor;
#endif
#ifdef WORN
    vWorn = Worn();
#elif defined(AT_VERTICES)
    vShade = Shade();
#endif
}
#else
out vec4 oColor;
#endif
