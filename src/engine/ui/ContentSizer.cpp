/*
 * Sets the rect's size along one axis to what its content asks for, where an enabled layout group
 * goes before a graphic.
 */
#include "engine/ui/ContentSizer.h"

#include "engine/ui/Graphic.h"
#include "engine/ui/LayoutGroup.h"

namespace engine {

REGISTER_CLASS(ContentSizer);

void ContentSizer::Fit(Axis axis) {
    if (!(axis == Axis::Horizontal ? _fitWidth : _fitHeight)) return;
    RectTransform& rect = *GetNode()->Rect();
    const RectTransform::Parts& parts = rect.GetParts();
    // Below 0 means that there is nothing to measure and the rect stays as it is; a content size
    // of 0 is applied.
    float size = -1;
    if (parts.layoutGroup && parts.layoutGroup->Enabled())
        size = parts.layoutGroup->ContentSize(axis);
    else if (parts.graphic)
        size = parts.graphic->PreferredSize()[static_cast<int>(axis)];
    if (size >= 0) rect.FitToContent(static_cast<int>(axis), size);
}

}  // namespace engine
