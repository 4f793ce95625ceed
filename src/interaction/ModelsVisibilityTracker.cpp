/*
 * Sorts the structures of the body into two lists, hidden and not hidden, and keeps them sorted.
 * Initialize fills both from the whole body, at the start and again when the model objects are
 * replaced; in between, Check moves one structure at a time. A list leaves a gap for whoever is
 * taken out, and closes its gaps in Objects.
 */
#include "interaction/ModelsVisibilityTracker.h"

#include "body/looks/Sight.h"
#include "body/model/BodyModelManager.h"
#include "engine/base/Log.h"
#include "engine/base/Single.h"

namespace atlas {

ModelsVisibilityTracker& ModelsVisibilityTracker::GetInstance() {
    return engine::Single<ModelsVisibilityTracker>::Instance();
}

ModelsVisibilityTracker::ModelsVisibilityTracker() {
    Initialize();
    BodyModelManager::OnModelObjectsReplaced().Add(this, &ModelsVisibilityTracker::Initialize);
}

void ModelsVisibilityTracker::Initialize() {
    _hidden = {};
    _notHidden = {};
    ++_version;
    const BodyModel& body = BodyModelManager::Instance().GetBodyModel();
    for (const auto& [id, object] : body.ModelObjects) {
        if (object == body.RootObject) continue;
        if (object->SceneNode()) object->HiddenStateChanged.Add(this, &ModelsVisibilityTracker::Check);
        (Sight::Shows(*object) ? _notHidden : _hidden).Add(object);
    }
}

ModelObjectList ModelsVisibilityTracker::Shown() {
    const BodyModel& body = BodyModelManager::Instance().GetBodyModel();
    ModelObjectList shown;
    for (const auto& [id, object] : body.ModelObjects)
        if (object != body.RootObject && Sight::Shows(*object)) shown.push_back(object);
    return shown;
}

void ModelsVisibilityTracker::Check(ModelObject& target) {
    const bool isHidden = !Sight::Shows(target);
    // Looks in the list that the structure would have to leave. The root is in neither, so it ends
    // here, too.
    ModelObjectPtr object = (isHidden ? _notHidden : _hidden).Take(target);
    if (!object) return;  // a filter had hidden it, and still does
    ++_version;
    (isHidden ? _hidden : _notHidden).Add(std::move(object));
    engine::LogInfo([&] { return "Hidden count: " + engine::ToText(_hidden.Count()); });
    engine::LogInfo([&] { return "Not hidden count: " + engine::ToText(_notHidden.Count()); });
}

void ModelsVisibilityTracker::List::Add(ModelObjectPtr object) {
    // With 7 places for 3 structures the gaps are closed first, or hiding and showing over and
    // over would make the list grow without end.
    if (_objects.size() > 2 * Count()) Objects();  // also when nobody ever looks
    _places[object.get()] = _objects.size();
    _objects.push_back(std::move(object));
}

ModelObjectPtr ModelsVisibilityTracker::List::Take(const ModelObject& object) {
    const auto place = _places.extract(&object);
    return place ? std::exchange(_objects[place.mapped()], nullptr) : nullptr;
}

const ModelObjectList& ModelsVisibilityTracker::List::Objects() const {
    if (_objects.size() == Count()) return _objects;
    std::erase(_objects, nullptr);
    // After A, gap, C the place of C goes from 2 to 1. With the old number, Take would empty the
    // wrong place.
    for (std::size_t i = 0; i < _objects.size(); ++i) _places[_objects[i].get()] = i;
    return _objects;
}

}  // namespace atlas
