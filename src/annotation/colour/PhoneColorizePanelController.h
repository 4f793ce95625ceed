// The colour panel of phones, where the palette and the other settings take turns. Structures of the same colour count
// as one colour here.
#pragma once

#include "annotation/colour/ColorizePanelController.h"

namespace engine {
class Graphic;
}

namespace atlas {

class PhoneColorizePanelController : public ColorizePanelController {
public:
    void Render() override;

    BOOST_DESCRIBE_CLASS(PhoneColorizePanelController, (ColorizePanelController), (), (),
                         (_colorPickerPanel, _colorOuterCircle))

protected:
    void Show() override;
    void ShowSettings(bool isOpen) override;

private:
    engine::Ref<engine::Node> _colorPickerPanel;
    engine::Ref<engine::Graphic> _colorOuterCircle;
};

}  // namespace atlas
