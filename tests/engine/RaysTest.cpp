#include "engine/rays/Rays.h"

#include <gmock/gmock.h>

#include "engine/base/Random.h"
#include "engine/rays/BoxCollider.h"
#include "engine/rays/MeshShape.h"
#include "engine/rays/RayTree.h"
#include "engine/render/MeshRenderer.h"
#include "support/TestWorld.h"

using namespace engine;
using testing::ElementsAre;
using testing::IsEmpty;

namespace {

const Ray fromFront{{0, 0, -10}, Forward};

Node* AddModel(const char* name, const std::shared_ptr<Mesh>& mesh, Vector3 position, Node* parent = nullptr) {
    Node* node = Node::Create(name, parent);
    node->SetLocalPosition(position);
    node->Add<MeshRenderer>()->SetMesh(mesh);
    node->Add<ModelMesh>();
    return node;
}

Node* HitNode(const std::optional<MeshHit>& hit) { return hit ? hit->hitObject.Get() : nullptr; }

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
    EXPECT_FLOAT_EQ(hit->hitDistance, 10.5f);
    EXPECT_TRUE(Same(hit->hitPoint, {0.25f, -0.25f, 0.5f}));
    EXPECT_TRUE(Same(hit->hitNormal, -Forward));
    EXPECT_TRUE(Same(hit->textureCoordinates, {0.75f, 0.25f}));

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
    shape->SetOwnMesh(Mesh::Sphere());
    EXPECT_FALSE(Rays::CastModel(ray));
    EXPECT_EQ(Rays::CastModel(fromFront)->shapeTransform, structure);
}

// The sphere of diameter 1 tells for every point what its normal must be, however its node is placed.
TEST_F(RaysTest, TurnedStretchedAndMirroredNodesAreHitWithOutwardNormals) {
    Random::Seed(1);
    Node* parent = Node::Create("parent");
    Node* ball = AddModel("ball", Mesh::Sphere(), {1, 2, 3}, parent);
    for (const Vector3 scale : {Vector3(1), Vector3(-1, 1, 1), Vector3(3, -0.5f, 2)}) {
        parent->SetLocalScale(scale);
        parent->SetLocalEuler(RandomVector(180));
        ball->SetLocalEuler(RandomVector(180));
        int hits = 0;
        for (int i = 0; i < 200; ++i) {
            const Vector3 inside = ball->PointToWorld(RandomVector(0.25f));
            const Vector3 direction = Normalize(RandomVector(1));
            const auto hit = Rays::CastModel({inside - direction * 50.0f, direction});
            ASSERT_TRUE(hit);
            const Vector3 local = ball->PointToLocal(hit->hitPoint);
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
    cube->Get<MeshRenderer>()->OwnMesh()->SetUV3(std::vector<Vector3>(24));  // as outlines do
    EXPECT_EQ(HitNode(Rays::CastModel(fromFront)), cube);
    cube->Destroy();
    EXPECT_FALSE(Rays::CastModel(fromFront));
    EXPECT_EQ(RayTree::BuildCount(), built);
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
    ignored->SetLayer(2);

    EXPECT_EQ(HitNode(Rays::Cast(fromFront)), model);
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

TEST_F(RaysTest, BoxesFindTheMeshesTheyReach) {
    const Vector3 center(10, 20, 30);
    const Quaternion turn = FromEuler({5, 175, 0});
    AddModel("above", Mesh::Sphere(), center + turn * Vector3(0, 2, 0));
    Node* beside = AddModel("beside", Mesh::Sphere(), center + turn * Vector3(4, 0, 0));
    Node* first = AddModel("first", Mesh::Sphere(), center - turn * Vector3(5.2f, 0, 0));
    first->SetSiblingIndex(0);
    AddModel("outside", Mesh::Sphere(), center + turn * Vector3(0, 0, 3));

    EXPECT_THAT(Rays::OverlapBox(center, {5, 0.5f, 1}, turn), ElementsAre(first, beside));
    EXPECT_THAT(Rays::OverlapBox(center, {5, 0, 1}, turn), IsEmpty());
    beside->SetActive(false);
    EXPECT_THAT(Rays::OverlapBox(center, {5, 0.5f, 1}, turn), ElementsAre(first));
}
