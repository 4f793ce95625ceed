// A small body to touch: cubes of 8 units in two rows, seen from 100 units away.
//
//     humerus   femur   tibia     bones
//     aorta 1   aorta 2           vessels that share a master object
//
//     Tap("femur");
//     EXPECT_THAT(Selected(), ElementsAre("femur"));
#pragma once

#include <gmock/gmock.h>

#include "body/looks/ModelObjectMaterialSetter.h"
#include "body/model/BodyModelManager.h"
#include "common/GlobalState.h"
#include "engine/input/Input.h"
#include "engine/io/Resources.h"
#include "engine/rays/MeshShape.h"
#include "engine/render/Camera.h"
#include "engine/render/MeshRenderer.h"
#include "engine/scene/NodeTemplate.h"
#include "interaction/InteractionServices.h"
#include "interaction/camera/CameraController.h"
#include "interaction/selection/Selector.h"
#include "support/ContentDatabase.h"
#include "support/TestWorld.h"

// Builds a scene for each test and gives the tests hands to touch it with. The constructor writes
// the content rows; SetUp then creates services, state, camera and the cubes, whose node names
// equal the object ids of the rows, and at last the interaction template. The hands feed an input
// event and run a frame after it, and PlaceOf turns an id or a world point into the pixel to aim
// at. Selection and display types are read back by id.
class SmallBody : public TestWorld {
protected:
    using Kind = engine::InputEvent::Kind;

    SmallBody() {
        const engine::Path database = DataFolder() / "assets/db/somavista.sqlite";
        content_database::Make(database);
        // Tests lean on these values: humerus lies in the region caput, tibia alone is at level 2,
        // and both vessels have the master object aorta. The related object nobody has neither a
        // row nor a cube.
        content_database::Run(database, R"(
            INSERT INTO hierarchy_skeleton (object_id, level, hierarchy1)
                VALUES ('humerus', 1, 'caput'), ('femur', 1, ''), ('tibia', 2, '');
            INSERT INTO hierarchy_arterial (object_id, level) VALUES ('aorta 1', 1), ('aorta 2', 1);
            INSERT INTO content_arterial (object_id, en, main_group, master_object, related_objects)
                VALUES ('aorta 1', 'Aorta', 'Trunk', 'aorta', 'nobody, femur'),
                       ('aorta 2', 'Aorta', 'Trunk', 'aorta', '');)");
    }

    void SetUp() override {
        // No camera has been created here yet, so the function Camera::Main is handed over and not
        // its result.
        atlas::GlobalState::SetServices(
            {.mainCamera = &engine::Camera::Main, .isCameraMoving = &atlas::CameraController::IsAnythingMoving});
        atlas::BindInteraction();
        engine::SceneManager::SetActive(engine::SceneManager::CreateEmpty("main_scene"));
        engine::Node::Create("State")->Add<atlas::GlobalState>();
        engine::Node* eye = engine::Node::Create("Camera");
        eye->SetTag("MainCamera");
        eye->SetPosition({0, 0, 100});
        // Turned half around, the camera at z 100 looks towards z 0 and has negative x on its
        // right, so humerus at x 20 stands on the left.
        eye->SetEuler({0, 180, 0});
        camera = eye->Add<engine::Camera>();

        body = engine::Node::Create("BodyModel");
        engine::Node::Create("HelpLines", body);
        engine::Node* bones = engine::Node::Create("skeletal", body);
        AddStructure("humerus", bones, {20, 10, 0});
        AddStructure("femur", bones, {0, 10, 0});
        AddStructure("tibia", bones, {-20, 10, 0});
        engine::Node* vessels = engine::Node::Create("arterial", body);
        AddStructure("aorta 1", vessels, {20, -10, 0});
        AddStructure("aorta 2", vessels, {0, -10, 0});

        // Made last, when the state, the camera and the cubes are in place; the frame that follows
        // ends the setup.
        engine::Resources::Load<engine::NodeTemplate>("templates/interaction")->Make(nullptr);
        Step();
    }

    static engine::Node* AddStructure(std::string_view id, engine::Node* system, engine::Vector3 position) {
        engine::Node* node = engine::Node::Create(id, system);
        node->SetTag("Model");
        node->SetLocalPosition(position);
        // The scale makes a cube of 8 units, so its front lies 4 units before its centre.
        node->SetLocalScale(engine::Vector3(8));
        node->Add<engine::MeshRenderer>()->SetMesh(engine::Mesh::Cube());
        node->Add<engine::ModelMesh>();
        return node;
    }

    static atlas::BodyModelManager& Manager() { return atlas::BodyModelManager::Instance(); }
    static atlas::ModelObjectPtr Find(std::string_view id) { return Manager().FindBy(id); }
    static atlas::SelectionType TypeOf(std::string_view id) { return Find(id)->GetSelectionType(); }
    static std::vector<std::string> IdsOf(const atlas::ModelObjectList& objects) {
        std::vector<std::string> ids;
        for (const atlas::ModelObjectPtr& object : objects) ids.push_back(object->ObjectId());
        return ids;
    }
    static std::vector<std::string> Selected() { return IdsOf(Manager().SelectedObjects()); }

    // Projects through the camera as it stands now, so a place taken before the camera moved may
    // no longer lie on the structure.
    engine::Vector2 PlaceOf(std::string_view id) const { return PlaceOf(Find(id)->WorldBoundsCenter()); }
    engine::Vector2 PlaceOf(engine::Vector3 world) const { return camera->WorldToScreen(world); }

    // --- hands; each event is a frame ---
    static void Mouse(Kind kind, engine::Vector2 place, engine::PointerButton button = engine::PointerButton::Left) {
        engine::Input::Feed(engine::InputEvent::Mouse(kind, place, button));
        Step();
    }
    static void Finger(Kind kind, int finger, engine::Vector2 place) {
        engine::Input::Feed(engine::InputEvent::Finger(kind, finger, place));
        Step();
    }
    static void Tap(engine::Vector2 place) {
        Mouse(Kind::Press, place);
        Mouse(Kind::Release, place);
    }
    void Tap(std::string_view id) const { Tap(PlaceOf(id)); }
    static void Drag(engine::Vector2 from, engine::Vector2 to,
                     engine::PointerButton button = engine::PointerButton::Left) {
        Mouse(Kind::Press, from, button);
        // Ten moves at tenths of the way, the last one at the end point itself: 100 pixels are
        // covered in steps of 10, and the release adds no movement.
        for (int i = 1; i <= 10; ++i) Mouse(Kind::Move, glm::mix(from, to, static_cast<float>(i) / 10), button);
        Mouse(Kind::Release, to, button);
    }
    // Until the camera stands still.
    static void Settle() {
        // Gives up after 600 frames, so that a camera that never comes to rest cannot hang the
        // test.
        for (int i = 0; i < 600 && atlas::CameraController::IsAnythingMoving(); ++i) Step();
    }

    // Set in SetUp and null before it; the fixture does not delete them.
    engine::Camera* camera = nullptr;
    engine::Node* body = nullptr;
};
