// A restless user who changes the body, and meanwhile opens and closes whatever passes over it. The environment may ask
// for other walks: ATLAS_SEED is the first seed, ATLAS_WALKS their number.
#include "body/filters/BodySystemLayersHelper.h"
#include "engine/base/Random.h"
#include "support/UserScene.h"

using namespace atlas;
using engine::Random;
using testing::IsEmpty;

namespace {

struct Deed {
    const char* name;
    void (*happens)();
};

struct UserSceneSweep : WithUserScene {
    static BodySceneActionController& Actions() { return BodySceneActionController::Instance(); }
    static BodyModelManager& Body() { return BodyModelManager::Instance(); }
    static bool IsLearning() { return UIStateManager::Instance().CurrentState().GetLearningPanelState().IsOpened; }
    template <std::size_t Count>
    static const Deed& AnyOf(const Deed (&deeds)[Count]) {
        return deeds[Random::Int(0, Count)];
    }
    static void TapSomething() {
        std::vector<std::string> shown;
        for (const auto& [id, object] : Body().GetBodyModel().ModelObjects)
            if (object->IsFinalBodyObject() && !object->IsHidden()) shown.push_back(id);
        if (!shown.empty()) Tap(shown[static_cast<std::size_t>(Random::Int(0, static_cast<int>(shown.size())))]);
    }
    static void EndWhatPasses() {
        if (IsLearning()) EndLearning();
        if (Body().IsIsolationMode()) Isolate();
    }

    static inline const Deed Changes[] = {
        {"tap", &TapSomething},
        {"tap", &TapSomething},
        {"tap", &TapSomething},
        {"hide", [] { Press(&SelectPanelController::OnHideClick); }},
        {"fade", [] { Press(&SelectPanelController::OnFadeClick); }},
        {"fade others", [] { Press(&SelectPanelController::OnFadeOthersClick); }},
        {"hide others", [] { Press(&SelectPanelController::OnHideAllOthersClick); }},
        {"colour",
         [] {
             if (Body().SelectedObjects().empty()) return;
             UIStateManager::Instance().ClickedOnColorize();
             Settle();
             UIStateManager::Instance().ClickedOnColorize();
         }},
        {"deselect", [] { Body().GetSelector()->DeselectAllObjects(); }},
    };
    static inline const Deed Views[] = {
        {"isolation", &Isolate},
        {"isolation and back by a step",
         [] {
             Isolate();
             SelectPanelController::StepBack();
         }},
        {"isolation of an isolated one",
         [] {
             Isolate();
             Learn();
         }},
        {"chapter", &Learn},
        {"chapter with a tap",
         [] {
             Learn();
             TapSomething();
         }},
        {"chapter with an isolation",
         [] {
             Learn();
             LearningCore::Instance()->ToggleIsolateSelectedObject();
         }},
        {"isolation and undo",
         [] {
             Isolate();
             Undo();
         }},
        {"chapter and undo",
         [] {
             Learn();
             TapSomething();
             Undo();
             Undo();
         }},
        {"isolation and redo",
         [] {
             Isolate();
             Redo();
         }},
    };
    static inline const Deed Unrecorded[] = {
        {"home", [] { SceneCommands::ResetAllEnvironment(); }},
        {"an ePoster saved before an isolation and opened in it",
         [] {
             UserScene::Entries before = UserScene::Now();
             before.erase("selected");
             const Bookmark saved = BookmarkFactory::CreateBookmark(Body().GetBodyModel(), "", "", "");
             Isolate();
             SceneCommands::LoadFromBookmark(saved);
             Settle();
             EXPECT_FALSE(Body().IsIsolationMode());
             EXPECT_EQ(Actions().HistoryActionIndex(), -1);
             EXPECT_THAT(UserScene::Difference(before, UserScene::Now()), IsEmpty());
         }},
        {"layer",
         [] {
             constexpr std::array systems{BodySystemsType::Skeletal, BodySystemsType::Muscular,
                                          BodySystemsType::Arterial, BodySystemsType::Digestive};
             BodySystemLayersHelper::ToggleLayer(systems[static_cast<std::size_t>(Random::Int(0, 4))], 1);
         }},
    };

