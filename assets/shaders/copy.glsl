//! name Internal/Copy
//! texture _MainTex white
#include "pass.glsl"

#ifdef FRAGMENT
uniform vec4 _Part;  // of the texture: size, lower left corner

void main() {
    oColor = texture(_MainTex, vPlace * _Part.xy + _Part.zw);
}
#endif
