// Maps and sets that are walked in the order of insertion. A replaced value keeps its place; erasing keeps the order.
#pragma once

#include <functional>
#include <string>
#include <string_view>

#include <tsl/ordered_map.h>
#include <tsl/ordered_set.h>

namespace engine {

// Looks texts up by string_view and literals too, without making a string.
struct TextHash {
    using is_transparent = void;
    std::size_t operator()(std::string_view text) const { return std::hash<std::string_view>()(text); }
};

namespace ordered_detail {
template <class Key>
struct Traits {
    using Hash = std::hash<Key>;
    using Equal = std::equal_to<Key>;
};
template <>
struct Traits<std::string> {
    using Hash = TextHash;
    using Equal = std::equal_to<>;
};
}  // namespace ordered_detail

template <class Key, class Value, class Hash = typename ordered_detail::Traits<Key>::Hash,
          class Equal = typename ordered_detail::Traits<Key>::Equal>
using OrderedMap = tsl::ordered_map<Key, Value, Hash, Equal>;

template <class Key, class Hash = typename ordered_detail::Traits<Key>::Hash,
          class Equal = typename ordered_detail::Traits<Key>::Equal>
using OrderedSet = tsl::ordered_set<Key, Hash, Equal>;

}  // namespace engine
