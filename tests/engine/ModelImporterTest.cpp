/*
 * Builds small glTF models in memory, saves them, imports them below a fresh node and checks the
 * nodes, renderers and ray shapes that come out. Import does the shared work: it writes the file,
 * points Resources at its folder and drives a NodeImporter to its end. A test therefore has to
 * complete its GltfFile before it calls Import. Problems inside a model do not stop the import;
 * they are looked up in the log afterwards.
 */
#include "engine/render/ModelImporter.h"

#include <gmock/gmock.h>

#include "engine/base/Text.h"
#include "engine/io/Resources.h"
#include "engine/rays/MeshShape.h"
#include "engine/rays/RayTree.h"
#include "engine/render/MeshRenderer.h"
#include "support/GltfFile.h"
#include "support/TestWorld.h"

using namespace engine;
using support::GltfFile;
using testing::HasSubstr;
using tinygltf::Value;

namespace {

class ModelImporterTest : public TestWorld {
protected:
    // As a scene does it with `import="models/..."`.
    static Node* Import(const GltfFile& gltf, const char* targetName = "target") {
        // The folder two levels above the saved file becomes a resource folder, which is why the
        // import path below starts with "models/".
        Resources::SetFolders({gltf.Save("imported.glb").parent_path().parent_path(), SourceFolder() / "assets"});
        Node* target = Node::Create(targetName);
        target->SetLayer(9);
        // Even with 0 as its argument, Continue has to bring the import forward on each call, or
        // the loop would not end. Progress must stay below 1 for as long as Continue returns
        // false.
        const auto importer = NodeImporter::Make(*target, "models/imported");
        while (!importer->Continue(0)) EXPECT_LT(importer->Progress(), 1);
        return target;
    }
};

}  // namespace

TEST_F(ModelImporterTest, MakesNodesRenderersAndShapes) {
    GltfFile gltf;
    const int skin = gltf.AddMaterial("skin", {1, 0.5f, 0}), sheet = gltf.AddMaterial("sheet", White, true);
    const int cube = gltf.AddMesh(*Mesh::Cube(), skin), quad = gltf.AddMesh(*Mesh::Quad(), sheet);
    const int body = gltf.AddNode("body");
    gltf.AddNode("a", body, cube, {{"tag", Value(std::string("Model"))}});
    // Both siblings share a name and a mesh: neither may replace the other, and their renderers
    // must end up with the same mesh and material.
    gltf.AddNode("a", body, cube, {{"notHit", Value(true)}});
    const int colliders = gltf.AddNode("MeshColliders", body, -1, {{"active", Value(false)}, {"layer", Value(3)}});
    gltf.AddNode("hidden", colliders, quad, {{"notDrawn", Value(true)}});

    Node* target = Import(gltf);
    // Counted after the import, so that the last check covers only what follows: asking for the
    // hit mesh and activating the colliders must not build a ray tree.
    const int built = RayTree::BuildCount();
    Node* root = target->Child(0);
    ASSERT_EQ(root->ChildCount(), 3);
    Node *first = root->Child(0), *second = root->Child(1), *hidden = root->Find("MeshColliders/hidden");

    EXPECT_EQ(first->Name(), second->Name());
    EXPECT_EQ(first->Tag(), "Model");
    // The 9 was set on the target and is handed down through "body". The 3 below comes from the
    // extras of "MeshColliders", which override it for everything beneath.
    EXPECT_EQ(first->Layer(), 9);
    EXPECT_EQ(hidden->Layer(), 3);
    EXPECT_FALSE(hidden->ActiveInHierarchy());

    const auto* renderer = first->Get<MeshRenderer>();
    EXPECT_EQ(renderer->SharedMesh(), second->Get<MeshRenderer>()->SharedMesh());
    EXPECT_EQ(renderer->SharedMaterial(), second->Get<MeshRenderer>()->SharedMaterial());
    EXPECT_EQ(renderer->SharedMaterial()->Name(), "skin");
    EXPECT_EQ(renderer->SharedMaterial()->GetColor().To32(), Color(1, 0.5f, 0).To32());

    EXPECT_FALSE(first->Get<ModelMesh>()->IsTwoSided());
    EXPECT_FALSE(second->Get<ModelMesh>());
    EXPECT_FALSE(hidden->Get<MeshRenderer>());
    EXPECT_TRUE(hidden->Get<ModelMesh>()->IsTwoSided());
    EXPECT_EQ(hidden->Get<ModelMesh>()->HitMesh()->TriangleCount(), 2);
    root->Child(2)->SetActive(true);
    EXPECT_EQ(RayTree::BuildCount(), built);
}

