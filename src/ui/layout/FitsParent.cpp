/*
 * Caps a rect's width at its parent's in each late update: authored 500 in a parent of 400 gives
 * 400, and 500 again once the parent has 600.
 */
#include "ui/layout/FitsParent.h"

#include "engine/scene/Node.h"
#include "engine/ui/RectTransform.h"

namespace atlas {

REGISTER_CLASS(FitsParent);

// Kept apart, since the rect's own width is overwritten later and could not grow back.
void FitsParent::OnCreated() { _authoredWidth = GetNode()->Rect()->Width(); }

void FitsParent::OnLateUpdate() {
    const float width = std::min(_authoredWidth, GetNode()->Parent()->Rect()->Width());
    if (width != GetNode()->Rect()->Width()) GetNode()->Rect()->SetWidth(width);
}

}  // namespace atlas
