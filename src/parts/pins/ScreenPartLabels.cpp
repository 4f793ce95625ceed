/*
 * Fills in and animates two marks for a part: a button with its decorated name, and a coloured
 * square that fades, pulses and takes taps. The drag handlers and the tap handler of the square
 * share _takesTapsFrom, the time before which taps do nothing.
 */
#include "parts/pins/ScreenPartLabels.h"

#include "engine/app/Clock.h"
#include "engine/ui/RectTransform.h"
#include "ui/widgets/Widgets.h"

namespace atlas {

REGISTER_CLASS(SkeletalPartLineLabelText);
REGISTER_CLASS(SkeletalPartPinLabel);

using engine::Clock;

void SkeletalPartLineLabelText::Setup(const SkeletalPartHierarchy& part, std::function<void()> onClick) {
    SetText(text, part.DecoratedName());
    BindClick(button, this, std::move(onClick));
}

void SkeletalPartPinLabel::Setup(const SkeletalPartHierarchy& part, std::function<void()> onClick) {
    image->SetColor(part.GetColor());
    _onClick = std::move(onClick);
}

void SkeletalPartPinLabel::SetDistance(float distance) {
    // With the default sizes a distance of 70 gives 30, and one of 10 gives 60 in place of 90.
    // MinimumSize must not exceed MaximumSize.
    GetNode()->Rect()->SetSizeDelta(engine::Vector2(std::clamp(100 - distance, MinimumSize, MaximumSize)));
}

void SkeletalPartPinLabel::OnUpdate() {
    for (engine::ImageView* view : {image.Get(), outline.Get()}) {
        if (!view) continue;
        const engine::Color color = view->GetColor();
        view->SetColor(
            color.WithAlpha(engine::MoveTowards(color.a, _isShown ? 1 : 0, Clock::FrameTime() / timeToAnimate)));
    }
    const float growth = 2 - std::abs(std::fmod(Clock::Time(), 4.0f) - 2);  // up to 2 and back in four seconds
    GetNode()->SetLocalScale(engine::Vector3(IsHighlighted ? 1 + growth : 1));
}

void SkeletalPartPinLabel::OnPointerClick(const engine::PointerData&) {
    if (_onClick && Clock::Time() >= _takesTapsFrom) _onClick();
}

// The start of a drag sets this time to infinity; the extra 0.2 seconds keep a click that follows
// the release from counting as a tap.
void SkeletalPartPinLabel::OnEndDrag(const engine::PointerData&) { _takesTapsFrom = Clock::Time() + 0.2f; }

}  // namespace atlas
