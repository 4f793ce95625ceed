// The start of an atlas in which each structure of the sample is there many times, in the model and in the database.
// Nothing in it may grow faster than their number.
#include <benchmark/benchmark.h>
#include <tiny_gltf.h>

#include "Started.h"
#include "body/model/BodyModelManager.h"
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
    const std::vector<tinygltf::Node> originals = model.nodes;
    for (std::size_t parent = 0; parent < originals.size(); ++parent)
        for (int copy = 1; copy < times; ++copy)
            for (const int child : originals[parent].children) {
                tinygltf::Node node = originals[static_cast<std::size_t>(child)];
                if (!node.children.empty()) continue;
                node.name = Format("{0} {1}", copy, node.name);
                model.nodes[parent].children.push_back(static_cast<int>(model.nodes.size()));
                model.nodes.push_back(node);
            }
    std::filesystem::create_directories(to.parent_path());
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
    for (const std::string& table : tables)
        for (int copy = 1; copy < times; ++copy)
            sql += Format(
                "CREATE TEMP TABLE copies AS SELECT * FROM {0} WHERE id < 1000000 AND object_id != '';"
                "UPDATE copies SET id = id + {1} * 1000000, object_id = '{1} ' || object_id;"
                "INSERT INTO {0} SELECT * FROM copies; DROP TABLE copies;",
                table, copy);
    std::filesystem::create_directories(to.parent_path());
    std::filesystem::copy_file(from, to);
    content_database::Run(to, sql);
}

void BM_StartOfALargeAtlas(benchmark::State& state) {
    const Path sample = SourceFolder() / "build/sample", content = ScratchFolder() / "large-atlas";
    MultiplyModel(sample / ModelFile, content / ModelFile, static_cast<int>(state.range(0)));
    MultiplyRows(sample / DatabaseFile, content / DatabaseFile, static_cast<int>(state.range(0)));
    const Started program(false, content);
    for (auto _ : state) {
        Program::Begin(false);
        while (!Program::HasArrived()) engine::Application::Step();
    }
    state.counters["structures"] = static_cast<double>(BodyModelManager::Instance().GetBodyModel().ModelObjects.size());
    std::filesystem::remove_all(content);
}
BENCHMARK(BM_StartOfALargeAtlas)
    ->Arg(1)
    ->Arg(6)
    ->Arg(23)
    ->Iterations(1)
    ->Unit(benchmark::kMillisecond)
    ->MeasureProcessCPUTime();

}  // namespace
