// Callbacks that switch, move, copy and destroy whatever they like: each component must still see its own callbacks in
// order, and the tree must stay whole.
#include "engine/base/Random.h"
#include "support/TestWorld.h"

using namespace engine;

namespace {

// Nodes made by DoSomething. Being references, they turn false once their node is destroyed,
// whoever destroyed it.
std::vector<Ref<Node>> nodes;
// How many calls of DoSomething are under way from within callbacks.
int depth = 0;

// Drops dead references before it picks, so the result is alive at that moment; null if none is
// left.
Node* Any() {
    std::erase_if(nodes, [](const Ref<Node>& node) { return !node; });
    return nodes.empty() ? nullptr
                         : nodes[static_cast<std::size_t>(Random::Int(0, static_cast<int>(nodes.size())))].Get();
}

void DoSomething();

// Tracks the phase its callbacks have led to and fails on a forbidden step. Destruction, for
// instance, may follow Created or Disabled but not Enabled, so an enabled component must hear
// OnDisabled first.
struct Restless : Component {
    enum class Phase { New, Created, Enabled, Disabled, Destroyed } phase = Phase::New;
    bool hasStarted = false;

    void Enter(Phase next, std::initializer_list<Phase> from) {
        EXPECT_NE(std::find(from.begin(), from.end(), phase), from.end()) << int(phase) << " -> " << int(next);
        // Set before anything else happens, because the deed below may call back into this very
        // component.
        phase = next;
        // One callback in three acts, and only up to five levels deep; without the limit the
        // recursion might not end.
        if (depth > 4 || Random::Int(0, 3) > 0) return;
        ++depth;
        DoSomething();
        --depth;
    }
    void OnCreated() override { Enter(Phase::Created, {Phase::New}); }
    void OnEnabled() override { Enter(Phase::Enabled, {Phase::Created, Phase::Disabled}); }
    void OnStart() override {
        // The exchange catches a second start, and OnUpdate relies on the flag to catch an update
        // without a start.
        EXPECT_FALSE(std::exchange(hasStarted, true));
        Enter(phase, {Phase::Enabled});
    }
    void OnUpdate() override {
        EXPECT_TRUE(hasStarted);
        Enter(phase, {Phase::Enabled});
    }
    void OnDisabled() override { Enter(Phase::Disabled, {Phase::Enabled}); }
    void OnDestroyed() override { Enter(Phase::Destroyed, {Phase::Created, Phase::Disabled}); }
    BOOST_DESCRIBE_CLASS(Restless, (Component), (), (), ())
};

void DoSomething() {
    Node* node = Any();
    // Both may be the same node, or one may lie below the other, so impossible moves are tried as
    // well.
    Node* other = Any();
    const bool isFull = nodes.size() > 60;
    // Above 60 nodes the range starts at 3, which leaves out creating, copying and adding. Without
    // a node, creating one is the only choice.
    switch (node ? Random::Int(isFull ? 3 : 0, 9) : 0) {
        case 0:
            nodes.emplace_back(Node::Create("N", other));
            return;
        case 1:
            nodes.emplace_back(Node::Copy(node, other));
            return;
        case 2:
            node->Add<Restless>();
            return;
        case 3:
            return node->Destroy();
        case 4:
            return node->SetParent(other);
        case 5:
            return node->SetActive(!node->ActiveSelf());
        case 6:
            return node->SetAsFirstSibling();
        case 7:
            if (auto* component = node->Get<Restless>()) component->SetEnabled(!component->Enabled());
            return;
        default:
            if (auto* component = node->Get<Restless>()) component->Destroy();
    }
}

// Recomputes from the flags along the path what should be active, and compares it with what nodes
// and components believe.
void ExpectWhole(const Node& node, bool isAboveActive) {
    const bool isActive = isAboveActive && node.ActiveSelf();
    EXPECT_EQ(node.ActiveInHierarchy(), isActive);
    for (const Component* component : node.Components())
        EXPECT_EQ(static_cast<const Restless*>(component)->phase == Restless::Phase::Enabled,
                  isActive && component->Enabled());
    for (const Node* child : node.Children()) {
        EXPECT_EQ(child->Parent(), &node);
        ExpectWhole(*child, isActive);
    }
}

}  // namespace

TEST_F(TestWorld, TheTreeSurvivesWhateverCallbacksDo) {
    Log::SetEnabled(false);  // moves below oneself are refused aloud
    // The tree is kept from one seed to the next, so a failure under a late seed may need the
    // earlier ones to recur.
    for (int seed = 0; seed < 40; ++seed) {
        Random::Seed(static_cast<std::uint64_t>(seed));
        for (int i = 0; i < 100; ++i) {
            DoSomething();
            if (i % 10 == 0) Step();
        }
        for (const Node* root : SceneManager::Active()->Roots()) ExpectWhole(*root, true);
        if (HasFailure()) FAIL() << "with seed " << seed;
    }
    nodes.clear();
}
