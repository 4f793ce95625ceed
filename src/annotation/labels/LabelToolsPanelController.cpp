/*
 * Keeps the label panel and the labels' model in step. A button or setting changes the model held
 * by LabelManager, and Render, which listens for a new model, writes it back into the controls.
 * New labels are created first, then placed, and last the settings are folded away if they cover
 * one, since that test needs the final boxes. The phone class replaces the steps of opening,
 * closing, arranging and keeping labels in sight, while both share the creation of labels and the
 * resetting of their look.
 */
#include "annotation/labels/LabelToolsPanelController.h"

#include "annotation/Annotations.h"
#include "annotation/SlideFit.h"
#include "annotation/labels/LabelManager.h"
#include "annotation/labels/LabelSettingController.h"
#include "annotation/labels/LabelView.h"
#include "body/model/BodyModelManager.h"
#include "common/GlobalState.h"
#include "common/LocalizationManager.h"
#include "engine/app/Device.h"
#include "engine/base/Log.h"
#include "engine/render/Camera.h"
#include "engine/ui/Button.h"
#include "engine/ui/RectTransform.h"
#include "state/FollowState.h"
#include "state/UIStateManager.h"
#include "ui/dialogs/ModalDialogPanel.h"
#include "ui/panels/PanelOfLayout.h"
#include "ui/panels/PhoneSubpanel.h"
#include "ui/panels/StandingCards.h"
#include "ui/theme/ButtonDecorator.h"
#include "ui/widgets/Widgets.h"

