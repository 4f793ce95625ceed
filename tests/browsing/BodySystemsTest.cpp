/*
 * Drives the panel for body systems the way a user does, by tiles, steppers, keys and taps, and
 * checks both what the panel says and what the body shows. The helpers hide the differences
 * between phone and tablet: where a node sits, how a tile is reached, how a text is broken.
 * Choosing a system decides which controls are shown for layers, while regions are a mode of their
 * own in which taps lock areas instead of selecting. Selection, undo, the sex filter and the panel
 * act on the same body, so several tests change one and watch the others.
 */
#include "body/filters/BodySystemLayersHelper.h"
#include "body/filters/BodySystemLayersManager.h"
#include "body/filters/RegionObjectDataManager.h"
#include "body/filters/SexObjectDataManager.h"
#include "browsing/systems/BodySystemPanelController.h"
#include "browsing/systems/RegionGraph.h"
#include "engine/ui/Button.h"
#include "engine/ui/ScrollView.h"
#include "interaction/SceneCommands.h"
#include "interaction/selection/BodySceneActionController.h"
#include "interaction/selection/Selector.h"
#include "state/UIStateManager.h"
#include "support/AtlasProgram.h"

using namespace atlas;
using testing::ElementsAre;
using testing::IsEmpty;

namespace {

struct BodySystemsTest : OnBothLayouts {
    // Tiles are named after the enumerators, so renaming one of those also changes the path.
    static std::string Tile(BodySystemsType system) {
        return (IsPhone() ? "Systems/View/Tiles/" : "Systems/Tiles/") + engine::EnumName(system);
    }
    // On a phone the tiles lie in a scrolling row, and the wanted one has to be brought into view
    // before it can be pressed.
    static void Choose(BodySystemsType system) {
        if (IsPhone()) {
            const std::vector<engine::Node*> tiles = NodeAt("Systems/View/Tiles").Children();
            // The place among the tiles becomes a scroll position from 0 to 1: the third of five
            // gives 2 / 4 = 0.5. It takes at least two tiles, or the division would be by zero.
            const auto place = std::ranges::find(tiles, Find(Tile(system))) - tiles.begin();
            NodeAt("Systems/View")
                .Get<engine::ScrollView>()
                ->SetHorizontalPosition(static_cast<float>(place) / static_cast<float>(tiles.size() - 1));
        }
        Press(Tile(system));
    }
    static std::string Title() { return TextOf(IsPhone() ? "Layers/Title" : "Systems/Head/Main/Name"); }
    static std::string LayerText(int level, int count) {
        return engine::Format(IsPhone() ? "Layers {0}/{1}" : "Layers\r\n{0}/{1}", level, count);
    }
    // The members related to a system may have another one as their parent, so only final objects
    // that belong to this system and are not hidden count.
    static int ShownOf(BodySystemsType system) {
        const auto members = BodyModelManager::Instance().GetBodyModel().FindBodySystem(system)->RelatedModelObjects();
        return static_cast<int>(std::ranges::count_if(members, [&](const ModelObjectPtr& object) {
            return object->IsFinalBodyObject() && object->GetParentSystemType() == system && !object->IsHidden();
        }));
    }
    static std::vector<std::string> Locked() {
        std::vector<std::string> names;
        for (const RegionPtr& region : RegionObjectDataManager::Instance().GetLockedRegions())
            names.push_back(region->Entry.Name);
        return names;
    }
    // A point for each layout where no structure lies, so that the tap drops the selection.
    static void TapBesideTheBody() { Tap(IsPhone() ? engine::Vector2(30, 800) : engine::Vector2(400, 400)); }
    static Selector& TheSelector() { return *BodyModelManager::Instance().GetSelector(); }
};
ON_BOTH_LAYOUTS(BodySystemsTest);

// What does not depend on the layout.
struct LayersTest : BodySystemsTest {};
// These run once, with false for the tablet, which is why they may use paths such as
// "Systems/Head/Main" directly.
INSTANTIATE_TEST_SUITE_P(, LayersTest, testing::Values(false));

// The skeleton starts with all its layers, and as many presses on Minus as it has levels lead to
// the note that everything is hidden. Each further system is then built up and taken down again,
// so it starts from an empty body and leaves one behind.
TEST_P(BodySystemsTest, EverySystemComesLayerByLayerAndGoesAgain) {
    using enum BodySystemsType;
    Open();
    Picture("systems-start");
    NoTextIsCut(Find("Systems"));
    NoTextIsCut(Find("Layers"));
    const int bones = BodySystemLayersManager::Instance().GetNumberOfLevels(Skeletal);
    EXPECT_EQ(Title(), "Skeleton");
    EXPECT_EQ(TextOf("Layers/Stepper/Text"), LayerText(bones, bones));
    for (int i = 0; i < bones; ++i) Press("Layers/Stepper/Minus");
    EXPECT_TRUE(IsSeen("Layers/AllHidden"));
    Picture("systems-hidden");

    for (const BodySystemsType system : {Connective, Muscular, Arterial, Venous, Nervous, CNS, Respiratory, Digestive,
                                         Urogenital, Endocryn, GeneralAnatomy}) {
        SCOPED_TRACE(engine::EnumName(system));
        Choose(system);
        const int count = BodySystemLayersManager::Instance().GetNumberOfLevels(system);
        for (int i = 0; i < count; ++i) Press("Layers/Stepper/Plus");
        EXPECT_GT(ShownOf(system), 0);
        EXPECT_FALSE(IsSeen("Layers/AllHidden"));
        // The general anatomy is left out of this comparison of the stepper's text.
        if (system != GeneralAnatomy) EXPECT_EQ(TextOf("Layers/Stepper/Text"), LayerText(count, count));
        if (system == Muscular) Picture("systems-muscles");
        for (int i = 0; i < count; ++i) Press("Layers/Stepper/Minus");
        EXPECT_EQ(ShownOf(system), 0);
    }

    Choose(Integumentary);
    // The skin has a switch for its layer in place of steps, and just one. The first press shows
    // it, the second hides it.
    EXPECT_FALSE(IsSeen("Layers/Separate/2"));
    Press("Layers/Separate/1");
    EXPECT_GT(ShownOf(Integumentary), 0);
    Picture("systems-skin");
    Press("Layers/Separate/1");
    EXPECT_EQ(ShownOf(Integumentary), 0);
}

// A selection takes the place of both panels, and dropping it brings them back. Whether the layers
// return as well depends on the layout and on whether the user has shut them.
TEST_P(BodySystemsTest, GivesWayToASelectionAndToPages) {
    Open();
    TapStructure("femur");
    EXPECT_FALSE(IsSeen("Systems"));
    EXPECT_FALSE(IsSeen("Layers"));
    TapBesideTheBody();
    EXPECT_TRUE(IsSeen("Systems"));
    EXPECT_EQ(IsSeen("Layers"), !IsPhone());  // only tablets expand by themselves

    Choose(BodySystemsType::Muscular);
    // The first call opens the page and the second closes it again. The chosen system has to
    // outlast both.
    UIStateManager::Instance().ClickedOnBookmarksButton();
    Settle();
    EXPECT_EQ(Title(), "Muscles");
    UIStateManager::Instance().ClickedOnBookmarksButton();
    Settle();
    EXPECT_EQ(Title(), "Muscles");
    ASSERT_TRUE(IsSeen("Layers"));

    // What the user has shut stays shut.
    IsPhone() ? TapBesideTheBody() : Press("Systems/Head/Main");
    EXPECT_FALSE(IsSeen("Layers"));
    // Selecting and letting go is what opened the layers on a tablet above. After the user has
    // shut them it must not.
    TapStructure("femur");
    TapBesideTheBody();
    EXPECT_FALSE(IsSeen("Layers"));
    Picture("systems-collapsed");
    // Only a deliberate act opens them again: choosing a tile on the phone, pressing the head on
    // the tablet.
    IsPhone() ? Choose(BodySystemsType::Muscular) : Press("Systems/Head/Main");
    EXPECT_TRUE(IsSeen("Layers"));
}

TEST_P(BodySystemsTest, TheNextStartSpeaksOfTheSystemThatWasChosen) {
    Open();
    // Gives the first restart something to store, so that the choice of a system is the sole
    // change before the second.
    Press("Layers/Stepper/Minus");
    Restart();
    Open();
    Choose(BodySystemsType::Muscular);  // all that has changed since
    Restart();
    Open();
    EXPECT_EQ(Title(), "Muscles");
    Choose(BodySystemsType::Regions);
    // Regions are not kept as the system to start with, and the one chosen before them does not
    // return either: the start falls back to the skeleton.
    Restart();
    Open();
    EXPECT_EQ(Title(), "Skeleton") << "regions are a mode";
}

TEST_P(BodySystemsTest, TheTileOfASystemChosenByItsKeyComesIntoView) {
    Open();
    Key(engine::Key::Digit9);
    // One second of frames for the row to scroll.
    Step(10, 0.1f);
    const auto current = UIStateManager::Instance().CurrentState().GetBodySystemPanelState().CurrentBodySystemsType;
    const engine::Rect tile = NodeAt(Tile(current)).Rect()->WorldRect();
    const engine::Rect view = NodeAt(IsPhone() ? "Systems/View" : "Systems").Rect()->WorldRect();
    // Without this the test would also pass if the key did nothing, since the tile of the skeleton
    // is the one chosen at the start.
    EXPECT_NE(current, BodySystemsType::Skeletal);
    EXPECT_TRUE(view.Contains(tile.Center()));
}

TEST_P(BodySystemsTest, SwitchesTheSex) {
    Open();
    const std::string button = IsPhone() ? "Systems/Sex" : "Systems/Head/Sex";
    SexObjectDataManager& filter = SexObjectDataManager::Instance();
    Press(button);
    EXPECT_EQ(filter.CurrentSex(), Sex::Male);
    EXPECT_TRUE(IsSeen(button + "/Male"));
    EXPECT_FALSE(IsSeen(button + "/Icon"));
    filter.ChangeCurrentSex(Sex::Neutral);
    Press(button);
    // From neutral, the button on the phone goes to male at once, while on the tablet a press
    // alone changes nothing.
    EXPECT_EQ(filter.CurrentSex(), IsPhone() ? Sex::Male : Sex::Neutral);
}

// The structure is selected, faded and isolated first, so the undo history holds several entries
// that mention it. After the change of sex none of them may bring it back as selected or isolated.
TEST_P(BodySystemsTest, WhatTheOtherSexAloneHasDoesNotStaySelectedNorComeBackByUndo) {
    Open();
    BodyModelManager& body = BodyModelManager::Instance();
    // Goes to the selector directly, so the structure need not be found under a point on the
    // screen.
    const auto tap = [&](const char* id) {
        body.GetSelector()->ClickedOn(Structure(id));
        Settle();
    };
    tap("ovarium");
    BodySceneActionController::Instance().MakeAction(SceneAction::Fade, {Structure("ovarium")}, true);
    BodySceneActionController::Instance().MakeActionIsolate(Structure("ovarium"), nullptr, true);
    Settle();
    SceneCommands::ChangeSex(Sex::Male);
    Settle();
    EXPECT_THAT(body.SelectedObjects(), IsEmpty());
    EXPECT_FALSE(body.IsIsolationMode() || Structure("ovarium")->IsSelected());

    tap("femur");
    // Four steps back and four forward, with a check after each, because a wrong state could
    // appear halfway and be gone at the end.
    for (const auto step : {SceneCommands::DoUndo, SceneCommands::DoRedo})
        for (int entry = 0; entry < 4; ++entry) {
            step();
            Settle();
            EXPECT_FALSE(Structure("ovarium")->IsSelected());
            EXPECT_FALSE(Contains(body.SelectedObjects(), Structure("ovarium")) || body.IsIsolationMode());
        }
    SceneCommands::ChangeSex(Sex::Female);
    // The redo steps have led back to the selected femur. Returning to the female body must not
    // add the old selection to it.
    EXPECT_THAT(body.SelectedObjects(), ElementsAre(Structure("femur")));
}

TEST_P(LayersTest, KeysChooseASystemAndStepItsLayers) {
    Open();
    // The third key chooses the muscles. From no layer, two up and one down leave level 1.
    Key(engine::Key::Digit3);
    Key(engine::Key::Plus);
    Key(engine::Key::Plus);
    Key(engine::Key::Minus);
    EXPECT_EQ(Title(), "Muscles");
    EXPECT_EQ(BodySystemLayersManager::Instance().GetMaxLevel(BodySystemsType::Muscular), 1);
}

TEST_P(LayersTest, RefreshBringsBackWhatWasHiddenOneByOne) {
    Open();
    TapStructure("femur");
    Press("Actions/Hide");
    // A structure hidden by hand does not fit any level, so the stepper gives way to the button
    // that brings everything back.
    EXPECT_FALSE(IsSeen("Layers/Stepper"));
    Picture("systems-refresh");
    Press("Layers/Refresh/Button");
    EXPECT_TRUE(IsShown("femur"));
    EXPECT_TRUE(IsSeen("Layers/Stepper"));

    TapStructure("femur");
    Press("Actions/Hide");
    EXPECT_TRUE(IsSeen("Layers/Refresh"));
    // This time the undo, not the button, brings the femur back. The panel has to notice that as
    // well, and the tap afterwards drops a selection that would cover it.
    SceneCommands::DoUndo();
    Settle();
    TapBesideTheBody();
    EXPECT_TRUE(IsSeen("Layers/Stepper")) << "nothing is hidden any more";
}

TEST_P(LayersTest, PassOverASecondFingerWhenTheyAreLeaving) {
    Open();
    TapStructure("femur");
    Press("Actions/Hide");
    // Both clicks are sent without a frame between them, like two fingers at once. The first opens
    // the page and makes the panel leave, so the second must find its button dead and the femur
    // must stay hidden.
    for (const char* button : {"Menu/EPosters", "Layers/Refresh/Button"})
        NodeAt(button).GetBelow<engine::Button>(true)->OnPointerClick({});
    Settle();
    EXPECT_FALSE(IsShown("femur"));
}

// Locking the head narrows the view to it and keeps the patches of its neighbours, so that the
// area can grow. The neck is therefore still offered, while the thorax, two steps away, is gone
// until the neck is locked.
TEST_P(BodySystemsTest, LocksOneConnectedArea) {
    Open();
    Choose(BodySystemsType::Regions);
    Picture("regions-open");
    TapStructure("head");
    EXPECT_EQ(TextOf("Layers/Regions/Text"), "Head is locked.");
    // The patch of a locked region is faded so that what lies beneath can be seen.
    EXPECT_TRUE(Structure("head")->IsFaded());
    EXPECT_TRUE(IsShown("neck"));
    EXPECT_FALSE(IsShown("thorax"));
    EXPECT_FALSE(IsShown("femur"));
    // A system that has nothing to show in the locked area cannot be chosen.
    EXPECT_FALSE(NodeAt(Tile(BodySystemsType::Urogenital)).Get<engine::Button>()->IsInteractable());
    EXPECT_TRUE(NodeAt(Tile(BodySystemsType::CNS)).Get<engine::Button>()->IsInteractable());

    TapStructure("neck");
    TapStructure("thorax");
    Picture("regions-locked");
    // Without the neck, the head and the thorax would no longer touch, so the tap changes nothing.
    // The head is at the end of the chain and can go.
    TheSelector().ClickedOn(Structure("neck"));  // would split the area
    EXPECT_THAT(Locked(), ElementsAre("head", "neck", "thorax"));
    TheSelector().ClickedOn(Structure("head"));
    EXPECT_THAT(Locked(), ElementsAre("neck", "thorax"));
    EXPECT_THAT(BodyModelManager::Instance().SelectedObjects(), IsEmpty());

    // The lock outlives the mode, and the patches come back as they were.
    Choose(BodySystemsType::Skeletal);
    // Outside the mode the patches are hidden, but the femur stays out of view because the lock
    // still filters the body.
    EXPECT_EQ(ShownOf(BodySystemsType::Regions), 0);
    EXPECT_FALSE(IsShown("femur"));
    Choose(BodySystemsType::Regions);
    EXPECT_TRUE(Structure("neck")->IsFaded());
    EXPECT_FALSE(IsShown("foot"));
    Press("Layers/Regions/Clear");
    EXPECT_THAT(Locked(), IsEmpty());
    EXPECT_TRUE(IsShown("femur"));
    EXPECT_TRUE(IsShown("foot"));
}

TEST_P(LayersTest, TheHeadNamesTheSystemThatHomeLeavesAlsoWhenFoldedUp) {
    Open();
    Choose(BodySystemsType::Muscular);
    Press("Systems/Head/Main");
    EXPECT_EQ(Title(), "Muscles");
    // Goes back to the skeleton while the tiles are folded up. They stay folded, and yet the title
    // has to follow.
    SceneCommands::ResetAllEnvironment();
    Settle();
    EXPECT_FALSE(IsSeen("Systems/Tiles"));
    EXPECT_EQ(Title(), "Skeleton");
}

// Going home clears the lock but leaves the mode on, so the panel invites a tap again and all
// patches are back.
TEST_P(LayersTest, TheRegionModeSurvivesHomeAndANewBody) {
    Open();
    Choose(BodySystemsType::Regions);
    TapStructure("head");
    SceneCommands::ResetAllEnvironment();
    Settle();
    EXPECT_EQ(TextOf("Layers/Regions/Text"), "Tap a region to lock the view to it.");
    EXPECT_TRUE(IsShown("foot"));
    EXPECT_FALSE(Structure("head")->IsFaded());

    // The new body brings new objects and a new selector. The mode has to take hold of these, or
    // the tap would merely select the head.
    BodyModelManager::RecreateInstance();
    TapStructure("head");
    EXPECT_THAT(Locked(), ElementsAre("head"));
    EXPECT_TRUE(Structure("head")->IsFaded());
}

// In the region mode this piece of skin is hidden while the rest stays, until the patch of the
// thorax is locked and faded. Once the mode is left, the layer has to show it again as before.
TEST_P(LayersTest, NothingOfTheSkinSticksOutOfAPatch) {
    Open();
    const auto isBreastShown = [] { return IsShown("cutis mammae"); };
    BodySystemLayersHelper::ShowLayers(BodySystemsType::Integumentary, {1});
    EXPECT_TRUE(isBreastShown());
    Choose(BodySystemsType::Regions);
    EXPECT_FALSE(isBreastShown());
    EXPECT_TRUE(IsShown("cutis"));
    TapStructure("thorax");
    EXPECT_TRUE(isBreastShown()) << "its patch is seen through";
    SceneCommands::ResetAllEnvironment();
    Choose(BodySystemsType::Skeletal);
    BodySystemLayersHelper::ShowLayers(BodySystemsType::Integumentary, {1});
    EXPECT_TRUE(isBreastShown());
}

TEST_P(LayersTest, ARegionThatTouchesNoOtherLockedOneIsNotUnlockedByATap) {
    Open();
    std::vector<RegionPtr> regions;
    // Builds copies of all regions without neighbours and with names in capitals, so the graph has
    // to match structure and region regardless of case, and no two regions touch.
    for (const RegionPtr& region : RegionObjectDataManager::Instance().GetAllRegions()) {
        RegionEntry lonely = region->Entry;
        lonely.Neighbours.clear();
        lonely.Name = engine::ToUpper(lonely.Name);  // capitals do not count
        regions.push_back(std::make_shared<const Region>(lonely, region->Position));
    }
    const RegionGraph graph({Structure("head"), Structure("neck")}, regions);
    const RegionNode& head = *graph.Find(Structure("head"));
    RegionObjectDataManager::Instance().LockRegion(*head.Region);
    // A single locked region is connected by itself. With a second one that it does not touch
    // there is no path between them, and the answer turns to false.
    EXPECT_TRUE(graph.AreAllPathsConnected(head));
    RegionObjectDataManager::Instance().LockRegion(*graph.Find(Structure("neck"))->Region);
    EXPECT_FALSE(graph.AreAllPathsConnected(head));
}

TEST_P(LayersTest, AHastyRegionModeLeavesNoFilterBehindAndTakesNobodyElses) {
    Open();
    // Sets the panel's state and lets just three frames pass, so the next change comes while the
    // previous one is still moving.
    const auto set = [](OpenStateEnum expanded, BodySystemsType system) {
        // On the tablet the head is clicked as well when the folding has to change, as a user
        // would do it.
        if (!IsPhone() && BodySystemPanelController::CurrentState().ExpandedState != expanded)
            NodeAt("Systems/Head/Main").Get<engine::Button>()->Click();
        BodySystemPanelController::SetCurrentState({OpenStateEnum::Opened, expanded, system});
        Step(3, 1.0f / 60);
    };
    Choose(BodySystemsType::Regions);
    set(OpenStateEnum::Closed, BodySystemsType::Regions);
    set(OpenStateEnum::Opened, BodySystemsType::Regions);
    set(OpenStateEnum::Opened, BodySystemsType::Skeletal);
    // A second for all that was begun to come to its end. Whatever a late step of the mode sets up
    // would be found now.
    Step(60, 1.0f / 60);
    EXPECT_FALSE(TheSelector().OnClickFilterAction);
    EXPECT_EQ(ShownOf(BodySystemsType::Regions), 0);

    Choose(BodySystemsType::Regions);
    // Somebody else's filter takes the place of the mode's own. On leaving, the mode may remove
    // only what it has set itself, so this one has to be still there.
    TheSelector().OnClickFilterAction = [](const ModelObjectPtr&) { return true; };
    Choose(BodySystemsType::Skeletal);
    EXPECT_TRUE(TheSelector().OnClickFilterAction);
}

}  // namespace
