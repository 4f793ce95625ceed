/*
 * Answers each wish from what was made before, makes the missing meshes on several cores until the
 * time is up, and lends another roundness in place of the rest. One common list owns the curved
 * meshes; the cache of each mesh only points to them weakly and is emptied when the mesh has a new
 * version.
 */
#include "engine/render/gpu/RoundedMeshes.h"

#include "engine/app/Clock.h"
#include "engine/base/AllCores.h"
#include "engine/base/Single.h"
#include "engine/render/Rounding.h"

namespace engine {

namespace {

struct Curved {
    std::shared_ptr<const Mesh> mesh;  // none until it is made
    std::uint64_t lastUse = 0;
};

// Kept with the mesh, by the power of two that is the error.
struct Roundings final : Mesh::Cache {
    std::uint64_t version = 0;
    float most = 0;
    std::map<int, std::weak_ptr<Curved>> byError;

    // In place of one that is missing: the next coarser one, or else the next finer one; null without any.
    std::shared_ptr<Curved> InPlaceOf(int missing) const {
        std::shared_ptr<Curved> nearest;
        // The powers rise, so with -8, -5 and -3 kept, a missing -6 passes -8 and stops at -5,
        // while a missing -2 ends with -3.
        for (const auto& [power, kept] : byError) {
            const auto curved = kept.lock();
            if (!curved || !curved->mesh) continue;
            nearest = curved;
            if (power > missing) break;
        }
        return nearest;
    }
};

Roundings& RoundingsOf(const Mesh& mesh) {
    if (!mesh.roundedCache) mesh.roundedCache = std::make_shared<Roundings>();
    return static_cast<Roundings&>(*mesh.roundedCache);
}

// Rounds down, so that a mesh is not made coarser than was wished: 0.3 gives -2, which stands for
// an error of 0.25.
int PowerOf(float error) { return std::ilogb(error); }

struct AllCurved {
    std::vector<std::shared_ptr<Curved>> meshes;
    std::uint64_t uses = 0;

    void MakeRoom() {
        constexpr int MostTriangles = 3'000'000;
        std::ranges::sort(meshes, std::greater(), [](const auto& curved) { return curved->lastUse; });
        int triangles = 0;
        // The latest use comes first and the count runs on, so beyond the limit only what this
        // call uses stays. The weak pointers to the others run out, and a later wish makes them
        // again.
        std::erase_if(meshes, [&](const auto& curved) {
            triangles += curved->mesh->TriangleCount();
            return triangles > MostTriangles && curved->lastUse != uses;
        });
    }
};

}  // namespace

std::vector<std::shared_ptr<const Mesh>> RoundedMeshes::For(const std::vector<Wish>& wishes, double end,
                                                            bool& isComplete) {
    auto& all = Single<AllCurved>::Instance();
    ++all.uses;
    std::vector<const Mesh*> unknown;
    // Noting the version at once keeps a mesh that is wished for twice from entering the list
    // twice, where two cores would write to the same roundings.
    for (const Wish& wish : wishes)
        if (std::exchange(RoundingsOf(*wish.mesh).version, wish.mesh->Version()) != wish.mesh->Version())
            unknown.push_back(wish.mesh);
    OnAllCores(unknown.size(), [&](std::size_t i) {
        Roundings& roundings = RoundingsOf(*unknown[i]);
        roundings.most = RoundingOf(*unknown[i]);
        roundings.byError.clear();
    });

    // Both sides of the body share their meshes: what one of them misses, the other finds.
    std::vector<std::shared_ptr<Curved>> found(wishes.size());
    std::vector<std::size_t> missing;
    for (std::size_t i = 0; i < wishes.size(); ++i) {
        Roundings& roundings = RoundingsOf(*wishes[i].mesh);
        if (roundings.most <= wishes[i].error) continue;
        std::weak_ptr<Curved>& kept = roundings.byError[PowerOf(wishes[i].error)];
        found[i] = kept.lock();
        if (found[i]) continue;
        // Stored before it is made, so a second wish for the same mesh and power shares it.
        kept = found[i] = std::make_shared<Curved>();
        missing.push_back(i);
    }
    OnAllCores(missing.size(), [&](std::size_t i) {
        // The first is made even when the time is up, so that repeated calls get further.
        if (i > 0 && Clock::Stopwatch() >= end) return;
        const auto& [mesh, error] = wishes[missing[i]];
        found[missing[i]]->mesh = Rounded(*mesh, std::ldexp(1.0f, PowerOf(error)));
    });
    isComplete = true;
    // What was not made has no owner but `found`, so it vanishes at the return and is missing
    // again next time.
    for (const std::size_t i : missing)
        if (found[i]->mesh)
            all.meshes.push_back(found[i]);
        else
            isComplete = false;

    std::vector<std::shared_ptr<const Mesh>> meshes;
    for (std::size_t i = 0; i < wishes.size(); ++i) {
        std::shared_ptr<Curved> curved = found[i];
        if (curved && !curved->mesh) curved = RoundingsOf(*wishes[i].mesh).InPlaceOf(PowerOf(wishes[i].error));
        if (curved) curved->lastUse = all.uses;
        meshes.push_back(curved ? curved->mesh : nullptr);
    }
    if (!missing.empty()) all.MakeRoom();
    return meshes;
}

}  // namespace engine
