// Which part of the screen no card covers. The layout names the cards that stand there while nothing is selected and no
// tool is open. They count where they stand then, also while they are away. It also names the zones of the panels that
// open over the scene. What covers it just now is told by `IsFree`. All places are drawn pixels.
#pragma once

#include <vector>

#include "engine/scene/Component.h"

namespace atlas {

class UIAnimator;

class StandingCards : public engine::Component {
public:
    // Of the layout in use; none in a scene without layouts.
    static std::vector<engine::Rect> Places();
    static std::vector<engine::Rect> PlacesNow();  // without those that are away, or about to leave
    static bool Cover(const engine::Rect& place);
    static std::vector<engine::Rect> OpenPanels();  // that are open, or about to be
    // Of a panel or a part of one, when that is shown.
    static engine::Rect ShownPlaceOf(const engine::Node& node);
    // Whether no panel covers any of the place, as the screen is now. `own`, which is to stand there, does not count,
    // and neither does what blocks input.
    static bool IsFree(const engine::Rect& place, const engine::Node* own = nullptr);

    BOOST_DESCRIBE_CLASS(StandingCards, (engine::Component), (), (), (_cards, _panelZones))

private:
    static std::vector<engine::Rect> PlacesOf(bool (*isMeant)(const engine::Node& card));

    std::vector<engine::Ref<engine::Node>> _cards, _panelZones;
    mutable std::vector<engine::Ref<UIAnimator>> _panels;  // of these zones, open or not
};

}  // namespace atlas
