/*
 * Registers a holder's callbacks with the tap events of TouchManager under the guard's own
 * address, by which Release finds and removes them again.
 */
#include "interaction/touch/TapGuard.h"

#include "interaction/touch/TouchManager.h"

namespace atlas {

void TapGuard::Take(OnObject onObject, OnEmptySpace onEmptySpace) {
    Release();
    _isHeld = true;
    TouchManager& taps = TouchManager::Instance();
    if (onObject) taps.OnObjectClickedListener.Add(this, std::move(onObject));
    if (onEmptySpace) taps.OnOutsideObjectClickedListener.Add(this, std::move(onEmptySpace));
}

void TapGuard::Release() {
    // The flag drops first, so a second Release does nothing.
    if (!std::exchange(_isHeld, false)) return;
    TouchManager::Instance().OnObjectClickedListener.RemoveAllOf(this);
    TouchManager::Instance().OnOutsideObjectClickedListener.RemoveAllOf(this);
}

}  // namespace atlas
