// Somebody reads pages beside a slide, and has his hands on the scene meanwhile: the slide is changed by nothing else.
#include <random>

#include "annotation/SlideFit.h"
#include "annotation/labels/LabelManager.h"
#include "annotation/labels/LabelToolsPanelController.h"
#include "annotation/labels/LabelView.h"
#include "annotation/pictures/InsertImageManager.h"
#include "bookmarks/store/BookmarkFactory.h"
#include "engine/render/Camera.h"
#include "interaction/SceneCommands.h"
#include "interaction/camera/ObjectZoomer.h"
#include "interaction/camera/ScenePose.h"
#include "interaction/camera/Sheet.h"
#include "interaction/isolation/SceneBehind.h"
#include "interaction/selection/BodySceneActionController.h"
#include "interaction/selection/Selector.h"
#include "interaction/touch/TouchInterface.h"
#include "selection/SelectPanelController.h"
#include "state/UIStateManager.h"
#include "support/AtlasProgram.h"

using namespace atlas;
using engine::Vector2;

namespace {

// Plays a user who does things in random order beside a slide, and checks after each that the
// slide's stored views are as they were. Views asks SlideFit what it would store now; one helper
// compares the places of labels and pictures in it, the other the cameras. The flags of a Deed
// decide which comparison applies and against what. Two fixed stories follow, about a change of
// layout and about notes written in another window. All of it works on global managers, so a slide
// is made after Open and each deed acts on what the last one left.
struct ReaderTest : OnBothLayouts {
    struct Deed {
        const char* name;
        bool movesCamera;  // by the user's own will
        std::function<void()> act;
        // The scene is loaded again, so places are compared with the slide as it was made, not
        // with those just before the deed.
        bool opensAnew = false;
    };

    static BodyModelManager& Body() { return BodyModelManager::Instance(); }
    static UIStateManager& States() { return UIStateManager::Instance(); }

    static Bookmark MakeSlide() {
        // So that the panels of both layouts come over it.
        GlobalState::MainCamera()->GetNode()->SetPosition(
            Structure("patella")->WorldPivot() + (IsPhone() ? engine::Vector3(0, 8, 60) : engine::Vector3(20, 10, 60)));
        for (const char* id : {"femur", "patella", "tibia", "fibula"})
            LabelManager::Instance().CreateWithModelObject(Structure(id), {});
        LabelToolsPanelController::Instance()->AutoAllignLabels();
        // The position is a share of the screen: (896, 240) in a window of 1280 x 800.
        InsertImageManager::Instance()->Create({.position = engine::Device::ScreenSize() * Vector2(0.7f, 0.3f),
                                                .image = engine::Image(4, 3, {250, 190, 0, 255})});
        Settle();
        return BookmarkFactory::CreateBookmarkOfWhatIsSeen(Body().GetBodyModel());
    }
    // What would be kept now of each window.
    static std::vector<Bookmark::StoredView> Views() {
        // A throwaway bookmark that is never saved. Its arrangement has to exist before views can
        // be read through it.
        Bookmark scene;
        scene.arrangement.emplace();
        SlideFit::Instance().Store(scene, SceneBehind::Pose(), true);
        return scene.arrangement->views;
    }
    static void ExpectSamePlaces(const std::vector<Bookmark::StoredView>& now,
                                 const std::vector<Bookmark::StoredView>& before) {
        for (const Bookmark::StoredView& view : before) {
            // Views are matched by the size of their canvas, so their order does not matter, but
            // each window known before must still be there.
            const auto same = std::ranges::find(now, view.canvas, &Bookmark::StoredView::canvas);
            ASSERT_NE(same, now.end()) << view.canvas.x << " x " << view.canvas.y;
            for (const auto places : {&Bookmark::StoredView::labels, &Bookmark::StoredView::pictures})
                for (std::size_t i = 0; i < (view.*places).size(); ++i) {
                    // at() throws when a label or picture has vanished, which fails the test
                    // instead of reading past the end. Places must be equal to the last digit.
                    EXPECT_EQ(((*same).*places).at(i).position, (view.*places)[i].position) << i;
                    EXPECT_EQ(((*same).*places).at(i).size, (view.*places)[i].size) << i;
                }
        }
    }
    static void ExpectSameCameras(const std::vector<Bookmark::StoredView>& now,
                                  const std::vector<Bookmark::StoredView>& before) {
        // The views are compared index by index, so their number has to agree before now[i] may be
        // read; unlike the places, cameras are allowed a small tolerance.
        ASSERT_EQ(now.size(), before.size());
        for (std::size_t i = 0; i < now.size(); ++i) {
            EXPECT_LT(glm::distance(now[i].camera.GetVector3(), before[i].camera.GetVector3()), 0.05f);
            EXPECT_LT(glm::distance(now[i].lensShift.GetVector2(), before[i].lensShift.GetVector2()), 1e-3f);
        }
    }

