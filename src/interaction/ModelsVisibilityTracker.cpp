#include "interaction/ModelsVisibilityTracker.h"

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
    _hidden.clear();
    _notHidden.clear();
    const BodyModel& body = BodyModelManager::Instance().GetBodyModel();
    for (const auto& [id, object] : body.ModelObjects) {
        if (object == body.RootObject) continue;
        if (object->SceneNode()) object->HiddenStateChanged.Add(this, &ModelsVisibilityTracker::Check);
        (object->IsHidden() ? _hidden : _notHidden).push_back(object);
    }
}

void ModelsVisibilityTracker::Check(ModelObject& target) {
    const bool isHidden = target.IsHidden();
    ModelObjectList& from = isHidden ? _notHidden : _hidden;
    ModelObjectList& to = isHidden ? _hidden : _notHidden;
    const auto place =
        std::find_if(from.begin(), from.end(), [&](const ModelObjectPtr& object) { return object.get() == &target; });
    if (place == from.end()) return;  // a filter had hidden it, and still does
    to.push_back(std::move(*place));
    from.erase(place);
    engine::LogInfo([&] { return "Hidden count: " + engine::ToText(_hidden.size()); });
    engine::LogInfo([&] { return "Not hidden count: " + engine::ToText(_notHidden.size()); });
}

}  // namespace atlas