    // The scene of each entry of the history, as far as it is known.
    std::map<int, UserScene::Entries> scenes;
    std::string deeds;
    bool isRecorded = true;

    void Do(const Deed& deed) {
        deeds += std::string(", ") + deed.name;
        deed.happens();
        Settle();
    }
    void Expect(const UserScene::Entries& before) const {
        ASSERT_THAT(UserScene::Difference(before, UserScene::Now()), IsEmpty()) << deeds;
        ASSERT_THAT(UserScene::Covered(), IsEmpty()) << deeds;
    }
    // After an undo or redo, or when a view has closed.
    void ExpectSceneOfHistory() {
        const int index = Actions().HistoryActionIndex();
        // After unrecorded changes a step does not lead back to the very same scene.
        if (!isRecorded && (deeds.ends_with("undo") || deeds.ends_with("redo"))) scenes.clear();
        if (!scenes.contains(index)) scenes[index] = UserScene::Now();
        Expect(scenes[index]);
    }
    void Change() {
        const int before = Actions().HistoryActionIndex();
        Do(AnyOf(Changes));
        const int now = Actions().HistoryActionIndex();
        if (now == before) return ExpectSceneOfHistory();
        scenes.erase(scenes.upper_bound(before), scenes.end());
        scenes[now] = UserScene::Now();
    }
    // Steps that are recorded meanwhile, such as the end of an isolation, change nothing.
    void Pass() {
        const int before = Actions().HistoryActionIndex();
        const UserScene::Entries scene = UserScene::Now();
        Do(AnyOf(Views));
        EndWhatPasses();
        if (Actions().HistoryActionIndex() > before && !deeds.ends_with("redo")) {
            scenes.erase(scenes.upper_bound(before), scenes.end());
            scenes[Actions().HistoryActionIndex()] = scene;
        }
        ExpectSceneOfHistory();
    }
    void Walk(unsigned seed, int steps) {
        isRecorded = seed % 2 == 0;
        Random::Seed(seed);
        deeds = "seed " + std::to_string(seed);
        scenes = {{Actions().HistoryActionIndex(), UserScene::Now()}};
        for (int step = 0; step < steps && !HasFatalFailure(); ++step) {
            const int choice = Random::Int(0, isRecorded ? 9 : 10);
            if (choice < 4) {
                Change();
            } else if (choice < 7) {
                if (Body().SelectedObjects().size() != 1) continue;
                Pass();
            } else if (choice < 9) {
                Do(choice == 7 ? Deed{"undo", &Undo} : Deed{"redo", &Redo});
                EndWhatPasses();
                ExpectSceneOfHistory();
            } else {
                Do(AnyOf(Unrecorded));
                scenes = {{Actions().HistoryActionIndex(), UserScene::Now()}};
            }
        }
    }
};
ON_BOTH_LAYOUTS(UserSceneSweep);

long Asked(const char* variable, long otherwise) {
    const char* value = std::getenv(variable);
    return value ? std::atol(value) : otherwise;
}

TEST_P(UserSceneSweep, OnlyTheUserChangesIt) {
    const auto first = static_cast<unsigned>(Asked("ATLAS_SEED", 1));
    for (unsigned seed = first; seed < first + Asked("ATLAS_WALKS", 4) && !HasFatalFailure(); ++seed) {
        Open();
        Walk(seed, 60);
        if (HasFatalFailure()) return;
        if (isRecorded) {
            while (Actions().HistoryActionIndex() + 1 < std::ssize(Actions().HistoryActions())) Redo();
            EndWhatPasses();
            const UserScene::Entries newest = UserScene::Now();
            while (Actions().HistoryActionIndex() >= 0) Undo();
            while (Actions().HistoryActionIndex() + 1 < std::ssize(Actions().HistoryActions())) Redo();
            EndWhatPasses();
            Expect(newest);
        }
        UserScene::Entries stored = UserScene::Now();
        stored.erase("selected");
        Restart();
        Open();
        Expect(stored);
        Restart();
    }
}

}  // namespace
