/*
 * Turns the tables of the atlas into what the program reads: a database and three JSON files for
 * the hierarchy, the list colours and the quality levels. The scene is read first, since its nodes
 * decide which structures the atlas keeps, and the tables are then written from both. The tables
 * can also be checked alone, without a scene and without writing anything.
 */
#include "database/Database.h"

#include <fstream>
#include <nlohmann/json.hpp>

#include "database/Hues.h"
#include "database/Tables.h"

namespace sample {

namespace {

using Json = nlohmann::ordered_json;

// Writes beside the target and renames at the end, so a failed write leaves the earlier file as it
// was.
void Save(const std::filesystem::path& file, const std::string& text) {
    std::filesystem::create_directories(file.parent_path());
    const std::filesystem::path fresh = file.string() + ".new";
    std::ofstream out(fresh, std::ios::binary);
    out << text;
    // Closing before the test matters: text still in the buffer is written here, and a full disk
    // may only show now.
    out.close();
    if (!out) throw std::runtime_error("Cannot write " + fresh.string());
    std::filesystem::rename(fresh, file);
}

// The sRGB colour of a place in the Oklab space, where equal lightness looks equally light in every hue.
Json FromOklab(double lightness, double a, double b) {
    // Undoes the cube root of Oklab, which gives linear cone responses; the matrix below turns
    // them into linear red, green and blue. A lightness of 1 with a and b at 0 makes all three 1,
    // and so white.
    const double l = std::pow(lightness + 0.3963377774 * a + 0.2158037573 * b, 3);
    const double m = std::pow(lightness - 0.1055613458 * a - 0.0638541728 * b, 3);
    const double s = std::pow(lightness - 0.0894841775 * a - 1.2914855480 * b, 3);
    const auto encoded = [](double linear) {
        // Values below zero, from colours outside sRGB, take the straight branch, as a fractional
        // power of them would not be a number. The clamp then lifts them to 0.
        const double value = linear < 0.0031308 ? 12.92 * linear : 1.055 * std::pow(linear, 1 / 2.4) - 0.055;
        return std::round(std::clamp(value, 0.0, 1.0) * 1e4) / 1e4;
    };
    return {{"r", encoded(4.0767416621 * l - 3.3077115913 * m + 0.2309699292 * s)},
            {"g", encoded(-1.2684380046 * l + 2.6097574011 * m - 0.3413193965 * s)},
            {"b", encoded(-0.0041960863 * l - 0.7034186147 * m + 1.7076147010 * s)},
            {"a", 1}};
}

// List colours: all equally light, so that each is seen on white and on dark panels and lies on a structure without
// glaring. The hue turns by the golden angle, which keeps neighbouring rows far apart.
std::string ColorSetup() {
    // Chroma is the distance from grey. As it and the lightness stay the same, only the hue
    // differs from row to row.
    constexpr double Lightness = 0.64, Chroma = 0.115;
    Json colors = Json::array();
    for (int i = 0; i < ListColours; ++i)
        colors.push_back(FromOklab(Lightness, Chroma * std::cos(i * GoldenAngle), Chroma * std::sin(i * GoldenAngle)));
    return Json{{"_colorLookup", colors}}.dump();
}

std::string QualitySetup() {
    struct Level {
        int level, textureLimit, samples, lights;
        bool occlusion, shadows;
    };
    Json levels = Json::array();
    // The values follow the order of the fields in Level. From the lowest level, -1, up to 3, the
    // texture limit falls from 2 to 0 and the samples rise from 0 to 8; shadows start at level 2,
    // occlusion only at 3.
    for (const Level& l :
         {Level{-1, 2, 0, 1, false, false}, Level{0, 1, 0, 2, false, false}, Level{1, 0, 2, 3, false, false},
          Level{2, 0, 4, 4, false, true}, Level{3, 0, 8, 4, true, true}})
        levels.push_back({{"TextureLimit", l.textureLimit},
                          {"ModelScene", "main_scene"},
                          {"MaxLODLevel", 0},
                          {"LODBias", 1},
                          {"SSAO", l.occlusion},
                          {"MSAA", l.samples},
                          {"Shadows", l.shadows},
                          {"PixelLightCount", l.lights},
                          {"Level", l.level}});
    return Json{{"_levels", levels}}.dump(1);
}

}  // namespace

void CheckTables(const std::filesystem::path& tables) {
    // Without any scene nodes every system keeps its structures, so the whole of the tables is
    // checked.
    const Atlas atlas(tables, {});
    // The outlines are built only to see that they can be; their rows are dropped.
    for (const BodySystem& system : BodySystems()) OutlineOf(atlas, system.name);
}

// The folder `out` is both source and target: it must already hold the body whose nodes are read
// here.
void WriteDatabase(const std::filesystem::path& tables, const std::filesystem::path& out) {
    const Places places(out);
    // Inconsistent tables throw here, before the database is opened.
    const Atlas atlas(tables, places.Nodes());
    for (const std::string& id : atlas.withoutNode)
        std::printf("The content leaves out \"%s\": the body in %s does not have it\n", id.c_str(), out.c_str());
    SqliteFile file(out / "db" / "somavista.sqlite");
    WriteContentTables(file, atlas, places);
    WriteHierarchyTables(file, atlas, places);
    WriteSkeletalParts(file, atlas, places);
    WriteAttachments(file, atlas, places);
    WriteRegions(file, atlas);
    WriteReferenceTables(file, atlas);
    file.Finish();
    Save(out / "db" / "HierarchyData.json", HierarchyData(atlas));
    Save(out / "Colors" / "Color Setup.json", ColorSetup());
    Save(out / "Quality" / "Quality Setup.json", QualitySetup());
}

}  // namespace sample
