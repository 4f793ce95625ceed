// The vertex function of lit surfaces and of the layers that lie on them.
#include "scene.glsl"
#ifdef VERTEX
out vec3 vNormal;
out vec3 vPosition;
out vec2 vUV;
#ifdef _VCOLOR_ON
out vec4 vColor;
#endif

void main() {
    gl_Position = PlaceVertex();
    vNormal = ToWorldDirection(aNormal.xyz);
    vPosition = (_LocalToWorld * vec4(aPosition, 1.0)).xyz;
    vUV = aUV;
#ifdef _VCOLOR_ON
    vColor = aColor;
#endif
}
#else
in vec3 vNormal;
in vec3 vPosition;
in vec2 vUV;
#ifdef _VCOLOR_ON
in vec4 vColor;
#endif
out vec4 oColor;
#endif
