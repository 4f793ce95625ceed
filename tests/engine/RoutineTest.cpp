/*
 * Follows coroutines through their waits, nesting, failures and the ways they are stopped. Most
 * routines append letters to a shared trace, Step advances the frames, and the tests compare which
 * letters came in which order. Starting runs a routine up to its first wait, so some letters are
 * there before any Step. The later tests tie a routine's life to its component, node or owner, and
 * set delayed calls apart from routines.
 */
#include "engine/scene/Routine.h"

#include <gmock/gmock.h>

#include "support/TestWorld.h"

using namespace engine;
using testing::ElementsAre;

namespace {

struct Worker : Component {};

struct RoutineTest : TestWorld {
    Node* node = Node::Create("Node");
    Worker* worker = node->Add<Worker>();
    std::string trace;

    // Empties the trace as well, so that the next check sees new letters only.
    std::string TakeTrace() { return std::exchange(trace, {}); }
};

// Marks the moment when the routine's frame, and with it its locals, is destroyed.
struct Local {
    std::string& trace;
    ~Local() { trace += '~'; }
};

// Writes its name before each wait and a dot at the end: with 2 frames "a" at the start, "a" after
// one step and "." after two. The trace is held by reference and must outlive the routine.
Routine Count(std::string& trace, char name, int frames) {
    for (int i = 0; i < frames; ++i) {
        trace += name;
        co_await NextFrame();
    }
    trace += '.';
}

// Waits first, so that the error comes in a later frame, when another routine can be waiting for
// it.
Routine Fail() {
    co_await NextFrame();
    throw std::runtime_error("no way");
}

}  // namespace

TEST_F(RoutineTest, TheFirstStepRunsAtOnceAndTheOthersInOrderOfTheStart) {
    worker->StartRoutine(Count(trace, 'a', 2));
    const RoutineHandle b = worker->StartRoutine(Count(trace, 'b', 1));
    EXPECT_EQ(TakeTrace(), "ab");
    Step();
    EXPECT_EQ(TakeTrace(), "a.");
    EXPECT_FALSE(b.IsRunning());
    Step();
    EXPECT_EQ(TakeTrace(), ".");
}

TEST_F(RoutineTest, StoppedFromInsideItGoesOnToItsNextWait) {
    const auto switchOff = [](RoutineTest& test) -> Routine {
        const Local local{test.trace};
        co_await NextFrame();
        // Stops the routine that is running this very line. Its frame cannot go while its code
        // runs, so "log" is still written, and the next wait is where it ends.
        test.node->SetActive(false);
        test.trace += "log";
        co_await NextFrame();
        test.trace += "never";
    };
    RoutineHandle handle = worker->StartRoutine(switchOff(*this));
    Step();
    EXPECT_EQ(TakeTrace(), "log~");
    EXPECT_FALSE(handle.IsRunning());
    node->SetActive(true);
    Step();
    EXPECT_EQ(trace, "");
}

TEST_F(RoutineTest, EveryWaitEndsWhenItShould) {
    struct Case {
        const char* name;
        std::function<RoutineWait()> wait;
        int frames;  // of 0.1 s, until it goes on
    };
    // A wait takes at least one frame, even for no time or a condition already met. 0.25 s takes
    // three frames, as two make only 0.2 s.
    const Case cases[] = {
        {"next frame", [] { return NextFrame(); }, 1},
        {"no time", [] { return Seconds(0); }, 1},
        {"seconds", [] { return Seconds(0.3f); }, 3},
        {"real seconds", [] { return RealSeconds(0.25f); }, 3},
        {"a condition", [] { return Until([] { return true; }); }, 1},
        {"the end of the frame", [] { return EndOfFrame(); }, 1},
        {"a fixed step", [] { return FixedStep(); }, 1},
    };
    const auto wait = [](RoutineWait wait) -> Routine { co_await std::move(wait); };
    for (const Case& c : cases) {
        const RoutineHandle handle = worker->StartRoutine(wait(c.wait()));
        int frames = 0;
        // The limit of 10 turns a wait that never ends into a failed check instead of a hang.
        for (; handle.IsRunning() && frames < 10; ++frames) Step(0.1f);
        EXPECT_EQ(frames, c.frames) << c.name;
    }

    Clock::SetTimeScale(0);
    const RoutineHandle scaled = worker->StartRoutine(wait(Seconds(0.1f)));
    const RoutineHandle real = worker->StartRoutine(wait(RealSeconds(0.1f)));
    Step(5, 0.1f);
    EXPECT_TRUE(scaled.IsRunning());
    EXPECT_FALSE(real.IsRunning());
}

TEST_F(RoutineTest, FixedStepsAndFrameEndsHaveTheirOwnPace) {
    const auto repeat = [](std::string& trace, char name, std::function<RoutineWait()> wait) -> Routine {
        while (true) {
            co_await wait();
            trace += name;
        }
    };
    worker->StartRoutine(repeat(trace, 'f', [] { return FixedStep(); }));
    worker->StartRoutine(repeat(trace, 'e', [] { return EndOfFrame(); }));
    Step(0.01f);
    EXPECT_EQ(TakeTrace(), "e");
    Step(0.05f);
    // Three fixed steps fall into this longer frame, all before its end.
    EXPECT_EQ(TakeTrace(), "fffe");
}

