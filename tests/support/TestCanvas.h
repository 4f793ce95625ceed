// A world with one canvas, and hands to touch it.
//
//     Node* button = Add("Button", {100, 40}, {10, 20});   // size, and lower left corner on the canvas
//     button->Add<Button>();
//     Click({50, 40});
#pragma once

#include "engine/input/Input.h"
#include "engine/ui/Canvas.h"
#include "engine/ui/ImageView.h"
#include "support/TestWorld.h"

class TestCanvas : public TestWorld {
protected:
    explicit TestCanvas(const engine::ApplicationOptions& options = WithoutWindow()) : TestWorld(options) {
        canvas = engine::Node::CreateRect("Canvas");
        canvas->Add<engine::Canvas>();
        Step();
    }

    // A picture that takes pointers; its places are counted from the lower left corner of its parent.
    engine::Node* Add(std::string_view name, engine::Vector2 size, engine::Vector2 place = {0, 0},
                      engine::Node* parent = nullptr) {
        engine::Node* node = engine::Node::CreateRect(name, parent ? parent : canvas);
        node->Rect()->SetAnchors({0, 0}, {0, 0});
        node->Rect()->SetPivot({0, 0});
        node->Rect()->SetSizeDelta(size);
        node->Rect()->SetAnchoredPosition(place);
        node->Add<engine::ImageView>();
        return node;
    }

    using Kind = engine::InputEvent::Kind;
    // The mouse or a finger; each call is a frame.
    static void Mouse(Kind kind, engine::Vector2 position, engine::PointerButton button = engine::PointerButton::Left) {
        engine::Input::Feed(engine::InputEvent::Mouse(kind, position, button));
        Step();
    }
    static void Finger(Kind kind, engine::Vector2 position, int finger = 0) {
        engine::Input::Feed(engine::InputEvent::Finger(kind, finger, position));
        Step();
    }
    static void Click(engine::Vector2 position, engine::PointerButton button = engine::PointerButton::Left) {
        Mouse(Kind::Press, position, button);
        Mouse(Kind::Release, position, button);
    }

    engine::Node* canvas;
};
