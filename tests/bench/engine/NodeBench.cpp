// What 5,000 nodes cost: to switch on, to copy, to turn, to search, and in a frame in which they do nothing.
#include <benchmark/benchmark.h>

#include "engine/app/Application.h"
#include "engine/io/Resources.h"
#include "engine/scene/NodeLife.h"
#include "engine/scene/Scene.h"
#include "support/Folders.h"

using namespace engine;

namespace {

// Measures the scene's nodes and components without starting the application. MakeTree builds a
// root with 50 groups of 100 nodes, each carrying one component of the given type, and the
// benchmarks switch, copy, step, turn or search that tree. A World stands first in each benchmark,
// so it is destroyed last and clears the scene for the next one. Comparing Idle with Busy shows
// what an update method adds.
constexpr int GroupCount = 50;
constexpr int GroupSize = 100;

// Has no OnUpdate of its own, but a reference and a number among its described fields, so that
// copies have something to carry over.
struct Idle : Component {
    Ref<Node> _target;
    float _size = 1;
    BOOST_DESCRIBE_CLASS(Idle, (Component), (), (), (_target, _size))
};

struct BenchRow : Component {
    std::string _title;
    Ref<Node> _label;
    BOOST_DESCRIBE_CLASS(BenchRow, (Component), (), (), (_title, _label))
};
// The interface file names this component as an XML element, so it must be known by name; Idle and
// Busy are added by type and do not need that.
REGISTER_CLASS(BenchRow);

struct Busy : Component {
    void OnUpdate() override { ++count; }
    // Gives the update a small effect to carry out.
    int count = 0;
    BOOST_DESCRIBE_CLASS(Busy, (Component), (), (), ())
};

template <class T>
Node* MakeTree() {
    Node* root = Node::Create("Root");
    for (int i = 0; i < GroupCount; ++i) {
        Node* group = Node::Create("Group", root);
        for (int j = 0; j < GroupSize; ++j) Node::Create("Node", group)->Add<T>();
    }
    return root;
}

struct World {
    ~World() {
        // Unloading comes first, so that the nodes it destroys are freed by the next call.
        SceneManager::UnloadEverything();
        NodeLife::FreeDestroyed();
    }
};

template <class T>
void SwitchOffAndOn(benchmark::State& state) {
    const World world;
    Node* root = MakeTree<T>();
    for ([[maybe_unused]] auto _ : state) {
        // Off and on together make one pass, so each begins with an active tree.
        root->SetActive(false);
        root->SetActive(true);
    }
}
BENCHMARK(SwitchOffAndOn<Idle>)->Unit(benchmark::kMicrosecond);
BENCHMARK(SwitchOffAndOn<Busy>)->Unit(benchmark::kMicrosecond);

void CopyAndDestroy(benchmark::State& state) {
    const World world;
    Node* root = MakeTree<Idle>();
    for ([[maybe_unused]] auto _ : state) {
        Node::Copy(root)->Destroy();
        // Belongs to the measured time, and keeps the destroyed copies from piling up over the
        // passes.
        NodeLife::FreeDestroyed();
    }
}
BENCHMARK(CopyAndDestroy)->Unit(benchmark::kMicrosecond);

template <class T>
void Frame(benchmark::State& state) {
    const World world;
    MakeTree<T>();
    for ([[maybe_unused]] auto _ : state) Application::Step();
}
BENCHMARK(Frame<Idle>)->Unit(benchmark::kMicrosecond);
BENCHMARK(Frame<Busy>)->Unit(benchmark::kMicrosecond);

void TurnAndReadAllPoses(benchmark::State& state) {
    const World world;
    Node* root = MakeTree<Idle>();
    // Collected once, so the loop does not pay for the search; the pointers hold as long as the
    // tree stands.
    const std::vector<Idle*> all = root->GetAllBelow<Idle>();
    for ([[maybe_unused]] auto _ : state) {
        // Turning the root changes the world pose of everything below it, so no pose read next can
        // be the one from the last pass.
        root->Rotate(Vector3(0, 1, 0));
        for (const Idle* idle : all) benchmark::DoNotOptimize(idle->GetNode()->LocalToWorld());
    }
}
BENCHMARK(TurnAndReadAllPoses)->Unit(benchmark::kMicrosecond);

void FindAllComponents(benchmark::State& state) {
    const World world;
    MakeTree<Idle>();
    for ([[maybe_unused]] auto _ : state) benchmark::DoNotOptimize(FindAll<Idle>());
}
BENCHMARK(FindAllComponents)->Unit(benchmark::kMicrosecond);

// An interface as its file describes it, most of it from one template.
void LoadInterface(benchmark::State& state) {
    const World world;
    const Path folder = ScratchFolder() / "atlas-bench/assets";
    Files::MakeFolder(folder / "scenes");
    Files::MakeFolder(folder / "templates");
    // The text given at each use takes the place of {text}, and the label attribute names the
    // child node below.
    Files::Write(folder / "templates/row.xml",
                 R"(<template text=""><node name="Row" anchor="top" size="0 44"><BenchRow title="{text}" label="Label"/>
                    <node name="Label" anchor="fill"/></node></template>)");
    std::string scene = "<scene><node name='Canvas'><Canvas/>";
    // Each use brings a row and its label, so 2,500 of them make 5,000 nodes.
    for (int i = 0; i < 2500; ++i) scene += "<node use='row' text='Row'/>";
    Files::Write(folder / "scenes/interface.xml", scene + "</node></scene>");
    Resources::SetFolders({folder});
    for ([[maybe_unused]] auto _ : state) {
        SceneManager::Load("interface");
        NodeLife::FreeDestroyed();
    }
}
BENCHMARK(LoadInterface)->Unit(benchmark::kMillisecond);

}  // namespace
