/*
 * Opens a paste menu where the right button was clicked and puts the trimmed clipboard text into
 * the input field. The click notes whether the field was being edited, and Paste restores the old
 * selection only if it was. A press on the block button, or pasting, closes the menu.
 */
#include "ui/widgets/UIMouseContextMenu.h"

#include "engine/app/Device.h"
#include "engine/base/Text.h"
#include "engine/input/Clipboard.h"
#include "engine/ui/Button.h"
#include "engine/ui/EventTrigger.h"
#include "engine/ui/InputField.h"
#include "engine/ui/RectTransform.h"
#include "ui/theme/ButtonDecorator.h"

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
    _isBeingWritten = _targetInput && _targetInput->IsEditing();
    ShowMenu(true);
    PlaceAt(data.position);
    ButtonDecorator::Enable(_pasteButton, !engine::Clipboard::Text().empty());
}

// At the mouse, but within the screen.
void UIMouseContextMenu::PlaceAt(engine::Vector2 mouse) const {
    const std::optional<engine::Vector2> place = _contextMenu->ScreenToLocal(mouse);
    if (!place || !_contextMenuContent) return;
    engine::Node& content = *_contextMenuContent->GetNode();
    content.SetLocalPosition({*place, 0});
    // The box is compared with the screen after the move to the mouse. On a screen 1280 wide, one
    // from 1200 to 1400 is over by 120 and goes left by that; one that starts at -30 goes right by
    // 30.
    const engine::Rect box = _contextMenuContent->WorldRect();
    const engine::Vector2 over = glm::max(box.Max() - engine::Vector2(engine::Device::ScreenSize()), 0.0f);
    content.Translate({glm::max(-box.Min(), 0.0f) - over, 0});
}

// The press on the menu has ended the writing, which goes on where it was. What was written stays.
void UIMouseContextMenu::Paste() {
    ShowMenu(false);
    if (!_targetInput) return;
    // Both ends are read before Focus and set after it, so the selection survives whatever Focus
    // does to it.
    const int start = _targetInput->Editor().SelectionStart(), end = _targetInput->Editor().SelectionEnd();
    _targetInput->Focus();
    if (_isBeingWritten) _targetInput->Select(start, end);
    _targetInput->Insert(engine::Trim(engine::Clipboard::Text()));
}

}  // namespace atlas
