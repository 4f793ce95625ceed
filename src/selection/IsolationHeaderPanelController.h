// Tells the user that some structures are isolated: a button ends the isolation, a toggle marks the selected ones among
// them.
#pragma once

#include "ui/panels/PanelController.h"

namespace engine {
class Button;
class Toggle;
}  // namespace engine

namespace atlas {

class UIState;

class IsolationHeaderPanelController : public PanelController {
public:
    static IsolationHeaderPanelController* Instance();  // the phone's or the tablet's

    virtual void Initialize();
    void OnHighlightToggleValueChanged(bool value);

    BOOST_DESCRIBE_CLASS(IsolationHeaderPanelController, (PanelController), (), (_highlightToggle, ExitButton), ())

protected:
    // The toggle tells what is; no structure changes.
    void RenderToggle();

    engine::Ref<engine::Toggle> _highlightToggle;  // may be absent
    engine::Ref<engine::Button> ExitButton;

private:
    // Shown beside the select panel, unless the search covers both.
    virtual void Follow(const UIState& state);
};

// Only acts when the phone's rules open or close it.
class PhoneIsolationHeaderPanelController : public IsolationHeaderPanelController {
public:
    BOOST_DESCRIBE_CLASS(PhoneIsolationHeaderPanelController, (IsolationHeaderPanelController), (), (), ())

private:
    void Follow(const UIState& state) override;

    bool _isOpen = false;
};

}  // namespace atlas
