// The whole program with the sample atlas, without a window: what a user does, done by fed input.
//
//     struct HidingTest : OnBothLayouts {};
//     ON_BOTH_LAYOUTS(HidingTest);
//
//     TEST_P(HidingTest, TakesTheStructureAway) {
//         Open();
//         TapStructure("femur");
//         EXPECT_EQ(TextOf("Selected/Names/Title"), "Femur (left)");
//         NoTextIsCut(Find("Actions"));
//         Picture("actions");
//         Press("Actions/Hide");
//     }
//
// Every error in the log fails the test, from the first frame to the end of the program, unless ExpectError allows it;
// so leave the log's record running. A path that leads nowhere, or a press that cannot arrive, ends the test.
// ATLAS_LOG=1 in the environment prints the whole log.
#pragma once

#include <gmock/gmock.h>

#include "body/model/BodyModelManager.h"
#include "common/GlobalState.h"
#include "engine/input/Input.h"
#include "engine/ui/Label.h"
#include "support/Layout.h"
#include "support/TestWorld.h"

class AtlasProgram : public TestWorld {
protected:
    using Kind = engine::InputEvent::Kind;

    AtlasProgram();
    // With OffScreen(1280, 800), for tests that read what was drawn: every frame is drawn then.
    explicit AtlasProgram(const engine::ApplicationOptions& options);
    ~AtlasProgram() override;
    void SetUp() override;

    // --- the run ---
    // Another one than the sample, before Open and until the test ends. What it lacks comes from the sample.
    void UseAtlas(const engine::Path& content);
    // As a user who has been here before. Tablets have 1280x800 pixels and phones 720x1560, unless the test has set
    // another resolution.
    static void Open(bool isPhone = false);
    static void OpenForTheFirstTime(bool isPhone = false);
    // Ends the program and keeps its data folder; Open begins it again.
    void Restart();
    // Before Open, for panels that ask only once.
    static void BecomeAdministrator();
    // Allows the errors that contain this text.
    void ExpectError(std::string part);
    // Until background work is done, input is free, and panels and camera are at rest; 15 seconds of the program's time
    // at most.
    static void Settle();

    // --- hands; all but Click and Drag settle afterwards ---
    static void Click(engine::Vector2 place);
    static void Tap(engine::Vector2 place);
    // In its middle, which must be on the screen with nothing lying over it.
    static void Press(std::string_view path);
    static void Press(const engine::Node* node);
    // What keeps a press from arriving, as a card that lies over it; empty when nothing does.
    static std::string Obstacle(const engine::Node& node);
    // Slowly enough to come to rest.
    static void Drag(engine::Vector2 from, engine::Vector2 to);
    // On a place where nothing lies before it.
    static void TapStructure(std::string_view id);
    // Into the field that has the focus: press it first.
    static void Type(std::string_view text);
    // Down and up, while the other one is held: Key(Key::H, Key::LeftAlt).
    static void Key(engine::Key key, engine::Key held = engine::Key::None);

    // --- eyes; paths begin at the canvas in use, or at one of its zones ---
    static engine::Node* Find(std::string_view path) { return FindInLayout(path); }  // null when there is none
    static engine::Node& NodeAt(std::string_view path);
    static engine::Vector2 MiddleOf(std::string_view path);
    static std::string TextOf(std::string_view path);  // of its label, or of the first one below it
    static bool IsSeen(std::string_view path);
    // In all languages, for all labels below the node, hidden ones too; nor is any too small to be read, or too close
    // to the edge of its button.
    static void NoTextIsCut(const engine::Node* node);
    static bool BreaksAWord(const engine::Label& label);  // in the middle, to go on in the next line
    // Does nothing, unless the environment has ATLAS_PICTURES=1: then it writes build/PRESET/pictures/NAME-tablet.png
    // or NAME-phone.png. Only the frames of pictures are drawn.
    static void Picture(std::string_view name);

    static atlas::ModelObjectPtr Structure(std::string_view id);
    static bool IsShown(std::string_view id);
    static std::optional<engine::Vector2> PlaceOf(std::string_view id);
    static float TurnOfBody();

private:
    engine::Path _content;
    std::vector<std::string> _expectedErrors;
};

// Each TEST_P runs on a tablet and on a phone.
class OnBothLayouts : public AtlasProgram, public testing::WithParamInterface<bool> {
protected:
    using AtlasProgram::AtlasProgram;

    static bool IsPhone() { return GetParam(); }
    static void Open() { AtlasProgram::Open(IsPhone()); }
    static void OpenForTheFirstTime() { AtlasProgram::OpenForTheFirstTime(IsPhone()); }
};

#define ON_BOTH_LAYOUTS(Fixture)                         \
    INSTANTIATE_TEST_SUITE_P(, Fixture, testing::Bool(), \
                             [](const auto& test) { return test.param ? "OnPhones" : "OnTablets"; })
