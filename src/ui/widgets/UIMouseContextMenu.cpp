#include "ui/widgets/UIMouseContextMenu.h"

#include "engine/base/Text.h"
#include "engine/input/Clipboard.h"
#include "engine/ui/Button.h"
#include "engine/ui/EventTrigger.h"
#include "engine/ui/InputField.h"

namespace atlas {

REGISTER_CLASS(UIMouseContextMenu);

void UIMouseContextMenu::OnStart() {
    ShowMenu(false);
    if (_blockButton) _blockButton->OnClick.Add(this, [this](const engine::PointerData&) { ShowMenu(false); });
    if (_pasteButton) _pasteButton->OnClick.Add(this, &UIMouseContextMenu::Paste);
}

void UIMouseContextMenu::ShowMenu(bool shown) {
    if (_contextMenu) _contextMenu->GetNode()->SetActive(shown);
}

void UIMouseContextMenu::OnPointerClick(const engine::PointerData& data) {
    if (data.button != engine::PointerButton::Right || !_contextMenu) return;
    const std::optional<engine::Vector2> place = _contextMenu->ScreenToLocal(data.position);
    if (place && _contextMenuContent) _contextMenuContent->GetNode()->SetLocalPosition({*place, 0});
    ShowMenu(true);
    if (_pasteButton) _pasteButton->SetInteractable(!engine::Clipboard::Text().empty());
}

void UIMouseContextMenu::Paste() {
    if (_targetInput) _targetInput->SetText(engine::Trim(engine::Clipboard::Text()));
    ShowMenu(false);
}

}  // namespace atlas
