// A world with a small body: a few structures in the systems that matter, with their rows in a small content database.
// Tests add nodes and rows before they first ask for Body().
#pragma once

#include <gmock/gmock.h>

#include "body/filters/RegionObjectDataManager.h"
#include "body/filters/SexObjectDataManager.h"
#include "body/looks/ModelObjectMaterialSetter.h"
#include "body/looks/SelectionTypes.h"
#include "body/model/BindBody.h"
#include "body/model/BodyModelManager.h"
#include "common/GlobalState.h"
#include "common/LocalizationManager.h"
#include "content/database/DataControl.h"
#include "content/registry/ContentWrapper.h"
#include "content/registry/HierarchyWrapper.h"
#include "engine/render/MeshRenderer.h"
#include "state/UIStateManager.h"
#include "support/ContentDatabase.h"
#include "support/TestWorld.h"

// Gives body tests a world that is complete before the test's own lines run. The constructor fills
// the content database, writes the style materials, binds the body and then builds a tree with one
// node per system below root, some of them with a mirrored half. Tests extend this through Run,
// AddSystem and WriteAsset, and after that work on the body through Find and Set. Shown, Worn and
// Ids turn the result into plain lists of strings, which matchers can compare and print.
class BodyWorld : public TestWorld {
protected:
    explicit BodyWorld(const engine::ApplicationOptions& options = WithoutWindow()) : TestWorld(options) {
        content_database::Make(Database());
        // The deletes come first because the inserts use fixed ids such as 1 and 12 and the tests
        // count on just these rows. In the two hierarchies with a clone column here, 1 stands at
        // femur and m. sartorius, the same two that get a mirrored node below. dens has a
        // hierarchy row but no content row.
        Run(R"(
            DELETE FROM region; DELETE FROM region_object_data; DELETE FROM sex_object_data;
            DELETE FROM bodysystem_extension; DELETE FROM hierarchy_body_region;
            INSERT INTO region (id, name, cloned) VALUES (1, 'thorax', 0), (12, 'thigh', 1);
            INSERT INTO region_object_data (id, region_id, object_id) VALUES (1, 1, 'sternum'), (2, 12, 'femur'), (3, 12, 'm. sartorius');
            INSERT INTO sex_object_data (id, sex, object_id) VALUES (1, 1, 'prostata'), (2, 2, 'uterus');
            INSERT INTO bodysystem_extension (id, object_id, system, layer) VALUES (1, 'm. sartorius', 'Connective', 2);
            INSERT INTO hierarchy_body_region (id, system, body_region_id, latin, en) VALUES (1, 'skeletal', 'Thigh', 'Femur', 'Thigh');
            INSERT INTO hierarchy_skeleton (object_id, level, clone, position, hierarchy1, hierarchy2, material, texture) VALUES
                ('sternum', 1, 0, '', 'trunk', '', 'bone', 'sternum'), ('femur', 2, 1, 'left', 'limb', 'Thigh', 'bone', 'femur'),
                ('dens', 2, 0, '', 'Thigh', 'Teeth', 'bone', 'dens');
            INSERT INTO hierarchy_muscular (object_id, level, clone, position, material, texture) VALUES
                ('m. rectus', 1, 0, '', 'muscle', 'muscle'), ('m. sartorius', 2, 1, 'left', 'muscle', 'muscle');
            INSERT INTO hierarchy_connective (object_id, level) VALUES ('lig. inguinale', 1), ('capsula', 2);
            INSERT INTO hierarchy_urinary (object_id, level) VALUES ('prostata', 1), ('uterus', 1);
            INSERT INTO content_skeleton (id, object_id, latin, en) VALUES (1, 'sternum', 'Sternum', 'Breastbone'), (2, 'femur', 'femur*os', 'Thigh bone*long');
            INSERT INTO content_muscular (id, object_id, latin, en, main_group) VALUES (3, 'm. rectus', 'M. rectus', 'Rectus', 'Trunk'),
                (4, 'm. sartorius', 'M. sartorius', 'Tailor', 'Thigh');
            INSERT INTO LocalizationData (LanguageCode, Key, Value) VALUES (1, 'BodyObjectLeft', 'Left'), (1, 'BodyObjectRight', 'Right'),
                (2, 'BodyObjectLeft', 'Links'), (1, 'Level_Layers', 'Layers'), (1, 'Level_Directions', 'Directions');
        )");
        // Four states times four systems make 16 files. The loop variables are std::string because
        // a const char* could not be joined with + to the rest of the path. The alpha of 0.5 and
        // the blue of 0.2, 0.4, 0.9 come back in the expectations of the looks tests.
        for (const std::string state : {"selected", "fade", "fade3", "colorize"})
            for (const std::string system : {"skeleton", "muscular", "connective", "urogenital"})
                WriteAsset(
                    system + "/Materials/" + state + ".material",
                    R"({ "shader": "Surface", "values": { "_Color": [0.2, 0.4, 0.9, 0.5], "_EmissionColor": [0.1, 0.1, 0.1] } })");
        atlas::BindBody();

        engine::SceneManager::CreateEmpty("main_scene");
        // AddSystem hangs its nodes below root, so this has to be set before the first call.
        root = engine::Node::Create("BodyModel");
        // Makes sternum, femur and dens, and beside them a container that holds femur_CLONED.
        AddSystem("skeletal", {"sternum", "femur", "dens"}, {"femur"});
        AddSystem("muscular", {"m. rectus", "m. sartorius"}, {"m. sartorius"});
        AddSystem("connective", {"lig. inguinale", "capsula"});
        AddSystem("urogenital", {"prostata", "uterus"});
        // No row inserted above names this structure.
        AddSystem("HelpLines", {"line"});
        types = engine::Node::Create("Styles")->Add<atlas::SelectionTypes>();
        // Worn reports these names, so a test can tell the overlays from a structure's own
        // material.
        types->SkeletalPartsSurfacesMaterialDefault = std::make_shared<engine::Material>("Regions", "parts");
        types->ForamenMaterial = std::make_shared<engine::Material>("Surface", "foramen");
        types->ForamenSelectedMaterial = std::make_shared<engine::Material>("Surface", "chosen foramen");
    }

