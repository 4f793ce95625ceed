// The whole sample body: parsed, dressed in a style, and changed by one tap.
#include <numeric>

#include <benchmark/benchmark.h>

#include "body/filters/BodySystemLayersHelper.h"
#include "body/looks/EnvironmentStyleManager.h"
#include "body/looks/ModelObjectMaterialSetter.h"
#include "body/looks/SelectionTypes.h"
#include "body/model/BindBody.h"
#include "body/model/BodyModelManager.h"
#include "common/GlobalState.h"
#include "engine/app/Application.h"
#include "engine/base/Log.h"
#include "engine/io/Resources.h"
#include "engine/scene/Scene.h"
#include "support/Folders.h"

using namespace atlas;

namespace {

// Measures work on the complete body without graphics. Each benchmark holds a LoadedBody, which
// starts the application, loads the main scene, applies a style and shows all layers of the
// systems listed for control; its destructor shuts the application down and removes the data
// folder. The benchmarks then work through the shared managers, so two such objects must not live
// at once. Those that change the body undo it within the same pass, so that every pass meets the
// same state.
class LoadedBody {
public:
    LoadedBody() : _folder(ScratchFolder() / "atlas-bench-body") {
        const engine::Path source = SourceFolder();
        engine::Log::SetEnabled(false);
        engine::Application::Start({.withGraphics = false, .dataFolder = _folder.string()});
        engine::Resources::SetFolders({source / "build/sample", source / "assets"});
        BindBody();
        engine::SceneManager::Load("main_scene");
        EnvironmentStyleManager::ChangeStyle(*SelectionTypes::Instance()->EnvironmentStyle, true);
        for (const BodySystemsType system : BodySystemVisibilityState::ListForControl()) {
            // Levels count from 1: a system with three gets {1, 2, 3}, one with none an empty
            // list.
            std::vector<int> levels(static_cast<std::size_t>(BodySystemLayersHelper::NumberOfLevels(system)));
            std::iota(levels.begin(), levels.end(), 1);
            BodySystemLayersHelper::ShowLayers(system, levels);
        }
    }
    ~LoadedBody() {
        engine::Application::Shutdown();
        std::filesystem::remove_all(_folder);
    }

    static BodyModelManager& Manager() { return BodyModelManager::Instance(); }
    static void Set(ModelObject& object, SelectionType type) {
        object.SetSelectionType(ModelObjectMaterialSetter::Instance(), type);
    }

private:
    engine::Path _folder;
};

void BM_ParseTheBody(benchmark::State& state) {
    const LoadedBody body;
    // Each pass builds the manager anew from the node of the loaded scene; loading the scene is
    // not part of the time.
    for (auto _ : state) BodyModelManager::CreateInstance(BodyModelManager::GetBodyModelNode(), true);
    state.counters["objects"] = static_cast<double>(LoadedBody::Manager().GetBodyModel().ModelObjects.size());
}
BENCHMARK(BM_ParseTheBody)->Unit(benchmark::kMillisecond);

void BM_DressTheBodyInAStyle(benchmark::State& state) {
    const LoadedBody body;
    EnvironmentStyle& style = *SelectionTypes::Instance()->EnvironmentStyle;
    // LoadedBody has applied this same style already, so the passes measure applying it again, not
    // a change between two styles.
    for (auto _ : state) EnvironmentStyleManager::ChangeStyle(style, true);
}
BENCHMARK(BM_DressTheBodyInAStyle)->Unit(benchmark::kMillisecond);

// Back and forth: one structure selected and all others faded, then everything as it was.
void BM_SelectOneAndFadeAllOthers(benchmark::State& state) {
    const LoadedBody body;
    const BodyModel& model = LoadedBody::Manager().GetBodyModel();
    // The sample must contain this structure, as the loop uses the result without a check.
    const ModelObjectPtr chosen = model.Find("femur");
    for (auto _ : state) {
        LoadedBody::Set(*chosen, SelectionType::Selected);
        for (const auto& [id, object] : model.ModelObjects)
            if (object != chosen && object->IsFinalBodyObject()) LoadedBody::Set(*object, SelectionType::FadeOthers);
        // Here the chosen structure is not left out, so it returns to the default with the others.
        // Each final object other than the chosen one is thus set twice in a pass.
        for (const auto& [id, object] : model.ModelObjects)
            if (object->IsFinalBodyObject()) LoadedBody::Set(*object, SelectionType::Default);
    }
}
BENCHMARK(BM_SelectOneAndFadeAllOthers)->Unit(benchmark::kMillisecond);

void BM_HideAndShowASystem(benchmark::State& state) {
    const LoadedBody body;
    for (auto _ : state) {
        // Hiding comes first, so that a pass both begins and ends with the layers shown.
        BodySystemLayersHelper::ClearLayers(BodySystemsType::Muscular, false);
        BodySystemLayersHelper::ShowLayers(BodySystemsType::Muscular, {1, 2, 3, 4, 5, 6});
    }
}
BENCHMARK(BM_HideAndShowASystem)->Unit(benchmark::kMillisecond);

}  // namespace
