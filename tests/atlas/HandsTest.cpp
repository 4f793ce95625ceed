// What mouse, fingers and keys do to the body, as users meet it every day.
#include "annotation/labels/LabelManager.h"
#include "body/filters/RegionObjectDataManager.h"
#include "body/filters/SexObjectDataManager.h"
#include "common/InputBlock.h"
#include "engine/render/Camera.h"
#include "engine/ui/Canvas.h"
#include "info/InfoPanelContentController.h"
#include "interaction/camera/ObjectZoomer.h"
#include "interaction/camera/OutsideBody.h"
#include "interaction/camera/ScenePose.h"
#include "interaction/camera/Sheet.h"
#include "interaction/selection/Selector.h"
#include "interaction/touch/TouchInterface.h"
#include "parts/pins/SkeletalPartsLineLabelsController.h"
#include "state/UIStateManager.h"
#include "support/Menus.h"
#include "ui/dialogs/ModalDialogPanel.h"

using namespace atlas;
using engine::Vector2;
using engine::Vector3;

namespace {

struct HandsTest : OnBothLayouts {
    // Press and release take a step of 0.05 s each, so two calls in a row start 0.1 s apart and
    // pass for a double tap.
    static void FingerTap(Vector2 place) {
        for (const Kind kind : {Kind::Press, Kind::Release}) {
            engine::Input::Feed(engine::InputEvent::Finger(kind, 1, place));
            Step(0.05f);
        }
    }
    // Several regions may bear the same name, and the loop locks each that matches. The refresh
    // comes after the loop, so the body is brought in line once for the whole set.
    static void LockRegions(std::string_view name) {
        RegionObjectDataManager& lock = RegionObjectDataManager::Instance();
        for (const RegionPtr& region : lock.GetAllRegions())
            if (region->Entry.Name == name) lock.LockRegion(*region);
        BodyModelManager::Instance().RefreshRegionVisibility();
    }
};
ON_BOTH_LAYOUTS(HandsTest);

}  // namespace

TEST_P(HandsTest, ADoubleClickSelectsAndFlies) {
    Open();
    const Vector3 home = GlobalState::GetMainCameraPosition();
    const Vector2 place = *PlaceOf("tibia");
    FingerTap(place);
    // The second tap lands three pixels away, as fingers do, and still has to count as the same
    // place.
    FingerTap(place + Vector2(3, 0));
    Settle();
    EXPECT_TRUE(Structure("tibia")->IsSelected());
    // Flying in lowers z here, so the camera has to end more than 50 units nearer than at home.
    EXPECT_LT(GlobalState::GetMainCameraPosition().z, home.z - 50);
    Picture("hands-double-click");
    if (!IsPhone()) return;

    // The place is read while the card is still open. The first tap closes the card, and the
    // second falls on whatever stands there then, which is the sign that changes the sex; it must
    // have no effect.
    const Vector2 close = MiddleOf("Selected/Close");
    const Sex sex = SexObjectDataManager::Instance().CurrentSex();
    for (int i = 0; i < 2; ++i) {
        FingerTap(close);
        Step(0.1f);
    }
    Settle();
    EXPECT_FALSE(Structure("tibia")->IsSelected());
    EXPECT_EQ(SexObjectDataManager::Instance().CurrentSex(), sex) << "its sign stands there by then";
}

TEST_P(HandsTest, AClickDuringAMoveIsNotLost) {
    Open();
    const Vector2 place = *PlaceOf("tibia");
    // While the block is held, the click must wait. The check before Release() shows that it has
    // not worked yet, the one after it that it was kept and carried out.
    InputBlock block("a panel slides", nullptr);
    Click(place);
    EXPECT_FALSE(Structure("tibia")->IsSelected());
    block.Release();
    Settle();
    EXPECT_TRUE(Structure("tibia")->IsSelected());
}

