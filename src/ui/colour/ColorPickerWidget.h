// A grid of colours to choose from, with a button for none where it has a template for it. The owner draws it anew
// after a choice.
#pragma once

#include <functional>
#include <optional>
#include <vector>

#include "engine/scene/Component.h"
#include "engine/ui/Button.h"
#include "ui/widgets/SettingButton.h"

namespace engine {
class GridGroup;
}

namespace atlas {

class ColorPickerWidget : public engine::Component {
public:
    using ColorSelected = std::function<void(engine::Color)>;

    // The first call counts; the widget keeps its list for life.
    void Setup(std::vector<engine::Color> colorList, int selectedColorIndex, ColorSelected onColorSelected,
               std::function<void()> onColorCleared = {});
    // Seen from the next drawing on.
    void SetColor(int index, engine::Color color) { _colorList.at(static_cast<std::size_t>(index)) = color; }
    void SetSelectedColor(int index) { _selectedColorIndex = index; }
    // A ring marks the swatch of the colour that is in use, whatever its alpha. A colour has one swatch, also when the
    // owner has put it into the list twice.
    void Render(std::optional<engine::Color> colorInUse = {});

    const std::vector<engine::Color>& ColorList() const { return _colorList; }
    int SelectedColorIndex() const { return _selectedColorIndex; }
    engine::Color SelectedColor() const { return _colorList.at(static_cast<std::size_t>(_selectedColorIndex)); }

    BOOST_DESCRIBE_CLASS(ColorPickerWidget, (engine::Component), (), (),
                         (_colorButtonTemplate, _clearButtonTemplate, _widgetContainer))

private:
    void AddClearButton(engine::Node* container);
    void AddColorButton(engine::Node* container, int index);

    engine::Ref<ColorButton> _colorButtonTemplate;
    engine::Ref<engine::Button> _clearButtonTemplate;  // may be missing
    engine::Ref<engine::GridGroup> _widgetContainer;

    std::vector<engine::Color> _colorList;
    int _selectedColorIndex = 0;
    ColorSelected _onColorSelectedHandler;
    std::function<void()> _onColorCleared;
    std::vector<engine::Ref<ColorButton>> _colorButtons;
    bool _isInitialized = false;
};

}  // namespace atlas
