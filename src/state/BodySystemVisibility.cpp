/*
 * Builds and compares states that map each body system to a shared entry of visible levels. A
 * change copies the map of pointers and replaces one entry, so the older state keeps its levels.
 * The refresh flag is the exception: it lives in the entry itself and is seen through every state
 * that holds it. Difference then tells which entries have to be applied again.
 */
#include "state/BodySystemVisibility.h"

#include <numeric>
#include <stdexcept>

#include "engine/base/Log.h"
#include "engine/base/Text.h"
#include "engine/fields/Enums.h"
#include "state/StateServices.h"

namespace atlas {

// The order of the levels counts: 1, 2 and 2, 1 are not equal.
bool BodySystemVisibility::Equals(const BodySystemVisibility& other, bool compareRefresh) const {
    return BodySystemType == other.BodySystemType && VisibleLevels == other.VisibleLevels &&
           (!compareRefresh || _needsRefreshing == other._needsRefreshing);
}

std::span<const BodySystemsType> BodySystemVisibilityState::ListForControl() {
    using enum BodySystemsType;
    // Static, because the returned span only points to the array and has to outlive the call.
    static constexpr std::array systems{
        Skeletal,       SkeletalForamen, Connective, Muscular, Respiratory, Urogenital, Digestive, Integumentary,
        GeneralAnatomy, Arterial,        Venous,     Nervous,  Regions,     CNS,        Endocryn};
    return systems;
}

// With 4 levels the shown system gets 1, 2, 3, 4. The other listed systems get an entry without
// levels, so that later lookups find them. A system outside the list is not shown at all.
std::shared_ptr<const BodySystemVisibilityState> BodySystemVisibilityState::GetDefault(BodySystemsType shown) {
    Entries entries;
    for (const BodySystemsType system : ListForControl()) {
        std::vector<int> levels;
        if (system == shown) {
            levels.resize(static_cast<std::size_t>(StateServices::Current().numberOfLevels(system)));
            std::iota(levels.begin(), levels.end(), 1);
        }
        entries[system] = std::make_shared<BodySystemVisibility>(system, std::move(levels));
    }
    return std::make_shared<const BodySystemVisibilityState>(std::move(entries));
}

BodySystemVisibilityState::Entry BodySystemVisibilityState::Get(BodySystemsType system) const {
    const auto found = _bodySystemsVisibility.find(system);
    if (found != _bodySystemsVisibility.end()) return found->second;
    engine::LogError("Couldn't find visibility level object for: " + engine::EnumName(system));
    // This entry is not stored in the state, so a refresh flag set on it is lost to later lookups.
    return std::make_shared<BodySystemVisibility>(system, std::vector<int>());
}

std::vector<int> BodySystemVisibilityState::GetVisibleLevels(BodySystemsType system) const {
    const auto found = _bodySystemsVisibility.find(system);
    if (found != _bodySystemsVisibility.end()) return found->second->VisibleLevels;
    engine::LogError("Couldn't find visibility levels for: " + engine::EnumName(system));
    return {};
}

std::shared_ptr<const BodySystemVisibilityState> BodySystemVisibilityState::ChangeLevels(
    BodySystemsType system, std::vector<int> levels) const {
    Entries entries = _bodySystemsVisibility;
    // The new entry starts with its refresh flag off, and a system that had no entry gains one.
    entries[system] = std::make_shared<BodySystemVisibility>(system, std::move(levels));
    return std::make_shared<const BodySystemVisibilityState>(std::move(entries));
}

// Sets the flag in the shared entry, so this state shows it too and Difference between the two
// finds nothing. It takes effect at the next ChangeLevels: the fresh entry is unflagged, so it
// differs from the flagged one even with equal levels.
std::shared_ptr<const BodySystemVisibilityState> BodySystemVisibilityState::SetForRefresh(BodySystemsType system,
                                                                                          bool needsRefresh) const {
    _bodySystemsVisibility.at(system)->SetNeedsRefreshing(needsRefresh);
    return std::make_shared<const BodySystemVisibilityState>(_bodySystemsVisibility);
}

std::vector<BodySystemVisibilityState::Entry> BodySystemVisibilityState::Difference(
    const BodySystemVisibilityState& other) const {
    std::vector<Entry> changed;
    // A system that the other state lacks is compared as one without levels, and Get logs it.
    for (const auto& [system, entry] : _bodySystemsVisibility)
        if (const Entry theirs = other.Get(system); !entry->Equals(*theirs, true)) changed.push_back(theirs);
    return changed;
}

std::vector<BodySystemVisibilityState::Entry> BodySystemVisibilityState::Values() const {
    std::vector<Entry> values;
    for (const auto& [system, entry] : _bodySystemsVisibility) values.push_back(entry);
    return values;
}

void BodySystemVisibilityState::PrintDebug(std::string_view prefix) const {
    engine::LogInfo([&] {
        std::string text = std::string(prefix) + " ";
        for (const auto& [system, entry] : _bodySystemsVisibility) {
            std::vector<std::string> levels;
            for (const int level : entry->VisibleLevels) levels.push_back(std::to_string(level));
            text += engine::EnumName(system) + " " + engine::Join(levels, ",") + " \n";
        }
        return text;
    });
}

}  // namespace atlas
