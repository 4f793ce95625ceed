// 1,000 ePosters must load within twice the time of a bare JSON pass over their files.
#include <benchmark/benchmark.h>

#include <nlohmann/json.hpp>

#include "bookmarks/Posters.h"
#include "support/Folders.h"

using namespace atlas;
using namespace engine;

namespace {

// Each with as many structures as the sample body has.
void WritePosters() {
    Files::SetDataFolder(ScratchFolder());
    if (Files::Exists(UserFolder())) return;
    for (int id = 1; id <= 1000; ++id) {
        Bookmark poster = Named("A scene", id);
        poster.objectStates.assign(1150, {"m. flexor carpi radialis", SelectionType::Hide, SomaColor(Black)});
        Put(Format("{0}.bookmarkx", id), poster);
    }
}

void BareJsonPass(benchmark::State& state) {
    WritePosters();
    for (auto _ : state)
        for (const Path& file : Files::List(UserFolder()))
            benchmark::DoNotOptimize(nlohmann::json::accept(Files::ReadText(file)));
}
BENCHMARK(BareJsonPass)->Unit(benchmark::kMillisecond);

void LoadTheStore(benchmark::State& state) {
    WritePosters();
    for (auto _ : state) state.counters["posters"] = static_cast<double>(BookmarkDatabase().GetUserBookmarks().size());
}
BENCHMARK(LoadTheStore)->Unit(benchmark::kMillisecond);

}  // namespace
