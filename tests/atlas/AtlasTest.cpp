/*
 * Runs the whole atlas the way a user would: a test opens the program, taps structures or presses
 * controls by the path of their nodes, and then asks what is shown, what the texts say and how the
 * body is turned. Where the way to a state doesn't matter, the managers are called directly. These
 * are shared by the whole program, so a test opens it before it looks up a structure. Restart ends
 * a run but keeps what was stored, which the tests of the first run and of the style rely on.
 */
#include "support/Menus.h"

#include "body/filters/BodySystemLayersManager.h"
#include "body/filters/RegionObjectDataManager.h"
#include "body/filters/SexObjectDataManager.h"
#include "body/looks/SelectionTypes.h"
#include "common/SettingsStore.h"
#include "engine/ui/CanvasGroup.h"
#include "interaction/camera/CameraController.h"
#include "interaction/selection/Selector.h"
#include "state/UIStateManager.h"
#include "ui/panels/PanelOfLayout.h"

using namespace atlas;
using testing::StartsWith;

namespace {

struct AtlasTest : AtlasProgram {};

}  // namespace

TEST_F(AtlasTest, AUserMeetsTheBody) {
    Open();
    EXPECT_TRUE(IsShown("femur"));
    EXPECT_FALSE(IsShown("m. sartorius")) << "the skeleton comes first";

    TapStructure("femur");
    EXPECT_THAT(TextOf("Selected/Names/Title"), StartsWith("Femur"));
    EXPECT_TRUE(IsSeen("Actions"));
    Picture("selected");

    Press("Actions/Hide");
    EXPECT_FALSE(IsShown("femur"));
    EXPECT_FALSE(IsSeen("Actions")) << "nothing is selected any more";
    Menus::Choose("Undo");
    EXPECT_TRUE(IsShown("femur"));

    TapStructure("femur_CLONED");
    // Remembered before the isolation and used twice: z must become smaller while the structure is
    // alone, and the whole position must be back after the exit.
    const engine::Vector3 home = GlobalState::GetMainCameraPosition();
    Press("Actions/Isolate");
    EXPECT_TRUE(IsShown("femur_CLONED"));
    EXPECT_FALSE(IsShown("tibia"));
    EXPECT_LT(GlobalState::GetMainCameraPosition().z, home.z) << "the camera comes closer";
    Press("Isolation/Exit");
    EXPECT_TRUE(IsShown("tibia"));
    EXPECT_TRUE(engine::Same(GlobalState::GetMainCameraPosition(), home));

    Press("Cube/Shown/Left");
    Press("Cube/Shown/Left");
    // Two presses add up to half a turn, so the second must not be lost or start again from the
    // front.
    EXPECT_NEAR(TurnOfBody(), 180, 0.5f);
    Menus::GoHome();
    // Compares the cosine because 0 and 360 degrees are the same view and either may be reported.
    // The tolerance of 0.001 allows for about 2.5 degrees.
    EXPECT_NEAR(std::cos(glm::radians(TurnOfBody())), 1, 1e-3f);
    // Blocks are counted, so each one taken on the way must have been given back by now.
    EXPECT_EQ(GlobalState::Instance()->InteractionBlockCount(), 0);
}

TEST_F(AtlasTest, OnlyTheFirstRunIsOne) {
    OpenForTheFirstTime();
    EXPECT_TRUE(GlobalState::IsFirstTimeRun());
    // Waits up to 30 steps of 0.1 s for the page to appear, checks that no message is shown behind
    // it, and closes it. The pages come one after the other, so the order of the two calls
    // matters.
    const auto closes = [](const char* page) {
        for (int i = 0; i < 30 && !IsSeen(page); ++i) Step(0.1f);
        EXPECT_FALSE(IsSeen("Status/Message")) << "nobody would see it";
        Press(std::string(page) + "/Card/Header/Close");
    };
    closes("Language");
    closes("Tutorial");
    Step(5, 0.1f);
    EXPECT_TRUE(IsSeen("Status/Message")) << "what the pointer does";
    Restart();
    // Starts in exactly the same way as before, so the different answer can only come from what
    // the first run left behind.
    OpenForTheFirstTime();
    EXPECT_FALSE(GlobalState::IsFirstTimeRun());
    EXPECT_TRUE(IsShown("femur"));
}

