// A small world for tests: no window, a fresh data folder, fresh settings, scenes, clock, device and single instances
// for each test. Derive a fixture from it or use it as it is: `TEST_F(TestWorld, ...)`.
//
//     Node* node = Node::Create("Panel");
//     auto* fader = node->Add<Fader>();
//     Step();              // one frame of a 60th of a second
//     Step(10, 0.1f);      // ten frames of a tenth
//     EXPECT_THAT(Logged(), ElementsAre("..."));
#pragma once

#include <gtest/gtest.h>

#include "engine/app/Application.h"
#include "engine/app/Clock.h"
#include "engine/app/Device.h"
#include "engine/base/Log.h"
#include "engine/io/Files.h"
#include "engine/scene/Component.h"
#include "engine/scene/Scene.h"
#include "support/Folders.h"

class TestWorld : public testing::Test {
protected:
    explicit TestWorld(const engine::ApplicationOptions& options = WithoutWindow());
    ~TestWorld() override;

    static engine::ApplicationOptions WithoutWindow();
    // Draws off-screen; the screen has this size.
    static engine::ApplicationOptions OffScreen(int width = 800, int height = 600);

    static void Step(float seconds = 1.0f / 60) { engine::Application::Step(seconds); }
    static void Step(int frames, float seconds);
    // Ends the program as Application::Run does after its last frame, and begins anew with the same data folder.
    void Restart();

    const engine::Path& DataFolder() const { return _dataFolder; }
    // A file of this test's own among the program's assets: "scenes/small.xml".
    void WriteAsset(std::string_view path, std::string_view text) const;

    // The log's texts since the test began; of this level and up.
    static std::vector<std::string> Logged(engine::LogLevel from = engine::LogLevel::Information);

private:
    void Begin();

    engine::ApplicationOptions _options;
    engine::Path _dataFolder;
};
