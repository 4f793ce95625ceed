/*
 * Turns the options into PNG pictures or printed lists. Preview, Section and Neighbours start from
 * ReadShown, which selects structures, gathers an entry and a build order for each shape and has
 * the models built or taken from a kept body. Section and Neighbours then pass that body through
 * CutItemsOf, while Preview makes its own items and draws them with DrawViews. Sheet selects and
 * builds for itself, but shares ItemOf and DrawViews. Items hold pointers to models and textures,
 * so these must outlive the drawing.
 */
#include "Drawings.h"

#include <iostream>
#include <ranges>
#include <set>
#include <sstream>

#include "Sections.h"
#include "output/LastBody.h"
#include "output/Orders.h"
#include "output/Textures.h"

namespace sample {
namespace {

// A known name wins; anything else must begin with two numbers, so "30,10" gives yaw 30 and pitch
// 10.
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
    // Without the option the style keeps its own width and height; with it, both numbers must be
    // readable.
    if (options.Has("size") && std::sscanf(options.Get("size").c_str(), "%dx%d", &style.width, &style.height) != 2)
        throw std::runtime_error("A size is written as 900x1200");
    static const std::map<std::string, int> maps = {{"parts", 0}, {"surfaces", 1}, {"attachments", 2}};
    // The map runs in alphabetical order and a later hit overwrites an earlier one, so with both
    // "parts" and "surfaces" given, surfaces is drawn.
    for (const auto& [name, map] : maps)
        if (options.Has(name)) style.map = map;
    std::vector<Picture> pictures;
    std::istringstream views(options.Get("view", "front"));
    // Views are parted by a plus because a pair of angles already has a comma: "front+30,10" gives
    // two pictures. They share one style, and just the angles change between them.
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
        // The first item of a material loads its texture and later ones reuse it. A std::map
        // doesn't move its values when it grows, so the pointer kept below stays valid.
        Picture& texture = shared[order.material];
        if (texture.Empty()) texture = SharedTexture(order.material).colours;
        item.albedo = &texture;
    }
    return item;
}

// The plain colours of the material families.
std::map<std::string, Vec> FamilyColours(const std::filesystem::path& tables) {
    std::map<std::string, Vec> colours;
    for (const TableRow& row : ReadTable(tables / "materials.tsv"))
        colours[row.at("material")] = Colour(row.at("color").c_str());
    return colours;
}

// Those that the options name, built or taken from the body made last.
struct ShownBody {
    struct Shown {
        const Structure* structure;
        bool mirrored;  // as well, on the other side
        bool isKept = false;
    };
    std::vector<Shown> shown;
    std::vector<BuildOrder> orders;
    std::vector<Model> models;
};

// The kept body comes by value because entries are erased from it here.
ShownBody ReadShown(const Options& options, const std::vector<Structure>& structures,
                    const std::filesystem::path& tables, KeptBody kept) {
    const std::string only = options.Get("only", "*"), without = options.Get("without"), zoom = options.Get("zoom");
    const AreaMaps areas = ReadAllAreas(tables);
    const bool bothSides = !options.Has("left");
    ShownBody body;
    const auto add = [&](const Structure& s, const Shape& shape, bool mirrored) {
        // The erasing must come before the count in the next line, so that a shape named by "new"
        // is marked as not kept and is built again.
        if (options.Has("new") && Matches(s, options.Get("new"))) kept.erase(shape.id);
        body.shown.push_back({&s, mirrored, kept.count(shape.id) > 0});
        body.orders.push_back(OrderFor(s, shape, areas));
    };
    for (const Structure& s : structures) {
        const Shape* shape = ShapeList::Instance().Find(s.id);
        // An exclusion by "without" is stronger than both "only" and "zoom".
        if (!shape || !(Matches(s, only) || Matches(s, zoom)) || Matches(s, without)) continue;
        // A paired structure with a "_CLONED" shape gives two entries, neither mirrored. Without
        // such a shape it gives one entry marked as mirrored, as does a twin. With the option
        // "left" there is neither a second entry nor a mirrored one.
        const Shape* right = bothSides && s.IsPaired() ? ShapeList::Instance().Find(s.id + "_CLONED") : nullptr;
        add(s, *shape, bothSides && !right && (s.IsPaired() || s.IsTwin()));
        if (right) add(s, *right, false);
    }
    Tell(WithoutShape(structures, zoom.empty() ? only : only + "," + zoom));
    if (body.orders.empty()) throw std::runtime_error("No shape matches");
    body.models = BuildAllBut(kept, body.orders, options.Has("times"));
    return body;
}

}  // namespace

