#include "annotation/hover/HoverLabel.h"

#include "engine/app/Clock.h"
#include "engine/scene/Node.h"
#include "engine/ui/CanvasGroup.h"
#include "engine/ui/Label.h"
#include "engine/ui/RectTransform.h"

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
    const engine::Vector2 reach = _background->AnchoredPosition() + _background->Size();
    GetNode()->SetLocalPosition({glm::min(*position, GetNode()->Parent()->Rect()->LocalRect().Max() - reach), 0});
}

void HoverLabel::Hide() {
    if (!GetNode()->ActiveSelf()) return;
    GetNode()->SetActive(false);
    _text->SetText("");
}

void HoverLabel::OnUpdate() {
    constexpr float FadeSeconds = 0.25f;
    if (_canvasGroup->Alpha() < 1)
        _canvasGroup->SetAlpha(_canvasGroup->Alpha() + engine::Clock::FrameTime() / FadeSeconds);
}

}  // namespace atlas
