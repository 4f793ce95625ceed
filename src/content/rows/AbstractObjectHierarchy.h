// What the database knows of one structure of the model apart from its texts: its layer, material, side and regions,
// and how the camera looks at it.
#pragma once

#include <optional>
#include <string>
#include <string_view>
#include <vector>

#include "common/BodySystems.h"
#include "content/rows/IsolatedRegions.h"
#include "engine/base/Maths.h"
#include "engine/base/OrderedMap.h"

namespace atlas {

class AbstractObjectHierarchy {
public:
    static constexpr int MAXIMUM_HIERARCHIES = 4;

    explicit AbstractObjectHierarchy(BodySystemsType system) : _system(system) {}
    BodySystemsType GetBodySystem() const { return _system; }

    int DbId = 0;
    std::string ModelObjectId;  // in lower case; a mirrored copy shares the row
    std::string SystemId;
    bool Clone = false;  // there is a mirrored copy on the other side
    int Level = 0;       // the layer within the system, from 1
    std::string Material;
    std::string Texture;
    std::string TabreloPage;
    // Absent until somebody has authored them.
    std::optional<engine::Vector3> Pivot;
    std::optional<engine::Vector3> HitNormal;
    std::optional<engine::Vector3> BodyRotation;
    std::vector<std::string> HierarchiesList;  // the regions that contain the structure, from the widest

    int IsolatedRegions() const { return _isolatedRegions; }  // bits of IsolatedRegionEnum
    void SetIsolatedRegion(IsolatedRegionEnum region) { _isolatedRegions |= static_cast<int>(region); }
    void SetIsolatedRegion(std::string_view list) { _isolatedRegions = IsolatedRegionHelper::GetIsolatedRegion(list); }
    BodyObjectPosition BodyPosition() const { return _bodyPosition; }
    void SetBodyPosition(std::string_view text);  // "left", "right"; anything else is the centre
    bool IsPartOfBodyRegion(std::string_view bodyRegionId) const;

private:
    BodySystemsType _system;
    int _isolatedRegions = 0;
    BodyObjectPosition _bodyPosition = BodyObjectPosition::Unknown;
};

// By the structure's id in lower case. Rows keep their place in memory.
using ObjectHierarchies = engine::OrderedMap<std::string, AbstractObjectHierarchy>;

}  // namespace atlas
