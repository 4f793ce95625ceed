/*
 * Turns clicks on the paint panel into changes of one shared paint setting and shows that setting
 * on its buttons. Intialize ties the panel to the paint flag of the UI state and binds the
 * buttons. Setup then hands in the setting and the one handler that hears of changes. The click
 * handlers change the setting in place and end in NotifySettingChanged, which calls the handler
 * and draws the panel again. Closing goes through the state: Cancel changes the flag, and the
 * flag's follower calls Close, which also ends the painting.
 */
#include "annotation/paint/PaintCanvasController.h"

#include "annotation/paint/PaintController.h"
#include "engine/base/Log.h"
#include "engine/ui/CanvasGroup.h"
#include "interaction/EscapeKey.h"
#include "state/FollowState.h"
#include "state/UIStateManager.h"
#include "ui/colour/ColorPickerWidget.h"
#include "ui/colour/HSVColorPicker.h"
#include "ui/panels/PanelOfLayout.h"
#include "ui/panels/PhoneSubpanel.h"
#include "ui/theme/ButtonDecorator.h"
#include "ui/theme/DecorationUISetup.h"
#include "ui/widgets/Widgets.h"

namespace atlas {

using engine::Color;

REGISTER_CLASS(PaintSettingButton);
REGISTER_CLASS(PaintCanvasController);
REGISTER_CLASS(PhonePaintCanvasController);

namespace {

// The theme's own: a colour that is mixed here is there for the other tools, too.
std::span<Color> ColorList() {
    // Without a theme the span is empty, so code that takes a single colour compares its index
    // with the size first.
    DecorationUISetup* theme = DecorationUISetup::Instance();
    return theme ? std::span(theme->ColorPalette) : std::span<Color>();
}

PaintSettingPtr SettingInColor(std::size_t index) {
    auto setting = std::make_shared<PaintSetting>();
    // An index beyond the palette leaves the setting with the colour it was constructed with.
    if (index < ColorList().size()) setting->Color = ColorList()[index];
    return setting;
}

}  // namespace

void PaintSettingButton::Render(bool isSelected) {
    if (auto* decorator = Button->Get<ButtonDecorator>()) return decorator->SetIsSelected(isSelected);
    engine::LogError(Button->GetNode()->Name() + " does not have a ButtonDecorator!");
}

void PaintSettingButton::Render(Color color, bool isSelected) {
    // The highlight goes to SettingImage alone, so CircleImage still shows the real colour of a
    // selected button.
    if (SettingImage) SettingImage->SetColor(isSelected ? HighlightColor() : color);
    if (CircleImage) CircleImage->SetColor(color);
}

PaintCanvasController* PaintCanvasController::Instance() { return PanelOfLayout<PaintCanvasController>(); }

void PaintCanvasController::Intialize() {
    // Show and Close hang on the flag, so the panel follows a change of state from elsewhere as
    // well as its own buttons.
    FollowFlag(this, UIFlag::IsPaintPanelOpened, [this](bool isOpened) { isOpened ? Show() : Close(); });
    HandleEscape(this, [this] { Cancel(); });
    BindButtons();
    // It copies the palette now, before the colour panel puts a structure's colour in the place of red.
    ColorPickerWidget->Setup({ColorList().begin(), ColorList().end()}, ColorPickerWidget->SelectedColorIndex(),
                             [this](Color color) { OnColorChanged(color, ColorPickerWidget); });
}

void PaintCanvasController::BindButtons() {
    BindClick(DoneButton, this, &PaintCanvasController::Cancel);
    BindClick(_settingsButton, this, [this] { ShowSettings(!_settingsOpen); });
    BindClick(UndoButton, this, [] { PaintController::Instance()->PressedUndo(); });
    BindClick(ClearAll, this, [] { PaintController::Instance()->PressedClear(); });
    BindClick(Erase->Button, this, &PaintCanvasController::OnEraseClicked);
    BindClick(MoreColor->Button, this, &PaintCanvasController::OnMoreClicked);
    BindClick(ResetColors->Button, this, &PaintCanvasController::OnResetColorClicked);
    for (std::size_t i = 0; i < Choices().size(); ++i) {
        // The index is cast to the enumerator, so the order in BrushTypes and BrushSizes must be
        // that of the enums: a click on the second type button sets the type with the value 1.
        BindClick(BrushTypes()[i]->Button, this, [this, i] { OnChangedBrushType(static_cast<PaintBrushType>(i)); });
        BindClick(BrushSizes()[i]->Button, this, [this, i] { OnChangedBrushSize(static_cast<PaintBrushSize>(i)); });
    }
}

// --- opening and closing ---

void PaintCanvasController::Show() {
    ShowPanel();
    ShowSettings(_settingsOpen);
}

void PhonePaintCanvasController::Show() {
    // Must come before the base call, which opens the settings or leaves them closed by this
    // value.
    _settingsOpen = false;
    PaintCanvasController::Show();
}

void PaintCanvasController::Close() {
    // Closes the settings directly and not through ShowSettings, so _settingsOpen keeps its value
    // and the next Show can bring them back.
    _settingsPanel->Close();
    ClosePanel();
    // The tool may itself have caused this call by closing the panel; its Close returns at once
    // when there is no painter left.
    if (PaintController* tool = PaintController::Instance()) tool->Close();
}

void PaintCanvasController::Cancel() {
    UIStateManager& state = UIStateManager::Instance();
    // The call switches the panel to its other state, so without this check Escape would open a
    // closed panel.
    if (state.CurrentState().IsPaintPanelOpened()) state.ClickedOnPaintPanelClicked();
}

void PaintCanvasController::ShowSettings(bool isOpen) {
    _settingsOpen = isOpen;
    SetMarked(_settingsButton, isOpen);
    isOpen ? _settingsPanel->Open() : _settingsPanel->Close();
}

void PaintCanvasController::OfferScreenTools(bool areOffered) {
    for (engine::Button* button : {UndoButton.Get(), ClearAll.Get(), Erase->Button.Get()})
        ButtonDecorator::Enable(button, areOffered);
    for (const PaintSettingButton* type : BrushTypes()) ButtonDecorator::Enable(type->Button, areOffered);
}

void PaintCanvasController::HideOtherControls(bool areHidden) {
    for (engine::Node* zone : _otherControls) {
        // The zones stay active and are merely made transparent and open to pointers, so their own
        // active state need not be remembered for the way back.
        auto* group = zone->GetOrAdd<engine::CanvasGroup>();
        group->SetAlpha(areHidden ? 0 : 1);
        group->SetBlocksPointers(!areHidden);
    }
}

// --- the setting ---

PaintSettingPtr PaintCanvasController::DefaultPaintSetting() const { return SettingInColor(3); }

const PaintSettingPtr& PaintCanvasController::GetPaintSetting() {
    // Made on first use, and again after a Setup with null, so the callers here can dereference
    // the result without a check.
    if (!_paintSetting) _paintSetting = SettingInColor(0);
    return _paintSetting;
}

void PaintCanvasController::Setup(PaintSettingPtr paintSetting, ChangedPaintSettings onChangedPaintSettings) {
    // The setting has to be in place before the mixer is set up and the panel is drawn, as both
    // read their colour from it.
    _paintSetting = std::move(paintSetting);
    OnChangedPaintSettingsHandler = std::move(onChangedPaintSettings);
    SetupHsvColorPicker();
    ShowMixer(false);
    Render();
}

void PaintCanvasController::SetupHsvColorPicker() {
    HsvColorPicker->Setup(GetPaintSetting()->Color, [this](Color color) { OnColorChanged(color, HsvColorPicker); });
}

void PaintCanvasController::ShowMixer(bool isShown) {
    SetActive(ColorPickerWidget, !isShown);
    SetActive(HsvColorPicker, isShown);
    MoreColor->Render(isShown);
}

void PaintCanvasController::OnColorChanged(Color color, const engine::Component* sender) {
    GetPaintSetting()->Color = color;
    // Choosing a colour means painting again, so it ends erasing.
    GetPaintSetting()->IsErasing = false;
    // A negative index would turn into a huge number through the cast and fail the comparison with
    // the palette's size.
    const auto slot = static_cast<std::size_t>(ColorPickerWidget->SelectedColorIndex());
    // A null sender, as in a reset, leaves the theme's palette as it is.
    if (sender && slot < ColorList().size()) ColorList()[slot] = color;
    // The mixer is given colours that come from elsewhere, but is not set up again in answer to
    // its own.
    if (sender != HsvColorPicker.Get()) SetupHsvColorPicker();
    NotifySettingChanged();
}

// The palette on the panel still has the colours that it was first given.
void PaintCanvasController::OnResetColorClicked() {
    const bool hasColors = !ColorPickerWidget->ColorList().empty();
    // With an empty palette the colour of a newly constructed setting is used.
    OnColorChanged(hasColors ? ColorPickerWidget->SelectedColor() : PaintSetting().Color, nullptr);
}

void PaintCanvasController::OnChangedBrushType(PaintBrushType type) {
    GetPaintSetting()->BrushType = type;
    GetPaintSetting()->IsErasing = false;
    NotifySettingChanged();
}

void PaintCanvasController::OnChangedBrushSize(PaintBrushSize size) {
    // Unlike the type and the colour, the size leaves IsErasing alone, so the eraser can be
    // resized while in use.
    GetPaintSetting()->BrushSize = size;
    NotifySettingChanged();
}

void PaintCanvasController::OnEraseClicked() {
    GetPaintSetting()->IsErasing = !GetPaintSetting()->IsErasing;
    NotifySettingChanged();
}

void PaintCanvasController::OnMoreClicked() {
    // The mixer's own active state serves as the switch, so there is no second flag to keep in
    // step with it.
    ShowMixer(!HsvColorPicker->GetNode()->ActiveSelf());
    NotifySettingChanged();
}

void PaintCanvasController::NotifySettingChanged() {
    // Before the first Setup there is no handler. It gets the same pointer each time while the
    // setting stays in place, so a painter that holds it shares the changed values.
    if (OnChangedPaintSettingsHandler) OnChangedPaintSettingsHandler(GetPaintSetting());
    Render();
}

void PaintCanvasController::Render() {
    const PaintSetting& setting = *GetPaintSetting();
    for (std::size_t i = 0; i < Choices().size(); ++i) {
        // The type stays marked during erasing, too, since the setting keeps it for when the
        // eraser is switched off.
        BrushTypes()[i]->Render(setting.BrushType == static_cast<PaintBrushType>(i));
        BrushSizes()[i]->Render(setting.BrushSize == static_cast<PaintBrushSize>(i));
    }
    HsvColorPicker->Render();
    ColorPickerWidget->Render(setting.Color);
    Erase->Render(setting.IsErasing);
    ColorSelected->SetColor(setting.Color);
}

}  // namespace atlas
