/*
 * Sets up the off-screen drawing world, with its tagged main camera, and compares the count of
 * graphics errors at both ends of a test.
 */
#include "support/TestPicture.h"
#include "support/Folders.h"

using namespace engine;

TestPicture::TestPicture(int width, int height)
    : TestWorld(OffScreen(width, height)), _errorsBefore(Graphics::Statistics().errors) {
    // Without it, pixels at edges would be blends, and a test could not expect exact colours
    // there.
    QualitySettings::Values().antiAliasing = 0;
    Node* node = Node::Create("Camera");
    node->SetTag("MainCamera");
    node->SetPosition({0, 0, -10});
    camera = node->Add<Camera>();
}

void TestPicture::TearDown() {
    // The earlier count was read after TestWorld had started the program, so complaints from the
    // start are not held against the test.
    EXPECT_EQ(Graphics::Statistics().errors, _errorsBefore) << "OpenGL complained; the log says more";
}

void TestPicture::Save(const std::string& name) {
    const Path folder = BuildFolder() / "pictures";
    Files::MakeFolder(folder);
    Screen::SavePng(folder / (name + ".png"));
}

MeshRenderer* TestPicture::AddMesh(const std::shared_ptr<Mesh>& mesh, Vector3 position, Node* parent) {
    Node* node = Node::Create(mesh->Name(), parent);
    node->SetLocalPosition(position);
    auto* renderer = node->Add<MeshRenderer>();
    renderer->SetMesh(mesh);
    return renderer;
}

std::shared_ptr<Material> TestPicture::Flat(Color color) {
    auto material = std::make_shared<Material>("Unlit");
    material->SetColor("_TintColor", color);
    return material;
}
