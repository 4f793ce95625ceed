// A menu at the mouse, after a right click on its node, that pastes into a text field.
#pragma once

#include "engine/input/Pointer.h"
#include "engine/scene/Component.h"

namespace engine {
class Button;
class EventTrigger;
class InputField;
class RectTransform;
}  // namespace engine

namespace atlas {

class UIMouseContextMenu : public engine::Component, public engine::IPointerClick {
public:
    void OnStart() override;
    void OnPointerClick(const engine::PointerData& data) override;
    void Paste();  // the clipboard's text, as if typed

    BOOST_DESCRIBE_CLASS(UIMouseContextMenu, (engine::Component), (Paste), (),
                         (_blockButton, _contextMenu, _contextMenuContent, _pasteButton, _targetInput))

private:
    void ShowMenu(bool shown);
    void PlaceAt(engine::Vector2 mouse) const;

    engine::Ref<engine::EventTrigger> _blockButton;  // covers the screen while the menu is open
    engine::Ref<engine::RectTransform> _contextMenu;
    engine::Ref<engine::RectTransform> _contextMenuContent;  // goes to the mouse
    engine::Ref<engine::Button> _pasteButton;
    engine::Ref<engine::InputField> _targetInput;
    bool _isBeingWritten = false;
};

}  // namespace atlas
