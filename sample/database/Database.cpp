#include "database/Database.h"

#include <fstream>
#include <nlohmann/json.hpp>

#include "database/Tables.h"

namespace sample {

namespace {

using Json = nlohmann::ordered_json;

void Save(const std::filesystem::path& file, const std::string& text) {
    std::filesystem::create_directories(file.parent_path());
    const std::filesystem::path fresh = file.string() + ".new";
    std::ofstream out(fresh, std::ios::binary);
    out << text;
    out.close();
    if (!out) throw std::runtime_error("Cannot write " + fresh.string());
    std::filesystem::rename(fresh, file);
}

// List colours: neighbouring rows get hues far apart; the table repeats them paler and paler. None is
// at full strength: they are to be seen on white and on dark panels, and to lie on a structure without glaring.
std::string ColorSetup() {
    constexpr int Hues = 360;
    constexpr float Value = 0.88f;
    const int starts[] = {0, 20, 10, 30, 5, 25, 15, 35, 8, 28, 18, 38, 3, 23, 13, 33, 9, 29, 19, 39,
                          1, 21, 11, 31, 6, 26, 16, 36, 2, 22, 12, 32, 7, 27, 17, 37, 4, 24, 14, 34};
    Json colors = Json::array();
    for (float saturation : {0.66f, 0.58f, 0.5f, 0.42f})
        for (int start : starts)
            for (int hue = start; hue < Hues; hue += 40) {
                const auto channel = [&](int shift) {
                    const float place = float((hue + shift) % Hues) / 60;
                    const float pure = std::clamp(std::abs(place - 3) - 1, 0.0f, 1.0f);
                    return std::round(Value * (1 - saturation * (1 - pure)) * 1e6f) / 1e6;
                };
                colors.push_back({{"r", channel(0)}, {"g", channel(240)}, {"b", channel(120)}, {"a", 1}});
            }
    return Json{{"_colorLookup", colors}}.dump();
}

std::string QualitySetup() {
    struct Level {
        int level, textureLimit, samples, lights;
        bool occlusion, shadows;
    };
    Json levels = Json::array();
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
    const Atlas atlas(tables, {});
    for (const BodySystem& system : BodySystems()) OutlineOf(atlas, system.name);
}

void WriteDatabase(const std::filesystem::path& tables, const std::filesystem::path& out) {
    const Places places(out);
    const Atlas atlas(tables, places.Nodes());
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
