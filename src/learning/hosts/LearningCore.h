// What the learning panels of both layouts share. It follows the state, hands the selection to the list of its system,
// isolates, and holds the scene of before, which comes back however the panel is closed.
#pragma once

#include "engine/scene/Component.h"
#include "engine/ui/Button.h"
#include "interaction/isolation/SceneBehind.h"
#include "learning/lists/ILearningHost.h"
#include "state/UIState.h"

namespace engine {
class Label;
}

namespace atlas {

class LearningSinglePanelController;

class LearningCore : public engine::Component, public ILearningHost {
public:
    static LearningCore* Instance();
    void Initialize();

    // For the panel around it.
    engine::Event<bool> OnShown;
    engine::Event<> OnSwitchView, OnLowerView;

    void Exit();
    // Selects it alone, wherever the user is.
    void OpenChapterOf(const ModelObjectPtr& structure);
    LearningSinglePanelController* ActiveController() const;  // null while there is only a text

    void ToggleIsolateSelectedObject(std::function<void()> onDeisolate = {}) override;
    void SwitchView() override { OnSwitchView.Raise(); }
    void LowerView() override { OnLowerView.Raise(); }

    BOOST_DESCRIBE_CLASS(LearningCore, (engine::Component), (), (),
                         (_headlineButton, _closeButton, _chaptersButton, _isolateButton, _deisolateButton, _titleText,
                          _lists, _notSelected, _learningModeKey))

private:
    void Follow(const UIState& state);
    void Begin();
    void End();
    void FollowSelection(const UIState& before, const UIState& now);
    bool KeepsList(const LearningPanelState& before, const LearningPanelState& now) const;
    void Render(const ModelObjectList& objects);
    void RenderHeader(const SelectionState& selection);
    void UseList(const ModelObjectList& objects);
    void CloseList();
    void Remember();
    void OnModelObjectsReplaced(const ModelObjectMapping& mapping);

    engine::Ref<engine::Button> _headlineButton;
    engine::Ref<engine::Button> _closeButton;
    engine::Ref<engine::Button> _chaptersButton;
    engine::Ref<engine::Button> _isolateButton;
    engine::Ref<engine::Button> _deisolateButton;
    engine::Ref<engine::Label> _titleText;
    engine::Ref<engine::Node> _lists;
    engine::Ref<engine::Node> _notSelected;
    std::string _learningModeKey = "Learning_Title";

    bool _isOpen = false;
    bool _isChanging = false;  // the changes of the state are its own
    UIState _followed;
    // The last one also while it is closed: as long as only its chapter is on the body, it says what can be tapped.
    LearningSinglePanelController* _list = nullptr;
    SharedModelObjects _originalTargets;
    std::unique_ptr<SceneBehind> _before;
};

}  // namespace atlas
