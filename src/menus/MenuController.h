// Owns the menus: shows and closes them as the state of the interface says, and offers their actions to other panels.
#pragma once

#include "engine/scene/Component.h"
#include "menus/MainMenuPanel.h"
#include "menus/MenuSubToolsPanel.h"
#include "menus/MoreMenuPanel.h"

namespace atlas {

class UIState;

class MenuController : public engine::Component {
public:
    static MenuController* Instance();  // the phone's or the tablet's

    virtual void Initialize();

    void OnHome();
    void StartOver(std::function<void()> then);  // asks first; without a yes, nothing happens
    void ResetScene();                           // does not
    void OnUndo();
    void OnRedo();
    void OnSearchClicked();
    void OnMultipleSelectionClicked();
    void OnBookmarksClicked();
    void OnAboutClicked();

    engine::Ref<atlas::MainMenuPanel> MainMenuPanel;
    engine::Ref<MenuSubToolsPanel> SubtoolsPanel;
    engine::Ref<MoreMenuPanel> moreMenuPanel;

    BOOST_DESCRIBE_CLASS(MenuController, (engine::Component),
                         (MainMenuPanel, SubtoolsPanel, moreMenuPanel, OnHome, OnUndo, OnRedo, OnSearchClicked,
                          OnMultipleSelectionClicked, OnBookmarksClicked, OnAboutClicked),
                         (), ())

private:
    void Follow(const UIState& state);
    // The key acts as the button does, while the menu bar or the tools are shown.
    void BindKey(engine::Event<>& key, void (*entry)());
};

}  // namespace atlas