namespace atlas {

using engine::Color;

REGISTER_CLASS(LabelToolsPanelController);
REGISTER_CLASS(PhoneLabelToolPanelController);

namespace {

LabelManager& Labels() { return LabelManager::Instance(); }

// The English text stands in when there is no translation; where the result is formatted, as in
// CheckForMaximumNumberOfLabels, it has to carry the same {0}.
std::string TextOr(std::string_view key, const char* english) {
    return LocalizationManager::Instance().Get(key).value_or(english);
}

void AskForColors() {
    ModalDialogPanel::Instance()->ShowMessage(
        TextOr("Labels_NothingColorized", "Please colorize one or more organs to create new labels."));
}

// Multiple selection is switched off and the labels are deselected in one change of the model, so
// listeners do not see a state in between. When there is nothing to end, the model is left as it
// is.
void EndSelection() {
    const LabelsContainerPtr model = Labels().Model();
    if (model->MultiSelect() || model->Selected()) Labels().ChangeModel(model->ChangeMultiSelect(false)->DeselectAll());
}

// A callback of the settings, which changes this part of the selected labels.
template <class Value>
auto Changing(LabelSetting (LabelSetting::*change)(Value) const) {
    // The member pointer is captured by value, because the callback is kept by the settings long
    // after this call has returned.
    return [change](Value value) {
        Labels().ChangeModelLabelSetting([&](const LabelSetting& setting) { return (setting.*change)(value); });
    };
}

// Too dark for black letters.
bool IsDark(engine::Color color) { return 0.3f * color.r + 0.59f * color.g + 0.11f * color.b < 0.35f; }

}  // namespace

LabelToolsPanelController* LabelToolsPanelController::Instance() { return PanelOfLayout<LabelToolsPanelController>(); }

void LabelToolsPanelController::Initialize() {
    // A second call must do nothing, or each click and each change of the model would be handled
    // twice.
    if (std::exchange(_isInitialized, true)) return;
    // Creating and arranging both need this control, so it is there before any button is bound.
    _labelsPositionControl = GetNode()->GetOrAdd<LabelsPositionControl>();
    _labelsPositionControl->Init(_autoAllignPadding);
    // OnUISelectionChange is virtual, so on a phone the state first passes the override, which
    // drops repeats.
    FollowState(this, [this](const UIState& state) { OnUISelectionChange(state.IsLabelsPanelOpened()); });
    FollowFlag(this, UIFlag::IsLabelsPanelOpened, [](bool isOpen) {
        if (isOpen) return;
        Labels().DeleteUnwritten();
        Annotations::BringIntoSight();
    });
    // A frame later, when the canvas has its new size.
    GlobalState::OnResolutionChange().Add(
        this, [this](const DeltaResolution&) { Delay(0, [] { Annotations::BringIntoSight(); }); });

    // Asks the panel itself and not _settingsOpen, which may say open while the whole tool is
    // closed.
    BindClick(_settingsButton, this, [this] { ShowSettings(!_settingsPanel->IsOpen()); });
    BindClick(NewLabelButton, this, &LabelToolsPanelController::OnCreateLabelClicked);
    BindClick(MultipleButton->Button(), this, &LabelToolsPanelController::ToggleMultiple);
    BindClick(AutoAllign, this, &LabelToolsPanelController::AutoAllignLabels);
    BindClick(DoneButton, this, [] { UIStateManager::Instance().ClickedOnLabelToolsPanelClicked(); });
    BindClick(CreateLabelsForColorizedButton, this, &LabelToolsPanelController::CreateLabelsForColorized);
    BindSettings();
    Labels().OnModelChanged.Add(this, &LabelToolsPanelController::Render);
    // The event tells only of later changes, so the controls are filled once by hand, after the
    // settings have their callbacks.
    Render();
}

void LabelToolsPanelController::BindSettings() {
    const auto changeType = [](int typeIndex) {
        engine::LogInfo(engine::Format("changing labeltype to: {0}", typeIndex));
        // Builds the callback and runs it at once, which leaves room for the log line before it.
        Changing (&LabelSetting::ChangeLabelType)(typeIndex);
    };
    const auto askToReset = [this] {
        ModalDialogPanel::Instance()->ShowQuestion(
            TextOr("Labels_ResetAll_Question", "Are you sure you want to reset all labels?"),
            [this] { ResetAllLabelsToDefaultSettings(); });
    };
    // The names have to stand in the order in which Callbacks declares them, as C++ asks of
    // designated initializers.
    SettingContainer->Setup({.onFillColorChanged = Changing(&LabelSetting::ChangeFillColor),
                             .onTextColorChanged = Changing(&LabelSetting::ChangeTextColor),
                             .onLabelSizeChanged = Changing(&LabelSetting::ChangeLabelSize),
                             .onIsButtonChanged = Changing(&LabelSetting::ChangeIsButton),
                             .onLabelTypeChanged = changeType,
                             .onResetLabels = askToReset});
}

// --- opening and closing ---

void LabelToolsPanelController::OnUISelectionChange(bool isOpen) {
    if (isOpen) return Show();
    EndSelection();
    Close();
}

// Opens the settings as they were left, then folds them if they cover a label. The order matters:
// FoldSettingsOver does nothing while the settings are closed.
void LabelToolsPanelController::Show() {
    _headlinePanel->Open();
    ShowSettings(_settingsOpen);
    FoldSettingsOver(Labels().ShownLabels());
    Render();
}

// Leaves _settingsOpen alone, so that the next Show brings the settings back if they were open.
void LabelToolsPanelController::Close() {
    _settingsPanel->Close();
    _headlinePanel->Close();
}

// Flag, mark of the button and panel change together here; opening the panel directly would leave
// the other two behind.
void LabelToolsPanelController::ShowSettings(bool isOpen) {
    _settingsOpen = isOpen;
    SetMarked(_settingsButton, isOpen);
    if (isOpen)
        _settingsPanel->Open();
    else
        _settingsPanel->Close();
    // Does nothing in this class; on a phone the settings find their height anew, which depends on
    // whether they are open.
    KeepSelectedInSight();
}

void LabelToolsPanelController::Render() {
    const LabelsContainerPtr model = Labels().Model();
    SettingContainer->ShowPanel();
    // This sets the controls without calling back, so drawing a model does not change it again.
    SettingContainer->Render(model->CurrentLabelSettings());
    const bool hasSeveral = Labels().LabelCount() > 1;
    MultipleButton->SetIsSelected(hasSeveral && model->MultiSelect());
    MultipleButton->SetIsEnabled(hasSeveral);
    // When two labels are in multiple selection and one is deleted, the count is 1: the button
    // goes dead, and the mode that it could no longer end is ended here. The change may bring
    // another Render, which finds the mode off and stops there.
    if (!hasSeveral && model->MultiSelect()) EndSelection();
    KeepSelectedInSight();
}

void LabelToolsPanelController::ToggleMultiple() {
    // Switching off also deselects every label, while switching on is left to LabelManager.
    if (Labels().Model()->MultiSelect())
        EndSelection();
    else
        Labels().ChangeMultiselect(true);
}

// --- styles ---

const LabelView* LabelToolsPanelController::GetPrototypeView(int labelTypeIndex) const {
    // An index such as -1, or StyleCount() itself, gives the first style. There has to be at least
    // one, since at(0) throws on an empty list.
    const bool isKnown = labelTypeIndex >= 0 && labelTypeIndex < StyleCount();
    return Styles.at(isKnown ? static_cast<std::size_t>(labelTypeIndex) : 0);
}

Color LabelToolsPanelController::PaletteColor(int index, Color fallback) const {
    const std::vector<Color>& palette = SettingContainer->ColorList();
    // A negative index becomes a huge unsigned number, so the one comparison below catches both
    // ends: in a palette of 18 colours 17 is the last place, while 18 and -1 give the fallback.
    const auto place = static_cast<std::size_t>(index);
    return place < palette.size() ? palette[place] : fallback;
}

LabelSetting LabelToolsPanelController::WithDefaultColors(const LabelSetting& setting) const {
    return setting.ChangeColors(PaletteColor(DefaultLabelTextColor, engine::Black),
                                PaletteColor(DefaultLabelFillColor, engine::White));
}

LabelSetting LabelToolsPanelController::DefaultLabelSetting() const {
    // Fields that are not named here keep the defaults of LabelSetting itself.
    return WithDefaultColors({.LabelTypeIndex = LabelSettingController::LabelTypeIndexDefault, .IsButton = true});
}

// Gives each label the default colours, the small size and the first style. The new labels are
// gathered in their old order and set as one model, so that listeners are not called once per
// label.
void LabelToolsPanelController::ResetAllLabelsToDefaultSettings() {
    const LabelsContainerPtr model = Labels().Model();
    LabelsContainerModel::Labels labels;
    for (const LabelModelPtr& label : model->LabelModels()) {
        const LabelSetting setting = WithDefaultColors(label->GetLabelSetting());
        labels.push_back(label->ChangeSetting(setting.ChangeLabelSize(LabelSize::Small).ChangeLabelType(0)));
    }
    Labels().ChangeModel(LabelsContainerModel::Create(std::move(labels), std::nullopt, model->MultiSelect()));
}

// --- new labels ---

bool LabelToolsPanelController::CheckForMaximumNumberOfLabels() const {
    // With the limit at 20, 19 shown labels pass and 20 do not. The message is shown from here, so
    // callers only have to stop.
    if (std::ssize(Labels().ShownLabels()) < MaxLabels) return false;
    const std::string message = TextOr("Labels_Limit", "You've already created {0} labels. Maybe that is too much?");
    ModalDialogPanel::Instance()->ShowMessage(engine::Format(message, MaxLabels));
    return true;
}

void LabelToolsPanelController::OnCreateLabelClicked() {
    if (CheckForMaximumNumberOfLabels()) return;
    NewLabel plain{.selected = true, .isButton = SettingContainer->IsButtonOn()};
    // Without a selected label the colours of plain stay at the defaults of NewLabel.
    if (Labels().Model()->Selected()) {  // whose colours are its own, and perhaps those of its structure
        const LabelSetting neutral = DefaultLabelSetting();
        plain.textColor = neutral.TextColor;
        plain.fillColor = neutral.FillColor;
        plain.colorizeColor = neutral.ColorizeButtonColor;
    }
    std::vector<LabelView*> created;
    for (const ModelObjectPtr& structure : ModelObjectList(BodyModelManager::Instance().SelectedObjects())) {
        // Asked again on each turn, since each may add a label: with 19 shown and three structures
        // selected, the first gets its label and the second ends the loop.
        if (CheckForMaximumNumberOfLabels()) break;
        // A structure that has its full number is passed over without a message, and the others
        // still get theirs.
        if (Labels().CountLabelsWithAnchor(structure) >= MaxLabelsPerObject) continue;
        NewLabel label = plain;
        if (const ObjectLook& look = structure->LastingLook(); look.IsColorized()) {
            // The colour comes from the structure, but how far one sees through it comes from the
            // fill colour of the settings.
            label.fillColor = look.FinalColor().WithAlpha(SettingContainer->CurrentFillColor().a);
            label.colorizeColor.reset();  // the same
        }
        created.push_back(Labels().CreateWithModelObject(structure, label));
    }
    const bool isEmpty = created.empty();
    // Reached when nothing is selected, and also when each selected structure has its full number
    // already. The label then belongs to no structure and has no name to show, so writing begins
    // in it at once.
    if (isEmpty) created.push_back(Labels().Create(plain));
    _labelsPositionControl->SetOnFreePositions(created);
    // After the placing, because the world rectangles of the boxes are compared with the settings.
    FoldSettingsOver(created);
    if (isEmpty) created.front()->BeginWriting();
}

void LabelToolsPanelController::CreateLabelsForColorized() {
    if (CheckForMaximumNumberOfLabels()) return;
    const ModelObjectList structures = BodyModelManager::Instance().ColorizedObjects();
    if (structures.empty()) return AskForColors();

    // Keeps the fill visible: a setting of 0.05 becomes 0.2, while 0.5 stays.
    const float opacity = std::max(_opacityForColorizedObjects, 0.2f);
    const bool isButton = SettingContainer->IsButtonOn();
    std::set<ModelObjectPtr> named;  // one that belongs to two systems comes twice
    for (const ModelObjectPtr& structure : structures) {
        // Repeats are dropped before the limit is asked, so they cannot bring up its message.
        if (!named.insert(structure).second) continue;
        // Leaves the loop instead of going on, so that the message comes once and not for each
        // structure that is left.
        if (CheckForMaximumNumberOfLabels()) break;
        // One label is enough here, whatever MaxLabelsPerObject says, so pressing the button again
        // adds none to structures that are named already.
        if (structure->IsHidden() || Labels().CountLabelsWithAnchor(structure) > 0) continue;
        const engine::Color color = structure->LastingLook().FinalColor();
        // Pure red weighs 0.3 and pure blue 0.11, both below 0.35, and get white letters; pure
        // green weighs 0.59 and gets the colour of the palette.
        const engine::Color text = IsDark(color) ? engine::White : PaletteColor(ColorizedLabelTextColor, engine::Black);
        Labels().CreateWithModelObject(structure, {.textColor = text,
                                                   .fillColor = color.WithAlpha(opacity),
                                                   .place = {.position = engine::Vector2(500)},
                                                   .isButton = isButton});
    }
    // The new labels all begin at the same point, (500, 500), and are spread only now, together
    // with those that were there before. If all the structures were hidden and no label is shown,
    // this asks for colours instead.
    AutoAllignLabels();
    // The next ones begin plain again; one that is selected keeps the colours that the user has given it.
    const LabelsContainerPtr model = Labels().Model();
    if (!model->Selected())
        Labels().ChangeModel(model->ChangeLabelSettings(WithDefaultColors(model->CurrentLabelSetting())));
}

// --- arranging ---

void LabelToolsPanelController::AutoAllignLabels() {
    std::vector<LabelView*> labels = Labels().ShownLabels();
    if (labels.empty()) return AskForColors();
    // The highest comes first. The sort is stable, so labels that point at the same height keep
    // their order and do not change places when the button is pressed again.
    std::stable_sort(labels.begin(), labels.end(), [](const LabelView* a, const LabelView* b) {
        return a->PointerPosition().y > b->PointerPosition().y;
    });
    Arrange(labels);
    FoldSettingsOver(labels);
}

void LabelToolsPanelController::FoldSettingsOver(const std::vector<LabelView*>& labels) {
    if (!_settingsPanel->IsOpen() || GlobalState::IsPhone()) return;  // there they make way themselves
    const engine::Rect settings = StandingCards::ShownPlaceOf(*_settingsPanel->GetNode());
    const auto isCovered = [&](const LabelView* label) {
        return label->GetNode()->Rect()->WorldRect().Overlaps(settings);
    };
    // One covered label is enough. This clears _settingsOpen too, so the settings stay folded at
    // the next opening until the user asks for them.
    if (std::ranges::any_of(labels, isCovered)) ShowSettings(false);
}

LabelsPositionControl::Layout LabelToolsPanelController::LayoutOf(const std::vector<LabelView*>& labels,
                                                                  const std::vector<float>& scales) const {
    std::vector<LabelsPositionControl::Label> places;
    for (const LabelView* label : labels) {
        // A label with neither a structure nor a free end points at nothing, and the layout is
        // given no target for it.
        const bool isPointing = label->ModelAnchor() || label->FreeEnd();
        // Takes the scale of the canvas and not that of the label, since the layout itself tries
        // the scales. A label of 120 by 40 on a canvas scaled by 2 counts as 240 by 80. The order
        // is kept, because Set matches boxes to labels by index.
        places.push_back({label->Size() * engine::Vector2(MainCanvasNode()->WorldScale()),
                          isPointing ? std::optional(label->PointerPosition()) : std::nullopt});
    }
    return _labelsPositionControl->Arranged(places, scales);
}

void LabelToolsPanelController::Set(const std::vector<LabelView*>& labels,
                                    const LabelsPositionControl::Layout& layout) {
    // The scale goes first, as the boxes were worked out for letters of that size. A label without
    // a box stays where it is; the others are set by their left and upper edges.
    SlideFit::Instance().ResizeLabels(layout.scale);
    for (std::size_t i = 0; i < labels.size(); ++i)
        if (const std::optional<engine::Rect>& box = layout.boxes[i]) labels[i]->SetPosition(box->x, box->Max().y);
}

// As large as there is room for.
void LabelToolsPanelController::Arrange(const std::vector<LabelView*>& labels) {
    Set(labels, LayoutOf(labels, {1, 0.85f, 0.7f, 0.55f}));
}

// --- phones ---

void PhoneLabelToolPanelController::OnUISelectionChange(bool isOpen) {
    // Acts only when the value differs from the last one. The flag starts as false, so a first
    // report of a closed panel does nothing, and a repeated report of an open one does not run
    // Show again.
    if (std::exchange(_isOpen, isOpen) != isOpen) LabelToolsPanelController::OnUISelectionChange(isOpen);
}

void PhoneLabelToolPanelController::Close() {
    // Through ShowSettings and not straight to the panel, so that the flag is cleared and the next
    // Show opens the headline alone.
    ShowSettings(false);
    _headlinePanel->Close();
}

// Where columns and free room hide anything of the body, or lines run under labels, rows above and below the body are
// better.
void PhoneLabelToolPanelController::Arrange(const std::vector<LabelView*>& labels) {
    constexpr std::size_t FewestInRows = 3, MostInRows = 12;  // more would leave the body no room between them
    const bool mayStandInRows = labels.size() >= FewestInRows && labels.size() <= MostInRows;
    // From 3 to 12 labels only the full size is tried in columns, since rows are there to fall
    // back on. With 2 or 13 there are no rows, so smaller sizes are tried instead.
    const LabelsPositionControl::Layout layout =
        LayoutOf(labels, mayStandInRows ? std::vector<float>{1} : std::vector<float>{1, 0.85f, 0.7f, 0.6f, 0.55f});
    Set(labels, layout);
    // Rows replace the columns just set, and only if these were not clear.
    if (mayStandInRows && !layout.IsClear()) SlideFit::Instance().ArrangeInRows(_labelsPositionControl->RoomForRows());
}

// The settings stand above the head of the tool, or further up, above the labels that they would cover there.
void PhoneLabelToolPanelController::KeepSelectedInSight() {
    constexpr float Air = 16;
    engine::RectTransform& panel = *_settingsPanel->GetNode()->Rect();
    const auto standAt = [&](float edge) { panel.SetAnchors({0, edge}, {1, edge}); };
    // Back to the usual place before anything is measured; otherwise the lift of the last call
    // would be part of the measure. This is done for closed settings too, so they start from there
    // when opened.
    standAt(1);
    if (!_settingsPanel->IsOpen()) return;
    const engine::Rect place = StandingCards::ShownPlaceOf(*panel.GetNode());
    const float air = Air * panel.GetNode()->WorldScale().y;
    float way = 0;
    for (const LabelView* label : Labels().SelectedLabels()) {
        const engine::Rect box = label->GetNode()->Rect()->WorldRect();
        // Finds the largest lift that any covered label needs. If the settings begin at 300, a
        // selected label reaches up to 360 and the air is 16, the way is 76.
        if (box.Overlaps(place)) way = std::max(way, box.Max().y + air - place.y);
    }
    const float room = engine::Device::ScreenSize().y - air - place.Max().y;
    // The anchors are shares of the parent's height, so a way of 76 in a parent of 800 gives
    // 1.095. If there is not enough room above, the settings stay at their usual place and cover
    // the label.
    if (way <= room) standAt(1 + way / panel.GetNode()->Parent()->Rect()->WorldRect().height);
}

}  // namespace atlas
