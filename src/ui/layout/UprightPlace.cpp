/*
 * Swaps a rect between two places when the screen turns. FollowScreen runs at creation and at each
 * change of resolution; _isUpright tells which place the rect has now, and begins with the one for
 * a lying screen.
 */
#include "ui/layout/UprightPlace.h"

#include "common/GlobalState.h"
#include "engine/app/Device.h"
#include "engine/ui/RectTransform.h"

namespace atlas {

REGISTER_CLASS(UprightPlace);

bool IsScreenUpright() { return engine::Device::ScreenWidth() < engine::Device::ScreenHeight(); }

// An infinite x marks a field as left out; y is not looked at.
static bool IsGiven(engine::Vector2 field) { return std::isfinite(field.x); }

void UprightPlace::OnCreated() {
    GlobalState::OnResolutionChange().Add(this, [this](const DeltaResolution&) { FollowScreen(); });
    FollowScreen();
}

void UprightPlace::FollowScreen() {
    // Without this, a change of resolution that is no turn would swap the places back.
    if (_isUpright == IsScreenUpright()) return;
    _isUpright = !_isUpright;
    engine::RectTransform& rect = *GetNode()->Rect();
    if (IsGiven(_anchorMin)) rect.SetAnchorMin(std::exchange(_anchorMin, rect.AnchorMin()));
    if (IsGiven(_anchorMax)) rect.SetAnchorMax(std::exchange(_anchorMax, rect.AnchorMax()));
    // With _size 300 by 500 and a rect of 600 by 200, the rect takes 300 by 500 and _size keeps
    // 600 by 200 for the way back.
    if (IsGiven(_size)) rect.SetSizeDelta(std::exchange(_size, rect.SizeDelta()));
    if (IsGiven(_position)) rect.SetAnchoredPosition(std::exchange(_position, rect.AnchoredPosition()));
}

}  // namespace atlas
