// The interface's triangles, in the colours of the screen.
//! name Internal/Canvas
//! texture _MainTex white
//! keyword MASK
//! keyword PREMULTIPLIED
uniform vec4 _PixelToClip;

#ifdef VERTEX
layout(location = 0) in vec2 aPosition;
layout(location = 1) in vec2 aUV;
layout(location = 2) in vec4 aColor;
out vec2 vUV;
out vec4 vColor;
void main() {
    gl_Position = vec4(aPosition * _PixelToClip.xy + _PixelToClip.zw, 0.0, 1.0);
    vUV = aUV;
    vColor = aColor;
}
#else
in vec2 vUV;
in vec4 vColor;
out vec4 oColor;
void main() {
    vec4 texel = texture(_MainTex, vUV);
#ifdef MASK
    oColor = vec4(vColor.rgb, vColor.a * texel.a);
#else
    oColor = texel * vColor;
#endif
#ifdef PREMULTIPLIED
    oColor.rgb *= vColor.a;
#endif
}
#endif