    static void Choose(const char* id) { Body().GetSelector()->DoSelect({Structure(id)}); }
    // Shares are of the usual size, not of the present one, so they do not add up: narrowing twice
    // still gives 1024 x 800 on a tablet, and lowering after that gives 1280 x 680.
    static void ResizeTo(Vector2 share) {
        const Vector2 usual = IsPhone() ? Vector2(720, 1560) : Vector2(1280, 800);
        engine::Device::SetResolution(int(usual.x * share.x), int(usual.y * share.y), false);
    }
    // The last deed keeps a reference to slide, so the bookmark must outlive the returned list.
    static std::vector<Deed> Deeds(const Bookmark& slide) {
        TouchInterface& touch = *TouchInterface::Instance();
        return {
            {"chooses the patella", false, [] { Choose("patella"); }},
            {"chooses the tibia", false, [] { Choose("tibia"); }},
            {"opens or shuts the page", false,
             [] {
                 // Deeds that need a selection, or a phone as here, do nothing without it; such a
                 // turn just lets time pass.
                 if (IsPhone() && !Body().SelectedObjects().empty()) States().ClickedOnPhoneInfoContent();
             }},
            {"steps back", false,
             [] {
                 if (!Body().SelectedObjects().empty()) SelectPanelController::StepBack();
             }},
            {"isolates", false,
             [] {
                 if (!Body().SelectedObjects().empty()) SelectPanelController::Instance()->OnIsolateClick();
             }},
            {"undoes", false, [] { BodySceneActionController::Instance().DoUndo(); }},
            {"narrows the window", false,
             [] {
                 ResizeTo({0.8f, 1});
             }},
            {"lowers the window", false,
             [] {
                 ResizeTo({1, 0.85f});
             }},
            {"restores the window", false,
             [] {
                 ResizeTo({1, 1});
             }},
            {"zooms in", true, [&touch] { touch.ZoomToObject(0.2f); }},
            {"zooms out", true, [&touch] { touch.ZoomToObject(-0.2f); }},
            {"turns", true,
             [&touch] {
                 touch.RotateModel({30, 10});
             }},
            {"searches", true, [] { Body().GetSelector()->ClickedOn(Structure("fibula"), {.forceToSelect = true}); }},
            {"goes home, and opens it again", true,
             [&slide] {
                 SceneCommands::ResetAllEnvironment();
                 // The slide is opened again 0.1 s after the reset, when the way home may not be
                 // finished.
                 Step(0.1f);
                 SceneCommands::LoadFromBookmark(slide);
             },
             true},
        };
    }
};
ON_BOTH_LAYOUTS(ReaderTest);

}  // namespace

