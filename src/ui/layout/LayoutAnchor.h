// Places its node by naming where it should be: one of its nine points on one of its parent's, plus an offset. The
// place is worked out from the sizes of this moment.
#pragma once

#include "engine/scene/Component.h"
#include "engine/ui/TextAnchor.h"

namespace engine {
class RectTransform;
}

namespace atlas {

class Tweener;

class LayoutAnchor : public engine::Component {
public:
    using Anchor = engine::TextAnchor;

    // From the rect's lower left corner; (0, 0) without a rect.
    static engine::Vector2 GetPosition(const engine::RectTransform* rect, Anchor anchor);
    // The anchored position, in whole units.
    engine::Vector2 AnchorPosition(Anchor myAnchor, Anchor parentAnchor, engine::Vector2 offset) const;

    void SnapToAnchorPosition(Anchor myAnchor, Anchor parentAnchor, engine::Vector2 offset);
    Tweener* MoveToAnchorPosition(Anchor myAnchor, Anchor parentAnchor, engine::Vector2 offset);
    void SnapToPosition(engine::Vector2 goalOffset);
    Tweener* MoveToPosition(engine::Vector2 goalOffset);

    BOOST_DESCRIBE_CLASS(LayoutAnchor, (engine::Component), (), (), ())
};

}  // namespace atlas
