/*
 * Gives the cell's routines one set of calls to fill a row's look and to read its sizes back.
 * Colours go through Paint, which tells fixed colours from slots of the theme. Heights are taken
 * from the labels as they are at that moment, so the texts must be set before anything is
 * measured. Checks for missing parts let a template leave some out.
 */
#include "pages/rows/LearningCellDesign.h"

#include "common/Constants.h"
#include "engine/ui/Button.h"
#include "engine/ui/Label.h"
#include "engine/ui/RectTransform.h"
#include "ui/theme/ImageBackgroundColor.h"
#include "ui/theme/TextDecorator.h"
#include "ui/widgets/Widgets.h"

namespace atlas {

using engine::Color;

REGISTER_CLASS(LearningCellDesign);

namespace {

void Paint(engine::Graphic* graphic, RowColor color) {
    if (!graphic) return;
    auto* image = graphic->Get<ImageBackgroundColor>();
    // A fixed colour becomes an override where the graphic has a theme component for images, and
    // is set on the graphic itself otherwise.
    if (const Color* own = std::get_if<Color>(&color))
        return image ? image->OverrideColor(*own) : graphic->SetColor(*own);
    const ThemeColor slot = std::get<ThemeColor>(color);
    // For a slot, the component of a text comes first, then that of an image. A graphic with
    // neither gets the slot's colour as it is now.
    if (auto* text = graphic->Get<TextDecorator>()) return text->SetColor(slot);
    if (!image) return graphic->SetColor(Decoration::Instance().GetColor(slot));
    // An earlier call with a fixed colour may have left an override, which has to go before the
    // slot is set.
    image->RemoveOverrideColor();
    image->SetColor(slot);
    image->SetOpacity(Decoration::Instance().GetColor(slot).a);
}

void SetWidth(const engine::Graphic* bar, int width) {
    if (bar) bar->GetNode()->Rect()->SetWidth(static_cast<float>(width));
}

float WithMargins(const engine::Label& label, float height) {
    // A height of 0 stays 0, so a missing text takes no room for its margins either.
    return height > 0 ? height + label.Margins().top - label.Margins().bottom : height;
}

}  // namespace

void LearningCellDesign::Enable(bool isOn) { SetActive(_panel.Get(), isOn); }

// --- texts and colours ---

void LearningCellDesign::SetHeadlineText(std::string_view text) { SetText(_headline, text); }
std::string LearningCellDesign::GetHeadlineText() const { return _headline ? _headline->Text() : ""; }
void LearningCellDesign::SetHeadlineHierarchyText(std::string_view text) { SetText(_headlineHierarchy, text); }
std::string LearningCellDesign::GetHeadlineHierarchyText() const {
    return _headlineHierarchy ? _headlineHierarchy->Text() : "";
}
void LearningCellDesign::SetDescriptionText(std::string_view text) { SetText(_description, text); }

void LearningCellDesign::SetHeadlineColor(RowColor color) { Paint(_headline.Get(), color); }
// NullColor tells the caller that there is no label to ask.
Color LearningCellDesign::GetHeadlineColor() const { return _headline ? _headline->GetColor() : NullColor; }
void LearningCellDesign::SetHeadlineHierarchyColor(RowColor color) { Paint(_headlineHierarchy.Get(), color); }
void LearningCellDesign::SetDescriptionColor(RowColor color) { Paint(_description.Get(), color); }
Color LearningCellDesign::GetDescriptionColor() const { return _description ? _description->GetColor() : NullColor; }
void LearningCellDesign::SetBackgroundColor(RowColor color) { Paint(_background, color); }
void LearningCellDesign::SetLeftImageColor(Color color) { Paint(_colorLeft, color); }

void LearningCellDesign::SetRightImageColor(Color color) {
    Paint(_colorRight, color);
    Paint(_colorizeArrow, color);
}

// --- layout ---

void LearningCellDesign::SetLeftImageWidth(int width) { SetWidth(_colorLeft, width); }
void LearningCellDesign::SetRightImageWidth(int width) { SetWidth(_colorRight, width); }

void LearningCellDesign::SetLeftMargin(float margin) {
    if (_panel) _panel->Rect()->SetOffsetMin({margin, _panel->Rect()->OffsetMin().y});
}

void LearningCellDesign::SetHeight(float height, float descriptionTopPadding) {
    // Both parts are needed, since the heading and the start of the description move together;
    // with one missing, neither changes.
    if (!_headingPanel || !_description) return;
    _headingPanel->Rect()->SetHeight(height);
    engine::RectTransform& description = *_description->GetNode()->Rect();
    // The upper edge is set as a negative offset: a height of 80 and a padding of 10 put it at
    // -90. The x of the corner is kept.
    description.SetOffsetMax({description.OffsetMax().x, -(height + descriptionTopPadding)});
}

float LearningCellDesign::GetHeadlineHeight() const {
    // An empty headline has to leave here, or the height of its rect would count below.
    if (!_headline || _headline->Text().empty()) return 0;
    // With a rect of 60, a text that needs 45 still counts as 60, and one that needs 90 counts as
    // 90, before the margins.
    return WithMargins(*_headline, std::max(_headline->PreferredHeight(), _headline->GetNode()->Rect()->Height()));
}

float LearningCellDesign::GetDescriptionHeight() const {
    if (!_description || _description->Text().empty()) return 0;
    // Unlike the headline, the description has no least height from its rect: it is as high as its
    // text needs.
    return WithMargins(*_description, _description->PreferredHeight());
}

float LearningCellDesign::WidthOf(std::string_view description) const {
    return _description ? _description->SizeOf(description).x : 0;
}

bool LearningCellDesign::IsHeadlineTextOverflowing() const { return _headline && _headline->IsOverflowing(); }

// --- controls ---

void LearningCellDesign::SetArrow(bool isDown) {
    // The arrows work as a pair, of which one is on. With only one of them present, nothing is
    // switched.
    if (!_arrowUp || !_arrowDown) return;
    _arrowDown->SetActive(isDown);
    _arrowUp->SetActive(!isDown);
}

void LearningCellDesign::HideArrows() {
    if (!_arrowUp || !_arrowDown) return;
    _arrowDown->SetActive(false);
    _arrowUp->SetActive(false);
}

void LearningCellDesign::SetToggle(bool toggled) { SetText(_toggleText, toggled ? _toggleOn : _toggleOff); }

void LearningCellDesign::SetColorized(bool colorized) {
    SetActive(_colorizeArrow.Get(), !colorized);
    SetActive(_decolorizeArrow.Get(), colorized);
}

void LearningCellDesign::OnColorizeButtonClick() {
    // The arrows themselves hold the state: the colorize arrow is on while the row is not
    // colorized. If it is on, SetColorized(true) turns it off and the other on; the next click
    // turns this round.
    if (_colorizeArrow && _decolorizeArrow) SetColorized(_colorizeArrow->GetNode()->ActiveSelf());
}

void LearningCellDesign::SetAllColorized(bool isSet) { SetActive(_allColorizedIcon.Get(), isSet); }

engine::Button* LearningCellDesign::Button() const { return _button; }
engine::Button* LearningCellDesign::Toggle() const { return _toggle; }
engine::Button* LearningCellDesign::ColorizeButton() const { return _colorizeButton; }
engine::Node* LearningCellDesign::Headline() const { return _headline ? _headline->GetNode() : nullptr; }

}  // namespace atlas
