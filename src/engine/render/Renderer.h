// What a node shows to the cameras: some geometry in a list of materials. Material i draws sub-mesh i; each further
// material draws all of them again, over the first: selection, colour, parts and paint are such layers. An empty list
// draws nothing. The component's enabled flag switches the drawing only.
#pragma once

#include <memory>
#include <vector>

#include "engine/base/Maths.h"
#include "engine/render/Material.h"
#include "engine/scene/Component.h"

namespace engine {

class Camera;
class LodGroup;
class Mesh;

using MaterialList = std::vector<std::shared_ptr<Material>>;

class Renderer : public Component {
public:
    // The list as it was set; its materials may be worn by others too.
    const MaterialList& SharedMaterials() const { return _materials; }
    void SetMaterials(MaterialList materials);
    std::shared_ptr<Material> SharedMaterial() const;  // the first; null without one
    void SetMaterial(std::shared_ptr<Material> material);
    // The same as copies that only this renderer wears, made at the first call.
    const MaterialList& OwnMaterials();
    std::shared_ptr<Material> OwnMaterial();

    // The axis-aligned box in the world; right at once, also on inactive nodes.
    virtual Bounds WorldBounds() const = 0;
    // Worked out when asked: active, enabled, in the layer mask and the frustum of an enabled camera, and of the level
    // of detail that this camera draws.
    bool IsVisible() const;
    // False where another level of detail takes this one's place in the camera's picture.
    bool IsOfDrawnDetail(const Camera& camera) const;

    // What the camera is to draw, and where; null for nothing.
    virtual const Mesh* MeshFor(const Camera& camera) = 0;
    virtual Matrix4 Placement() const;
    virtual int PartCount() const { return 1; }  // sub-meshes

    void OnEnabled() override;
    void OnDisabled() override;

    BOOST_DESCRIBE_CLASS(Renderer, (Component), (), (), (_materials))

private:
    friend class LodGroup;

    MaterialList _materials;
    bool _ownsMaterials = false;
    Ref<LodGroup> _lodGroup;
    int _lodLevel = 0;
};

}  // namespace engine
