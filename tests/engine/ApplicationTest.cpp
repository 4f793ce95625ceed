/*
 * Checks how frames advance the clocks and run their phases, and how a window finds its place on
 * the displays. Step drives whole frames of a given length, so the expected times and phase lists
 * follow from its arguments. The phase test records into static variables that both its component
 * and its registered hooks write to. The window tests need no world: plain numbers go in and the
 * resulting places are compared.
 */
#include "engine/app/Application.h"

#include <gmock/gmock.h>

#include "engine/app/WindowPlace.h"
#include "support/TestWorld.h"

using namespace engine;
using testing::ElementsAre;

TEST_F(TestWorld, ClocksFollowTheFrames) {
    Step(0.1f);
    Step(0.3f);
    // The smooth time is a mean, here (0.1 + 0.3) / 2. Eight equal frames later it is exactly
    // 1/60, so by then the first two frames no longer count in it.
    EXPECT_FLOAT_EQ(Clock::SmoothFrameTime(), 0.2f);
    Clock::SetTimeScale(0.5f);
    Step(8, 1.0f / 30);
    EXPECT_EQ(Clock::SmoothFrameTime(), 1.0f / 60);
    EXPECT_EQ(Clock::FrameTime(), 1.0f / 60);
    EXPECT_EQ(Clock::RealFrameTime(), 1.0f / 30);
    EXPECT_FLOAT_EQ(Clock::Time(), 0.4f + 8.0f / 60);

    EXPECT_EQ(Clock::TimeSinceSceneLoad(), 0);
    WriteAsset("scenes/empty.xml", "<scene/>");
    SceneManager::Load("empty");
    Step(2.0f);
    SceneManager::Load("empty");
    // At half speed the step of 2 seconds counts as 1. A value of 0 would mean that the second
    // Load had restarted the count before returning.
    EXPECT_FLOAT_EQ(Clock::TimeSinceSceneLoad(), 1);
    EXPECT_EQ(Clock::Now().Hour(), 12);
    EXPECT_EQ(Clock::UtcNow().Hour(), 10);
}

TEST_F(TestWorld, AFrameGoesThroughItsPhasesInOrder) {
    static std::vector<std::string> phases;
    // The test does not remove its hooks again, so this flag keeps them silent outside the two
    // watched frames.
    static bool isListening = false;
    struct Everything : Component {
        void OnStart() override { phases.push_back("start"); }
        void OnFixedUpdate() override { phases.push_back("fixed"); }
        void OnUpdate() override { phases.push_back("update"); }
        void OnLateUpdate() override { phases.push_back("late"); }
        void OnDestroyed() override { phases.push_back("destroyed"); }
        ~Everything() override { phases.push_back("freed"); }
        static Routine Wait() {
            co_await NextFrame();
            phases.push_back("routine");
            co_await EndOfFrame();
            phases.push_back("end");
        }
    };
    const auto note = [](const char* name) {
        return [name] {
            if (isListening) phases.push_back(name);
        };
    };
    Application::AddPhase(FramePhase::Input, note("input"));
    Application::AddPhase(FramePhase::Layout, note("layout"));
    Application::AddPhase(FramePhase::Draw, note("draw"));
    Application::AddPhase(FramePhase::Present, note("shown"));

    auto* everything = Node::Create("Node")->Add<Everything>();
    everything->StartRoutine(Everything::Wait());
    everything->Delay(0, [] { phases.push_back("delayed"); });
    isListening = true;
    Step(0.02f);
    EXPECT_THAT(std::exchange(phases, {}), ElementsAre("input", "start", "update", "delayed", "routine", "late",
                                                       "layout", "draw", "end", "shown"));
    // Destroyed between update and late update, the component gets no late call in that frame, yet
    // it is freed after the picture is shown.
    everything->Delay(0, [&] { everything->Destroy(); });
    Step(0.04f);
    isListening = false;
    EXPECT_THAT(phases,
                ElementsAre("input", "fixed", "fixed", "update", "destroyed", "layout", "draw", "shown", "freed"));
}

TEST(WindowPlaceTest, OpensWhollyOnADisplay) {
    const DisplayRoom small{0, 0, 1366, 728}, large{1366, 0, 2560, 1400};
    const WindowPlace kept{1500, 100, 1280, 800, true};
    struct Case {
        std::string_view name;
        std::optional<WindowPlace> kept;
        float scale;
        std::vector<DisplayRoom> displays;
        WindowPlace place;
    };
    // Without a usable kept place the window is centred: 1366 + (2560 - 1280) / 2 = 2006. On a low
    // display 40 times the scale stays free in height, and at scale 1 the width follows the 1280
    // to 800 ratio: 688 * 1.6 gives 1100. The last kept window would show a strip of 3926 - 3850 =
    // 76, too little to keep it.
    const Case cases[] = {
        {"usual", {}, 1, {large}, {2006, 300, 1280, 800}},
        {"small, at one and a half", {}, 1.5f, {small}, {83, 30, 1200, 668}},
        {"small, at twice", {}, 2, {small}, {0, 40, 1366, 648}},
        {"kept", kept, 1, {small, large}, kept},
        {"its display is gone", kept, 1, {small}, {133, 20, 1100, 688}},
        {"beside all displays", WindowPlace{3850, 100, 1280, 800}, 1, {large}, {2006, 300, 1280, 800}},
    };
    for (const auto& [name, before, scale, displays, place] : cases) {
        const PlacedWindow placed = PlaceOnDisplays(before, 1280, 800, scale, displays);
        EXPECT_EQ(placed.place.ToText(), place.ToText()) << name;
        EXPECT_LE(placed.leastWidth, placed.place.width) << name;
        EXPECT_LE(placed.leastHeight, placed.place.height) << name;
    }
}

TEST(WindowPlaceTest, IsReadAsItWasWrittenAndNothingElseIs) {
    const WindowPlace place{-20, 30, 1280, 800, true};
    EXPECT_EQ(WindowPlace::FromText(place.ToText()), place);
    // The last text has all its parts, but its third number does not fit into a 32-bit int.
    for (const char* damaged : {"", "1 2 3", "1 2 3 x normal", "1 2 99999999999 4 normal"})
        EXPECT_FALSE(WindowPlace::FromText(damaged)) << damaged;
}
