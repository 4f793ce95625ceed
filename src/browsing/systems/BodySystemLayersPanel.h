// Shows more or less of the current body system. It holds one control at a time: a stepper, a button for each layer,
// the region lock, or, after structures were shown or hidden one by one, a button that applies the layers again.
#pragma once

#include <string>
#include <vector>

#include "state/BodySystemPanelState.h"
#include "ui/panels/PanelController.h"

namespace engine {
class Button;
class Label;
}  // namespace engine

namespace atlas {

class BodySystemRegionsLayersPanel;

// A system that gets a button for each layer, with the keys of their names.
struct SeparateLayerSettings {
    BodySystemsType Type = BodySystemsType::Unknown;
    std::vector<std::string> LayerNames;
};
BOOST_DESCRIBE_STRUCT(SeparateLayerSettings, (), (Type, LayerNames))

// One layer more or less.
class BodySystemPlusMinusPanel : public PanelController {
public:
    void Initialize(BodySystemPanelState state);
    void Render(BodySystemPanelState state);
    void RenderLayersText(BodySystemPanelState state);

    BOOST_DESCRIBE_CLASS(BodySystemPlusMinusPanel, (PanelController), (), (), (_plusButton, _minusButton, _layersText))

private:
    engine::Ref<engine::Button> _plusButton;
    engine::Ref<engine::Button> _minusButton;
    engine::Ref<engine::Label> _layersText;
    BodySystemPanelState _currentState;
};

// Button i switches level i + 1 on and off. One without a name is left out.
class BodySystemSeparateLayersPanel : public PanelController {
public:
    void Render(BodySystemPanelState state, const SeparateLayerSettings* settings);

    BOOST_DESCRIBE_CLASS(BodySystemSeparateLayersPanel, (PanelController), (), (), (_layerButtons))

private:
    std::vector<engine::Ref<engine::Button>> _layerButtons;  // each with a label below it
};

class BodySystemLayersPanel : public PanelController {
public:
    void Initialize(BodySystemPanelState state);
    void Render(BodySystemPanelState state);
    void ShowRefreshLayers(BodySystemsType type, bool needsRefresh);
    static void OnRefreshLayersClicked(BodySystemsType systemType);
    void Localize();

    BOOST_DESCRIBE_CLASS(BodySystemLayersPanel, (PanelController), (), (),
                         (_refreshButton, _plusMinusPanel, _separateLayersPanel, _regionsLayersPanel,
                          _allSystemHiddenMessage, _separateLayerSettings))

private:
    const SeparateLayerSettings* SettingsOf(BodySystemsType type) const;
    void RenderControl(BodySystemPanelState state);
    void OnLayerKey(int delta) const;

    engine::Ref<engine::Node> _refreshButton;  // or the row that holds it
    engine::Ref<BodySystemPlusMinusPanel> _plusMinusPanel;
    engine::Ref<BodySystemSeparateLayersPanel> _separateLayersPanel;
    engine::Ref<BodySystemRegionsLayersPanel> _regionsLayersPanel;  // may be absent
    engine::Ref<engine::Node> _allSystemHiddenMessage;
    std::vector<SeparateLayerSettings> _separateLayerSettings;
    BodySystemPanelState _currentState;
};

}  // namespace atlas
