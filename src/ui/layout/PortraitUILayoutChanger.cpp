/*
 * Switches two sets of spacers by the shape of the screen, again at each change of resolution.
 * Initialize only subscribes, so the first state comes from a call of CheckIfPortraitMode or from
 * the first change.
 */
#include "ui/layout/PortraitUILayoutChanger.h"

#include "common/GlobalState.h"
#include "engine/app/Device.h"
#include "engine/base/Log.h"

namespace atlas {

REGISTER_CLASS(PortraitUILayoutChanger);

void PortraitUILayoutChanger::Initialize() {
    GlobalState::OnResolutionChange().Add(this, [this](const DeltaResolution&) { CheckIfPortraitMode(); });
}

void PortraitUILayoutChanger::CheckIfPortraitMode() {
    // Without portrait spacers the landscape ones are left as they are, too.
    if (_portraitModeSpacers.empty())
        return engine::LogWarning("There are no portraint mode spacers assigned for " + GetNode()->Name() +
                                  " ,check if this is correct");
    // A square screen counts as landscape.
    const bool isPortrait = engine::Device::ScreenWidth() < engine::Device::ScreenHeight();
    for (const auto& spacer : _portraitModeSpacers)
        if (spacer) spacer->SetActive(isPortrait);
    for (const auto& spacer : _landscapeModeSpacers)
        if (spacer) spacer->SetActive(!isPortrait);
}

}  // namespace atlas
