// The whole program with the sample atlas, without a window: what a user does, done by fed input.
//
//     Open();
//     TapStructure("femur");
//     EXPECT_EQ(TextOf("Selected/Names/Title"), "Femur (left)");
//     Press("Actions/Hide");
#pragma once

#include <gmock/gmock.h>

#include "body/model/BodyModelManager.h"
#include "common/GlobalState.h"
#include "engine/input/Input.h"
#include "engine/io/Resources.h"
#include "engine/rays/Rays.h"
#include "engine/render/Camera.h"
#include "engine/ui/Canvas.h"
#include "engine/ui/Label.h"
#include "shell/ControllerReferenceHolder.h"
#include "shell/Program.h"
#include "support/Layout.h"
#include "support/TestWorld.h"

class AtlasProgram : public TestWorld {
protected:
    using Kind = engine::InputEvent::Kind;

    explicit AtlasProgram(const engine::ApplicationOptions& options = WithoutWindow()) : TestWorld(options) {}

    void SetUp() override {
        if (!engine::Files::Exists(SampleAtlas() / "Models/main_scene.glb")) GTEST_SKIP() << "there is no sample atlas";
        engine::Resources::SetFolders({SampleAtlas(), SourceFolder() / "assets"});
    }

    static void Open(bool isPhone = false) {
        atlas::Program::Begin(isPhone);
        Settle();
        ASSERT_TRUE(atlas::Program::HasArrived());
    }
    // Until nothing moves on its own.
    static void Settle() {
        constexpr int Frames = 300;
        for (int i = 0; i < Frames && !atlas::Program::HasArrived(); ++i) Step(0.05f);
        Step(2, 0.05f);
    }

    static void Tap(engine::Vector2 place) {
        for (const Kind kind : {Kind::Move, Kind::Press, Kind::Release}) {
            engine::Input::Feed(engine::InputEvent::Mouse(kind, place));
            Step();
        }
        Settle();
    }
    // Slowly enough to come to rest.
    static void Drag(engine::Vector2 from, engine::Vector2 to) {
        constexpr int Moves = 10;
        const auto feed = [](Kind kind, engine::Vector2 place) {
            engine::Input::Feed(engine::InputEvent::Mouse(kind, place));
            Step();
        };
        feed(Kind::Press, from);
        for (int i = 1; i <= Moves; ++i) feed(Kind::Move, engine::Lerp(from, to, float(i) / Moves));
        feed(Kind::Move, to);
        feed(Kind::Release, to);
    }
    // On a place where nothing lies before it.
    static void TapStructure(std::string_view id) {
        const std::optional<engine::Vector2> place = PlaceOf(id);
        ASSERT_TRUE(place) << id << " cannot be seen";
        Tap(*place);
    }
    static std::optional<engine::Vector2> PlaceOf(std::string_view id) {
        const engine::Camera& camera = *atlas::GlobalState::MainCamera();
        const engine::Bounds bounds = Structure(id)->GetRenderer()->WorldBounds();
        constexpr int Steps = 12;
        for (int i = 0; i < Steps * Steps; ++i) {
            const engine::Vector3 share(float(i % Steps) / Steps - 0.5f, float(i / Steps) / Steps - 0.5f, 0);
            const engine::Vector2 place = camera.WorldToScreen(bounds.center + share * bounds.Size());
            if (!engine::Rect{0, 0, camera.PixelSize().x, camera.PixelSize().y}.Contains(place)) continue;
            const auto hit = engine::Rays::CastModel(camera.ScreenRay(place));
            if (hit && hit->hitObject->Name() == id) return place;
        }
        return std::nullopt;
    }

    // Below the canvas in use.
    static engine::Node* Find(std::string_view path) { return FindInLayout(path); }
    static void Press(std::string_view path) {
        ASSERT_TRUE(Find(path) && Find(path)->ActiveInHierarchy()) << path;
        Tap(Find(path)->Rect()->WorldRect().Center());
    }
    static std::string TextOf(std::string_view path) { return Find(path)->Get<engine::Label>()->Text(); }
    static bool IsSeen(std::string_view path) { return Find(path)->ActiveInHierarchy(); }

    static atlas::ModelObjectPtr Structure(std::string_view id) {
        return atlas::BodyModelManager::Instance().FindBy(id);
    }
    static bool IsShown(std::string_view id) { return Structure(id)->SceneNode()->ActiveInHierarchy(); }
    static float TurnOfBody() { return atlas::BodyModelManager::Instance().BodyModelNode()->Euler().y; }
};
