#include "body/model/BodyModelLoader.h"

#include "body/looks/QualityManager.h"
#include "common/ObjectIds.h"
#include "engine/base/Log.h"
#include "engine/base/Text.h"
#include "engine/render/MeshRenderer.h"

namespace atlas {

REGISTER_CLASS(BodyModelLoader);

void BodyModelLoader::OnCreated() {
    QualityManager::SetQualitySettings();
    engine::SceneManager::OnSceneLoaded().Add(this, &BodyModelLoader::OnSceneLoaded);
    const std::string& modelScene = QualityManager::GetModelSceneName();
    if (!engine::SceneManager::Find(modelScene)) engine::SceneManager::Load(modelScene, engine::SceneMode::Add);
}

void BodyModelLoader::OnSceneLoaded(engine::Scene& scene, engine::SceneMode) {
    if (scene.Name() == QualityManager::GetModelSceneName()) engine::SceneManager::SetActive(&scene);
}

void BodyModelLoader::Bind() {
    if (std::exchange(_isBound, true)) return;
    _generalLOD0.reset();
    engine::Resources::ReleaseUnused();
}

engine::Node* BodyModelLoader::Bind(BodySystemsType type) {
    if (type == BodySystemsType::GeneralAnatomy) BindGeneral();
    return nullptr;
}

void BodyModelLoader::BindGeneral() {
    if (!_generalParent) return;
    const MeshTable meshes = BodyModelCryptoUtil::DecryptTextAsset(_generalLOD0.get());
    ImportModels(*_generalParent, &meshes, nullptr);
}

void BodyModelLoader::ImportModels(engine::Node& target, const MeshTable* lod0, const MeshTable* lod1) {
    if (target.Tag() == ModelTag) {
        const std::string id = GetNormalizedObjectId(target.Name());
        const auto renderers = target.GetAllBelow<engine::MeshRenderer>();
        const auto import = [&](std::size_t level, const MeshTable* meshes) {
            if (meshes && renderers.size() > level && meshes->contains(id))
                renderers[level]->SetMesh(meshes->at(id));
            else
                engine::LogError(engine::Format("LOD{0} does not contain {1}", level, id), &target);
        };
        import(0, lod0);
        if (renderers.size() > 1) import(1, lod1);
    }
    for (engine::Node* child : target.Children()) ImportModels(*child, lod0, lod1);
}

}  // namespace atlas
