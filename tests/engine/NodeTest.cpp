/*
 * Checks how nodes and components behave: the order of callbacks, changes made from within them,
 * destruction, searches, sibling order and poses. Witness components write each callback with the
 * name of their node into calls, and TakeCalls hands the list over and empties it, so that each
 * comparison covers only what happened since the last one. The fixture starts with an inactive
 * parent "P" and its child "C"; a test usually activates P, steps the frame and compares the list.
 */
#include "engine/scene/Node.h"

#include <gmock/gmock.h>

#include "engine/io/Settings.h"
#include "support/Calls.h"
#include "support/TestWorld.h"

using namespace engine;
using testing::ElementsAre;
using testing::IsEmpty;

namespace {

// Notes its callbacks, and does on the way what a test asks for.
struct Witness : Component {
    // Keyed by the name of the callback, as in Note. Each deed runs once.
    std::map<std::string, std::function<void()>> deeds;

    void Note(const std::string& callback) {
        calls.push_back(callback + " " + GetNode()->Name());
        // The deed is replaced by an empty one before it runs. It may thus cause the same callback
        // again without recursing, as a deed on "enabled" does when it switches its node off and
        // on.
        if (const auto deed = deeds.find(callback); deed != deeds.end()) std::exchange(deed->second, [] {})();
    }
    void OnCreated() override { Note("created"); }
    void OnEnabled() override { Note("enabled"); }
    void OnStart() override { Note("start"); }
    void OnUpdate() override { Note("update"); }
    void OnDisabled() override { Note("disabled"); }
    void OnDestroyed() override { Note("destroyed"); }
    void OnParentChanged() override { Note("moved"); }
    void OnPaused() override { Note("paused"); }
    void OnResumed() override { Note("resumed"); }
    void OnQuitting() override { Note("quitting"); }
};

struct Early : Witness {
    // Starts before components of the default order, however late it was enabled.
    int StartOrder() const override { return -1; }
};

// The order of these members matters, since child is created below parent.
struct NodeTest : TestWorld {
    // An inactive parent with a child, so that activation is one call.
    Node* parent = Node::Create("P");
    Node* child = Node::Create("C", parent);
    Witness *onParent, *onChild;

    NodeTest() {
        parent->SetActive(false);
        onParent = parent->Add<Witness>();
        onChild = child->Add<Witness>();
        // Each test starts from an empty list, whatever the setup has noted.
        calls.clear();
    }
};

}  // namespace

TEST_F(NodeTest, CallbacksComeParentsFirstAndStepByStep) {
    parent->SetActive(true);
    // The whole subtree is created before any of it is enabled, so OnEnabled can rely on
    // components further down.
    EXPECT_THAT(TakeCalls(), ElementsAre("created P", "created C", "enabled P", "enabled C"));
    Step();
    EXPECT_THAT(TakeCalls(), ElementsAre("start P", "start C", "update P", "update C"));
    parent->SetActive(false);
    parent->SetActive(true);
    // Neither "created" nor "start" comes again on a second activation.
    EXPECT_THAT(TakeCalls(), ElementsAre("disabled P", "disabled C", "enabled P", "enabled C"));
    parent->Destroy();
    // The second call must do nothing; the list below has each callback just once.
    parent->Destroy();
    EXPECT_THAT(TakeCalls(), ElementsAre("disabled P", "disabled C", "destroyed P", "destroyed C"));
}

TEST_F(NodeTest, ACallbackMayChangeTheFlagThatCalledIt) {
    onParent->deeds["enabled"] = [&] { parent->SetActive(false); };
    parent->SetActive(true);
    // C was created but not yet enabled when P went off again, so it hears neither "enabled" nor
    // "disabled".
    EXPECT_THAT(TakeCalls(), ElementsAre("created P", "created C", "enabled P", "disabled P"));

    onParent->deeds["enabled"] = [&] {
        parent->SetActive(false);
        parent->SetActive(true);
    };
    parent->SetActive(true);
    // The inner activation enables C. The outer one then continues and must not enable it a second
    // time.
    EXPECT_THAT(TakeCalls(), ElementsAre("enabled P", "disabled P", "enabled P", "enabled C"));

    onParent->deeds["disabled"] = [&] { parent->SetActive(true); };
    parent->SetActive(false);
    EXPECT_TRUE(child->ActiveInHierarchy());
    // P is active again before its deactivation gets to C, so C stays enabled and hears nothing.
    EXPECT_THAT(TakeCalls(), ElementsAre("disabled P", "enabled P"));
}

