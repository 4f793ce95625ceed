/*
 * Casts rays and overlap boxes at small scenes and compares the hits with values worked out by
 * hand, from sphere geometry or by a scan of all shapes. AddModel builds a node whose shape
 * borrows the mesh of its renderer, and HitNode reduces a cast to the node it found. Between casts
 * the tests change nodes, meshes and colliders without telling Rays, so a cast has to notice by
 * itself. The random tests seed the generator first, which keeps a failure repeatable.
 */
#include "engine/rays/Rays.h"

#include <gmock/gmock.h>

#include "engine/base/Random.h"
#include "engine/rays/BoxCollider.h"
#include "engine/rays/MeshShape.h"
#include "engine/rays/RayTree.h"
#include "engine/render/MeshRenderer.h"
#include "engine/scene/Scene.h"
#include "engine/ui/RectTransform.h"
#include "support/BoxPlanes.h"
#include "support/TestWorld.h"

using namespace engine;
using testing::ElementsAre;
using testing::IsEmpty;

namespace {

const Ray fromFront{{0, 0, -10}, Forward};

// The position is relative to the parent, if there is one. The ModelMesh gets no mesh of its own,
// so swapping the renderer's mesh later changes what rays hit.
Node* AddModel(const char* name, const std::shared_ptr<Mesh>& mesh, Vector3 position, Node* parent = nullptr) {
    Node* node = Node::Create(name, parent);
    node->SetLocalPosition(position);
    node->Add<MeshRenderer>()->SetMesh(mesh);
    node->Add<ModelMesh>();
    return node;
}

// Turns a miss into null, so that it fails a comparison instead of reading an empty optional.
Node* HitNode(const std::optional<MeshHit>& hit) { return hit ? hit->hitObject.Get() : nullptr; }

// Each axis is drawn by itself, so the length can exceed size. The braces fix the order of the
// draws from left to right, which a seeded run depends on.
Vector3 RandomVector(float size) {
    return {Random::Float(-size, size), Random::Float(-size, size), Random::Float(-size, size)};
}

class RaysTest : public TestWorld {};

}  // namespace

TEST_F(RaysTest, TheNearestHitTellsEverything) {
    AddModel("far", Mesh::Cube(), {0, 0, 5});
    Node* near = AddModel("near", Mesh::Cube(), {0, 0, 1});
    near->SetTag("Model");

    const auto hit = Rays::CastModel({{0.25f, -0.25f, -10}, Forward});
    ASSERT_TRUE(hit);
    EXPECT_EQ(hit->hitObject, near);
    EXPECT_EQ(hit->shapeTransform, near);
    EXPECT_EQ(hit->hitObjectRenderer, near->Get<MeshRenderer>());
    EXPECT_EQ(hit->meshRecord, near->Get<ModelMesh>());
    EXPECT_EQ(hit->meshTag, "Model");
    EXPECT_EQ(hit->hitObjectType, HitObjectType::RigidMesh);
    // The near cube's front lies at z = 1 - 0.5 = 0.5, and the ray starts at -10.
    EXPECT_FLOAT_EQ(hit->hitDistance, 10.5f);
    EXPECT_TRUE(Same(hit->hitPoint, {0.25f, -0.25f, 0.5f}));
    EXPECT_TRUE(Same(hit->hitNormal, -Forward));
    EXPECT_TRUE(Same(hit->textureCoordinates, {0.75f, 0.25f}));

    // The triangle index counts whole triangles, so index * 3 is its first entry in the corner
    // list. The corners, weighted with the barycentric coordinates, must give the hit point in the
    // mesh's space.
    Vector3 fromCorners(0);
    const std::vector<unsigned> triangles = Mesh::Cube()->Triangles();
    for (int corner = 0; corner < 3; ++corner)
        fromCorners += Mesh::Cube()->Positions()[triangles[std::size_t(hit->triangleIndex * 3 + corner)]] *
                       hit->barycentricCoordinate[corner];
    EXPECT_TRUE(Same(near->PointToWorld(fromCorners), hit->hitPoint));

    EXPECT_FALSE(Rays::CastModel(fromFront, 10.4f));
}

TEST_F(RaysTest, AShapeWithoutAMeshFollowsTheRendererBelow) {
    Node* structure = Node::Create("structure");
    Node* shown = AddModel("shown", Mesh::Quad(), {4, 0, 0}, structure);
    shown->Get<ModelMesh>()->Destroy();
    auto* shape = structure->Add<ModelMesh>();
    const Ray ray{{4, 0, -10}, Forward};

    const auto hit = Rays::CastModel(ray);
    EXPECT_EQ(HitNode(hit), structure);
    EXPECT_EQ(hit->shapeTransform, shown);
    shown->Get<MeshRenderer>()->SetMesh(Mesh::Cube());
    EXPECT_FLOAT_EQ(Rays::CastModel(ray)->hitDistance, 9.5f);
    // An own mesh goes before the renderer's and sits at the shape's own node, so the ray at x = 4
    // now misses.
    shape->SetOwnMesh(Mesh::Sphere());
    EXPECT_FALSE(Rays::CastModel(ray));
    EXPECT_EQ(Rays::CastModel(fromFront)->shapeTransform, structure);
}

