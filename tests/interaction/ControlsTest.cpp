// The keyboard, the arrow to a body that has left the picture, and the cameras that need no gestures.
#include "SmallBody.h"
#include "engine/input/Clipboard.h"
#include "engine/ui/Canvas.h"
#include "interaction/KeyboardShortcutsController.h"
#include "interaction/camera/FreeCameraControls.h"
#include "interaction/camera/HiddenBodyModelPointingArrow.h"
#include "ui/motion/AnimateArrowOnSelect.h"

using namespace atlas;
using engine::InputEvent;
using engine::Key;
using engine::PlatformKind;
using engine::Vector2;
using engine::Vector3;
using testing::ElementsAre;
using testing::IsEmpty;

namespace {

class KeyboardTest : public SmallBody {
protected:
    void SetUp() override {
        SmallBody::SetUp();
// The macro runs once for each notification in the list and records its name as text, so the
// strings expected below are the names in the code.
#define LISTEN(Name) KeyboardShortcutsController::Name.Add(&_listener, [this] { raised.push_back(#Name); });
        SHORTCUT_NOTIFICATIONS(LISTEN)
#undef LISTEN
        KeyboardShortcutsController::OnSystemOpen.Add(
            &_listener, [this](BodySystemsType system) { raised.push_back(engine::EnumName(system)); });
    }

    // What is raised when these keys go down in one frame.
    std::vector<std::string> Press(std::initializer_list<Key> keys, PlatformKind platform = PlatformKind::Windows) {
        // The other facts of the device are kept. The platform is set anew by each call, so one
        // call on another platform does not affect the next.
        engine::DeviceFacts facts = engine::Device::Facts();
        facts.platform = platform;
        engine::Device::SetFacts(facts);
        raised.clear();
        // All keys go down before the one step, so a modifier and its letter are seen in the same
        // frame, whichever is listed first.
        for (const Key key : keys) engine::Input::Feed(InputEvent::KeyDown(key));
        Step();
        // The keys are released in a frame of their own, or they would still be held down at the
        // next call.
        for (const Key key : keys) engine::Input::Feed(InputEvent::KeyUp(key));
        Step();
        return raised;
    }

