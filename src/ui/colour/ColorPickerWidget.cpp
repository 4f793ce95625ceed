/*
 * Builds one button per colour from a template and reports clicks to the owner. Setup runs once
 * and creates the buttons in list order, so that _colorButtons and _colorList share their indices;
 * Render relies on this when it paints. A click changes the selected index and calls the handler,
 * but draws nothing itself.
 */
#include "ui/colour/ColorPickerWidget.h"

#include "engine/ui/LayoutGroup.h"

namespace atlas {

using engine::Node;

REGISTER_CLASS(ColorPickerWidget);

void ColorPickerWidget::Setup(std::vector<engine::Color> colorList, int selectedColorIndex,
                              ColorSelected onColorSelected, std::function<void()> onColorCleared) {
    // Later calls change nothing, not even the callbacks.
    if (std::exchange(_isInitialized, true)) return;
    _colorList = std::move(colorList);
    _selectedColorIndex = selectedColorIndex;
    _onColorSelectedHandler = std::move(onColorSelected);
    _onColorCleared = std::move(onColorCleared);

    // Templates may stand in the container, which is emptied of what it was authored with.
    Node* container = _widgetContainer->GetNode();
    // Listed before any button is added, so that only authored children are destroyed, and
    // destroyed last, because the templates to copy may be among them.
    const std::vector<Node*> authored = container->Children();
    if (_clearButtonTemplate) AddClearButton(container);
    for (int i = 0; i < static_cast<int>(_colorList.size()); ++i) AddColorButton(container, i);
    for (Node* child : authored) child->Destroy();
    Render();
}

void ColorPickerWidget::AddClearButton(Node* container) {
    Node* node = Node::Copy(_clearButtonTemplate->GetNode(), container);
    node->SetActive(true);
    node->Get<engine::Button>()->OnClick.Add(this, [this] {
        if (_onColorCleared) _onColorCleared();
    });
}

void ColorPickerWidget::AddColorButton(Node* container, int index) {
    Node* node = Node::Copy(_colorButtonTemplate->GetNode(), container);
    node->SetName(node->Name() + "_" + std::to_string(index));
    node->SetActive(true);
    auto* swatch = node->Get<ColorButton>();
    swatch->ColorButtonIndex = index;
    _colorButtons.emplace_back(swatch);
    if (!swatch->Button) swatch->Button = node->Get<engine::Button>();
    // The copy may bring listeners of the template along.
    swatch->Button->OnClick.RemoveAllListeners();
    swatch->Button->OnClick.Add(this, [this, index] {
        // Set before the handler runs, because SelectedColor reads it.
        _selectedColorIndex = index;
        if (_onColorSelectedHandler) _onColorSelectedHandler(SelectedColor());
    });
}

void ColorPickerWidget::Render(std::optional<engine::Color> colorInUse) {
    const auto isInUse = [&](engine::Color color) {
        return colorInUse && engine::Same(color.WithAlpha(1), colorInUse->WithAlpha(1));
    };
    // Without a match this is the size of the list, which no button's index equals.
    const auto marked = std::ranges::find_if(_colorList, isInUse) - _colorList.begin();
    for (std::size_t i = 0; i < _colorButtons.size(); ++i) {
        if (!_colorButtons[i]) continue;
        _colorButtons[i]->Render(_colorList[i], std::cmp_equal(i, marked));
        const auto isSame = [&](engine::Color color) { return engine::Same(color, _colorList[i]); };
        // Hides a swatch whose colour stands earlier in the list: of red, blue, red the third is
        // hidden, and the ring goes to the first red, which stays visible.
        _colorButtons[i]->GetNode()->SetActive(std::ranges::none_of(std::span(_colorList).first(i), isSame));
    }
}

}  // namespace atlas