TEST_F(AtlasTest, AnArrowSwingsInItsDirectionWhileItIsSelected) {
    Open();
    const ModelObjectPtr arrow = Structure("lateralis_CLONED");  // which points to the right
    // A function, because the bounds have to be read anew at each moment of the swing.
    const auto box = [&] { return arrow->GetRenderer()->WorldBounds(); };
    const engine::Bounds before = box();
    Selector& selector = *BodyModelManager::Instance().GetSelector();
    selector.ClickedOn(arrow, {.forceToSelect = true});
    Settle();
    float farthest = 0;
    // Samples 1.2 s in steps of 0.1 s and keeps the greatest width, as the moment at which the
    // arrow is widest isn't known. The centre must not move up or down meanwhile.
    for (int i = 0; i < 12; ++i) Step(0.1f), farthest = std::max(farthest, box().Size().x);
    EXPECT_NEAR(farthest, 1.2f * before.Size().x, 0.1f);
    EXPECT_NEAR(box().center.y, before.center.y, 0.1f);
    selector.DeselectAllObjects();
    // Gives the arrow time to come to rest; it has to end where it was and not where the selection
    // was lifted.
    Step(12, 0.1f);
    EXPECT_LT(glm::distance(box().center, before.center), 0.01f);
}

TEST_F(AtlasTest, TheSkinIsOneWhateverItIsMadeOf) {
    Open();
    // The second mesh belongs to the male body, so the sex has to be chosen before the skin is
    // shown. A tap on the common skin must then hide both.
    SexObjectDataManager::Instance().ChangeCurrentSex(Sex::Male);
    BodySystemLayersManager::Instance().SelectLayer(BodySystemsType::Integumentary, 1);
    EXPECT_TRUE(IsShown("cutis penis et scroti"));
    TapStructure("cutis");
    Press("Actions/Hide");
    EXPECT_FALSE(IsShown("cutis") || IsShown("cutis penis et scroti"));
}

TEST_F(AtlasTest, ALockedRegionLeavesItsPatchAndThoseNextToIt) {
    Open();
    RegionObjectDataManager& lock = RegionObjectDataManager::Instance();
    for (const RegionPtr& region : lock.GetAllRegions())
        if (region->Entry.Name == "thigh" && region->Position == Structure("thigh")->BodyPosition())
            lock.LockRegion(*region);
    // The locked patch and its neighbours above and below stay. The foot is one patch further on,
    // and the cloned leg is on the other side, so both go.
    for (const char* id : {"thigh", "pelvis", "leg"}) EXPECT_TRUE(Structure(id)->IsVisibleInRegion()) << id;
    for (const char* id : {"foot", "leg_CLONED"}) EXPECT_FALSE(Structure(id)->IsVisibleInRegion()) << id;
}

TEST_F(AtlasTest, TheBodyWearsTheStyleOfTheLastRunFromTheStart) {
    for (const auto& [stored, worn] : {std::pair{"Night", "Night"}, {"one that is gone", "Studio"}}) {
        // Stored before the program opens, because the style is taken up at the start. A name that
        // no longer exists must lead to Studio and not to a body without materials.
        SettingsStore::SetStyleName(stored);
        Open();
        EXPECT_EQ(SelectionTypes::Instance()->EnvironmentStyle->Name(), worn);
        EXPECT_TRUE(Structure("femur")->GetRenderer()->SharedMaterials().at(0)->GetTexture()) << stored;
        Restart();
        engine::Files::Delete(DataFolder() / "autosave");  // which has a style of its own
    }
}

