// Nothing but depth, for shadows.
//! name Internal/Depth
//! state _Cull 0
#include "scene.glsl"

#ifdef VERTEX
void main() {
    gl_Position = PlaceVertex();
}
#else
void main() {}
#endif
