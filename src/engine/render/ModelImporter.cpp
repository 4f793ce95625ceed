/*
 * Builds a model's materials and nodes in two stages driven by repeated calls of Continue. The
 * constructor starts a background read; once its result is there, each call makes materials first
 * and then nodes until the time is up. Both lists grow in step with those in the file, so an index
 * from the file finds its finished counterpart, and their sizes tell where the next call goes on.
 * Nodes come last because their meshes look up materials, and materials fetch or make their
 * textures on the way.
 */
#include "engine/render/ModelImporter.h"

#include "engine/app/Clock.h"
#include "engine/base/Log.h"
#include "engine/base/Text.h"
#include "engine/io/Resources.h"
#include "engine/rays/MeshShape.h"
#include "engine/render/MeshRenderer.h"
#include "engine/scene/Node.h"

namespace engine {

namespace {

constexpr float ShareOfReading = 0.8f;

// The variable exists for its initialiser, which registers the maker before the importer is first
// asked for. A null result means that no model file was found under the path.
[[maybe_unused]] const bool isMaker =
    NodeImporter::SetMaker([](Node& target, std::string_view path) -> std::unique_ptr<NodeImporter> {
        const Path file = ModelImporter::FindFile(path);
        if (file.empty()) return nullptr;
        return std::make_unique<ModelImporter>(target, file, path);
    });

}  // namespace

Path ModelImporter::FindFile(std::string_view path) { return Resources::FindFile(path, {".glb", ".gltf"}); }

ModelImporter::ModelImporter(Node& target, const Path& file, std::string_view path) : _target(target), _path(path) {
    // For "models/body.glb" this gives "levels/body.levels" in the data folder. It has to be set
    // before the next line, as the reading thread gets the whole of _progress.
    _progress.keptLevels = Files::DataFolder() / "levels" / (file.stem().string() + ".levels");
    // The thread keeps a pointer to this object but its own copy of the path, since the caller's
    // may be gone before reading ends.
    _reading = std::async(std::launch::async, [this, file] { return ModelFile::Read(file, &_progress); });
}

// A future from std::async waits in its destructor for its thread. _reading is declared after
// _progress and so goes first, which keeps _progress alive until the thread has ended; the flag
// set here makes that wait short.
ModelImporter::~ModelImporter() { _progress.isUnwanted = true; }

bool ModelImporter::Continue(double seconds) {
    const double end = Clock::Stopwatch() + seconds;
    if (_reading.valid()) {
        // At most a second is spent waiting in one call, so Continue(10) on an unfinished read
        // returns false after one. The wait counts towards `end`, which was fixed before it.
        const auto patience = std::chrono::duration<double>(std::clamp(seconds, 0.0, 1.0));
        if (_reading.wait_for(patience) != std::future_status::ready) return false;
        // get() leaves the future invalid, so this block is passed once. If reading failed, its
        // exception comes out here, in the thread that calls Continue.
        _file = _reading.get();
        _textures.resize(_file->pictures.size());
        for (const std::string& note : _file->notes) LogWarning("The model " + _path + ": " + note);
    }
    // At least one thing is made in each call, even with no time left, so the import moves on with
    // a budget of 0. A single item is not split and may overrun the time.
    do {
        if (_materials.size() < _file->materials.size())
            _materials.push_back(MakeMaterial(_file->materials[_materials.size()]));
        else if (_nodes.size() < _file->nodes.size())
            _nodes.push_back(MakeNode(_file->nodes[_nodes.size()]));
    } while (!IsComplete() && Clock::Stopwatch() < end);
    return IsComplete();
}

bool ModelImporter::IsComplete() const {
    return _materials.size() == _file->materials.size() && _nodes.size() == _file->nodes.size();
}

float ModelImporter::Progress() const {
    if (!_file) return _progress.progress * ShareOfReading;
    const auto made = static_cast<float>(_materials.size() + _nodes.size());
    const auto all = static_cast<float>(_file->materials.size() + _file->nodes.size());
    // With 2 materials and 8 nodes, 5 of them made, this is 0.8 + 0.2 * 5 / 10 = 0.9. The lower
    // bound of 1 avoids 0 / 0 for a file that has neither.
    return ShareOfReading + (1 - ShareOfReading) * made / std::max(all, 1.0f);
}

// --- materials ---

// Many programs write "BLEND" for every picture with an alpha channel, though it covers everything.
static bool IsSeenThrough(const Material& material) {
    // Alpha runs to 255; values from 250 up count as covering, so slight noise in a picture does
    // not make the material blended.
    constexpr int Covering = 250;
    if (material.GetColor().a < 1) return true;
    const auto texture = material.GetTexture();
    if (!texture) return false;
    const Image picture = texture->Pixels();
    return std::ranges::any_of(picture.Pixels(), [](Color32 pixel) { return pixel.a < Covering; });
}

std::shared_ptr<Material> ModelImporter::MakeMaterial(const ModelFile::MaterialData& data) {
    using Alpha = ModelFile::MaterialData::Alpha;
    auto material = std::make_shared<Material>("Surface", data.name);
    material->SetColor(data.color);
    material->SetFloat("_Glossiness", data.smoothness);
    if (const auto texture = GetTexture(data.colorTexture)) material->SetTexture(texture);
    if (const auto texture = GetTexture(data.normalTexture)) {
        material->SetTexture("_BumpMap", texture);
        material->SetFloat("_BumpScale", data.normalScale);
        material->EnableKeyword("_NORMALMAP");
    }
    if (data.emission != Black) {
        material->SetColor("_EmissionColor", data.emission);
        material->EnableKeyword("_EMISSION");
    }
    if (data.alpha == Alpha::Cutout) {
        material->SetInt("_Mode", 1);
        material->SetFloat("_Cutoff", data.cutoff);
        material->EnableKeyword("_ALPHATEST_ON");
        material->SetQueue(2450);
    }
    // This reads the colour and texture back from the material, so both must be set by now. A
    // material marked as blended that covers everything keeps the same state as an opaque one.
    if (data.alpha == Alpha::Blended && IsSeenThrough(*material)) {
        material->SetInt("_Mode", 2);
        material->SetInt("_SrcBlend", 5);
        material->SetInt("_DstBlend", 10);
        material->SetInt("_ZWrite", 0);
        material->EnableKeyword("_ALPHABLEND_ON");
        material->SetQueue(3000);
    }
    if (data.isTwoSided) material->SetInt("_Cull", 0);
    return material;
}

// A picture beside the model is read as its folder says. What it does beyond its edges is up to the model.
static std::shared_ptr<Texture> WithEdges(const std::shared_ptr<Texture>& picture, const std::string& path,
                                          const TextureOptions& wanted) {
    TextureOptions options = picture->Options();
    // Repeat with nothing separate for upwards leaves the shared picture as it was loaded,
    // whatever its own options say. Other wishes replace just the two wrap options and need a
    // texture of their own.
    if (wanted.wrap == TextureWrap::Repeat && !wanted.wrapUpwards) return picture;
    options.wrap = wanted.wrap;
    options.wrapUpwards = wanted.wrapUpwards;
    const Path file = Resources::FindFile(path, {""});
    if (options == picture->Options() || file.empty()) return picture;
    return std::make_shared<Texture>(file, options, picture->Name());
}

std::shared_ptr<Texture> ModelImporter::GetTexture(const ModelFile::TextureUse& use) {
    if (use.picture < 0) return nullptr;
    const ModelFile::Picture& picture = _file->pictures[static_cast<std::size_t>(use.picture)];
    if (!picture.file.empty()) {
        // For the model "models/body", "../shared/skin.png" becomes "shared/skin.png", so one
        // picture has the same resource path however a model refers to it.
        const std::string path = (Path(_path).parent_path() / picture.file).lexically_normal().string();
        const auto texture = Resources::Load<Texture>(path);
        if (!texture)
            LogError(Format("The model {0} is shown without its picture \"{1}\", which is missing or cannot be read.",
                            _path, path));
        return texture ? WithEdges(texture, path, use.options) : nullptr;
    }
    if (picture.image.IsEmpty()) return nullptr;
    auto& textures = _textures[static_cast<std::size_t>(use.picture)];
    // Materials that use a picture with equal options share one texture; different options add
    // another to that picture's list.
    const auto known = std::ranges::find(textures, use.options, [](const auto& texture) { return texture->Options(); });
    if (known != textures.end()) return *known;
    return textures.emplace_back(std::make_shared<Texture>(picture.image, use.options, picture.name));
}

// --- nodes ---

bool ModelImporter::IsTarget(const ModelFile::NodeData& data) const {
    // The first root of that name takes the target, and from then on _nodes contains it. A second
    // root called the same is therefore created as a child.
    return data.parent < 0 && data.name == _target.Name() && std::ranges::find(_nodes, &_target) == _nodes.end();
}

Node* ModelImporter::MakeNode(const ModelFile::NodeData& data) {
    // Parents stand before their children in the file's list, so the entry is already filled.
    Node* parent = data.parent < 0 ? &_target : _nodes[static_cast<std::size_t>(data.parent)];
    Node* node = IsTarget(data) ? &_target : Node::Create(data.name, parent);
    // A layer passes down one step at a time, as the parent already has its final one. A target
    // whose node names none keeps the layer it had.
    if (data.layer >= 0)
        node->SetLayer(data.layer);
    else if (node != &_target)
        node->SetLayer(parent->Layer());
    if (!data.tag.empty()) node->SetTag(data.tag);
    // The scene file may have placed the target; any other node starts from the identity pose.
    node->SetLocalPosition(node->LocalPosition() + node->LocalRotation() * (node->LocalScale() * data.position));
    // Rotation and scale change only after the position, which is reckoned with the old ones. An
    // unturned target at (1, 0, 0) with scale 2 and a root at (3, 0, 0) ends up at (7, 0, 0).
    node->SetLocalRotation(node->LocalRotation() * data.rotation);
    node->SetLocalScale(node->LocalScale() * data.scale);
    if (data.mesh >= 0) AddMesh(*node, data);
    // Only switching off is carried over, so a target that was already inactive is not switched on
    // by the model.
    if (!data.isActive) node->SetActive(false);
    return node;
}

void ModelImporter::AddMesh(Node& node, const ModelFile::NodeData& data) {
    const ModelFile::MeshData& source = _file->meshes[static_cast<std::size_t>(data.mesh)];
    MaterialList materials;
    bool isTwoSided = false;
    for (const int index : source.materials) {
        // Made at the first part without a material, then shared by all such parts of the model.
        if (index < 0 && !_plainMaterial) _plainMaterial = std::make_shared<Material>("Surface", "Plain");
        materials.push_back(index < 0 ? _plainMaterial : _materials[static_cast<std::size_t>(index)]);
        // One two-sided material is enough to make the whole mesh two-sided for rays, since the
        // shape has a single setting for all parts.
        isTwoSided |= index >= 0 && _file->materials[static_cast<std::size_t>(index)].isTwoSided;
    }
    if (data.isDrawn) {
        auto* renderer = node.Add<MeshRenderer>();
        renderer->SetMesh(source.mesh);
        renderer->SetMaterials(std::move(materials));
    }
    if (data.isHit) {
        auto* shape = node.Add<ModelMesh>();
        if (!data.isDrawn) shape->SetOwnMesh(source.mesh);
        shape->SetTwoSided(isTwoSided);
    }
}

}  // namespace engine
