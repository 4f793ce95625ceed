// Boxes, hulls and middles; meshes as text.
#include "BodyWorld.h"
#include "body/model/BodyModelCryptoUtil.h"
#include "body/shapes/ObjectHelper.h"
#include "body/shapes/ObjectHighlighter.h"
#include "body/shapes/Primitives3D.h"
#include "body/shapes/Rotate.h"
#include "engine/io/Resources.h"
#include "engine/rays/MeshShape.h"
#include "engine/render/MeshRenderer.h"

using namespace atlas;
using engine::Vector3;

using ShapesTest = BodyWorld;

// Checks the geometry helpers on small meshes and nodes: which way boxes face, where the middle of
// a structure lies, where a pin lands, and how a node turns. The last tests send meshes through
// text: a copied cube gets an awkward name, is encrypted to bytes, put into a text asset as Base64
// and read back into a table whose keys are the tidied names.
TEST_F(ShapesTest, BoxesFaceOutwards) {
    const engine::Node* box = Primitives3D::CreateBox({1, 2, 3}, {2, 1, 0.5f});
    const engine::Mesh& mesh = *box->Get<engine::MeshRenderer>()->SharedMesh();
    EXPECT_EQ(mesh.LocalBounds(), (engine::Bounds{{1, 2, 3}, {2, 1, 0.5f}}));
    // Six faces with four corners each make 24, as corners shared between faces could not hold a
    // normal for each. Two triangles per face make 6 * 2 * 3 = 36 indices.
    EXPECT_EQ(mesh.Positions().size(), 24u);
    const std::vector<unsigned> triangles = mesh.Triangles();
    ASSERT_EQ(triangles.size(), 36u);
    // The cross product of two edges points to the side from which the corners run anticlockwise.
    // A positive dot product means that this side agrees with the stored normal.
    for (std::size_t i = 0; i < triangles.size(); i += 3) {
        const auto at = [&](std::size_t corner) { return mesh.Positions()[triangles[i + corner]]; };
        EXPECT_GT(glm::dot(glm::cross(at(1) - at(0), at(2) - at(0)), mesh.Normals()[triangles[i]]), 0) << i;
    }
    // The two edges lie on one line, so their cross product is zero and gives the 5 no direction:
    // the box has to stay flat.
    const engine::Node* flat =
        Primitives3D::CreateBox({0, 0, 0}, {1, 0, 0}, {2, 0, 0}, 5);  // one edge beside the other
    EXPECT_EQ(flat->Get<engine::MeshRenderer>()->SharedMesh()->LocalBounds().extents.z, 0);
}

TEST_F(ShapesTest, APinFindsTheMiddleOfAStructure) {
    engine::Node* node = Find("sternum")->SceneNode();
    node->SetPosition({3, 120, 10});
    // With true the middle comes out 70 further along z than the node; with false it is the node's
    // own position.
    EXPECT_EQ(ObjectHelper::GetCentroid(*node, true), Vector3(3, 120, 80));
    EXPECT_EQ(ObjectHelper::GetCentroid(*node, false), Vector3(3, 120, 10));
    EXPECT_EQ(ObjectHelper::GetCentroid(*root, true).has_value(), true);
    // A node with nothing in it has no middle, so the result is empty rather than a zero vector.
    EXPECT_FALSE(ObjectHelper::GetCentroid(*engine::Node::Create("empty"), true));

    std::vector<Vector3> pins;
    // Notes each position and still returns a real node, as the service has to hand back a pin.
    BodyModelManager::Services().placePin = [&](engine::Node& parent, Vector3 position, engine::Quaternion) {
        pins.push_back(position);
        return engine::Node::Create("pin", &parent);
    };
    ObjectHighlighter::HightlightObject(*Find("sternum"));  // rays cannot hit it yet
    node->Add<engine::ModelMesh>();
    ObjectHighlighter::HightlightObject(*Find("sternum"));
    // One pin from two calls shows that the first placed none. Its z of 10.5 is 0.5 in front of
    // the node at 10.
    EXPECT_THAT(pins, testing::ElementsAre(Vector3(3, 120, 10.5f)));
}

TEST_F(ShapesTest, ANodeSpins) {
    auto* rotate = engine::Node::Create("wheel")->Add<Rotate>();
    Step(1);
    Step(1);
    EXPECT_NEAR(rotate->GetNode()->Euler().y, 90, 0.01f);
}

TEST_F(ShapesTest, TheMeshesOfRenderersLoseTheMarkOfOldOnes) {
    // A copy, so that the rename below does not reach the engine's own cube.
    const auto cube = std::make_shared<engine::Mesh>(*engine::Mesh::Cube());
    cube->SetName("OLD_Os_OLD_Coxae");
    auto* shown = engine::Node::Create("shown")->Add<engine::MeshRenderer>();
    shown->SetMesh(cube);
    // The first renderer has no mesh and must be passed over without harm to the second.
    const engine::MeshRenderer* renderers[] = {engine::Node::Create("bare")->Add<engine::MeshRenderer>(), shown};
    const engine::TextAsset asset{"meshes", engine::ToBase64(BodyModelCryptoUtil::EncryptMeshFilters(renderers))};
    EXPECT_EQ(BodyModelCryptoUtil::DecryptTextAsset(&asset).at("os coxae")->Positions(), cube->Positions());
}

TEST_F(ShapesTest, MeshesGoThroughText) {
    const auto cube = std::make_shared<engine::Mesh>(*engine::Mesh::Cube());
    // The key keeps what stands before the double underscore, in small letters and with a space
    // for the single one: "os coxae".
    cube->SetName("Os_Coxae__left seamscolor");
    // The same mesh twice gives the same key twice; the table keeps one entry and the log tells of
    // the other.
    const engine::Bytes bytes = BodyModelCryptoUtil::EncryptMeshes(std::vector{cube, cube});
    engine::TextAsset asset{"meshes", engine::ToBase64(bytes)};
    const MeshTable meshes = BodyModelCryptoUtil::DecryptTextAsset(&asset);
    ASSERT_EQ(meshes.size(), 1u);
    EXPECT_EQ(meshes.at("os coxae")->Positions(), cube->Positions());
    EXPECT_EQ(meshes.at("os coxae")->Triangles(), cube->Triangles());
    EXPECT_THAT(Logged(), testing::Contains("Key os coxae is already present."));
    EXPECT_TRUE(BodyModelCryptoUtil::DecryptTextAsset(nullptr).empty());

    // Cuts the bytes to 1, 8, 15 and so on, below half their length. The cut comes before the
    // Base64 step, so the text itself stays well formed and the reader has to notice the missing
    // data.
    for (std::size_t size = 1; size < bytes.size() / 2; size += 7) {
        asset.text = engine::ToBase64(engine::ByteSpan(bytes).first(size));
        EXPECT_THROW(BodyModelCryptoUtil::DecryptTextAsset(&asset), std::runtime_error) << size;
    }
}
