// Learning lists measure every row's rich text in one call before they show anything.
#include <benchmark/benchmark.h>

#include "engine/base/Single.h"
#include "engine/text/TextLayout.h"

using namespace engine;

namespace {

// The number of rows that each pass measures.
constexpr int Rows = 3000;
const TextSettings Settings{.font = "OpenSans-Regular", .size = 24, .isRich = true};

std::vector<std::string> MakeRows() {
    constexpr const char* Words[] = {"musculus", "medialis", "posterior", "tuberositas", "the",     "insertion", "of",
                                     "kost",     "stehenní", "úponová",   "šlacha",      "femoris", "lateral",   "and"};
    std::vector<std::string> rows;
    for (int row = 0; row < Rows; ++row) {
        std::string text =
            "<b>" + std::to_string(row) + ". <style=headline>Musculus</style></b> <i>(" + Words[row % 14] + ")</i>";
        for (int line = 0; line < 6; ++line) {
            text += "\n<indent=2%>• ";
            for (int word = 0; word < 12; ++word)
                text += std::string(Words[(row * 7 + line * 5 + word * word) % 14]) + " ";
            text += "</indent>";
        }
        rows.push_back(std::move(text));
    }
    return rows;
}

float MeasureAll(const std::vector<std::string>& rows) {
    float height = 0;
    for (const std::string& row : rows) height += TextLayout::Measure(row, Settings, 600).y;
    return height;
}

void FirstMeasuring(benchmark::State& state) {
    const std::vector<std::string> rows = MakeRows();
    for (auto step : state) {
        state.PauseTiming();
        // Drops what the shared objects gathered in the last pass, so each pass measures as if for
        // the first time. The clock stands still meanwhile.
        ResetSingles();
        state.ResumeTiming();
        // Using the summed height keeps the compiler from leaving the measuring out.
        benchmark::DoNotOptimize(MeasureAll(rows));
    }
}
BENCHMARK(FirstMeasuring)->Unit(benchmark::kMillisecond);

void MeasuringAgain(benchmark::State& state) {
    const std::vector<std::string> rows = MakeRows();
    // This untimed pass comes first, so that the loop times only repeated measuring of the same
    // rows.
    MeasureAll(rows);
    for (auto step : state) benchmark::DoNotOptimize(MeasureAll(rows));
}
BENCHMARK(MeasuringAgain)->Unit(benchmark::kMillisecond);

}  // namespace
