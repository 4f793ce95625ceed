// Smooths stepped edges of a finished picture: mixes along an edge, and only where there is one. With CHANGES it does so
// only where the picture is not what it was before, and takes the rest from one that is smooth already.
//! name Internal/Smooth
//! texture _MainTex white
//! texture _Before white
//! texture _Smooth white
//! keyword CHANGES
#include "pass.glsl"

#ifdef FRAGMENT
// Brightness, and the edges of what stands before nothing.
float Weight(vec4 color) {
    return dot(color, vec4(0.3, 0.59, 0.11, 1.0));
}

// Without a graphics card this takes a fraction of the time that a filtered look-up does.
vec4 Beside(int x, int y) {
    return texelFetch(_MainTex, clamp(ivec2(gl_FragCoord.xy) + ivec2(x, y), ivec2(0), textureSize(_MainTex, 0) - 1), 0);
}

#ifdef CHANGES
bool HasChanged(int x, int y) {
    ivec2 place = clamp(ivec2(gl_FragCoord.xy) + ivec2(x, y), ivec2(0), textureSize(_Before, 0) - 1);
    return texelFetch(_Before, place, 0) != Beside(x, y);
}
#endif

void main() {
    vec2 pixel = 1.0 / vec2(textureSize(_MainTex, 0));
    vec4 center = Beside(0, 0);
    float middle = Weight(center);
    float lowLeft = Weight(Beside(-1, -1));
    float highRight = Weight(Beside(1, 1));
    float highLeft = Weight(Beside(-1, 1));
    float lowRight = Weight(Beside(1, -1));
    float least = min(middle, min(min(lowLeft, highRight), min(highLeft, lowRight)));
    float most = max(middle, max(max(lowLeft, highRight), max(highLeft, lowRight)));

    // Along the edge, further the closer it is to a row or a column.
    vec2 along = vec2(lowLeft + lowRight - highLeft - highRight, lowLeft + highLeft - lowRight - highRight);
    along = vec2(along.x, -along.y);
    float sum = lowLeft + lowRight + highLeft + highRight;
    along /= min(abs(along.x), abs(along.y)) + max(sum * 0.03, 0.008);
    along = clamp(along, -8.0, 8.0) * pixel;

    vec4 near = 0.5 * (texture(_MainTex, vPlace - along / 6.0) + texture(_MainTex, vPlace + along / 6.0));
    vec4 far = 0.5 * near + 0.25 * (texture(_MainTex, vPlace - along * 0.5) + texture(_MainTex, vPlace + along * 0.5));
    float farWeight = Weight(far);
    vec4 smoothed = farWeight < least || farWeight > most ? near : far;  // beyond: it has left the edge
    oColor = most - least > 0.08 ? smoothed : center;
#ifdef CHANGES
    if (!HasChanged(0, 0) && !HasChanged(-1, -1) && !HasChanged(1, 1) && !HasChanged(-1, 1) && !HasChanged(1, -1))
        oColor = texelFetch(_Smooth, ivec2(gl_FragCoord.xy), 0);
#endif
}
#endif
