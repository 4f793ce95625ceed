// A world with the sample body, as the program opens it. Needs the sample atlas: cmake --build ... --target
// sample_atlas.
#pragma once

#include "body/looks/EnvironmentStyleManager.h"
#include "body/looks/ModelObjectMaterialSetter.h"
#include "body/looks/SelectionTypes.h"
#include "body/model/BindBody.h"
#include "body/model/BodyModelManager.h"
#include "common/GlobalState.h"
#include "engine/base/Log.h"
#include "engine/io/Resources.h"
#include "engine/render/Camera.h"
#include "engine/render/Screen.h"
#include "support/TestWorld.h"

// Sets up a world around the sample atlas in two stages: the constructor names the resource
// folders, binds the body and hands over the main camera, and SetUp then loads the scene that
// relies on them. Manager, Body and Setter ask the shared instances anew on each call, so a test
// holds no copies of its own.
class SampleBody : public TestWorld {
protected:
    explicit SampleBody(const engine::ApplicationOptions& options = WithoutWindow()) : TestWorld(options) {
        engine::Resources::SetFolders({SourceFolder() / "build/sample", SourceFolder() / "assets"});
        atlas::BindBody();
        atlas::GlobalState::SetServices({.mainCamera = &engine::Camera::Main});
    }

    void SetUp() override {
        // A fatal failure returns before the scene is loaded, and GoogleTest then leaves out the
        // test body.
        ASSERT_TRUE(HasSampleAtlas()) << "there is no sample atlas";
        engine::SceneManager::Load("main_scene");
    }

    static atlas::BodyModelManager& Manager() { return atlas::BodyModelManager::Instance(); }
    static atlas::BodyModel& Body() { return Manager().GetBodyModel(); }
    static atlas::ModelObjectMaterialSetter& Setter() { return atlas::ModelObjectMaterialSetter::Instance(); }
};
