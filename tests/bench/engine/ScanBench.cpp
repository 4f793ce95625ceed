// A scan as a user brings it: one mesh of a million triangles. Until its model is there, against the bare reading of
// its file; and a fan of thousands of vertices at one place, which modelling programs make of each sharp tip.
#include <future>

#include <benchmark/benchmark.h>

#include <tiny_gltf.h>

#include "engine/app/Clock.h"
#include "engine/render/MeshLevels.h"
#include "engine/render/ModelFile.h"
#include "support/GltfFile.h"

using namespace engine;

namespace {

// A ball with bumps of several sizes; no texture, as scanners write it.
Path Scan(int thousands) {
    // A grid of across rows and 2 * across columns has two triangles to a cell, 4 * across *
    // across in all. For 1000 thousands this gives 500 rows and 1000 columns, exactly a million;
    // for 5000 the root is cut to 1118, which makes 4,999,696.
    const int across = static_cast<int>(std::sqrt(static_cast<float>(thousands) * 1000 / 4)), around = 2 * across;
    std::vector<Vector3> positions;
    std::vector<unsigned> triangles;
    for (int row = 0; row <= across; ++row)
        for (int column = 0; column < around; ++column) {
            const float turn = glm::radians(360.0f) * static_cast<float>(column) / static_cast<float>(around);
            const float fall = glm::radians(180.0f) * static_cast<float>(row) / static_cast<float>(across);
            const Vector3 out(std::sin(fall) * std::cos(turn), std::cos(fall), std::sin(fall) * std::sin(turn));
            // The radius stays within 10 plus or minus 1.3125, the sum of the three heights 1, 1/4
            // and 1/16, so the surface never folds through the centre.
            positions.push_back(out *
                                (10 + std::sin(9 * out.x) + std::sin(31 * out.y) / 4 + std::sin(80 * out.z) / 16));
            // The last row closes the ball with vertices but has no cells below it; indices from
            // here would point past the end.
            if (row == across) continue;
            // The last column joins the first one instead of repeating its vertices: with 1000
            // columns, vertex 999 has next = -999 and so leads back to 0.
            const int next = column + 1 < around ? 1 : 1 - around, here = row * around + column;
            // Both triangles share the edge from here + around to here + next and run the same way
            // round, so the whole surface faces one side.
            for (const int corner :
                 {here, here + around, here + next, here + next, here + around, here + around + next})
                triangles.push_back(static_cast<unsigned>(corner));
        }
    support::GltfFile file;
    file.AddNode("scan", -1, file.AddMesh("scan", file.AddMaterial("bone"), positions, {}, triangles));
    return file.Save("scan.glb");
}

// With the longest time in milliseconds for which the progress stood still.
void ReadScan(benchmark::State& state) {
    const Path file = Scan(static_cast<int>(state.range(0)));
    for (auto _ : state) {
        // Declared before the future, whose task holds a reference to it. A future from std::async
        // waits for its task when it is destroyed, and it is destroyed first, so the reading
        // outlives the task.
        ModelFile::Reading reading;
        // The launch policy has to be named: a deferred task would never become ready in wait_for,
        // and the loop below would not end.
        const auto model = std::async(std::launch::async, [&] { return ModelFile::Read(file, &reading); });
        double movedAt = Clock::Stopwatch(), longest = 0;
        for (float seen = 0; model.wait_for(std::chrono::milliseconds(1)) != std::future_status::ready;) {
            // The exchange stores the newest progress and returns the one seen a look earlier; if
            // they are equal nothing has moved, and movedAt keeps its time.
            if (std::exchange(seen, reading.progress.load()) == reading.progress) continue;
            const double now = Clock::Stopwatch();
            // The exchange also starts the next stretch: movements at 0.010 s and 0.250 s count as
            // a standstill of 0.240 s.
            longest = std::max(longest, now - std::exchange(movedAt, now));
        }
        // The stretch from the last movement to the finished model counts as well, or a progress
        // that stops early would look good. The factor turns seconds into milliseconds.
        state.counters["still"] = 1000 * std::max(longest, Clock::Stopwatch() - movedAt);
    }
}
// The argument counts thousands of triangles. The file is written before the loop and so stays out
// of the time.
BENCHMARK(ReadScan)->Arg(1000)->Arg(5000)->Unit(benchmark::kMillisecond)->Iterations(1);

void BareReading(benchmark::State& state) {
    const Path file = Scan(static_cast<int>(state.range(0)));
    for (auto _ : state) {
        // The model is made and destroyed inside the iteration, so freeing its memory is timed
        // along with the parsing.
        tinygltf::Model model;
        std::string error, warning;
        tinygltf::TinyGLTF().LoadBinaryFromFile(&model, &error, &warning, file);
        benchmark::DoNotOptimize(model);
    }
}
BENCHMARK(BareReading)->Arg(1000)->Arg(5000)->Unit(benchmark::kMillisecond)->Iterations(1);

void ThinAFan(benchmark::State& state) {
    std::vector<Vector3> positions;
    std::vector<unsigned> triangles;
    // Each triangle brings three vertices of its own, and the indices just count up, so nothing is
    // shared. The 12,000 vertices fall on four places, 3,000 on each; triangle 2, for example,
    // takes the corners 2, 3 and 0.
    for (unsigned i = 0; i < 4000; ++i) {
        const std::array corners{Vector3(0), Vector3(1, 0, 0), Vector3(0, 1, 0), Vector3(0, 0, 1)};
        for (const unsigned corner : {i, i + 1, i + 2}) {
            triangles.push_back(static_cast<unsigned>(positions.size()));
            positions.push_back(corners[corner % 4]);
        }
    }
    Mesh fan;
    fan.SetPositions(std::move(positions));
    fan.SetTriangles(std::move(triangles));
    fan.RecalculateNormals();
    for (auto _ : state) benchmark::DoNotOptimize(MakeMeshLevels(fan));
}
BENCHMARK(ThinAFan)->Unit(benchmark::kMillisecond)->Iterations(1);

}  // namespace
