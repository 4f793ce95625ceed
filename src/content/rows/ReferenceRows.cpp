/*
 * Reads the compact texts of the reference tables: the neighbours of a region by side, and the
 * name of a body system. A malformed neighbour text throws, whereas an unknown system is only
 * logged and becomes Unknown.
 */
#include "content/rows/ReferenceRows.h"

#include <stdexcept>

#include "engine/base/Log.h"
#include "engine/base/Text.h"

namespace atlas {

namespace {

// "0" is left, everything else right.
BodyObjectPosition SideOf(std::string_view text) {
    return text == "0" ? BodyObjectPosition::Left : BodyObjectPosition::Right;
}

}  // namespace

std::optional<Neighbours> RegionEntry::NeighbourMap() const {
    if (Neighbours.empty()) return std::nullopt;
    return Parse(Neighbours);
}

// "0:a_0,b;1:c_1": a group for each side, or a single one for a region in the middle.
Neighbours RegionEntry::Parse(std::string_view neighbours) {
    // The type needs its namespace, since the member of the same name hides it. "0:a_0,b;1:c_1"
    // ends as Left: a on the left, b in the center; Right: c on the right.
    atlas::Neighbours result;
    const std::vector<std::string> groups = engine::Split(neighbours, ";");
    for (const std::string& group : groups) {
        const std::vector<std::string> parts = engine::Split(group, ":");
        // Guards parts[1] below; even a single group needs its ":".
        if (parts.size() < 2) throw std::invalid_argument("The neighbours \"" + group + "\" of a region have no side");
        // The side of an only group is not read: "0:a" is filed under Center.
        const BodyObjectPosition side = groups.size() == 1 ? BodyObjectPosition::Center : SideOf(parts[0]);
        // emplace keeps the first entry and reports the second, so a repeated side cannot
        // overwrite silently.
        if (!result.NeighbourList.emplace(side, ParseNeighbourList(parts[1])).second)
            throw std::invalid_argument("The neighbours \"" + std::string(neighbours) + "\" say the same side twice");
    }
    return result;
}

std::vector<Neighbour> RegionEntry::ParseNeighbourList(std::string_view list) {
    std::vector<Neighbour> neighbours;
    for (const std::string& item : engine::Split(list, ",")) {
        // A name without "_" belongs to a region in the middle.
        const std::vector<std::string> parts = engine::Split(item, "_");
        neighbours.push_back({parts[0], parts.size() > 1 ? SideOf(parts[1]) : BodyObjectPosition::Center});
    }
    return neighbours;
}

BodySystemsType BodySystemExtension::SystemEnum() const {
    if (SystemValue.empty()) return BodySystemsType::Unknown;
    if (const auto system = engine::EnumFromName<BodySystemsType>(engine::Trim(SystemValue))) return *system;
    engine::LogError(SystemValue + " system does not exist.");
    return BodySystemsType::Unknown;
}

}  // namespace atlas
