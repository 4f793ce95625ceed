// How surfaces answer light. Everything here is linear until Finish.
#ifdef SHADING
uniform samplerCube _Reflections;

vec3 TowardsCamera(vec3 position) {
    return normalize(_CameraPosition.w > 0.5 ? _CameraPosition.xyz - position : -_CameraForward.xyz);
}

// Turned to whoever looks, on surfaces that are seen from both sides.
vec3 Facing(vec3 normal) {
#ifdef AT_VERTICES
    return normal;
#else
    return gl_FrontFacing ? normal : -normal;
#endif
}

// The normal at this place, tilted by "_BumpMap" where the material has one. RELIEF_SOFTNESS smooths the map, in halvings
// of its size.
#ifndef RELIEF_SOFTNESS
#define RELIEF_SOFTNESS 0.0
#endif
vec3 SurfaceNormal() {
    vec3 normal = normalize(vNormal);
#ifdef _NORMALMAP
    vec3 tangent = vTangent.xyz - normal * dot(normal, vTangent.xyz);
    float length2 = dot(tangent, tangent);
    vec3 tilt = texture(_BumpMap, vUV, RELIEF_SOFTNESS).xyz * 2.0 - 1.0;
    if (length2 > 1e-12) {  // a mesh without places for pictures has no relief
        tangent *= inversesqrt(length2);
        vec2 aside = tilt.xy * _BumpScale;
        normal = normalize(tangent * aside.x + cross(normal, tangent) * (aside.y * vTangent.w) + normal * tilt.z);
    }
#endif
    return Facing(normal);
}

vec3 AmbientLight(vec3 n) {
    vec3 light = _Ambient[0].rgb + _Ambient[1].rgb * n.x + _Ambient[2].rgb * n.y + _Ambient[3].rgb * n.z;
    light += _Ambient[4].rgb * (n.x * n.y) + _Ambient[5].rgb * (n.y * n.z) + _Ambient[6].rgb * (n.x * n.z);
    light += _Ambient[7].rgb * (n.z * n.z) + _Ambient[8].rgb * (n.x * n.x - n.y * n.y);
    return max(light, 0.0);
}

#ifdef SHADOWS
uniform highp sampler2DShadow _ShadowMap;

// Looks a little above the surface, so that it does not shade itself: the more, the more the light grazes it.
float Shadow(vec3 position) {
    vec3 normal = Facing(normalize(vNormal));
    vec3 across = cross(normal, _LightDirections[0].xyz);
    float grazing = dot(across, across) * dot(across, across);
    vec3 above = position + normal * (_LightCounts.w * (2.0 + 10.0 * grazing));
    vec3 place = (_WorldToShadow * vec4(above, 1.0)).xyz - vec3(0.0, 0.0, 0.0002);
    // A studio light is wide, and its shadows have soft edges.
    const float reach = 7.0 / 2048.0;  // seven texels of the fine map, whichever is in use
    float lit = 0.0;
    for (int i = 0; i < 4; ++i)
        lit += 0.25 * textureLod(_ShadowMap, place + vec3((vec2(i & 1, i >> 1) * 2.0 - 1.0) * reach, 0.0), 0.0);
    // Only the edge is looked at more closely, or it would show the steps of the map.
#ifdef AT_VERTICES
    const int looks = 4;
#else
    const int looks = 6;
#endif
    if (lit > 0.0 && lit < 1.0) {
        lit = 0.0;
        for (int i = 0; i < looks * looks; ++i) {
            vec2 aside = vec2(i % looks, i / looks) * (2.0 / float(looks - 1)) - 1.0;
            lit += textureLod(_ShadowMap, place + vec3(aside * reach, 0.0), 0.0) / float(looks * looks);
        }
    }
    return lit;
}
#endif

struct Surface {
    vec3 albedo;
    vec3 specular;
    float smoothness;
    vec3 normal;
    vec3 glow;
    float alpha;
    float edge;  // how dense it is where it turns away
};

// Tissue lets light in a little: it comes out again beyond the edge of the shade, and furthest what the tissue swallows
// least. So skin glows red there, and bone stays pale.
vec3 Wrap(vec3 albedo) {
    float red = max(albedo.r - albedo.b, 0.0);
    return 0.17 + 2.8 * albedo.r * red * red * vec3(1.0, 0.8, 0.72);
}
// A wide light has no sharp end on a round form: it fades away.
const float Fading = 0.04;

vec3 Lit(Surface surface) {
    vec3 view = TowardsCamera(vPosition);
    float roughness = (1.0 - surface.smoothness) * (1.0 - surface.smoothness);
    float roughness2 = max(roughness * roughness, 0.002);
    vec3 diffuse = vec3(0.0), specular = vec3(0.0);
    vec3 wrap = Wrap(surface.albedo);
    for (int i = 0; i < LIGHTS; ++i) {
        vec3 towards = _LightDirections[i].xyz;
        vec3 halfway = normalize(towards + view);
        float facing = dot(surface.normal, towards);
        float nh = clamp(dot(surface.normal, halfway), 0.0, 1.0);
        float lh = clamp(dot(towards, halfway), 0.0, 1.0);
        float spread = nh * nh * (roughness2 - 1.0) + 1.00001;
        float gloss = roughness2 / (max(0.1, lh * lh) * (roughness * 4.0 + 2.0) * spread * spread);
        vec3 color = _LightColors[i].rgb;
#ifdef SHADOWS
        if (i == 0) color *= mix(0.4 + 0.6 * wrap, vec3(1.0), Shadow(vPosition));  // nothing lies wholly in the shade
#endif
        vec3 open = (facing + wrap) / (1.0 + wrap);
        diffuse += color * 0.5 * (open + sqrt(open * open + Fading));
        specular += color * (gloss * clamp(facing, 0.0, 1.0));
    }
    vec3 ambient = AmbientLight(surface.normal);
#ifdef DRAFT
    vec3 mirrored = ambient;  // tissue mirrors so dimly that this will do
#else
    float blur = (1.0 - surface.smoothness) * _LightCounts.y;
    vec3 mirrored = ToLinear(textureLod(_Reflections, reflect(-view, surface.normal), blur).rgb);
#endif
    float grazing = 1.0 - clamp(dot(surface.normal, view), 0.0, 1.0);
    grazing *= grazing;
    grazing *= grazing;
    vec3 mirror = mix(surface.specular, max(vec3(surface.smoothness), surface.specular), grazing);
    // At a grazing look tissue mostly mirrors tissue beside it.
    mirrored *= mix(vec3(1.0), surface.albedo / max(surface.albedo.r, max(surface.albedo.g, surface.albedo.b) + 1e-3), grazing);
    return surface.albedo * (diffuse + ambient) + surface.specular * specular + mirrored * mirror * _LightCounts.z;
}

// A gentle curve that keeps bright places from burning out, and the colours of the screen.
vec3 Finish(vec3 light) {
    return ToScreenColor(light * inversesqrt(1.0 + light * light * 0.55));
}

vec4 Shaded(Surface surface) {
    vec3 light = Lit(surface) + surface.glow;
    float edge = 1.0 - clamp(dot(normalize(vNormal), TowardsCamera(vPosition)), 0.0, 1.0);
    return vec4(Finish(light), mix(surface.alpha, 1.0, surface.edge * edge * edge));
}
#endif
