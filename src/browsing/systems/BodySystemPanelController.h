// Where the user chooses a body system and the sex: on tablets a drop-down with the tiles of the systems, and the
// layers of the current one below it. It keeps no truth of its own, and draws what the state of the interface says.
#pragma once

#include <string>

#include "interaction/touch/TapGuard.h"
#include "state/BodySystemPanelState.h"
#include "ui/panels/PanelController.h"

namespace engine {
class Button;
class IconView;
class Label;
}  // namespace engine

namespace atlas {

class BodySystemLayersPanel;
class BodySystemsListPanel;
class UIState;

class BodySystemPanelController : public PanelController {
public:
    static BodySystemPanelController* Instance();  // the phone's or the tablet's

    static BodySystemPanelState CurrentState();
    static void SetCurrentState(BodySystemPanelState state);

    void Initialize();
    virtual void Render(BodySystemPanelState state);
    void RenderBodySystemPanel() { Render(CurrentState()); }
    void Localize() { RenderName(CurrentState().CurrentBodySystemsType); }
    // What it covers while it is expanded, in drawn pixels.
    engine::Rect ExpandedPlace() const;
    // Stays collapsed for what lies there, until the user expands it or it no longer has to.
    void GiveWay(bool givesWay);

    BOOST_DESCRIBE_CLASS(BodySystemPanelController, (PanelController), (), (),
                         (_layersPanel, _bodySystemsListPanel, _mainBodySystemButton, _mainBodyNameText,
                          _mainBodyImageText, _imageFont1, _imageFont2, _chevron, _sexButton, _maleImage, _femaleImage))

protected:
    // A selection or an isolation needs the room.
    static bool MustCollapse(const UIState& state);
    static void Collapse();
    void RenderName(BodySystemsType system);
    void RenderListAndLayers(BodySystemPanelState state);

private:
    // Corrects the expanded state, by a change of its own, and does what else a new state asks of the layout.
    virtual void Follow(const UIState& state);
    void ClickedOnMainButton();
    void OnCurrentSexUpdated();

    engine::Ref<BodySystemLayersPanel> _layersPanel;
    engine::Ref<BodySystemsListPanel> _bodySystemsListPanel;
    engine::Ref<engine::Label> _mainBodyNameText;
    // Only tablets have these.
    engine::Ref<engine::Button> _mainBodySystemButton;
    engine::Ref<engine::Label> _mainBodyImageText;
    std::string _imageFont1;
    std::string _imageFont2;
    engine::Ref<engine::IconView> _chevron;
    engine::Ref<engine::Button> _sexButton;
    engine::Ref<engine::Node> _maleImage;
    engine::Ref<engine::Node> _femaleImage;

    OpenStateEnum _mainButtonLastState = OpenStateEnum::Opened;  // what the user last asked for
    bool _givesWay = false;
};

// Phones have no main button: a tile opens the layers, a tap beside the body shuts them.
class PhoneBodySystemPanelController : public BodySystemPanelController {
public:
    void Render(BodySystemPanelState state) override;

    BOOST_DESCRIBE_CLASS(PhoneBodySystemPanelController, (BodySystemPanelController), (), (), ())

private:
    void Follow(const UIState& state) override;

    TapGuard _taps;
};

}  // namespace atlas
