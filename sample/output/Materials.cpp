/*
 * Writes pictures, the options for reading them, and material files into each system's directory.
 * WriteTextures takes the pictures from a model, or paints a common one with the painter of its
 * family. WriteMaterials joins the family's row in the table with the structure's own colour and
 * chooses a solid or a see-through material. Both note finished paths in a set, so the first
 * structure that uses a texture or a material name decides what is in the file.
 */
#include "output/Materials.h"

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
  // WriteJson creates missing directories, so without this test a system without such pictures
  // would get an empty one with options in it.
  if (std::filesystem::exists(system / "specular")) WriteJson(colour, system / "specular/folder.texture");
  for (const auto& kind : AreaMapKinds)
    if (std::filesystem::exists(system / kind.directory)) WriteJson(flat, system / kind.directory / "folder.texture");
}

// Three decimals, rounded as double, so that 0.1f is written as 0.1 and not with the digits of its
// float error.
double Rounded(float value) { return std::round(double(value) * 1000) / 1000; }
Json ColourValue(Vec c, float alpha = 1) { return {Rounded(c.x), Rounded(c.y), Rounded(c.z), Rounded(alpha)}; }

Json Solid(Vec colour, float roughness, bool hasTextures) {
  // The table gives roughness, the shader takes its opposite: 0.7 becomes 0.3.
  Json material = {{"shader", "Surface"}, {"values", {{"_Color", ColourValue(colour)}, {"_Glossiness", Rounded(1 - roughness)}}}};
  material["keywords"] = hasTextures ? Json::array({"_NORMALMAP"}) : Json::array();
  return material;
}

// Drawn over or instead of the solid material, see-through.
Json Veil(Vec colour, float alpha, Vec glow, float glossiness) {
  return {{"shader", "Surface"},
          {"values",
           {{"_Color", ColourValue(colour, alpha)}, {"_EmissionColor", ColourValue(glow)}, {"_Glossiness", Rounded(glossiness)}, {"_Mode", 2}, {"_SrcBlend", 5}, {"_DstBlend", 10}, {"_ZWrite", 0}}},
          {"keywords", {"_ALPHABLEND_ON", "_EMISSION", "_NORMALMAP"}},
          {"queue", 3000}};
}

// What a structure wears while it is selected, coloured or stands back behind others.
void WriteStates(const std::filesystem::path& materials) {
  struct State {
    const char* name;
    const char* colour;
    float alpha;
    float glow;  // in the same colour
    float wash, edge;
  };
  constexpr State states[] = {
      {"selected", "2E8BFF", 0.6f, 0.12f, 1, 0.5f},  {"selected2", "2E8BFF", 0.35f, 0.06f, 1, 0.5f},
      {"colorize", "FFFFFF", 0.8f, 0.06f, 1, 0},     {"colorize2", "FFFFFF", 0.9f, 0.06f, 1, 0},
      {"fade", "E4E8EC", 0.1f, 0, 0.5f, 0.55f},      {"fade2", "E4E8EC", 0.06f, 0, 0.5f, 0.35f},
      {"fade3", "E4E8EC", 0.03f, 0, 0.5f, 0.25f},
  };
  for (const State& state : states) {
    const Vec colour = Colour(state.colour);
    // The glow is the state's colour, scaled: "selected" gives off 0.12 of its blue, while the
    // three "fade" states have 0 and give off nothing. They differ in how see-through they are and
    // in their edge.
    WriteJson({{"shader", "Custom/Veil"},
               {"values",
                {{"_Color", ColourValue(colour, state.alpha)}, {"_EmissionColor", ColourValue(colour * state.glow)}, {"_Wash", Rounded(state.wash)}, {"_Edge", Rounded(state.edge)}}},
               {"keywords", {"_EMISSION", "_NORMALMAP"}}},
              materials / (std::string(state.name) + ".material"));
  }
}

// The see-through ones among the families.
float Opacity(const std::string& material) {
  static const std::map<std::string, float> clear = {{"plane", 0.4f}, {"shell", 0.3f}, {"cornea", 0.35f}};
  const auto it = clear.find(material);
  // A family that is not listed is opaque. WriteMaterials takes any value below 1 as the sign for
  // a veil.
  return it == clear.end() ? 1 : it->second;
}

}  // namespace