TEST_P(ReaderTest, ASlideIsChangedByNothingButHisHand) {
    Open();
    const Bookmark slide = MakeSlide();
    const std::vector<Bookmark::StoredView> own = slide.arrangement->views;
    const std::vector<Deed> deeds = Deeds(slide);
    int pagesBesideIt = 0;
    for (unsigned seed = 1; seed <= 4; ++seed) {
        std::mt19937 chance(seed);
        std::string story = "seed " + std::to_string(seed);
        for (int turn = 0; turn < 40; ++turn) {
            // The generator's numbers are fixed by the standard and a remainder is taken by hand,
            // so a seed gives the same walk with any library. On a failure the trace prints all
            // deeds up to it.
            const Deed& deed = deeds[chance() % deeds.size()];
            story += std::string(", ") + deed.name;
            SCOPED_TRACE(story);
            const std::vector<Bookmark::StoredView> before = Views();
            deed.act();
            // One to eight frames, 0.07 to 0.56 s, so the next deed often finds the last one's
            // movement unfinished.
            Step(1 + int(chance() % 8), 0.07f);
            if (!deed.movesCamera) ExpectSameCameras(Views(), before);
            ExpectSamePlaces(Views(), deed.opensAnew ? own : before);
            // An ASSERT inside a helper leaves the helper alone, not the test. Stopping here keeps
            // the story at the deed that did the harm.
            if (HasFailure()) return;
            pagesBesideIt += Sheet::Place() != SheetPlace();
        }
        Settle();
    }
    // Guards against a walk that proves nothing because hardly a page came up in its 160 turns.
    EXPECT_GT(pagesBesideIt, 5);
}

TEST_P(ReaderTest, TheOtherLayoutLeavesItAsItWas) {
    Open();
    MakeSlide();
    const std::vector<Bookmark::StoredView> views = Views();
    const SceneSetup pose = PresentPose();
    // The other layout comes first, then the first one again, each after a restart, so a change
    // made by either would be carried into the last comparison.
    for (const bool isPhone : {!IsPhone(), IsPhone()}) {
        Restart();
        engine::Device::SetResolution(isPhone ? 720 : 1280, isPhone ? 1560 : 800, false);
        AtlasProgram::Open(isPhone);
        Choose("patella");
        Step(6, 0.1f);
        SelectPanelController::StepBack();
        Step(6, 0.1f);
        ExpectSameCameras(Views(), views);
        ExpectSamePlaces(Views(), views);
    }
    EXPECT_TRUE(IsPresent(pose));
}

// A wide window shows more at both sides.
TEST_P(ReaderTest, NotesFromAnotherWindowLeaveHisCameraAlone) {
    if (IsPhone()) return;
    const auto resize = [](int width, int height) {
        engine::Device::SetResolution(width, height, false);
        Settle();
    };
    Open();
    LabelManager& labels = LabelManager::Instance();
    const engine::Vector3 middle = (Structure("clavicula")->WorldPivot() + Structure("sternum")->WorldPivot()) / 2.0f;
    GlobalState::MainCamera()->GetNode()->SetPosition({0, middle.y, middle.z + 80});
    for (const char* id : {"clavicula", "clavicula_CLONED"}) labels.CreateWithModelObject(Structure(id), {});
    Settle();
    resize(800, 1280);
    LabelView* label = labels.GetAllLabels().front();
    const auto isSeen = [&] {
        // Clamping leaves a value within the window unchanged: in a width of 800, 790 stays and
        // counts as seen, while 812 becomes 800 and does not. Height is not looked at.
        const float across = label->PointerPosition().x;
        return across == std::clamp(across, 0.0f, engine::Device::ScreenSize().x);
    };
    // Zooms in until the label's point leaves the narrow window, 20 times at most. The comma keeps
    // Settle inside the loop, so isSeen judges a picture at rest.
    for (int i = 0; i < 20 && isSeen(); ++i) TouchInterface::Instance()->ZoomToObject(0.2f), Settle();
    const SceneSetup near = PresentPose();

    resize(1280, 800);
    EXPECT_TRUE(isSeen());
    label->OnEditClicked();
    label->BeginWriting();
    Key(engine::Key::End);
    Type(", which breaks often");
    labels.ChangeModel(labels.Model()->DeselectAll());
    Settle();
    resize(800, 1280);
    // The label lies outside this narrow window, and writing in the wide one must not move the
    // narrow window's camera to fetch it.
    EXPECT_TRUE(IsPresent(near)) << "after a word";

    resize(1280, 800);
    labels.CreateWithModelObject(Structure("sternum"), {});
    Settle();
    resize(800, 1280);
    EXPECT_TRUE(IsPresent(near)) << "after a new label in the middle";
}