// The sphere of diameter 1 tells for every point what its normal must be, however its node is placed.
TEST_F(RaysTest, TurnedStretchedAndMirroredNodesAreHitWithOutwardNormals) {
    Random::Seed(1);
    Node* parent = Node::Create("parent");
    Node* ball = AddModel("ball", Mesh::Sphere(), {1, 2, 3}, parent);
    // The second and third scale have a negative determinant, which reverses the winding of the
    // triangles. Uneven scale above a turned ball also shears it.
    for (const Vector3 scale : {Vector3(1), Vector3(-1, 1, 1), Vector3(3, -0.5f, 2)}) {
        parent->SetLocalScale(scale);
        parent->SetLocalEuler(RandomVector(180));
        ball->SetLocalEuler(RandomVector(180));
        int hits = 0;
        for (int i = 0; i < 200; ++i) {
            // At most 0.25 * sqrt(3) = 0.43 from the centre, thus inside the ball of radius 0.5,
            // so the ray has to hit. Starting 50 units back is outside even at scale 3.
            const Vector3 inside = ball->PointToWorld(RandomVector(0.25f));
            const Vector3 direction = Normalize(RandomVector(1));
            const auto hit = Rays::CastModel({inside - direction * 50.0f, direction});
            ASSERT_TRUE(hit);
            const Vector3 local = ball->PointToLocal(hit->hitPoint);
            // Normals go to the world with the transposed inverse of the node's matrix, and
            // WorldToLocal is that inverse. On a sphere around the origin the local point serves
            // as its normal.
            const Vector3 normal = Normalize(glm::transpose(glm::mat3(ball->WorldToLocal())) * local);
            EXPECT_NEAR(glm::length(local), 0.5f, 0.01f);
            EXPECT_GT(glm::dot(hit->hitNormal, normal), 0.99f);
            EXPECT_NEAR(glm::length(hit->hitNormal), 1, 1e-5f);
            EXPECT_LT(glm::distance(inside - direction * 50.0f + direction * hit->hitDistance, hit->hitPoint), 1e-3f);
            ++hits;
        }
        EXPECT_EQ(hits, 200);
    }
}

// Casts while it is being switched on, together with a node further down in the same tree.
struct Prober : Component {
    static inline Node* found = nullptr;
    void OnEnabled() override { found = HitNode(Rays::CastModel(fromFront)); }
    BOOST_DESCRIBE_CLASS(Prober, (Component), (), (), ())
};

TEST_F(RaysTest, TheStateOfThisMomentCountsAndBuildsNoTree) {
    Node* root = Node::Create("root");
    // Switched off before the Prober is added, so that OnEnabled waits for SetActive(true), when
    // the cube is there too.
    root->SetActive(false);
    root->Add<Prober>();
    Node* cube = AddModel("cube", Mesh::Cube(), {0, 0, 0}, root);
    RayTree::Of(*Mesh::Cube());
    const int built = RayTree::BuildCount();

    EXPECT_FALSE(Rays::CastModel(fromFront));
    root->SetActive(true);
    EXPECT_EQ(Prober::found, cube);
    cube->SetLocalPosition({3, 0, 0});
    EXPECT_FALSE(Rays::CastModel(fromFront));
    root->SetLocalPosition({-3, 0, 0});
    EXPECT_EQ(HitNode(Rays::CastModel(fromFront)), cube);
    cube->Get<ModelMesh>()->SetEnabled(false);
    EXPECT_FALSE(Rays::CastModel(fromFront));
    cube->Get<ModelMesh>()->SetEnabled(true);
    // Another Mesh object with the same positions and triangles: it has to do with the tree
    // already built for the original.
    const auto copy = std::make_shared<Mesh>(*Mesh::Cube());
    copy->SetUV3(std::vector<Vector3>(24));  // as outlines do
    cube->Get<MeshRenderer>()->SetMesh(copy);
    EXPECT_EQ(HitNode(Rays::CastModel(fromFront)), cube);
    cube->Destroy();
    EXPECT_FALSE(Rays::CastModel(fromFront));
    EXPECT_EQ(RayTree::BuildCount(), built);
}

