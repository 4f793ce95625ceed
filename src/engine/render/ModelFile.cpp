#include "engine/render/ModelFile.h"

#include <charconv>
#include <set>

#include <tiny_gltf.h>
#include <glm/gtx/matrix_decompose.hpp>

#include "engine/base/AllCores.h"
#include "engine/base/PlainLetters.h"
#include "engine/base/Text.h"
#include "engine/rays/RayTree.h"
#include "engine/render/GltfMaterial.h"
#include "engine/render/GltfMesh.h"
#include "engine/render/GltfNumbers.h"
#include "engine/render/KeptLevels.h"
#include "engine/render/MeshLevels.h"

namespace engine {

namespace {

// Other files are read only from the model's own folder. Pictures are left alone: they are resources of their own.
struct Folder {
    Path path;

    static bool HasFile(const std::string& name, void* folder) {
        const std::string ending = ToLower(Path(name).extension().string());
        const bool isPicture = ending == ".png" || ending == ".jpg" || ending == ".jpeg";
        return !isPicture && static_cast<const Folder*>(folder)->Find(name);
    }
    static bool Read(Bytes* bytes, std::string* error, const std::string& name, void* folder) {
        const std::optional<Path> file = static_cast<const Folder*>(folder)->Find(name);
        if (file) *bytes = Files::ReadBytes(*file);
        if (!file) *error = "it is not there";
        return file.has_value();
    }
    Bytes Picture(const std::string& name) const {
        const std::optional<Path> file = Find(name);
        return file ? Files::ReadBytes(*file) : Bytes();
    }

private:
    std::optional<Path> Find(const std::string& name) const {
        const std::optional<Path> file = Files::Inside(path, name);
        return file && Files::Exists(*file) ? file : std::nullopt;
    }
};

// Pictures inside the file are kept as they are, to be decoded like all others. Those in a buffer stay there: the
// parser hands them over without having checked their place.
bool KeepPicture(tinygltf::Image* image, int, std::string*, std::string*, int, int, const unsigned char* bytes,
                 int size, void*) {
    if (image->bufferView < 0) image->image.assign(bytes, bytes + size);
    return true;
}

bool IsBinary(const Bytes& bytes) { return bytes.size() >= 4 && std::memcmp(bytes.data(), "glTF", 4) == 0; }

// The JSON text of either kind of file; a binary one has it in its first chunk.
std::string_view DescriptionIn(const Bytes& bytes) {
    const std::string_view text(reinterpret_cast<const char*>(bytes.data()), bytes.size());
    if (!IsBinary(bytes) || bytes.size() < 20) return text;
    std::uint32_t length = 0;
    std::memcpy(&length, &bytes[12], sizeof(length));
    return text.substr(20, length);
}

// Copies that ended too early, and files of other kinds that got this one's ending.
void CheckKind(const Bytes& bytes) {
    if (bytes.empty()) throw std::runtime_error("it is empty");
    if (!IsBinary(bytes)) {
        const std::string_view text = DescriptionIn(bytes);
        const std::size_t start = text.find_first_not_of("\xEF\xBB\xBF \t\r\n");
        if (start == text.npos || text[start] != '{') throw std::runtime_error("it is no glTF file");
    } else if (std::uint32_t length = 0; bytes.size() >= 12) {
        std::memcpy(&length, &bytes[8], sizeof(length));
        if (length > bytes.size())
            throw std::runtime_error(Format("it ends after {0} of its {1} bytes", bytes.size(), length));
    }
}

constexpr int Deepest = 500;  // the stack has an end, and each level of brackets or nodes takes some of it

// The parser goes one call deeper for each bracket.
void CheckNesting(std::string_view json) {
    int depth = 0;
    bool isInText = false;
    for (std::size_t i = 0; i < json.size(); ++i) {
        if (json[i] == '"') isInText = !isInText;
        if (isInText && json[i] == '\\') ++i;
        if (isInText) continue;
        depth += (json[i] == '[' || json[i] == '{') - (json[i] == ']' || json[i] == '}');
        if (depth > Deepest) throw std::runtime_error("it is nested too deeply");
    }
}

// What says where surfaces are, or which, cannot be passed over.
void RefuseExtensions(const std::vector<std::string>& extensions, bool areRequired) {
    constexpr std::pair<std::string_view, std::string_view> Refused[] = {
        {"_draco_mesh_compression", "it is compressed with Draco. Export it without compression."},
        {"_meshopt_compression", "it is compressed with meshopt. Export it without compression."},
        {"_mesh_gpu_instancing",
         "it shows one mesh at many places without a node for each (EXT_mesh_gpu_instancing). Export it without "
         "instancing."}};
    constexpr std::string_view Looks[] = {"_materials_", "_techniques_", "_texture_",
                                          "_lights_",    "_animation_",  "_xmp"};
    for (const std::string& extension : extensions) {
        for (const auto& [ending, reason] : Refused)
            if (extension.ends_with(ending)) throw std::runtime_error(std::string(reason));
        const auto isIn = [&](std::string_view part) { return extension.find(part) != extension.npos; };
        if (areRequired && extension != "KHR_mesh_quantization" && std::ranges::none_of(Looks, isIn))
            throw std::runtime_error(Format(
                "it cannot be shown without its extension \"{0}\", which is unknown here. Export it without that.",
                extension));
    }
}

bool HasInstances(const tinygltf::Model& file) {
    return std::ranges::any_of(file.nodes,
                               [](const auto& node) { return node.extensions.contains("EXT_mesh_gpu_instancing"); });
}

// Compressed meshes may leave them out.
bool LacksVertices(const tinygltf::Model& file) {
    return std::ranges::any_of(
        file.accessors, [](const auto& accessor) { return accessor.bufferView < 0 && !accessor.sparse.isSparse; });
}

// What the file asks for beyond the format's core, and is passed over here, though it may change the look.
std::string PassedOver(const std::vector<std::string>& extensions) {
    // Numbers are read whatever type they are stored in; pictures and lights have notes of their own, or need none.
    // What is compressed is there once more, or the model was refused.
    constexpr std::string_view Harmless[] = {"KHR_mesh_quantization", "KHR_lights_punctual",
                                             "KHR_texture_basisu",    "KHR_texture_transform",
                                             "EXT_texture_webp",      "KHR_materials_pbrSpecularGlossiness",
                                             "KHR_xmp_json_ld"};
    std::vector<std::string> passed;
    for (const std::string& extension : extensions)
        if (std::ranges::find(Harmless, extension) == std::end(Harmless) && !extension.ends_with("_compression"))
            passed.push_back(extension);
    return Join(passed, ", ");
}

// The parser's words, without the names that it has for its own errors.
std::string Told(const std::string& error) {
    constexpr std::string_view Missing = "File not found : ";
    if (error.starts_with(Missing)) return Format("its file \"{0}\" is missing", Trim(error.substr(Missing.size())));
    const std::size_t end = error.starts_with("[json.") ? error.find("] ") : error.npos;
    return Trim(end == error.npos ? error : error.substr(end + 2));
}

// What is wrong with the file, if anything. The model then holds what was read up to there.
std::optional<std::string> RunParser(const Bytes& bytes, Folder folder, tinygltf::Model& model) {
    tinygltf::TinyGLTF parser;
    parser.SetImageLoader(KeepPicture, nullptr);
    parser.SetFsCallbacks(
        {Folder::HasFile, [](const std::string& name, void*) { return name; }, Folder::Read, nullptr, &folder});
    std::string error, warning;
    const auto size = static_cast<unsigned>(bytes.size());
    const bool isRead = IsBinary(bytes)
                            ? parser.LoadBinaryFromMemory(&model, &error, &warning, bytes.data(), size)
                            : parser.LoadASCIIFromString(&model, &error, &warning,
                                                         reinterpret_cast<const char*>(bytes.data()), size, "");
    if (isRead) return std::nullopt;
    return error.empty() ? "it is no glTF file" : Told(error);
}

// Renames each member "indices" that is a number, as those of primitives are.
void HideIndices(Bytes& bytes) {
    constexpr std::string_view Key = "\"indices\"";
    const std::string_view json = DescriptionIn(bytes);
    const auto start = static_cast<std::size_t>(json.data() - reinterpret_cast<const char*>(bytes.data()));
    for (std::size_t at = json.find(Key); at != json.npos; at = json.find(Key, at + 1)) {
        const std::size_t value = json.find_first_not_of(": \t\r\n", at + Key.size());
        if (value != json.npos && json[value] >= '0' && json[value] <= '9') bytes[start + at + 1] = '_';
    }
}

// What is told of one without a name has to say which it is.
template <class Thing>
void NameByNumber(std::vector<Thing>& things) {
    for (std::size_t i = 0; i < things.size(); ++i)
        if (things[i].name.empty()) things[i].name = Format("number {0}", i + 1);
}

// The parser leaves out pictures of a kind that it does not know, as the common "image/jpg".
void ReadEmbedded(tinygltf::Image& picture) {
    constexpr std::string_view Data = ";base64,";
    const std::size_t data = picture.uri.find(Data);
    if (!picture.uri.starts_with("data:") || data == picture.uri.npos) return;
    const std::string anyKind = "data:application/octet-stream" + picture.uri.substr(data);
    std::string kind;
    if (tinygltf::DecodeDataURI(&picture.image, kind, anyKind, 0, false)) picture.uri.clear();
}

tinygltf::Model Parse(const Path& file) {
    Bytes bytes = Files::ReadBytes(file);
    CheckKind(bytes);
    CheckNesting(DescriptionIn(bytes));
    tinygltf::Model model;
    std::optional<std::string> error = RunParser(bytes, {file.parent_path()}, model);
    // The parser has noted the extensions before it stumbles over the data that they leave out.
    RefuseExtensions(model.extensionsRequired, true);
    if (error || LacksVertices(model) || HasInstances(model)) RefuseExtensions(model.extensionsUsed, false);
    // It reads the meshes, and then refuses indices without a buffer view, though sparse ones need none. So it reads
    // the rest without seeing any indices; they are checked where they are used.
    if (error && error->ends_with("invalid bufferView")) {
        std::vector<tinygltf::Mesh> meshes = std::exchange(model, {}).meshes;
        HideIndices(bytes);
        error = RunParser(bytes, {file.parent_path()}, model);
        model.meshes = std::move(meshes);
    }
    if (error) throw std::runtime_error(*error);
    NameByNumber(model.materials);
    NameByNumber(model.images);
    for (tinygltf::Image& picture : model.images) ReadEmbedded(picture);
    return model;
}

// --- pictures and meshes ---

// "%20" → " "
std::string WithoutEscapes(std::string_view address) {
    std::string text;
    for (std::size_t i = 0; i < address.size(); ++i) {
        unsigned code = 0;
        const char* end = address.data() + std::min(i + 3, address.size());
        const bool isEscape =
            address[i] == '%' && std::from_chars(address.data() + i + 1, end, code, 16).ptr == address.data() + i + 3;
        text += isEscape ? static_cast<char>(code) : address[i];
        if (isEscape) i += 2;
    }
    return text;
}

ByteSpan BytesOf(const tinygltf::Model& file, const tinygltf::Image& picture) {
    return picture.bufferView < 0 ? ByteSpan(picture.image) : GltfViewBytes(file, picture.bufferView);
}

ModelFile::Picture ReadPicture(const tinygltf::Model& file, const tinygltf::Image& source,
                               std::vector<std::string>& notes) {
    if (!source.uri.empty()) return {source.name, WithoutEscapes(source.uri), {}};
    const ByteSpan bytes = BytesOf(file, source);
    try {
        return {source.name, "", Image::Decode(bytes)};
    } catch (const std::runtime_error& error) {
        notes.push_back(Format("it is shown without its picture \"{0}\": {1}", source.name, error.what()));
        return {source.name, "", {}};
    }
}

ModelFile::MeshData ReadMesh(const tinygltf::Model& file, const tinygltf::Mesh& source, const GltfPose& pose,
                             const std::function<void(float)>& report) {
    const auto reportHalf = [&](float share) { report(share / 2); };
    ModelFile::MeshData data;
    data.mesh = ReadGltfMesh(file, source, pose, reportHalf, &data.lostPoints);
    for (const tinygltf::Primitive& primitive : source.primitives) {
        if (primitive.material >= static_cast<int>(file.materials.size()))
            throw std::runtime_error("it names a material that is not there");
        data.materials.push_back(primitive.material);
    }
    RayTree::Of(*data.mesh, reportHalf);
    return data;
}

// --- nodes ---

bool ReadFlag(const tinygltf::Value& extras, const char* name, bool otherwise) {
    if (!extras.Has(name)) return otherwise;
    const tinygltf::Value& value = extras.Get(name);
    if (value.IsBool()) return value.Get<bool>();
    if (value.IsNumber()) return value.GetNumberAsInt() != 0;
    throw std::runtime_error(Format("\"{0}\" is neither true nor false", name));
}

void ReadExtras(const tinygltf::Value& extras, ModelFile::NodeData& node) {
    if (extras.Has("tag")) {
        if (!extras.Get("tag").IsString()) throw std::runtime_error("\"tag\" is no text");
        node.tag = extras.Get("tag").Get<std::string>();
    }
    if (extras.Has("layer")) {
        const tinygltf::Value& layer = extras.Get("layer");
        node.layer = layer.IsNumber() ? layer.GetNumberAsInt() : -1;
        if (node.layer < 0 || node.layer > 31) throw std::runtime_error("\"layer\" is no number from 0 to 31");
    }
    node.isActive = ReadFlag(extras, "active", true);
    node.isDrawn = !ReadFlag(extras, "notDrawn", false);
    node.isHit = !ReadFlag(extras, "notHit", false);
}

void ReadPose(const tinygltf::Node& source, ModelFile::NodeData& node) {
    const auto vector = [](const std::vector<double>& from) { return Vector3(from[0], from[1], from[2]); };
    if (source.translation.size() == 3) node.position = vector(source.translation);
    if (source.scale.size() == 3) node.scale = vector(source.scale);
    if (source.rotation.size() == 4)
        node.rotation = Quaternion(float(source.rotation[3]), float(source.rotation[0]), float(source.rotation[1]),
                                   float(source.rotation[2]));
    if (source.matrix.size() == 16) {
        Matrix4 matrix;
        for (int i = 0; i < 16; ++i)
            matrix[i / 4][i % 4] = static_cast<float>(source.matrix[static_cast<std::size_t>(i)]);
        // A small scale, as of millimetres, would be taken for none.
        const float size = std::max(
            {glm::length(Vector3(matrix[0])), glm::length(Vector3(matrix[1])), glm::length(Vector3(matrix[2]))});
        for (int axis = 0; size > 0 && axis < 3; ++axis) matrix[axis] /= size;
        Vector3 skew;
        Vector4 perspective;
        if (!glm::decompose(matrix, node.scale, node.rotation, node.position, skew, perspective))
            throw std::runtime_error("its matrix cannot be taken apart");
        node.scale *= size;
    }
    node.position.x = -node.position.x;
    node.rotation = Quaternion(node.rotation.w, node.rotation.x, -node.rotation.y, -node.rotation.z);
}

ModelFile::NodeData ReadNode(const tinygltf::Model& file, const tinygltf::Node& source, int parent) {
    ModelFile::NodeData node{.name = WithJoinedAccents(source.name), .parent = parent, .mesh = source.mesh};
    if (source.mesh >= static_cast<int>(file.meshes.size()))
        throw std::runtime_error("it names a mesh that is not there");
    ReadPose(source, node);
    ReadExtras(source.extras, node);
    return node;
}

// Runs the work for one thing in the file; when it fails, the message says which one it was.
template <class Work>
auto Naming(const char* kind, const std::string& name, const Work& work) {
    try {
        return work();
    } catch (const std::exception& error) {
        throw std::runtime_error(Format("{0} \"{1}\": {2}", kind, name, error.what()));
    }
}

struct SceneNodes {
    std::vector<ModelFile::NodeData> nodes;
    std::vector<int> sources;  // the file's node behind each
};

SceneNodes ReadNodes(const tinygltf::Model& file) {
    if (file.scenes.empty()) throw std::runtime_error("it has no scene");
    const auto sceneIndex = static_cast<std::size_t>(std::max(file.defaultScene, 0));
    if (sceneIndex >= file.scenes.size()) throw std::runtime_error("its scene is not there");

    struct Waiting {
        int source;
        int parent;
        int depth;
    };
    std::vector<Waiting> waiting;  // the next one last
    const auto addReversed = [&](const std::vector<int>& sources, int parent, int depth) {
        for (auto source = sources.rbegin(); source != sources.rend(); ++source)
            waiting.push_back({*source, parent, depth});
    };
    SceneNodes read;
    auto& [nodes, sources] = read;
    std::vector<bool> isPlaced(file.nodes.size());
    addReversed(file.scenes[sceneIndex].nodes, -1, 1);
    while (!waiting.empty()) {
        const Waiting next = waiting.back();
        waiting.pop_back();
        const auto index = static_cast<std::size_t>(next.source);
        if (next.source < 0 || index >= file.nodes.size())
            throw std::runtime_error("a node is named that is not there");
        const tinygltf::Node& source = file.nodes[index];
        if (isPlaced[index]) throw std::runtime_error(Format("the node \"{0}\" hangs on two others", source.name));
        if (next.depth > Deepest) throw std::runtime_error("its nodes hang on one another too deeply");
        isPlaced[index] = true;
        nodes.push_back(Naming("node", source.name, [&] { return ReadNode(file, source, next.parent); }));
        sources.push_back(next.source);
        addReversed(source.children, static_cast<int>(nodes.size()) - 1, next.depth + 1);
    }
    return read;
}

// None in what cannot be read.
std::int64_t PixelsIn(ByteSpan picture) {
    try {
        const auto [width, height] = Image::SizeOf(picture);
        return std::int64_t{width} * height;
    } catch (const std::runtime_error&) {
        return 0;
    }
}

// A picture may be named again and again. Those beside the model are shared by all that name them.
void CheckPictureClaims(const tinygltf::Model& file, const Folder& folder) {
    std::int64_t bytes = 0, pixels = 0;
    for (const tinygltf::Buffer& buffer : file.buffers) bytes += std::ssize(buffer.data);
    std::set<std::string> beside;
    for (const tinygltf::Image& image : file.images) {
        bytes += std::ssize(image.image);
        if (image.uri.empty())
            pixels += PixelsIn(Naming("picture", image.name, [&] { return BytesOf(file, image); }));
        else if (beside.insert(image.uri).second) {
            const Bytes picture = folder.Picture(WithoutEscapes(image.uri));
            bytes += std::ssize(picture);
            pixels += PixelsIn(picture);
        }
    }
    if (pixels > Image::MostPixelsIn(bytes))
        throw std::runtime_error("its pictures claim far more pixels than a file of its size holds");
}

// Adds up what the pieces of work have done, each of which counts by its size.
class Progress {
public:
    Progress(ModelFile::Reading* reading, float all) : _reading(reading), _all(all) {}