int Preview(const Options& options, const std::vector<Structure>& structures, const std::filesystem::path& tables,
            const std::filesystem::path& lastBody) {
    const std::string zoom = options.Get("zoom");
    // The body made last is reused just on request here, whereas Section and Neighbours read it in
    // any case.
    const auto kept = options.Has("made") ? ReadKeptBody(lastBody) : KeptBody();
    const ShownBody body = ReadShown(options, structures, tables, kept);
    const std::vector<Model>& models = body.models;
    const auto family = FamilyColours(tables);
    Tell(AreasTooSmall(models));
    std::vector<PreviewItem> items;
    Box frame;
    size_t triangles = 0;
    // Must live until the views are drawn, since items point at the pictures in it.
    std::map<std::string, Picture> shared;
    for (size_t i = 0; i < models.size(); ++i) {
        const auto [structure, mirrored, isKept] = body.shown[i];
        PreviewItem item = ItemOf(models[i], body.orders[i], *structure, shared);
        // A kept model is shown in a plain colour instead of the shared texture: its own if it has
        // one, otherwise that of its material, which must then be in the table.
        if (isKept) item.albedo = nullptr;
        if (isKept && structure->color.empty()) item.colour = family.at(structure->material);
        items.push_back(item);
        // The copy refers to the same model, so the other side costs no second build; its
        // triangles are still counted twice below.
        if (mirrored) item.mirrored = true, items.push_back(item);
        triangles += models[i].mesh.Triangles() * (mirrored ? 2 : 1);
        // With a zoom the other structures are already among the items and get drawn, but they
        // don't widen the frame.
        if (!zoom.empty() && !Matches(*structure, zoom)) continue;
        const Box box = models[i].mesh.Bounds();
        frame.Add(box);
        // A zoom stays on the one side, so the mirrored half widens the frame in other cases only.
        if (mirrored && zoom.empty()) frame.Add(Mirror(box.low)), frame.Add(Mirror(box.high));
    }
    WritePng(DrawViews(items, options, frame), options.Get("preview"));
    std::printf("%zu shapes, %zu triangles\n", models.size(), triangles);
    return 0;
}

namespace {

// Without planes, and patches of the skin.
std::vector<CutItem> CutItemsOf(const ShownBody& body, const std::filesystem::path& tables) {
    // The items point into the models of the body, which must outlive them.
    const auto family = FamilyColours(tables);
    std::vector<CutItem> items;
    for (size_t i = 0; i < body.models.size(); ++i) {
        const auto [structure, mirrored, isKept] = body.shown[i];
        if (structure->system == "regions" || structure->system == "generalanatomy") continue;
        PreviewItem item{&body.models[i]};
        item.colour = structure->color.empty() ? family.at(structure->material) : Colour(structure->color.c_str());
        // The skin encloses the rest, so a filled and named cut of it would cover the picture.
        const bool outline = structure->system == "integumentary";
        items.push_back({item, structure->id, outline});
        if (mirrored) item.mirrored = true, items.push_back({item, structure->id, outline});
    }
    return items;
}

}  // namespace

