#include "Drawings.h"

#include <iostream>
#include <set>
#include <sstream>

#include "output/LastBody.h"
#include "output/Orders.h"
#include "output/Textures.h"
#include "sculpt/Preview.h"

namespace sample {
namespace {

std::pair<float, float> Direction(const std::string& view) {
    static const std::map<std::string, std::pair<float, float>> known = {{"front", {0, 0}}, {"back", {180, 0}},
                                                                         {"left", {90, 0}}, {"right", {-90, 0}},
                                                                         {"top", {0, 89}},  {"bottom", {0, -89}}};
    if (const auto it = known.find(view); it != known.end()) return it->second;
    float yaw, pitch;
    if (std::sscanf(view.c_str(), "%f,%f", &yaw, &pitch) != 2) throw std::runtime_error("There is no view " + view);
    return {yaw, pitch};
}

// From the wanted directions, side by side.
Picture DrawViews(const std::vector<PreviewItem>& items, const Options& options, const Box& frame) {
    PreviewStyle style{.frame = frame};
    if (options.Has("size") && std::sscanf(options.Get("size").c_str(), "%dx%d", &style.width, &style.height) != 2)
        throw std::runtime_error("A size is written as 900x1200");
    static const std::map<std::string, int> maps = {{"parts", 0}, {"surfaces", 1}, {"attachments", 2}};
    for (const auto& [name, map] : maps)
        if (options.Has(name)) style.map = map;
    std::vector<Picture> pictures;
    std::istringstream views(options.Get("view", "front"));
    for (std::string view; std::getline(views, view, '+');) {
        std::tie(style.yaw, style.pitch) = Direction(view);
        pictures.push_back(DrawPreview(items, style));
    }
    return SideBySide(pictures);
}

void Tell(const std::vector<Fault>& faults) {
    for (const Fault& fault : faults) std::cout << fault.kind << ": " << fault.what << "\n";
}

// In its own colours, or in those of its material, which many share.
PreviewItem ItemOf(const Model& model, const BuildOrder& order, const Structure& structure,
                   std::map<std::string, Picture>& shared) {
    PreviewItem item{&model};
    if (!structure.color.empty())
        item.colour = Colour(structure.color.c_str());
    else if (!order.ownTextures) {
        Picture& texture = shared[order.material];
        if (texture.Empty()) texture = SharedTexture(order.material).colours;
        item.albedo = &texture;
    }
    return item;
}

// What was kept is the form alone.
Model Kept(const KeptShape& shape) {
    Model model = shape.model;
    Mesh& mesh = model.mesh;
    mesh.uvs.resize(mesh.positions.size());
    mesh.normals.resize(mesh.positions.size(), Vec(0));
    for (size_t i = 0; i + 2 < mesh.indices.size(); i += 3) {
        const auto corner = [&](size_t k) { return mesh.positions[mesh.indices[i + k]]; };
        const Vec normal = glm::cross(corner(1) - corner(0), corner(2) - corner(0));
        for (size_t k = 0; k < 3; ++k) mesh.normals[mesh.indices[i + k]] += normal;
    }
    for (Vec& normal : mesh.normals) normal = glm::normalize(normal + Vec(0, 0, 1e-12f));
    return model;
}

// Those that `isKept` says are taken from the body made last.
std::vector<Model> BuildOthers(const std::vector<BuildOrder>& orders, const std::vector<bool>& isKept,
                               const std::map<std::string, KeptShape>& kept, bool progress) {
    std::vector<BuildOrder> others;
    for (size_t i = 0; i < orders.size(); ++i)
        if (!isKept[i]) others.push_back(orders[i]);
    std::vector<Model> built = BuildAll(others, progress), models;
    for (size_t i = 0, next = 0; i < orders.size(); ++i)
        models.push_back(isKept[i] ? Kept(kept.at(orders[i].shape->id)) : std::move(built[next++]));
    return models;
}

// The plain colours of the material families.
std::map<std::string, Vec> FamilyColours(const std::filesystem::path& tables) {
    std::map<std::string, Vec> colours;
    for (const TableRow& row : ReadTable(tables / "materials.tsv"))
        colours[row.at("material")] = Colour(row.at("color").c_str());
    return colours;
}

}  // namespace

int Preview(const Options& options, const std::vector<Structure>& structures, const std::filesystem::path& tables,
            const std::filesystem::path& lastBody) {
    const std::string only = options.Get("only", "*"), without = options.Get("without"), zoom = options.Get("zoom");
    const AreaMaps areas = ReadAllAreas(tables);
    struct Shown {
        const Structure* structure;
        bool mirrored;  // as well, on the other side
    };
    const bool bothSides = !options.Has("left");
    std::vector<Shown> shown;
    std::vector<BuildOrder> orders;
    for (const Structure& s : structures) {
        const Shape* shape = ShapeList::Instance().Find(s.id);
        if (!shape || !(Matches(s, only) || Matches(s, zoom)) || Matches(s, without)) continue;
        const Shape* right = bothSides && s.IsPaired() ? ShapeList::Instance().Find(s.id + "_CLONED") : nullptr;
        shown.push_back({&s, bothSides && !right && (s.IsPaired() || s.IsTwin())});
        orders.push_back(OrderFor(s, *shape, areas));
        if (!right) continue;
        shown.push_back({&s, false});
        orders.push_back(OrderFor(s, *right, areas));
    }
    Tell(WithoutShape(structures, zoom.empty() ? only : only + "," + zoom));
    if (orders.empty()) throw std::runtime_error("No shape matches");
    const auto kept = options.Has("made") ? ReadKeptBody(lastBody) : std::map<std::string, KeptShape>();
    const auto family = FamilyColours(tables);
    std::vector<bool> isKept;
    for (size_t i = 0; i < orders.size(); ++i)
        isKept.push_back(kept.count(orders[i].shape->id) &&
                         !(options.Has("new") && Matches(*shown[i].structure, options.Get("new"))));
    const std::vector<Model> models = BuildOthers(orders, isKept, kept, options.Has("times"));
    Tell(AreasTooSmall(models));
    std::vector<PreviewItem> items;
    Box frame;
    size_t triangles = 0;
    std::map<std::string, Picture> shared;
    for (size_t i = 0; i < models.size(); ++i) {
        const auto [structure, mirrored] = shown[i];
        PreviewItem item = ItemOf(models[i], orders[i], *structure, shared);
        if (isKept[i]) item.albedo = nullptr;
        if (isKept[i] && structure->color.empty()) item.colour = family.at(structure->material);
        items.push_back(item);
        if (mirrored) item.mirrored = true, items.push_back(item);
        triangles += models[i].mesh.Triangles() * (mirrored ? 2 : 1);
        if (!zoom.empty() && !Matches(*structure, zoom)) continue;
        const Box box = models[i].mesh.Bounds();
        frame.Add(box);
        if (mirrored && zoom.empty()) frame.Add(Mirror(box.low)), frame.Add(Mirror(box.high));
    }
    WritePng(DrawViews(items, options, frame), options.Get("preview"));
    std::printf("%zu shapes, %zu triangles\n", models.size(), triangles);
    return 0;
}

int Sheet(const Options& options, const std::vector<Structure>& structures, const std::filesystem::path& tables) {
    const AreaMaps areas = ReadAllAreas(tables);
    const std::string only = options.Get("only", "muscular");
    Tell(WithoutShape(structures, only));
    std::map<std::string, std::set<std::string>> bonesOf;  // by what is drawn
    std::set<std::string> bones;
    for (const Structure& s : structures)
        for (const std::string& id : {s.id, s.id + "_CLONED"})
            if (ShapeList::Instance().Find(id) && Matches(s, only)) bonesOf[id];
    for (const Hold& hold : HoldsIn(areas))
        if (bonesOf.count(hold.muscle) && !options.Has("alone"))
            bonesOf[hold.muscle].insert(hold.bone), bones.insert(hold.bone);
    std::vector<BuildOrder> orders;
    std::vector<const Structure*> shown;
    for (const Structure& s : structures)
        for (const std::string& id : {s.id, s.id + "_CLONED"})
            if (bonesOf.count(id) || bones.count(id)) {
                BuildOrder& order = orders.emplace_back(OrderFor(s, *ShapeList::Instance().Find(id), {}));
                order.ownTextures = order.ownTextures && bonesOf.count(id);
                shown.push_back(&s);
            }
    const std::vector<Model> models = BuildAll(orders, false);
    std::map<std::string, Picture> shared;
    std::map<std::string, PreviewItem> items;
    for (size_t i = 0; i < models.size(); ++i) items[models[i].id] = ItemOf(models[i], orders[i], *shown[i], shared);
    for (const auto& [id, around] : bonesOf) {
        std::vector<PreviewItem> scene{items.at(id)};
        for (const std::string& bone : around) scene.push_back(items.at(bone));
        const Box box = scene[0].model->mesh.Bounds();
        const Box frame = box.Grown(0.08f * glm::length(box.Size()));
        WritePng(DrawViews(scene, options, frame), std::filesystem::path(options.Get("sheet")) / (id + ".png"));
    }
    return 0;
}

}  // namespace sample