// The boxes are kept from cast to cast, so each kind of change has to reach them.
TEST_F(RaysTest, AfterAnyChangesACastFindsWhatAScanOfAllShapesFinds) {
    Random::Seed(28);
    // Copies, because scaleMesh rewrites positions in place and must not touch the meshes that
    // Cube and Quad hand out.
    const std::vector meshes{std::make_shared<Mesh>(*Mesh::Cube()), std::make_shared<Mesh>(*Mesh::Quad())};
    std::vector<Ref<Node>> nodes(30);
    // Random::Int leaves out its upper bound, so the index stays inside the list, which must not
    // be empty. The Ref returned may hold no node.
    const auto anyOf = [](auto& list) -> auto& { return list[std::size_t(Random::Int(0, int(list.size())))]; };
    // Dividing by the present half width makes the drawn number the new one, however often the
    // mesh was scaled: at 0.5, a draw of 1.5 gives the factor 3.
    const auto scaleMesh = [&](Mesh& mesh) {
        std::vector<Vector3> positions = mesh.Positions();
        const float factor = Random::Float(0.3f, 3) / mesh.LocalBounds().extents.x;
        for (Vector3& position : positions) position *= factor;
        mesh.SetPositions(positions);
    };
    // Each entry can make kept boxes stale. Scales get a random sign and a size of 0.6 to 1.4 per
    // axis, which mirrors nodes without squeezing them flat.
    const std::function<void(Node&)> changes[] = {
        [](Node& node) { node.SetLocalPosition(RandomVector(5)); },
        [](Node& node) { node.SetLocalEuler(RandomVector(180)); },
        [](Node& node) { node.SetLocalScale(glm::sign(RandomVector(1)) * (RandomVector(0.4f) + 1.0f)); },
        [](Node& node) { node.Root()->RotateAround(RandomVector(2), Up, 70); },
        [](Node& node) { node.SetActive(Random::Int(0, 4) > 0); },
        [](Node& node) { node.Destroy(); },
        [&](Node& node) {
            // A parent below the node would close a loop, so such a draw is skipped.
            if (Node* parent = anyOf(nodes); !parent || !parent->IsBelow(&node)) node.SetParent(parent, false);
        },
        [&](Node& node) { node.GetOrAdd<MeshRenderer>()->SetMesh(anyOf(meshes)); },
        [](Node& node) { node.GetOrAdd<MeshRenderer>()->Destroy(); },
        [](Node& node) { node.GetOrAdd<ModelMesh>()->SetEnabled(Random::Int(0, 4) > 0); },
        [&](Node& node) { node.GetOrAdd<ModelMesh>()->SetOwnMesh(Random::Int(0, 2) ? anyOf(meshes) : nullptr); },
        [](Node& node) { node.GetOrAdd<BoxCollider>()->SetSize(RandomVector(4)); },
        [](Node& node) { node.GetOrAdd<BoxCollider>()->SetCenter(RandomVector(4)); },
        [](Node& node) {
            if (Random::Int(0, 5) == 0) node.Add<RectTransform>()->SetAnchoredPosition(RandomVector(5));
        },
        [&](Node&) {
            if (Random::Int(0, 10) == 0) scaleMesh(*anyOf(meshes));
        },
    };

    int hits = 0;
    for (int round = 0; round < 600; ++round) {
        for (Ref<Node>& node : nodes) {
            // Refills the entries whose node is gone. The parent drawn may be an empty entry,
            // which makes the new node a root.
            if (node) continue;
            node = AddModel("node", anyOf(meshes), RandomVector(5), anyOf(nodes));
            if (Random::Int(0, 3) == 0) node->Get<MeshRenderer>()->Destroy();  // its shape follows one below
        }
        for (int i = 0; i < 3; ++i)
            if (Node* node = anyOf(nodes)) changes[Random::Int(0, int(std::size(changes)))](*node);
        if (round % 3 == 0) Step();  // until then what is destroyed keeps its memory
        const std::vector<RayShape*> shapes = FindAll<RayShape>();
        for (int i = 0; i < 6 && !shapes.empty(); ++i) {
            const Vector3 direction = Normalize(RandomVector(1));
            // Aims near the middle of some shape, in its mesh space, so that enough rays hit
            // something.
            const Vector3 aim = anyOf(shapes)->HitMeshToWorld() * Vector4(RandomVector(0.5f), 1);
            const Ray ray{aim - direction * 3.0f, direction};
            float nearest = Infinity;
            for (RayShape* shape : shapes)
                if (const auto hit = Rays::CastShape(shape, ray)) nearest = std::min(nearest, hit->hitDistance);
            const auto hit = Rays::Cast(ray);
            ASSERT_EQ(hit ? hit->hitDistance : Infinity, nearest) << "in round " << round;
            hits += hit.has_value();
        }
    }
    // Out of at most 3600 casts; otherwise the test could pass with misses agreeing with misses.
    EXPECT_GT(hits, 1000);
}

