// The vertex function of lit surfaces and of the layers that lie on them.
#include "scene.glsl"
#ifdef VERTEX
out vec3 vNormal;
out vec3 vPosition;
out vec2 vUV;
#ifdef _NORMALMAP
out vec4 vTangent;
#endif
#ifdef _VCOLOR_ON
out vec4 vColor;
#endif

void main() {
    gl_Position = PlaceVertex();
    vNormal = ToWorldDirection(aNormal.xyz);
    vPosition = (_LocalToWorld * vec4(aPosition, 1.0)).xyz;
    vUV = aUV;
#ifdef _NORMALMAP
    vTangent = vec4(mat3(_LocalToWorld) * aTangent.xyz, aTangent.w > 0.0 ? _NormalToWorld[0].w : -_NormalToWorld[0].w);
#endif
#ifdef _VCOLOR_ON
    vColor = aColor;
#endif
}
#else
in vec3 vNormal;
in vec3 vPosition;
in vec2 vUV;
#ifdef _NORMALMAP
in vec4 vTangent;
#endif
#ifdef _VCOLOR_ON
in vec4 vColor;
#endif
out vec4 oColor;
#endif
