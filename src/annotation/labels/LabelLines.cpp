/*
 * Shifts the labels together, up and down in growing steps, and returns the smallest shift that
 * leaves the fewest avoidable meetings, or 0 where none does better than staying.
 */
#include "annotation/labels/LabelLines.h"

#include "engine/app/Device.h"
#include "ui/panels/PanelOfLayout.h"
#include "ui/panels/StandingCards.h"

namespace atlas {

using engine::Rect;
using engine::Vector2;

float LabelLines::ClearWayUp(const LabelArrangement::Places& labels, const std::vector<Rect>& others) {
    const float step = 8 * MainCanvasNode()->WorldScale().y;
    const Vector2 screen = engine::Device::ScreenSize();
    const std::vector<Rect> cards = StandingCards::Places();
    const auto isFree = [&](const LabelArrangement::Place& place) {
        const auto isThere = [&](const Rect& other) { return other.Overlaps(place.box); };
        return Rect{0, 0, screen.x, screen.y}.Contains(place.box.Min()) && place.box.Max().x <= screen.x &&
               place.box.Max().y <= screen.y && std::ranges::none_of(cards, isThere) &&
               std::ranges::none_of(others, isThere);
    };
    int least = LabelArrangement::AvoidableMeetings(labels);
    float best = 0;
    for (float way = step; least > 0 && way < screen.y / 2; way += step)
        for (const float up : {way, -way}) {
            LabelArrangement::Places moved = labels;
            for (LabelArrangement::Place& place : moved) place.box.y += up;
            // One label without room rules the shift out for all.
            if (!std::ranges::all_of(moved, isFree)) continue;
            // Strictly less, so on a tie the nearer shift stays, and up goes before down; once
            // nothing avoidable is left, no longer way is tried.
            if (const int meetings = LabelArrangement::AvoidableMeetings(moved); meetings < least)
                least = meetings, best = up;
        }
    return best;
}

}  // namespace atlas
