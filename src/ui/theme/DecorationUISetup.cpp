/*
 * Finds the scene's setup and hands out its colours, or shared default ones where the scene has no
 * setup or the setup no colours. An update with start set has Decoration take its values and then
 * repaint.
 */
#include "ui/theme/DecorationUISetup.h"

#include "engine/base/Single.h"
#include "engine/io/Resources.h"
#include "engine/render/Camera.h"
#include "engine/scene/Scene.h"
#include "engine/text/TextStyleSheet.h"

namespace atlas {

REGISTER_CLASS(DecorationUISetup);

namespace {

struct DefaultTheme {
    std::shared_ptr<ColorSetup> colors = engine::Resources::Load<ColorSetup>("themes/light");
    DefaultTheme() {
        // Keeps the pointer non-null, since PresentColors dereferences it unchecked.
        if (!colors) colors = std::make_shared<ColorSetup>();
    }
};

}  // namespace

DecorationUISetup* DecorationUISetup::Instance() {
    static engine::Ref<DecorationUISetup> instance;
    if (!instance) instance = engine::FindFirst<DecorationUISetup>(true);
    return instance;
}

const ColorSetup& DecorationUISetup::PresentColors() {
    const DecorationUISetup* setup = Instance();
    return setup && setup->colorSetup ? *setup->colorSetup : *engine::Single<DefaultTheme>::Instance().colors;
}

void DecorationUISetup::OnUpdate() {
    // Clears the flag before the work, so later frames return here until start is set again.
    if (!std::exchange(start, false)) return;
    Decoration::Instance().SetValues();
    Decoration::Instance().DecorateAll();
}

}  // namespace atlas
