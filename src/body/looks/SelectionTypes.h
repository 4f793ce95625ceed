// The current visual style, and the fixed materials of foramina and of the parts of bones. One stands in the model
// scene.
#pragma once

#include "body/looks/EnvironmentStyle.h"
#include "engine/render/Material.h"

namespace atlas {

class SelectionTypes : public engine::Component {
public:
    // Null without one in the scene. What is missing in it is logged when it is found.
    static SelectionTypes* Instance();
    // Of the current style; empty for the default one.
    static std::string StylePath();

    engine::Ref<atlas::EnvironmentStyle> EnvironmentStyle;
    std::shared_ptr<engine::Material> SkeletalPartsSurfacesMaterialDefault;
    std::shared_ptr<engine::Material> ForamenMaterial;
    std::shared_ptr<engine::Material> ForamenSelectedMaterial;

    const std::shared_ptr<engine::Material>& SkeletalPartsSurfacesMaterial() const;

    BOOST_DESCRIBE_CLASS(SelectionTypes, (engine::Component),
                         (EnvironmentStyle, SkeletalPartsSurfacesMaterialDefault, ForamenMaterial,
                          ForamenSelectedMaterial),
                         (), ())

private:
    void ReportMissing() const;
};

}  // namespace atlas
