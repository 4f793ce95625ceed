// The last line of a shader that has a function Wear, which tells what a surface is made of: its colour in the light,
// worked out here or at the vertices; or at each vertex what Wear tells, for worn.glsl.
#ifdef SHADING
vec4 Shade() {
    return Shaded(Wear());
}
#endif
#ifdef WORN
#ifdef VERTEX
uint Packed(vec4 value) {
    uvec4 bytes = uvec4(clamp(value, 0.0, 1.0) * 255.0 + 0.5);
    return bytes.x | bytes.y << 8 | bytes.z << 16 | bytes.w << 24;
}
uvec3 Worn() {
    Surface surface = Wear();
    return uvec3(Packed(vec4(ToScreenColor(surface.albedo), surface.alpha)),
                 Packed(vec4(ToScreenColor(surface.specular), surface.smoothness)),
                 Packed(vec4(ToScreenColor(surface.glow), surface.edge)));
}
#else
void main() {
    oColor = vec4(0.0);
}
#endif
#elif defined(FRAGMENT) && defined(AT_VERTICES)
in vec4 vShade;
void main() {
    oColor = vShade;
}
#elif defined(FRAGMENT)
void main() {
    oColor = Shade();
}
#endif