    // Called from several threads.
    void Add(float done) {
        if (!_reading) return;
        if (_reading->isUnwanted) throw std::runtime_error("nobody waits for it any more");
        const float sum = _done += done;
        _reading->progress = ShareOfParsing + (1 - ShareOfParsing) * std::min(sum / _all, 1.0f);
    }

private:
    static constexpr float ShareOfParsing = 0.1f;

    ModelFile::Reading* _reading;
    float _all;
    std::atomic<float> _done = 0;
};

float SizeOf(const tinygltf::Model& file, const tinygltf::Mesh& mesh) {
    std::size_t size = 1;
    for (const tinygltf::Primitive& part : mesh.primitives)
        if (part.indices >= 0 && static_cast<std::size_t>(part.indices) < file.accessors.size())
            size += file.accessors[static_cast<std::size_t>(part.indices)].count;
    return static_cast<float>(size);
}

// On all cores, because somebody waits for the model.
std::vector<ModelFile::MeshData> ReadMeshes(const tinygltf::Model& file, const GltfPoses& poses,
                                            ModelFile::Reading* reading) {
    constexpr float ShareOfShape = 0.5f;  // the rest goes to the levels
    float all = 0;
    for (const tinygltf::Mesh& mesh : file.meshes) all += SizeOf(file, mesh);
    Progress progress(reading, all);
    KeptLevels levels(reading ? reading->keptLevels : Path());
    std::vector<ModelFile::MeshData> meshes(file.meshes.size());
    OnAllCores(meshes.size(), [&](std::size_t i) {
        const tinygltf::Mesh& source = file.meshes[i];
        const float size = SizeOf(file, source);
        std::atomic<float> left = size;
        const auto reportOf = [&](float part) {
            return [&progress, &left, part](float share) {
                left -= part * share;
                progress.Add(part * share);
            };
        };
        const auto shape = reportOf(size * ShareOfShape), thinning = reportOf(size * (1 - ShareOfShape));
        meshes[i] = Naming("mesh", source.name, [&] { return ReadMesh(file, source, poses.Of(i), shape); });
        Mesh& mesh = *meshes[i].mesh;
        mesh.SetLevels(levels.Get(mesh, [&] { return MakeMeshLevels(mesh, thinning); }));
        progress.Add(std::max(left.load(), 0.0f));
    });
    levels.Save();
    return meshes;
}

// Packed coordinates are whole numbers, which the file moves back to where they were. Where it moves others, that is
// the look of one picture, but whatever else lies on the mesh comes along.
std::vector<std::string> MovedPictures(const tinygltf::Model& file) {
    std::set<std::string> names;
    for (const tinygltf::Mesh& mesh : file.meshes)
        for (const tinygltf::Primitive& part : mesh.primitives) {
            if (part.material < 0 || part.material >= std::ssize(file.materials)) continue;
            const tinygltf::Material& material = file.materials[static_cast<std::size_t>(part.material)];
            const PicturePlace place = PlaceOfPictures(material);
            const auto stored = part.attributes.find(Format("TEXCOORD_{0}", place.set));
            if (!place.IsMoved() || stored == part.attributes.end()) continue;
            const auto accessor = static_cast<std::size_t>(stored->second);
            if (accessor < file.accessors.size() &&
                file.accessors[accessor].componentType == TINYGLTF_COMPONENT_TYPE_FLOAT)
                names.insert(material.name);
        }
    return {names.begin(), names.end()};
}

// The nodes whose meshes have some.
std::vector<std::string> WithLostPoints(const ModelFile& model) {
    std::vector<std::string> names;
    for (const ModelFile::NodeData& node : model.nodes)
        if (node.mesh >= 0 && model.meshes[static_cast<std::size_t>(node.mesh)].lostPoints > 0)
            names.push_back(node.name);
    return names;
}

std::shared_ptr<ModelFile> Convert(const tinygltf::Model& file, const Folder& folder, ModelFile::Reading* reading) {
    auto model = std::make_shared<ModelFile>();
    SceneNodes scene = ReadNodes(file);
    const GltfPoses poses(file, scene.nodes, scene.sources);
    model->nodes = std::move(scene.nodes);
    for (const tinygltf::Material& material : file.materials)
        model->materials.push_back(
            Naming("material", material.name, [&] { return ReadGltfMaterial(file, material, model->notes); }));
    CheckPictureClaims(file, folder);
    for (const tinygltf::Image& image : file.images)
        model->pictures.push_back(
            Naming("picture", image.name, [&] { return ReadPicture(file, image, model->notes); }));
    model->meshes = ReadMeshes(file, poses, reading);
    if (const std::vector<std::string> torn = WithLostPoints(*model); !torn.empty())
        model->notes.push_back(
            Format("points of these meshes are no numbers, and the faces at them are left out: {0}", Join(torn, ", ")));
    const auto hasColors = [](const tinygltf::Primitive& part) { return part.attributes.contains("COLOR_0"); };
    if (std::ranges::any_of(file.meshes,
                            [&](const auto& mesh) { return std::ranges::any_of(mesh.primitives, hasColors); }))
        model->notes.emplace_back("the colours of its vertices are ignored; give it materials or textures");
    if (const std::vector<std::string> moved = MovedPictures(file); !moved.empty())
        model->notes.push_back(Format(
            "its materials move or repeat their pictures, and pictures of parts on them, too: {0}", Join(moved, ", ")));
    if (const std::string passed = PassedOver(file.extensionsUsed); !passed.empty())
        model->notes.push_back("it is shown without what these extensions add: " + passed);
    return model;
}

}  // namespace

std::shared_ptr<ModelFile> ModelFile::Read(const Path& file, Reading* reading) {
    try {
        return Convert(Parse(file), {file.parent_path()}, reading);
    } catch (const std::exception& error) {
        throw std::runtime_error(Format("The model \"{0}\" cannot be read: {1}", file.string(), error.what()));
    }
}

}  // namespace engine