    // Works on the file that the constructor filled, so a test's rows join those above and must
    // not reuse their ids.
    void Run(const std::string& sql) const { content_database::Run(Database(), sql); }

    // Structures become direct children of the system, mirrored ones go into a container of their
    // own. Without mirrored ids there is no container. The system node is returned in both cases,
    // never the container.
    engine::Node* AddSystem(const std::string& name, const std::vector<std::string>& structures,
                            const std::vector<std::string>& mirrored = {}) const {
        engine::Node* system = engine::Node::Create(name, root);
        for (const std::string& id : structures) AddStructure(*system, id);
        if (mirrored.empty()) return system;
        engine::Node* container = engine::Node::Create(name + "_CLONED_PARENT__CLONED", system);
        // The negative x scale mirrors what lies inside: a child at x = 0.3 appears at -0.3, with
        // no mesh of its own for the other side.
        container->SetLocalScale({-1, 1, 1});
        // The suffix is part of the id, so the other femur is found as femur_CLONED.
        for (const std::string& id : mirrored) AddStructure(*container, id + "_CLONED");
        return system;
    }
    static engine::Node* AddStructure(engine::Node& parent, const std::string& id) {
        engine::Node* node = engine::Node::Create(id, &parent);
        node->SetTag("Model");
        auto* renderer = node->Add<engine::MeshRenderer>();
        renderer->SetMesh(engine::Mesh::Cube());
        // A new material for each structure: all are named own, but a change to one does not reach
        // the others.
        renderer->SetMaterial(std::make_shared<engine::Material>("Surface", "own"));
        return node;
    }

    static atlas::BodyModelManager& Manager() { return atlas::BodyModelManager::Instance(); }
    static atlas::BodyModel& Body() { return Manager().GetBodyModel(); }
    static atlas::ModelObjectMaterialSetter& Setter() { return atlas::ModelObjectMaterialSetter::Instance(); }
    static atlas::ModelObjectPtr Find(const std::string& id) { return Body().Find(id); }
    // The result of Find is used without a check, so the id has to name a structure of the body.
    static void Set(const std::string& id, atlas::SelectionType type) { Find(id)->SetSelectionType(Setter(), type); }

    // Keeps the order of the list, so ElementsAre can test the order too.
    static std::vector<std::string> Ids(const atlas::ModelObjectList& objects) {
        std::vector<std::string> ids;
        for (const atlas::ModelObjectPtr& object : objects) ids.push_back(object->ObjectId());
        return ids;
    }
    // The structures whose nodes are switched on.
    static std::vector<std::string> Shown() {
        std::vector<std::string> ids;
        // Ids come in the order of ModelObjects, and entries that are not final body objects are
        // left out.
        for (const auto& [id, object] : Body().ModelObjects)
            if (object->IsFinalBodyObject() && object->SceneNode()->ActiveSelf()) ids.push_back(id);
        return ids;
    }
    // What a structure wears: the names of its materials, those of copies with a mark.
    static std::vector<std::string> Worn(const std::string& id) {
        std::vector<std::string> names;
        // Names follow renderer by renderer, and within one in the order of its material slots. A
        // material called "fade (Instance)" is listed as fade', while own stays as it is, because
        // find then yields npos and substr keeps the whole name.
        for (const auto& renderer : Find(id)->GetRenderers())
            for (const auto& material : renderer->SharedMaterials())
                names.push_back(material->Name().substr(0, material->Name().find(" (Instance)")) +
                                (material->Name().ends_with(" (Instance)") ? "'" : ""));
        return names;
    }

    // Set in the constructor and not deleted by this class, like types below.
    engine::Node* root;
    atlas::SelectionTypes* types;

private:
    // The constructor may call this already, because the base class with its data folder is
    // complete by then.
    engine::Path Database() const { return DataFolder() / "assets/db/somavista.sqlite"; }
};
