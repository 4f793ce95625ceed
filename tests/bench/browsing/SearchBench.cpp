// A keystroke in the search over 10,000 structures, beside what it cannot do without: a plain scan of the lower-cased
// texts, and the rows of what was found.
#include <benchmark/benchmark.h>

#include "body/model/BindBody.h"
#include "body/model/BodyModelManager.h"
#include "browsing/search/GlobalSearchCellModel.h"
#include "content/registry/HierarchyWrapper.h"
#include "engine/app/Application.h"
#include "engine/base/Log.h"
#include "engine/io/Resources.h"
#include "engine/scene/Scene.h"
#include "support/Folders.h"

using namespace atlas;

namespace {

// Compares a complete keystroke, search and rows together, with two partial costs: a linear scan
// over the same kinds of text and the making of rows alone. Each benchmark builds its own
// LargeBody, which repeats the sample's structures up to 10,000 and loads the groups. The
// benchmark's argument is an index into these texts, which TextOf turns into the text and the
// label of the run. They are in lower case, as the plain scan compares them with lower-cased
// texts.
constexpr std::array Typed{"fe", "femor", "rectus femoris"};

// The sample's structures, over and over.
struct LargeBody {
    LargeBody() {
        engine::Log::SetEnabled(false);
        engine::Application::Start({.withGraphics = false, .dataFolder = folder.string()});
        engine::Resources::SetFolders({SourceFolder() / "build/sample", SourceFolder() / "assets"});
        BindBody();
        engine::SceneManager::Load("main_scene");
        // Must not be empty, since the filling below takes a remainder by its size.
        const ModelObjectList sample = SearchIndex::StructuresOf(BodyModelManager::Instance().GetBodyModel());
        while (structures.size() < 10'000) structures.push_back(sample[structures.size() % sample.size()]);
        groups.Preload();
    }
    ~LargeBody() {
        // Structures and groups are let go before the shutdown; as members they would otherwise
        // outlive it, because members are destroyed after this body has run.
        structures.clear();
        groups = {};
        engine::Application::Shutdown();
        std::filesystem::remove_all(folder);
    }

    // Set by its initializer before the constructor's body runs, which already passes it to the
    // start.
    engine::Path folder = ScratchFolder() / "atlas-bench-search";
    ModelObjectList structures;
    ModelsHierarchy groups;
};

std::string_view TextOf(benchmark::State& state) {
    state.SetLabel(Typed[state.range()]);
    return Typed[state.range()];
}

void BM_Keystroke(benchmark::State& state) {
    const LargeBody body;
    // Built once outside the loop, so a keystroke does not pay for the index.
    const SearchIndex index(body.structures, body.groups);
    const std::string_view text = TextOf(state);
    for (auto _ : state) benchmark::DoNotOptimize(MakeSearchRows(index.Search(text), text));
}

void BM_PlainScan(benchmark::State& state) {
    const LargeBody body;
    std::vector<std::string> texts;
    for (const ModelObjectPtr& object : body.structures)
        texts.insert(texts.end(), {object->DecoratedName(), object->DecoratedLatin(), object->GetId()});
    for (const SkeletalPartPtr& part : HierarchyWrapper::Instance().GetSkeletalHierarchy().FullHierarchy())
        texts.insert(texts.end(), {part->DecoratedName(), part->DecoratedLatin()});
    for (const auto& [group, objects] : body.groups.Data())
        texts.insert(texts.end(), {group->English(), group->ModelObjectId(), group->Latin(), group->DecoratedLatin(),
                                   group->DecoratedName()});
    // Lower-cased once beforehand; the loop measures nothing but the comparison.
    for (std::string& text : texts) text = engine::ToLower(text);
    const std::string_view sought = TextOf(state);
    const auto matches = [&](const std::string& text) { return text.find(sought) != std::string::npos; };
    // Counting visits every text, so the time does not depend on where the first match lies.
    for (auto _ : state) benchmark::DoNotOptimize(std::ranges::count_if(texts, matches));
}

void BM_RowsOfWhatWasFound(benchmark::State& state) {
    const LargeBody body;
    const std::string_view text = TextOf(state);
    // The index is a temporary that is gone after this line; only the found units go on into the
    // loop.
    const ContentUnitList found = SearchIndex(body.structures, body.groups).Search(text);
    for (auto _ : state) benchmark::DoNotOptimize(MakeSearchRows(found, text));
    state.counters["found"] = static_cast<double>(found.size());
}

void ForEachText(benchmark::internal::Benchmark* run) {
    // DenseRange includes both ends, so three texts give the arguments 0, 1 and 2.
    run->DenseRange(0, Typed.size() - 1)->Unit(benchmark::kMicrosecond);
}
BENCHMARK(BM_Keystroke)->Apply(ForEachText);
BENCHMARK(BM_PlainScan)->Apply(ForEachText);
BENCHMARK(BM_RowsOfWhatWasFound)->Apply(ForEachText);

}  // namespace
