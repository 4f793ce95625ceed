// A visual style: the background, the light, the colours of the interface and the materials of the body. Its node's
// name is its identity in the settings and in bookmarks.
#pragma once

#include <memory>
#include <string>

#include "engine/render/CubeMap.h"
#include "engine/render/Light.h"
#include "engine/render/Material.h"
#include "engine/render/SceneLighting.h"
#include "engine/render/Texture.h"
#include "engine/scene/Component.h"
#include "engine/text/TextStyleSheet.h"
#include "ui/theme/ColorSetup.h"

namespace atlas {

class EnvironmentStyle : public engine::Component, public IColorStyle {
public:
    static constexpr std::string_view ResourcesEnvironmentStylesPath = "styles";

    std::string StyleName;  // the folder of its materials below "styles"; empty: the default ones
    std::shared_ptr<engine::Texture> backgroundImage;
    engine::Ref<engine::Light> directionalLight;  // the first one of the scene when there is none

    std::shared_ptr<engine::Material> EL_Skybox;
    engine::AmbientSource EL_AmbientSource = engine::AmbientSource::Skybox;
    float EL_AmbientIntenstiy = 1;
    engine::ReflectionSource EL_ReflectionSource = engine::ReflectionSource::Skybox;
    std::shared_ptr<engine::CubeMap> EL_Reflection_CubeMap;
    float EL_ReflectionIntensity = 1;
    int EL_ReflectionBounces = 1;

    engine::Vector3 DL_Position{0};
    engine::Vector3 DL_Rotation{0};
    engine::Vector3 DL_Scale{1};
    engine::Color DL_Color = engine::White;
    float DL_Intensity = 1;
    float DL_BounceIntenstiy = 1;

    std::shared_ptr<ColorSetup> colorSetup;  // of the interface: "themes/dark"
    std::shared_ptr<engine::TextStyleSheet> richTextStyleSheet;
    std::shared_ptr<engine::Material> SkeletalPartsSurfacesMaterial;  // may be absent

    const std::string& Name() const { return GetNode()->Name(); }
    std::string GetResourcesPath() const;
    engine::Light* GetDirectionalLight() const;
    const ColorSetup& Colors() const override;

    // Pushes the style into the scene.
    void ModifyUISetup() const;
    void ModifySceneLighting() const;
    void ModifySceneDirectionalLighting() const;
    // For authoring: takes everything from the scene as it is now.
    void PrefillWithSceneSetup();

    BOOST_DESCRIBE_CLASS(EnvironmentStyle, (engine::Component),
                         (StyleName, backgroundImage, directionalLight, EL_Skybox, EL_AmbientSource,
                          EL_AmbientIntenstiy, EL_ReflectionSource, EL_Reflection_CubeMap, EL_ReflectionIntensity,
                          EL_ReflectionBounces, DL_Position, DL_Rotation, DL_Scale, DL_Color, DL_Intensity,
                          DL_BounceIntenstiy, colorSetup, richTextStyleSheet, SkeletalPartsSurfacesMaterial),
                         (), ())
};

}  // namespace atlas
