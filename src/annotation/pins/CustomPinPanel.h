// The title and the description of one pin, to be edited. A press on a pin opens it.
#pragma once

#include <functional>

#include "annotation/pins/CustomPin.h"
#include "engine/scene/Node.h"
#include "interaction/touch/TapGuard.h"

namespace engine {
class Button;
class Graphic;
class InputField;
class RectTransform;
}  // namespace engine

namespace atlas {

class CustomPinPanel : public engine::Component {
public:
    static CustomPinPanel* Instance();  // null on phones

    // Without its buttons it is for a pin that is being placed: the body can still be tapped, and one button confirms.
    void ShowPanel(CustomPinPtr pin, bool showButtons, std::function<void()> onClosePinPanel = {});
    void KeepTexts();   // what was typed so far
    void ClosePanel();  // the pin takes what was typed
    void DeletePin();
    void HidePanel();
    bool IsShown() const { return _customPin != nullptr; }

    BOOST_DESCRIBE_CLASS(CustomPinPanel, (engine::Component), (ClosePanel, DeletePin), (),
                         (titleInputField, descriptionInputField, closeButton, deleteButton, confirmButton, dimming,
                          card))

private:
    void Bind();
    void Cancel();
    // The card stands in its corner, unless it would cover the pin there.
    void StandBesidePin();

    engine::Ref<engine::InputField> titleInputField;
    engine::Ref<engine::InputField> descriptionInputField;
    engine::Ref<engine::Button> closeButton;
    engine::Ref<engine::Button> deleteButton;
    engine::Ref<engine::Button> confirmButton;
    engine::Ref<engine::Graphic> dimming;
    engine::Ref<engine::RectTransform> card;

    CustomPinPtr _customPin;
    std::function<void()> _onClosePinPanel;
    TapGuard _taps;
    bool _isBound = false;
    bool _isWritten = false;                  // since the panel was opened
    engine::Ref<engine::InputField> _edited;  // last
};

// Opens the panel of the pin on which the mouse or the first finger goes down.
class OnPinSelection : public engine::Component {
public:
    void OnPressed(engine::Vector2 place);

    BOOST_DESCRIBE_CLASS(OnPinSelection, (engine::Component), (), (), ())
};

}  // namespace atlas
