// What loading a table gives: its rows, filed by everything that they are looked up by. Walking a map gives the order
// of the table.
#pragma once

#include <string>
#include <vector>

#include "content/rows/HierarchyIO.h"
#include "content/rows/ReferenceRows.h"
#include "engine/base/OrderedMap.h"

namespace atlas {

// A body system's content.
struct ContentMaps {
    engine::OrderedMap<int, ContentPtr> dbidToObject;
    engine::OrderedMap<std::string, ContentList> mainGroupToObjects;
    engine::OrderedMap<std::string, std::string> objectIdToMainGroup;
    engine::OrderedMap<std::string, ContentPtr> objectIdToContentObject;
    engine::OrderedMap<std::string, ContentPtr> mainGroupToMainGroupObject;  // the row that stands for the group
    engine::OrderedMap<std::string, ContentList> masterObjectToObjects;
};

// The bones, their areas and groups.
struct SkeletalPartMaps {
    engine::OrderedMap<int, SkeletalPartPtr> dbidToPart;
    engine::OrderedMap<std::string, SkeletalPartList> perMainGroup;
    engine::OrderedMap<std::string, SkeletalPartPtr> mainGroups;
    engine::OrderedMap<std::string, SkeletalPartPtr> subGroups;
    engine::OrderedMap<std::string, SkeletalPartPtr> bones;  // by object id
};
using SkeletalPartsPerBone = engine::OrderedMap<std::string, SkeletalPartList>;

struct HierarchyIOMaps {
    engine::OrderedMap<std::string, HierarchyIOList> perBone;
    engine::OrderedMap<std::string, HierarchyIOList> perMuscle;
};

struct BodySystemExtensionMaps {
    engine::OrderedMap<BodySystemsType, std::vector<BodySystemExtension>> perSystem;
    engine::OrderedMap<std::string, std::vector<BodySystemExtension>> perObjectId;
};

// The value of a key, or an empty one for a key that the map lacks.
template <class Map, class Key>
const typename Map::mapped_type& ValueIn(const Map& map, const Key& key) {
    static const typename Map::mapped_type none{};
    const auto found = map.find(key);
    return found == map.end() ? none : found->second;
}

}  // namespace atlas
