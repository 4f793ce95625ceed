// One look of a row inside a cell: that of a group, of a structure, and so on. Any of its parts may be missing.
#pragma once

#include <string>
#include <variant>

#include "engine/scene/Component.h"
#include "ui/theme/Decoration.h"

namespace engine {
class Button;
class Graphic;
class Label;
}  // namespace engine

namespace atlas {

// A slot of the theme follows the style, also while the row is shown.
using RowColor = std::variant<engine::Color, ThemeColor>;

class LearningCellDesign : public engine::Component {
public:
    void Enable(bool isOn);

    void SetHeadlineText(std::string_view text);
    std::string GetHeadlineText() const;
    void SetHeadlineHierarchyText(std::string_view text);
    std::string GetHeadlineHierarchyText() const;
    void SetDescriptionText(std::string_view text);

    void SetHeadlineColor(RowColor color);
    engine::Color GetHeadlineColor() const;
    void SetHeadlineHierarchyColor(RowColor color);
    void SetDescriptionColor(RowColor color);
    engine::Color GetDescriptionColor() const;
    void SetBackgroundColor(RowColor color);
    void SetLeftImageColor(engine::Color color);
    void SetRightImageColor(engine::Color color);  // and that of the colorize button

    void SetLeftImageWidth(int width);
    void SetRightImageWidth(int width);
    void SetLeftMargin(float margin);
    // Of the heading; the description begins below it.
    void SetHeight(float height, float descriptionTopPadding);
    float GetHeadlineHeight() const;  // at least that of its rect
    float GetDescriptionHeight() const;
    float WidthOf(std::string_view description) const;  // in one line
    bool IsHeadlineTextOverflowing() const;

    void SetArrow(bool isDown);
    void HideArrows();
    void SetToggle(bool toggled);
    void SetColorized(bool colorized);
    void OnColorizeButtonClick();
    void SetAllColorized(bool isSet);

    engine::Button* Button() const;
    engine::Button* Toggle() const;
    engine::Button* ColorizeButton() const;
    engine::Node* Headline() const;

    BOOST_DESCRIBE_CLASS(LearningCellDesign, (engine::Component), (OnColorizeButtonClick), (),
                         (_panel, _headingPanel, _colorLeft, _colorRight, _headline, _headlineHierarchy, _description,
                          _background, _arrowUp, _arrowDown, _button, _toggle, _toggleText, _toggleOn, _toggleOff,
                          _colorizeArrow, _decolorizeArrow, _colorizeButton, _allColorizedIcon))

private:
    engine::Ref<engine::Node> _panel;
    engine::Ref<engine::Node> _headingPanel;
    engine::Ref<engine::Graphic> _colorLeft;
    engine::Ref<engine::Graphic> _colorRight;
    engine::Ref<engine::Label> _headline;
    engine::Ref<engine::Label> _headlineHierarchy;
    engine::Ref<engine::Label> _description;
    engine::Ref<engine::Graphic> _background;
    engine::Ref<engine::Node> _arrowUp;
    engine::Ref<engine::Node> _arrowDown;
    engine::Ref<engine::Button> _button;
    engine::Ref<engine::Button> _toggle;
    engine::Ref<engine::Label> _toggleText;
    std::string _toggleOn = ";";  // signs of the icon font
    std::string _toggleOff = "<";
    engine::Ref<engine::Graphic> _colorizeArrow;  // the two faces of the colorize button
    engine::Ref<engine::Graphic> _decolorizeArrow;
    engine::Ref<engine::Button> _colorizeButton;
    engine::Ref<engine::Node> _allColorizedIcon;
};

}  // namespace atlas
