// The bar of buttons that act on the selected structures. It decides which of them are there and which look switched
// on; the select panel carries the commands out.
#pragma once

#include "ui/panels/PanelController.h"

namespace engine {
class Button;
}

namespace atlas {

class ImageBackgroundColor;
class SelectionState;
class SelectPanelController;
struct DeltaState;
enum class SceneAction;

class ModelControlButtonsController : public PanelController {
public:
    static ModelControlButtonsController* Instance();  // the phone's or the tablet's

    void Initialize();
    void Render(const SelectionState& state);
    virtual void OnSceneActionExecuted(SceneAction sceneAction);

    BOOST_DESCRIBE_CLASS(ModelControlButtonsController, (PanelController), (), (),
                         (hideOthersButton, _colorizeBottomLineDefaultHeight, _colorizeBottomLineColorizedHeight,
                          HideButton, FadeButton, IsolateButton, ColorizeButton, ColorizeButtonBottomLine,
                          _modelObjectColorIntensity, FadeOthers, InfoButton))

private:
    void OnStateChanged(const DeltaState& change);
    // With nothing selected the command is refused, with a message.
    void Bind(engine::Button* button, void (SelectPanelController::*command)());
    void RenderColor(const SelectionState& state) const;

    engine::Ref<engine::Button> hideOthersButton;
    float _colorizeBottomLineDefaultHeight = 8;
    float _colorizeBottomLineColorizedHeight = 16;
    engine::Ref<engine::Button> HideButton;
    engine::Ref<engine::Button> FadeButton;
    engine::Ref<engine::Button> IsolateButton;
    engine::Ref<engine::Button> ColorizeButton;
    engine::Ref<ImageBackgroundColor> ColorizeButtonBottomLine;
    float _modelObjectColorIntensity = 0.5f;
    engine::Ref<engine::Button> FadeOthers;
    engine::Ref<engine::Button> InfoButton;
    bool _initialized = false;
};

}  // namespace atlas
