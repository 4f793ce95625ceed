#include "ui/layout/UIResolutionController.h"

#include "common/GlobalState.h"
#include "engine/app/Device.h"
#include "engine/ui/Canvas.h"
#include "engine/ui/CanvasScaler.h"
#include "ui/layout/UprightPlace.h"

namespace atlas {

using engine::CanvasScaler;
using engine::Device;

REGISTER_CLASS(UIResolutionController);

namespace {

constexpr std::int64_t LargeScreenPixels = 2048 * 1536;

// On large screens a unit is about as long as it is on a tablet, in steps that keep lines sharp. Many displays do not
// tell their true density, so it also grows with the screen and with the scale of the desktop: a unit never has fewer
// pixels than at 1920 by 1080, and the layout always has the room that it is made for.
float PixelFactorOfDisplay(engine::Vector2 layout) {
    constexpr float DotsPerUnit = 132, Step = 0.25f, Least = 1.5f, MostUnitsAcross = 1080;
    const float shortSide = static_cast<float>(std::min(Device::ScreenWidth(), Device::ScreenHeight()));
    const float wanted = std::max(
        {Device::Facts().dotsPerInch / DotsPerUnit, shortSide / MostUnitsAcross, Device::Facts().desktopScale});
    const float roomiest = std::floor(shortSide / layout.y / Step) * Step;
    return std::max(Least, std::min(std::round(wanted / Step) * Step, roomiest));
}

}  // namespace

void UIResolutionController::Initialize(engine::Canvas* tabletCanvas, engine::Canvas* phoneCanvas,
                                        engine::Canvas* mainCanvas) {
    _tabletCanvas = tabletCanvas;
    _phoneCanvas = phoneCanvas;
    _mainCanvas = mainCanvas;
    GlobalState::OnResolutionChange().RemoveAllOf(this);
    GlobalState::OnResolutionChange().Add(this, [this](const DeltaResolution&) { SetupCanvas(); });
    if (GlobalState::IsPhone()) Device::SetOrientation(engine::Orientation::Portrait);
    SetupCanvas();
}

void UIResolutionController::SetupCanvas() {
    const bool isPhone = GlobalState::IsPhone();
    if (_phoneCanvas) _phoneCanvas->GetNode()->SetActive(isPhone);
    if (_tabletCanvas) _tabletCanvas->GetNode()->SetActive(!isPhone);

    auto* scaler = _mainCanvas ? _mainCanvas->Get<CanvasScaler>() : nullptr;
    if (!scaler) return;
    const bool isLarge = std::int64_t{Device::ScreenWidth()} * Device::ScreenHeight() >= LargeScreenPixels;
    if (isPhone || !isLarge) {
        scaler->SetMode(engine::ScaleMode::ScaleWithScreenSize);
        const engine::Vector2 turned{_tabletResolution.y, _tabletResolution.x};
        scaler->SetReferenceResolution(isPhone ? _phoneResolution : IsScreenUpright() ? turned : _tabletResolution);
        scaler->SetMatch(isPhone ? 0 : 0.75f);
    } else {
        scaler->SetMode(engine::ScaleMode::ConstantPixelSize);
        scaler->SetPixelFactor(PixelFactorOfDisplay(_tabletResolution));
    }
}

}  // namespace atlas
