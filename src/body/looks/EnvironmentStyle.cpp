/*
 * Carries a style's stored values into the camera, the interface, the scene's lighting and its
 * directional light, and reads the same values back for authoring. Each of the three Modify
 * methods handles its own part, and PrefillWithSceneSetup is the reverse of them together. The
 * style's light and colours may be absent, and then the scene's light and the present colours
 * stand in.
 */
#include "body/looks/EnvironmentStyle.h"

#include "common/GlobalState.h"
#include "engine/base/Log.h"
#include "engine/base/Text.h"
#include "engine/render/Camera.h"
#include "engine/scene/Scene.h"
#include "ui/theme/Decoration.h"
#include "ui/theme/DecorationUISetup.h"

namespace atlas {

REGISTER_CLASS(EnvironmentStyle);

// A style named "dark" gives "styles/dark". Without a name the result is empty and not "styles/",
// so callers can test it for emptiness.
std::string EnvironmentStyle::GetResourcesPath() const {
    return StyleName.empty() ? "" : engine::Format("{0}/{1}", ResourcesEnvironmentStylesPath, StyleName);
}

// Both the writing and the reading of the DL_ values go through here, so they concern the same
// light. Null when the scene has none either.
engine::Light* EnvironmentStyle::GetDirectionalLight() const {
    return directionalLight ? directionalLight.Get() : engine::FindFirst<engine::Light>(true);
}

const ColorSetup& EnvironmentStyle::Colors() const {
    return colorSetup ? *colorSetup : DecorationUISetup::PresentColors();
}

void EnvironmentStyle::ModifyUISetup() const {
    if (engine::Camera* camera = GlobalState::MainCamera()) camera->SetBackgroundPicture(backgroundImage);
    const ColorSetup& colors = Colors();
    engine::LogInfo([&] {
        return engine::Format("colors: {0} - {1} - {2}", colors.ButtonTintSource.ToHex(),
                              colors.ButtonTintNormal.ToHex(), colors.ButtonTintSelected.ToHex());
    });
    if (DecorationUISetup* setup = DecorationUISetup::Instance()) {
        // A style without colours leaves those of the setup in place, while the style sheet is
        // handed over even when it is null.
        if (colorSetup) setup->colorSetup = colorSetup;
        setup->richTextStyleSheet = richTextStyleSheet;
    }
    Decoration::Instance().SetValues();
    Decoration::Instance().DecorateAll();
}

// Only writes the values. ChangeStyle calls SceneLighting::Update after the materials have been
// replaced.
void EnvironmentStyle::ModifySceneLighting() const {
    engine::LightingValues& values = engine::SceneLighting::Values();
    values.skybox = EL_Skybox;
    values.ambientSource = EL_AmbientSource;
    values.ambientIntensity = EL_AmbientIntenstiy;
    values.reflectionSource = EL_ReflectionSource;
    values.reflectionCubeMap = EL_Reflection_CubeMap;
    values.reflectionIntensity = EL_ReflectionIntensity;
    values.reflectionBounces = EL_ReflectionBounces;
}

void EnvironmentStyle::ModifySceneDirectionalLighting() const {
    engine::Light* light = GetDirectionalLight();
    if (!light) return;
    light->GetNode()->SetLocalPosition(DL_Position);
    light->GetNode()->SetLocalEuler(DL_Rotation);
    light->GetNode()->SetLocalScale(DL_Scale);
    light->SetColor(DL_Color);
    light->SetIntensity(DL_Intensity);
    light->SetBounceIntensity(DL_BounceIntenstiy);
}

void EnvironmentStyle::PrefillWithSceneSetup() {
    if (const engine::Camera* camera = GlobalState::MainCamera()) backgroundImage = camera->BackgroundPicture();
    // A new object and not the setup's own pointer, so that replacing colours in the style does
    // not reach into the interface's setup.
    colorSetup = std::make_shared<ColorSetup>(DecorationUISetup::PresentColors());
    if (const DecorationUISetup* setup = DecorationUISetup::Instance()) richTextStyleSheet = setup->richTextStyleSheet;
    const engine::LightingValues& values = engine::SceneLighting::Values();
    EL_Skybox = values.skybox;
    EL_AmbientSource = values.ambientSource;
    EL_AmbientIntenstiy = values.ambientIntensity;
    EL_ReflectionSource = values.reflectionSource;
    EL_Reflection_CubeMap = values.reflectionCubeMap;
    EL_ReflectionIntensity = values.reflectionIntensity;
    EL_ReflectionBounces = values.reflectionBounces;
    const engine::Light* light = GetDirectionalLight();
    // Without a light the DL_ values stay as they were; all the others have been taken by now.
    if (!light) return;
    DL_Position = light->GetNode()->LocalPosition();
    DL_Rotation = light->GetNode()->LocalEuler();
    DL_Scale = light->GetNode()->LocalScale();
    DL_Color = light->GetColor();
    DL_Intensity = light->Intensity();
    DL_BounceIntenstiy = light->BounceIntensity();
}

}  // namespace atlas
