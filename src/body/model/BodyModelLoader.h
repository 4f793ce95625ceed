// Stands on the root node of the body: sets the renderer up for the current quality level, makes sure that the model
// scene is loaded and active, and makes structures of what a modelling program has written.
#pragma once

#include <memory>

#include "body/model/BodyModelCryptoUtil.h"
#include "common/BodySystems.h"
#include "engine/io/Resources.h"
#include "engine/scene/Component.h"
#include "engine/scene/Scene.h"

namespace atlas {

class BodyModelLoader : public engine::Component {
public:
    // Before the body is parsed for the first time: tags its structures, gives them their ids, and lets go of what only
    // served the loading.
    void Bind();
    // In lower case, up to the mark of a mirrored copy.
    static std::string IdOfStructure(std::string_view nodeName);
    // Nodes with meshes that lie beside the body systems, where nothing is a structure.
    std::vector<engine::Node*> Strangers() const;
    // The node of a body system that the scene lacks. All systems come with the scene, so there is none.
    engine::Node* Bind(BodySystemsType type);
    // Gives the structures below the node new meshes, by their ids: the first renderer of each that of level 0, the
    // second that of level 1.
    static void ImportModels(engine::Node& target, const MeshTable* lod0, const MeshTable* lod1);

    void OnCreated() override;

    BOOST_DESCRIBE_CLASS(BodyModelLoader, (engine::Component), (), (), (_generalLOD0, _generalParent))

private:
    void OnSceneLoaded(engine::Scene& scene, engine::SceneMode mode);
    void BindGeneral();

    bool _isBound = false;
    std::shared_ptr<engine::TextAsset> _generalLOD0;  // mesh records for general anatomy
    engine::Ref<engine::Node> _generalParent;
};

}  // namespace atlas