TEST_F(ModelImporterTest, ARootOfTheTargetsNameIsTheTarget) {
    GltfFile gltf;
    // The inner call runs first and returns the index of "BodyModel", which becomes the parent of
    // "skeletal".
    gltf.AddNode("skeletal", gltf.AddNode("BodyModel"));
    gltf.AddNode("Camera");
    EXPECT_EQ(Import(gltf, "BodyModel")->Child(0)->Name(), "skeletal");
    EXPECT_EQ(Import(gltf, "Other")->Child(0)->Name(), "BodyModel");
}

TEST_F(ModelImporterTest, EveryPictureIsItsOwnAndTheModelDoesWithoutMissingOnes) {
    GltfFile gltf;
    // Saved once just to learn the folder, because the pictures must lie beside the model. Import
    // later overwrites this file with the finished one.
    const Path folder = gltf.Save("imported.glb").parent_path();
    Files::Write(folder / "bone.png", Image(1, 1, Color32{200, 0, 0, 255}).EncodePng());
    // PNG data under a .jpg name, so the format has to be told from the content. The two files
    // also differ only in their extension, and their widths of 1 and 2 show which one was loaded.
    Files::Write(folder / "bone.jpg", Image(2, 2, Color32{0, 200, 0, 90}).EncodePng());
    const int mesh = gltf.AddMesh(*Mesh::Cube(), -1);
    for (const char* uri : {"bone.png", "bone.jpg", "missing%20one.png", "data:image/png;base64,bm9uZQ=="}) {
        // Images, textures and materials grow by one each per round, so a single index serves for
        // all three.
        const int material = gltf.AddMaterial(uri);
        gltf.model.images.emplace_back().uri = uri;
        gltf.model.textures.emplace_back().source = material;
        gltf.model.materials.back().pbrMetallicRoughness.baseColorTexture.index = material;
        gltf.model.materials.back().alphaMode = "BLEND";
        gltf.model.meshes.push_back(gltf.model.meshes[static_cast<std::size_t>(mesh)]);
        gltf.model.meshes.back().primitives[0].material = material;
        gltf.AddNode(uri, -1, static_cast<int>(gltf.model.meshes.size()) - 1);
    }
    // Taken after the loop, since push_back may move the meshes, and so that the copies made there
    // stay without this attribute. Reusing the accessor of the positions saves making colour data.
    auto& attributes = gltf.model.meshes[0].primitives[0].attributes;
    attributes["COLOR_0"] = attributes["POSITION"];

    const Node* target = Import(gltf);
    const auto widthOn = [&](int node) {
        const auto texture = target->Child(node)->Get<MeshRenderer>()->SharedMaterial()->GetTexture();
        return texture ? texture->Width() : 0;
    };
    EXPECT_EQ(std::vector({widthOn(0), widthOn(1), widthOn(2), widthOn(3)}), (std::vector{1, 2, 0, 0}));
    const auto blends = [&](int node) {
        return target->Child(node)->Get<MeshRenderer>()->SharedMaterial()->HasKeyword("_ALPHABLEND_ON");
    };
    // The alpha mode is "BLEND" on each of these materials, yet blending is switched on only if
    // the picture needs it: alpha 255 leaves it off, alpha 90 turns it on.
    EXPECT_FALSE(blends(0)) << "nothing of it is transparent";
    EXPECT_TRUE(blends(1));
    const std::string log = Join(Logged(LogLevel::Warning), "\n");
    for (const char* part : {"\"models/missing one.png\", which is missing", "neither a PNG nor a JPEG",
                             "the colours of its vertices are ignored"})
        EXPECT_THAT(log, HasSubstr(part));
}

TEST_F(ModelImporterTest, AMissingFileGivesNoImporter) {
    EXPECT_FALSE(NodeImporter::Make(*Node::Create("x"), "models/absent"));
}
