// Operations on enumerations whose values are sets of bits.
#pragma once

#include <algorithm>
#include <cstdint>
#include <type_traits>
#include <vector>

#include <boost/describe.hpp>

namespace atlas {

template <class Enum>
constexpr std::uint64_t Bits(Enum value) {
    return static_cast<std::uint64_t>(static_cast<std::int64_t>(value));
}

// A zero flag is always set.
template <class Enum>
constexpr bool IsFlagSet(Enum value, Enum flag) {
    return (Bits(value) & Bits(flag)) == Bits(flag);
}

template <class Enum>
constexpr Enum SetFlags(Enum value, Enum flags, bool on = true) {
    return static_cast<Enum>(on ? Bits(value) | Bits(flags) : Bits(value) & ~Bits(flags));
}

template <class Enum>
constexpr Enum ClearFlags(Enum value, Enum flags) {
    return SetFlags(value, flags, false);
}

template <class Enum>
constexpr Enum CombineFlags(const std::vector<Enum>& flags) {
    Enum all{};
    for (const Enum flag : flags) all = SetFlags(all, flag);
    return all;
}

// Every declared value that is set, in ascending order; one of value 0 always is.
template <class Enum>
std::vector<Enum> GetFlags(Enum value) {
    std::vector<Enum> flags;
    boost::mp11::mp_for_each<boost::describe::describe_enumerators<Enum>>([&](auto entry) {
        if (IsFlagSet(value, entry.value)) flags.push_back(entry.value);
    });
    std::sort(flags.begin(), flags.end(), [](Enum a, Enum b) { return Bits(a) < Bits(b); });
    return flags;
}

}  // namespace atlas