TEST_P(HandsTest, ANotchOfTheWheelDuringAMoveIsNotLost) {
    Open();
    const Vector3 home = GlobalState::GetMainCameraPosition();
    engine::Input::Feed(engine::InputEvent::Mouse(Kind::Move, *PlaceOf("tibia")));
    InputBlock block("the body turns", nullptr);
    Step(2, 0.02f);
    // The comma makes the feed and the step one loop body, so the two notches arrive in separate
    // steps and not as one larger turn.
    for (int notch = 0; notch < 2; ++notch) engine::Input::Feed(engine::InputEvent::Turned({0, 1})), Step();
    EXPECT_EQ(GlobalState::GetMainCameraPosition(), home);
    block.Release();
    Settle();
    EXPECT_LT(GlobalState::GetMainCameraPosition().z, home.z - 10);
}

TEST_P(HandsTest, ATurnOfTheCubeAndItsCounterpartLeadBack) {
    Open();
    // Goes there and back with both pairs of buttons and compares the pose with the one at the
    // start. The check in between is needed because buttons that do nothing would also end where
    // they began. A depth of 0 says that the camera has not landed inside the body.
    const auto turnsBack = [](std::string_view when) {
        const SceneSetup before = PresentPose();
        for (const auto& [there, back] : {std::pair("Right", "Left"), {"Up", "Down"}}) {
            Press(std::string("Cube/Shown/") + there);
            EXPECT_FALSE(IsPresent(before));
            EXPECT_EQ(OutsideBody::DepthOf(GlobalState::GetMainCameraPosition(), engine::Forward), 0)
                << when << ", within the body after " << there;
            Press(std::string("Cube/Shown/") + back);
            EXPECT_TRUE(IsPresent(before)) << when << ", " << there;
        }
    };
    turnsBack("from afar");
    // Brings the camera close and off the centre line, where a turn about the body could carry it
    // inside or lead back to a slightly different place.
    GlobalState::MainCamera()->GetNode()->Translate({15, -20, 120});
    turnsBack("from near");
    // Leaves the body on its side, so the next turns start from a pose other than the front.
    Press("Cube/Shown/Right");
    turnsBack("from the side");
}

TEST_P(HandsTest, WhatIsShownIsFoundAgain) {
    Open();
    BodyModelManager::Instance().GetSelector()->DoSelect({Structure("patella")});
    Settle();
    Press("Actions/Isolate");
    // Half a second in five steps gives the arrow time to appear; looking at once could miss it.
    Step(5, 0.1f);
    EXPECT_FALSE(IsSeen("WayBack/Arrow")) << "what is isolated is in full view";
    Picture("hands-isolated");
    Press("Isolation/Exit");
    // The patella is no part of the neck, so the next isolation shows something that the lock
    // would otherwise hide. The way back must not be offered there either.
    LockRegions("neck");
    Press("Actions/Isolate");
    Step(5, 0.1f);
    EXPECT_FALSE(IsSeen("WayBack/Arrow")) << "nor when it lies outside the locked regions";
    Press("Isolation/Exit");
    // Without the selected patella, Center has the locked neck to show, and the camera must come
    // close to a vertebra in it.
    BodyModelManager::Instance().GetSelector()->DoDeselect({Structure("patella")});
    Settle();
    Picture("hands-region-before");
    Press("Cube/Shown/Center");
    Picture("hands-region");
    const engine::Bounds shown = ObjectZoomer::GetBounds({Structure("vertebra cervicalis iv")});
    // The limit grows with the focal length, because a longer lens shows the same height from
    // further away: a focal length of 2 allows 74 units.
    EXPECT_LT(GlobalState::GetMainCameraPosition().z - shown.center.z, 37 * GlobalState::MainCamera()->FocalLength());
}

