// Plain rows of buttons, one for each brush size or colour, made when their node is created. No layout has them.
#pragma once

#include "engine/base/Color.h"
#include "engine/scene/Component.h"
#include "engine/ui/Button.h"

namespace atlas {

// The container and the template must be set before the node is created, since OnCreated runs
// Setup at once and Setup dereferences both.
class PanelBrushPicker : public engine::Component {
public:
    engine::Event<int> ChangedBrushSize;

    void Setup();
    void PickedBrushSize(int size);
    void OnCreated() override { Setup(); }

    BOOST_DESCRIBE_CLASS(PanelBrushPicker, (engine::Component), (), (),
                         (buttonsContainer, buttonBrushPickerTemplate, brushSizes))

private:
    engine::Ref<engine::Node> buttonsContainer;
    // Where this lies directly in the container, Setup destroys it with the other old children, so
    // it is good for one run.
    engine::Ref<engine::Button> buttonBrushPickerTemplate;
    std::vector<int> brushSizes{2, 10, 20, 40};
};

class PanelColorPicker : public engine::Component {
public:
    engine::Event<engine::Color> ChangedSelectedColor;

    void Setup();
    void PickedColor(engine::Color color);
    void OnCreated() override { Setup(); }

    BOOST_DESCRIBE_CLASS(PanelColorPicker, (engine::Component), (), (),
                         (buttonsContainer, buttonColorPickerTemplate, colorList))

private:
    engine::Ref<engine::Node> buttonsContainer;
    engine::Ref<engine::Button> buttonColorPickerTemplate;
    // Channels run from 0 to 1, in the order of the buttons; 0.92156863 is 235 / 255 and
    // 0.015686275 is 4 / 255.
    std::vector<engine::Color> colorList{
        {1, 0, 0}, {0, 1, 0}, {0, 0, 1}, {0, 0, 0}, {1, 0.92156863f, 0.015686275f}, {0.5f, 0.5f, 0.5f}};
};

}  // namespace atlas
