// Owns the menus: shows and closes them as the state of the interface says, and offers their actions to other panels.
#pragma once

#include "engine/scene/Component.h"

namespace atlas {

class MainMenuPanel;
struct DeltaState;

class MenuController : public engine::Component {
public:
    static MenuController* Instance();  // the phone's or the tablet's

    virtual void Initialize();

    void OnHome();  // asks first
    void OnUndo();
    void OnRedo();

    engine::Ref<atlas::MainMenuPanel> MainMenuPanel;

    BOOST_DESCRIBE_CLASS(MenuController, (engine::Component), (MainMenuPanel, OnHome, OnUndo, OnRedo), (), ())

private:
    void OnStateChanged(const DeltaState& change);
};

}  // namespace atlas
