/*
 * Writes the pictures that the models wear, and beside them the options for reading each
 * directory. WriteTextures goes through the objects once and writes each texture for the first
 * object with a model that names it: the model's own pictures if it has any, otherwise the flat
 * tissue from SharedTexture. The options come last, because WriteTextureOptions looks at which
 * directories exist by then.
 */
#include "output/Textures.h"

#include <nlohmann/json.hpp>

#include <cmath>
#include <fstream>
#include <set>

namespace sample {
namespace {

using Json = nlohmann::ordered_json;

constexpr int SharedSize = 256;

// Where a model's area maps go, in their order.
struct {
    const char *directory, *suffix;
} constexpr AreaMapKinds[] = {{"parts", "-par.png"}, {"surfaces", "-sur.png"}, {"io", "-io.png"}};

void WriteJson(const Json& json, const std::filesystem::path& file) {
    std::filesystem::create_directories(file.parent_path());
    std::ofstream(file) << json.dump() << "\n";
}

// How the program reads the pictures of a system's directories.
void WriteTextureOptions(const std::filesystem::path& system) {
    const Json colour = {{"content", "Color"}, {"mipmaps", true}, {"wrap", "Clamp"}}, flat = {{"content", "Data"}};
    WriteJson(colour, system / "albedo/folder.texture");
    WriteJson({{"content", "Linear"}, {"mipmaps", true}, {"wrap", "Clamp"}}, system / "normals/folder.texture");
    if (std::filesystem::exists(system / "specular")) WriteJson(colour, system / "specular/folder.texture");
    for (const auto& kind : AreaMapKinds)
        if (std::filesystem::exists(system / kind.directory))
            WriteJson(flat, system / kind.directory / "folder.texture");
}

}  // namespace

TissueTexture SharedTexture(const std::string& material) {
    const Painter painter = PainterFor(material);
    TissueTexture texture{Picture(SharedSize, SharedSize), Picture(SharedSize, SharedSize)};
    const Field plain = Ball(Vec(0), 1);
    // The picture spans 10 units of the painter's space, so neighbouring pixels lie 10 / 256,
    // about 0.04, apart.
    constexpr float Cell = 10.f / SharedSize;
    for (int y = 0; y < SharedSize; ++y)
        for (int x = 0; x < SharedSize; ++x) {
            const auto at = [&](int dx, int dy) {
                // Rows run downwards while the painter's y runs upwards, hence -y; `dy` = 1 is
                // thus one pixel up.
                return painter(Vec(float(x + dx), float(-y + dy), 0) * Cell, Vec(0, 0, 1), *plain.Node());
            };
            const Paint here = at(0, 0);
            texture.colours.Set(x, y, here.colour);
            // The slope of the painted height, from one pixel to the right and one above. Level
            // ground gives (0, 0, 1), which is stored as (0.5, 0.5, 1), since a picture has no
            // negative values.
            const Vec n(-(at(1, 0).height - here.height) / Cell, -(at(0, 1).height - here.height) / Cell, 1);
            texture.relief.Set(x, y, glm::normalize(n) * 0.5f + 0.5f);
        }
    return texture;
}

void WriteTextures(const std::vector<SceneObject>& objects, const std::filesystem::path& out) {
    std::set<std::string> done;
    std::set<std::filesystem::path> systems;
    for (const SceneObject& o : objects) {
        const Structure& s = *o.structure;
        const auto directory = out / ResourceDirectory(s.system);
        // The model is checked before the insertion, or an object without one would claim the
        // texture and keep a later one from writing it. The directory is part of the key, so two
        // systems may use the same texture name.
        if (!o.model || s.texture.empty() || !done.insert(directory / s.texture).second) continue;
        systems.insert(directory);
        const auto albedo = directory / "albedo" / (s.texture + "-tex.png"),
                   normals = directory / "normals" / (s.texture + "-nor.png");
        if (o.model->albedo.Empty()) {
            const TissueTexture shared = SharedTexture(s.material);
            WritePng(shared.colours, albedo);
            WritePng(shared.relief, normals);
            continue;
        }
        WritePng(o.model->albedo, albedo);
        WritePng(o.model->normals, normals);
        // Any bone may be asked for any of its maps.
        const bool needsAll = s.system == "skeletal" || s.system == "generalanatomy";
        for (size_t i = 0; i < std::size(AreaMapKinds); ++i) {
            // A model may have fewer maps than there are kinds, so the index is checked first.
            // Where a map is needed but has no areas, a 4 by 4 picture takes its place.
            const bool hasAreas = i < o.model->maps.size() && !o.model->maps[i].areas.empty();
            if (hasAreas || needsAll)
                WritePng(hasAreas ? o.model->maps[i].picture : Picture(4, 4),
                         directory / AreaMapKinds[i].directory / (s.texture + AreaMapKinds[i].suffix));
        }
        if (s.system != "skeletal") continue;
        Picture gloss(4, 4, 4);
        std::fill(gloss.bytes.begin(), gloss.bytes.end(), uint8_t(48));
        for (size_t i = 3; i < gloss.bytes.size(); i += 4) gloss.bytes[i] = 255;
        WritePng(gloss, directory / "specular" / (s.texture + "-spe.png"));
    }
    for (const auto& system : systems) WriteTextureOptions(system);
}

}  // namespace sample
