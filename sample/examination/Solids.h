// The solids of the finished body, by the names that the tables of courses and relations use.
#pragma once

#include <mutex>
#include <set>

#include "output/Structures.h"
#include "sculpt/Build.h"
#include "sculpt/Solid.h"

namespace sample {

// "femur: Caput femoris", "ren_r": a structure, perhaps one of its parts, perhaps only the one of one side.
struct Named {
    std::string id, part;
    char side = 0;  // 'l', 'r'; 0: both
    std::string Text() const;
};
Named ReadNamed(const std::string& text);

// A structure on one side of the body. What is not paired has only a left one.
struct Placed {
    const Structure* structure;
    char side;
    std::string Id() const { return structure->id + (side == 'r' ? "_CLONED" : ""); }
};

class Solids {
public:
    // `examined`: what the faults are wanted of; all others are there to measure these by.
    Solids(const std::vector<Structure>& structures, const std::vector<const Model*>& models,
           std::set<std::string> examined, const std::filesystem::path& tables);

    const std::vector<Structure>& Structures() const { return _structures; }
    bool Has(const std::string& id) const { return _models.count(id) > 0; }
    bool IsPaired(const std::string& id) const { return _paired.count(id) > 0; }
    bool IsOneSided(const std::string& id) const { return _oneSided.count(id) > 0; }
    // Whether the right half of the body has it, or its counterpart, as the left one does.
    bool IsSymmetric(const std::string& id) const;
    bool IsExamined(const Structure& structure) const { return _examined.count(structure.id) > 0; }
    bool HasOwnRight(const std::string& id) const { return _models.count(id + "_CLONED") > 0; }
    // `side`: 'l', 'r', or 'b' for both as one; what is not paired is the same on every side.
    const Solid& Of(const Named& named, char side) const;
    const Solid& Of(const Placed& placed) const { return Of({placed.structure->id}, placed.side); }

    // Those that match these names, both sides of the body, with their solids made.
    std::vector<Placed> All(const std::string& names) const;
    // Two right ones that are the left ones' mirror images lie to each other as those do.
    bool IsMirrored(const Placed& one, const Placed& other) const;

private:
    struct Lazy {
        std::once_flag once;
        std::unique_ptr<Solid> solid;
    };
    std::vector<Solid::Triangle> Triangles(const Named& named, char side) const;
    std::vector<Solid::Triangle> PartOf(const Model& model, const std::string& part) const;

    const std::vector<Structure>& _structures;
    std::map<std::string, const Model*> _models;
    std::set<std::string> _paired, _oneSided, _examined;
    std::map<std::pair<std::string, std::string>, Vec> _pins;  // landmarks by structure and name, in shares of its box
    mutable std::mutex _lock;
    mutable std::map<std::string, Lazy> _solids;
};

}  // namespace sample
