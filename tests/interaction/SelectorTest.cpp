// What happens to structures when they are clicked, hidden, faded and shown.
#include "SmallBody.h"
#include "body/model/BodySystemObject.h"
#include "interaction/selection/BodySceneActionController.h"
#include "interaction/selection/ILandmarkPin.h"
#include "interaction/selection/SkeletalPartPick.h"
#include "state/UIStateManager.h"

using namespace atlas;
using testing::ElementsAre;
using testing::IsEmpty;
using testing::UnorderedElementsAre;
using enum SelectionType;

namespace {

// Drives the selector and the scene actions directly, then compares display types and the list of
// selected structures. Some turns ids into structures in the order given, Make hands them to the
// controller, and the helpers of SmallBody read the result back. A few tests tap the screen
// instead, so that the click comes in as input. The last test needs no body and compares colours
// alone.
class SelectorTest : public SmallBody {
protected:
    static Selector& TheSelector() { return *Manager().GetSelector(); }
    static void Make(SceneAction action, const ModelObjectList& objects) {
        BodySceneActionController::Instance().MakeAction(action, objects, false);
    }
    static ModelObjectList Some(std::initializer_list<const char*> ids) {
        ModelObjectList objects;
        for (const char* id : ids) objects.push_back(Find(id));
        return objects;
    }
};

// The two vessels share a master object.
TEST_F(SelectorTest, DisplayChangesReachTheMasterObject) {
    // Only aorta 1 is selected. Fading makes it SelectedFade, while aorta 2 follows through the
    // shared master as plain Fade and does not join the selection.
    TheSelector().DoSelect(Some({"aorta 1"}));
    Make(SceneAction::Fade, Some({"aorta 1"}));
    EXPECT_EQ(TypeOf("aorta 1"), SelectedFade);
    EXPECT_EQ(TypeOf("aorta 2"), Fade);
    EXPECT_THAT(Selected(), ElementsAre("aorta 1"));
    Make(SceneAction::RemoveFade, Some({"aorta 1"}));
    EXPECT_EQ(TypeOf("aorta 1"), SelectionType::Selected);
    EXPECT_EQ(TypeOf("aorta 2"), Default);
    Make(SceneAction::Hide, Some({"aorta 1"}));
    EXPECT_EQ(TypeOf("aorta 2"), Hide);
    EXPECT_FALSE(Find("aorta 2")->SceneNode()->ActiveSelf());
    EXPECT_THAT(Selected(), IsEmpty());
}

TEST_F(SelectorTest, HidingOneOfSeveralEndsTheSelection) {
    TheSelector().DoSelect(Some({"femur", "tibia"}));
    // Humerus is not part of the selection, so hiding it leaves femur and tibia selected. Hiding
    // tibia, which is, clears the whole selection, and femur falls back to Default.
    Make(SceneAction::Hide, Some({"humerus"}));
    EXPECT_THAT(Selected(), ElementsAre("femur", "tibia"));
    Make(SceneAction::Hide, Some({"tibia"}));
    EXPECT_THAT(Selected(), IsEmpty());
    EXPECT_EQ(TypeOf("femur"), Default);
}

TEST_F(SelectorTest, OthersAreFadedHiddenAndShown) {
    // The list names the structures to hide, not the one to keep: femur itself becomes HideOthers.
    Make(SceneAction::HideAllOthers, Some({"femur"}));
    Make(SceneAction::FadeOthers, Some({"femur", "tibia"}));
    EXPECT_EQ(TypeOf("femur"), HideOthers);  // what is hidden stays so
    EXPECT_EQ(TypeOf("tibia"), FadeOthers);
    Make(SceneAction::ShowOthers, Some({"humerus"}));  // its whole system
    EXPECT_EQ(TypeOf("femur"), Default);
    EXPECT_EQ(TypeOf("tibia"), Default);
}

TEST_F(SelectorTest, OnlyWhatIsSelectedLooksSo) {
    Make(SceneAction::FadeOthers, Some({"femur", "tibia"}));
    TheSelector().DoSelect(Some({"femur"}));
    // Both lose their fading, but femur is selected by now and so becomes Selected, not Default.
    Make(SceneAction::Show, Some({"femur", "tibia"}));
    EXPECT_EQ(TypeOf("femur"), SelectionType::Selected);
    EXPECT_EQ(TypeOf("tibia"), Default);
    Make(SceneAction::Fade, Some({"humerus"}));
    EXPECT_EQ(TypeOf("humerus"), Fade);
}

// Panels and selection change in one step.
TEST_F(SelectorTest, WritesTheSelectionIntoAGivenState) {
    TheSelector().SetMultiSelectionAllowed(true);
    TheSelector().DoSelect(Some({"femur"}));
    const UIState open = UIStateManager::Instance().CurrentState().ChangeIsStylesPanelOpened(true);
    // Only the returned state holds the new selection. The current one keeps femur alone until
    // DoSelect is called with the same state, which also brings in the opened styles panel.
    const UIState changed = TheSelector().DoSelectWithoutStateChange(Some({"tibia"}), &open);
    EXPECT_THAT(IdsOf(changed.BodySelectionState()->Selected()), ElementsAre("femur", "tibia"));
    EXPECT_THAT(Selected(), ElementsAre("femur"));
    TheSelector().DoSelect(Some({"tibia"}), &open);
    EXPECT_THAT(Selected(), ElementsAre("tibia", "femur"));
    EXPECT_TRUE(UIStateManager::Instance().CurrentState().IsStylesPanelOpened());
    UIStateManager::Instance().ChangeLanguagePanelState(true);
    EXPECT_THAT(Selected(), IsEmpty());
}

TEST_F(SelectorTest, ClicksCanBeRefusedOrForced) {
    // A filter that returns false refuses the click, here for femur alone.
    TheSelector().OnClickFilterAction = [](const ModelObjectPtr& object) { return object->ObjectId() != "femur"; };
    Tap("femur");
    EXPECT_THAT(Selected(), IsEmpty());
    Tap("tibia");
    TheSelector().ClickedOn(Find("tibia"), {.forceToSelect = true});
    TheSelector().ClickedOn(Find("humerus"), {.forceToSelect = true});
    EXPECT_THAT(Selected(), ElementsAre("humerus"));
    EXPECT_TRUE(CameraController::IsAnythingMoving());
}

TEST_F(SelectorTest, WholeSystemsAndRegionsAreSelected) {
    TheSelector().SelectAllSubobjects(Manager().GetBodyModel().FindBodySystem(BodySystemsType::Arterial));
    EXPECT_THAT(Selected(), ElementsAre("aorta 1", "aorta 2"));
    // Humerus is the one structure whose row in SmallBody names the region caput. Its selection
    // replaces that of the two vessels.
    TheSelector().SelectAllSubobjects(Manager().GetBodyModel().GetBodyRegion("caput"));
    EXPECT_THAT(Selected(), ElementsAre("humerus"));
    EXPECT_TRUE(CameraController::IsAnythingMoving());
}

struct Pin : engine::Component, ILandmarkPin {
    void OnClick() override { ++clicks; }
    engine::Vector3 HeadPosition() const override { return GetNode()->Position(); }
    int clicks = 0;
    BOOST_DESCRIBE_CLASS(Pin, (engine::Component), (), (), ())
};

TEST_F(SelectorTest, LandmarkPinsAnswerForThemselves) {
    engine::Node* node = AddStructure("pin", body, {0, 30, 0});
    Tap(PlaceOf(engine::Vector3(0, 30, 0)));
    EXPECT_THAT(Selected(), IsEmpty());
    // As a mere mesh the cube selected nothing. With layer 11 and the component, the same tap
    // reaches OnClick, once for press and release together.
    node->SetLayer(11);
    Pin* pin = node->Add<Pin>();
    Tap(PlaceOf(engine::Vector3(0, 30, 0)));
    EXPECT_EQ(pin->clicks, 1);
}

TEST(SkeletalPartPickTest, ColoursMatchWithinTheirTolerance) {
    const engine::Color base = engine::Color32{100, 100, 100, 255};
    const auto matches = [&](int steps, float difference) {
        const auto channel = static_cast<std::uint8_t>(100 + steps);
        return SkeletalPartPick::Compare(base, engine::Color32{100, channel, 100, 0}, difference);
    };
    // One step is 1/255 of a channel: 25 steps are 0.098 and lie within 0.1, 26 are 0.102 and do
    // not; 12 are 0.047 and 13 are 0.051 against 0.05. Alpha is 255 on one side and 0 on the
    // other, so it has no say.
    EXPECT_TRUE(matches(25, 0.1f) && matches(-25, 0.1f) && matches(12, 0.05f));
    EXPECT_FALSE(matches(26, 0.1f) || matches(-26, 0.1f) || matches(13, 0.05f));
}

}  // namespace
