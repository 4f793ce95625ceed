/*
 * Turns a pair of named points and an offset into an anchored position, then sets it at once or
 * hands it to a tween. Both ways share AnchorPosition for the sum. The place is not followed
 * afterwards: a change of size needs a new call.
 */
#include "ui/layout/LayoutAnchor.h"

#include "engine/ui/RectTransform.h"
#include "ui/motion/Tweener.h"

namespace atlas {

using engine::RectTransform;
using engine::Vector2;

REGISTER_CLASS(LayoutAnchor);

Vector2 LayoutAnchor::GetPosition(const RectTransform* rect, Anchor anchor) {
    return rect ? rect->Size() * Vector2(HorizontalFraction(anchor), VerticalFraction(anchor)) : Vector2(0);
}

Vector2 LayoutAnchor::AnchorPosition(Anchor myAnchor, Anchor parentAnchor, Vector2 offset) const {
    const RectTransform& rect = *GetNode()->Rect();
    const engine::Node* parentNode = GetNode()->Parent();
    const RectTransform* parent = parentNode ? parentNode->Rect() : nullptr;
    Vector2 reference(0);
    if (parent) {
        // The anchored position counts from the spot between the anchors that the pivot picks; a
        // pivot outside the rect is held to its edge.
        const Vector2 between = (rect.AnchorMax() - rect.AnchorMin()) * glm::clamp(rect.Pivot(), 0.0f, 1.0f);
        reference = (rect.AnchorMin() + between) * parent->Size();
    }
    // A rect of 100 by 50 with anchors and pivot at the centre, its upper right on the upper right
    // of a 400 by 300 parent: x is 400 - 200 - 100 + 50 = 150, y is 300 - 150 - 50 + 25 = 125.
    const Vector2 place = offset + GetPosition(parent, parentAnchor) - reference - GetPosition(&rect, myAnchor) +
                          rect.Size() * rect.Pivot();
    return {engine::Round(place.x), engine::Round(place.y)};
}

void LayoutAnchor::SnapToAnchorPosition(Anchor myAnchor, Anchor parentAnchor, Vector2 offset) {
    SnapToPosition(AnchorPosition(myAnchor, parentAnchor, offset));
}

Tweener* LayoutAnchor::MoveToAnchorPosition(Anchor myAnchor, Anchor parentAnchor, Vector2 offset) {
    return MoveToPosition(AnchorPosition(myAnchor, parentAnchor, offset));
}

void LayoutAnchor::SnapToPosition(Vector2 goalOffset) { GetNode()->Rect()->SetAnchoredPosition(goalOffset); }

Tweener* LayoutAnchor::MoveToPosition(Vector2 goalOffset) { return AnchorTo(*GetNode()->Rect(), goalOffset); }

}  // namespace atlas
