// Distances from the camera out of the depths of a picture.
#ifdef FRAGMENT
uniform vec4 _LensShift;  // where the picture's middle looks, at distance 1
uniform vec4 _Lens;   // half the picture's width and height, at distance 1 for a perspective; 1 for a perspective
uniform vec4 _Range;  // from a stored depth to a distance

float ToDistance(float depth) {
    return _Lens.z > 0.5 ? _Range.x / (_Range.y - depth) : _Range.x + _Range.y * depth;
}

// A depth in three bytes.
vec3 PackDepth(float depth) {
    vec3 bytes = fract(min(depth, 0.9999999) * vec3(1.0, 255.0, 65025.0));
    return bytes - bytes.yzz * vec3(1.0 / 255.0, 1.0 / 255.0, 0.0);
}
float UnpackDepth(vec3 bytes) {
    return dot(bytes, vec3(1.0, 1.0 / 255.0, 1.0 / 65025.0));
}
#endif
