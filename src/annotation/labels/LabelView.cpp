// The box of a label: its controls, its look, its size.
#include "annotation/labels/LabelView.h"

#include "annotation/PanelDragger.h"
#include "annotation/SlideFit.h"
#include "annotation/labels/LabelFadeAnimator.h"
#include "annotation/labels/LabelManager.h"
#include "annotation/labels/LinePointerDragger.h"
#include "body/looks/ModelObjectMaterialSetter.h"
#include "body/model/ModelObject.h"
#include "common/GlobalState.h"
#include "engine/app/Device.h"
#include "engine/base/Log.h"
#include "engine/base/Text.h"
#include "engine/ui/ImageView.h"
#include "engine/ui/InputField.h"
#include "engine/ui/Label.h"
#include "engine/ui/Polyline.h"
#include "engine/ui/RectTransform.h"
#include "ui/panels/PanelOfLayout.h"
#include "ui/widgets/Widgets.h"

namespace atlas {

using engine::Rect;
using engine::Vector2;

REGISTER_CLASS(LabelView);

namespace {

// Whatever is neither small nor medium counts as large.
template <class Value>
Value BySize(LabelSize size, Value small, Value medium, Value large) {
    return size == LabelSize::Small ? small : size == LabelSize::Medium ? medium : large;
}

// Calls a setter only where the two differ, so drawing the same style again changes nothing. A
// part missing on either side is passed over. Colours are not copied, as they belong to the
// setting of the label and not to its style.
void CopyShape(const engine::ImageView* from, engine::ImageView* to) {
    if (!from || !to) return;
    if (to->GetSprite() != from->GetSprite()) to->SetSprite(from->GetSprite());
    if (to->CornerRadius() != from->CornerRadius()) to->SetCornerRadius(from->CornerRadius());
    if (to->OutlineWidth() != from->OutlineWidth()) to->SetOutlineWidth(from->OutlineWidth());
}

}  // namespace

void LabelView::OnCreated() {
    if (ShouldValidateSize) SetSize(MinimumSizeSmall, true);
    // The line has to exist before the animator is given it below.
    CreatePointerLine();
    _fadeAnimator = GetNode()->GetOrAdd<LabelFadeAnimator>();
    _fadeAnimator->Init(_pointerLineRenderer);
    BindControls();
    LinePointerDragger->Hide(true);
}

void LabelView::Setup(int internalId) {
    _labelModelInternalId = internalId;
    GetNode()->SetLocalScale(engine::Vector3(1));
}

void LabelView::Delete() {
    _labelViewBodyRaycaster.Reset();
    // The line has a node of its own, which is destroyed apart from that of the label.
    if (_pointerLineRenderer) _pointerLineRenderer->GetNode()->Destroy();
    GetNode()->Destroy();
}

// --- controls ---

void LabelView::BindControls() {
    // The order counts: the box grows with the text, its new size is recorded, and only then is it
    // moved back, since growing may have pushed it over the edge.
    InputField->OnValueChanged.Add(this, [this](const std::string& text) {
        GrowWith(text);
        KeepSizeFor(ShownWords());
        KeepOnCanvas();
    });
    InputField->OnEditingEnded.Add(this, [this](const std::string& text) { OnEditingEnded(text); });
    BindClick(InterceptingButtonNode, this, &LabelView::OnBoxClicked);
    BindClick(SelectButtonNode, this, &LabelView::OnSelectClicked);
    BindClick(DeleteButton, this, &LabelView::Close);
    BindClick(ColorizeButton, this, &LabelView::OnColorizeClicked);
    ResizeDragger->OnPanelDraggedDeltaChange.Add(this, &LabelView::OnResize);
    LinePointerDragger->OnPanelDraggedPositionChanged.Add(this, &LabelView::OnPointerDragged);
    LinePointerDragger->OnPanelDraggedPositionEnded.Add(this, &LabelView::OnPointerDropped);
    BindClick(LinePointerDragger->Button, this, &LabelView::DiscardPointerPosition);
}

// So a double click selects the label and begins to write in it.
void LabelView::OnBoxClicked() { _isEditMode ? BeginWriting() : OnEditClicked(); }

// Only tells the listeners. _isEditMode changes later, when a model in which this label is
// selected is rendered.
void LabelView::OnEditClicked() {
    engine::LogInfo("clicked on label");
    OnEditClickedHandler.Raise(*this);
}

void LabelView::BeginWriting() {
    InputField->Focus();
    // The node would take the clicks meant for the text field. OnEditingEnded switches it on
    // again.
    SetActive(InterceptingButtonNode, false);
}

void LabelView::OnEditingEnded(const std::string& text) {
    SetActive(InterceptingButtonNode, true);
    OnModifiedText.Raise(*this, text);
    engine::LogInfo("end editing");
}

void LabelView::OnSelectClicked() {
    // The mark is for buttons that belong to a structure. It is set here directly and not from the
    // model, so it stays until DeselectButton takes it away.
    SetActive(SelectedButtonBackground, _modelAnchor && _isButton);
    OnSelectClickedHandler.Raise(*this);
}

void LabelView::DeselectButton() { SetActive(SelectedButtonBackground, false); }
void LabelView::ShowPencil(bool isShown) const { SetActive(Pencil, isShown); }

std::string LabelView::ShownWords() const { return LabelText->Text(); }

// What has been typed but not yet handed on by OnEditingEnded; nothing when nobody is writing.
engine::OptionalText LabelView::UnfinishedText() const {
    return InputField->IsEditing() ? engine::OptionalText(InputField->Text()) : std::nullopt;
}

void LabelView::OnColorizeClicked() {
    if (CanColorize()) _modelAnchor->SetColorizedColor(ModelObjectMaterialSetter::Instance(), _colorizeColor);
}

// Not with a colour that the structure has already.
bool LabelView::CanColorize() const {
    // A colour with alpha 0 counts as none. The others are compared as hex text, so differences
    // too small to show there do not count. The same test decides whether the button is shown, and
    // it is asked again on the click.
    if (!_modelAnchor || _colorizeColor.a == 0) return false;
    return !_modelAnchor->IsColorized() || _modelAnchor->FinalColor().ToHex() != _colorizeColor.ToHex();
}

void LabelView::Close() {
    Delete();
    OnCloseClickedHandler.Raise(*this);
}

// --- the look ---

void LabelView::Render(const LabelModelPtr& model, const LabelView* prototype) {
    // Without a model the label keeps its present look.
    if (!model) return engine::LogError("Trying to render LabelView with null model", GetNode());
    RenderText(*model);
    // Size class and box are remembered before the setting is applied. A change from small to
    // large raises the least size and enlarges the letters, so the box is first brought within the
    // new limits and then grown until the words fit. When neither has changed, the box is left
    // alone.
    const LabelSize before = _labelSize;
    const Vector2 size = Size();
    RenderSetting(model->GetLabelSetting());
    if (prototype) RenderShape(*prototype);
    KeepPointerDuring([&] { SetSize(Size(), true); });
    if ((_labelSize != before || Size() != size) && !DisableSizeLimit) GrowWith(model->Words());
    // Last, since hiding the field ends the writing, and that brings a newer model.
    RenderSelection(*model);
    // After the size is settled, since the line starts at the box.
    UpdateLines();
}

void LabelView::RenderText(const LabelModel& model) {
    const std::string text = model.Words();
    // Without a text of its own the label shows a name, which may differ from language to
    // language; WithWords fits the box only for these.
    _saysName = !model.Text();
    // The placeholder is for reading only: the field below gets the truly empty text, so nobody
    // has to delete the placeholder before writing.
    LabelText->SetText(text.empty() ? EmptyText : text);
    // Text being written is not overwritten by a model that arrives meanwhile. It is set silently
    // so that it does not count as typing and make the box grow.
    if (!InputField->IsEditing()) InputField->SetTextSilently(text);
}

void LabelView::RenderSetting(const LabelSetting& setting) {
    _isButton = setting.IsButton;
    _labelSize = setting.LabelSize;
    // The text for reading and the one for writing take turns in the same box. They need the same
    // letters, because Grown measures with the second and SizeFor with the first.
    for (engine::Label* text : {LabelText.Get(), InputField->TextLabel()}) {
        text->SetColor(setting.TextColor);
        text->SetFontSize(BySize(_labelSize, FontSizeSmall, FontSizeMedium, FontSizeLarge));
    }
    BackgroundImage->SetColor(setting.FillColor);
    BackgroundOutlineImage->SetColor(setting.TextColor);
    _colorizeColor = setting.ColorizeButtonColor;
    if (ColorizeText) ColorizeText->SetColor(_colorizeColor);
    SetActive(LabelAnchorIcon, !_isButton);
    SetActive(ButtonAnchorIcon, _isButton);
}

// Takes over the shape of the style and the points where the line can start, but no colour and no
// size of the box.
void LabelView::RenderShape(const LabelView& prototype) {
    CopyShape(prototype.BackgroundImage, BackgroundImage);
    CopyShape(prototype.BackgroundOutlineImage, BackgroundOutlineImage);
    CopyShape(prototype.SelectedBackgroundImage, SelectedBackgroundImage);
    if (SelectedButtonBackground && prototype.SelectedButtonBackground)
        CopyShape(prototype.SelectedButtonBackground->Get<engine::ImageView>(),
                  SelectedButtonBackground->Get<engine::ImageView>());

    const engine::Node& from = *prototype.LineAnchorParent;
    LineAnchorParent->Rect()->SetOffsetMin(from.Rect()->OffsetMin());
    LineAnchorParent->Rect()->SetOffsetMax(from.Rect()->OffsetMax());
    // If the two have different numbers of anchors, only the pairs are matched and the rest keep
    // their places.
    for (int i = 0; i < std::min(from.ChildCount(), LineAnchorParent->ChildCount()); ++i)
        LineAnchorParent->Child(i)->Rect()->SetAnchoredPosition(from.Child(i)->Rect()->AnchoredPosition());
}

void LabelView::RenderSelection(const LabelModel& model) {
    // Compares with the old _isEditMode, so it has to come before the next line. Only a label that
    // has just been selected comes to the front, not each selected one on every drawing.
    if (model.IsSelected() && !_isEditMode) GetNode()->SetAsLastSibling();  // its handles reach over its neighbours
    _isEditMode = model.IsSelected();
    SelectedBackgroundImage->SetEnabled(_isEditMode);
    SetActive(SelectButtonNode, !_isEditMode && _isButton && _modelAnchor);
    // Covers the box except while someone writes in it, so that clicks on a selected label still
    // reach OnBoxClicked.
    SetActive(InterceptingButtonNode, !_isEditMode || !InputField->IsEditing());
    SetActive(LabelText, !_isEditMode);

    const bool hasControls = HasControls();
    if (hasControls)
        LinePointerDragger->Show();
    else
        LinePointerDragger->Hide(_isPointerHidden || (_isButton && !_isEditMode));
    SetActive(ResizeDragger, hasControls);
    SetActive(DeleteButton, hasControls);
    SetActive(ColorizeButton, hasControls && CanColorize());
    SetActive(BackgroundActions, hasControls);

    // Ends the writing while the field is still there, so that its text is handed on through
    // OnEditingEnded before it is hidden.
    if (!_isEditMode) InputField->EndEditing();
    SetActive(InputField, _isEditMode);
}

// A phone has no room for the handles of several labels.
bool LabelView::HasControls() const {
    return _isEditMode && !(GlobalState::IsPhone() && LabelManager::Instance().Model()->MultiSelect());
}

// --- size and place ---

Vector2 LabelView::WorldSize() const { return Size() * Vector2(GetNode()->WorldScale()); }

Vector2 LabelView::InAvailableSizeRange(Vector2 size) const {
    constexpr float LargestShareOfScreen = 0.6f;
    const engine::Node* canvas = MainCanvasNode();
    if (DisableSizeLimit || !canvas) return size;
    const Vector2 least = BySize(_labelSize, MinimumSizeSmall, MinimumSizeMedium, MinimumSizeLarge);
    // The least size wins over the share of the screen. On a canvas of 1000 by 600 the most is 600
    // by 360; with a least size of 100 by 30, a wish of 700 by 20 becomes 600 by 30.
    return glm::max(least, glm::min(size, canvas->Rect()->Size() * LargestShareOfScreen));
}

// Without validate the size is taken as it comes, even outside the limits.
void LabelView::SetSize(Vector2 size, bool validate) {
    GetNode()->Rect()->SetSizeDelta(validate ? InAvailableSizeRange(size) : size);
}

// So narrow that two columns of labels fit on a phone.
Vector2 LabelView::SizeFor(const std::string& words) const {
    constexpr float ShareOfScreen = 0.4f;
    // What the box has around its text, and a little slack of 10 by 2.
    const Vector2 frame = Size() - LabelText->Rect()->Size() + Vector2(10, 2);
    const float widest = MainCanvasNode()->Rect()->Width() * ShareOfScreen;
    // Width first, as the height depends on where the lines break. The height of 0 is only a
    // filler, since just x is used.
    const float width = InAvailableSizeRange({std::min(frame.x + LabelText->SizeOf(words).x, widest), 0}).x;
    // Adding 10 takes the slack out again. With a box of 200 and a text of 180 wide, frame.x is
    // 30; a new width of 230 then leaves 210 for the words, just what the real border of 20
    // leaves.
    return InAvailableSizeRange({width, frame.y + LabelText->HeightOf(words, width - frame.x + 10)});
}

// Fits the box to its words and so may make it smaller, unlike GrowWith.
void LabelView::SetSizeAccordingToText() {
    KeepPointerDuring([&] { SetSize(SizeFor(ShownWords()), true); });
    KeepSizeFor(ShownWords());
}

// So that all of the text is seen: wider at first, then higher. It never shrinks, since the user may have sized it.
Vector2 LabelView::Grown(Vector2 size, const engine::Label& written, const std::string& text) const {
    constexpr float WidthOfLongText = 220;
    const Vector2 Air{4, 10};
    const Vector2 frame = Size() - written.Rect()->Size();
    const auto heightAt = [&](float width) { return frame.y + Air.y + written.HeightOf(text, width - frame.x); };
    // For a box of 120 by 40 with a border of 20 by 10, words 150 long in lines of 18 need two
    // lines and a height of 56, which is too much. The width becomes 20 + 4 + 150 = 174, the words
    // fit in one line, and the height stays 40. Longer texts stop at 220 in width, or at the
    // present width if that is more, and grow in height.
    if (heightAt(size.x) <= size.y) return size;
    const float wanted = std::min(frame.x + Air.x + written.SizeOf(text).x, WidthOfLongText);
    const float width = std::max(size.x, InAvailableSizeRange({wanted, 0}).x);
    return {width, std::max(size.y, heightAt(width))};
}

void LabelView::GrowWith(const std::string& text) {
    const Vector2 size = Grown(Size(), *InputField->TextLabel(), text);
    // SetSize still applies the limits, so a very long text may end at the largest size.
    if (size != Size()) KeepPointerDuring([&] { SetSize(size, true); });
}

// Works out the size for a box of another size with the words last recorded, and changes nothing.
Vector2 LabelView::SizeElsewhere(Vector2 size) const { return Grown(size, *InputField->TextLabel(), _wordsOfBox); }

// No word may break, however small the letters become.
float LabelView::WidthOfLongestWord(const std::string& words) const {
    float width = 0;
    // Breaks at spaces only, so words joined by a hyphen count as one. Without words the width is
    // 0.
    for (const std::string& word : engine::Split(words, " ")) width = std::max(width, LabelText->SizeOf(word).x);
    return width;
}

// A name may be longer in the language of the reader. A box that nobody has sized grows with its words, any other where
// smaller letters do not help: away from what it points at.
CanvasPlace LabelView::WithWords(const CanvasPlace& own) const {
    // Only works out a place and changes nothing in the label itself.
    constexpr float SmallestLetters = 10, Air = 4;
    constexpr float LeastGap = 12;  // to the next one below
    CanvasPlace place{own.position, InAvailableSizeRange(own.size)};
    const std::string words = ShownWords();
    // How far the letters may shrink: letters of 20 may go down to 10, which gives 0.5.
    const float letters = SmallestLetters / BySize(_labelSize, FontSizeSmall, FontSizeMedium, FontSizeLarge);
    const Vector2 frame = Size() - LabelText->Rect()->Size(), room = place.size - frame;
    // Words typed by the user, and names for which the box was already sized, need no more than
    // the limits.
    if (!_saysName || words == _wordsOfBox) return place;
    const auto lackingAt = [&](float width) {
        // Measures the smallest letters with the present ones: the width is divided by the factor
        // and the height multiplied by it. At 0.5 a room 100 wide is measured as 200; a height of
        // 60 there means 30, and with 24 to be had, 6 are lacking.
        return letters * LabelText->HeightOf(words, (width - frame.x) / letters) - room.y;
    };
    // A box counts as sized by the user when it is more than 1 away from the size that its
    // recorded words would have given it.
    const bool isSizedByUser = glm::distance(own.size, SizeFor(_wordsOfBox)) > 1,
               breaksWord = letters * WidthOfLongestWord(words) > room.x;
    if (!isSizedByUser || breaksWord || lackingAt(place.size.x) >= LeastGap) {
        const float wanted = isSizedByUser ? frame.x + letters * LabelText->SizeOf(words).x + Air : SizeFor(words).x;
        place.size.x = InAvailableSizeRange({std::max(place.size.x, wanted), place.size.y}).x;
        // The position is the left edge, and 0 is the middle of the canvas. A box in the left half
        // keeps its right edge: at -300 and grown from 100 to 160 it moves to -360, so the right
        // edge stays at -200.
        if (own.position.x + own.size.x / 2 < 0) place.position.x += own.size.x - place.size.x;
    }
    // A lack of 6 adds 6, one of 30 adds only 12, and spare room takes nothing away, so the box
    // does not run far into the one below.
    place.size.y += std::clamp(lackingAt(place.size.x), 0.0f, LeastGap);
    return place;
}

void LabelView::KeepSizeFor(std::string words) {
    // Remembered with the size, so that WithWords can later tell whether the words have changed or
    // the user has resized the box.
    _wordsOfBox = std::move(words);
    SlideFit::Instance().KeepSize(*this);
}

void LabelView::OnResize(Vector2 delta) {
    // The sign of x is turned: a delta of (-5, 3) makes the box 5 wider and 3 higher, within the
    // limits.
    KeepPointerDuring([&] { SetSize(Size() + Vector2(-delta.x, delta.y), true); });
    KeepSizeFor(ShownWords());
}

// Dragging, showing at a place and setting a position all run inside KeepPointerDuring, so that
// the box moves while its pointer stays on what it points at.
void LabelView::OnDrag(const engine::PointerData& data) {
    KeepPointerDuring([&] { ArrangedPanel::OnDrag(data); });
}

void LabelView::ShowAt(const CanvasPlace& place, float scale) {
    KeepPointerDuring([&] { ArrangedPanel::ShowAt(place, scale); });
}

void LabelView::SetPosition(float x, float y) {
    KeepPointerDuring([&] { MoveTo({x, y}); });
}

// The nearest one.
Vector2 LabelView::PlaceOnCanvas(float margin) const {
    const Vector2 half = MainCanvasNode()->Rect()->Size() / 2.0f, size = Size() * Vector2(GetNode()->LocalScale());
    // The position is the upper left corner, measured from the middle of the canvas. On 1000 by
    // 600 with a box of 200 by 50 and a margin of 10, x goes from -490 to 290 and y from -240 to
    // 290. If the box is too large for the canvas, the lower limit wins.
    const Vector2 least{margin - half.x, size.y + margin - half.y}, most = half - Vector2(size.x, 0) - margin;
    return glm::max(least, glm::min(ShownPlace().position, most));
}

// The user may have put it at the very edge.
bool LabelView::IsOnCanvas() const { return PlaceOnCanvas(0) == ShownPlace().position; }

void LabelView::KeepOnCanvas() {
    // For a box inside the canvas PlaceOnCanvas(0) returns the very same position, so an exact
    // comparison will do. A box that touches the edge stays there; one that reaches over it is
    // brought in by the full margin, and only then is the new position recorded.
    if (IsOnCanvas()) return;
    KeepPointerDuring([&] { GetNode()->Rect()->SetAnchoredPosition(PlaceOnCanvas(MarginOnCanvas)); });
    SlideFit::Instance().KeepPosition(*this);
}

}  // namespace atlas
