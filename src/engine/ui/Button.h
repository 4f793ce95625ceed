// Raises its click when a press and its release fall on it.
#pragma once

#include "engine/ui/Selectable.h"

namespace engine {

class Button : public Selectable, public IPointerClick {
public:
    Event<> OnClick;
    // Raises the click from code, whatever the state, also while the button is inactive.
    void Click() { OnClick.Raise(); }

    void OnPointerClick(const PointerData& data) override;
    bool TakesRowsInTurn() const override { return _takesRowsInTurn; }

    BOOST_DESCRIBE_CLASS(Button, (Selectable), (OnClick, Click), (), (_takesRowsInTurn))

private:
    bool _takesRowsInTurn = false;
};

}  // namespace engine
