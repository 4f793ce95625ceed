#include "body/looks/MaterialWardrobe.h"

#include <boost/functional/hash.hpp>

namespace atlas {

std::size_t MaterialWardrobe::Hash::operator()(const Look& look) const {
    std::size_t hash = std::hash<std::string>()(look.texture);
    boost::hash_combine(hash, static_cast<int>(look.type));
    boost::hash_combine(hash, static_cast<int>(look.system));
    boost::hash_combine(hash, look.own.get());
    boost::hash_combine(hash, look.isTwoSided);
    boost::hash_combine(hash, look.turn);
    boost::hash_combine(hash, look.tint.r + 3 * look.tint.g + 7 * look.tint.b);
    return hash;
}

// Now and then, so that a colour that is being chosen leaves no trail of materials.
void MaterialWardrobe::ForgetUnworn() {
    if (_entries.size() < _forgetAt) return;
    std::erase_if(_entries, [](const auto& entry) { return entry.second.worn.expired(); });
    _forgetAt = std::max<std::size_t>(256, 2 * _entries.size());
}

}  // namespace atlas
