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

class Solids {
public:
    Solids(const std::vector<Structure>& structures, const std::vector<Model>& models,
           const std::filesystem::path& tables);

    bool Has(const std::string& id) const { return _models.count(id) > 0; }
    bool IsPaired(const std::string& id) const { return _paired.count(id) > 0; }
    bool HasOwnRight(const std::string& id) const { return _models.count(id + "_CLONED") > 0; }
    // `side`: 'l', 'r', or 'b' for both as one; what is not paired is the same on every side.
    const Solid& Of(const Named& named, char side) const;

private:
    struct Lazy {
        std::once_flag once;
        std::unique_ptr<Solid> solid;
    };
    std::vector<Solid::Triangle> Triangles(const Named& named, char side) const;
    std::vector<Solid::Triangle> PartOf(const Model& model, const std::string& part) const;

    std::map<std::string, const Model*> _models;
    std::set<std::string> _paired;
    std::map<std::pair<std::string, std::string>, Vec> _pins;  // landmarks by structure and name, in shares of its box
    mutable std::mutex _lock;
    mutable std::map<std::string, Lazy> _solids;
};

}  // namespace sample
