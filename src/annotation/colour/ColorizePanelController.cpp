/*
 * Paints the selected structures through scene actions and shows on the panel what colour they
 * have. A change of the UI state opens or closes the panel, and Setup takes over the selection
 * when the panel opens or the selection differs. Picked colours, hue spreads and clearing all go
 * through Colorize, after which Render reads the colours back from the structures. Initialize has
 * to run first, since it binds the buttons and listens to the state.
 */
#include "annotation/colour/ColorizePanelController.h"

#include "body/looks/ModelObjectMaterialSetter.h"
#include "body/model/BodyModelManager.h"
#include "common/LocalizationManager.h"
#include "content/rows/AbstractObjectContent.h"
#include "engine/base/Log.h"
#include "engine/base/Random.h"
#include "engine/ui/Button.h"
#include "engine/ui/ImageView.h"
#include "engine/ui/Label.h"
#include "interaction/selection/BodySceneActionController.h"
#include "state/UIStateManager.h"
#include "ui/colour/ColorPickerWidget.h"
#include "ui/colour/RandomHueModifierPickerWidget.h"
#include "ui/theme/ButtonDecorator.h"
#include "ui/theme/DecorationUISetup.h"
#include "ui/widgets/Widgets.h"

namespace atlas {

REGISTER_CLASS(ColorizePanelController);

namespace {

ModelObjectMaterialSetter& Setter() { return ModelObjectMaterialSetter::Instance(); }

// Different for each structure as long as chance allows it.
void DrawHueModifier(float range, std::vector<float>& drawn) {
    // The limit ends the search where a range is too narrow for another new value, as with 0. The
    // last draw is then kept although it repeats, so the list still grows by one at each call.
    constexpr int MostAttempts = 16;
    float modifier = 0;
    for (int attempt = 0; attempt < MostAttempts; ++attempt) {
        modifier = engine::Random::Float(-range, range);
        if (std::find(drawn.begin(), drawn.end(), modifier) == drawn.end()) break;
    }
    drawn.push_back(modifier);
}

}  // namespace

void ColorizePanelController::Initialize() {
    // A second call returns here, so no button or handler is bound twice.
    if (std::exchange(_isInitialized, true)) return;
    BindClick(_settingsButton, this, [this] { ShowSettings(!_settingsOpen); });
    BindClick(DoneButton, this, [] { UIStateManager::Instance().ClickedOnColorize(); });
    BindClick(ClearColorButton, this, [this] { OnClearColor(); });
    BindClick(ClearAllColorButton, this, [this] { OnClearAllColor(); });
    UIStateManager::Instance().OnSelectionChangedHandler.Add(
        this, [this](const DeltaState& change) { OnUISelectionChange(change); });
}

void ColorizePanelController::OnUISelectionChange(const DeltaState&) {
    // The exchange keeps the former state, which tells opening and closing apart from changes in
    // between. Only the step from open to closed undoes the decoration, and only the step to open,
    // or another selection, runs Setup.
    const bool wasOpen = std::exchange(_isOpen, UIStateManager::Instance().CurrentState().IsColorizePanelOpened());
    if (!_isOpen) {
        ClosePanel();
        if (wasOpen)  // faded ones have shown their colour for this panel only
            for (const ModelObjectPtr& object : _modelObjects) object->Decorate(Setter(), false);
        return;
    }
    Show();
    // Other changes of the state leave the colours that were chosen meanwhile.
    const ModelObjectList& selected = BodyModelManager::Instance().GetCurrentlySelectedObjects();
    if (!wasOpen || selected != _modelObjects) Setup(selected);
}

// Passing on the kept flag applies the settings as the user left them, so a change of state does
// not fold them away.
void ColorizePanelController::Show() {
    ShowSettings(_settingsOpen);
    ShowPanel();
}

void ColorizePanelController::ShowSettings(bool isOpen) {
    _settingsOpen = isOpen;
    SetMarked(_settingsButton, isOpen);
    for (engine::Node* row : _settingsRows) SetActive(row, isOpen);
}

// The new list has to be in place first, because the picker and ChangeColorize work on it. None or
// one structure counts as OneColor, two or more as MultipleColors. Applying the defaults is itself
// a scene action and ends in Render; with nothing selected it logs an error and goes on with an
// empty list.
void ColorizePanelController::Setup(const ModelObjectList& modelObjects) {
    _modelObjects = modelObjects;
    _state = _modelObjects.size() < 2 ? ColorizePanelState::OneColor : ColorizePanelState::MultipleColors;
    if (_randomHueModifierPickerWidget)
        _randomHueModifierPickerWidget->Setup([this](float range) { ChangeHueModifier(range); });
    SetupColorPicker();

    std::vector<engine::Color> defaults;
    for (const ModelObjectPtr& object : _modelObjects) defaults.push_back(object->Texts()->GetColor());
    ChangeColorize(defaults);
}

// The palette, which this panel shares with the pen, begins with the structure's own colour.
void ColorizePanelController::SetupColorPicker() {
    DecorationUISetup* theme = DecorationUISetup::Instance();
    if (!_colorPickerWidget || !theme || theme->ColorPalette.empty()) return;
    std::vector<engine::Color>& palette = theme->ColorPalette;
    // This writes into the theme's own palette, so the first entry changes for its other users
    // too. Unless exactly one structure is selected there is no single own colour, and white takes
    // its place.
    palette.front() = _modelObjects.size() == 1 ? _modelObjects.front()->Texts()->GetColor() : engine::White;
    // The callback counts the structures when a colour is picked, not now, so the colours match
    // the selection of that moment.
    _colorPickerWidget->Setup(
        palette, 0, [this](engine::Color color) { ChangeColorize(std::vector(_modelObjects.size(), color)); },
        [this] { OnClearColor(); });
    // The palette and the widget's list may differ in length, and the shorter one sets the limit.
    for (std::size_t i = 0; i < std::min(palette.size(), _colorPickerWidget->ColorList().size()); ++i)
        _colorPickerWidget->SetColor(static_cast<int>(i), palette[i]);
}

// --- colours ---

void ColorizePanelController::ReportEmptySelection() const {
    // Only reports; the callers carry on with the empty list.
    if (_modelObjects.empty()) engine::LogError("Changing colors for not selected objects", GetNode());
}

// Colours and hues belong to the objects by index, so they must come in the same order. The
// previous colours have to be read before MakeAction replaces them. Without a spread the hues stay
// empty.
static void Colorize(const ModelObjectList& objects, const std::vector<engine::Color>& colors,
                     const std::vector<float>& hues = {}) {
    auto data = std::make_shared<SceneActionData>();
    for (const ModelObjectPtr& object : objects) data->previous.color.push_back(object->ColorizedColor());
    data->current = {.color = colors, .hue = hues};
    BodySceneActionController::Instance().MakeAction(SceneAction::Colorize, objects, true, nullptr, data);
}

void ColorizePanelController::ChangeColorize(const std::vector<engine::Color>& colors) {
    ReportEmptySelection();
    Colorize(_modelObjects, colors);
    Render();
}

// Structures that are already coloured keep their colour as the base, and the others share one
// random hue of full strength. The difference between them comes from the modifiers: a range of
// 0.1 over three structures gives three values from -0.1 to 0.1.
void ColorizePanelController::ChangeHueModifier(float hueMod) {
    ReportEmptySelection();
    const engine::Color base = engine::Color::FromHSV(engine::Random::Float(0, 1), 1, 1);
    std::vector<engine::Color> colors;
    std::vector<float> hues;
    for (const ModelObjectPtr& object : _modelObjects) {
        colors.push_back(object->IsColorized() ? object->ColorizedColor() : base);
        DrawHueModifier(hueMod, hues);
    }
    Colorize(_modelObjects, colors, hues);
    Render();
}

void ColorizePanelController::OnClearColor() { ChangeColorize(std::vector(_modelObjects.size(), NullColor)); }

// Takes the coloured structures instead of the selection, so an empty selection is no matter. The
// list is held by value and stays whole while the action removes the colours by which it was
// gathered.
void ColorizePanelController::OnClearAllColor() {
    const ModelObjectList coloured = BodyModelManager::Instance().ColorizedObjects();
    Colorize(coloured, std::vector(coloured.size(), NullColor));
    Render();
}

// The caller chooses which colour to compare by passing the getter. Uncoloured structures are
// skipped, so an empty result means that none of the selection is coloured. Two red ones, a blue
// one and a plain one give red and blue.
std::vector<engine::Color> ColorizePanelController::DistinctColors(engine::Color (ModelObject::*colorOf)()
                                                                       const) const {
    std::vector<engine::Color> colors;
    for (const ModelObjectPtr& object : _modelObjects) {
        const engine::Color color = (*object.*colorOf)();
        const auto isSame = [&](engine::Color other) { return engine::Same(color, other); };
        if (object->IsColorized() && std::none_of(colors.begin(), colors.end(), isSame)) colors.push_back(color);
    }
    return colors;
}

void ColorizePanelController::Render() {
    const std::vector<engine::Color> colors = DistinctColors(&ModelObject::FinalColor);
    const bool isOne = _state == ColorizePanelState::OneColor;
    // The swatch and the text exclude each other. One coloured structure shows its colour without
    // text, one plain structure the text for no colour, and a state of several colours its own
    // text over a clear swatch.
    const bool isNamed = isOne && !colors.empty();
    if (CurrentColorState) CurrentColorState->SetColor(isNamed ? colors.front() : engine::Clear);
    if (CurrentColorText) {
        const std::string_view key = isOne ? "Colorize_NoColor" : "Colorize_MultipleColors";
        CurrentColorText->SetText(LocalizationManager::Instance().Get(key).value_or(""));
        CurrentColorText->GetNode()->SetActive(!isNamed);
    }
    ButtonDecorator::Enable(ClearColorButton, !colors.empty());
    // The picker gets a colour whenever there is exactly one, which also holds for several
    // structures painted alike.
    if (_colorPickerWidget)
        _colorPickerWidget->Render(colors.size() == 1 ? std::optional(colors.front()) : std::nullopt);
}

}  // namespace atlas
