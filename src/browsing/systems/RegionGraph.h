// Which patches of the body's surface stand for which region, and which of them touch.
#pragma once

#include <set>
#include <vector>

#include "body/filters/Region.h"
#include "state/ModelObjects.h"

namespace atlas {

struct RegionNode {
    ModelObjectPtr Model;
    RegionPtr Region;
    std::vector<const RegionNode*> Neighbours;  // as the content names them, which need not be mutual

    bool Selected() const;  // its region is locked
};

class RegionGraph {
public:
    // Patches without a region are left out.
    RegionGraph(const ModelObjectList& patches, const std::vector<RegionPtr>& regions);
    RegionGraph(const RegionGraph&) = delete;  // the nodes point at each other
    RegionGraph& operator=(const RegionGraph&) = delete;

    const std::vector<RegionNode>& Nodes() const { return _nodes; }
    const RegionNode* Find(const ModelObjectPtr& patch) const;
    // The neighbours of everything that is locked.
    std::set<const RegionNode*> NearLocked() const;
    // Whether the other locked regions stay one area without this one, and it belongs to that area.
    bool AreAllPathsConnected(const RegionNode& node) const;
    // The start, and what can be reached from it over locked regions.
    static std::set<const RegionNode*> DFSAllConnected(const RegionNode& start, const RegionNode& ignore);

private:
    void AddNeighbours(RegionNode& node, const Region& region, const std::vector<RegionPtr>& regions);

    std::vector<RegionNode> _nodes;
};

}  // namespace atlas
