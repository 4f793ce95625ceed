/*
 * Keeps the data of the labels and their views together. The data is one container model, of which
 * changed copies are made; ChangeModel puts a copy in place, sets the taps, raises the event and
 * renders, so changes have to go through it. The views stand in _labelControllers under the
 * internal numbers of their labels, and report clicks, new texts and new anchors, which mostly
 * lead to another changed copy. AddTo only prepares a copy, so many labels can come in with one
 * ChangeModel. Snapshot writes the labels for a bookmark, and SetupFromBookmark clears the old
 * ones and builds those of a bookmark.
 */
#include "annotation/labels/LabelManager.h"

#include "annotation/Annotations.h"
#include "annotation/SlideFit.h"
#include "annotation/StoredVector.h"
#include "annotation/labels/LabelToolsPanelController.h"
#include "annotation/labels/LabelView.h"
#include "body/looks/HighlightRenderer.h"
#include "body/model/BodyModelManager.h"
#include "common/GlobalState.h"
#include "content/rows/AbstractObjectContent.h"
#include "engine/base/Log.h"
#include "engine/base/Single.h"
#include "interaction/KeyboardShortcutsController.h"
#include "interaction/isolation/HideToolsIsolation.h"
#include "state/UIStateManager.h"

namespace atlas {

namespace {

// What the label leaves open stays as in the given setting; isButton cannot be left open and
// counts in any case.
LabelSetting SettingOf(const NewLabel& label, LabelSetting setting) {
    if (label.textColor) setting = setting.ChangeTextColor(*label.textColor);
    if (label.fillColor) setting = setting.ChangeFillColor(*label.fillColor);
    if (label.colorizeColor) setting = setting.ChangeColorizeColor(*label.colorizeColor);
    if (label.labelSize) setting = setting.ChangeLabelSize(*label.labelSize);
    if (label.labelTypeIndex) setting = setting.ChangeLabelType(*label.labelTypeIndex);
    return setting.ChangeIsButton(label.isButton);
}

// A text may be older than the line of its label.
bool IsNameOfAnyStructure(const std::string& text) {
    return std::ranges::any_of(BodyModelManager::Instance().GetBodyModel().ModelObjects,
                               [&](const auto& entry) { return FormOfName(*entry.second, text) == NameForm::Whole; });
}

// Files hold the words of every label. Those that name its structure are not its own, unless somebody has typed them.
NewLabel WithWordsOf(const Bookmark::LabelState& state, NewLabel label) {
    label.text = state.text;
    const ModelObjectPtr structure = BodyModelManager::Instance().FindBy(state.anchorId.value_or(""));
    // Empty where the structure is not found, the words were typed, or they are no form of its
    // name; then the text stays as stored.
    const auto form = structure && !state.isTyped ? FormOfName(*structure, state.text.value_or("")) : std::nullopt;
    if (!form) return label;
    // Without a text of its own, the label is named after its structure, in the form just
    // recognised.
    label.text.reset();
    label.nameForm = *form;
    return label;
}

std::optional<engine::Color> ColorOf(const std::optional<SomaColor>& stored) {
    return stored ? std::optional(stored->GetColor()) : std::nullopt;
}

}  // namespace

LabelManager& LabelManager::Instance() { return engine::Single<LabelManager>::Instance(); }

LabelManager::LabelManager() {
    KeyboardShortcutsController::OnLabelTypeToggle.Add(this, [this] {
        // Each label flips from its own state, so a mixed selection stays mixed.
        ChangeModelLabelSetting([](const LabelSetting& setting) { return setting.ChangeIsButton(!setting.IsButton); });
    });
    BodyModelManager::OnModelObjectsReplaced().Add(this, [this](const ModelObjectMapping&) { FollowBody(); });
    LocalizationManager::Instance().RegisterLocalizable(this);
    UIStateManager::Instance().OnSelectionChangedHandler.Add(this, &LabelManager::StopFlicker);
}

// --- the model ---

const LabelsContainerPtr& LabelManager::Model() {
    if (!_model) _model = LabelsContainerModel::Create();
    return _model;
}

// The model is in place before the event is raised, so listeners who ask Model() get the new one;
// the views are drawn last.
void LabelManager::ChangeModel(LabelsContainerPtr model) {
    _model = model;
    InterceptTaps(model->Selected() != nullptr);
    OnModelChanged.Raise(model);
    Render();
}

// While a label is selected, a tap beside the body ends that, and leaves the selected structures alone.
void LabelManager::InterceptTaps(bool intercepts) {
    // Nothing happens where the taps are held, or free, already, so they are not taken twice in a
    // row.
    if (intercepts == _taps.IsHeld()) return;
    if (!intercepts) return _taps.Release();
    _taps.Take(nullptr, [this](engine::Vector2) {
        engine::LogInfo("intercepted screen click");
        // This comes back to InterceptTaps with nothing selected, which releases the taps.
        ChangeModel(Model()->DeselectAll());
    });
}

// The change runs once on the current setting and, with several labels selected, once more on each
// of theirs, so it must depend on nothing but the setting it is given.
void LabelManager::ChangeModelLabelSetting(const FunctionChangeLabelSettings& change) {
    const LabelsContainerPtr before = Model();
    LabelsContainerPtr model = before;
    const LabelSetting first = before->CurrentLabelSetting(), changed = change(first);
    // Remembered for DefaultLabelModel, and only when the change touches it; Reset sets it back to
    // true.
    if (changed.IsButton != first.IsButton) _areNewOnesButtons = changed.IsButton;
    // With several selected, each label's own setting is changed, so what the change leaves alone
    // may go on differing between them.
    if (before->Selected() && before->MultiSelect())
        for (const LabelModelPtr& label : before->AllSelected())
            model = model->ChangeLabelSettings(label, change(label->GetLabelSetting()));
    else
        model = before->ChangeLabelSettings(changed);
    ChangeModel(model);
    for (LabelView* view : SelectedLabels()) SlideFit::Instance().KeepSize(*view);  // larger letters, larger boxes
}

LabelModelPtr LabelManager::DefaultLabelModel() {
    const auto* panel = LabelToolsPanelController::Instance();
    const LabelSetting setting =
        panel ? panel->DefaultLabelSetting().ChangeIsButton(_areNewOnesButtons) : LabelSetting();
    // Each call uses up a number, so the example does not share one with a label on the screen.
    return std::make_shared<LabelModel>("example", true, ++_labelStaticIds, std::nullopt, setting);
}

// May be null, which Render and OnTextChanged allow for.
LabelModelPtr LabelManager::ModelOf(const LabelView& view) { return Model()->Get(view.LabelModelInternalId()); }

// --- the views ---

std::vector<LabelView*> LabelManager::GetAllLabels() const {
    std::vector<LabelView*> views;
    // Views that are gone are passed over. The result is a copy, so callers may close labels and
    // thereby change the map while they walk along it.
    for (const auto& [id, view] : _labelControllers)
        if (view) views.push_back(view);
    return views;
}

std::vector<LabelView*> LabelManager::ShownLabels() const {
    std::vector<LabelView*> shown = GetAllLabels();
    std::erase_if(shown, [](const LabelView* view) { return !view->GetNode()->ActiveSelf(); });
    return shown;
}

std::vector<LabelView*> LabelManager::SelectedLabels() {
    std::vector<LabelView*> selected;
    // Follows the order of the model, not of the map, and leaves out labels whose view is missing
    // or gone.
    for (const LabelModelPtr& label : Model()->AllSelected())
        if (const auto found = _labelControllers.find(label->InternalId());
            found != _labelControllers.end() && found->second)
            selected.push_back(found->second.Get());
    return selected;
}

int LabelManager::CountLabelsWithAnchor(const ModelObjectPtr& modelObject) const {
    // Labels that are switched off count, too.
    const std::vector<LabelView*> views = GetAllLabels();
    const auto pointsAtIt = [&](const LabelView* view) { return view->ModelAnchor() == modelObject; };
    return static_cast<int>(std::count_if(views.begin(), views.end(), pointsAtIt));
}

void LabelManager::Render() {
    for (LabelView* view : GetAllLabels()) {
        const LabelModelPtr label = ModelOf(*view);
        // A view without a label is drawn with type 0.
        const int typeIndex = label ? label->GetLabelSetting().LabelTypeIndex : 0;
        view->Render(label, LabelToolsPanelController::Instance()->GetPrototypeView(typeIndex));
    }
}

// Names are longer in some languages.
void LabelManager::Localize() {
    Render();
    if (LabelCount() > 0) Annotations::BringIntoSight();
}

// A name whose structure is gone stays as it was read.
void LabelManager::FollowBody() {
    LabelsContainerPtr labels = Model();
    for (LabelView* view : GetAllLabels()) {
        view->FindAnchorAgain();
        const LabelModelPtr label = labels->Get(view->LabelModelInternalId());
        // The view still shows the old name here, as nothing is rendered until ChangeModel at the
        // end.
        if (label->Words().empty()) labels = labels->Replace(label, label->ChangeText(view->ShownWords()));
    }
    ChangeModel(std::move(labels));
}

LabelView* LabelManager::Create(const NewLabel& label) {
    LabelsContainerPtr labels = Model();
    LabelView* view = AddTo(labels, label);
    // AddTo has worked on a copy of the model; only now do listeners and views learn of the new
    // label.
    ChangeModel(std::move(labels));
    HideToolsIsolation::ShowNewOne();
    return view;
}

LabelView* LabelManager::AddTo(LabelsContainerPtr& labels, const NewLabel& label) {
    const LabelSetting current = labels->CurrentLabelSetting(), setting = SettingOf(label, current);
    const LabelModelPtr model =
        LabelModel(label.text, false, ++_labelStaticIds, label.anchorObjectId, setting).ChangeNameForm(label.nameForm);
    LabelView* view = TextLabelCreatorController::Instance()->CreateNewLabelView(*model, label.place);
    view->OnCloseClickedHandler.Add(this, &LabelManager::OnCloseClicked);
    view->OnEditClickedHandler.Add(this, &LabelManager::OnEditClicked);
    view->OnSelectClickedHandler.Add(this, &LabelManager::OnSelectClicked);
    view->OnModifiedText.Add(this, &LabelManager::OnTextChanged);
    view->OnWorldAnchorChangeHandler.Add(this, &LabelManager::OnAnchorChanged);
    // Must be entered before the ChangeModel that follows, as Render finds the views only through
    // this map.
    _labelControllers[model->InternalId()] = view;
    labels = labels->Add(model)->ChangeSelected(model, label.selected);
    if (!labels->Selected()) labels = labels->ChangeLabelSettings(current);  // which is meant for the next one, too
    return view;
}

LabelView* LabelManager::CreateWithModelObject(const ModelObjectPtr& modelObject, NewLabel label) {
    // A text or anchor that came with the label is dropped, so that the structure names it.
    label.text.reset();
    label.anchorObjectId = modelObject->ObjectId();
    LabelView* view = Create(label);
    const auto seen = LabelViewBodyRaycaster::BesidePivot(modelObject);
    // Where no place beside the pivot is found, the line ends at the pivot itself.
    view->PointAt(modelObject, seen ? seen->point : modelObject->WorldPivot());  // which also fits the box to the name
    return view;
}

// The order matters: the flicker ends while its view still exists, the views are collected before
// the map is emptied, and they are deleted only after ChangeModel, whose Render then finds none of
// them.
void LabelManager::Reset() {
    StopFlicker();
    const std::vector<LabelView*> views = GetAllLabels();
    _labelControllers.clear();
    _areNewOnesButtons = true;
    Model()->DeselectAll();  // gives the shortcuts back
    ChangeModel(LabelsContainerModel::Create({}, std::nullopt));
    for (LabelView* view : views) view->Delete();
}

// Nobody goes on writing in one that has gone.
bool LabelManager::FollowStructures() {
    bool isChanged = false;
    for (LabelView* view : GetAllLabels()) {
        if (!view->FollowStructure()) continue;
        isChanged = true;
        // Asked anew in each round, as ChangeModel may have replaced labels in the round before.
        const LabelModelPtr label = ModelOf(*view);
        if (label->IsSelected() && !view->GetNode()->ActiveSelf()) ChangeModel(Model()->ChangeSelected(label, false));
    }
    return isChanged;
}

std::string LabelManager::WordsOf(const LabelView& view) {
    // What is being typed goes before the stored words, even if it is empty, so Snapshot saves it,
    // too.
    const engine::OptionalText unfinished = view.UnfinishedText();
    return unfinished ? *unfinished : ModelOf(view)->Words();
}

bool LabelManager::IsUnwritten(const LabelView& view) {
    // A label that points at a structure, or whose line has a free end, is kept even without
    // words.
    return WordsOf(view).empty() && !view.ModelAnchor() && !view.FreeEnd();
}

void LabelManager::DeleteUnwritten() {
    for (LabelView* view : GetAllLabels())
        if (IsUnwritten(*view)) view->Close();
}

void LabelManager::ShowPencils(bool areShown) {
    if (!areShown) ChangeModel(Model()->DeselectAll());
    for (const LabelView* view : GetAllLabels()) view->ShowPencil(areShown);
}

// --- what the views report ---

void LabelManager::OnCloseClicked(LabelView& view) {
    if (_selected && !_selected->view) StopFlicker();
    // Taken out of the map before ChangeModel, so that Render does not visit a view that is
    // closing.
    _labelControllers.erase(view.LabelModelInternalId());
    ChangeModel(Model()->Remove(view.LabelModelInternalId()));
}

void LabelManager::OnEditClicked(LabelView& view) {
    const LabelModelPtr label = ModelOf(view);
    // The label that Selected() gives stays selected on another click; for others in a multiple
    // selection, the click takes them out.
    if (Model()->Selected() == label) return engine::LogInfo("clicking on already selected label");
    LabelModelPtr changed;
    const LabelsContainerPtr model = Model()->ChangeSelected(label, !label->IsSelected(), &changed);
    engine::LogInfo(engine::Format("Internal ids old: {0} new: {1}", label->InternalId(), changed->InternalId()));
    ChangeModel(model);
}

void LabelManager::OnTextChanged(LabelView& view, const std::string& text) {
    const LabelModelPtr label = ModelOf(view);
    if (!label || view.IsDestroyed() || label->Words() == text) return;
    // A text that equals the name, or none at all, is stored as no text, so the label goes on
    // following the name of its structure. A trial copy without text tells what that name is.
    const bool isName = text.empty() || label->ChangeText({})->Words() == text;
    ChangeModel(Model()->ChangeLabelText(label, isName ? engine::OptionalText() : text));
}

// A line that ends in a gap leaves the label the name that it had.
void LabelManager::OnAnchorChanged(LabelView& view, const ModelObjectPtr& anchor) {
    const LabelModelPtr label = ModelOf(view);
    LabelSetting setting = label->GetLabelSetting();
    const ObjectLook& look = anchor->LastingLook();
    // The fill takes the structure's colour but keeps its own alpha, so a see-through label stays
    // so.
    if (look.IsColorized()) setting = setting.ChangeFillColor(look.FinalColor().WithAlpha(setting.FillColor.a));
    LabelModelPtr changed = label->ChangeSetting(setting)->ChangeAnchorObjectId(anchor->ObjectId());
    const std::string text = label->Text().value_or("");
    // Words of one's own survive a new anchor. Dropped are an empty text and, in a label that had
    // no anchor yet, one that is the whole name of some structure; the name of the new one takes
    // its place.
    if (text.empty() || (label->AnchorObjectId().value_or("").empty() && IsNameOfAnyStructure(text)))
        changed = changed->ChangeText({});
    ChangeModel(Model()->Replace(label, changed));
    // Comes after ChangeModel, which has rendered the new name that the box must fit.
    if (!changed->Text()) view.SetSizeAccordingToText();
}

// A button label lets its structure flicker, until it or another one is pressed.
void LabelManager::OnSelectClicked(LabelView& view) {
    // Has to be read before StopFlicker, which clears _selected; otherwise a second press would
    // start the flicker again instead of ending it.
    const bool wasFlickering = _selected && _selected->view == &view;
    StopFlicker();
    const ModelObjectPtr& anchor = view.ModelAnchor();
    // Labels that are no buttons, or have no structure, only end the flicker of another one.
    if (wasFlickering || !anchor || !ModelOf(view)->GetLabelSetting().IsButton) return;
    const engine::Color color = anchor->IsColorized() ? anchor->FinalColor() : anchor->Texts()->GetColor();
    HighlightRenderer::Instance().Add(anchor->SceneNode(), color, HighlightRenderer::Plain,
                                      {{.MinimumAlpha = 0, .MaximumAlpha = 0.7f, .Speed = 0.9f}});
    _selected = Flicker{anchor, &view};
}

void LabelManager::StopFlicker() {
    // Emptied first, so a call that comes back here while highlight and button are reset finds
    // nothing to do.
    const std::optional<Flicker> flicker = std::exchange(_selected, std::nullopt);
    if (!flicker) return;
    HighlightRenderer::Instance().Remove(flicker->structure->SceneNode());
    if (flicker->view) flicker->view->DeselectButton();
}

// --- bookmarks ---

std::vector<LabelView*> LabelManager::StoredLabels() {
    std::vector<LabelView*> views = GetAllLabels();
    std::erase_if(views, [this](const LabelView* view) { return IsUnwritten(*view); });
    // Snapshot writes the labels in their order on the canvas; equal indexes keep the order of the
    // map.
    std::ranges::stable_sort(views, {}, [](const LabelView* view) { return view->GetNode()->SiblingIndex(); });
    return views;
}

engine::Vector3 LabelManager::MiddleOfNamed() {
    engine::Vector3 sum(0);
    float count = 0;
    for (const LabelView* label : StoredLabels())
        if (LabelView::Pointing(label)) sum += label->AnchorPoint(), ++count;
    // Without a pointing label, the middle of the body stands in, which also avoids dividing by
    // zero.
    return count > 0 ? sum / count : BodyModelManager::Instance().GetBodyModel().GetBounds().center;
}

std::vector<Bookmark::LabelState> LabelManager::Snapshot() {
    std::vector<Bookmark::LabelState> states;
    for (const LabelView* view : StoredLabels()) {
        const LabelModelPtr label = ModelOf(*view);
        const LabelSetting& setting = label->GetLabelSetting();
        const ModelObjectPtr& anchor = view->ModelAnchor();
        const CanvasPlace place = view->WithWords(view->OwnPlace());
        // Names are written out as words, too; WithWordsOf tells them from other texts when the
        // bookmark is read.
        states.push_back({.labelSize = setting.LabelSize,
                          .labelTypeIndex = setting.LabelTypeIndex,
                          .textColor = setting.TextColor,
                          .fillColor = setting.FillColor,
                          .colorizeButtonColor = setting.ColorizeButtonColor,
                          .text = WordsOf(*view),
                          .anchorId = anchor ? engine::OptionalText(anchor->ObjectId()) : std::nullopt,
                          .anchorOffset = view->ModelAnchorOffset(),
                          .size = place.size,
                          .position = place.position,
                          .isButton = setting.IsButton});
        if (const auto end = view->FreeEnd()) states.back().SetFreeEnd(*end);
        // Marks a text of the label's own that is also a form of its structure's name. Unmarked,
        // WithWordsOf would take it for the name and drop it.
        states.back().isTyped = label->Text() && anchor && FormOfName(*anchor, *label->Text()).has_value();
    }
    return states;
}

void LabelManager::SetupFromBookmark(const Bookmark& bookmark) {
    Reset();
    const LabelSetting defaults = DefaultLabelModel()->GetLabelSetting();
    std::vector<Bookmark::LabelState> states = bookmark.labelStates;
    // Hidden labels come after the shown ones, and wordsOfBoxes is read by the same running
    // number.
    if (bookmark.arrangement) std::ranges::copy(bookmark.arrangement->hiddenLabelStates, std::back_inserter(states));
    constexpr std::size_t Most = 300;  // far more than anybody can read, and than the tool makes
    if (states.size() > Most) {
        // Logged before the cut, which loses the old count.
        engine::LogWarning(engine::Format("Of {0} labels only {1} are shown", states.size(), Most));
        states.resize(Most);
    }
    std::vector<std::string> wordsOfBoxes;
    if (bookmark.arrangement) wordsOfBoxes = bookmark.arrangement->wordsOfBoxes;
    // Made as long as the states after their cut, so that each i is valid here, too; added entries
    // are empty and fall back on the stored text.
    wordsOfBoxes.resize(states.size());
    // The labels gather in one copy. With a ChangeModel for each, 300 labels would mean 1 + 2 +
    // ... + 300 = 45150 renderings of a view instead of 300.
    LabelsContainerPtr labels = Model();
    for (std::size_t i = 0; i < states.size(); ++i) {
        const Bookmark::LabelState& state = states[i];
        const LabelPlace place{UsableVector(state.size), UsableVector(state.position), UsableVector(state.anchorOffset),
                               state.GetFreeEnd()};
        // Colours that were not stored take the defaults; left open, they would take the current
        // setting in SettingOf.
        const NewLabel look{.textColor = ColorOf(state.textColor).value_or(defaults.TextColor),
                            .fillColor = ColorOf(state.fillColor).value_or(defaults.FillColor),
                            .colorizeColor = ColorOf(state.colorizeButtonColor).value_or(defaults.ColorizeButtonColor),
                            .labelSize = state.labelSize,
                            .labelTypeIndex = state.labelTypeIndex,
                            .anchorObjectId = state.anchorId,
                            .place = place,
                            .isButton = state.isButton};
        const std::string& words = wordsOfBoxes[i];
        // The size is tied to the words noted for the box or, without any, to the stored text.
        AddTo(labels, WithWordsOf(state, look))->KeepSizeFor(words.empty() ? state.text.value_or("") : words);
    }
    if (!states.empty()) {
        ChangeModel(std::move(labels));
        HideToolsIsolation::ShowNewOne();
    }
    // Comes after ChangeModel, since it looks the labels up in the model.
    FollowStructures();
}

}  // namespace atlas
