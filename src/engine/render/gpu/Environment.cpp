/*
 * Works out the light that reaches surfaces from all around: soft ambient light as nine
 * coefficients of spherical harmonics, and reflections as a cube map whose smaller levels are
 * blurrier. Refresh draws the sky into six small images and derives both from them, but only when
 * the last result no longer holds. Fill calls it first, adds the lights of the moment to a copy,
 * and puts the result into the camera's values for the shaders. Drawing and uploading need the
 * graphics context.
 */
#include "engine/render/gpu/Environment.h"

#include <epoxy/gl.h>

#include "engine/base/Single.h"
#include "engine/render/CubeMap.h"
#include "engine/render/Light.h"
#include "engine/render/Material.h"
#include "engine/render/QualitySettings.h"
#include "engine/render/SceneLighting.h"
#include "engine/render/Versions.h"
#include "engine/render/gpu/GpuState.h"
#include "engine/render/gpu/MaterialState.h"
#include "engine/render/gpu/ScreenPass.h"
#include "engine/render/gpu/TargetBuffers.h"
#include "engine/scene/Node.h"

namespace engine {

namespace {

constexpr int ReflectionSize = 32;
// Halving 32 down to 1 takes exactly six levels. The two constants have to change together, as the
// filter with levels needs a complete chain.
constexpr int ReflectionLevels = 6;

// The spherical harmonics up to the second order, with the factors left out that belong to a whole order.
std::array<float, 9> HarmonicsAt(Vector3 d) {
    // The direction has to be of length 1. The order of the nine is also that of Spread and of the
    // factors in Fill; number 7 is the one with the constant part.
    return {0.282095f,
            0.488603f * d.x,
            0.488603f * d.y,
            0.488603f * d.z,
            1.092548f * d.x * d.y,
            1.092548f * d.y * d.z,
            1.092548f * d.x * d.z,
            0.315392f * (3 * d.z * d.z - 1),
            0.546274f * (d.x * d.x - d.y * d.y)};
}

// How much of each order reaches a matt surface.
constexpr std::array<float, 9> Spread{1, 2 / 3.0f, 2 / 3.0f, 2 / 3.0f, 0.25f, 0.25f, 0.25f, 0.25f, 0.25f};

// How brightly a light of intensity 1 shines on a white surface that faces it.
constexpr float LightStrength = 1.5f;
// How much of it comes back softly from where it goes.
constexpr float BouncedShare = 0.2f;

Vector3 ToVector(Color color) { return {color.r, color.g, color.b}; }

// Renders the sky as the camera would see it in the six directions.
CubeMap DrawSky(const std::shared_ptr<Material>& skybox) {
    static const auto studio = std::make_shared<Material>("Skybox", "Studio");
    const FrameKeeper keeper;
    TargetBuffers target(ReflectionSize, ReflectionSize, {.depth = false});
    std::array<Image, 6> sides;
    for (int side = 0; side < 6; ++side) {
        target.Begin(1, false);
        const unsigned program = MaterialState::Use(skybox ? *skybox : *studio);
        const Vector3 middle = CubeMap::Direction(side, 0, 0);
        const Vector3 right = CubeMap::Direction(side, 1, 0) - middle, up = CubeMap::Direction(side, 0, 1) - middle;
        // Takes the screen place (x, y) to middle + x * right + y * up. The third column is zero,
        // so depth has no influence.
        const Matrix4 toDirection(Vector4(right, 0), Vector4(up, 0), Vector4(0), Vector4(middle, 0));
        glUniformMatrix4fv(glGetUniformLocation(program, "_ScreenToDirection"), 1, GL_FALSE, &toDirection[0][0]);
        ScreenPass::DrawEverywhere();
        sides[static_cast<std::size_t>(side)] = target.Read(0, 0, ReflectionSize, ReflectionSize);
    }
    return CubeMap(std::move(sides), "sky");
}

// With the share in w, a weighted sum of such lights also carries the sum of its weights.
struct SkyPoint {
    Vector3 direction;
    Vector4 light;  // times its share of the round; the share is in w
};

std::vector<SkyPoint> PointsOf(const CubeMap& surroundings) {
    std::vector<SkyPoint> points;
    CubeMap::ForEachDirection(12, [&](Vector3 direction, float share) {
        // Linear, because light can only be added up correctly that way.
        points.push_back({direction, Vector4(ToVector(surroundings.At(direction).ToLinear()), 1) * share});
    });
    return points;
}

// One side of a level. Each smaller level is blurred more, as rougher surfaces mirror.
Image ReflectionSide(const CubeMap& surroundings, const std::vector<SkyPoint>& points, int side, int level) {
    const int size = ReflectionSize >> level;
    // Falls to a quarter with each level: 100 at level 1, about 0.4 at level 5. For a point whose
    // cosine to the center is 0.99, the weight is exp(-1), about 0.37, at level 1 but almost 1 at
    // level 5, where nearly the whole round flows together.
    const float sharpness = 400.0f / static_cast<float>(1 << 2 * level);
    Image image(size, size);
    for (int y = 0; y < size; ++y)
        for (int x = 0; x < size; ++x) {
            const auto place = [&](int at) {
                // The middle of a pixel, from -1 to 1 across the side: of 16 pixels, the first
                // lies at -0.9375 and the last at 0.9375.
                return (static_cast<float>(at) + 0.5f) / static_cast<float>(size) * 2 - 1;
            };
            const Vector3 center = glm::normalize(CubeMap::Direction(side, place(x), place(y)));
            // The sharpest level is copied as it is, without a detour through linear light.
            if (level == 0) {
                image.At(x, y) = surroundings.At(center).To32();
                continue;
            }
            Vector4 sum(0);
            for (const SkyPoint& point : points)
                sum += point.light * std::exp(sharpness * (glm::dot(point.direction, center) - 1));
            // Dividing by the summed weights keeps an even sky at the same brightness on every
            // level.
            image.At(x, y) = Color(sum.x / sum.w, sum.y / sum.w, sum.z / sum.w).ToSRGB().To32();
        }
    return image;
}

}  // namespace

Environment& Environment::Instance() { return Single<Environment>::Instance(); }

// The direction is the one that the light comes from. Contributions simply add up, so sky and
// lights can be entered one after the other.
void Environment::AddAmbient(Harmonics& ambient, Vector3 direction, Vector3 light) {
    const auto harmonics = HarmonicsAt(direction);
    for (std::size_t i = 0; i < 9; ++i) ambient[i] += light * harmonics[i] * Spread[i];
}

void Environment::UploadReflections(const CubeMap& surroundings) {
    if (!_reflections.IsValid()) _reflections = GpuObject(GpuKind::Texture);
    GpuState::BindTexture(ScratchUnit, GL_TEXTURE_CUBE_MAP, _reflections.Name());
    const auto points = PointsOf(surroundings);
    for (int level = 0; level < ReflectionLevels; ++level)
        for (int side = 0; side < 6; ++side) {
            // Every side of every level has to be supplied, or the texture is incomplete and
            // cannot be sampled with levels.
            const Image image = ReflectionSide(surroundings, points, side, level);
            glTexImage2D(GL_TEXTURE_CUBE_MAP_POSITIVE_X + static_cast<GLenum>(side), level, GL_RGBA8, image.Width(),
                         image.Height(), 0, GL_RGBA, GL_UNSIGNED_BYTE, image.Pixels().data());
        }
    glTexParameteri(GL_TEXTURE_CUBE_MAP, GL_TEXTURE_MIN_FILTER, GL_LINEAR_MIPMAP_LINEAR);
    glTexParameteri(GL_TEXTURE_CUBE_MAP, GL_TEXTURE_MAG_FILTER, GL_LINEAR);
}

void Environment::Refresh() {
    // A texture that is no longer valid forces the work even when the values have not changed.
    if (_isCurrent && _reflections.IsValid()) return;
    _isCurrent = true;
    _version = NextVersion();
    const LightingValues& values = SceneLighting::Values();
    const CubeMap sky = DrawSky(values.skybox);
    _ambient = {};
    // A plain color goes into the first coefficient alone, which has no direction. It is divided
    // by 0.282095 because Fill multiplies by that again: 0.5 becomes about 1.77 and reaches the
    // shader as 0.5.
    if (values.ambientSource == AmbientSource::Skybox)
        for (const SkyPoint& point : PointsOf(sky))
            AddAmbient(_ambient, point.direction, Vector3(point.light) * values.ambientIntensity);
    else
        _ambient[0] = ToVector(values.ambientColor.ToLinear()) * values.ambientIntensity / 0.282095f;
    // Without a cube map of its own, the scene mirrors the sky even if that source is chosen.
    const bool ownReflections = values.reflectionSource == ReflectionSource::CubeMap && values.reflectionCubeMap;
    UploadReflections(ownReflections ? *values.reflectionCubeMap : sky);
    // Each further bounce brings half of what the one before did.
    _reflectionIntensity =
        values.reflectionIntensity * (2 - std::exp2(1.0f - static_cast<float>(std::max(values.reflectionBounces, 0))));
}

void Environment::Fill(CameraValues& values) {
    Refresh();
    // A copy, since the bounced light below would otherwise pile up in the kept ambient with every
    // call.
    Harmonics ambient = _ambient;
    auto lights = Light::Enabled();
    // Lights beyond the limit are dropped entirely, their bounced light included. A negative
    // setting counts as 0.
    lights.resize(std::min(
        lights.size(), static_cast<std::size_t>(std::clamp(QualitySettings::Values().pixelLightCount, 0, MostLights))));
    for (std::size_t i = 0; i < lights.size(); ++i) {
        const Vector3 direction = lights[i]->GetNode()->ForwardAxis();
        const Vector3 color = ToVector(lights[i]->GetColor().ToLinear()) * lights[i]->Intensity() * LightStrength;
        // The shaders get the direction towards the light, so it is reversed. The bounced light
        // comes from the opposite side, where the light goes, and takes the direction as it is.
        values.lightDirections[i] = Vector4(-direction, 0);
        values.lightColors[i] = Vector4(color, 0);
        AddAmbient(ambient, direction, color * lights[i]->BounceIntensity() * BouncedShare);
    }

    // As factors of the plain products of coordinates that the shaders multiply.
    constexpr std::array<float, 9> factors{0.282095f, 0.488603f, 0.488603f, 0.488603f, 1.092548f,
                                           1.092548f, 1.092548f, 0.946176f, 0.546274f};
    for (std::size_t i = 0; i < 9; ++i) values.ambient[i] = Vector4(ambient[i] * factors[i], 0);
    // The term 0.315392 * (3zz - 1) is split: 0.946176 is three times that factor and goes with
    // zz, while the part without a coordinate is taken off the constant here.
    values.ambient[0] -= Vector4(ambient[7] * 0.315392f, 0);
    // The second value is the number of the last level, 5. The intensity already includes the
    // bounces: 0, 1 and 2 of them scale it by 0, 1 and 1.5, and more approach 2.
    values.lightCounts = {lights.size(), ReflectionLevels - 1, _reflectionIntensity, 0};
    GpuState::BindTexture(ReflectionUnit, GL_TEXTURE_CUBE_MAP, _reflections.Name());
}

}  // namespace engine
