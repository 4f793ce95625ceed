// How the body hands isolations to the interaction.
#include "BodyWorld.h"

using namespace atlas;
using testing::ElementsAre;
using testing::IsEmpty;

namespace {

// Notes what it is asked for, and finishes when it is told to.
struct Recorded : IIsolation {
    // Both references point into the fixture, so a Recorded must not be used after the fixture is
    // gone.
    std::vector<std::string>& calls;
    std::function<void()>& finish;
    Recorded(std::vector<std::string>& list, std::function<void()>& finisher) : calls(list), finish(finisher) {}

    // Returns without calling onFinished. The callback is kept in finish, so the isolation stays
    // under way until the test calls it.
    void Isolate(const UIState*, std::function<void()> onFinished, bool dontUsePreviousPosition) override {
        calls.push_back(dontUsePreviousPosition ? "isolate here" : "isolate");
        finish = std::move(onFinished);
    }
    void Deisolate(std::function<void()> onFinished) override {
        calls.push_back("deisolate");
        finish = std::move(onFinished);
    }
};

// Replaces the real isolation by Recorded, so a test decides when a move ends and reads in calls
// what was asked for.
class IsolationTest : public BodyWorld {
protected:
    IsolationTest() {
        state = engine::Node::Create("State")->Add<GlobalState>();
        // Ids are noted when the isolation is made, which puts them before the entry of Isolate
        // itself.
        BodyModelManager::Services().makeIsolation = [this](const ModelObjectList& objects, const IIsolation*) {
            for (const std::string& id : Ids(objects)) calls.push_back(id);
            return std::make_shared<Recorded>(calls, finish);
        };
    }
    // Drops the last callback and what it captured while the other members and the world still
    // exist.
    ~IsolationTest() override { finish = nullptr; }

    GlobalState* state;
    std::vector<std::string> calls;
    std::function<void()> finish;
};

}  // namespace

TEST_F(IsolationTest, BlocksInputUntilEverythingIsInPlace) {
    // The true arrives as dontUsePreviousPosition and is noted as "isolate here".
    Manager().DoIsolate({Find("femur"), Find("sternum")}, nullptr, true);
    EXPECT_EQ(state->InteractionBlockCount(), 1);
    finish();
    EXPECT_EQ(state->InteractionBlockCount(), 0);
    bool isBack = false;
    // The callback runs through finish, not within this call.
    Manager().DoDeisolate([&] { isBack = true; });
    EXPECT_EQ(state->InteractionBlockCount(), 1);
    finish();
    EXPECT_TRUE(isBack);
    EXPECT_EQ(state->InteractionBlockCount(), 0);
    EXPECT_THAT(calls, ElementsAre("femur", "sternum", "isolate here", "deisolate"));
}

TEST_F(IsolationTest, NothingToIsolateOrToLeaveChangesNothing) {
    Manager().DoIsolate(ModelObjectList());
    Manager().DoIsolate(nullptr);
    // With nothing isolated the callback still runs, and at once, since no finish is called here.
    // The call without a callback must pass as well.
    int returns = 0;
    Manager().DoDeisolate([&] { ++returns; });
    Manager().DoDeisolate();
    EXPECT_EQ(returns, 1);
    EXPECT_THAT(calls, IsEmpty());
    EXPECT_EQ(state->InteractionBlockCount(), 0);
}

TEST_F(IsolationTest, ABoneWithOneOfItsPartsHasTheRowChosen) {
    std::vector<SkeletalPartPtr> chosen;
    BodyModelManager::Services().chooseRowOfPart = [&](const SkeletalPartPtr& part) { chosen.push_back(part); };
    const auto part = std::make_shared<SkeletalPartHierarchy>();
    part->SetType("surface");
    Manager().DoIsolate(Find("femur"), part);
    EXPECT_EQ(Find("femur")->SpecialType(), SpecialSelection::SurfaceOnly);
    // As the interaction does: the row is only chosen while its bone is isolated.
    UIStateManager::Instance().ChangeBodySelectionState(
        UIStateManager::CurrentBodySelection().ChangeIsolated(Share({Find("femur")})));
    finish();
    // After 0.1 s nothing may be chosen yet, after 0.3 s in all it must be.
    Step(0.1f);
    EXPECT_THAT(chosen, IsEmpty());
    Step(0.2f);
    EXPECT_THAT(chosen, ElementsAre(part, part));  // off, because it is shown, and on again
}
