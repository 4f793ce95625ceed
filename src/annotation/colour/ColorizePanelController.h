// The panel that gives the selected structures a colour: one of a palette, a spread of hues, or none. They take their
// own default colours when it opens.
#pragma once

#include <vector>

#include "state/ModelObjects.h"
#include "ui/panels/PanelController.h"

namespace engine {
class Button;
class ImageView;
class Label;
}  // namespace engine

namespace atlas {

class ColorPickerWidget;
class RandomHueModifierPickerWidget;
struct DeltaState;

class ColorizePanelController : public PanelController {
public:
    enum class ColorizePanelState { NoColor, OneColor, MultipleColors };

    virtual void Initialize();
    void Setup(const ModelObjectList& modelObjects);
    virtual void Render();

    ColorizePanelState State() const { return _state; }
    const ModelObjectList& ModelObjects() const { return _modelObjects; }

    void OnClearColor();
    void OnClearAllColor();  // of every structure; cannot be undone

    BOOST_DESCRIBE_CLASS(ColorizePanelController, (PanelController), (OnClearColor, OnClearAllColor), (),
                         (DoneButton, CurrentColorText, CurrentColorState, ClearColorButton, ClearAllColorButton,
                          _colorPickerWidget, _randomHueModifierPickerWidget))

private:
    virtual void OnUISelectionChange(const DeltaState& change);
    void SetupColorPicker();
    void ChangeColorize(const std::vector<engine::Color>& colors);  // one for each object
    void ChangeHueModifier(float hueMod);
    std::vector<engine::Color> ShownColors() const;  // each once

    engine::Ref<engine::Button> DoneButton;
    engine::Ref<engine::Label> CurrentColorText;
    engine::Ref<engine::ImageView> CurrentColorState;
    engine::Ref<engine::Button> ClearColorButton;
    engine::Ref<engine::Button> ClearAllColorButton;
    engine::Ref<ColorPickerWidget> _colorPickerWidget;
    engine::Ref<RandomHueModifierPickerWidget> _randomHueModifierPickerWidget;

    ColorizePanelState _state = ColorizePanelState::NoColor;
    ModelObjectList _modelObjects;
    bool _isInitialized = false;
    bool _isOpen = false;
};

}  // namespace atlas
