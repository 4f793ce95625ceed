#include "engine/render/gpu/RoundedMeshes.h"

#include "engine/app/Clock.h"
#include "engine/base/AllCores.h"
#include "engine/base/Single.h"
#include "engine/render/Rounding.h"

namespace engine {

namespace {

struct Curved {
    explicit Curved(std::shared_ptr<const Mesh> of) : mesh(std::move(of)) {}

    std::shared_ptr<const Mesh> mesh;
    std::uint64_t lastUse = 0;
};

// Kept with the mesh, by the power of two that is the error.
struct Roundings final : Mesh::Cache {
    std::uint64_t version = 0;
    float most = 0;
    std::map<int, std::weak_ptr<Curved>> byError;
};

Roundings& RoundingsOf(const Mesh& mesh) {
    if (!mesh.roundedCache) mesh.roundedCache = std::make_shared<Roundings>();
    return static_cast<Roundings&>(*mesh.roundedCache);
}

int PowerOf(float error) { return std::ilogb(error); }

struct AllCurved {
    std::vector<std::shared_ptr<Curved>> meshes;
    std::uint64_t uses = 0;

    void MakeRoom() {
        constexpr int MostTriangles = 3'000'000;
        std::ranges::sort(meshes, std::greater(), [](const auto& curved) { return curved->lastUse; });
        int triangles = 0;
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
    for (const Wish& wish : wishes)
        if (std::exchange(RoundingsOf(*wish.mesh).version, wish.mesh->Version()) != wish.mesh->Version())
            unknown.push_back(wish.mesh);
    OnAllCores(unknown.size(), [&](std::size_t i) {
        Roundings& roundings = RoundingsOf(*unknown[i]);
        roundings.most = RoundingOf(*unknown[i]);
        roundings.byError.clear();
    });

    std::vector<std::shared_ptr<Curved>> found(wishes.size());
    std::vector<std::size_t> missing;
    for (std::size_t i = 0; i < wishes.size(); ++i) {
        Roundings& roundings = RoundingsOf(*wishes[i].mesh);
        if (roundings.most <= wishes[i].error) continue;
        found[i] = roundings.byError[PowerOf(wishes[i].error)].lock();
        if (!found[i]) missing.push_back(i);
    }
    std::vector<std::shared_ptr<Curved>> made(missing.size());
    OnAllCores(missing.size(), [&](std::size_t i) {
        if (i > 0 && Clock::Stopwatch() >= end) return;
        const auto& [mesh, error] = wishes[missing[i]];
        made[i] = std::make_shared<Curved>(Rounded(*mesh, std::ldexp(1.0f, PowerOf(error))));
    });
    isComplete = true;
    for (std::size_t i = 0; i < missing.size(); ++i) {
        const auto& [mesh, error] = wishes[missing[i]];
        Roundings& roundings = RoundingsOf(*mesh);
        if (made[i]) {
            roundings.byError[PowerOf(error)] = made[i];
            all.meshes.push_back(made[i]);
        } else {
            isComplete = false;
            for (const auto& [power, kept] : roundings.byError)  // the coarsest comes last
                if (auto other = kept.lock()) made[i] = std::move(other);
        }
        found[missing[i]] = made[i];
    }

    std::vector<std::shared_ptr<const Mesh>> meshes;
    for (const auto& curved : found) {
        if (curved) curved->lastUse = all.uses;
        meshes.push_back(curved ? curved->mesh : nullptr);
    }
    if (!missing.empty()) all.MakeRoom();
    return meshes;
}

}  // namespace engine
