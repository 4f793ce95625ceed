/*
 * Feeds key, finger and mouse events to Input and checks what code that polls it sees from frame
 * to frame. The checks on keys and pointers follow a Step, which makes the fed events count. Much
 * of this is about timing: a press and its release may arrive together and must still be noticed.
 * FeedKey goes one level deeper and passes real SDL events, which shows how a physical place, a
 * layout sign and the written text become one Key.
 */
#include "engine/input/Input.h"

#include <SDL.h>

#include "engine/input/Clipboard.h"
#include "support/TestWorld.h"

using namespace engine;
using Kind = InputEvent::Kind;

namespace {
class InputTest : public TestWorld {
protected:
    // With what it writes, as SDL tells it right behind the key.
    static void FeedKey(Uint32 type, SDL_Scancode place, SDL_Keycode sign, std::string_view text = "") {
        SDL_InitSubSystem(SDL_INIT_EVENTS);
        SDL_Event written{};
        written.type = SDL_TEXTINPUT;
        // copy writes no terminating zero; the zeroed event supplies it, as long as the text is
        // shorter than SDL's buffer.
        text.copy(written.text.text, text.size());
        // The text is queued before the key is fed, so that FeedSdl can find it. What is left is
        // flushed below, or the next key would seem to have written it.
        if (!text.empty()) SDL_PushEvent(&written);
        SDL_Event event{};
        event.type = type;
        event.key.keysym.scancode = place;
        event.key.keysym.sym = sign;
        Input::FeedSdl(event);
        SDL_FlushEvent(SDL_TEXTINPUT);
    }
};
}  // namespace

TEST_F(InputTest, KeysArePressedHeldAndReleased) {
    Input::Feed(InputEvent::KeyDown(Key::H));
    Step();
    EXPECT_TRUE(Input::WasPressed(Key::H) && Input::IsHeld(Key::H));
    Input::Feed(InputEvent::KeyDown(Key::H));  // a repeat
    Step();
    EXPECT_FALSE(Input::WasPressed(Key::H));
    Input::Feed(InputEvent::KeyUp(Key::H));
    Input::Feed(InputEvent::KeyDown(Key::I));
    Input::Feed(InputEvent::KeyUp(Key::I));
    Step();
    EXPECT_FALSE(Input::IsHeld(Key::H));
    EXPECT_TRUE(Input::WasPressed(Key::I));
    Step();
    EXPECT_FALSE(Input::IsHeld(Key::I) || Input::WasPressed(Key::I));
}

TEST_F(InputTest, AModifierLetGoInTheFrameOfItsKeyStillCounts) {
    Input::Feed(InputEvent::KeyDown(Key::LeftAlt));
    Step();
    Input::Feed(InputEvent::KeyDown(Key::Space));
    // Alt goes up before Space does, within one frame. Its release shows a frame later, so a
    // shortcut read by polling is not missed.
    Input::Feed(InputEvent::KeyUp(Key::LeftAlt));
    Input::Feed(InputEvent::KeyUp(Key::Space));
    Step();
    EXPECT_TRUE(Input::WasPressed(Key::Space) && Input::IsHeld(Key::LeftAlt));
    Step();
    EXPECT_FALSE(Input::IsHeld(Key::LeftAlt));
}

// A digit key becomes Plus or Minus if that is what it writes; with "š", "é" or nothing it stays
// the digit of its place. The keypad's plus keeps a key of its own although it writes the same
// sign.
TEST_F(InputTest, LettersGoByLayoutAndDigitsByPlaceUnlessTheyWriteASign) {
    const struct {
        SDL_Scancode place;
        SDL_Keycode sign;
        Key key;
        std::string_view text = "";
    } cases[] = {
        {SDL_SCANCODE_Y, SDLK_z, Key::Z},            // a German or Czech keyboard
        {SDL_SCANCODE_3, SDLK_3, Key::Digit3, "š"},  // on a Czech one
        {SDL_SCANCODE_1, SDLK_1, Key::Plus, "+"},
        {SDL_SCANCODE_1, SDLK_1, Key::Digit1, "1"},
        {SDL_SCANCODE_3, SDLK_3, Key::Plus, "+"},   // a Hungarian one, with Shift
        {SDL_SCANCODE_6, SDLK_6, Key::Minus, "-"},  // a French one
        {SDL_SCANCODE_2, SDLK_2, Key::Digit2, "é"},
        {SDL_SCANCODE_KP_PLUS, SDLK_KP_PLUS, Key::KeypadPlus, "+"},
        {SDL_SCANCODE_KP_3, SDLK_KP_3, Key::Keypad3},
        {SDL_SCANCODE_0, SDLK_0, Key::Digit0},
        {SDL_SCANCODE_KP_PLUS, SDLK_KP_PLUS, Key::KeypadPlus},
        {SDL_SCANCODE_EQUALS, SDLK_EQUALS, Key::Equals},
        {SDL_SCANCODE_RALT, SDLK_RALT, Key::RightAlt},
        {SDL_SCANCODE_H, 0x0440, Key::H},  // a Russian one has no Latin letters
    };
    for (const auto& example : cases) {
        FeedKey(SDL_KEYDOWN, example.place, example.sign, example.text);
        Step();
        EXPECT_TRUE(Input::WasPressed(example.key)) << static_cast<int>(example.key);
        // The release carries no text, yet has to let go of the key that was pressed. Plus comes
        // up twice in the table, and if it were still held, the second press would count as a
        // repeat.
        FeedKey(SDL_KEYUP, example.place, example.sign);
        Step();
    }
}

