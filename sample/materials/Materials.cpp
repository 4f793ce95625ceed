#include "materials/Materials.h"

#include <nlohmann/json.hpp>

#include <cmath>
#include <fstream>

#include "output/Structures.h"
#include "sculpt/Paint.h"

namespace sample {
namespace {

using Json = nlohmann::ordered_json;

void WriteMaterial(const Json& material, const std::filesystem::path& file) {
    std::filesystem::create_directories(file.parent_path());
    std::ofstream(file) << material.dump() << "\n";
}

double Rounded(float value) { return std::round(double(value) * 1000) / 1000; }
Json ColourValue(Vec c, float alpha = 1) { return {Rounded(c.x), Rounded(c.y), Rounded(c.z), Rounded(alpha)}; }

// --- the display states ---

// A veil over the structure while it is selected or coloured, and in its place while it is faded.
struct State {
    const char *name, *colour;
    float alpha;
    float glow;  // in the same colour
    float wash;  // how much of the texture's colour is washed out
    float edge;  // how much denser the edges are
};
constexpr State States[] = {
    {"selected", "1FCBA6", 0.66f, 0.28f, 1, 0.6f}, {"selected2", "1FCBA6", 0.35f, 0.14f, 1, 0.6f},
    {"colorize", "FFFFFF", 0.8f, 0.06f, 1, 0},     {"colorize2", "FFFFFF", 0.9f, 0.06f, 1, 0},
    {"fade", "C4CDD8", 0.12f, 0, 0.5f, 0.55f},     {"fade2", "C4CDD8", 0.2f, 0, 0.2f, 0.55f},
    {"fade3", "C4CDD8", 0.12f, 0, 0.2f, 0.45f},
};

// Fibres as fine as the texels would show as speckles.
constexpr int FibreSoftness = 2;

void WriteStates(const std::filesystem::path& directory, bool isFibrous) {
    for (const State& state : States) {
        const Vec colour = Colour(state.colour);
        const Json values = {{"_Color", ColourValue(colour, state.alpha)},
                             {"_EmissionColor", ColourValue(colour * state.glow)},
                             {"_Wash", Rounded(state.wash)},
                             {"_Edge", Rounded(state.edge)},
                             {"_BumpSoftness", isFibrous ? FibreSoftness : 0}};
        WriteMaterial({{"shader", "Custom/Veil"}, {"values", values}, {"keywords", {"_EMISSION", "_NORMALMAP"}}},
                      directory / (std::string(state.name) + ".material"));
    }
}

// --- the families ---

// See-through ones in the order in which they are drawn: the shell of the body over what is faded, then the planes that
// cut it. Of these two only the nearest surface shows.
enum Queue { SeeThrough = 3000, Shell, Plane };

struct Look {
    Vec colour;
    float gloss, opacity;
    bool hasTextures, isFibrous;
    Queue queue;
    bool HasDepth() const { return queue != SeeThrough; }
};

Look LookOf(const Structure& s, const TableRow& family) {
    static const std::map<std::string, float> clear = {{"plane", 0.4f}, {"shell", 0.68f}, {"cornea", 0.12f}};
    const auto opacity = clear.find(s.material);
    const bool hasTextures = s.system != "generalanatomy";
    // The textures bring the colour.
    const std::string& own = s.color.empty() ? family.at("color") : s.color;
    return {hasTextures && s.color.empty() ? Vec(1) : Colour(own.c_str()),
            1 - std::stof(family.at("roughness")),
            opacity == clear.end() ? 1 : opacity->second,
            hasTextures,
            s.material == "muscle",
            s.material == "plane"   ? Plane
            : s.material == "shell" ? Shell
                                    : SeeThrough};
}

Json Natural(const Look& look) {
    Json values = {{"_Color", ColourValue(look.colour, look.opacity)}, {"_Glossiness", Rounded(look.gloss)}};
    Json keywords = Json::array();
    if (look.hasTextures) keywords.push_back("_NORMALMAP");
    if (look.isFibrous) values["_BumpSoftness"] = FibreSoftness;
    if (look.opacity == 1) return {{"shader", "Surface"}, {"values", values}, {"keywords", keywords}};
    values.update({{"_Mode", 2}, {"_SrcBlend", 5}, {"_DstBlend", 10}, {"_ZWrite", look.HasDepth() ? 1 : 0}});
    keywords.push_back("_ALPHABLEND_ON");
    if (look.queue == Shell) values["_Recess"] = 0.6;  // the skin lies in the same place
    return {{"shader", "Surface"}, {"values", values}, {"keywords", keywords}, {"queue", int(look.queue)}};
}

Json Drawn(const Look& look) {
    Json values = {{"_Color", ColourValue(look.colour, look.opacity)}};
    if (look.opacity == 1) return {{"shader", "Custom/Base Outline"}, {"values", values}};
    values.update({{"_SrcBlend", 5}, {"_DstBlend", 10}, {"_ZWrite", look.HasDepth() ? 1 : 0}});
    return {{"shader", "Custom/Base Outline"}, {"values", values}, {"queue", int(look.queue)}};
}

}  // namespace

void WriteMaterials(const std::filesystem::path& tables, const std::filesystem::path& out) {
    std::map<std::string, TableRow> families;
    for (const TableRow& row : ReadTable(tables / "materials.tsv")) families[row.at("material")] = row;
    // Where the program looks for the skin and the foramina.
    static const std::string NoDirectory = "unknownResourceBodySystemName";
    std::map<std::string, bool> isFibrous = {{NoDirectory, false}};
    for (const Structure& s : ReadStructures(tables)) {
        const std::string directory = ResourceDirectory(s.system);
        const Look look = LookOf(s, families.at(s.material));
        isFibrous[directory] |= look.isFibrous;
        const std::string file = "Materials/" + s.MaterialName() + ".material";
        WriteMaterial(Natural(look), out / directory / file);
        // Ink goes around what is round.
        const std::string& ofStyle = s.system == "integumentary" ? NoDirectory : directory;
        if (look.queue != Plane) WriteMaterial(Drawn(look), out / "styles/Drawing" / ofStyle / file);
    }
    for (const auto& [directory, fibres] : isFibrous) WriteStates(out / directory / "Materials", fibres);
}

}  // namespace sample
