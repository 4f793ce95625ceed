// An atlas in which each structure of the sample is there many times, in the model and in the database: its start, and
// what the user does there. Nothing in it may grow faster than their number.
#include <benchmark/benchmark.h>
#include <tiny_gltf.h>

#include "Started.h"
#include "body/model/BodyModelManager.h"
#include "interaction/selection/BodySceneActionController.h"
#include "selection/SelectPanelController.h"
#include "shell/Program.h"
#include "support/ContentDatabase.h"

using namespace atlas;
using engine::Format;
using engine::Path;

namespace {

const char* const ModelFile = "Models/main_scene.glb";
const char* const DatabaseFile = "db/somavista.sqlite";

// The copies of "femur" are "1 femur", "2 femur" and so on.
void MultiplyModel(const Path& from, const Path& to, int times) {
    tinygltf::TinyGLTF library;
    tinygltf::Model model;
    std::string error, warning;
    if (!library.LoadBinaryFromFile(&model, &error, &warning, from)) throw std::runtime_error(error);
    // The loops below read this copy while model.nodes grows, so that new nodes are neither
    // visited nor copied again.
    const std::vector<tinygltf::Node> originals = model.nodes;
    for (std::size_t parent = 0; parent < originals.size(); ++parent)
        for (int copy = 1; copy < times; ++copy)
            for (const int child : originals[parent].children) {
                tinygltf::Node node = originals[static_cast<std::size_t>(child)];
                // Only leaves are multiplied. A copied parent would point to the same children as
                // its original. The copies keep the mesh index of the original, so the geometry is
                // in the file once.
                if (!node.children.empty()) continue;
                node.name = Format("{0} {1}", copy, node.name);
                model.nodes[parent].children.push_back(static_cast<int>(model.nodes.size()));
                model.nodes.push_back(node);
            }
    std::filesystem::create_directories(to.parent_path());
    // Without a writer no image is encoded; the flags below ask for one binary file with its
    // buffers inside.
    library.SetImageWriter(nullptr, nullptr);
    library.WriteGltfSceneToFile(&model, to, false, true, false, true);
}

void MultiplyRows(const Path& from, const Path& to, int times) {
    std::vector<std::string> tables{"skeletal_hierarchy_parts", "region_object_data", "sex_object_data"};
    for (const std::string system : {"skeleton", "connective", "muscular", "nervous", "digestive", "respiratory",
                                     "urinary", "generalanatomy", "arterial", "venous", "cns", "endocryn", "sensory"})
        tables.insert(tables.end(), {"content_" + system, "hierarchy_" + system});
    tables.push_back("hierarchy_regions");
    std::string sql;
    // Copy 2 of the row 17 for "femur" gets the id 2000017 and the object_id "2 femur", the same
    // name that MultiplyModel gives the node. The limit on id keeps rows that were inserted for
    // earlier copies from being copied again, so growth stays linear. With times = 1 the script is
    // empty and the database is just copied.
    for (const std::string& table : tables)
        for (int copy = 1; copy < times; ++copy)
            sql += Format(
                "CREATE TEMP TABLE copies AS SELECT * FROM {0} WHERE id < 1000000 AND object_id != '';"
                "UPDATE copies SET id = id + {1} * 1000000, object_id = '{1} ' || object_id;"
                "INSERT INTO {0} SELECT * FROM copies; DROP TABLE copies;",
                table, copy);
    std::filesystem::create_directories(to.parent_path());
    // Throws if the target is there already, so the folder of the previous atlas must be gone by
    // now.
    std::filesystem::copy_file(from, to);
    content_database::Run(to, sql);
}

// Owns the enlarged content folder and the program that runs on it. Building it is slow and
// belongs before the timed loop. All instances use the same folder, so only one may exist at a
// time.
class LargeAtlas {
public:
    explicit LargeAtlas(benchmark::State& state) : _state(state) {
        const Path sample = SourceFolder() / "build/sample";
        const int times = static_cast<int>(state.range(0));
        MultiplyModel(sample / ModelFile, _content / ModelFile, times);
        MultiplyRows(sample / DatabaseFile, _content / DatabaseFile, times);
        // Only now, when both files are complete, may the program get the folder.
        _program.emplace(false, _content);
    }
    ~LargeAtlas() {
        // Counted here because the structures are there only after Begin, and must be read before
        // the program goes. The folder is removed last, when the program no longer uses it.
        _state.counters["structures"] =
            static_cast<double>(BodyModelManager::Instance().GetBodyModel().ModelObjects.size());
        _program.reset();
        std::filesystem::remove_all(_content);
    }
    static void Begin() {
        Program::Begin(false);
        while (!Program::HasArrived()) engine::Application::Step();
    }

private:
    benchmark::State& _state;
    const Path _content = ScratchFolder() / "large-atlas";
    std::optional<Started> _program;
};

void BM_StartOfALargeAtlas(benchmark::State& state) {
    const LargeAtlas atlas(state);
    // Only the start is timed, not the making of the files. One iteration, because the program is
    // made once, outside the loop.
    for (auto _ : state) LargeAtlas::Begin();
}
BENCHMARK(BM_StartOfALargeAtlas)
    ->Arg(1)
    ->Arg(6)
    ->Arg(23)
    ->Iterations(1)
    ->Unit(benchmark::kMillisecond)
    ->MeasureProcessCPUTime();

void Act(SceneAction action, const ModelObjectList& objects) {
    BodySceneActionController::Instance().MakeAction(action, objects, true);
}
void Undo() { BodySceneActionController::Instance().DoUndo(); }
SelectPanelController& Commands() { return *SelectPanelController::Instance(); }

// An action and what takes it back, so that the state after both is the one before and the loop
// can run any number of times.
struct Deed {
    const char* name;
    void (*happens)();
    void (*ends)();
};
// Chosen by the second benchmark argument, so a new entry also needs its index in ArgsProduct
// below.
constexpr Deed Deeds[] = {
    {"select, undo", [] { Act(SceneAction::Select, {BodyModelManager::Instance().FindBy("tibia")}); }, &Undo},
    {"fade others, undo", [] { Commands().OnFadeOthersClick(); }, &Undo},
    {"isolate, show all", [] { Commands().OnIsolateClick(); }, [] { Commands().OnIsolateClick(); }},
};

// Each with the frame that follows it.
void BM_DeedInALargeAtlas(benchmark::State& state) {
    const LargeAtlas atlas(state);
    LargeAtlas::Begin();
    // The starting selection for all deeds. The first deed selects the tibia instead, so that it
    // really changes something.
    Act(SceneAction::Select, {BodyModelManager::Instance().FindBy("femur")});
    const Deed& deed = Deeds[state.range(1)];
    state.SetLabel(deed.name);
    // One iteration is two steps and two frames, so the reported time is that of the whole pair.
    for (auto _ : state)
        for (void (*step)() : {deed.happens, deed.ends}) {
            step();
            engine::Application::Step();
        }
}
BENCHMARK(BM_DeedInALargeAtlas)->ArgsProduct({{1, 23}, {0, 1, 2}})->Unit(benchmark::kMillisecond);

}  // namespace
