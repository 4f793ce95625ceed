/*
 * Shows a name beside a point and keeps it inside the parent's room. Show sets the text and
 * restarts the fade that OnUpdate carries on, and MoveTo then needs the width that Show has set.
 */
#include "annotation/hover/HoverLabel.h"

#include "engine/app/Clock.h"
#include "engine/scene/Node.h"
#include "engine/ui/CanvasGroup.h"
#include "engine/ui/Label.h"
#include "engine/ui/RectTransform.h"
#include "ui/panels/StandingCards.h"

namespace atlas {

REGISTER_CLASS(HoverLabel);

void HoverLabel::Show(const std::string& text) {
    if (text == _text->Text()) return;
    GetNode()->SetActive(true);
    _canvasGroup->SetAlpha(0);
    _text->SetText(text);
    _background->SetWidth(_text->PreferredWidth() + 2 * _text->Rect()->OffsetMin().x);
}

void HoverLabel::MoveTo(std::optional<engine::Vector2> position) {
    if (!position) return;
    const engine::Vector2 across = _background->Size() + 2.0f * _background->AnchoredPosition();
    // Each 1 mirrors the label to the other side of the point. With a width of 100 and an offset
    // of 10, `across` is 120, and a span from 10 to 110 becomes one from -110 to -10.
    for (const engine::Vector2 side : {engine::Vector2(0, 0), {1, 0}, {0, 1}, {1, 1}}) {
        PutAt(*position - side * across);
        if (StandingCards::IsFree(_background->WorldRect())) return;
    }
    PutAt(*position);
}

void HoverLabel::PutAt(engine::Vector2 position) {
    constexpr float Margin = 8;
    const engine::Rect room = GetNode()->Parent()->Rect()->LocalRect();
    const engine::Vector2 reach = _background->AnchoredPosition() + _background->Size() + Margin;
    // The lower limit is applied last, so it wins where the label is larger than the room.
    GetNode()->SetLocalPosition({glm::max(glm::min(position, room.Max() - reach), room.Min()), 0});
}

void HoverLabel::Hide() {
    if (!GetNode()->ActiveSelf()) return;
    GetNode()->SetActive(false);
    // Show ignores a text it already has, so without this the same name could not come back.
    _text->SetText("");
}

void HoverLabel::OnUpdate() {
    constexpr float FadeSeconds = 0.25f;
    if (_canvasGroup->Alpha() < 1)
        _canvasGroup->SetAlpha(_canvasGroup->Alpha() + engine::Clock::FrameTime() / FadeSeconds);
}

}  // namespace atlas
