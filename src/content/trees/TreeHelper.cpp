#include "content/trees/TreeHelper.h"

#include "engine/base/Log.h"

namespace atlas {

namespace {

// Rows by what they show. Of several that show the same the first one counts.
using Places = std::unordered_map<const TreeNode*, int, SameRowHash, SameRow>;

// Whether a list has the row, in whatever state. A description is no state of the row that it describes.
bool HasInAnyState(const Places& places, const TreeNode& row) {
    return std::any_of(places.begin(), places.end(), [&](const auto& entry) {
        const TreeNode& other = *entry.first;
        return other.State != TreeNode::VisibleState::Description && other.EqualsContent(row.Content().get());
    });
}

// The places in a list of those of its rows that `other` lacks. An ignored row stays in its place, if it has one there.
std::set<int> PlacesMissingIn(const Places& other, const Places& places, const TreeNodeList& ignored) {
    std::set<int> missing;
    for (const auto& [row, place] : places) {
        if (other.contains(row)) continue;
        const bool isIgnored = std::any_of(ignored.begin(), ignored.end(),
                                           [&row = row](const TreeNode* entry) { return entry->Equals(row); });
        if (!isIgnored || !HasInAnyState(other, *row)) missing.insert(place);
    }
    return missing;
}

}  // namespace

RowDelta DeltaOfRows(const TreeNodeList& oldRows, const TreeNodeList& newRows, const TreeNodeList& rowsToRemove,
                     const TreeNodeList& ignored) {
    const std::unordered_set<const TreeNode*, SameRowHash, SameRow> toRemove(rowsToRemove.begin(), rowsToRemove.end());
    Places oldPlaces;
    for (std::size_t i = 0; i < oldRows.size(); ++i) oldPlaces.emplace(oldRows[i], static_cast<int>(i));
    Places newPlaces;
    for (std::size_t i = 0; i < newRows.size(); ++i) {
        const TreeNode* row = newRows[i];
        if (toRemove.contains(row)) continue;
        if (!newPlaces.emplace(row, static_cast<int>(i)).second)
            engine::LogInfo(engine::Format("delta indices REPEAT: {0} {1}", row->Content() ? row->Content()->DbId : 0,
                                           row->GetName()));
    }
    return {PlacesMissingIn(newPlaces, oldPlaces, ignored), PlacesMissingIn(oldPlaces, newPlaces, ignored)};
}

}  // namespace atlas
