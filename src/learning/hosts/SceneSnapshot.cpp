/*
 * Takes down the pose, the visibility of the systems and the look of each final body object, and
 * writes them back on request. GiveBack consumes nothing, so the same snapshot can be given back
 * again. When the model's objects are replaced in between, MapModelObjects has to run first, or
 * the looks would belong to the old ones.
 */
#include "learning/hosts/SceneSnapshot.h"

#include "body/looks/ModelObjectMaterialSetter.h"
#include "body/model/BodyModelManager.h"

namespace atlas {

// _pose is declared first and so is filled first: moves under way have been taken over before the
// looks are read.
SceneSnapshot::SceneSnapshot()
    : _pose(TakeOverMoves()), _layers(BodyModelManager::Instance().GetBodySystemVisibilityState()) {
    for (const auto& [id, object] : BodyModelManager::Instance().GetBodyModel().ModelObjects)
        if (object->IsFinalBodyObject())
            _looks.push_back({object, object->GetSelectionType(), object->ColorizedColor(),
                              object->ColorizedHueModifier(), object->SpecialType(), object->SpecialTypePart(),
                              object->SpecialParameters()});
}

void SceneSnapshot::GiveBack(const ModelObjectList& selected) const {
    BodyModelManager& body = BodyModelManager::Instance();
    auto& setter = ModelObjectMaterialSetter::Instance();
    MoveBackTo(_pose, body.SelectedObjects());
    // The layers come before the looks, so that the types written below have the last word.
    if (body.GetBodySystemVisibilityState() != _layers)
        body.SetBodySystemsVisibilityState(_layers, {.instantChange = true});
    // The parts come first: they change the display of a bone's openings.
    for (const Look& look : _looks)
        if (look.object->SpecialType() != look.display || look.object->SpecialTypePart() != look.part)
            look.object->SetSpecialType(setter, body.GetBodyModel(), look.display, look.part, look.shownParts);
    for (const Look& look : _looks) {
        ModelObject& object = *look.object;
        if (object.ColorizedColor() != look.color || object.ColorizedHueModifier() != look.hue)
            object.SetColorizedColorAndHueModifier(setter, look.color, look.hue);
        if (object.IsFaded()) object.SetSelectionType(setter, SelectionType::Default);  // or it would stay faded
        object.SetSelectionType(setter, WithMark(look.type, Contains(selected, look.object)));
    }
}

// An object for which the mapping has nothing loses its look, as GiveBack dereferences each one.
void SceneSnapshot::MapModelObjects(const ModelObjectMapping& mapping) {
    for (Look& look : _looks) look.object = mapping(look.object);
    std::erase_if(_looks, [](const Look& look) { return !look.object; });
}

}  // namespace atlas
