#include "content/trees/TreeHelper.h"

#include "engine/base/Log.h"

namespace atlas {

namespace {

// Rows by what they show. Of several that show the same the first one counts.
using Places = std::unordered_map<const TreeNode*, int, SameRowHash, SameRow>;
using RowSet = std::unordered_set<const TreeNode*, SameRowHash, SameRow>;

// The places in a list of those of its rows that `other` lacks.
std::set<int> PlacesMissingIn(const RowSet& other, const Places& places, const TreeNodeList& ignored) {
    std::set<int> missing;
    for (const auto& [row, place] : places) {
        const auto isIgnored = [&row = row](const TreeNode* entry) { return entry->Equals(row); };
        if (!other.contains(row) && std::none_of(ignored.begin(), ignored.end(), isIgnored)) missing.insert(place);
    }
    return missing;
}

}  // namespace

RowDelta DeltaOfRows(const TreeNodeList& oldRows, const TreeNodeList& newRows, const TreeNodeList& rowsToRemove,
                     const TreeNodeList& ignored) {
    const RowSet toRemove(rowsToRemove.begin(), rowsToRemove.end());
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
    const RowSet before(oldRows.begin(), oldRows.end());
    RowSet after;
    for (const auto& [row, place] : newPlaces) after.insert(row);
    return {PlacesMissingIn(after, oldPlaces, ignored), PlacesMissingIn(before, newPlaces, ignored)};
}

}  // namespace atlas
