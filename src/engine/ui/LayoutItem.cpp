/*
 * Each setter stores its value and marks the child's rect, from which Mark climbs to the group.
 */
#include "engine/ui/LayoutItem.h"

#include "engine/ui/Layout.h"

namespace engine {

REGISTER_CLASS(LayoutItem);

void LayoutItem::SetIgnored(bool ignored) {
    _ignored = ignored;
    Layout::Mark(GetNode()->Rect());
}

void LayoutItem::SetGrowth(float growth) {
    _growth = growth;
    Layout::Mark(GetNode()->Rect());
}

}  // namespace engine
