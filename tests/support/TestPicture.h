// A world that draws off-screen, with one camera at (0, 0, -10) that looks along z. Any OpenGL error fails the test.
//
//     AddMesh(Mesh::Cube(), {0, 0, 0})->SetMaterial(...);
//     Step();
//     EXPECT_EQ(At(200, 150), (Color32{255, 0, 0, 255}));
//     Save("cube");   // build/test/pictures/cube.png, to look at
#pragma once

#include "engine/render/Camera.h"
#include "engine/render/MeshRenderer.h"
#include "engine/render/QualitySettings.h"
#include "engine/render/Screen.h"
#include "support/TestWorld.h"

class TestPicture : public TestWorld {
protected:
    explicit TestPicture(int width = 400, int height = 300);
    void TearDown() override;

    static engine::Color32 At(int x, int y) {
        return engine::Screen::Read({static_cast<float>(x), static_cast<float>(y), 1, 1}).At(0, 0);
    }
    static void Save(const std::string& name);

    static engine::MeshRenderer* AddMesh(const std::shared_ptr<engine::Mesh>& mesh, engine::Vector3 position,
                                         engine::Node* parent = nullptr);
    // One colour, not lit; half-clear ones blend.
    static std::shared_ptr<engine::Material> Flat(engine::Color color);

    engine::Camera* camera;

private:
    int _errorsBefore;
};
