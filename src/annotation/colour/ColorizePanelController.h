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
    void OnClearAllColor();  // of every structure

    BOOST_DESCRIBE_CLASS(ColorizePanelController, (PanelController), (OnClearColor, OnClearAllColor), (),
                         (DoneButton, _settingsButton, _settingsRows, CurrentColorText, CurrentColorState,
                          ClearColorButton, ClearAllColorButton, _colorPickerWidget, _randomHueModifierPickerWidget))

protected:
    virtual void Show();  // at every change of the state while it is open
    virtual void ShowSettings(bool isOpen);
    // Of those of its structures that have one.
    std::vector<engine::Color> DistinctColors(engine::Color (ModelObject::*colorOf)() const) const;

    ColorizePanelState _state = ColorizePanelState::NoColor;

private:
    void OnUISelectionChange(const DeltaState& change);
    void SetupColorPicker();
    void ReportEmptySelection() const;
    void ChangeColorize(const std::vector<engine::Color>& colors);  // one for each object
    void ChangeHueModifier(float hueMod);

    engine::Ref<engine::Button> DoneButton;
    engine::Ref<engine::Button> _settingsButton;
    std::vector<engine::Ref<engine::Node>> _settingsRows;
    engine::Ref<engine::Label> CurrentColorText;
    engine::Ref<engine::ImageView> CurrentColorState;
    engine::Ref<engine::Button> ClearColorButton;
    engine::Ref<engine::Button> ClearAllColorButton;
    engine::Ref<ColorPickerWidget> _colorPickerWidget;
    engine::Ref<RandomHueModifierPickerWidget> _randomHueModifierPickerWidget;

    ModelObjectList _modelObjects;
    bool _isInitialized = false;
    bool _settingsOpen = true;
    bool _isOpen = false;
};

}  // namespace atlas