TEST_F(InputTest, EachKeyHasAFrameOfItsOwnUnlessItIsTyped) {
    const auto pressed = [](const std::vector<Key>& keys) {
        std::vector<Key> seen;
        for (const Key key : keys) {
            Input::Feed(InputEvent::KeyDown(key));
            Input::Feed(InputEvent::KeyUp(key));
        }
        // Four frames leave room for three keys, one in each; two presses of Plus in one frame
        // would be seen as one.
        for (int frame = 0; frame < 4; ++frame) {
            Step();
            for (const Key key : {Key::S, Key::Plus, Key::H})
                if (Input::WasPressed(key)) seen.push_back(key);
        }
        return seen;
    };
    EXPECT_EQ(pressed({Key::Plus, Key::Plus, Key::S}), (std::vector{Key::Plus, Key::Plus, Key::S}));
    Input::SetCurtain(true);
    EXPECT_EQ(pressed({Key::S, Key::H}), std::vector<Key>());
    Input::SetCurtain(false);
    EXPECT_EQ(pressed({}), (std::vector{Key::S, Key::H})) << "they have waited";
    // While text is being typed, keys are not held back, so both land in the same frame.
    Input::StartTextInput({});
    Input::Feed(InputEvent::KeyDown(Key::Plus));
    Input::Feed(InputEvent::KeyDown(Key::S));
    Step();
    EXPECT_TRUE(Input::WasPressed(Key::Plus) && Input::WasPressed(Key::S));
}

TEST_F(InputTest, LostFocusReleasesEverything) {
    std::vector<std::pair<Kind, int>> heard;
    // The handler is added once per process and captures nothing, so it reaches the list through
    // this static pointer, which is cleared while the local list still exists.
    static std::vector<std::pair<Kind, int>>* log;
    log = &heard;
    static const bool isAdded = Input::AddHandler(InputTurn::Gestures, {.onEvent = [](const InputEvent& event) {
                                                      if (log) log->emplace_back(event.kind, event.pointer);
                                                  }});
    ASSERT_TRUE(isAdded);
    Input::Feed(InputEvent::KeyDown(Key::LeftAlt));
    Input::Feed(InputEvent::Mouse(Kind::Press, {10, 10}));
    Input::Feed(InputEvent::Finger(Kind::Press, 77, {50, 60}));
    Step();
    heard.clear();
    Input::Feed(InputEvent::LostFocus());
    Step();
    log = nullptr;
    EXPECT_FALSE(Input::IsHeld(Key::LeftAlt) || Input::IsHeld(PointerButton::Left));
    EXPECT_EQ(Input::Touches().front().phase, TouchPhase::Cancelled);
    // Among the cancels, -1 is the mouse and 0 the first finger, whose id was 77. What is down is
    // let go before the lost focus itself is told.
    const std::vector<std::pair<Kind, int>> expected{
        {Kind::KeyUp, -1}, {Kind::Cancel, -1}, {Kind::Cancel, 0}, {Kind::FocusLost, -1}};
    EXPECT_EQ(heard, expected);
    Input::Feed(InputEvent::Mouse(Kind::Release, {10, 10}));  // comes late and means nothing
    Step();
    EXPECT_EQ(heard, expected);
}

TEST_F(InputTest, TheFirstTouchDrivesTheMouse) {
    const auto finger = [](int number) {
        for (const Touch& touch : Input::Touches())
            if (touch.number == number) return touch;
        throw std::runtime_error("there is no such finger");
    };
    Input::Feed(InputEvent::Finger(Kind::Press, 5, {100, 200}));
    Input::Feed(InputEvent::Finger(Kind::Press, 9, {300, 400}));
    Step();
    ASSERT_EQ(Input::Touches().size(), 2u);
    EXPECT_EQ(Input::MousePosition(), Vector2(100, 200));
    EXPECT_TRUE(Input::WasPressed(PointerButton::Left));

    Input::Feed(InputEvent::Finger(Kind::Move, 9, {310, 400}));
    Input::Feed(InputEvent::Finger(Kind::Release, 5, {100, 200}));
    Step();
    EXPECT_EQ(Input::MousePosition(), Vector2(100, 200));
    EXPECT_FALSE(Input::IsHeld(PointerButton::Left));
    EXPECT_EQ(finger(0).phase, TouchPhase::Ended);
    EXPECT_EQ(finger(1).movement, Vector2(10, 0));

    // This Step drops the ended touch and so frees number 0 for the next finger, while finger 9
    // keeps number 1.
    Step();
    Input::Feed(InputEvent::Finger(Kind::Press, 12, {0, 0}));
    Step();
    EXPECT_EQ(finger(0).phase, TouchPhase::Began);  // the number is used again
}

TEST_F(InputTest, AQuickTouchIsSeenByWhoeverPolls) {
    Input::Feed(InputEvent::Finger(Kind::Press, 1, {1, 1}));
    Input::Feed(InputEvent::Finger(Kind::Release, 1, {1, 1}));
    Step();
    // The release waits a frame: Began now, Ended in the next and gone in the third, so neither
    // phase is lost.
    EXPECT_EQ(Input::Touches().at(0).phase, TouchPhase::Began);
    EXPECT_TRUE(Input::IsHeld(PointerButton::Left));
    Step();
    EXPECT_EQ(Input::Touches().at(0).phase, TouchPhase::Ended);
    Step();
    EXPECT_TRUE(Input::Touches().empty());
}

TEST_F(InputTest, TheClipboardWorksWithoutADisplay) {
    Clipboard::SetText("šlacha");
    EXPECT_EQ(Clipboard::Text(), "šlacha");
    Clipboard::SetText("");
    EXPECT_EQ(Clipboard::Text(), "");
}
