// Taps on a body of 3,000 structures, still and turning.
#include <benchmark/benchmark.h>

#include "engine/app/Application.h"
#include "engine/base/Random.h"
#include "engine/rays/MeshShape.h"
#include "engine/rays/RayTree.h"
#include "engine/rays/Rays.h"
#include "engine/scene/Node.h"
#include "support/BoxPlanes.h"

using namespace engine;

namespace {

// The braces evaluate the three draws from left to right, so a given seed yields the same points
// in each run. The box is centred on the origin, and a half size of zero keeps that component at
// zero: {20, 80, 0} gives points in the plane z = 0.
Vector3 RandomIn(Vector3 halfSize) {
    return {Random::Float(-halfSize.x, halfSize.x), Random::Float(-halfSize.y, halfSize.y),
            Random::Float(-halfSize.z, halfSize.z)};
}

class Body {
public:
    Body() {
        Application::Start({.withGraphics = false});
        // A fixed seed gives each benchmark the same body, and the taps go on in the same
        // sequence, so that two runs can be compared.
        Random::Seed(1);
        root = Node::Create("body");
        for (int i = 0; i < 3000; ++i) {
            Node* node = Node::Create("structure", root);
            node->SetLocalPosition(RandomIn({25, 87, 15}));
            node->SetLocalEuler(RandomIn(Vector3(180)));
            // One factor is drawn for all three axes, so the proportions stay 1 : 8 : 1 while the
            // size goes from (0.3, 2.4, 0.3) to (3, 24, 3).
            node->SetLocalScale(Vector3(1, 8, 1) * Random::Float(0.3f, 3));
            // Each structure owns a copy of the sphere, so that nothing kept for one mesh object
            // can serve all 3,000.
            node->Add<ModelMesh>()->SetOwnMesh(std::make_shared<Mesh>(*Mesh::Sphere()));
        }
    }
    ~Body() { Application::Shutdown(); }

    static Ray RandomTap() {
        // The taps start in front of the body and aim at a point within 20 by 80 of its middle,
        // which lies inside the 25 by 87 that the centres of the structures fill.
        const Vector3 eye(0, 0, 200);
        return {eye, Normalize(RandomIn({20, 80, 0}) - eye)};
    }

    Node* root;
};

void Pick(benchmark::State& state) {
    Body body;
    for (auto _ : state) benchmark::DoNotOptimize(Rays::CastModel(Body::RandomTap()));
}
BENCHMARK(Pick)->Unit(benchmark::kMicrosecond);

void PickInATurningBody(benchmark::State& state) {
    Body body;
    for (auto _ : state) {
        // Turning the root moves all the structures below it, so each cast meets new world places.
        // The turn itself is part of the time.
        body.root->Rotate(Up, 1.0f);
        benchmark::DoNotOptimize(Rays::CastModel(Body::RandomTap()));
    }
}
BENCHMARK(PickInATurningBody)->Unit(benchmark::kMicrosecond);

void SelectByBox(benchmark::State& state) {
    Body body;
    for (auto _ : state)
        benchmark::DoNotOptimize(
            Rays::OverlapSpace(support::PlanesOfBox(RandomIn({20, 80, 0}), {10, 10, 90}, FromEuler({0, 20, 0}))));
}
BENCHMARK(SelectByBox)->Unit(benchmark::kMicrosecond);

void BuildTree(benchmark::State& state) {
    for (auto _ : state) {
        // The mesh is new in each iteration, so no tree can be left from the one before. Handing
        // over positions and triangles is therefore timed too.
        Mesh mesh;
        mesh.SetPositions(Mesh::Sphere()->Positions());
        mesh.SetTriangles(Mesh::Sphere()->Triangles());
        RayTree::Of(mesh);
    }
    state.counters["triangles"] = Mesh::Sphere()->TriangleCount();
}
BENCHMARK(BuildTree)->Unit(benchmark::kMicrosecond);

}  // namespace
