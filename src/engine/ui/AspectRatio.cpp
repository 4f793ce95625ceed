#include "engine/ui/AspectRatio.h"

#include "engine/ui/RectTransform.h"

namespace engine {

REGISTER_CLASS(AspectRatio);

void AspectRatio::SetMode(AspectMode mode) {
    _mode = mode;
    Apply();
}

void AspectRatio::SetRatio(float ratio) {
    _ratio = ratio;
    Apply();
}

// Setting one side calls back here; by then the sides fit, and nothing more changes.
void AspectRatio::Apply() {
    RectTransform* rect = GetNode()->Rect();
    if (!rect || !Enabled() || !(_ratio > 0) || !std::isfinite(_ratio)) return;
    if (_mode == AspectMode::WidthControlsHeight) rect->SetHeight(rect->Width() / _ratio);
    if (_mode == AspectMode::HeightControlsWidth) rect->SetWidth(rect->Height() * _ratio);
    if (_mode != AspectMode::FitInParent) return;
    const RectTransform* parent = GetNode()->Parent() ? GetNode()->Parent()->Rect() : nullptr;
    if (!parent) return;
    // The anchors stay apart, so that a new size of the parent comes back here.
    const Vector2 room = parent->Size();
    const float height = std::min(room.y, room.x / _ratio);
    const Vector2 rest = room - Vector2(height * _ratio, height);
    rect->SetAnchors(Vector2(0), Vector2(1));
    rect->SetSizeDelta(-rest);
    rect->SetAnchoredPosition((0.5f - rect->Pivot()) * rest);
}

}  // namespace engine
