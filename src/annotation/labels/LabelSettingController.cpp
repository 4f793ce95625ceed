/*
 * Turns touches on the controls of the label panel into callbacks, and draws given label settings
 * back into those controls. The two directions share the type index, the two current colours and
 * the choice of which colour is being edited. Setup has to come before any touch, since the
 * handlers call the callbacks unchecked. Render then takes over the settings, setting toggles and
 * slider silently so that drawing reports no change.
 */
#include "annotation/labels/LabelSettingController.h"

#include "annotation/labels/LabelToolsPanelController.h"
#include "annotation/labels/LabelView.h"
#include "common/LocalizationManager.h"
#include "engine/ui/Button.h"
#include "engine/ui/Graphic.h"
#include "engine/ui/Slider.h"
#include "engine/ui/Toggle.h"
#include "state/FollowState.h"
#include "ui/colour/ColorPickerWidget.h"
#include "ui/colour/HSVColorPicker.h"
#include "ui/theme/DecorationUISetup.h"
#include "ui/widgets/Widgets.h"

namespace atlas {

using engine::Color;

REGISTER_CLASS(LabelSettingButton);
REGISTER_CLASS(LabelSettingController);

engine::Toggle* LabelSettingButton::Button() const { return Get<engine::Toggle>(); }

void LabelSettingButton::Render(Color color, bool isSelected) {
    if (isSelected) Button()->SetIsOnSilently(true);  // its group switches the other one off
    _fillColorImage->SetColor(color);
}

void LabelSettingController::Setup(Callbacks callbacks) {
    // Replaced on every call, while the controls are bound once. The handlers look the callbacks
    // up when they run, so a later Setup takes effect without a second binding.
    _callbacks = std::move(callbacks);
    if (std::exchange(_isInitialized, true)) return;
    BindControls();
    FollowFlag(this, UIFlag::IsLabelsPanelOpened, [this](bool isOpen) {
        // Each opening starts with the palette, even if the mixer was shown last.
        if (isOpen) ShowMixer(false);
    });
}

void LabelSettingController::ShowPanel() { GetNode()->SetActive(true); }
void LabelSettingController::ClosePanel() { GetNode()->SetActive(false); }
bool LabelSettingController::IsShown() const { return GetNode()->ActiveSelf(); }

void LabelSettingController::BindControls() {
    LabelTypeView->EnsureCreated();
    LabelTypeView->OnEditClickedHandler.Add(this, [this](LabelView&) {
        // Goes round: with four styles, index 1 leads to 2 and index 3 to 0. An index past the end
        // also leads to 0.
        const bool isLast = _labelTypeIndex >= LabelToolsPanelController::Instance()->StyleCount() - 1;
        _callbacks.onLabelTypeChanged(isLast ? 0 : _labelTypeIndex + 1);
    });
    for (const LabelSize size : {LabelSize::Small, LabelSize::Medium, LabelSize::Large})
        BindChoice(SizeButtons()[static_cast<std::size_t>(size)],
                   [this, size] { _callbacks.onLabelSizeChanged(size); });
    BindChoice(TextColorButton->Button(), [this] { OnLabelColorTypeChanged(LabelColorType::Text); });
    BindChoice(FillColorButton->Button(), [this] { OnLabelColorTypeChanged(LabelColorType::Fill); });
    // A palette colour takes its opacity from the slider, and the slider changes nothing but the
    // opacity, so neither choice undoes the other.
    ColorPickerWidget->Setup(ColorList(), 0,
                             [this](Color color) { NotifyColorChanged(color.WithAlpha(OpacitySlider->Value())); });
    OpacitySlider->OnValueChanged.Add(this,
                                      [this](float alpha) { NotifyColorChanged(EditedColor().WithAlpha(alpha)); });
    IsButtonToggle->OnValueChanged.Add(this, [this](bool isOn) { _callbacks.onIsButtonChanged(isOn); });
    BindClick(MoreColors, this, [this] { ShowMixer(!HsvColorPicker->GetNode()->ActiveSelf()); });
    BindClick(ResetAllButton, this, [this] { _callbacks.onResetLabels(); });
}

void LabelSettingController::BindChoice(engine::Toggle* choice, std::function<void()> onChosen) {
    // Going off is ignored, so a move from one size to another reports just the new one.
    choice->OnValueChanged.Add(this, [onChosen = std::move(onChosen)](bool isOn) {
        if (isOn) onChosen();
    });
}

std::array<engine::Toggle*, 3> LabelSettingController::SizeButtons() const {
    return {SizeSmallButton, SizeMediumButton, SizeLargeButton};
}

bool LabelSettingController::IsButtonOn() const { return IsButtonToggle->IsOn(); }

// --- colours ---

// A copy, since other tools write into the theme's palette, and the default colours of labels are places in this one.
const std::vector<Color>& LabelSettingController::ColorList() {
    const DecorationUISetup* theme = DecorationUISetup::Instance();
    // Without a theme the list stays empty and the next call tries again; once filled, it is kept.
    if (!_colorList.empty() || !theme) return _colorList;
    _colorList = theme->ColorPalette;
    // The minimum keeps a short palette from being padded with default colours: were the limit 8,
    // 12 colours would become 8, but 5 would stay 5.
    _colorList.resize(std::min(_colorList.size(), static_cast<std::size_t>(NumberOfColors)));
    return _colorList;
}

// A reference, since NotifyColorChanged writes through it.
Color& LabelSettingController::EditedColor() {
    return _selectedLabelColorType == LabelColorType::Fill ? _currentFillColor : _currentTextColor;
}

void LabelSettingController::ShowMixer(bool isShown) {
    SetActive(ColorPickerWidget, !isShown);
    SetActive(HsvColorPicker, isShown);
    SetMarked(MoreColors, isShown);
    // Comes after the switch, because RenderColors sets up the mixer only while it is active.
    RenderColors();
}

void LabelSettingController::OnLabelColorTypeChanged(LabelColorType type) {
    // Reports nothing: only the colour that picker, slider and mixer act on changes.
    _selectedLabelColorType = type;
    RenderColors();
}

void LabelSettingController::NotifyColorChanged(Color color) {
    // Stored before the callback, so that the next move of the slider starts from this colour.
    EditedColor() = color;
    const bool isFill = _selectedLabelColorType == LabelColorType::Fill;
    (isFill ? _callbacks.onFillColorChanged : _callbacks.onTextColorChanged)(color);
}

// --- the look ---

void LabelSettingController::Render(const std::vector<LabelSetting>& settings) {
    // There must be at least one setting. The first stands for all, except that sizes are
    // compared.
    const LabelSetting& setting = settings.front();
    _labelTypeIndex = setting.LabelTypeIndex;
    _currentTextColor = setting.TextColor;
    _currentFillColor = setting.FillColor;
    // Keeps the index inside the array: a stored size of 7 would give 2, the last button.
    const auto size = std::min(static_cast<std::size_t>(setting.LabelSize), SizeButtons().size() - 1);
    const bool isSizeOfAll =
        std::ranges::all_of(settings, [&](const LabelSetting& other) { return other.LabelSize == setting.LabelSize; });
    // With mixed sizes, say one small and one large label, no button is lit.
    for (engine::Toggle* button : SizeButtons()) button->SetIsOnSilently(isSizeOfAll && button == SizeButtons()[size]);
    IsButtonToggle->SetIsOnSilently(setting.IsButton);
    RenderColors();
    RenderLabelType(setting);
}

void LabelSettingController::RenderColors() {
    TextColorButton->Render(_currentTextColor, _selectedLabelColorType == LabelColorType::Text);
    FillColorButton->Render(_currentFillColor, _selectedLabelColorType == LabelColorType::Fill);
    ColorPickerWidget->Render(EditedColor());
    OpacitySlider->SetValueSilently(EditedColor().a);
    // The mixer's colour is passed on whole, with its own alpha, unlike one from the palette.
    if (HsvColorPicker->GetNode()->ActiveSelf())
        HsvColorPicker->Setup(EditedColor(), [this](Color color) { NotifyColorChanged(color); });
}

void LabelSettingController::RenderLabelType(const LabelSetting& setting) {
    // Without a translation the caption is the bare number, counted from one: index 0 reads "1".
    const std::string format = LocalizationManager::Instance().Get(_labelTypeName).value_or("{0}");
    const std::string caption = engine::Format(format, std::int64_t{_labelTypeIndex} + 1);
    // A model made just for the preview, unselected and without an anchor, so that it shows the
    // caption in the given setting.
    LabelTypeView->Render(std::make_shared<LabelModel>(caption, false, 0, std::nullopt, setting),
                          LabelToolsPanelController::Instance()->GetPrototypeView(_labelTypeIndex));
}

}  // namespace atlas
