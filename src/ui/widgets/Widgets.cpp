/*
 * Helpers that tolerate null, through which panels set clicks, visibility, marks and texts. Marks
 * and localized texts go through a decorator on the widget where there is one.
 */
#include "ui/widgets/Widgets.h"

#include "engine/ui/Button.h"
#include "engine/ui/Label.h"
#include "ui/theme/ButtonDecorator.h"
#include "ui/theme/TextDecorator.h"
#include "ui/theme/TextLocalizer.h"

namespace atlas {

void BindClick(engine::Button* button, const engine::Object* owner, std::function<void()> action) {
    if (!button) return;
    // Clearing first makes a second binding replace the first; otherwise one click would run both
    // actions.
    button->OnClick.RemoveAllListeners();
    button->OnClick.Add(owner, std::move(action));
}

void SetActive(engine::Node* node, bool isActive) {
    if (node) node->SetActive(isActive);
}

void SetActive(const engine::Component* widget, bool isActive) {
    if (widget) widget->GetNode()->SetActive(isActive);
}

void SetMarked(const engine::Component* button, bool isMarked) {
    if (auto* decorator = button ? button->Get<ButtonDecorator>() : nullptr) decorator->SetIsSelected(isMarked);
}

void SetText(engine::Label* label, std::string_view text) {
    if (label) label->SetText(text);
}

void SetTextKey(engine::Label* label, std::string_view key) {
    if (!label) return;
    // A TextDecorator goes first, and then no localizer is added beside it. Without one, a
    // TextLocalizer is reused or added once, so repeated calls do not pile up components.
    if (auto* decorator = label->Get<TextDecorator>()) return decorator->SetLocalizationKey(key);
    auto* localizer = label->Get<TextLocalizer>();
    (localizer ? localizer : label->GetNode()->Add<TextLocalizer>())->Localize(key);
}

}  // namespace atlas