TEST_P(HandsTest, AFoundStructureIsLookedAtFromWhereItIsSeenBest) {
    Open();
    // Selects the structure without a tap on the screen, waits until the movement is over and
    // returns the angles to which the body has turned.
    const auto find = [](const char* id) {
        BodyModelManager::Instance().GetSelector()->ClickedOn(Structure(id), {.forceToSelect = true});
        Settle();
        return BodyModelManager::Instance().BodyModelNode()->Euler();
    };
    // A cosine above 0.5 means less than 60 degrees from the front to either side. It also spares
    // a case for angles that wrap: 350 degrees counts like -10.
    EXPECT_GT(std::cos(glm::radians(find("m. subscapularis").y)), 0.5f) << "from behind the shoulder blade covers it";
    // Below 0.9 the body is tilted by more than about 26 degrees, so the view cannot be the
    // upright one.
    EXPECT_LT(std::cos(glm::radians(find("chiasma opticum").x)), 0.9f) << "it has a view of its own";
}

TEST_P(HandsTest, HomeNamesTheSystemThatItShows) {
    Open();
    const std::string card = IsPhone() ? "Layers/Title" : "Systems/Head/Main/Name";
    // The text is read and not written out here, so the test holds whichever system is shown at
    // home.
    const std::string atHome = TextOf(card);
    Press(IsPhone() ? "StripZone/Systems/View/Tiles/Muscular" : "Systems/Tiles/Muscular");
    // Without this check a title that stays the same throughout would pass.
    EXPECT_NE(TextOf(card), atHome);
    Menus::GoHome();
    EXPECT_EQ(TextOf(card), atHome);
}

TEST_P(HandsTest, KeysRestBehindAMessage) {
    Open();
    const auto isButton = [] { return LabelManager::Instance().Model()->CurrentLabelSetting().IsButton; };
    const bool before = isButton();
    ModalDialogPanel::Instance()->ShowMessage("Wait.");
    Settle();
    // B switches the labels between buttons and plain ones, but not while the message is open.
    // Escape does get through and closes the message, after which B works again.
    Key(engine::Key::B);
    EXPECT_EQ(isButton(), before);
    Key(engine::Key::Escape);
    EXPECT_FALSE(ModalDialogPanel::Instance()->IsShown());
    Key(engine::Key::B);
    EXPECT_NE(isButton(), before);

    LabelManager::Instance().CreateWithModelObject(Structure("sternum"), {});
    UIStateManager::Instance().ClickedOnLabelToolsPanelClicked();
    Settle();
    EXPECT_TRUE(IsSeen("Tools/Labels"));
    Key(engine::Key::H, engine::Key::LeftAlt);
    EXPECT_FALSE(IsSeen("Tools/Labels"));
    // The tools were hidden by the keys just before; making another label has to bring them back
    // without a click on their button.
    LabelManager::Instance().CreateWithModelObject(Structure("femur"), {});
    EXPECT_TRUE(IsSeen("Tools/Labels")) << "nobody writes a label that cannot be seen";
}

TEST_F(AtlasProgram, APageOfAPhoneGivesTheViewBack) {
    Open(true);
    const Vector3 home = GlobalState::GetMainCameraPosition();
    const auto openBrief = [] {
        Press("Selected/Info");
        Press("Chooser/Brief");
    };
    // Waits half a second for the picture to come to rest, then gives the middle of the tibia on
    // the screen. The conversion to Vector2 drops the depth.
    const auto place = [] {
        Step(5, 0.1f);
        return Vector2(GlobalState::MainCamera()->WorldToScreen(Structure("tibia")->WorldBoundsCenter()));
    };
    TapStructure("tibia");
    const Vector2 before = place();
    openBrief();
    const Vector2 above = place();
    // Screen y grows upwards, so the tibia has risen by more than 50 pixels while the camera is
    // still exactly at home: the picture was shifted, not the camera.
    EXPECT_GT(above.y, before.y + 50);
    EXPECT_EQ(GlobalState::GetMainCameraPosition(), home);
    Picture("hands-brief");
    // The same button is pressed twice. The first press lowers the page and must give the old
    // place, the second raises it and must give the shifted one.
    for (const Vector2& expected : {before, above}) {
        Press("InfoPage/Card/Header/Lower");  // and raises it again
        EXPECT_LT(glm::distance(place(), expected), 0.1f);
    }
    Drag({200, 1200}, {300, 1200});  // turns the body
    Press("InfoPage/Card/Header/Close");
    // The body was turned while the page was open and keeps that turn, so the tibia may be up to
    // 10 pixels off instead of a tenth.
    EXPECT_LT(glm::distance(place(), before), 10);
    Picture("hands-brief-closed");

    openBrief();  // and from there to a page that isolates
    Press("InfoPage/Card/Header/Close");
    Menus::GoHome();
    EXPECT_LT(glm::distance(GlobalState::GetMainCameraPosition(), home), 0.01f);
    Picture("hands-home");
}

