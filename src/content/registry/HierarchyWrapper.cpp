/*
 * Builds one hierarchy per body system and finds the one that a system or a model object belongs
 * to. A single registry owns the current set: Instance, Init and Reset go through it, and it calls
 * LoadFromDb on a fresh object. Lookups by model object first take the object's parent system,
 * then search the map of that system's hierarchy.
 */
#include "content/registry/HierarchyWrapper.h"

#include "content/registry/Registry.h"
#include "engine/base/Log.h"
#include "engine/base/Single.h"

namespace atlas {

using enum BodySystemsType;

namespace {
Registry<HierarchyWrapper>& TheRegistry() { return engine::Single<Registry<HierarchyWrapper>>::Instance(); }
}  // namespace

HierarchyWrapper& HierarchyWrapper::Instance() { return TheRegistry().Get(); }

// Loads only when nothing is loaded yet or the registry is outdated, whereas Reset loads in any
// case.
void HierarchyWrapper::Init() { TheRegistry().Get(); }

void HierarchyWrapper::Reset() { TheRegistry().Load(); }

void HierarchyWrapper::LoadFromDb() {
    const auto load = [&](std::initializer_list<BodySystemsType> systems) {
        for (const BodySystemsType system : systems) {
            auto& hierarchy = _hierarchies[system];
            // GetSkeletalHierarchy casts this entry without a check, so the key Skeletal must hold
            // a SkeletalHierarchy.
            if (system == Skeletal)
                hierarchy = std::make_unique<SkeletalHierarchy>();
            else
                hierarchy = std::make_unique<AbstractHierarchy>(system);
            hierarchy->LoadFromDb();
        }
    };
    load({Skeletal, SkeletalForamen, Muscular, Connective, Digestive, Urogenital, Respiratory, Integumentary,
          GeneralAnatomy, Arterial, Venous, Nervous, Regions});
    // The registry hands out this object while it still loads. Code that runs during the last two
    // loads can therefore already find the extension table and the systems above.
    _bodySystemExtension.LoadFromDB();
    load({CNS, Endocryn});
}

AbstractHierarchy* HierarchyWrapper::GetHierarchy(BodySystemsType bodySystemType) const {
    const auto found = _hierarchies.find(bodySystemType);
    return found == _hierarchies.end() ? nullptr : found->second.get();
}

SkeletalHierarchy& HierarchyWrapper::GetSkeletalHierarchy() const {
    // Throws std::out_of_range as long as the skeletal hierarchy has not been created.
    return static_cast<SkeletalHierarchy&>(*_hierarchies.at(Skeletal));
}

AbstractHierarchy* HierarchyWrapper::GetHierarchy(const IModelObject& modelObject) const {
    if (modelObject.GetBodyObjectType() != BodyObjectType::BodySystemType)
        return GetHierarchy(modelObject.GetParentSystemType());
    engine::LogInfo("there are no hierarchy for body systems!");
    return nullptr;
}

AbstractObjectHierarchy* HierarchyWrapper::GetObjectHierarchy(const IModelObject& modelObject) const {
    // A body system itself gets null and two log lines, one from GetHierarchy and one from below.
    // A null from the hierarchy's own lookup is passed on without a log line.
    if (AbstractHierarchy* hierarchy = GetHierarchy(modelObject)) return hierarchy->GetObjectHierarchy(modelObject);
    engine::LogInfo("model object does not have hierarchy!" + modelObject.GetId());
    return nullptr;
}

}  // namespace atlas
