#include "browsing/groups/PartDisplay.h"

#include "body/filters/BodySystemLayersHelper.h"
#include "body/looks/ModelObjectMaterialSetter.h"
#include "body/model/BodyModelManager.h"
#include "content/registry/HierarchyWrapper.h"
#include "content/rows/IBodySystemMemberPart.h"
#include "state/BodySystemVisibility.h"

namespace atlas {

namespace {

BodyModel& Body() { return BodyModelManager::Instance().GetBodyModel(); }
ModelObjectMaterialSetter& Setter() { return ModelObjectMaterialSetter::Instance(); }

const AbstractHierarchy* LayersOf(const ModelObject& object) {
    return HierarchyWrapper::Instance().GetHierarchy(object);
}

// Hiding has marked the object's layers. Where the mark is gone they were applied anew, as by Home, and have the say.
void BringBack(ModelObject& object) {
    const AbstractHierarchy* layers = LayersOf(object);
    const auto& visibility = BodyModelManager::Instance().GetBodySystemVisibilityState();
    if (layers && !visibility->Get(layers->SystemType())->NeedsRefreshing()) return;
    object.SetColorizeEnabled(Setter(), true);
    object.SetSelectionType(Setter(), SelectionType::Default);
}

// The structure of this id that belongs to the source's side; what lies in the middle belongs to both.
ModelObjectPtr FindBeside(const ModelObject& source, const std::string& id) {
    ModelObjectPtr object = source.IsCloned() ? Body().Find(id + std::string(CLONED_NAME_SUFFIX)) : nullptr;
    if (!object) object = Body().Find(id);
    if (!object) return nullptr;
    const BodyObjectPosition side = source.BodyPosition();
    const bool isBeside = side == BodyObjectPosition::Center || object->BodyPosition() == BodyObjectPosition::Center ||
                          object->BodyPosition() == side;
    return isBeside ? object : nullptr;
}

ModelObjectList StructuresOutside(BodySystemsType ownSystem) {
    ModelObjectList objects;
    for (const auto& system : Body().BodySystems) {
        if (system->Type() == ownSystem) continue;
        for (const ModelObjectPtr& object : system->RelatedModelObjects())
            if (object->IsFinalBodyObject() && object->GetParentSystemType() != ownSystem) objects.push_back(object);
    }
    return objects;
}

}  // namespace

bool PartDisplay::IsPart(const AbstractObjectContent& row) {
    return AbstractObjectContent::FromType(row.Type) != SpecialSelection::Default;
}

bool PartDisplay::HidesParts(const AbstractObjectContent& row) const {
    return _system.Has(GroupSystem::KnowsHideParts) && row.TagSet().contains("hide_parts");
}

bool PartDisplay::AddParts(const ModelObject& target, const ContentPtr& row) {
    if (!IsPart(*row) && !HidesParts(*row)) {
        ClearHiddenParts();
        return false;
    }
    const Objects objects = GetPartsModelObjects(target, *row);
    ModelObjectList changed;
    Show(objects.toShow, row, changed);
    HideOnly(objects.toHide, changed);
    std::erase_if(changed, [](const ModelObjectPtr& object) { return !LayersOf(*object); });
    if (!changed.empty()) BodySystemLayersHelper::SetDirtyLayers(changed);
    _lastAddedParts = objects.toShow;
    return ShowsParts();
}

void PartDisplay::AddAllParts(const ModelObjectPtr& target, SpecialSelection kind) {
    target->SetSpecialType(Setter(), Body(), kind);
    if (!Contains(_lastAddedParts, target)) _lastAddedParts.push_back(target);
}

PartDisplay::Objects PartDisplay::GetPartsModelObjects(const ModelObject& source,
                                                       const AbstractObjectContent& row) const {
    Objects objects;
    for (const std::string& listed : row.ModelObjectIds()) {
        const std::string id = engine::Trim(listed);
        const bool isInTheWay = id.starts_with('!');
        if (ModelObjectPtr object = FindBeside(source, id.substr(isInTheWay ? 1 : 0)))
            (isInTheWay ? objects.toHide : objects.toShow).push_back(std::move(object));
    }
    if (!IsPart(row) || _system.Has(GroupSystem::KeepsOtherSystems)) return objects;
    for (ModelObjectPtr& object : StructuresOutside(source.GetParentSystemType()))
        if (!Contains(objects.toShow, object)) objects.toHide.push_back(std::move(object));
    return objects;
}

void PartDisplay::Show(const ModelObjectList& objects, const ContentPtr& row, ModelObjectList& changed) {
    for (const ModelObjectPtr& object : objects) {
        if (object->IsHidden()) {
            object->SetSelectionType(Setter(), SelectionType::Default);
            changed.push_back(object);
        }
        object->SetColorizeEnabled(Setter(), false);
        object->SetSpecialType(Setter(), Body(), AbstractObjectContent::FromType(row->Type),
                               std::dynamic_pointer_cast<IBodySystemMemberPart>(row));
        std::erase(_hiddenParts, object);
    }
}

// What the part before has hidden comes back, unless it is among these.
void PartDisplay::HideOnly(const ModelObjectList& objects, ModelObjectList& changed) {
    const std::unordered_set<ModelObjectPtr> wanted(objects.begin(), objects.end());
    std::unordered_set<ModelObjectPtr> noted;
    for (const ModelObjectPtr& object : std::exchange(_hiddenParts, {})) {
        if (wanted.contains(object)) {
            _hiddenParts.push_back(object);
            noted.insert(object);
            continue;
        }
        BringBack(*object);
        changed.push_back(object);
    }
    for (const ModelObjectPtr& object : objects) {
        if (object->IsHidden()) continue;
        object->SetColorizeEnabled(Setter(), true);
        object->SetSelectionType(Setter(), SelectionType::Hide);
        object->SetSpecialType(Setter(), Body(), SpecialSelection::Default);
        changed.push_back(object);
        if (noted.insert(object).second) _hiddenParts.push_back(object);
    }
}

void PartDisplay::ClearHiddenParts() {
    for (const ModelObjectPtr& object : std::exchange(_hiddenParts, {})) BringBack(*object);
}

void PartDisplay::ClearLastAddedParts() {
    for (const ModelObjectPtr& object : std::exchange(_lastAddedParts, {})) {
        object->SetColorizeEnabled(Setter(), true);
        object->SetSpecialType(Setter(), Body(), SpecialSelection::Default);
    }
}

void PartDisplay::MapModelObjects(const ModelObjectMapping& mapping) {
    for (ModelObjectList* objects : {&_hiddenParts, &_lastAddedParts}) {
        std::transform(objects->begin(), objects->end(), objects->begin(), mapping);
        std::erase(*objects, nullptr);
    }
}

}  // namespace atlas
