/*
 * Readies the meshes and materials of loaded renderers a few at a time, starting a new list when
 * the number of loaded scenes changes.
 */
#include "engine/render/gpu/HiddenMeshes.h"

#include "engine/app/Clock.h"
#include "engine/render/Material.h"
#include "engine/render/gpu/GpuMesh.h"
#include "engine/render/gpu/MaterialState.h"
#include "engine/scene/Scene.h"

namespace engine {

void HiddenMeshes::PrepareSome() {
    constexpr double Seconds = 0.002;
    if (const std::size_t count = SceneManager::Loaded().size(); std::exchange(_sceneCount, count) != count) {
        _waiting.clear();
        for (MeshRenderer* renderer : FindAll<MeshRenderer>(true)) _waiting.emplace_back(renderer);
        // The list is worked off from its end, so this keeps the order in which they were found.
        std::ranges::reverse(_waiting);
    }
    // Time is checked between renderers only, so a single large mesh can take longer.
    for (const double end = Clock::Stopwatch() + Seconds; !_waiting.empty() && Clock::Stopwatch() < end;) {
        const MeshRenderer* renderer = _waiting.back();
        if (renderer && renderer->SharedMesh()) {
            bool isReading = false;
            // Asks for each material without stopping at the first, so their reading can overlap.
            // The renderer stays last in the list for the next call.
            for (const auto& material : renderer->SharedMaterials())
                isReading |= material && MaterialState::ReadAhead(*material);
            if (isReading) return;  // a worker has it
            GpuMesh::Of(*renderer->SharedMesh());
            for (const auto& material : renderer->SharedMaterials())
                if (material) MaterialState::Use(*material);
        }
        _waiting.pop_back();
    }
}

}  // namespace engine
