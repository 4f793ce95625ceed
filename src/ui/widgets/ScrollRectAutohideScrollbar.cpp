/*
 * Starts with the container inactive and the handle transparent, then fades the handle in when a
 * drag begins and out when it ends. The base class handles each drag event first, so scrolling
 * itself is unchanged.
 */
#include "ui/widgets/ScrollRectAutohideScrollbar.h"

#include "engine/base/Log.h"
#include "engine/ui/Graphic.h"

namespace atlas {

REGISTER_CLASS(ScrollRectAutohideScrollbar);

engine::Graphic* ScrollRectAutohideScrollbar::HandleImage() const {
    const engine::Scrollbar* bar = VerticalScrollbar();
    // Null if the bar, its handle or the handle's graphic is lacking; callers then leave the
    // scrollbar as it is.
    return bar && bar->Handle() ? bar->Handle()->Get<engine::Graphic>() : nullptr;
}

void ScrollRectAutohideScrollbar::OnStart() {
    if (!_scrollbarContainerToHide)
        engine::LogError("there is no ScrollbarContainerToHide assigned to " + GetNode()->Name());
    if (!VerticalScrollbar()) engine::LogError("there is no verticalScrollbar assigned to " + GetNode()->Name());
    if (!_scrollbarContainerToHide || !HandleImage()) return;
    _scrollbarContainerToHide->SetActive(false);
    HandleImage()->SetRendererAlpha(0);
}

void ScrollRectAutohideScrollbar::OnBeginDrag(const engine::PointerData& data) {
    ScrollView::OnBeginDrag(data);
    FadeScrollbar(1);
}

void ScrollRectAutohideScrollbar::OnEndDrag(const engine::PointerData& data) {
    ScrollView::OnEndDrag(data);
    FadeScrollbar(0);
}

void ScrollRectAutohideScrollbar::FadeScrollbar(float alpha) {
    if (!_scrollbarContainerToHide || !HandleImage()) return;
    // The container stays active after the first drag; from then on only the handle's alpha
    // changes.
    _scrollbarContainerToHide->SetActive(true);
    HandleImage()->CrossFadeAlpha(alpha, _scrollbarFadeTime);
}

}  // namespace atlas
