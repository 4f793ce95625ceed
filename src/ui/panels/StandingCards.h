// Which part of the screen no card covers. The layout names the cards that stand there while nothing is selected and no
// tool is open. They count where they stand then, also while they are away. All places are drawn pixels.
#pragma once

#include <vector>

#include "engine/scene/Component.h"

namespace atlas {

class StandingCards : public engine::Component {
public:
    // Of the layout in use; none in a scene without layouts.
    static std::vector<engine::Rect> Places();
    static bool Cover(const engine::Rect& place);
    // Of a panel or a part of one, when that is shown.
    static engine::Rect ShownPlaceOf(const engine::Node& node);
    // Whether `node` would lie under a panel there, as the screen is now.
    static bool WouldCover(const engine::Node& node, const engine::Rect& place);

    BOOST_DESCRIBE_CLASS(StandingCards, (engine::Component), (), (), (_cards))

private:
    std::vector<engine::Ref<engine::Node>> _cards;
};

}  // namespace atlas
