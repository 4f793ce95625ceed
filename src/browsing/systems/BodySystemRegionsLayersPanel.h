// The region lock. While this panel is active the body wears the patches of its regions, and a tap on one locks or
// unlocks that region in place of selecting anything. What is locked is one connected area, and outlives the mode.
#pragma once

#include <optional>
#include <string>
#include <vector>

#include "browsing/systems/RegionGraph.h"
#include "state/BodySystemPanelState.h"
#include "ui/panels/PanelController.h"

namespace engine {
class Button;
class Label;
}  // namespace engine

namespace atlas {

class BodySystemRegionsLayersPanel : public PanelController {
public:
    void Initialize();
    void Render(BodySystemPanelState state);

    // Enter and leave the mode.
    void Open();
    void Close();
    bool ClickedOnModelObjectFilter(const ModelObjectPtr& modelObject);  // always false: nothing is selected
    void OnClearAllClick();

    void OnEnabled() override;
    void OnDisabled() override;

    BOOST_DESCRIBE_CLASS(BodySystemRegionsLayersPanel, (PanelController), (), (),
                         (_lockedRegionsLabel, _clearAllButton, _regionsLocked, _otherLockedRegionsElements,
                          _targetAnimator))

private:
    const RegionGraph& RegionMap();
    void ShowPatches();
    void HidePatchesSoon();
    void Report(std::string_view key, RegionPtr region = nullptr);
    void OnLockChanged();
    void RenderMessage();
    void RenderLockedRegions();
    void RenderRegionModelState();
    void CoverSkin();

    engine::Ref<engine::Label> _lockedRegionsLabel;
    engine::Ref<engine::Button> _clearAllButton;
    engine::Ref<engine::Node> _regionsLocked;  // these are seen while anything is locked
    std::vector<engine::Ref<engine::Node>> _otherLockedRegionsElements;
    engine::Ref<atlas::UIAnimator> _targetAnimator;  // of the panel that this one slides with; may be absent

    std::optional<RegionGraph> _regionMap;  // of the present body, from its first use
    bool _isOpen = false;
    engine::DelayedCall _pendingOpen;
    engine::DelayedCall _pendingClear;
    std::string _messageKey;
    RegionPtr _messageRegion;
};

// Says that the view is restricted, while the state of the interface asks for it, and while something is chosen that
// stands alone because its own region is not shown.
class RegionLockPanel : public PanelController {
public:
    void Initialize();

    BOOST_DESCRIBE_CLASS(RegionLockPanel, (PanelController), (), (), ())

private:
    static bool IsSomethingChosenOutside();
};

}  // namespace atlas
