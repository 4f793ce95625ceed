// The last line of a shader that has a function Shade: its colour, worked out here or at the vertices.
#if defined(FRAGMENT) && defined(AT_VERTICES)
in vec4 vShade;
void main() {
    oColor = vShade;
}
#elif defined(FRAGMENT)
void main() {
    oColor = Shade();
}
#endif
