/*
 * Keeps a list of structures without duplicates and sends their colour changes out as scene
 * actions. Init and MapModelObjects alter the list alone, while Add, Remove and SwitchAll reach
 * the scene through SetColor. SetColor reads the old colour before it sends the new one.
 */
#include "pages/trees/ColorizedList.h"

#include "body/model/ModelObject.h"
#include "content/rows/AbstractObjectContent.h"
#include "interaction/selection/BodySceneActionController.h"

namespace atlas {

void ColorizedList::Init(const ModelObjectList& colorized) {
    _list.clear();
    for (const ModelObjectPtr& object : colorized)
        if (!Has(object)) _list.push_back(object);
}

void ColorizedList::MapModelObjects(const ModelObjectMapping& mapping) {
    std::transform(_list.begin(), _list.end(), _list.begin(), mapping);
    // A structure that the mapping turns into null is dropped, since SwitchAll dereferences its
    // entries.
    std::erase(_list, nullptr);
}

void ColorizedList::Add(const ModelObjectPtr& relatedObject) {
    if (!Has(relatedObject)) _list.push_back(relatedObject);
    // Sent for a structure that is listed already, too, so its colour is set again.
    SetColor(relatedObject, true);
}

void ColorizedList::Remove(const ModelObjectPtr& relatedObject) {
    // For an unlisted structure the count is 0, and its colour stays.
    if (std::erase(_list, relatedObject) > 0) SetColor(relatedObject, false);
}

// Whoever hears of the actions may change the list.
void ColorizedList::SwitchAll(bool isColorized, const ModelObjectList& except) {
    for (const ModelObjectPtr& object : ModelObjectList(_list))
        if (object->IsColorized() != isColorized && !Contains(except, object)) SetColor(object, isColorized);
}

void ColorizedList::Clear() {
    // The colours go first, because SwitchAll finds its targets in the list.
    SwitchAll(false);
    _list.clear();
}

void ColorizedList::SetColor(const ModelObjectPtr& target, bool colorizedColor) {
    BodySceneActionController& actions = BodySceneActionController::Instance();
    if (target->IsHiddenType()) actions.MakeAction(SceneAction::Show, {target}, true);
    const SceneActionData change{
        .previous = {{false}, {target->ColorizedColor()}},
        .current = {{false}, {colorizedColor ? target->Texts()->GetColor() : NullColor}},
    };
    actions.MakeAction(SceneAction::Colorize, {target}, true, nullptr, std::make_shared<const SceneActionData>(change));
}

}  // namespace atlas
