// The vertex function of everything that covers the whole picture: one triangle, made without any vertices.
#ifdef VERTEX
out vec2 vPlace;
void main() {
    vPlace = vec2(gl_VertexID == 2 ? 2.0 : 0.0, gl_VertexID == 1 ? 2.0 : 0.0);
    gl_Position = vec4(vPlace * 2.0 - 1.0, 1.0, 1.0);
}
#else
in vec2 vPlace;
out vec4 oColor;
#endif
