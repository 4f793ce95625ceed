// sample_generator: makes the sample body and its content from the tables and shapes beside this file.
#include <fcntl.h>
#include <fnmatch.h>
#include <sys/file.h>
#include <unistd.h>

#include <algorithm>
#include <chrono>
#include <cstdio>
#include <cstring>
#include <fstream>
#include <iostream>
#include <set>
#include <sstream>

#include "body/surface/Skin.h"
#include "database/Database.h"
#include "materials/Materials.h"
#include "output/AreaTables.h"
#include "output/Scene.h"
#include "output/Structures.h"
#include "output/Surfaces.h"
#include "output/Textures.h"
#include "output/Wholeness.h"
#include "sculpt/LabelPoint.h"
#include "sculpt/Preview.h"

namespace sample {
namespace {

const char* Usage =
    R"(sample_generator --out DIR          writes the sample atlas (nothing to do when it is up to date; --force writes anyway)
    --content           only the content database, materials and their neighbours, for the body that is there
    --body              only the body
sample_generator --check            examines the body: tables that disagree, structures without a shape, areas too small
                                    to tap, labels that point beside their structures, torn or unsound surfaces, muscles
                                    that miss their bones, and whatever does not run or lie where the tables say
    --only PATTERNS     only what concerns these
sample_generator --preview FILE.png draws the body
    --only PATTERNS     structures or systems to show: 'femur', 'costa *', 'muscular', joined by ','
    --without PATTERNS  leaves these out
    --zoom PATTERNS     fills the picture with these
    --view NAME         front, back, left, right, top, bottom, or YAW,PITCH in degrees; several, side by side: front+left+20,30
    --size WxH          in pixels
    --parts, --surfaces, --attachments    the flat colours of the bones' areas
    --left              without the mirrored right side
    --times             how long every shape takes
    --skin              tells what sticks out of the skin, and where
    --clashes           tells which of the structures shown pierce each other, and where
sample_generator --sheet DIR        draws every muscle on the bones it holds on to, a picture each; with --view, --size
    --only PATTERNS     draws these structures instead, of any kind
    --alone             without the bones
Always: --tables DIR    the tables, when they are not where they were built from
)";

// Of the whole body, both sides counted.
constexpr size_t MostTriangles = 650000;

struct Options {
    std::map<std::string, std::string> values;
    bool Has(const std::string& name) const { return values.count(name) > 0; }
    std::string Get(const std::string& name, const std::string& otherwise = "") const {
        const auto it = values.find(name);
        return it == values.end() ? otherwise : it->second;
    }
};

Options ParseOptions(int count, char** arguments) {
    Options options;
    for (int i = 1; i < count; ++i) {
        if (std::strncmp(arguments[i], "--", 2) != 0)
            throw std::runtime_error(std::string("What is ") + arguments[i] + "?");
        const std::string name = arguments[i] + 2;
        const bool hasValue = i + 1 < count && std::strncmp(arguments[i + 1], "--", 2) != 0;
        options.values[name] = hasValue ? arguments[++i] : "";
    }
    return options;
}

bool Matches(const Structure& s, const std::string& patterns) {
    std::istringstream list(patterns);
    for (std::string p; std::getline(list, p, ',');)
        if (fnmatch(p.c_str(), s.id.c_str(), 0) == 0 || p == s.system) return true;
    return false;
}

// The areas of bones, organs and vessels; the muscles are told where they hold on.
AreaMaps ReadAllAreas(const std::filesystem::path& tables) {
    AreaMaps areas = ReadAreas(tables);
    SetHolds(HoldsIn(areas));
    return areas;
}

std::string ReadFile(const std::filesystem::path& file) {
    std::ifstream in(file, std::ios::binary);
    std::ostringstream text;
    text << in.rdbuf();
    return text.str();
}

BuildOrder OrderFor(const Structure& s, const Shape& shape, const AreaMaps& areas) {
    // The right one of a pair wears the textures of the left.
    const auto maps = areas.find(shape.id);
    const bool hasAreas = maps != areas.end();
    if (hasAreas && !s.HasOwnTexture()) throw std::runtime_error(s.id + " has areas, but no texture of its own");
    if (const Shape* right = ShapeList::Instance().Find(s.id + "_CLONED"); hasAreas && right && !right->copy)
        throw std::runtime_error(s.id + " has areas, but its right one has other triangles");
    const bool symmetric = s.side == "middle" && (s.system == "skeletal" || s.system == "generalanatomy");
    return {&shape,
            s.material,
            s.color,
            s.HasOwnTexture(),
            symmetric,
            hasAreas ? maps->second : std::vector<AreaMap>{},
            s.holes};
}

// What is measured of the structures that match, and what that takes.
struct Examined {
    std::vector<Statement> courses;
    std::set<std::string> wanted, needed;  // structures
};

Examined WhatToExamine(const std::vector<Structure>& structures, const AreaMaps& areas, const std::string& only,
                       const std::filesystem::path& tables) {
    Examined examined;
    std::set<std::string> known;
    for (const Structure& s : structures)
        if (ShapeList::Instance().Find(s.id)) known.insert(s.id);
    for (const Structure& s : structures)
        if (known.count(s.id) && Matches(s, only)) examined.wanted.insert(s.id);
    examined.needed = examined.wanted;
    for (const Hold& hold : HoldsIn(areas))
        if (examined.wanted.count(hold.muscle)) examined.needed.insert(hold.bone);
    for (const Statement& statement : ReadCourses(tables)) {
        const std::vector<Named> names = statement.Names();
        if (!std::ranges::all_of(names, [&](const Named& named) { return known.count(named.id) > 0; })) continue;
        if (!std::ranges::any_of(names, [&](const Named& named) { return examined.wanted.count(named.id) > 0; }))
            continue;
        examined.courses.push_back(statement);
        for (const Named& named : names) examined.needed.insert(named.id);
    }
    return examined;
}

// The shapes without their look. With `only`, those alone, and what they are measured by.
std::vector<Fault> FaultsOfShapes(const std::vector<Structure>& structures, const std::string& only,
                                  const std::filesystem::path& tables) {
    const AreaMaps areas = ReadAllAreas(tables);
    const Examined examined = WhatToExamine(structures, areas, only, tables);
    std::vector<BuildOrder> orders;
    for (const Structure& s : structures)
        for (const Shape* shape : {ShapeList::Instance().Find(s.id), ShapeList::Instance().Find(s.id + "_CLONED")})
            if (shape && examined.needed.count(s.id)) {
                BuildOrder& order = orders.emplace_back(OrderFor(s, *shape, areas));
                order.ownTextures = false, order.examined = s.system == "connective";
            }
    const std::vector<Model> models = BuildAll(orders, false);
    const Solids solids(structures, models, tables);
    std::vector<Fault> faults;
    for (const std::vector<Fault>& some : {AreasTooSmall(models), WhatIsTorn(structures, models), LabelsBeside(models),
                                           UnsoundSurfaces(structures, models), FalseCourses(examined.courses, solids),
                                           EmbeddedVessels(structures, examined.courses, solids)})
        std::ranges::copy_if(some, std::back_inserter(faults), [&](const Fault& fault) {
            return examined.wanted.count(fault.structure.substr(0, fault.structure.find("_CLONED"))) > 0 ||
                   examined.wanted.count(fault.other) > 0;
        });
    return faults;
}

int Check(const Options& options, const std::vector<Structure>& structures, const std::filesystem::path& tables) {
    std::vector<Fault> faults = FaultsOfShapes(structures, options.Get("only", "*"), tables);
    size_t triangles = 0;
    if (!options.Has("only")) {
        CheckTables(tables);
        std::map<std::string, size_t> bySystem;
        std::set<std::string> known;
        for (const Structure& s : structures) {
            known.insert(s.id), known.insert(s.id + "_CLONED");
            const Shape* shape = ShapeList::Instance().Find(s.id);
            if (!shape) faults.push_back({"no shape", s.id, s.id + " (" + s.system + ")"});
            if (shape) bySystem[s.system] += shape->triangles * (s.IsPaired() || s.IsTwin() ? 2 : 1);
        }
        for (const auto& [id, shape] : ShapeList::Instance().All())
            if (!known.count(id)) faults.push_back({"no structure", id, id});
        for (const auto& [system, count] : bySystem)
            triangles += count, std::printf("%8zu triangles  %s\n", count, system.c_str());
        std::printf("%8zu triangles in all, of %zu\n", triangles, MostTriangles);
    }
    Print(faults, SAMPLE_SOURCES "/body");
    std::printf("\n%zu faults\n", faults.size());
    return faults.empty() && triangles <= MostTriangles ? 0 : 1;
}

std::pair<float, float> Direction(const std::string& view) {
    static const std::map<std::string, std::pair<float, float>> known = {{"front", {0, 0}}, {"back", {180, 0}},
                                                                         {"left", {90, 0}}, {"right", {-90, 0}},
                                                                         {"top", {0, 89}},  {"bottom", {0, -89}}};
    if (const auto it = known.find(view); it != known.end()) return it->second;
    float yaw, pitch;
    if (std::sscanf(view.c_str(), "%f,%f", &yaw, &pitch) != 2) throw std::runtime_error("There is no view " + view);
    return {yaw, pitch};
}

void TellWhatSticksOut(const std::vector<Model>& models) {
    for (const Model& model : models) {
        float most = 0;
        Vec where(0);
        for (Vec p : model.mesh.positions)
            if (const float out = Skin()(p); out > most) most = out, where = p;
        if (most > 0)
            std::printf("%4.1f cm out of the skin at %.1f, %.1f, %.1f: %s\n", most, where.x, where.y, where.z,
                        model.id.c_str());
    }
}

// Neighbours that touch are no clash.
void TellWhatPierces(const std::vector<Model>& models) {
    constexpr float Touching = 0.2f;
    for (const Model& model : models)
        for (const Model& other : models) {
            const Field& body = FieldOf(other.id);
            const Box box = body.Node()->Bounds();
            float most = 0;
            Vec where(0);
            for (Vec p : model.mesh.positions)
                if (&model != &other && glm::all(glm::greaterThan(p, box.low)) &&
                    glm::all(glm::lessThan(p, box.high)) && -body(p) > most)
                    most = -body(p), where = p;
            if (most > Touching)
                std::printf("%4.1f cm inside %s at %.1f, %.1f, %.1f: %s\n", most, other.id.c_str(), where.x, where.y,
                            where.z, model.id.c_str());
        }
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

int Preview(const Options& options, const std::vector<Structure>& structures, const std::filesystem::path& tables) {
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
    if (orders.empty()) throw std::runtime_error("No shape matches");
    const std::vector<Model> models = BuildAll(orders, options.Has("times"));
    for (const Fault& fault : AreasTooSmall(models)) std::cout << fault.kind << ": " << fault.what << "\n";
    if (options.Has("skin")) TellWhatSticksOut(models);
    if (options.Has("clashes")) TellWhatPierces(models);
    std::vector<PreviewItem> items;
    Box frame;
    size_t triangles = 0;
    std::map<std::string, Picture> shared;
    for (size_t i = 0; i < models.size(); ++i) {
        const auto [structure, mirrored] = shown[i];
        PreviewItem item = ItemOf(models[i], orders[i], *structure, shared);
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
    std::map<std::string, std::set<std::string>> bonesOf;  // by what is drawn
    std::set<std::string> bones;
    for (const Structure& s : structures)
        for (const std::string& id : {s.id, s.id + "_CLONED"})
            if (ShapeList::Instance().Find(id) && Matches(s, options.Get("only", "muscular"))) bonesOf[id];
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

// A number for the contents of these files and folders.
std::string Fingerprint(const std::vector<std::filesystem::path>& places) {
    uint64_t hash = 1469598103934665603ull;
    const auto add = [&](const std::string& bytes) {
        for (unsigned char c : bytes) hash = (hash ^ c) * 1099511628211ull;
    };
    std::vector<std::filesystem::path> files;
    for (const auto& place : places) {
        if (!std::filesystem::is_directory(place))
            files.push_back(place);
        else
            for (const auto& entry : std::filesystem::recursive_directory_iterator(place))
                if (entry.is_regular_file() && entry.path().extension() != ".md") files.push_back(entry.path());
    }
    std::sort(files.begin(), files.end());
    for (const auto& file : files) add(file.filename().string()), add(ReadFile(file));
    char text[32];
    std::snprintf(text, sizeof text, "%016llx", static_cast<unsigned long long>(hash));
    return text;
}

// What the body depends on: its texts are no reason to model it again.
std::vector<std::filesystem::path> BodySources(const std::filesystem::path& tables) {
    const std::filesystem::path sources = SAMPLE_SOURCES;
    return {sources / "main.cpp",      sources / "body",         sources / "output",   sources / "sculpt",
            tables / "structures.tsv", tables / "materials.tsv", tables / "parts.tsv", tables / "attachments.tsv"};
}

// Two builds of one source tree write to the same place: the second waits, and finds the work done.
class OnlyOne {
public:
    explicit OnlyOne(const std::filesystem::path& file)
        : _file(open(file.c_str(), O_RDWR | O_CREAT | O_CLOEXEC, 0644)) {
        if (_file < 0 || flock(_file, LOCK_EX) != 0) throw std::runtime_error("Cannot lock " + file.string());
    }
    ~OnlyOne() { close(_file); }
    OnlyOne(const OnlyOne&) = delete;

private:
    int _file;
};

int Write(const Options& options, const std::vector<Structure>& structures, const std::filesystem::path& tables) {
    const std::filesystem::path out = options.Get("out"), stamp = out / "fingerprint";
    std::filesystem::create_directories(out);
    const OnlyOne lock(out / "lock");
    const std::string fingerprint = Fingerprint(BodySources(tables));
    if (!options.Has("force") && ReadFile(stamp) == fingerprint) return 0;
    std::filesystem::remove(stamp);
    const auto begin = std::chrono::steady_clock::now();
    std::printf("Making the sample body\n"), std::fflush(stdout);

    const AreaMaps areas = ReadAllAreas(tables);
    std::vector<BuildOrder> orders;
    std::vector<SceneObject> objects;
    std::vector<std::pair<size_t, size_t>> places;  // of the model and of the right side's, in `orders`
    constexpr size_t None = ~size_t(0);
    const auto order = [&](const Structure& s, const std::string& id) {
        const Shape* shape = ShapeList::Instance().Find(id);
        if (!shape || shape->copy) return None;  // that is the left one at another place
        orders.push_back(OrderFor(s, *shape, areas));
        return orders.size() - 1;
    };
    for (const Structure& s : structures) {
        const size_t left = order(s, s.id);
        places.push_back({left, s.IsPaired() ? order(s, s.id + "_CLONED") : None});
    }
    const std::vector<Model> models = BuildAll(orders, options.Has("times"));
    std::string tooSmall;
    for (const Fault& fault : AreasTooSmall(models)) tooSmall += "\n" + fault.kind + ": " + fault.what;
    if (!tooSmall.empty()) throw std::runtime_error(tooSmall);
    for (size_t i = 0; i < structures.size(); ++i) {
        const auto [left, right] = places[i];
        objects.push_back(
            {&structures[i], left == None ? nullptr : &models[left], right == None ? nullptr : &models[right]});
    }
    WriteScene(objects, tables, out / "Models" / "main_scene.glb");
    WriteTextures(objects, out);
    WriteAreaPins(models, out);

    std::ofstream(stamp) << fingerprint;
    std::printf("%zu shapes in %.1f s\n", models.size(),
                std::chrono::duration<double>(std::chrono::steady_clock::now() - begin).count());
    return 0;
}

// The content database, the materials and their neighbours; they take a moment and follow the body that is there.
int WriteContent(const Options& options, const std::filesystem::path& tables) {
    const std::filesystem::path out = options.Get("out"), stamp = out / "content fingerprint";
    std::filesystem::create_directories(out);
    const OnlyOne lock(out / "lock");
    const std::string fingerprint =
        Fingerprint({SAMPLE_SOURCES "/database", SAMPLE_SOURCES "/materials", tables, out / "fingerprint"});
    if (!options.Has("force") && ReadFile(stamp) == fingerprint) return 0;
    std::filesystem::remove(stamp);
    WriteDatabase(tables, out);
    WriteMaterials(tables, out);
    std::ofstream(stamp) << fingerprint;
    return 0;
}

int Run(const Options& options) {
    const std::filesystem::path tables = options.Get("tables", SAMPLE_TABLES);
    if (options.Has("check")) return Check(options, ReadStructures(tables), tables);
    if (options.Has("sheet")) return Sheet(options, ReadStructures(tables), tables);
    if (options.Has("preview")) return Preview(options, ReadStructures(tables), tables);
    if (options.Has("out") && !options.Has("content")) Write(options, ReadStructures(tables), tables);
    if (options.Has("out")) return options.Has("body") ? 0 : WriteContent(options, tables);
    std::cout << Usage;
    return 2;
}

}  // namespace
}  // namespace sample

int main(int count, char** arguments) {
    try {
        return sample::Run(sample::ParseOptions(count, arguments));
    } catch (const std::exception& fault) {
        std::cerr << "sample_generator: " << fault.what() << "\n";
        return 1;
    }
}
