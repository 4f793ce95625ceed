#include "output/Materials.h"

#include <set>

namespace sample {
namespace {

constexpr int SharedSize = 256;

// Where a model's area maps go, in their order.
struct {
  const char *directory, *suffix;
} constexpr AreaMapKinds[] = {{"parts", "-par.png"}, {"surfaces", "-sur.png"}, {"io", "-io.png"}};

// A family's texture: a flat piece of its tissue. Shapes that share it have no fibres of their own.
void WriteShared(const std::string& material, const std::filesystem::path& albedo, const std::filesystem::path& normals) {
  const Painter painter = PainterFor(material);
  Picture colours(SharedSize, SharedSize), relief(SharedSize, SharedSize);
  const Field plain = Ball(Vec(0), 1);
  constexpr float Cell = 10.f / SharedSize;
  for (int y = 0; y < SharedSize; ++y)
    for (int x = 0; x < SharedSize; ++x) {
      const auto at = [&](int dx, int dy) { return painter(Vec(float(x + dx), float(-y + dy), 0) * Cell, Vec(0, 0, 1), *plain.Node()); };
      const Paint here = at(0, 0);
      colours.Set(x, y, here.colour);
      const Vec n(-(at(1, 0).height - here.height) / Cell, -(at(0, 1).height - here.height) / Cell, 1);
      relief.Set(x, y, glm::normalize(n) * 0.5f + 0.5f);
    }
  WritePng(colours, albedo);
  WritePng(relief, normals);
}

}  // namespace

void WriteTextures(const std::vector<SceneObject>& objects, const std::filesystem::path& out) {
  std::set<std::string> done;
  for (const SceneObject& o : objects) {
    const Structure& s = *o.structure;
    const auto directory = out / ResourceDirectory(s.system);
    if (!o.model || s.texture.empty() || !done.insert(directory / s.texture).second) continue;
    const auto albedo = directory / "albedo" / (s.texture + "-tex.png"), normals = directory / "normals" / (s.texture + "-nor.png");
    if (o.model->albedo.Empty()) {
      WriteShared(s.material, albedo, normals);
      continue;
    }
    WritePng(o.model->albedo, albedo);
    WritePng(o.model->normals, normals);
    for (size_t i = 0; i < o.model->maps.size(); ++i)
      if (!o.model->maps[i].Empty()) WritePng(o.model->maps[i], directory / AreaMapKinds[i].directory / (s.texture + AreaMapKinds[i].suffix));
  }
}

void WriteMaterials(const std::vector<Structure>&, const std::filesystem::path&, const std::filesystem::path&) {}

}  // namespace sample
