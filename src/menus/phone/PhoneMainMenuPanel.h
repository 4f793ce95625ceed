// One sheet with all that tablets spread over their menus. While it is open, a tap on the scene closes it and does
// nothing else.
#pragma once

#include "interaction/touch/TapGuard.h"
#include "ui/panels/PanelController.h"

namespace engine {
class Button;
class ScrollView;
}  // namespace engine

namespace atlas {

class UIState;

class PhoneMainMenuPanel : public PanelController {
public:
    void Initialize();
    // The button that updates the content is there only while a service can do it.
    void OfferUpdate(bool isOffered);

    // These do nothing during an isolation.
    void OnLabelsClicked();
    void OnPaint2dClicked();
    void OnImageClicked();
    void OnLearningButton();
    void OnShareButton();

    BOOST_DESCRIBE_CLASS(PhoneMainMenuPanel, (PanelController),
                         (OnLabelsClicked, OnPaint2dClicked, OnImageClicked, OnLearningButton, OnShareButton), (),
                         (_closeButton, _labelsButton, _penButton, _imageButton, _shareButton, _learningButton,
                          _stylesButton, _ePostersButton, _ePostersSaveButton, _helpButton, _aboutButton,
                          _optionsButton, _feedbackButton, _updateDatabaseButton, _tabreloButton, _selectPanelSpacer,
                          _scrollRect))

private:
    void BindButtons();
    void FollowSelection(const UIState& state);
    void Open();
    void Close();

    engine::Ref<engine::Button> _closeButton;
    engine::Ref<engine::Button> _labelsButton;
    engine::Ref<engine::Button> _penButton;
    engine::Ref<engine::Button> _imageButton;
    engine::Ref<engine::Button> _shareButton;
    engine::Ref<engine::Button> _learningButton;
    engine::Ref<engine::Button> _stylesButton;
    engine::Ref<engine::Button> _ePostersButton;
    engine::Ref<engine::Button> _ePostersSaveButton;
    engine::Ref<engine::Button> _helpButton;
    engine::Ref<engine::Button> _aboutButton;
    engine::Ref<engine::Button> _optionsButton;  // the language
    engine::Ref<engine::Button> _feedbackButton;
    engine::Ref<engine::Button> _updateDatabaseButton;  // bound in the scene
    engine::Ref<engine::Button> _tabreloButton;
    engine::Ref<engine::Node> _selectPanelSpacer;  // lets the last entries scroll out from behind the strip
    engine::Ref<engine::ScrollView> _scrollRect;
    TapGuard _taps;
};

}  // namespace atlas
