/*
 * Finds the component that holds the visual style and the fixed materials, keeps a reference to
 * it, and answers from it with fallbacks for what is not set.
 */
#include "body/looks/SelectionTypes.h"

#include "engine/base/Log.h"
#include "engine/base/Single.h"
#include "engine/scene/Scene.h"

namespace atlas {

REGISTER_CLASS(SelectionTypes);

SelectionTypes* SelectionTypes::Instance() {
    struct Found {
        engine::Ref<SelectionTypes> instance;
    };
    engine::Ref<SelectionTypes>& instance = engine::Single<Found>::Instance().instance;
    // While nothing has been found, each call searches the scene again, so a component that
    // arrives later is still picked up and reported on once found.
    if (instance) return instance;
    instance = engine::FindFirst<SelectionTypes>(true);
    if (instance) instance->ReportMissing();
    return instance;
}

void SelectionTypes::ReportMissing() const {
    if (!EnvironmentStyle) engine::LogError("ENVIRONMENT STYLE IS NOT SET ON SELECTION TYPES!", GetNode());
    if (!SkeletalPartsSurfacesMaterial()) engine::LogError("skeletal parts surfaces material is not set!", GetNode());
    if (!ForamenMaterial) engine::LogError("Foramen material is not set!", GetNode());
    if (!ForamenSelectedMaterial) engine::LogError("Foramen selected material is not set!", GetNode());
}

std::string SelectionTypes::StylePath() {
    const SelectionTypes* types = Instance();
    return types && types->EnvironmentStyle ? types->EnvironmentStyle->GetResourcesPath() : "";
}

const std::shared_ptr<engine::Material>& SelectionTypes::SkeletalPartsSurfacesMaterial() const {
    // The default serves both when there is no style and when the style has no such material; the
    // result can still be null.
    const bool hasOwn = EnvironmentStyle && EnvironmentStyle->SkeletalPartsSurfacesMaterial;
    return hasOwn ? EnvironmentStyle->SkeletalPartsSurfacesMaterial : SkeletalPartsSurfacesMaterialDefault;
}

}  // namespace atlas
