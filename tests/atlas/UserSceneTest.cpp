// What panels show for a while leaves the user's own scene as it was.
#include "admin/RenderingBenchmark.h"
#include "support/UserScene.h"

using namespace atlas;
using testing::IsEmpty;
using enum InfoPanelContentType;

namespace {

struct UserSceneTest : WithUserScene {};
ON_BOTH_LAYOUTS(UserSceneTest);

struct Passing {
    const char* what;
    const char* structure;
    void (*happens)();
};

struct Steps : UserSceneTest {
    static inline const Passing Cases[] = {
        {"a chapter in which another structure was tapped", "a. subclavia",
         [] {
             Learn();
             Tap("m. scalenus anterior");
             EndLearning();
             Undo();
             Redo();
         }},
        {"a part, then an isolation", "gaster",
         [] {
             ShowCardia();
             Isolate();
             Isolate();
         }},
        {"a part, then its structure hidden and back", "gaster",
         [] {
             ShowCardia();
             Press(&SelectPanelController::OnHideClick);
             Undo();
         }},
        {"a fade undone in an isolation", "femur",
         [] {
             Press(&SelectPanelController::OnFadeOthersClick);
             Isolate();
             Undo();
         }},
        {"a fade redone and undone in isolations", "femur",
         [] {
             Press(&SelectPanelController::OnFadeOthersClick);
             Undo();
             Isolate();
             Redo();
             Isolate();
             Undo();
         }},
        {"all parts of the body, then an isolation", "body main",
         [] {
             PressTab("GeneralGroup");
             Isolate();
             Isolate();
         }},
    };
};

TEST_P(UserSceneTest, ComesBackFromWhateverPassesOverIt) {
    Open();
    for (const auto& [what, structure, happens] : Steps::Cases) {
        Tap(structure);
        const UserScene::Entries before = UserScene::Now();
        happens();
        EXPECT_FALSE(BodyModelManager::Instance().IsIsolationMode()) << what;
        EXPECT_THAT(UserScene::Difference(before, UserScene::Now()), IsEmpty()) << what;
        SceneCommands::ResetAllEnvironment();
        Settle();
        EXPECT_THAT(UserScene::Covered(), IsEmpty()) << what;
    }
}

TEST_P(UserSceneTest, IsStoredWhateverStandsBeforeIt) {
    constexpr std::pair<const char*, void (*)()> Views[] = {
        {"gaster", &ShowCardia},
        {"femur", &Isolate},
        {"humerus", &Learn},
        {"tibia",
         [] {
             if (auto* benchmark = engine::FindFirst<RenderingBenchmark>(true)) benchmark->StartRendering(false);
             Step(3, 0.1f);
         }},
    };
    for (const auto& [structure, show] : Views) {
        if (IsPhone() && structure == std::string("tibia")) continue;  // phones have no benchmark
        Open();
        if (IsPhone() && std::string_view(structure) == "tibia") continue;  // only tablets have the benchmark
        Tap(structure);
        UserScene::Entries before = UserScene::Now();
        before.erase("selected");
        show();
        EXPECT_THAT(UserScene::Covered(), testing::Not(IsEmpty())) << structure;
        Restart();
        Open();
        EXPECT_THAT(UserScene::Difference(before, UserScene::Now()), IsEmpty()) << structure;
        Restart();
    }
}

}  // namespace