TEST_F(NodeTest, StartFollowsTheOrderOfEnablingUnlessAClassIsEarlier) {
    child->Add<Early>();
    parent->SetActive(true);
    onParent->SetEnabled(false);
    // Switching off and on puts P behind C in the queue for starting.
    onParent->SetEnabled(true);
    onChild->deeds["start"] = [&] { Node::Create("N", parent)->Add<Witness>(); };
    TakeCalls();
    Step();
    // The first "start C" is Early, the second is onChild, whose deed adds N; N still starts
    // within the same step. Updates do not follow that queue: P comes first again.
    EXPECT_THAT(TakeCalls(), ElementsAre("start C", "start C", "created N", "enabled N", "start P", "start N",
                                         "update P", "update C", "update C", "update N"));
}

TEST_F(NodeTest, DestroyedObjectsAreGoneAtOnceButReadableUntilTheFrameEnds) {
    parent->SetActive(true);
    const Ref<Node> ref = child;
    const Ref<Witness> componentRef = onChild;
    bool heard = false;
    Event<> event;
    // The listener belongs to onChild, so the event has to drop it once that component is
    // destroyed.
    event.Add(onChild, [&] { heard = true; });
    child->Destroy();
    event.Raise();
    EXPECT_FALSE(ref || componentRef || heard || event.HasListeners());
    EXPECT_EQ(parent->ChildCount(), 0);
    // The raw pointer may be used until the frame ends, and the node still knows its former path
    // although P no longer lists it.
    EXPECT_EQ(onChild->GetNode()->Path(), "/P/C");
    Step();
    // After the step the reference is stale, yet copying it must work and keep its number.
    EXPECT_EQ(ref.Number(), Ref<Node>(ref).Number());
}

TEST_F(NodeTest, ACallbackMaySaveANodeFromDestruction) {
    parent->SetActive(true);
    TakeCalls();
    onParent->deeds["destroyed"] = [&] { child->SetParent(nullptr); };
    parent->Destroy();
    // By the time P hears "destroyed", C is already disabled. Moved to the top it is active again,
    // hence "enabled C", and its own destruction is called off.
    EXPECT_THAT(TakeCalls(), ElementsAre("disabled P", "disabled C", "destroyed P", "moved C", "enabled C"));
    EXPECT_FALSE(child->IsDestroyed());

    // C is a root by now, so this destroys the same node again in the middle of its destruction.
    // It must not repeat any callback.
    onChild->deeds["disabled"] = [&] { child->Root()->Destroy(); };
    child->Destroy();
    EXPECT_THAT(TakeCalls(), ElementsAre("disabled C", "destroyed C"));
}

TEST_F(NodeTest, NothingMovesBelowADyingNode) {
    parent->SetActive(true);
    Node* other = Node::Create("O");
    onChild->deeds["destroyed"] = [&] { other->SetParent(parent); };
    parent->Destroy();
    EXPECT_TRUE(other->ActiveInHierarchy());
    // The refused move is logged once, and O stays an active root.
    EXPECT_EQ(Logged().size(), 1u);
}

TEST_F(NodeTest, TheMemoryOfOneMayHoldTheLifeOfAnother) {
    struct Holder : Component {
        Ref<Node> held;
        // Runs when the memory is released, not at Destroy, so another node is destroyed while the
        // engine is clearing up. It needs held to be set and alive.
        ~Holder() override { held->Destroy(); }
    };
    parent->SetActive(true);
    Node* holder = Node::Create("H");
    holder->Add<Holder>()->held = parent;
    holder->Destroy();
    Step();
    // What P hears on its way out is dropped here; the point is that the next step brings nothing
    // more.
    TakeCalls();
    Step();
    EXPECT_THAT(TakeCalls(), IsEmpty());
}

