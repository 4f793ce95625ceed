/*
 * Turns a parsed glTF material into the engine's MaterialData and finds out by which texture
 * coordinates its pictures lie on a mesh. Both ways in ask ColorOf which picture stands for the
 * colour, so the picture that is shown and the coordinates that a mesh is given for it rest on the
 * same choice. Values in extensions fall back to defaults when they are missing or of another
 * type, while a texture or picture index beyond the file's lists throws.
 */
#include "engine/render/GltfMaterial.h"

#include <tiny_gltf.h>

#include "engine/base/Text.h"

namespace engine {

namespace {

using tinygltf::TextureInfo;
using tinygltf::Value;

// --- extensions, which the parser leaves as they are ---

std::vector<double> NumbersIn(const Value& object, const char* name, std::vector<double> otherwise) {
    // A missing list gives the fallback whole, and a short one replaces just its first entries:
    // {2} over {1, 1} gives {2, 1}. The result keeps the fallback's length, so PlaceOf may index
    // it without asking.
    if (!object.Has(name) || !object.Get(name).IsArray()) return otherwise;
    const Value& list = object.Get(name);
    for (std::size_t i = 0; i < std::min(otherwise.size(), list.ArrayLen()); ++i)
        if (const Value& number = list.Get(static_cast<int>(i)); number.IsNumber())
            otherwise[i] = number.GetNumberAsDouble();
    return otherwise;
}

int WholeNumberIn(const Value& object, const char* name, int otherwise) {
    return object.Has(name) && object.Get(name).IsNumber() ? object.Get(name).GetNumberAsInt() : otherwise;
}

// Makes the same structure that the parser fills for plain textures, with index -1 when there is
// none. The inner extensions are copied along so that PlaceOf finds a texture transform here, too.
TextureInfo TextureIn(const Value& object, const char* name) {
    TextureInfo texture;
    if (!object.Has(name)) return texture;
    const Value& stored = object.Get(name);
    texture.index = WholeNumberIn(stored, "index", -1);
    texture.texCoord = WholeNumberIn(stored, "texCoord", 0);
    if (stored.Has("extensions"))
        for (const std::string& extension : stored.Get("extensions").Keys())
            texture.extensions[extension] = stored.Get("extensions").Get(extension);
    return texture;
}

// Serves materials and textures alike. The pointer leads into the holder's own map and must not
// outlive it.
template <class Holder>
const Value* FindExtension(const Holder& holder, const char* name) {
    const auto found = holder.extensions.find(name);
    return found == holder.extensions.end() ? nullptr : &found->second;
}

// --- colour ---

struct ColorSource {
    // Linear, and possibly shorter than four: ReadColor takes 1 for what is missing.
    std::vector<double> factor;
    TextureInfo picture;
};

// Older scans have theirs in an extension. Photographed ones often come as light alone, with a picture of what glows in
// place of the colour.
ColorSource ColorOf(const tinygltf::Material& material) {
    const tinygltf::PbrMetallicRoughness& surface = material.pbrMetallicRoughness;
    ColorSource color{surface.baseColorFactor, surface.baseColorTexture};
    if (color.picture.index >= 0) return color;
    // This replaces the factor even when the extension has no picture, so factor and picture stem
    // from the same source.
    if (const Value* older = FindExtension(material, "KHR_materials_pbrSpecularGlossiness"))
        color = {NumbersIn(*older, "diffuseFactor", {1, 1, 1, 1}), TextureIn(*older, "diffuseTexture")};
    const bool glows = std::ranges::any_of(material.emissiveFactor, [](double channel) { return channel > 0; });
    if (color.picture.index >= 0 || material.emissiveTexture.index < 0 || !glows) return color;
    // The light has three channels and no alpha, so that of the colour is carried over: light {1,
    // 1, 1} with a base alpha of 0.4 gives {1, 1, 1, 0.4}.
    const double alpha = color.factor.size() > 3 ? color.factor[3] : 1;
    color = {material.emissiveFactor, material.emissiveTexture};
    color.factor.resize(3);
    color.factor.push_back(alpha);
    return color;
}

Color ReadColor(const std::vector<double>& linear) {
    const auto channel = [&](std::size_t i) { return i < linear.size() ? static_cast<float>(linear[i]) : 1.0f; };
    return Color(channel(0), channel(1), channel(2), channel(3)).ToSRGB();
}

// --- pictures ---

template <class Info>
PicturePlace PlaceOf(const Info& texture) {
    // Without the transform extension just the coordinate set counts, and the place is not moved.
    PicturePlace place{.set = texture.texCoord};
    const Value* moved = FindExtension(texture, "KHR_texture_transform");
    if (!moved) return place;
    const auto offset = NumbersIn(*moved, "offset", {0, 0}), scale = NumbersIn(*moved, "scale", {1, 1});
    // A set named in the extension takes precedence over that of the texture itself.
    place.set = WholeNumberIn(*moved, "texCoord", place.set);
    place.offset = {offset[0], offset[1]};
    place.scale = {scale[0], scale[1]};
    if (moved->Has("rotation") && moved->Get("rotation").IsNumber())
        place.rotation = static_cast<float>(moved->Get("rotation").GetNumberAsDouble());
    return place;
}

// That of a kind for which the format has an extension, where there is no other.
int PictureOf(const tinygltf::Texture& texture) {
    // The plain source wins. Otherwise the first extension by name that holds a whole number as
    // its source decides, and -1 makes ReadTexture throw.
    if (texture.source >= 0) return texture.source;
    for (const auto& [name, extension] : texture.extensions)
        if (extension.Has("source") && extension.Get("source").IsInt()) return extension.Get("source").GetNumberAsInt();
    return -1;
}

// Whatever is neither mirrored nor clamped repeats, which is also the format's default.
TextureWrap WrapOf(int mode) {
    if (mode == TINYGLTF_TEXTURE_WRAP_MIRRORED_REPEAT) return TextureWrap::Mirror;
    return mode == TINYGLTF_TEXTURE_WRAP_CLAMP_TO_EDGE ? TextureWrap::Clamp : TextureWrap::Repeat;
}

ModelFile::TextureUse ReadTexture(const tinygltf::Model& file, int index, TextureContent content) {
    // A negative index means that the material has no such texture, which is no error.
    if (index < 0) return {};
    if (static_cast<std::size_t>(index) >= file.textures.size())
        throw std::runtime_error("it names a texture that is not there");
    const tinygltf::Texture& texture = file.textures[static_cast<std::size_t>(index)];
    const int picture = PictureOf(texture);
    if (picture < 0 || static_cast<std::size_t>(picture) >= file.images.size())
        throw std::runtime_error("it names a picture that is not there");
    TextureOptions options{.content = content, .mipmaps = true};
    // Without a valid sampler the default wrap and filter stay.
    if (texture.sampler >= 0 && static_cast<std::size_t>(texture.sampler) < file.samplers.size()) {
        const tinygltf::Sampler& sampler = file.samplers[static_cast<std::size_t>(texture.sampler)];
        options.wrap = WrapOf(sampler.wrapS);
        if (sampler.wrapT != sampler.wrapS) options.wrapUpwards = WrapOf(sampler.wrapT);
        if (sampler.magFilter == TINYGLTF_TEXTURE_FILTER_NEAREST) options.filter = TextureFilter::Nearest;
    }
    return {picture, options};
}

}  // namespace

// Scaled, then turned, then shifted.
Vector2 PicturePlace::Of(Vector2 coordinates) const {
    // With a quarter turn, scale 1 and offset (0, 1), the point (1, 0) turns to (0, -1) and ends
    // at (0, 0).
    const Vector2 scaled = coordinates * scale;
    const float sine = std::sin(rotation), cosine = std::cos(rotation);
    return offset + Vector2(cosine * scaled.x + sine * scaled.y, cosine * scaled.y - sine * scaled.x);
}

PicturePlace PlaceOfPictures(const tinygltf::Material& material) {
    // The colour's picture decides, and the normal map just when there is none. ReadGltfMaterial
    // compares the normal map with this very result, so both must keep to one order.
    if (const TextureInfo color = ColorOf(material).picture; color.index >= 0) return PlaceOf(color);
    if (material.normalTexture.index >= 0) return PlaceOf(material.normalTexture);
    // The others are not shown, but tell how the first coordinates were packed.
    const PicturePlace roughness = PlaceOf(material.pbrMetallicRoughness.metallicRoughnessTexture),
                       shadows = PlaceOf(material.occlusionTexture);
    for (const PicturePlace& place : {roughness, shadows})
        if (place.set == 0 && place.IsMoved()) return place;
    return {};
}

ModelFile::MaterialData ReadGltfMaterial(const tinygltf::Model& file, const tinygltf::Material& source,
                                         std::vector<std::string>& notes) {
    using Alpha = ModelFile::MaterialData::Alpha;
    const ColorSource color = ColorOf(source);
    // With a picture of the light, the factor alone would make the whole surface glow, so the
    // emission stays black.
    const bool glowsEvenly = !source.emissiveFactor.empty() && source.emissiveTexture.index < 0;
    ModelFile::MaterialData material{
        .name = source.name,
        .color = ReadColor(color.factor),
        .emission = glowsEvenly ? ReadColor(source.emissiveFactor) : Black,
        .smoothness = 1 - static_cast<float>(source.pbrMetallicRoughness.roughnessFactor),
        .colorTexture = ReadTexture(file, color.picture.index, TextureContent::Color),
        .normalTexture = ReadTexture(file, source.normalTexture.index, TextureContent::Linear),
        .normalScale = static_cast<float>(source.normalTexture.scale),
        .alpha = source.alphaMode == "BLEND"  ? Alpha::Blended
                 : source.alphaMode == "MASK" ? Alpha::Cutout
                                              : Alpha::Opaque,
        .cutoff = static_cast<float>(source.alphaCutoff),
        .isTwoSided = source.doubleSided};
    // The mesh carries one set of coordinates, made for the place of the colour. A normal map on
    // set 1 beside a colour on set 0 would be read at wrong spots, so it is dropped and noted.
    // Without a colour picture the normal map sets the place itself and stays.
    if (material.normalTexture.picture >= 0 && PlaceOf(source.normalTexture) != PlaceOfPictures(source)) {
        material.normalTexture = {};
        notes.push_back(
            Format("its material \"{0}\" is shown without its normal map, which lies on other texture "
                   "coordinates than its colour",
                   source.name));
    }
    return material;
}

}  // namespace engine
