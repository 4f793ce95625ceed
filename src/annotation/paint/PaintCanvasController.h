// The paint panel: undo, eraser and clear in its head; brush, size and colour in its settings. It keeps the setting
// that the painter paints with.
#pragma once

#include <array>

#include "annotation/paint/IPainter.h"
#include "ui/panels/PanelController.h"
#include "ui/widgets/SettingButton.h"

namespace atlas {

class ColorPickerWidget;
class HSVColorPicker;
class PhoneSubpanel;

// Marked through the decorator of its button.
class PaintSettingButton : public SettingButton {
public:
    using SettingButton::Render;
    void Render(bool isSelected) override;
    void Render(engine::Color color, bool isSelected);

    BOOST_DESCRIBE_CLASS(PaintSettingButton, (SettingButton), (), (), ())
};

class PaintCanvasController : public PanelController {
public:
    using ChangedPaintSettings = std::function<void(const PaintSettingPtr&)>;

    static PaintCanvasController* Instance();
    void Intialize();

    PaintSettingPtr DefaultPaintSetting() const;  // a new one, in the palette's fourth colour
    const PaintSettingPtr& GetPaintSetting();
    // The handler takes the place of the one before.
    void Setup(PaintSettingPtr paintSetting, ChangedPaintSettings onChangedPaintSettings);
    // Undo, clear, the eraser and the brush types, which a texture does not have.
    void OfferScreenTools(bool areOffered);
    // Those that no state closes, and that would move the body under the paint.
    void HideOtherControls(bool areHidden);

    BOOST_DESCRIBE_CLASS(PaintCanvasController, (PanelController), (), (_settingsOpen),
                         (DoneButton, UndoButton, ClearAll, BrushTypeCircle, BrushTypeEllipse, BrushTypeSpray,
                          BrushSizeSmall, BrushSizeMedium, BrushSizeLarge, Erase, MoreColor, ResetColors,
                          ColorPickerWidget, HsvColorPicker, ColorSelected, _settingsButton, _settingsPanel,
                          _otherControls))

protected:
    virtual void Show();
    bool _settingsOpen = true;

private:
    using Choices = std::array<PaintSettingButton*, 3>;  // by their enumerators

    Choices BrushTypes() const { return {BrushTypeCircle, BrushTypeEllipse, BrushTypeSpray}; }
    Choices BrushSizes() const { return {BrushSizeSmall, BrushSizeMedium, BrushSizeLarge}; }
    void BindButtons();
    void Close();
    void Cancel();
    void ShowSettings(bool isOpen);
    void ShowMixer(bool isShown);
    void SetupHsvColorPicker();

    void OnColorChanged(engine::Color color, const engine::Component* sender);
    void OnChangedBrushType(PaintBrushType type);
    void OnChangedBrushSize(PaintBrushSize size);
    void OnEraseClicked();
    void OnMoreClicked();
    void OnResetColorClicked();
    void NotifySettingChanged();
    void Render();

    engine::Ref<engine::Button> DoneButton, UndoButton, ClearAll;
    engine::Ref<PaintSettingButton> BrushTypeCircle, BrushTypeEllipse, BrushTypeSpray;
    engine::Ref<PaintSettingButton> BrushSizeSmall, BrushSizeMedium, BrushSizeLarge;
    engine::Ref<PaintSettingButton> Erase, MoreColor, ResetColors;
    engine::Ref<atlas::ColorPickerWidget> ColorPickerWidget;
    engine::Ref<HSVColorPicker> HsvColorPicker;  // takes turns with the palette
    engine::Ref<engine::Graphic> ColorSelected;
    engine::Ref<engine::Button> _settingsButton;
    engine::Ref<PhoneSubpanel> _settingsPanel;
    std::vector<engine::Ref<engine::Node>> _otherControls;

    PaintSettingPtr _paintSetting;
    ChangedPaintSettings OnChangedPaintSettingsHandler;
};

// Always opens without its settings.
class PhonePaintCanvasController : public PaintCanvasController {
public:
    BOOST_DESCRIBE_CLASS(PhonePaintCanvasController, (PaintCanvasController), (), (), ())

protected:
    void Show() override;
};

}  // namespace atlas
