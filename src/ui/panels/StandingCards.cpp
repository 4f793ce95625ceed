/*
 * Answers where cards and open panels stand on the screen, for the StandingCards component found
 * below the main canvas. Places, PlacesNow and Cover work with the named cards and OpenPanels with
 * the zones; all of them take rectangles from ShownPlaceOf, which reckons with the end of a slide
 * and not its present state. IsFree uses none of these and probes the screen itself.
 */
#include "ui/panels/StandingCards.h"

#include "engine/input/WaitingPress.h"
#include "engine/ui/Canvas.h"
#include "engine/ui/RectTransform.h"
#include "ui/motion/UIAnimator.h"
#include "ui/panels/PanelOfLayout.h"

namespace atlas {

using engine::Rect;

REGISTER_CLASS(StandingCards);

std::vector<Rect> StandingCards::PlacesOf(bool (*isMeant)(const engine::Node& card)) {
    std::vector<Rect> places;
    if (const auto* standing = PanelOfLayout<StandingCards>())
        for (const engine::Node* card : standing->_cards)
            if (isMeant(*card)) places.push_back(ShownPlaceOf(*card));
    return places;
}

std::vector<Rect> StandingCards::Places() {
    return PlacesOf([](const engine::Node&) { return true; });
}

std::vector<Rect> StandingCards::PlacesNow() {
    return PlacesOf([](const engine::Node& card) {
        // A card with no UIAnimator above it cannot slide away, so it counts.
        const auto* animator = card.GetAbove<UIAnimator>();
        return !animator || animator->StaysShown();
    });
}

bool StandingCards::Cover(const Rect& place) {
    return std::ranges::any_of(Places(), [&](const Rect& card) { return card.Overlaps(place); });
}

std::vector<Rect> StandingCards::OpenPanels() {
    std::vector<Rect> places;
    const auto* standing = PanelOfLayout<StandingCards>();
    if (!standing) return places;
    // The zones are searched only while the list is empty; later calls reuse it and ask each panel
    // for its state afresh.
    if (standing->_panels.empty())
        for (const engine::Node* zone : standing->_panelZones)
            for (UIAnimator* panel : zone->GetAllBelow<UIAnimator>(true)) standing->_panels.emplace_back(panel);
    for (const UIAnimator* panel : standing->_panels)
        if (panel && panel->StaysShown() && panel->GetNode()->ActiveInHierarchy())
            places.push_back(ShownPlaceOf(*panel->GetNode()));
    return places;
}

bool StandingCards::IsFree(const Rect& place, const engine::Node* own) {
    const auto isCovered = [own](engine::Vector2 point) {
        const engine::Node* hit = engine::WaitingPress::HitBehindCurtain(point);
        // Climbs from what was hit towards own. Reaching own means the hit is part of it and does
        // not count; with a null own, every hit counts.
        const engine::Node* above = hit;
        while (above && above != own) above = above->Parent();
        return hit && !above;
    };
    constexpr float SmallestCard = 40;  // canvas units
    const engine::Canvas* canvas = MainCanvas();
    const engine::Vector2 size(place.width, place.height);
    // Points lie at most one smallest card apart, so that none slips between them. At scale 2 that
    // is 80 pixels: a place of 100 by 50 gives 2 by 1 steps, hence 3 by 2 points, edges included.
    // An empty place gives 0 steps and one point, and the max below avoids dividing by 0.
    const engine::Vector2 steps = glm::ceil(size / (SmallestCard * (canvas ? canvas->ScaleFactor() : 1)));
    for (float row = 0; row <= steps.y; ++row)
        for (float column = 0; column <= steps.x; ++column)
            if (isCovered(place.Min() + size * engine::Vector2(column, row) / glm::max(steps, 1.0f))) return false;
    return true;
}

Rect StandingCards::ShownPlaceOf(const engine::Node& node) {
    Rect place = node.Rect()->WorldRect();
    const auto* animator = node.GetAbove<UIAnimator>();
    if (!animator) return place;
    const engine::Node& panel = *animator->GetNode();
    // The way still to go, in canvas units, is scaled to pixels: a panel 300 below its end
    // position at scale 2 moves the corner up by 600. The size stays as it is.
    const engine::Vector2 away = animator->GetShowEndPosition() - panel.Rect()->AnchoredPosition();
    const engine::Vector2 corner = place.Min() + away * engine::Vector2(panel.WorldScale());
    return {corner.x, corner.y, place.width, place.height};
}

}  // namespace atlas
