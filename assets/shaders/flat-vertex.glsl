// The vertex function of everything that is not lit.
#include "scene.glsl"
#ifdef VERTEX
out vec2 vUV;
out vec4 vColor;

void main() {
    gl_Position = PlaceVertex();
    vUV = aUV;
    vColor = aColor;
}
#else
in vec2 vUV;
in vec4 vColor;
out vec4 oColor;
#endif
