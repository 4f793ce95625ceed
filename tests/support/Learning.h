// Drives the learning panel of either layout, and tells whether the scene has come back.
#pragma once

#include "body/model/BodyModelManager.h"
#include "common/GlobalState.h"
#include "engine/render/Camera.h"
#include "interaction/camera/ScenePose.h"
#include "interaction/camera/Sheet.h"
#include "interaction/selection/Selector.h"
#include "learning/hosts/LearningCore.h"
#include "learning/lists/LearningSinglePanelController.h"
#include "state/UIStateManager.h"
#include "support/AtlasProgram.h"

// Learn takes a Scene after the structure is selected and before the panel opens; once the test
// has left the panel again, ExpectBack takes a second Scene and compares the two. A Scene reads
// the running program as it is constructed, so the place of its declaration decides what it holds.
class Learning : public OnBothLayouts {
protected:
    struct Scene {
        atlas::SceneSetup pose = atlas::PresentPose();
        atlas::ModelObjectList selected = Body().SelectedObjects();
        std::map<std::string, std::string> looks = Looks();
    };

    // What the user sees changes with the camera, and with the page for which the picture makes way.
    static std::pair<engine::Vector3, atlas::SheetPlace> View() {
        // Stepping comes before the reading, so each call also moves the program on.
        Step(5, 0.1f);
        return {atlas::PresentPose().cameraPosition, atlas::Sheet::Place()};
    }

    static atlas::BodyModelManager& Body() { return atlas::BodyModelManager::Instance(); }
    static atlas::LearningSinglePanelController& List() { return *atlas::LearningCore::Instance()->ActiveController(); }
    static const atlas::LearningCellModels& Rows() { return List().CellModels(); }

    static void Select(const atlas::ModelObjectPtr& structure) {
        Body().GetSelector()->ClickedOn(structure, {.forceToSelect = true});
        Settle();
    }
    // Returns the scene from before.
    static Scene Learn(const atlas::ModelObjectPtr& structure) {
        Select(structure);
        // Declared between the two changes: the selection is part of what must come back, while
        // the panel's own changes must not get into the record.
        Scene before;
        atlas::UIStateManager::Instance().ChangeLearningPanelState({true, nullptr});
        Settle();
        return before;
    }
    static void PressButton(const std::string& name) {
        // On phones "Isolate" becomes "LearningIsolation/Isolate" and "Exit" becomes
        // "Learning/Exit"; on tablets both stand below "Learning/Card/Header/".
        const bool isInTop = name == "Isolate" || name == "ShowAll";
        Press((!IsPhone() ? "Learning/Card/Header/" : isInTop ? "LearningIsolation/" : "Learning/") + name);
    }

    static void ExpectBack(const Scene& before) {
        const Scene now;
        EXPECT_LT(glm::distance(now.pose.cameraPosition, before.pose.cameraPosition), 0.01f);
        EXPECT_LT(glm::distance(now.pose.bodyModelPosition, before.pose.bodyModelPosition), 0.01f);
        // A quaternion and its negative are the same rotation, hence the absolute value. The bound
        // of 0.99999 allows a turn of about half a degree.
        EXPECT_GT(std::abs(glm::dot(now.pose.bodyModelRotation, before.pose.bodyModelRotation)), 0.99999f);
        EXPECT_EQ(now.selected, before.selected);
        // ASSERT leaves this method at the first structure that differs, so the checks below are
        // then not made.
        for (const auto& [id, look] : before.looks) ASSERT_EQ(now.looks.at(id), look) << id;
        EXPECT_FALSE(Body().IsIsolationMode());
        EXPECT_FALSE(Body().GetSelector()->OnClickFilterAction);
        EXPECT_FALSE(Body().GetSelector()->ClickedOnSkeletalPartAction);
        EXPECT_EQ(atlas::GlobalState::Instance()->InteractionBlockCount(), 0);
    }

private:
    static std::map<std::string, std::string> Looks() {
        std::map<std::string, std::string> looks;
        for (const auto& [id, object] : Body().GetBodyModel().ModelObjects) {
            if (!object->IsFinalBodyObject()) continue;
            const bool isActive = object->SceneNode()->ActiveSelf();
            // A structure whose node is inactive is not asked for its renderer and counts 0
            // materials.
            const engine::Renderer* renderer = isActive ? object->GetRenderer() : nullptr;
            looks[id] =
                engine::Format("type {0}, parts {1}, colour {2} {3}, active {4}, materials {5}",
                               static_cast<int>(object->GetSelectionType()), static_cast<int>(object->SpecialType()),
                               object->ColorizedColor().ToHex(), object->ColorizedHueModifier(), isActive,
                               renderer ? renderer->SharedMaterials().size() : 0);
        }
        return looks;
    }
};
