/*
 * Gives the materials below ParentObject their textures, found by file names derived from the node
 * names. Three flags each start one pass, for normals, albedo or specular, in OnUpdate. Attach
 * describes the pass by a Kind and walks the tree with AttachBelow, which collects the paths that
 * did not load for a closing list.
 */
#include "admin/tools/MassShaderTextureAttach.h"

#include "admin/tools/ModelObjectTextureMapper.h"
#include "common/ObjectIds.h"
#include "engine/base/Log.h"
#include "engine/io/Resources.h"
#include "engine/render/Renderer.h"
#include "engine/render/Texture.h"
#include "engine/scene/Scene.h"

namespace atlas {

REGISTER_CLASS(MassShaderTextureAttach);

// What differs between the passes; the walk through the tree is the same for all three.
struct MassShaderTextureAttach::Kind {
    std::string name;
    std::string nameWhenMissing;
    std::string folder;
    std::string suffix;
    std::string property;
    bool needsKeywords;
};

namespace {

void SetKeywords(engine::Material& material, bool hasSpecular) {
    // Goes over a copy, because disabling a keyword changes the material's own list.
    for (const std::string& keyword : std::vector(material.Keywords())) material.DisableKeyword(keyword);
    material.EnableKeyword("_NORMALMAP");
    material.SetKeyword("_SPECGLOSSMAP", hasSpecular);
}

}  // namespace

MassShaderTextureAttach* MassShaderTextureAttach::Instance() { return engine::FindFirst<MassShaderTextureAttach>(); }

void MassShaderTextureAttach::OnUpdate() {
    // Reads and clears the flag at once, so setting it gives one pass and not one per frame.
    if (std::exchange(startNormals, false))
        Attach({"NORMALS", "NORMAL", normalRelativePath, normalFilenameSuffix, normalShaderPropertyName, true});
    if (std::exchange(startAlbedo, false))
        Attach({"ALBEDO", "ALBEDO", albedoRelativePath, albedoFilenameSuffix, albedoShaderPropertyName, false});
    if (std::exchange(startSpecular, false))
        Attach(
            {"Specular", "SPECULAR", specularRelativePath, specularFilenameSuffix, specularShaderPropertyName, true});
}

void MassShaderTextureAttach::Attach(const Kind& kind) const {
    if (!ParentObject) return engine::LogError("ParentObject is not set!", GetNode());
    engine::LogInfo("starting attaching " + kind.name);
    std::vector<std::string> missing;
    AttachBelow(*ParentObject, kind, missing);
    for (const std::string& path : missing)
        engine::LogError(engine::Format("MISSING {0} TEXTURES FOR: {1}", kind.nameWhenMissing, path));
}

// Visits the children first. A node without a renderer or material gets no texture, but its
// children are still handled.
void MassShaderTextureAttach::AttachBelow(const engine::Node& node, const Kind& kind,
                                          std::vector<std::string>& missing) const {
    for (const engine::Node* child : node.Children()) AttachBelow(*child, kind, missing);
    const auto* renderer = node.Get<engine::Renderer>();
    const auto material = renderer ? renderer->SharedMaterial() : nullptr;
    if (!material) return;

    const auto stem = ModelObjectTextureMapper::TextureName(engine::Trim(GetNormalizedObjectId(node.Name())));
    // Folder "maps", stem "rib" and suffix "_n" would give "maps/rib_n".
    const std::string path = kind.folder + "/" + *stem + kind.suffix;
    const auto texture = engine::Resources::Load<engine::Texture>(path);
    if (!texture) {
        engine::LogError(engine::Format("loading texture MISSING for: '{0}' name: '{1}'", node.Name(), path), &node);
        missing.push_back(path);
        // The material keeps its earlier texture and keywords.
        return;
    }
    // The material is shared, so the change shows on every renderer that uses it.
    material->SetTexture(kind.property, texture);
    // Comes after the texture is set, so a specular map attached just now already counts.
    if (kind.needsKeywords) SetKeywords(*material, material->GetTexture(specularShaderPropertyName) != nullptr);
}

}  // namespace atlas
