// Tells which structures of the body each group of the content covers, on both sides. That takes long to work out, so
// it is made ahead of time and shipped as "db/HierarchyData".
#pragma once

#include <string>
#include <vector>

#include "body/model/ModelObject.h"
#include "content/rows/AbstractObjectContent.h"
#include "engine/base/OrderedMap.h"

namespace atlas {

// The file's form: structures by their ids, rows by theirs in the database.
struct HierarchyData {
    int ContentDbId = 0;
    std::vector<std::string> ModelObjects;
    bool operator==(const HierarchyData&) const = default;
};
BOOST_DESCRIBE_STRUCT(HierarchyData, (), (ContentDbId, ModelObjects))

struct SystemHierarchyData {
    BodySystemsType BodySystemType = BodySystemsType::Unknown;
    std::vector<atlas::HierarchyData> HierarchyData;
    bool operator==(const SystemHierarchyData&) const = default;
};
BOOST_DESCRIBE_STRUCT(SystemHierarchyData, (), (BodySystemType, HierarchyData))

struct AllSystemsHierarchyData {
    std::vector<SystemHierarchyData> SystemsHierarchyData;
    bool operator==(const AllSystemsHierarchyData&) const = default;
};
BOOST_DESCRIBE_STRUCT(AllSystemsHierarchyData, (), (SystemsHierarchyData))

class ModelsHierarchy {
public:
    static constexpr std::string_view LocalPath = "db/HierarchyData";

    struct SameContent {
        bool operator()(const ContentPtr& a, const ContentPtr& b) const { return a->Equals(*b); }
    };
    struct ContentHash {
        std::size_t operator()(const ContentPtr& content) const { return content->GetHashCode(); }
    };
    template <class Value>
    using ByContent = engine::OrderedMap<ContentPtr, Value, ContentHash, SameContent>;
    using Models = ByContent<ModelObjectList>;

    // Reads the file; without one there are no groups.
    void Preload();
    const Models& Data() const { return _data; }
    // The one sex of all structures of a group; Neutral when they differ or there are none.
    const ByContent<Sex>& SexLookup() const { return _sexes; }

    // Rows and structures that are no longer there are left out.
    static Models FromStored(const AllSystemsHierarchyData& stored);
    static AllSystemsHierarchyData ToStored(const Models& models);

private:
    Models _data;
    ByContent<Sex> _sexes;
};

}  // namespace atlas
