// A world with an interface from a scene file, without a picture, and hands to touch it.
//
//     Load(R"(<node name="Go" use="button/primary" anchor="center" text="Go"/>)");
//     Click("Go");
//     EXPECT_EQ(At<Label>("Message")->Text(), "...");
#pragma once

#include "common/LocalizationManager.h"
#include "engine/input/Input.h"
#include "engine/ui/Canvas.h"
#include "support/TestWorld.h"

class TestInterface : public TestWorld {
protected:
    TestInterface() {
        atlas::LocalizationManager::SetContentProvider({});
        engine::Device::SetResolution(800, 600, false);
    }
    // These nodes on a canvas, beside a GlobalState.
    void Load(std::string_view nodes) const {
        WriteAsset("scenes/test.xml",
                   R"(<scene><node name="State"><GlobalState/></node><node name="Canvas"><Canvas/>)" +
                       std::string(nodes) + "</node></scene>");
        engine::SceneManager::Load("test");
        Step();
    }
    template <class T>
    static T* At(std::string_view name) {
        return engine::FindNode(name)->Get<T>();
    }

    using Kind = engine::InputEvent::Kind;
    // Each call is a frame.
    static void Mouse(Kind kind, engine::Vector2 position, engine::PointerButton button = engine::PointerButton::Left) {
        engine::Input::Feed(engine::InputEvent::Mouse(kind, position, button));
        Step();
    }
    static void Click(engine::Vector2 position, engine::PointerButton button = engine::PointerButton::Left) {
        Mouse(Kind::Press, position, button);
        Mouse(Kind::Release, position, button);
    }
    static void Click(std::string_view name, engine::PointerButton button = engine::PointerButton::Left) {
        Click(engine::FindNode(name)->Rect()->WorldRect().Center(), button);
    }
};
