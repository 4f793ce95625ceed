#include <algorithm>
#include <nlohmann/json.hpp>

#include "database/Tables.h"

namespace sample {

namespace {

// The regions of the isolation list, by the patches of skin that belong to them.
std::string IsolationRegions(const std::vector<std::string>& regions) {
    static const std::vector<std::pair<std::string, std::vector<std::string>>> known = {
        {"head and neck", {"head", "neck"}},
        {"abdomen", {"abdomen"}},
        {"back", {"back"}},
        {"thorax", {"thorax"}},
        {"lower limb", {"thigh", "leg", "foot"}},
        {"upper limb", {"shoulder", "arm", "forearm", "hand"}},
        {"pelvis", {"pelvis"}}};
    std::vector<std::string> found;
    for (const auto& [name, patches] : known)
        if (std::any_of(regions.begin(), regions.end(), [&, &patches = patches](const std::string& region) {
                return region == "all" || std::find(patches.begin(), patches.end(), region) != patches.end();
            }))
            found.push_back(name);
    return Joined(found);
}

// Ids of the groups around a structure, from the system inwards. The program leaves teeth out of the body's regions by
// this very word.
std::vector<std::string> Surroundings(const Entry& entry) {
    return {entry.system, Lower(entry.mainGroup), entry.material == "tooth" ? "teeth" : Lower(entry.subGroup), ""};
}

// Only what exists on both sides has one: the program looks for the counterpart, and adds the side to the name. A pair
// is modelled on the left.
std::string Position(const Entry& entry) { return entry.IsPaired() ? "left" : "center"; }

bool Borrows(const Atlas& atlas, const Entry& entry, const BodySystem& system) {
    return std::any_of(atlas.extensions.begin(), atlas.extensions.end(), [&](const TableRow& extension) {
        return extension.at("system") == system.enumerator && extension.at("structure") == entry.id;
    });
}

std::vector<std::string> Objects(const Entry& entry) {
    if (entry.IsPaired()) return {entry.id, entry.id + "_CLONED"};
    return {entry.id};
}

}  // namespace

void WriteHierarchyTables(SqliteFile& file, const Atlas& atlas, const Places& places) {
    for (const BodySystem& system : BodySystems()) {
        if (!system.hierarchy) continue;
        const std::string name = system.name;
        file.Table(
            system.hierarchy,
            // The defaults are for rows that are written by hand, into a copy made by blank.sh.
            "id INTEGER PRIMARY KEY, object_id TEXT, system TEXT DEFAULT '', clone INTEGER DEFAULT 0, "
            "position TEXT DEFAULT 'center', level INTEGER DEFAULT 1, body_region TEXT, hierarchy1 TEXT DEFAULT '', "
            "hierarchy2 TEXT DEFAULT '', hierarchy3 TEXT DEFAULT '', hierarchy4 TEXT DEFAULT '', modified TEXT, "
            "material TEXT, texture TEXT, tabrelo_page TEXT, pivot TEXT, hit_normal TEXT, body_rotation TEXT");
        int id = 0;
        for (const Entry& entry : atlas.entries) {
            if (name == "sensory" ? !Borrows(atlas, entry, system) : entry.system != name) continue;
            const std::vector<std::string> around = Surroundings(entry);
            const Places::Place focus = places.Focus(entry);
            file.Row({++id, entry.id, name, int(entry.IsPaired()), Position(entry), entry.level,
                      OrNull(IsolationRegions(entry.regions)), around[0], around[1], around[2], around[3], nullptr,
                      entry.material, entry.texture, nullptr, OrNull(focus.position), OrNull(focus.normal),
                      OrNull(focus.bodyRotation)});
        }
    }
    // The groups of bones are regions of the model scene.
    file.Table("hierarchy_body_region",
               "id INTEGER PRIMARY KEY, system TEXT, body_region_id TEXT, latin TEXT, en TEXT");
    int id = 0;
    for (const Group& group : atlas.groups) {
        const bool isTeeth = group.subGroup == "Upper teeth" || group.subGroup == "Lower teeth";
        if (group.system == "skeletal" && !isTeeth)
            file.Row({++id, "skeletal", Lower(group.English()), group.latin, group.English()});
    }
}

std::string HierarchyData(const Atlas& atlas) {
    nlohmann::ordered_json systems = nlohmann::ordered_json::array();
    for (const BodySystem& system : BodySystems()) {
        if (!system.content) continue;
        const std::vector<OutlineRow> rows = OutlineOf(atlas, system.name);
        nlohmann::ordered_json groups = nlohmann::ordered_json::array();
        for (const OutlineRow& group : rows) {
            if (group.entry || !group.hasChildren) continue;
            std::vector<std::string> objects;
            for (const OutlineRow& row : rows) {
                if (!row.entry || !row.IsBelow(group)) continue;
                for (const std::string& object : Objects(*row.entry))
                    if (std::find(objects.begin(), objects.end(), object) == objects.end()) objects.push_back(object);
            }
            groups.push_back({{"ContentDbId", group.id}, {"ModelObjects", objects}});
        }
        if (!groups.empty()) systems.push_back({{"BodySystemType", system.type}, {"HierarchyData", groups}});
    }
    return nlohmann::ordered_json{{"SystemsHierarchyData", systems}}.dump(1);
}

}  // namespace sample
