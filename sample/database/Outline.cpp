#include "database/Outline.h"

#include <algorithm>

namespace sample {

namespace {

// The shell's parts and surfaces are lists of their own; a bone's parts stand below the bone.
bool HasParts(const Group& group, const NamedPart& part) {
    return (group.subGroup == "Parts of the body" && part.kind == "part") ||
           (group.subGroup == "Regions of the body surface" && part.kind == "surface");
}

class Writer {
public:
    Writer(const Atlas& atlas, const std::string& system) : _atlas(atlas), _system(system) {}

    std::vector<OutlineRow> Write() {
        int number = 0;
        for (const Group& main : _atlas.groups)
            if (main.system == _system && main.IsMain() && HasMembers(main)) MainGroup(main, std::to_string(++number));
        return std::move(_rows);
    }

private:
    bool HasMembers(const Group& group) const {
        return std::any_of(_atlas.entries.begin(), _atlas.entries.end(), [&](const Entry& entry) {
            if (entry.system != _system || entry.mainGroup != group.mainGroup) return false;
            return group.IsMain() || entry.subGroup == group.subGroup ||
                   std::any_of(entry.parts.begin(), entry.parts.end(),
                               [&](const NamedPart& part) { return HasParts(group, part); });
        });
    }

    void MainGroup(const Group& main, const std::string& key) {
        Add(key, main, nullptr, nullptr, "");
        int number = 0;
        for (const Group& sub : _atlas.groups)
            if (sub.system == _system && sub.mainGroup == main.mainGroup && !sub.IsMain() && HasMembers(sub))
                SubGroup(sub, main, key + "." + std::to_string(++number));
    }

    void SubGroup(const Group& sub, const Group& main, const std::string& key) {
        Add(key, sub, nullptr, nullptr, main.latin);
        int number = 0;
        for (const Entry& entry : _atlas.entries) {
            if (entry.system != _system || entry.mainGroup != main.mainGroup) continue;
            for (const NamedPart& part : entry.parts)
                if (HasParts(sub, part)) Add(key + "." + std::to_string(++number), sub, &entry, &part, sub.latin);
            if (entry.subGroup == sub.subGroup) Structure(entry, sub, key + "." + std::to_string(++number));
        }
    }

    void Structure(const Entry& entry, const Group& sub, const std::string& key) {
        Add(key, sub, &entry, nullptr, sub.latin);
        if (_system != "skeletal") return;
        int number = 0;
        for (const NamedPart& part : entry.parts)
            Add(key + "." + std::to_string(++number), sub, &entry, &part, entry.latin);
    }

    void Add(const std::string& key, const Group& group, const Entry* entry, const NamedPart* part,
             const std::string& parentLatin) {
        _rows.push_back({int(_rows.size()) + 1, key, &group, entry, part, parentLatin});
    }

    const Atlas& _atlas;
    const std::string _system;
    std::vector<OutlineRow> _rows;
};

}  // namespace

std::vector<OutlineRow> OutlineOf(const Atlas& atlas, const std::string& system) {
    return Writer(atlas, system).Write();
}

}  // namespace sample