// Paints a flat square that faces along z, for structures whose model has no pictures of its own.
// The painter also wants the node of a field, and gets that of a plain ball.
TissueTexture SharedTexture(const std::string& material) {
  const Painter painter = PainterFor(material);
  TissueTexture texture{Picture(SharedSize, SharedSize), Picture(SharedSize, SharedSize)};
  const Field plain = Ball(Vec(0), 1);
  // The square is 10 units wide, so one pixel covers about 0.039.
  constexpr float Cell = 10.f / SharedSize;
  for (int y = 0; y < SharedSize; ++y)
    for (int x = 0; x < SharedSize; ++x) {
      // Rows of the picture run downwards while y runs upwards, hence the minus. A step of dy = 1
      // therefore goes up, to the row above.
      const auto at = [&](int dx, int dy) { return painter(Vec(float(x + dx), float(-y + dy), 0) * Cell, Vec(0, 0, 1), *plain.Node()); };
      const Paint here = at(0, 0);
      texture.colours.Set(x, y, here.colour);
      // The slopes come from the height one pixel to the right and one above. Level ground gives
      // (0, 0, 1), stored as (0.5, 0.5, 1). A rise by one cell's width to the right gives a slope
      // of 1 and is stored as about (0.15, 0.5, 0.85).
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
    // The name is entered last, so that an object without a model or texture does not claim it and
    // keep a later one from writing the files.
    if (!o.model || s.texture.empty() || !done.insert(directory / s.texture).second) continue;
    systems.insert(directory);
    const auto albedo = directory / "albedo" / (s.texture + "-tex.png"), normals = directory / "normals" / (s.texture + "-nor.png");
    if (o.model->albedo.Empty()) {
      const TissueTexture shared = SharedTexture(s.material);
      WritePng(shared.colours, albedo);
      WritePng(shared.relief, normals);
      continue;
    }
    WritePng(o.model->albedo, albedo);
    WritePng(o.model->normals, normals);
    if (s.system != "skeletal" && s.system != "generalanatomy") continue;
    for (size_t i = 0; i < std::size(AreaMapKinds); ++i) {
      // A kind of area that the model lacks still gets a small picture, so that all three files
      // exist for each of these textures.
      const bool hasAreas = i < o.model->maps.size() && !o.model->maps[i].Empty();
      WritePng(hasAreas ? o.model->maps[i] : Picture(4, 4), directory / AreaMapKinds[i].directory / (s.texture + AreaMapKinds[i].suffix));
    }
    if (s.system != "skeletal") continue;
    Picture gloss(4, 4, 4);
    std::fill(gloss.bytes.begin(), gloss.bytes.end(), uint8_t(48));
    // The fill above has set the fourth channel to 48 as well, so this has to come after it.
    for (size_t i = 3; i < gloss.bytes.size(); i += 4) gloss.bytes[i] = 255;
    WritePng(gloss, directory / "specular" / (s.texture + "-spe.png"));
  }
  // The options for some directories depend on whether these exist, so they are written after all
  // pictures.
  for (const auto& system : systems) WriteTextureOptions(system);
}

void WriteMaterials(const std::vector<Structure>& structures, const std::filesystem::path& tables, const std::filesystem::path& out) {
  std::map<std::string, TableRow> families;
  for (const TableRow& row : ReadTable(tables / "materials.tsv")) families[row.at("material")] = row;
  std::set<std::filesystem::path> done;
  for (const Structure& s : structures) {
    const auto materials = out / ResourceDirectory(s.system) / "Materials";
    // The states are the same for all structures, so they are written once for each directory. The
    // set holds directories and files alike, which cannot clash because the files end in
    // ".material".
    if (done.insert(materials).second) WriteStates(materials);
    const auto file = materials / (s.MaterialName() + ".material");
    if (!done.insert(file).second) continue;
    // A material that is missing in the table ends the run with an exception.
    const TableRow& family = families.at(s.material);
    const float roughness = std::stof(family.at("roughness"));
    // The textures bring the colour; general anatomy has none.
    const bool hasTextures = s.system != "generalanatomy";
    const std::string& own = s.color.empty() ? family.at("color") : s.color;
    // White leaves the colour to the texture. A structure's own colour is used with or without
    // textures, and the family's colour just where there are neither textures nor an own one.
    const Vec colour = hasTextures && s.color.empty() ? Vec(1) : Colour(own.c_str());
    const float opacity = Opacity(s.material);
    Json material = opacity < 1 ? Veil(colour, opacity, Vec(0), 1 - roughness) : Solid(colour, roughness, hasTextures);
    if (s.material == "plane") material["values"]["_Cull"] = 0;
    WriteJson(material, file);
  }
}

}  // namespace sample
