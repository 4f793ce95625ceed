/*
 * Converts between fractions of a track and the anchors of a part lying on it. Cover places the
 * part; Grab remembers where it is held, and CenterAt uses that offset for each later pointer
 * position, so Grab has to come first in a press.
 */
#include "engine/ui/SliderTrack.h"

namespace engine {

namespace {

// Relies on the enum's order: the two horizontal directions come first and give axis 0, the
// vertical ones give 1.
int AxisOf(SliderDirection direction) { return direction >= SliderDirection::BottomToTop; }

bool IsReversed(SliderDirection direction) {
    return direction == SliderDirection::RightToLeft || direction == SliderDirection::TopToBottom;
}

const RectTransform* TrackOf(const RectTransform* part) {
    const Node* parent = part ? part->GetNode()->Parent() : nullptr;
    return parent ? parent->Rect() : nullptr;
}

}  // namespace

void SliderTrack::Cover(RectTransform* part, SliderDirection direction, float from, float to) {
    if (!part) return;
    const int axis = AxisOf(direction);
    Vector2 min = part->AnchorMin(), max = part->AnchorMax();
    // A reversed direction counts from the far end, so the bounds swap: 0 to 0.3 from right to
    // left becomes anchors 0.7 to 1. The other axis keeps its anchors.
    min[axis] = IsReversed(direction) ? 1 - to : from;
    max[axis] = IsReversed(direction) ? 1 - from : to;
    part->SetAnchors(min, max);
}

void SliderTrack::Grab(const RectTransform* part, Vector2 screenPoint) {
    // Cleared first, so a press beside the part does not reuse the offset of an earlier grab.
    _offset = Vector2(0);
    const RectTransform* track = TrackOf(part);
    if (!track || !part->ContainsScreenPoint(screenPoint)) return;
    const Vector3 center = part->GetNode()->PointToWorld(Vector3(part->LocalRect().Center(), 0));
    if (const auto pointer = track->ScreenToLocal(screenPoint))
        _offset = *pointer - Vector2(track->GetNode()->PointToLocal(center));
}

std::optional<float> SliderTrack::CenterAt(const RectTransform* part, SliderDirection direction,
                                           Vector2 screenPoint) const {
    const RectTransform* track = TrackOf(part);
    const auto pointer = track ? track->ScreenToLocal(screenPoint) : std::nullopt;
    if (!pointer) return {};
    const int axis = AxisOf(direction);
    const Rect rect = track->LocalRect();
    if (rect.Size()[axis] <= 0) return {};
    // On a track from -100 to 100, a pointer at 30 held 10 off centre gives (20 + 100) / 200 =
    // 0.6, or 0.4 when reversed. The result is not clamped; callers do that.
    const float fraction = ((*pointer - _offset) - rect.Min())[axis] / rect.Size()[axis];
    return IsReversed(direction) ? 1 - fraction : fraction;
}

}  // namespace engine