TEST_F(RaysTest, MasksAndKindsChooseWhatIsHit) {
    Node* model = AddModel("model", Mesh::Cube(), {0, 0, 3});
    model->SetLayer(9);
    Node* pin = Node::Create("pin");
    pin->SetLayer(8);
    auto* box = pin->Add<BoxCollider>();
    box->SetSize({2, 2, 0.5f});
    box->SetCenter({0, 5, 0});
    Node* ignored = AddModel("ignored", Mesh::Cube(), {0, 0, -3});
    // The default mask leaves out layer 2, so this nearest cube is passed over at first.
    ignored->SetLayer(2);

    EXPECT_EQ(HitNode(Rays::Cast(fromFront)), model);
    // The box's centre lies 5 above its node, so this brings it to the origin. Half its depth puts
    // the front at -0.25, hence 9.75.
    pin->SetPosition({0, -5, 0});
    const auto hit = Rays::Cast(fromFront);
    EXPECT_EQ(HitNode(hit), pin);
    EXPECT_EQ(hit->hitObjectType, HitObjectType::Collider);
    EXPECT_FLOAT_EQ(hit->hitDistance, 9.75f);
    EXPECT_EQ(HitNode(Rays::CastModel(fromFront)), model);
    EXPECT_EQ(HitNode(Rays::Cast(fromFront, Infinity, 1u << 9)), model);
    EXPECT_EQ(HitNode(Rays::Cast(fromFront, Infinity, ~0u)), ignored);

    const Ref<RayShape> shape = model->Get<ModelMesh>();
    EXPECT_EQ(HitNode(Rays::CastShape(shape, fromFront)), model);
    model->Destroy();
    EXPECT_FALSE(Rays::CastShape(shape, fromFront));
}

TEST_F(RaysTest, BackFacesAreHitOnTwoSidedShapesOnly) {
    Node* quad = AddModel("quad", Mesh::Quad(), {0, 0, 0});
    const Ray fromBehind{{0.1f, 0, 10}, -Forward};
    for (const float side : {1.0f, -1.0f}) {
        quad->SetLocalScale({side, 1, 1});  // mirroring alone turns no face round
        EXPECT_TRUE(Rays::CastModel(fromFront));
        EXPECT_FALSE(Rays::CastModel(fromBehind));
    }
    quad->Get<ModelMesh>()->SetTwoSided(true);
    const auto hit = Rays::CastModel(fromBehind);
    ASSERT_TRUE(hit);
    EXPECT_TRUE(Same(hit->hitNormal, Forward));
}

std::vector<Node*> InBox(Vector3 center, Vector3 halfExtents, Quaternion rotation) {
    return Rays::OverlapSpace(support::PlanesOfBox(center, halfExtents, rotation));
}

TEST_F(RaysTest, BoxesFindTheMeshesTheyReach) {
    const Vector3 center(10, 20, 30);
    const Quaternion turn = FromEuler({5, 175, 0});
    // The spheres of radius 0.5 lie along the box's own axes. The one at height 2 ends at 1.5,
    // beyond the half height 0.5. The one at 5.2 has its centre outside the half width 5 but
    // reaches in to 4.7.
    AddModel("above", Mesh::Sphere(), center + turn * Vector3(0, 2, 0));
    Node* beside = AddModel("beside", Mesh::Sphere(), center + turn * Vector3(4, 0, 0));
    Node* first = AddModel("first", Mesh::Sphere(), center - turn * Vector3(5.2f, 0, 0));
    // Added third but expected first: the result follows the order of siblings.
    first->SetSiblingIndex(0);
    AddModel("outside", Mesh::Sphere(), center + turn * Vector3(0, 0, 3));

    EXPECT_THAT(InBox(center, {5, 0.5f, 1}, turn), ElementsAre(first, beside));
    beside->SetActive(false);
    EXPECT_THAT(InBox(center, {5, 0.5f, 1}, turn), ElementsAre(first));
}

TEST_F(RaysTest, ABoxBesideTheSurfaceHoldsNothingOfIt) {
    Node* sphere = AddModel("sphere", Mesh::Sphere(), {0, 0, 0});  // as wide as 1
    // The box's nearest corner, (0.4, 0.4, 0.4), is 0.69 from the centre: within the sphere's
    // bounds but off its surface.
    EXPECT_THAT(InBox({0.5f, 0.5f, 0.5f}, Vector3(0.1f), Quaternion(1, 0, 0, 0)), IsEmpty()) << "a corner";
    EXPECT_THAT(InBox({0, 0, 0}, Vector3(0.1f), Quaternion(1, 0, 0, 0)), IsEmpty()) << "within";
    // Stretched triangles are so long that the box fits between their corners, so looking for
    // corners inside it would not do.
    sphere->SetLocalScale({100, 1, 1});
    EXPECT_THAT(InBox({0.3f, 0.5f, 0}, Vector3(0.05f), Quaternion(1, 0, 0, 0)), ElementsAre(sphere))
        << "a box within one triangle";
}