    std::vector<std::string> raised;

private:
    // The listeners are added under this object. It is declared after the list they write to and
    // is therefore destroyed before it.
    engine::Object _listener;
};

TEST_F(KeyboardTest, OneShortcutAtATime) {
    using enum Key;
    EXPECT_THAT(Press({H}), ElementsAre("OnHideInvoked"));
    // The longer shortcut wins: with the modifier held, the plain one for the same letter must not
    // be raised as well.
    EXPECT_THAT(Press({LeftControl, H}), ElementsAre("OnHideOthersInvoked"));
    EXPECT_THAT(Press({RightCommand, H}, PlatformKind::MacOS), ElementsAre("OnHideOthersInvoked"));
    EXPECT_THAT(Press({H}, PlatformKind::Linux), IsEmpty());
    EXPECT_THAT(Press({H, I}), ElementsAre("OnHideInvoked", "OnIsolateInvoked"));
    EXPECT_THAT(Press({LeftAlt, H}), ElementsAre("OnToolsVisibilityToggle"));
    EXPECT_THAT(Press({RightAlt, Space}), ElementsAre("OnHoverLabelToggle"));
    EXPECT_THAT(Press({LeftAlt, N}), IsEmpty());
    EXPECT_THAT(Press({LeftAlt, B}), ElementsAre("OnLabelTypeToggle"));
    EXPECT_THAT(Press({LeftControl, Z}), ElementsAre("OnUndo"));
    // The modifier for undo depends on the platform: Control on Windows, and on the Mac Control
    // does nothing here, just as Command does nothing on Windows.
    EXPECT_THAT(Press({LeftCommand, Z}), IsEmpty());
    EXPECT_THAT(Press({LeftControl, Z}, PlatformKind::MacOS), IsEmpty());
    EXPECT_THAT(Press({Key::Keypad3}), ElementsAre("Muscular"));
    EXPECT_THAT(Press({Key::Digit3}), ElementsAre("Muscular"));
    EXPECT_THAT(Press({KeypadEquals}), ElementsAre("OnLayerUp"));
    EXPECT_THAT(Press({C}), ElementsAre("OnColorizeInvoked"));

    GlobalState::Instance()->SetAreShostcutsDisabled(true);
    // Switching the shortcuts off spares this one. Typing, further down, silences it too.
    EXPECT_THAT(Press({B}), ElementsAre("OnLabelTypeToggle"));
    EXPECT_THAT(Press({S}), IsEmpty());
    engine::Input::StartTextInput({});  // somebody types
    EXPECT_THAT(Press({B}), IsEmpty());
}

TEST_F(KeyboardTest, CopiesTheSelectedIds) {
    engine::Clipboard::SetText("old");
    // With nothing selected the clipboard is still written, so the old text is replaced by an
    // empty one. Copying raises no notification, which is why the clipboard itself is checked.
    EXPECT_THAT(Press({Key::LeftControl, Key::C}, PlatformKind::Linux), IsEmpty());
    EXPECT_EQ(engine::Clipboard::Text(), "");
    // The tibia is given twice but copied once, and the ids keep the order in which they were
    // selected.
    Manager().GetSelector()->DoSelect({Find("tibia"), Find("femur"), Find("tibia")});
    Press({Key::LeftCommand, Key::C});
    EXPECT_EQ(engine::Clipboard::Text(), "tibia,femur");
}

TEST_F(SmallBody, AnArrowPointsToTheBodyThatLeftThePicture) {
    engine::Node* canvas = engine::Node::CreateRect("Canvas");
    canvas->Add<engine::Canvas>();
    engine::Node* node = engine::Node::CreateRect("Arrow", canvas);
    auto* arrow = node->Add<HiddenBodyModelPointingArrow>();
    arrow->button = engine::Node::CreateRect("Button", node)->Add<engine::Button>();
    const auto isShown = [&] { return arrow->button->GetNode()->ActiveSelf(); };
    Step();
    EXPECT_FALSE(isShown());

    // Half the width of what the camera sees at a distance of 100.
    const float toTheEdge = 100 * std::tan(glm::radians(camera->FieldOfView() / 2)) * camera->Aspect();
    // The right edge of the picture now lies at x = -10. The middle of the body at 0 is outside
    // it, but the tibia at -20 is inside, and one visible structure is enough to keep the arrow
    // away.
    camera->GetNode()->SetPosition({-toTheEdge - 10, 0, 100});
    Step();
    EXPECT_FALSE(isShown()) << "the tibia can still be seen";

    const Vector2 half = (camera->PixelSize() - node->Rect()->Size()) / 2.0f;  // all of it stays in the picture
    camera->GetNode()->SetPosition({-300, 0, 100});  // the camera's right is -x: the body lies to its left
    Step();
    EXPECT_TRUE(isShown());
    EXPECT_EQ(Vector2(node->LocalPosition()), Vector2(-half.x, 0));
    // The body is as far off in height as in width, measured by the proportions of the picture, so
    // the arrow must end up in a corner. The camera is moved to the left of the body and below it,
    // which makes that the upper right one.
    const float height = 300 / camera->Aspect();
    camera->GetNode()->SetPosition({300, -height, 100});
    Step();
    EXPECT_LT(glm::distance(Vector2(node->LocalPosition()), half), 0.1f);
}

TEST_F(SmallBody, FreeCamerasTurnMoveAndZoom) {
    // It would answer the same wheel and drags, and the distances below would be those of two
    // controls together.
    engine::FindFirst<CameraController>()->GetNode()->SetActive(false);  // with the gestures
    auto* control = camera->GetNode()->Add<CameraUserControl>();
    control->target = body;
    const auto position = [&] { return camera->GetNode()->Position(); };
    engine::Input::Feed(InputEvent::Turned({0, 1}));
    Step();
    EXPECT_NEAR(position().z, 99.2f, 0.01f);
    Drag({100, 100}, {292, 100}, engine::PointerButton::Right);  // a tenth of the width
    EXPECT_NEAR(position().x, 0.5f, 0.01f);
    // 960 of 1920 pixels, half the width, turn the body by 2.5 degrees. With the left button it is
    // the body that turns and not the camera that moves.
    Drag({100, 100}, {1060, 100});
    EXPECT_NEAR(engine::Angle(body->Rotation(), {1, 0, 0, 0}), 2.5f, 0.01f);

    // The next control is tried alone, on the same camera.
    control->Destroy();
    camera->GetNode()->Add<RotatingBySwiping>()->yMinLimit = -90;
    const engine::Quaternion before = camera->GetNode()->Rotation();
    // The button is pressed and not released, as the turning goes on for as long as it is held
    // away from where it went down.
    Mouse(Kind::Press, {100, 100});
    Mouse(Kind::Move, {1060, 100});
    const float once = engine::Angle(camera->GetNode()->Rotation(), before);
    Step();  // held still, away from the press
    EXPECT_GT(engine::Angle(camera->GetNode()->Rotation(), before), once);
}

TEST_F(SmallBody, AnArrowBesideAStructureGrowsWhileThatIsSelected) {
    // The node bears the id of the structure it belongs to, and that is the one link between them
    // here. The humerus must therefore leave it at its size.
    engine::Node* arrow = engine::Node::Create("femur");
    arrow->Add<AnimateArrowOnSelect>();
    Tap("humerus");
    Step(10, 0.1f);
    EXPECT_EQ(arrow->LocalScale().x, 1);
    Tap("femur");
    Step(10, 0.1f);
    EXPECT_EQ(arrow->LocalScale().x, 2);
}

}  // namespace
