// The settings of the label tool: style, size, colours and kind of the selected labels, or of those to come.
#pragma once

#include <array>
#include <functional>
#include <vector>

#include "common/saved/LabelSetting.h"
#include "engine/scene/Component.h"

namespace engine {
class Button;
class Graphic;
class Slider;
class Toggle;
}  // namespace engine

namespace atlas {

class ColorPickerWidget;
class HSVColorPicker;
class LabelView;

// Chooses which colour is edited, and shows it.
class LabelSettingButton : public engine::Component {
public:
    engine::Toggle* Button() const;
    void Render(engine::Color color, bool isSelected);

    BOOST_DESCRIBE_CLASS(LabelSettingButton, (engine::Component), (), (), (_fillColorImage))

private:
    engine::Ref<engine::Graphic> _fillColorImage;
};

class LabelSettingController : public engine::Component {
public:
    enum class LabelColorType { Text, Fill };
    static constexpr int LabelTypeIndexDefault = 0;

    struct Callbacks {
        std::function<void(engine::Color)> onFillColorChanged;
        std::function<void(engine::Color)> onTextColorChanged;
        std::function<void(LabelSize)> onLabelSizeChanged;
        std::function<void(bool)> onIsButtonChanged;
        std::function<void(int)> onLabelTypeChanged;
        std::function<void()> onResetLabels;
    };
    void Setup(Callbacks callbacks);
    void ShowPanel();
    void ClosePanel();
    bool IsShown() const;
    // The first one's; a size is marked when all have it. Calls nobody back.
    void Render(const std::vector<LabelSetting>& settings);

    const std::vector<engine::Color>& ColorList();  // for texts and for fills
    engine::Color CurrentFillColor() const { return _currentFillColor; }
    bool IsButtonOn() const;

    BOOST_DESCRIBE_CLASS(LabelSettingController, (engine::Component), (), (),
                         (_labelTypeName, LabelTypeView, SizeSmallButton, SizeMediumButton, SizeLargeButton,
                          IsButtonToggle, TextColorButton, FillColorButton, ResetAllButton, OpacitySlider,
                          ColorPickerWidget, HsvColorPicker, NumberOfColors, MoreColors))

private:
    void BindControls();
    void BindChoice(engine::Toggle* choice, std::function<void()> onChosen);
    std::array<engine::Toggle*, 3> SizeButtons() const;  // by LabelSize
    void ShowMixer(bool isShown);
    void OnLabelColorTypeChanged(LabelColorType type);
    void NotifyColorChanged(engine::Color color);
    engine::Color& EditedColor();
    void RenderColors();
    void RenderLabelType(const LabelSetting& setting);

    std::string _labelTypeName = "Labels_Type_Name";
    engine::Ref<LabelView> LabelTypeView;  // a tap on it goes on to the next style
    engine::Ref<engine::Toggle> SizeSmallButton, SizeMediumButton, SizeLargeButton;
    engine::Ref<engine::Toggle> IsButtonToggle;
    engine::Ref<LabelSettingButton> TextColorButton, FillColorButton;
    engine::Ref<engine::Button> ResetAllButton;
    engine::Ref<engine::Slider> OpacitySlider;
    engine::Ref<atlas::ColorPickerWidget> ColorPickerWidget;
    engine::Ref<HSVColorPicker> HsvColorPicker;  // takes turns with the palette
    int NumberOfColors = 18;
    engine::Ref<engine::Button> MoreColors;

    Callbacks _callbacks;
    std::vector<engine::Color> _colorList;
    engine::Color _currentFillColor{0.5f, 0.5f, 0.5f, 1};
    engine::Color _currentTextColor{1, 1, 1, 1};
    LabelColorType _selectedLabelColorType = LabelColorType::Text;
    int _labelTypeIndex = LabelTypeIndexDefault;
    bool _isInitialized = false;
};

}  // namespace atlas
