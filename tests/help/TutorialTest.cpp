// The first start, the tutorial, and the markers of new features.
#include "common/SettingsStore.h"
#include "engine/input/SwipeDetector.h"
#include "engine/ui/Button.h"
#include "engine/ui/ScrollView.h"
#include "engine/ui/Toggle.h"
#include "help/tutorial/FirstStartTutorialPanel.h"
#include "help/tutorial/NewFeatureTextPanel.h"
#include "state/UIStateManager.h"
#include "support/Menus.h"
#include "ui/widgets/Widgets.h"

using namespace atlas;

namespace {

const std::string Pages = "Tutorial/Card/Content/View/Pages/";
const std::string Features = "Tutorial/Card/Features/";

// The paths used here are the same on both layouts; where the screens differ, the test asks
// IsPhone().
struct TutorialTest : OnBothLayouts {
    static void Wait() {
        Step(12, 0.1f);
        Settle();
    }
    // The 0.3 seconds let the pages come to rest, because PageInView() finds none while they are
    // moving.
    static void Turn(const std::string& button) {
        Press(button);
        Step(3, 0.1f);
    }
    // The page in view is the one whose left edge is less than 1 away from the left edge of the
    // screen. Pages that stopped halfway therefore give "none", and a comparison with a page's
    // name fails.
    static std::string PageInView() {
        for (const engine::Node* page : NodeAt("Tutorial/Card/Content/View/Pages").Children())
            if (std::abs(page->Rect()->WorldRect().x) < 1) return page->Name();
        return "none";
    }
};
ON_BOTH_LAYOUTS(TutorialTest);

}  // namespace

TEST_P(TutorialTest, OnlyTheFirstStartAsksForTheLanguageAndShowsTheWay) {
    OpenForTheFirstTime();
    Wait();
    Press("Language/Card/Content/Form/Foot/Next");
    EXPECT_EQ(PageInView(), "Welcome");
    Picture("tutorial-welcome");
    // A swipe forward on the welcome page. The wait gives an unwanted turn time to happen before
    // the page's own Next button is pressed.
    engine::SwipeDetector::OnSwipe().Raise(1);
    Wait();
    Turn(Pages + "Welcome/Buttons/Next");
    EXPECT_THAT(TextOf(Pages + "Start/Room/Frame/Text"), testing::StartsWith("A few short steps"));
    Turn(Pages + "Start/Buttons/Next");
    // The order of the feature pages. The check is fatal because after one wrong page each later
    // press would start from the wrong place. Next on EPosters, the last one, closes the tutorial.
    for (const char* page : {"Turn", "Layers", "Info", "Parts", "Search", "Learning", "Labels", "EPosters"}) {
        ASSERT_EQ(PageInView(), page);
        if (PageInView() == "Info") Picture("tutorial-info");
        Turn(Features + "Next");
    }
    EXPECT_FALSE(IsSeen("Tutorial"));
    EXPECT_FALSE(IsSeen("Language"));
    EXPECT_TRUE(IsSeen(IsPhone() ? "Top" : "Commands"));

    // The same opening call as above, but now the first run has left its settings, so the language
    // isn't asked for again.
    Restart();
    OpenForTheFirstTime();
    Wait();
    EXPECT_FALSE(IsSeen("Language"));
    Menus::Choose("Help");
    // From the menu the tutorial begins with the first feature and leaves out Welcome and Start.
    EXPECT_EQ(PageInView(), "Turn");
}

TEST_P(TutorialTest, SwipesStayAmongTheFeaturesAndAResizeEndsOnThePage) {
    Open();
    UIStateManager::Instance().ClickedOnWelcomeButton();
    Press("Welcome/Card/Tutorial");
    EXPECT_FALSE(IsSeen("Welcome"));
    // Raises the swipes with no frame between them, then waits 0.4 seconds and tells which page
    // has come to rest.
    const auto swipe = [](std::initializer_list<int> directions) {
        for (const int direction : directions) engine::SwipeDetector::OnSwipe().Raise(direction);
        Step(4, 0.1f);
        return PageInView();
    };
    // Turn is the first feature; going back from it must not reach Start, which comes before it.
    EXPECT_EQ(swipe({-1}), "Turn");
    EXPECT_EQ(swipe({1, 1}), "Layers");  // the second comes while the pages move
    Turn(Features + "Dots/EPosters");
    EXPECT_EQ(swipe({1}), "EPosters");
    // The resize comes while EPosters is in view. Swiping back must then give Labels, exactly at
    // the left edge: a scroll position kept from the old width would show another page or none.
    engine::Device::SetResolution(800, 1280, false);
    EXPECT_EQ(swipe({-1}), "Labels");
    EXPECT_EQ(swipe({-1}), "Learning");
}

