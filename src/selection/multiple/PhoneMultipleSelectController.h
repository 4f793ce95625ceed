// The multiple selection of phones: a strip with the newest name and the count, and above it either the tools or the
// list.
#pragma once

#include "common/LocalizationManager.h"
#include "selection/ISelectController.h"
#include "ui/panels/MultipleStatesPanelController.h"

namespace engine {
class Button;
class Label;
}  // namespace engine

namespace atlas {

class MultipleSelectList;
class MultipleSelectTools;
class PhoneMultipleSelectController;
class PhoneSubpanel;
class TwoStatesButton;
class UIState;
enum class SceneAction;

// Carries the list: off the screen in openState1.
class PhoneMultipleSelectView : public MultipleStatesPanelController {
public:
    void Show(UIAnimationState openState) { ShowPanel(openState); }
    void Close() { ClosePanel(); }

    BOOST_DESCRIBE_CLASS(PhoneMultipleSelectView, (MultipleStatesPanelController), (), (), ())
};

// Carries the tools.
class PhoneMultipleSelectButtonsPanel : public MultipleStatesPanelController {
public:
    void Initialize(PhoneMultipleSelectController* controller);
    void Show();  // above the actions while those are open
    void Close() { ClosePanel(); }

    // On the listed structures.
    void Isolate();  // ends the isolation that runs
    void Hide();
    void Fade();
    void FadeOthers();

    BOOST_DESCRIBE_CLASS(PhoneMultipleSelectButtonsPanel, (MultipleStatesPanelController),
                         (Isolate, Hide, Fade, FadeOthers), (), ())

private:
    void Act(SceneAction action, bool saveToHistory);

    engine::Ref<PhoneMultipleSelectController> _multipleSelectController;
};

class PhoneMultipleSelectController : public engine::Component, public ISelectController, public ILocalizable {
public:
    void Initialize();  // acts once
    const ModelObjectList& ModelObjects() const;

    void Show(const ModelObjectList& modelObjects, InfoPanelContentType = {}, bool = false) override;
    void Render() override;
    void Select(const PartOnSide&, bool) override;  // throws
    void Close(std::function<void()>) override {}   // only the state closes it
    bool IsShown() const override { return _isOpen; }
    void Localize() override;

    BOOST_DESCRIBE_CLASS(PhoneMultipleSelectController, (engine::Component), (), (),
                         (_headerPanel, _viewPanel, _buttonsPanel, _tools, _list, _closeButton, _visibilityButton,
                          selectionText, _nothingSelectedKey))

private:
    void Follow(const UIState& state);
    void Arrange();
    void CloseAll();

    engine::Ref<PhoneSubpanel> _headerPanel;
    engine::Ref<PhoneMultipleSelectView> _viewPanel;
    engine::Ref<PhoneMultipleSelectButtonsPanel> _buttonsPanel;
    engine::Ref<MultipleSelectTools> _tools;
    engine::Ref<MultipleSelectList> _list;
    engine::Ref<engine::Button> _closeButton;
    engine::Ref<TwoStatesButton> _visibilityButton;
    engine::Ref<engine::Label> selectionText;
    std::string _nothingSelectedKey = "Phone_Multiselection_NothingSelected";

    bool _isOpen = false;
    bool _isListVisible = false;  // in place of the tools
    bool _isInitialized = false;
};

}  // namespace atlas