TEST_F(NodeTest, AFailingCallbackIsLoggedAndTheRestGoesOn) {
    onParent->deeds["created"] = [] { throw std::runtime_error("no ink"); };
    parent->SetActive(true);
    // "created P" is in the list because Note writes before it runs the deed. The exception does
    // not keep P from being enabled.
    EXPECT_THAT(TakeCalls(), ElementsAre("created P", "created C", "enabled P", "enabled C"));
    EXPECT_THAT(Logged(), ElementsAre("OnCreated of Witness failed: no ink"));
    EXPECT_EQ(Log::Recorded()[0].node, "/P");
}

TEST_F(NodeTest, ComponentsCanBeMadeReadyOnInactiveNodes) {
    onChild->EnsureCreated();
    // A repeated call has no effect, and neither does the later activation: "created C" comes
    // once.
    onChild->EnsureCreated();
    EXPECT_THAT(TakeCalls(), ElementsAre("created C"));
    onChild->SetEnabled(false);
    parent->SetActive(true);
    onChild->SetEnabled(true);
    EXPECT_THAT(TakeCalls(), ElementsAre("created P", "enabled P", "enabled C"));
}

TEST_F(NodeTest, PauseAndQuittingReachEverybody) {
    parent->SetActive(true);
    child->SetActive(false);
    TakeCalls();
    // Not paused yet, so this is no change and nobody is told.
    Application::SetPaused(false);
    Application::SetPaused(true);
    Application::SetPaused(false);
    // Pausing reaches only active nodes, so C hears nothing. Quitting further down reaches C as
    // well.
    EXPECT_THAT(TakeCalls(), ElementsAre("paused P", "resumed P"));
    Application::Quit();
    Step();
    // Quit does not cut the frame short; start and update still run.
    EXPECT_THAT(TakeCalls(), ElementsAre("start P", "update P"));
    Application::Shutdown();
    EXPECT_THAT(TakeCalls(), ElementsAre("quitting P", "quitting C", "disabled P", "destroyed P", "destroyed C"));
}

TEST_F(NodeTest, SettingsCanBeWrittenToTheVeryEnd) {
    // Written during the teardown, so the settings have to be saved after the last component is
    // destroyed.
    onParent->deeds["destroyed"] = [] { Settings::SetText("last", "words"); };
    parent->SetActive(true);
    Restart();
    EXPECT_EQ(Settings::GetText("last"), "words");
    EXPECT_FALSE(FindNode("P"));
}

TEST_F(NodeTest, SearchesLookAtTheFlagsTheyShould) {
    // P itself is inactive and still yields both components, while switching off C further down
    // removes it. FindAll, by contrast, skips whatever is inactive in the hierarchy unless told
    // otherwise.
    EXPECT_THAT(parent->GetAllBelow<Component>(), ElementsAre(onParent, onChild));
    EXPECT_THAT(FindAll<Witness>(), IsEmpty());
    EXPECT_THAT(FindAll<Witness>(true), ElementsAre(onParent, onChild));
    child->SetActive(false);
    EXPECT_THAT(parent->GetAllBelow<Witness>(), ElementsAre(onParent));
    EXPECT_EQ(child->GetAbove<Witness>(), onChild);
    EXPECT_EQ(FindNode("C"), child);
    // A slash within a name must not break the search by path: "C/a/b" finds the node "a/b" below
    // C.
    Node* deep = Node::Create("D", Node::Create("a/b", child));
    EXPECT_EQ(parent->Find("C/a/b"), deep->Parent());
    // The three steps up lead from D over "a/b" and C to P, and then down to C again.
    EXPECT_EQ(deep->Find("../../../C"), child);
    EXPECT_EQ(parent->FindDeep("D"), deep);
}

TEST_F(NodeTest, SiblingsKeepTheirOrderWhileTheyMove) {
    Node* b = Node::Create("B", parent);
    Node* d = Node::Create("D", parent);
    child->SetAsLastSibling();
    d->SetAsFirstSibling();
    // From C, B, D the first move gives B, D, C and the second D, B, C.
    EXPECT_THAT(parent->Children(), ElementsAre(d, b, child));
    child->SetSiblingIndex(1);
    EXPECT_THAT(parent->Children(), ElementsAre(d, child, b));
    // A move below one's own child would close a circle. It is refused with one log entry, and P
    // stays a root.
    parent->SetParent(child);
    EXPECT_EQ(parent->Parent(), nullptr);
    EXPECT_EQ(Logged().size(), 1u);
}

