// The rules of the phone layout, in which panels are stacked: a navigation bar above and one below, a strip for the
// selected structure that grows into its full information, and panels that take the whole screen.
#pragma once

#include "state/UITransitionProcessor.h"

namespace atlas {

class UIPhoneTransitionProcessor : public UITransitionProcessor {
public:
    UIState Process(const UIState& source, int depth) override;

protected:
    UIState ProcessCloseAllButOne(const UIState& request, const IsOpened& isOpened) const override;
    UIState ProcessSelectPanel(const UIState& state) const override;
    UIState ProcessModelControlButtonsController(const UIState& state) const override;

private:
    static bool IsClosedAllButOne(const UIState& state);
    // The bars come back; the request for a rating and a body system that was chosen meanwhile stay.
    UIState LayoutOnlyCloseRule(const UIState& request, UIFlag page) const;
    UIState ProcessInfoContentPanel(const UIState& request) const;
    UIState ProcessMultipleSelectPanel(const UIState& state) const;
    UIState ProcessMorePanel(const UIState& state) const;
    UIState ProcessTopButtons(const UIState& state) const;
    UIState ProcessBodySystemsPanel(const UIState& state) const;
};

}  // namespace atlas
