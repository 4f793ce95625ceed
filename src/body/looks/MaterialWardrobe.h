// Keeps the materials that structures wear in a display state, so that all structures in the same state share them.
#pragma once

#include <memory>
#include <string>
#include <unordered_map>

#include "body/looks/MaterialLoader.h"
#include "engine/base/Color.h"

namespace atlas {

class MaterialWardrobe {
public:
    using MaterialPtr = std::shared_ptr<engine::Material>;

    // All that tells one such material from another.
    struct Look {
        MaterialLoader::MaterialType type;
        BodySystemsType system;
        std::string texture;
        MaterialPtr own;  // what the structure wears by itself, where the look depends on that
        engine::Color tint = engine::Clear;
        bool isTwoSided = false;
        bool isPassing = false;  // is forgotten when nobody wears it any more: the user's colours, and what flickers
        int turn = 0;            // in which it is drawn, later than others that are seen through
        bool operator==(const Look&) const = default;
    };

    // Makes it at the first call. May give none.
    template <class Make>
    MaterialPtr Get(const Look& look, Make make) {
        Entry& entry = _entries[look];
        MaterialPtr material = entry.worn.lock();
        if (material) return material;
        material = make();
        entry.worn = material;
        if (look.isPassing)
            ForgetUnworn();
        else
            entry.kept = material;
        return material;
    }
    void Clear() { _entries.clear(); }

private:
    struct Entry {
        std::weak_ptr<engine::Material> worn;
        MaterialPtr kept;
    };
    struct Hash {
        std::size_t operator()(const Look& look) const;
    };
    void ForgetUnworn();

    std::unordered_map<Look, Entry, Hash> _entries;
    std::size_t _forgetAt = 256;  // entries
};

}  // namespace atlas
