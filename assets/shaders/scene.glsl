// What every shader in a scene knows: the camera, the lights, the object. All surfaces share the vertex function below,
// so that the layers of one mesh land on exactly the same depths.
layout(std140) uniform CameraValues {
    mat4 _ViewProjection;
    vec4 _CameraPosition;     // w: 1 for a perspective, 0 for parallel rays
    vec4 _CameraForward;
    vec4 _ScreenSize;         // pixels, and 1 / pixels
    vec4 _Ambient[9];         // light from all around, by direction
    vec4 _LightCounts;        // lights, smoothest reflection level, strength of reflections, grain of shadows
    vec4 _LightDirections[8]; // towards the light
    vec4 _LightColors[8];
    mat4 _WorldToShadow;
};
layout(std140) uniform ObjectValues {
    mat4 _LocalToWorld;
    vec4 _NormalToWorld[3];   // the first one's w is -1 for a mirrored object
};

#ifdef VERTEX
layout(location = 0) in vec3 aPosition;
layout(location = 1) in vec4 aNormal;
layout(location = 2) in vec2 aUV;
layout(location = 3) in vec4 aColor;
layout(location = 4) in vec4 aOutline;
layout(location = 5) in vec4 aTangent;
invariant gl_Position;

vec3 ToWorldDirection(vec3 direction) {
    return mat3(_NormalToWorld[0].xyz, _NormalToWorld[1].xyz, _NormalToWorld[2].xyz) * direction;
}

vec4 PlaceVertex() {
    return _ViewProjection * (_LocalToWorld * vec4(aPosition, 1.0));
}
#endif

vec3 ToLinear(vec3 color) {
    return color * (color * (color * 0.305306011 + 0.682171111) + 0.012522878);
}
vec3 ToScreenColor(vec3 light) {
    return max(1.055 * pow(max(light, 0.0), vec3(0.416666667)) - 0.055, 0.0);
}
