// Which hierarchy levels of each body system are shown.
#pragma once

#include <memory>
#include <span>
#include <string_view>
#include <vector>

#include "common/BodySystems.h"
#include "engine/base/OrderedMap.h"

namespace atlas {

class BodySystemVisibility {
public:
    BodySystemVisibility(BodySystemsType bodySystemType, std::vector<int> visibleLevels)
        : BodySystemType(bodySystemType), VisibleLevels(std::move(visibleLevels)) {}

    const BodySystemsType BodySystemType;
    const std::vector<int> VisibleLevels;  // from 1; in the order given

    // Asks that every level be applied again at the next change. All states that hold this entry share the flag.
    bool NeedsRefreshing() const { return _needsRefreshing; }
    void SetNeedsRefreshing(bool needs) { _needsRefreshing = needs; }

    bool Equals(const BodySystemVisibility& other, bool compareRefresh = false) const;

private:
    bool _needsRefreshing = false;
};

// A value: every change gives a new state; unchanged entries are shared.
class BodySystemVisibilityState {
public:
    using Entry = std::shared_ptr<BodySystemVisibility>;
    using Entries = engine::OrderedMap<BodySystemsType, Entry>;

    // The systems that the layer controls offer.
    static std::span<const BodySystemsType> ListForControl();
    // The whole of one system and nothing else.
    static std::shared_ptr<const BodySystemVisibilityState> GetDefault(
        BodySystemsType shown = BodySystemsType::Skeletal);

    explicit BodySystemVisibilityState(Entries entries) : _bodySystemsVisibility(std::move(entries)) {}

    // A system without an entry is logged and has no visible levels.
    Entry Get(BodySystemsType system) const;
    std::vector<int> GetVisibleLevels(BodySystemsType system) const;
    std::shared_ptr<const BodySystemVisibilityState> ChangeLevels(BodySystemsType system,
                                                                  std::vector<int> levels) const;
    // Throws std::out_of_range for a system without an entry.
    std::shared_ptr<const BodySystemVisibilityState> SetForRefresh(BodySystemsType system, bool needsRefresh) const;
    // The other state's entries of this state's systems, where levels or refresh flag differ.
    std::vector<Entry> Difference(const BodySystemVisibilityState& other) const;
    std::vector<Entry> Values() const;
    void PrintDebug(std::string_view prefix) const;

private:
    Entries _bodySystemsVisibility;
};

}  // namespace atlas
