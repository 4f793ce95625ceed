// Nothing but depth, for shadows.
//! name Internal/Depth
#include "scene.glsl"

#ifdef VERTEX
void main() {
    gl_Position = PlaceVertex();
}
#else
void main() {}
#endif
