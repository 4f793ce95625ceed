// The rules that make a requested state of the interface coherent: panels that exclude each other replace each other,
// closing one brings back the layout from before, and menus and bars follow the selection. This chain is the one of
// tablets and desktops; phones have a chain of their own that shares some of the rules.
#pragma once

#include <functional>

#include "state/UIState.h"

namespace atlas {

class UITransitionProcessor {
public:
    virtual ~UITransitionProcessor() = default;

    // Runs the chain, and again while the result contradicts itself, up to four times.
    virtual UIState Process(const UIState& source, int depth);
    static bool IsConsistent(const UIState& state);

protected:
    // Tells whether one particular panel is open in a state.
    using IsOpened = std::function<bool(const UIState&)>;
    static IsOpened HasFlag(UIFlag flag) {
        return [flag](const UIState& state) { return state.Has(flag); };
    }
    static bool IsLearningOpened(const UIState& state) { return state.GetLearningPanelState().IsOpened; }

    // The close rule: acts on the request that closes the panel, and gives the newest earlier layout without it.
    virtual UIState ProcessCloseAllButOne(const UIState& request, const IsOpened& isOpened) const;
    virtual UIState ProcessSelectPanel(const UIState& state) const;
    virtual UIState ProcessModelControlButtonsController(const UIState& state) const;
    UIState ProcessLearning(const UIState& state) const;
    // With nothing selected there is nothing to colour.
    static UIState WithoutIdleColorizePanel(const UIState& state);
    UIState CloseRule(const UIState& request, UIFlag flag) const {
        return ProcessCloseAllButOne(request, HasFlag(flag));
    }

    // The earlier state that the close rule brings back, with the request's selection. None when the request closes
    // nothing, when it opens another exclusive panel in the same step, or when there is no such layout.
    static std::optional<UIState> EarlierLayout(const UIState& request, const IsOpened& isOpened);

    static bool IsAnythingSelected(const UIState& state) { return state.BodySelectionState()->IsAnythingSelected(); }
    static bool IsIsolationMode(const UIState& state) { return state.BodySelectionState()->IsIsolationMode(); }

private:
    static bool IsClosedAllButOne(const UIState& state);
    static bool RemainSelectPanelOpened(const UIState& state);
    UIState ProcessMultipleSelection(const UIState& state) const;
    UIState ProcessMenuPanel(const UIState& state) const;
};

class UITabletTransitionProcessor : public UITransitionProcessor {};

}  // namespace atlas
