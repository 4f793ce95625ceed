// Tools that rearrange the meshes and nodes of a model. They change the scene, and no file.
#pragma once

#include <map>

#include "common/BodySystems.h"
#include "engine/render/LodGroup.h"

namespace atlas {

// Fills a group with two to four levels of detail, each of all the renderers of an object; in its first frame.
class LODCreator : public engine::Component {
public:
    engine::Ref<engine::LodGroup> lodGroup;
    engine::Ref<engine::Node> objectLOD0;
    engine::Ref<engine::Node> objectLOD1;
    engine::Ref<engine::Node> objectLOD2;  // may be missing
    engine::Ref<engine::Node> objectLOD3;  // may be missing
    bool done = false;

    void Setup();
    static void SetupLODs(engine::LodGroup& group, const engine::Node& lod0, const engine::Node& lod1,
                          const engine::Node* lod2, const engine::Node* lod3);

    void OnUpdate() override;

    BOOST_DESCRIBE_CLASS(LODCreator, (engine::Component),
                         (lodGroup, objectLOD0, objectLOD1, objectLOD2, objectLOD3, done), (), ())
};

// Shows all meshes of its object and below it as one, where they were, and switches their objects off.
class MeshCombiner : public engine::Component {
public:
    void OnStart() override;

    BOOST_DESCRIBE_CLASS(MeshCombiner, (engine::Component), (), (), ())
};

// Gives a model the nodes into which its structures are to be sorted, one for each body system.
class ModelSystemsTransform : public engine::Component {
public:
    static engine::Node* ImportBodyModel(const engine::Node& bodyModel);  // a copy of it, with those nodes
    static std::map<BodySystemsType, engine::Node*> CreateBodySystems(engine::Node& bodyModel);

    BOOST_DESCRIBE_CLASS(ModelSystemsTransform, (engine::Component), (), (), ())
};

}  // namespace atlas