namespace {

// In scenes of their own, because this version has no news.
struct NewsTest : TestWorld {
    void Load(std::string_view nodes) const {
        WriteAsset("scenes/news.xml",
                   "<scene><node><GlobalState/></node><node><Canvas/>" + std::string(nodes) + "</node></scene>");
        engine::SceneManager::Load("news");
        Step();
    }
    template <class T>
    static T* At(std::string_view name) {
        return MainCanvasNode()->FindDeep(name)->Get<T>();
    }
    static void Click(std::string_view name) { At<engine::Button>(name)->OnClick.Raise(); }
    // Changes the version alone and keeps the other facts of the device as they are.
    static void SetVersion(std::string version) {
        engine::DeviceFacts facts = engine::Device::Facts();
        facts.version = std::move(version);
        engine::Device::SetFacts(facts);
    }
    // Builds a tutorial with the given number of empty pages. The text leaves the nodes Help and
    // Pages open, the loop fills Pages, and the tail passed to Load() closes both.
    void LoadTutorial(int pages) const {
        std::string nodes =
            R"(<node name="Help" anchor="fill" active="false"><CanvasGroup/><ScrollView content="Pages" horizontal="true"/>
            <FirstStartTutorialPanel scrollRect="." buttons="." nextButton="Next" contentImageVersions="1; 2; 3"/>
            <node name="Next"><Button/></node><node name="Pages" anchor="left">)";
        while (pages-- > 0) nodes += "<node/>";
        Load(nodes + "</node></node>");
    }
};

}  // namespace

TEST_F(NewsTest, AfterAnUpdateNextLeadsToItsPageButNeverPastTheLast) {
    // Each case holds the version, the number of pages, the page at opening and the page after
    // Next. A listed version leads to page 2 plus its place in "1; 2; 3", counted from 0: "2"
    // gives 3, "3" would give 4 but four pages end at 3, and "1" would give 2 but the only page is
    // 0. A version not on the list opens at 2 and stays there.
    const std::tuple<const char*, int, int, int> cases[] = {
        {"2", 6, 0, 3}, {"3", 4, 0, 3}, {"not listed", 6, 2, 2}, {"1", 1, 0, 0}};
    for (const auto& [version, pages, first, afterNext] : cases) {
        SCOPED_TRACE(version);
        // Each case needs a first start of its own, with the version set before the scene is
        // loaded.
        Restart();
        SettingsStore::CreateFirstTime();
        SetVersion(version);
        LoadTutorial(pages);
        // Help is inactive in the scene, so the search has to include inactive nodes.
        auto* tutorial = engine::FindFirst<FirstStartTutorialPanel>(true);
        tutorial->Initialize();
        UIStateManager::Instance().ClickedOnHelpButton();
        EXPECT_EQ(tutorial->Page(), first);
        Click("Next");
        Step(4, 0.1f);
        EXPECT_EQ(tutorial->Page(), afterNext);
        // With a single page there is no distance to scroll; a division by it would make the
        // position infinite or not a number.
        EXPECT_TRUE(std::isfinite(At<engine::ScrollView>("Help")->Content()->AnchoredPosition().x));
    }
}

TEST_F(NewsTest, AMarkerExplainsItsWidgetOnce) {
    // Two markers carry version 1.0.0 and one carries 0.9; only those of the running version may
    // appear. NoSuchKey has no translation, so that the text shown for it can be foreseen.
    constexpr std::string_view Scene = R"(<node use="help/new-feature"/>
        <node name="Go" use="button/primary" anchor="center"/><node name="Switch" use="toggle/switch" anchor="bottom-left"/>
        <node name="OnButton"><NewFeatureButton version="1.0.0" featureName="Go" targetButton="../Go"/></node>
        <node name="OnToggle"><NewFeatureToggle version="1.0.0" featureName="Switch" targetToggle="../Switch" text="NoSuchKey"/></node>
        <node name="Older"><NewFeatureButton version="0.9" featureName="Older" targetButton="../Go"/></node>)";
    const auto isShown = [](const char* name) { return MainCanvasNode()->Find(name)->ActiveSelf(); };
    Load(Scene);
    EXPECT_FALSE(isShown("Older"));
    ASSERT_TRUE(isShown("OnButton"));
    int clicks = 0;
    BindClick(At<engine::Button>("Go"), MainCanvasNode(), [&] { ++clicks; });  // as its panel does
    // One click has to do both: run the button's own action and replace the marker with the
    // explanation.
    Click("Go");
    EXPECT_EQ(clicks, 1);
    EXPECT_FALSE(isShown("OnButton"));
    EXPECT_TRUE(isShown("NewFeature"));
    // Seven seconds later the same button is clicked again, and the explanation must not return.
    Step(70, 0.1f);
    Click("Go");
    EXPECT_FALSE(isShown("NewFeature"));

    // That the marker was used has to outlast a restart, otherwise it would explain the button at
    // each start.
    Restart();
    Load(Scene);
    EXPECT_FALSE(isShown("OnButton"));
    At<engine::Toggle>("Switch")->SetIsOn(true);
    EXPECT_EQ(MainCanvasNode()->Find("NewFeature/Text")->Get<engine::Label>()->Text(), "NoSuchKey");
}
