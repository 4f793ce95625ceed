/*
 * Enters a renderer in the draw lists while it is enabled, and keeps its materials either shared
 * or as its own copies. OwnMaterials swaps the list for copies once; SetMaterials makes it count
 * as shared again. Visibility is worked out from the enabled cameras at each call.
 */
#include "engine/render/Renderer.h"

#include "engine/render/Camera.h"
#include "engine/render/DrawLists.h"
#include "engine/render/LodGroup.h"
#include "engine/render/Material.h"
#include "engine/scene/Places.h"

namespace engine {

void Renderer::OnEnabled() {
    DrawLists::Instance().Add(*this);
    Places::Changed();
}

void Renderer::OnDisabled() {
    DrawLists::Instance().Remove(*this);
    Places::Changed();
}

void Renderer::SetMaterials(MaterialList materials) {
    _materials = std::move(materials);
    _ownsMaterials = false;
    DrawLists::Instance().MarkChanged();
}

std::shared_ptr<Material> Renderer::SharedMaterial() const { return _materials.empty() ? nullptr : _materials[0]; }
void Renderer::SetMaterial(std::shared_ptr<Material> material) { SetMaterials({std::move(material)}); }

const MaterialList& Renderer::OwnMaterials() {
    if (_ownsMaterials) return _materials;
    MaterialList copies;
    // Empty places are kept, so that material i still belongs to sub-mesh i.
    for (const auto& material : _materials) copies.push_back(material ? material->Copy() : nullptr);
    SetMaterials(std::move(copies));
    // Has to follow SetMaterials, which resets the flag; otherwise each call would make new
    // copies.
    _ownsMaterials = true;
    return _materials;
}

std::shared_ptr<Material> Renderer::OwnMaterial() {
    const MaterialList& own = OwnMaterials();
    return own.empty() ? nullptr : own[0];
}

bool Renderer::IsVisible() const {
    const auto cameras = Camera::Enabled();
    return std::any_of(cameras.begin(), cameras.end(), [&](const Camera* camera) { return camera->Draws(*this); });
}

bool Renderer::IsOfDrawnDetail(const Camera& camera) const {
    // Without a group there is no other level, so the renderer is drawn for every camera as far as
    // detail goes.
    return !_lodGroup || _lodGroup->LevelFor(camera) == _lodLevel;
}

Matrix4 Renderer::Placement() const { return GetNode()->LocalToWorld(); }

}  // namespace engine