int Section(const Options& options, const std::vector<Structure>& structures, const std::filesystem::path& tables,
            const std::filesystem::path& lastBody) {
    Vec at;
    if (std::sscanf(options.Get("at").c_str(), "%f,%f,%f", &at.x, &at.y, &at.z) != 3)
        throw std::runtime_error("The place of a section is written as --at 8.8,7.3,0.7");
    const float around = std::stof(options.Get("around", "3"));
    const int size = std::stoi(options.Get("size", "800"));
    // Written as a negation so that NaN, which std::stof can return, is refused too.
    if (!(around > 0) || size < 100) throw std::runtime_error("There is no section of that size");
    const ShownBody body = ReadShown(options, structures, tables, ReadKeptBody(lastBody));
    WritePng(DrawCuts(CutItemsOf(body, tables), at, around, size), options.Get("section"));
    return 0;
}

int Neighbours(const Options& options, const std::vector<Structure>& structures, const std::filesystem::path& tables,
               const std::filesystem::path& lastBody) {
    const ShownBody body = ReadShown(options, structures, tables, ReadKeptBody(lastBody));
    std::vector<CutItem> items = CutItemsOf(body, tables);
    // Must happen before the contacts are sought, as these point into the vector. Mirrored copies
    // would repeat the contacts of their originals.
    std::erase_if(items, [](const CutItem& item) { return item.outline || item.shown.mirrored; });
    std::map<std::string, std::string> sex;
    for (const Structure& s : structures) sex[s.id] = s.sex;
    // Two structures are left out when both name a sex and the two differ; an empty one goes with
    // either.
    const auto meetInOneBody = [&](const Contact& contact) {
        const std::string &one = sex[contact.one->name], &other = sex[contact.other->name];
        return one.empty() || other.empty() || one == other;
    };
    for (const Contact& contact : ContactsAmong(items) | std::views::filter(meetInOneBody))
        std::printf("%s\t%s\t%.1f,%.1f,%.1f\n", contact.one->name.c_str(), contact.other->name.c_str(), contact.at.x,
                    contact.at.y, contact.at.z);
    return 0;
}

int Sheet(const Options& options, const std::vector<Structure>& structures, const std::filesystem::path& tables) {
    const AreaMaps areas = ReadAllAreas(tables);
    const std::string only = options.Get("only", "muscular");
    Tell(WithoutShape(structures, only));
    std::map<std::string, std::set<std::string>> bonesOf;  // by what is drawn
    std::set<std::string> bones;
    // The bare lookup creates an empty set, so a shape that holds to no bone still gets its
    // picture.
    for (const Structure& s : structures)
        for (const std::string& id : {s.id, s.id + "_CLONED"})
            if (ShapeList::Instance().Find(id) && Matches(s, only)) bonesOf[id];
    for (const Hold& hold : HoldsIn(areas))
        if (bonesOf.count(hold.muscle) && !options.Has("alone"))
            bonesOf[hold.muscle].insert(hold.bone), bones.insert(hold.bone);
    std::vector<BuildOrder> orders;
    std::vector<const Structure*> shown;
    // Walking through the structures again, rather than through the holds, orders a bone once even
    // when several muscles share it.
    for (const Structure& s : structures)
        for (const std::string& id : {s.id, s.id + "_CLONED"})
            if (bonesOf.count(id) || bones.count(id)) {
                BuildOrder& order = orders.emplace_back(OrderFor(s, *ShapeList::Instance().Find(id), {}));
                // Shapes that are there just as bones around a wanted one do without textures of
                // their own and take the shared one of their material, unless they have a colour.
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
        // The wanted shape comes first in the scene and alone sets the frame, so long bones don't
        // shrink it. The margin is 8 percent of the box's diagonal: 0.8 for a diagonal of 10.
        const Box box = scene[0].model->mesh.Bounds();
        const Box frame = box.Grown(0.08f * glm::length(box.Size()));
        WritePng(DrawViews(scene, options, frame), std::filesystem::path(options.Get("sheet")) / (id + ".png"));
    }
    return 0;
}

}  // namespace sample
