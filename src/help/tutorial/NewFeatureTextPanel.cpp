/*
 * Shows a text and starts a routine that closes the panel after Duration, unless the user closes
 * it first.
 */
#include "help/tutorial/NewFeatureTextPanel.h"

#include "engine/ui/Button.h"
#include "engine/ui/Label.h"
#include "ui/panels/PanelOfLayout.h"
#include "ui/widgets/Widgets.h"

namespace atlas {

REGISTER_CLASS(NewFeatureTextPanel);

NewFeatureTextPanel* NewFeatureTextPanel::Instance() { return PanelOfLayout<NewFeatureTextPanel>(); }

void NewFeatureTextPanel::Initialize() {
    BindClick(_closeButton, this, [this] {
        // Stops the pending CloseLater, which could otherwise cut short a later showing.
        StopAllRoutines();
        ClosePanel();
    });
}

void NewFeatureTextPanel::Show(std::string_view text) {
    SetText(_text, text);
    ShowPanel();
    StartRoutine(CloseLater());
}

engine::Routine NewFeatureTextPanel::CloseLater() {
    co_await engine::Seconds(Duration);
    ClosePanel();
}

}  // namespace atlas
