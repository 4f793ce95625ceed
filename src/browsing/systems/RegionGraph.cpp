/*
 * Pairs patches of the body's surface with regions by name and side, links the pairs that the
 * content calls neighbours, and answers questions about the locked ones. The constructor works in
 * two passes, first every node and then the links, because links are plain pointers into the node
 * vector. The queries ask the lock state anew through RegionNode::Selected, so a graph once built
 * follows later locking and unlocking.
 */
#include "browsing/systems/RegionGraph.h"

#include "body/filters/RegionObjectDataManager.h"
#include "body/model/ModelObject.h"
#include "engine/base/Text.h"

namespace atlas {

namespace {

// A centre patch matches its name on any side, so a single patch can stand for both the left and
// the right region.
bool StandsFor(const ModelObject& patch, const Region& region) {
    return engine::EqualIgnoringCase(patch.GetNormalizedObjectId(), region.Entry.Name) &&
           (patch.BodyPosition() == region.Position || patch.BodyPosition() == BodyObjectPosition::Center);
}

std::vector<Neighbour> NeighboursOf(const Region& region) {
    std::optional<Neighbours> bySide = region.Entry.NeighbourMap();
    return bySide ? bySide->NeighbourList[region.Position] : std::vector<Neighbour>();
}

}  // namespace

bool RegionNode::Selected() const { return RegionObjectDataManager::Instance().IsRegionLocked(Region.get()); }

RegionGraph::RegionGraph(const ModelObjectList& patches, const std::vector<RegionPtr>& regions) {
    for (const ModelObjectPtr& patch : patches) {
        const auto first = std::ranges::find_if(regions, [&](const RegionPtr& it) { return StandsFor(*patch, *it); });
        // The node keeps only the first matching region in list order, and Selected asks about
        // that one alone.
        if (first != regions.end()) _nodes.push_back({patch, *first});
    }
    // Starts only when _nodes has stopped growing, since push_back could move the nodes and leave
    // the links dangling. It goes through every region the patch stands for, so a centre patch
    // gathers the neighbours of both sides.
    for (RegionNode& node : _nodes)
        for (const RegionPtr& region : regions)
            if (StandsFor(*node.Model, *region)) AddNeighbours(node, *region, regions);
}

void RegionGraph::AddNeighbours(RegionNode& node, const Region& region, const std::vector<RegionPtr>& regions) {
    for (const Neighbour& named : NeighboursOf(region)) {
        const auto neighbour = std::ranges::find_if(regions, [&](const RegionPtr& it) {
            return engine::EqualIgnoringCase(it->Entry.Name, named.Name) && it->Position == named.Position;
        });
        if (neighbour == regions.end()) continue;
        // The same node can be added twice, for instance a centre patch named from both sides; the
        // queries collect into sets, which absorbs this.
        for (const RegionNode& other : _nodes)
            if (StandsFor(*other.Model, **neighbour)) node.Neighbours.push_back(&other);
    }
}

const RegionNode* RegionGraph::Find(const ModelObjectPtr& patch) const {
    const auto found = std::ranges::find(_nodes, patch, &RegionNode::Model);
    return found == _nodes.end() ? nullptr : &*found;
}

std::set<const RegionNode*> RegionGraph::NearLocked() const {
    std::set<const RegionNode*> near;
    for (const RegionNode& node : _nodes)
        if (node.Selected()) near.insert(node.Neighbours.begin(), node.Neighbours.end());
    return near;
}

bool RegionGraph::AreAllPathsConnected(const RegionNode& node) const {
    std::set<const RegionNode*> remaining;
    for (const RegionNode& other : _nodes)
        if (other.Selected() && &other != &node) remaining.insert(&other);
    // Links may run one way, so every locked node is tried as a start, including the one in
    // question. With A-B-C locked and linked mutually, leaving out C gives true, as A, B and C
    // each reach A and B; leaving out B gives false, as A no longer reaches C. With nothing locked
    // the answer is true.
    return std::ranges::all_of(_nodes, [&](const RegionNode& start) {
        return !start.Selected() || std::ranges::includes(DFSAllConnected(start, node), remaining);
    });
}

std::set<const RegionNode*> RegionGraph::DFSAllConnected(const RegionNode& start, const RegionNode& ignore) {
    std::set<const RegionNode*> visited;
    for (std::vector<const RegionNode*> stack{&start}; !stack.empty();) {
        const RegionNode* node = stack.back();
        stack.pop_back();
        // A node can wait on the stack several times; skipping the visited ones is what ends the
        // walk on cycles.
        if (!visited.insert(node).second) continue;
        for (const RegionNode* next : node->Neighbours)
            if (next->Selected() && next != &ignore) stack.push_back(next);
    }
    return visited;
}

}  // namespace atlas
