#include "ui/panels/StandingCards.h"

#include "engine/input/PointerRouter.h"
#include "engine/ui/RectTransform.h"
#include "ui/motion/UIAnimator.h"
#include "ui/panels/PanelOfLayout.h"

namespace atlas {

using engine::Rect;

REGISTER_CLASS(StandingCards);

std::vector<Rect> StandingCards::Places() {
    std::vector<Rect> places;
    if (const auto* standing = PanelOfLayout<StandingCards>())
        for (const engine::Node* card : standing->_cards) places.push_back(ShownPlaceOf(*card));
    return places;
}

bool StandingCards::Cover(const Rect& place) {
    return std::ranges::any_of(Places(), [&](const Rect& card) { return card.Overlaps(place); });
}

bool StandingCards::WouldCover(const engine::Node& node, const Rect& place) {
    const auto isCovered = [&](engine::Vector2 point) {
        const engine::Node* hit = engine::PointerRouter::Hit(point);
        const engine::Node* above = hit;
        while (above && above != &node) above = above->Parent();
        return hit && !above;
    };
    return isCovered(place.Center()) || isCovered(place.Min()) || isCovered(place.Max()) ||
           isCovered({place.x, place.Max().y}) || isCovered({place.Max().x, place.y});
}

Rect StandingCards::ShownPlaceOf(const engine::Node& node) {
    Rect place = node.Rect()->WorldRect();
    const auto* animator = node.GetAbove<UIAnimator>();
    if (!animator) return place;
    const engine::Node& panel = *animator->GetNode();
    const engine::Vector2 away = animator->GetShowEndPosition() - panel.Rect()->AnchoredPosition();
    const engine::Vector2 corner = place.Min() + away * engine::Vector2(panel.WorldScale());
    return {corner.x, corner.y, place.width, place.height};
}

}  // namespace atlas
