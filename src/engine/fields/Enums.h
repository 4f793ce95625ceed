// Enumerators by name. An enum is described where it stands, with Boost.Describe:
//
//     enum class Side { Left = 1, Right = 2 };
//     BOOST_DESCRIBE_ENUM(Side, Left, Right)         // BOOST_DESCRIBE_NESTED_ENUM inside a class
//
// What its names cannot say is told by a function beside it (a friend inside a class):
//
//     inline EnumMarks MarksOf(Side) { return {.storedName = "App.Side"}; }
#pragma once

#include <cstdint>
#include <optional>
#include <string>
#include <string_view>
#include <utility>
#include <vector>

#include <boost/describe.hpp>
#include <boost/mp11.hpp>

namespace engine {

struct EnumMarks {
    std::string_view storedName;  // in binary files; the enum's own name when empty
};

// What the program knows about an enum at run time.
class EnumInfo {
public:
    struct Enumerator {
        std::string_view name;
        std::int64_t value;
    };

    template <class E>
    static const EnumInfo& Of();

    const std::vector<Enumerator>& Enumerators() const { return _enumerators; }  // by value, negative ones last
    std::string_view StoredName() const { return _marks.storedName; }
    std::string NameOf(std::int64_t value) const;                      // a value without a name reads as its number
    std::optional<std::int64_t> ValueOf(std::string_view name) const;  // exact case; also a decimal number

private:
    EnumInfo(std::vector<Enumerator> enumerators, EnumMarks marks);

    std::vector<Enumerator> _enumerators;
    EnumMarks _marks;
};

template <class E>
std::string EnumName(E value) {
    return EnumInfo::Of<E>().NameOf(static_cast<std::int64_t>(value));
}

template <class E>
std::optional<E> EnumFromName(std::string_view name) {
    const std::optional<std::int64_t> value = EnumInfo::Of<E>().ValueOf(name);
    return value ? std::optional(static_cast<E>(*value)) : std::nullopt;
}

// All named values, by value.
template <class E>
std::vector<E> EnumValues() {
    std::vector<E> values;
    for (const EnumInfo::Enumerator& enumerator : EnumInfo::Of<E>().Enumerators())
        values.push_back(static_cast<E>(enumerator.value));
    return values;
}

template <class E>
const EnumInfo& EnumInfo::Of() {
    static const EnumInfo info = [] {
        std::vector<Enumerator> enumerators;
        boost::mp11::mp_for_each<boost::describe::describe_enumerators<E>>([&](auto enumerator) {
            enumerators.push_back({enumerator.name, static_cast<std::int64_t>(enumerator.value)});
        });
        if constexpr (requires { MarksOf(E()); })
            return EnumInfo(std::move(enumerators), MarksOf(E()));
        else
            return EnumInfo(std::move(enumerators), {});
    }();
    return info;
}

}  // namespace engine
