// Tells what the program is, its version, and the libraries that it stands on.
#pragma once

#include "ui/panels/PanelController.h"

namespace engine {
class Button;
class Label;
class ScrollView;
}  // namespace engine

namespace atlas {

class AboutPanelController : public PanelController {
public:
    void Initialize();
    // Chooses the list for a screen of this size; a square one counts as lying.
    void UpdateCrewElement(int width, int height);

    BOOST_DESCRIBE_CLASS(AboutPanelController, (PanelController), (), (),
                         (_closeButton, _rateButton, _contactUsButton, _scrollRect, _version, _crewVertical,
                          _crewHorizontal))

private:
    engine::Ref<engine::Button> _closeButton;
    engine::Ref<engine::Button> _rateButton;
    engine::Ref<engine::Button> _contactUsButton;
    engine::Ref<engine::ScrollView> _scrollRect;
    engine::Ref<engine::Label> _version;
    engine::Ref<engine::Node> _crewVertical;
    engine::Ref<engine::Node> _crewHorizontal;
};

}  // namespace atlas
