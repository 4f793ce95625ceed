// Puts the textures of one kind onto the shared materials of everything below an object, found by the objects' names.
// Each flag is cleared in the frame in which its work is done.
#pragma once

#include <string>
#include <vector>

#include "engine/scene/Component.h"

namespace atlas {

class MassShaderTextureAttach : public engine::Component {
public:
    static MassShaderTextureAttach* Instance();  // null without one in the scene

    engine::Ref<engine::Node> ParentObject;
    bool startAlbedo = false;
    bool startNormals = false;
    bool startSpecular = false;

    std::string albedoRelativePath = "skeleton/albedo";
    std::string albedoFilenameSuffix = "-tex";
    std::string albedoShaderPropertyName = "_MainTex";
    std::string normalRelativePath = "skeleton/normals";
    std::string normalFilenameSuffix = "-nor";
    std::string normalShaderPropertyName = "_BumpMap";
    std::string specularRelativePath = "skeleton/specular";
    std::string specularFilenameSuffix = "-spe";
    std::string specularShaderPropertyName = "_SpecGlossMap";

    void OnUpdate() override;

    BOOST_DESCRIBE_CLASS(MassShaderTextureAttach, (engine::Component),
                         (ParentObject, startAlbedo, startNormals, startSpecular, albedoRelativePath,
                          albedoFilenameSuffix, albedoShaderPropertyName, normalRelativePath, normalFilenameSuffix,
                          normalShaderPropertyName, specularRelativePath, specularFilenameSuffix,
                          specularShaderPropertyName),
                         (), ())

private:
    struct Kind;
    void Attach(const Kind& kind) const;
    void AttachBelow(const engine::Node& node, const Kind& kind, std::vector<std::string>& missing) const;
};

}  // namespace atlas
