// The help: pages side by side, first those of the introduction, then one for each feature. On the very first run it
// opens by itself after the language panel; later it begins at the features.
#pragma once

#include <string>
#include <vector>

#include "common/LocalizationManager.h"
#include "ui/panels/PanelController.h"
#include "ui/theme/Decoration.h"

namespace engine {
class Button;
class CanvasGroup;
class Label;
class ScrollView;
}  // namespace engine

namespace atlas {

class TextDecorator;

class FirstStartTutorialPanel : public PanelController, public ILocalizable {
public:
    void Initialize();
    void Localize() override;
    static bool ShouldOpenOnStart();
    int Page() const { return _index; }

    void OnDestroyed() override;

    BOOST_DESCRIBE_CLASS(FirstStartTutorialPanel, (PanelController), (), (),
                         (_scrollRect, _contentImageVersions, _languageNextButton, _nextIntroductionButton,
                          _skipIntroductionButton, _nextButton, _skipButton, _closeButton, _buttons,
                          _skipFeaturesButton, _nextFeatureButton, _pageButtons, _pageButtonImages, _normalColor,
                          _selectedColor, _startingDefaultText, _startingWhatsNewText, _startText))

private:
    int PageCount() const;
    int FirstFeature() const { return _languageNextButton ? 3 : 2; }
    bool IsOnLastPage() const { return _index >= PageCount() - 1; }
    float PositionOfPage() const;

    void ChooseBeginning();
    void WireButtons();
    void FollowFlags();
    void Show();
    void OnClose();
    void EnableButtons(bool areEnabled);
    void RefreshButtons();
    void OnSwipe(int direction);
    void TurnTo(int page);
    engine::Routine DoScrollToPosition(float position);
    void ResizeContent();

    engine::Ref<engine::ScrollView> _scrollRect;  // the children of its content are the pages, and share its width
    // After an update, Next passes over as many features as the running version's place in this list says.
    std::vector<std::string> _contentImageVersions;
    engine::Ref<engine::Button> _languageNextButton;  // only where the first page asks for the language
    engine::Ref<engine::Button> _nextIntroductionButton, _skipIntroductionButton;  // on the first introduction page
    engine::Ref<engine::Button> _nextButton, _skipButton;                          // on the last one
    engine::Ref<engine::Button> _closeButton;
    engine::Ref<engine::CanvasGroup> _buttons;        // what lies over the feature pages: the following four
    engine::Ref<engine::Button> _skipFeaturesButton;  // only on the way through the introduction
    engine::Ref<engine::Button> _nextFeatureButton;
    std::vector<engine::Ref<engine::Button>> _pageButtons;
    std::vector<engine::Ref<TextDecorator>> _pageButtonImages;
    ThemeColor _normalColor = ThemeColor::TextLightDisabled;
    ThemeColor _selectedColor = ThemeColor::KeyColor;
    std::string _startingDefaultText = "FirstStartTutorial_Intro2";
    std::string _startingWhatsNewText = "FirstStartTutorial_Intro2_Alternate";
    engine::Ref<engine::Label> _startText;

    bool _opened = false;  // by itself, in this run
    bool _shownAlready = true;
    bool _isIntroduction = false;
    int _index = 0;
    int _skipIndex = 0;
    engine::RoutineHandle _scroll;
};

}  // namespace atlas
