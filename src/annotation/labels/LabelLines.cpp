#include "annotation/labels/LabelLines.h"

#include "annotation/labels/LabelArrangement.h"
#include "annotation/labels/LabelView.h"
#include "common/GlobalState.h"
#include "engine/app/Device.h"
#include "engine/render/Camera.h"
#include "engine/ui/RectTransform.h"
#include "ui/panels/StandingCards.h"

namespace atlas {

using engine::Rect;
using engine::Vector2;

float LabelLines::ClearWayUp(const std::vector<LabelView*>& labels, const std::vector<Rect>& others) {
    constexpr float Step = 8;
    LabelArrangement::Places places;
    for (const LabelView* label : labels)
        places.push_back({label->GetNode()->Rect()->WorldRect(),
                          GlobalState::MainCamera()->WorldToScreen(label->AnchorPoint()), places.size()});
    const Vector2 screen = engine::Device::ScreenSize();
    const auto isFree = [&](const LabelArrangement::Place& place) {
        return Rect{0, 0, screen.x, screen.y}.Contains(place.box.Min()) && place.box.Max().x <= screen.x &&
               place.box.Max().y <= screen.y && !StandingCards::Cover(place.box) &&
               std::ranges::none_of(others, [&](const Rect& other) { return other.Overlaps(place.box); });
    };
    int least = LabelArrangement::AvoidableMeetings(places);
    if (least == 0) return 0;
    const float scale = labels.front()->GetNode()->Parent()->WorldScale().y;
    float best = 0;
    for (float way = Step; least > 0 && way * scale < screen.y / 2; way += Step)
        for (const float up : {way, -way}) {
            LabelArrangement::Places moved = places;
            for (LabelArrangement::Place& place : moved) place.box.y += up * scale;
            const int meetings = LabelArrangement::AvoidableMeetings(moved);
            if (meetings < least && std::ranges::all_of(moved, isFree)) least = meetings, best = up;
        }
    return best;
}

}  // namespace atlas
