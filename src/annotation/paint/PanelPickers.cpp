/*
 * Builds a row of buttons from a list of values and tells listeners which value was clicked. Each
 * panel's Setup hands its list to MakeButtons, which copies the template once for each value and
 * lets the panel dress the copy and bind its click. A click then goes through PickedBrushSize or
 * PickedColor, which log the value and raise the panel's event.
 */
#include "annotation/paint/PanelPickers.h"

#include "engine/base/Log.h"
#include "engine/ui/Label.h"
#include "ui/widgets/Widgets.h"

namespace atlas {

using engine::Button;
using engine::Color;
using engine::Node;

REGISTER_CLASS(PanelBrushPicker);
REGISTER_CLASS(PanelColorPicker);

namespace {

// In place of all that the container holds.
template <class Value, class Dress>
void MakeButtons(Node& container, const Button& original, const std::vector<Value>& values, Dress dress) {
    // A copy of the list, taken before any button is added, so that the last loop destroys the old
    // children and not the new ones.
    const std::vector<Node*> before = container.Children();
    for (const Value& value : values) {
        Node* node = Node::Copy(original.GetNode(), &container);
        node->SetActive(true);
        dress(*node->Get<Button>(), value);
    }
    // Comes last because the template may itself be a child of the container and must live until
    // the copying is done.
    for (Node* child : before) child->Destroy();
}

}  // namespace

void PanelBrushPicker::Setup() {
    MakeButtons(*buttonsContainer, *buttonBrushPickerTemplate, brushSizes, [this](Button& button, int size) {
        SetText(button.GetNode()->GetBelow<engine::Label>(true), std::to_string(size));
        BindClick(&button, this, [this, size] { PickedBrushSize(size); });
    });
}

void PanelBrushPicker::PickedBrushSize(int size) {
    engine::LogInfo("selected size: " + std::to_string(size));
    ChangedBrushSize.Raise(size);
}

void PanelColorPicker::Setup() {
    MakeButtons(*buttonsContainer, *buttonColorPickerTemplate, colorList, [this](Button& button, Color color) {
        if (auto* image = button.Get<engine::Graphic>()) image->SetColor(color);
        BindClick(&button, this, [this, color] { PickedColor(color); });
    });
}

void PanelColorPicker::PickedColor(Color color) {
    engine::LogInfo("clicked on Color: " + color.ToHex(true));
    ChangedSelectedColor.Raise(color);
}

}  // namespace atlas