TEST_F(RoutineTest, ANestedRoutineBelongsToItsOuterOne) {
    const auto outer = [](std::string& trace) -> Routine {
        const Local local{trace};
        co_await Count(trace, 'n', 2);
        trace += 'o';
        try {
            co_await Fail();
        } catch (const std::runtime_error& error) {
            trace += error.what();
        }
        co_await Count(trace, 'm', 9);
    };
    RoutineHandle handle = worker->StartRoutine(outer(trace));
    EXPECT_EQ(TakeTrace(), "n");
    Step();
    EXPECT_EQ(TakeTrace(), "n");
    Step();
    // The nested routine's end and the outer one's next line come in the same step. The outer one
    // then waits in Fail, whose error reaches it one step later.
    EXPECT_EQ(TakeTrace(), ".o");
    Step();
    EXPECT_EQ(TakeTrace(), "no waym");
    handle.Stop();
    // Stopping the outer routine takes the nested one along: no further "m" follows.
    EXPECT_EQ(TakeTrace(), "~");
    Step();
    EXPECT_EQ(trace, "");
}

TEST_F(RoutineTest, WhoWaitsForARoutineGoesOnHoweverItEnds) {
    const auto wait = [](std::string& trace, RoutineHandle other) -> Routine {
        try {
            co_await other;
            trace += "ended";
        } catch (const std::runtime_error& error) {
            trace += error.what();
        }
    };
    RoutineHandle stopped = worker->StartRoutine(Count(trace, 'x', 9));
    worker->StartRoutine(wait(trace, stopped));
    worker->StartRoutine(wait(trace, worker->StartRoutine(Fail())));
    TakeTrace();
    stopped.Stop();
    Step();
    // Being stopped counts as a normal end for the waiting routine, while a failure is thrown into
    // it. An error that was handed on is not logged; the one below, with nobody waiting, is.
    EXPECT_EQ(TakeTrace(), "endedno way");
    EXPECT_THAT(Logged(), ElementsAre());
    worker->StartRoutine(Fail());
    Step();
    EXPECT_THAT(Logged(), ElementsAre("A routine of Worker failed: no way"));
}

TEST_F(RoutineTest, RoutinesEndWithTheNodeButNotWithTheEnabledFlag) {
    auto* other = node->Add<Worker>();
    const RoutineHandle persistent = RoutineRunner::StartPersistent(Count(trace, 'p', 9));
    const RoutineHandle mine = worker->StartRoutine(Count(trace, 'm', 9));
    const RoutineHandle others = other->StartRoutine(Count(trace, 'o', 9));
    // The flag leaves routines running; switching off the node below ends them.
    worker->SetEnabled(false);
    EXPECT_TRUE(mine.IsRunning());
    worker->StopAllRoutines();
    EXPECT_FALSE(mine.IsRunning());
    EXPECT_TRUE(others.IsRunning());
    node->SetActive(false);
    EXPECT_FALSE(others.IsRunning());
    EXPECT_FALSE(worker->StartRoutine(Count(trace, 'i', 9)));
    EXPECT_EQ(Logged().size(), 1u);
    node->Destroy();
    EXPECT_TRUE(persistent.IsRunning());
}

TEST_F(RoutineTest, ANodeThatIsSwitchedOnAgainFromInsideHasNewRoutinesOnly) {
    struct Stubborn : Component {
        std::function<void()> deed;
        // The deed is taken out before it runs, so that it happens once. Calling an empty one
        // would throw, which is why the test leaves a harmless deed behind for a later switching
        // off.
        void OnDisabled() override { std::exchange(deed, nullptr)(); }
    };
    auto* stubborn = node->Add<Stubborn>();
    const RoutineHandle old = stubborn->StartRoutine(Count(trace, 'o', 9));
    RoutineHandle next;
    // Runs in the middle of SetActive(false), which must end the old routine but spare the one
    // started here.
    stubborn->deed = [&] {
        node->SetActive(true);
        next = stubborn->StartRoutine(Count(trace, 'n', 9));
    };
    node->SetActive(false);
    EXPECT_FALSE(old.IsRunning());
    EXPECT_TRUE(next.IsRunning());
    stubborn->deed = [] {};
}

TEST_F(RoutineTest, WhoWaitsDoesNotOutliveItsOwner) {
    const auto endOwner = [](std::unique_ptr<Object>& owner) -> Routine {
        co_await NextFrame();
        owner.reset();
    };
    const auto wait = [](std::string& trace, RoutineHandle other) -> Routine {
        co_await other;
        trace += "never";
    };
    auto owner = std::make_unique<Object>();
    // The worker owns endOwner and the Object owns the waiting routine. When the owner goes, the
    // waiting one must go too, although what it waits for ends in the same step.
    RoutineRunner::Start(wait(trace, worker->StartRoutine(endOwner(owner))), owner.get());
    Step(2, 0.1f);
    EXPECT_EQ(trace, "");
}

TEST_F(RoutineTest, DelayedCallsRunAlsoWhileInactiveUntilTheirOwnerIsDestroyed) {
    worker->Delay(0.3f, [&] { trace += 'c'; });
    worker->Delay(0, [&] { trace += 'a'; });
    worker->Delay(0.2f, [&] { trace += 'b'; });
    DelayedCall cancelled = worker->Delay(0.1f, [&] { trace += 'x'; });
    worker->Delay(0.9f, [&] { trace += 'y'; });
    node->SetActive(false);
    worker->StopAllRoutines();
    cancelled.Cancel();
    Step(0);
    // Even a delay of 0 waits for the next step, which may itself last no time. Later calls run by
    // due time, so "b" at 0.2 s comes before "c" at 0.3 s.
    EXPECT_EQ(TakeTrace(), "a");
    Step(0.5f);
    EXPECT_EQ(TakeTrace(), "bc");
    node->Destroy();
    Step(2, 1);
    EXPECT_EQ(trace, "");
}