TEST_F(AtlasTest, AStructureKeepsItsNameAmongThoseIsolatedWithIt) {
    Open();
    BodyModelManager::Instance().GetSelector()->DoSelect({Structure("discus articulationis temporomandibularis")});
    Settle();
    const std::string name = TextOf("Selected/Names/Title");
    Press("Actions/Isolate");
    // Makes sure that the isolation really selected more than the one structure; otherwise the
    // title could not have changed at all.
    EXPECT_GT(BodyModelManager::Instance().GetCurrentlySelectedObjects().size(), 1u);
    EXPECT_EQ(TextOf("Selected/Names/Title"), name);
}

TEST_F(AtlasTest, WhatWasFadedBeforeAnIsolationCanBeShownAfterIt) {
    Open();
    TapStructure("femur");
    Press("Actions/FadeOthers");
    Press("Actions/Isolate");
    UIStateManager::Instance().ClickedOnBreadcrumb();  // anything that happens meanwhile
    Press("Isolation/Exit");
    EXPECT_TRUE(Structure("tibia")->IsFaded());
    // The same button fades and shows. If the isolation had made it forget that the others are
    // faded, this press would fade them again instead of showing them.
    Press("Actions/FadeOthers");
    EXPECT_FALSE(Structure("tibia")->IsFaded());
}

TEST_F(AtlasTest, TheCubeLocksTheTurningAndCanBeHidden) {
    Open();
    Press("Cube/Shown/Lock");
    Drag({400, 300}, {500, 300});
    EXPECT_EQ(TurnOfBody(), 0);
    Press("Cube/Hide");
    EXPECT_EQ(Find("Cube/Shown")->Get<engine::CanvasGroup>()->Alpha(), 1) << "what locks the turning stays in sight";
    Menus::GoHome();
    Drag({400, 300}, {500, 300});
    EXPECT_NE(TurnOfBody(), 0) << "the next one would think that the body is stuck";
    // Home has opened the lock, so this press must close it. A button that still took itself for
    // locked would open it once more.
    Press("Cube/Shown/Lock");
    EXPECT_TRUE(GlobalState::Instance()->IsRotationRestricted()) << "the padlock was open, too";
    Press("Cube/Shown/Lock");

    // Swing is pressed just this once, so the last check of the test can tell whether Home has
    // left it alone.
    Press("Cube/Shown/Swing");
    Press("Cube/Hide");
    // As other panels do.
    UIStateManager::Instance().ClickedOnStylesPanelButton();
    EXPECT_FALSE(IsSeen("Cube"));
    UIStateManager::Instance().ClickedOnStylesPanelButton();
    Settle();
    Menus::GoHome();
    const float home = TurnOfBody();
    // Aims at the place on the screen where the button would be, as a finger does.
    Tap(MiddleOf("Cube/Shown/Left"));
    EXPECT_EQ(TurnOfBody(), home) << "what is hidden takes no taps";
    Press("Cube/Hide");
    Press("Cube/Shown/Left");
    EXPECT_NE(TurnOfBody(), home);
    EXPECT_FALSE(GlobalState::Instance()->IsRotationRestricted());
    EXPECT_FALSE(GlobalState::Instance()->IsOrbitRestricted()) << "Home leaves this toggle as it is";
}

TEST_F(AtlasTest, PhonesHaveTheirOwnPanels) {
    Open(true);
    // Compares addresses: the panels have to use the very curve of the camera controller and not
    // an equal copy.
    EXPECT_EQ(GlobalState::GetServices().panelCurve(), &CameraController::Instance()->uiAnimationShowHideCurve);
    TapStructure("sternum");
    EXPECT_THAT(TextOf("Selected/Names/Title"), StartsWith("Sternum"));
    Picture("selected");
    Press("Actions/Isolate");
    EXPECT_FALSE(IsShown("femur"));
    Press("Isolation/Exit");
    EXPECT_TRUE(IsShown("femur"));
}
