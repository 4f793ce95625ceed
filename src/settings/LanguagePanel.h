// Lets the user choose the language, and below it the quality of the graphics. It opens by itself on the first run, and
// on the first run of a new version.
#pragma once

#include <vector>

#include "ui/panels/PanelController.h"

namespace engine {
class Button;
}

namespace atlas {

class GraphicsSettingsPanel;

class LanguagePanel : public PanelController {
public:
    struct LanguageDisplay {
        int LanguageID = 0;  // of the content database
        engine::Ref<engine::Button> Button;
        engine::Ref<engine::Node> Selected;  // shown while this is the language
        bool Partial = false;                // not everything is translated
        BOOST_DESCRIBE_CLASS(LanguageDisplay, (), (LanguageID, Button, Selected, Partial), (), ())
    };

    void Initialize();
    void OnDisplayClick(const LanguageDisplay& selectedDisplay);
    void Leave();

    void OnCreated() override;
    void OnPaused() override;
    void OnResumed() override { OnPaused(); }

    BOOST_DESCRIBE_CLASS(LanguagePanel, (PanelController), (Leave), (),
                         (_displays, _nextButton, _autoInitialize, _graphicsSettingsPanel, _languageQuestionPanel))

private:
    void WireLanguages();
    void Mark(int languageId);
    void Follow(bool isOpen);

    std::vector<LanguageDisplay> _displays;
    engine::Ref<engine::Button> _nextButton;
    bool _leadsToTutorial = false;  // when it is closed for the first time
    bool _autoInitialize = false;   // the languages can be chosen without Initialize
    engine::Ref<GraphicsSettingsPanel> _graphicsSettingsPanel;
    engine::Ref<engine::Node> _languageQuestionPanel;  // may be missing
};

}  // namespace atlas