TEST_F(AtlasProgram, APageOfAPhoneLeavesItsRoomToWhatWasFlownToBesideIt) {
    Open(true);
    // The first tap selects, the second flies to the bone. The pose after that is the one to which
    // both ways of putting the page away must return.
    for (int tap = 0; tap < 2; ++tap) TapStructure("tibia");
    const SceneSetup flownTo = PresentPose();
    for (const char* end : {"Lower", "Close"}) {
        Press("Selected/Info");
        Press("Chooser/Brief");
        TapStructure("tibia");
        Step(5, 0.1f);
        const engine::Bounds tibia = ObjectZoomer::GetBounds({Structure("tibia")});
        // The lowest corner of the tibia has to lie above the upper edge of the card, so the bone
        // is seen whole beside the page.
        EXPECT_GT(GlobalState::MainCamera()->WorldToScreen(tibia.Min()).y,
                  NodeAt("InfoPage/Card").Rect()->WorldRect().Max().y);
        Press(std::string("InfoPage/Card/Header/") + end);
        Step(5, 0.1f);
        EXPECT_TRUE(IsPresent(flownTo)) << end;
        EXPECT_EQ(Sheet::Place().scale, 1) << end;
    }
}

TEST_F(AtlasProgram, AFingerBesideABoneMeansIt) {
    Open(true);
    // The loop goes right pixel by pixel until nothing is picked, so edge ends on the first empty
    // pixel. Six pixels further a finger still means the humerus; forty pixels away it hits empty
    // space and deselects.
    Vector2 edge = *PlaceOf("humerus");
    while (TouchInterface::Instance()->Pick(edge)) ++edge.x;
    Tap(edge + Vector2(6, 0));
    EXPECT_TRUE(Structure("humerus")->IsSelected());
    Tap(edge + Vector2(40, 0));
    EXPECT_FALSE(Structure("humerus")->IsSelected());
}

TEST_F(AtlasProgram, AFingerGetsTheNearestPin) {
    Open(true);
    BodyModelManager::Instance().GetSelector()->DoSelect({Structure("femur")});
    Settle();
    Press("Selected/Info");
    Press("Chooser/Kinds/All");
    Picture("hands-pins");
    // Distances for fingers are in canvas units. At a scale of 2 the tap lands 36 pixels to the
    // left of the pin's head and 8 above it.
    const float unit = MainCanvas()->ScaleFactor();
    const auto* labels = SkeletalPartsLineLabelsController::Instance();
    const auto heads = BodyModelManager::Instance().BodyModelNode()->GetAllBelow<LandmarkPin>();
    // With a single pin the nearest one would be no choice, and front() below needs a list that is
    // not empty.
    ASSERT_GT(heads.size(), 1u);
    const Vector2 place = GlobalState::MainCamera()->WorldToScreen(heads.front()->HeadPosition());
    const SkeletalPartPtr part = heads.front()->PartHierarchy();
    EXPECT_EQ(labels->PinOf(part), heads.front());
    Tap(place + Vector2(-18, 4) * unit);
    EXPECT_EQ(Structure("femur")->SpecialTypeSkeletalHierarchyPart(), part);
}
