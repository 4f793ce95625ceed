/*
 * Measures how long a large byte array and a long list of small records take to be written and
 * read back. The picture goes through JSON and through the object file format, so the two can be
 * compared; the states go through JSON only. Both picture benchmarks reset the process's memory
 * peak before their loop and report it afterwards.
 */
#include <fstream>

#include <benchmark/benchmark.h>

#include "engine/fields/Json.h"
#include "engine/fields/ObjectFile.h"

using namespace engine;

namespace {

struct Picture {
    std::string name;
    std::vector<std::uint8_t> pixels;
};
BOOST_DESCRIBE_STRUCT(Picture, (), (name, pixels))

struct State {
    std::string objectId;
    int selection = 0;
    float hue = 0;
    Vector3 place{0};
};
BOOST_DESCRIBE_STRUCT(State, (), (objectId, selection, hue, place))

// The most memory that the process has had since the last reset, in megabytes.
double PeakMegabytes() {
    // The kernel gives the peak in kB, so 307200 becomes 300. Without such a line the result is 0.
    std::ifstream status("/proc/self/status");
    for (std::string line; std::getline(status, line);)
        if (line.starts_with("VmHWM:")) return std::stod(line.substr(6)) / 1024;
    return 0;
}

// Writing 5 makes Linux set the peak back to the present use. The temporary stream closes at the
// end of the statement, so the reset is done on return.
void ResetPeak() { std::ofstream("/proc/self/clear_refs") << "5"; }

Picture MakePicture() {
    Picture picture{"picture", std::vector<std::uint8_t>(40'000'000)};
    for (std::size_t i = 0; i < picture.pixels.size(); ++i)
        picture.pixels[i] = static_cast<std::uint8_t>(i * 2654435761u >> 24);
    return picture;
}

// A record with 40 million bytes must go to JSON and back in less than 300 MB.
void PictureThroughJson(benchmark::State& state) {
    const Picture picture = MakePicture();
    ResetPeak();
    for (auto _ : state) benchmark::DoNotOptimize(FromJson<Picture>(ToJson(picture)));
    state.counters["peakMB"] = PeakMegabytes();
}
BENCHMARK(PictureThroughJson)->Unit(benchmark::kMillisecond);

void PictureThroughObjectFile(benchmark::State& state) {
    const Picture picture = MakePicture();
    ResetPeak();
    for (auto _ : state) benchmark::DoNotOptimize(FromObjectFile<Picture>(ToObjectFile(picture)));
    state.counters["peakMB"] = PeakMegabytes();
}
BENCHMARK(PictureThroughObjectFile)->Unit(benchmark::kMillisecond);

// A scene with a few thousand structures.
void StatesThroughJson(benchmark::State& state) {
    const std::vector<State> states(5000, State{"musculus biceps brachii 1", 7, 0.25f, {1.5f, -2.25f, 0.1f}});
    for (auto _ : state) benchmark::DoNotOptimize(FromJson<std::vector<State>>(ToJson(states)));
}
BENCHMARK(StatesThroughJson)->Unit(benchmark::kMillisecond);

}  // namespace
