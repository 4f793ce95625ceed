// What a node shows to the cameras: some geometry in a list of materials. Material i draws sub-mesh i; each further
// material draws the last sub-mesh again, over the first: selection, colour, parts and paint are such layers. An empty
// list draws nothing. The component's enabled flag switches the drawing only.
#pragma once

#include <memory>
#include <vector>

#include "engine/base/Maths.h"
#include "engine/scene/Component.h"

namespace engine {

class LodGroup;
class Material;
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
    // Worked out when asked: active, enabled, in the layer mask and the frustum of an enabled camera, and of the level of
    // detail that this camera draws.
    bool IsVisible() const;

    void OnEnabled() override;
    void OnDisabled() override;

    BOOST_DESCRIBE_CLASS(Renderer, (Component), (), (), (_materials))

protected:
    // The draw lists are made anew.
    void MarkChanged();

private:
    friend class LodGroup;
    friend class DrawLists;

    MaterialList _materials;
    bool _ownsMaterials = false;
    Ref<LodGroup> _lodGroup;
    int _lodLevel = 0;
};

}  // namespace engine
