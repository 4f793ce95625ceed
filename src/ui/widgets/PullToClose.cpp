/*
 * Clicks the button when a drag ends over 48 canvas units below its start and went further down
 * than sideways.
 */
#include "ui/widgets/PullToClose.h"

#include "engine/ui/Canvas.h"
#include "ui/panels/PanelOfLayout.h"

namespace atlas {

REGISTER_CLASS(PullToClose);

void PullToClose::OnEndDrag(const engine::PointerData& data) {
    constexpr float Least = 48;  // canvas units
    const engine::Vector2 way = (data.position - data.pressPosition) / MainCanvas()->ScaleFactor();
    if (_button && -way.y > std::max(Least, std::abs(way.x))) _button->Click();
}

}  // namespace atlas
