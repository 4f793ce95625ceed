// Somebody reads pages beside a slide, and has his hands on the scene meanwhile: the slide is changed by nothing else.
#include <random>

#include "annotation/ArrangedPanel.h"
#include "annotation/labels/LabelManager.h"
#include "annotation/labels/LabelToolsPanelController.h"
#include "annotation/labels/LabelView.h"
#include "annotation/pictures/InsertImageManager.h"
#include "annotation/pictures/InsertImageView.h"
#include "bookmarks/store/BookmarkFactory.h"
#include "engine/render/Camera.h"
#include "interaction/SceneCommands.h"
#include "interaction/camera/ObjectZoomer.h"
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

struct ReaderTest : OnBothLayouts {
    struct Deed {
        const char* name;
        bool movesCamera;  // by the user's own will
        std::function<void()> act;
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
        InsertImageManager::Instance()->Create({.position = engine::Device::ScreenSize() * Vector2(0.7f, 0.3f),
                                                .image = engine::Image(4, 3, {250, 190, 0, 255})});
        Settle();
        return BookmarkFactory::CreateBookmarkOfWhatIsSeen(Body().GetBodyModel());
    }
    static std::vector<CanvasPlace> StoredPlaces() {
        std::vector<CanvasPlace> places;
        for (const LabelView* label : LabelManager::Instance().GetAllLabels()) places.push_back(label->OwnPlace());
        for (const InsertImageView* picture : InsertImageManager::Instance()->Items())
            places.push_back(picture->OwnPlace());
        return places;
    }
    static void ExpectSame(const std::vector<CanvasPlace>& now, const std::vector<CanvasPlace>& before) {
        ASSERT_EQ(now.size(), before.size());
        for (std::size_t i = 0; i < now.size(); ++i) {
            EXPECT_LT(glm::distance(now[i].position, before[i].position), 0.1f) << i;
            EXPECT_LT(glm::distance(now[i].size, before[i].size), 0.1f) << i;
        }
    }
    static void ExpectSame(const SceneSetup& now, const SceneSetup& before) {
        EXPECT_LT(glm::distance(now.cameraPosition, before.cameraPosition), 0.05f);
        EXPECT_LT(glm::distance(now.lensShift, before.lensShift), 1e-3f);
        EXPECT_GT(std::abs(glm::dot(now.bodyModelRotation, before.bodyModelRotation)), 0.99999f);
    }

    static void Choose(const char* id) { Body().GetSelector()->DoSelect({Structure(id)}); }
    static void ResizeTo(Vector2 share) {
        const Vector2 usual = IsPhone() ? Vector2(720, 1560) : Vector2(1280, 800);
        engine::Device::SetResolution(int(usual.x * share.x), int(usual.y * share.y), false);
    }
    static std::vector<Deed> Deeds(const Bookmark& slide) {
        TouchInterface& touch = *TouchInterface::Instance();
        return {
            {"chooses the patella", false, [] { Choose("patella"); }},
            {"chooses the tibia", false, [] { Choose("tibia"); }},
            {"opens or shuts the page", false,
             [] {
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
                 Step(0.1f);
                 SceneCommands::LoadFromBookmark(slide);
             }},
        };
    }
};
ON_BOTH_LAYOUTS(ReaderTest);

}  // namespace

TEST_P(ReaderTest, ASlideIsChangedByNothingButHisHand) {
    Open();
    const Bookmark slide = MakeSlide();
    const std::vector<CanvasPlace> places = StoredPlaces();
    const std::vector<Deed> deeds = Deeds(slide);
    int pagesBesideIt = 0;
    for (unsigned seed = 1; seed <= 4; ++seed) {
        std::mt19937 chance(seed);
        std::string story = "seed " + std::to_string(seed);
        for (int turn = 0; turn < 40; ++turn) {
            const Deed& deed = deeds[chance() % deeds.size()];
            story += std::string(", ") + deed.name;
            SCOPED_TRACE(story);
            const SceneSetup before = SceneBehind::Pose();
            deed.act();
            Step(1 + int(chance() % 8), 0.07f);
            if (!deed.movesCamera) ExpectSame(SceneBehind::Pose(), before);
            ExpectSame(StoredPlaces(), places);
            if (HasFailure()) return;
            pagesBesideIt += GlobalState::MainCamera()->Sheet() != engine::SheetPlace();
        }
        Settle();
    }
    EXPECT_GT(pagesBesideIt, 5);
}

TEST_P(ReaderTest, TheOtherLayoutLeavesItAsItWas) {
    Open();
    MakeSlide();
    const std::vector<CanvasPlace> places = StoredPlaces();
    const SceneSetup pose = SceneBehind::Pose();
    for (const bool isPhone : {!IsPhone(), IsPhone()}) {
        Restart();
        engine::Device::SetResolution(isPhone ? 720 : 1280, isPhone ? 1560 : 800, false);
        AtlasProgram::Open(isPhone);
        ExpectSame(SceneBehind::Pose(), pose);
        Choose("patella");
        Step(6, 0.1f);
        SelectPanelController::StepBack();
        Step(6, 0.1f);
        ExpectSame(SceneBehind::Pose(), pose);
        if (isPhone == IsPhone()) ExpectSame(StoredPlaces(), places);
    }
}