// --- poses ---

namespace {
void ExpectNear(Vector3 a, Vector3 b) { EXPECT_LT(glm::distance(a, b), 1e-4f) << a.x << " " << a.y << " " << a.z; }
}  // namespace

TEST_F(NodeTest, ANodeBelowAMirroredOneTurnsTheOtherWay) {
    parent->SetLocalScale({-1, 1, 1});
    const Quaternion turn = FromEuler({20, 30, 40});
    child->SetLocalRotation(turn);
    child->SetLocalPosition({1, 2, 3});
    const Quaternion world = child->Rotation();
    // Mirroring along x keeps the part of a turn about x and reverses those about y and z.
    ExpectNear({world.x, world.y, world.z}, {turn.x, -turn.y, -turn.z});
    ExpectNear(child->WorldScale(), {-1, 1, 1});
    ExpectNear(child->Position(), {-1, 2, 3});
    EXPECT_TRUE(child->IsMirrored());
    // Setting a world rotation has to undo the mirroring in the local one, so that it reads back
    // unchanged.
    child->SetRotation(turn);
    const Quaternion back = child->Rotation();
    ExpectNear({back.x, back.y, back.z}, {turn.x, turn.y, turn.z});
}

TEST_F(NodeTest, MovingToAnotherParentKeepsThePoseWhereWanted) {
    Node* other = Node::Create("Other");
    other->SetPosition({5, -3, 2});
    other->SetEuler({10, 200, 5});
    // Mirrored but equal in size on all axes; uneven scales under a turned parent would skew the
    // child, and no pose could keep it in place.
    other->SetLocalScale({-2, 2, 2});
    child->SetPosition({1, 2, 3});
    child->SetEuler({30, 90, 0});
    child->SetLocalScale({1, 2, 3});
    // The 90 degrees about y turn forward to +x, and the 30 about x tip it down: (cos 30, -sin 30,
    // 0).
    ExpectNear(child->ForwardAxis(), {0.866f, -0.5f, 0});
    const Vector3 corner = child->PointToWorld({1, 1, 1});
    child->SetParent(other);
    ExpectNear(child->Position(), {1, 2, 3});
    ExpectNear(child->ForwardAxis(), {0.866f, -0.5f, 0});
    ExpectNear(child->WorldScale(), {1, 2, 3});
    ExpectNear(child->PointToWorld({1, 1, 1}), corner);
    ExpectNear(child->PointToLocal(corner), {1, 1, 1});
    child->SetParent(parent, false);
    // Without keeping the world pose the local values stay as they are. P has not been moved, so
    // local and world position agree.
    ExpectNear(child->Position(), child->LocalPosition());
}

TEST_F(NodeTest, PosesFollowTheirParentsAndAxes) {
    const std::uint64_t version = child->PoseVersion();
    parent->SetEuler({-10, 370, 0});
    // Angles read back between 0 and 360: -10 becomes 350, and 370 becomes 10.
    ExpectNear(parent->Euler(), {350, 10, 0});
    EXPECT_GT(child->PoseVersion(), version);
    parent->SetEuler({0, 90, 0});
    child->SetLocalPosition({0, 0, 1});
    // Under a parent turned by 90 degrees the child's z axis points along world x. Translate
    // follows it by default, and follows the world axes when given false.
    ExpectNear(child->Position(), {1, 0, 0});
    child->Translate({0, 0, 1});
    ExpectNear(child->Position(), {2, 0, 0});
    child->Translate({0, 0, 1}, false);
    ExpectNear(child->Position(), {2, 0, 1});
    child->RotateAround({0, 0, 1}, Up, 90);
    // The child is 2 away from the centre along x. A quarter turn about Up takes that to -z, and 1
    // - 2 gives -1.
    ExpectNear(child->Position(), {0, 0, -1});
    child->LookAt({0, 0, 5});
    ExpectNear(child->ForwardAxis(), Forward);
    parent->SetLocalScale({1, 0, 1});
    // A scale of 0 cannot be inverted, so that axis yields 0 instead of a division by zero. World
    // x becomes local z because P is still turned by 90 degrees.
    ExpectNear(parent->PointToLocal({1, 7, 0}), {0, 0, 1});
}
