// Decides what an object wears, from everything that is asked of it at this moment: faded or selected, coloured, with
// its parts, painted. Objects in the same state share their materials, so that a tap may change the whole body at once.
//
// Who hands it to a structure changes the scene of the user. What a panel shows for a while is a PassingView.
#pragma once

#include "body/looks/IModelObjectMaterialSetter.h"
#include "body/looks/MaterialWardrobe.h"

namespace atlas {

class ModelObjectMaterialSetter final : public IModelObjectMaterialSetter {
public:
    static ModelObjectMaterialSetter& Instance();
    ModelObjectMaterialSetter();

    void SetMaterials(ModelObject& modelObject, bool changeActiveState, const UIState* targetState = nullptr) override;
    // The next object in each state gets a new material: the style has changed.
    void ForgetMaterials() { _wardrobe.Clear(); }

private:
    using MaterialPtr = std::shared_ptr<engine::Material>;
    using Look = MaterialWardrobe::Look;

    engine::MaterialList GetLayers(const ModelObject& modelObject);
    engine::MaterialList GetStandardMaterials(const ModelObject& modelObject, engine::MaterialList own, int turn);
    MaterialPtr GetFadeMaterial(const ModelObject& modelObject, int turn);
    MaterialPtr GetColorizedMaterial(const ModelObject& modelObject, const MaterialPtr& own);
    MaterialPtr GetSelectedMaterial(const ModelObject& modelObject, bool flickers);
    MaterialPtr GetCutoutCopy(const MaterialPtr& material);
    static MaterialPtr GetSpecialMaterial(const ModelObject& modelObject);

    MaterialWardrobe _wardrobe;
};

}  // namespace atlas
