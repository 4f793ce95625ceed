// Which class of ValueTypes.h stands for a field's type; chosen when compiling. Included by TypeInfo.h.
#pragma once

#include "engine/fields/ValueTypes.h"

namespace engine {

namespace type_detail {

// Serves the types that no specialisation below takes. Pick never runs: only its return type is
// used, and if constexpr leaves just the chosen branch to decide it. The order matters where a
// type passes more than one test: a type with ComponentNames is taken as floats even if it is also
// described. An enum without described enumerators falls through to OtherValue.
template <class T>
struct ValueTypeFor {
    static auto Pick() {
        static_assert(
            !requires { &T::boost_public_member_descriptor_fn; },
            "BOOST_DESCRIBE_STRUCT stands behind a struct; inside it, use BOOST_DESCRIBE_CLASS");
        if constexpr (std::is_arithmetic_v<T>)
            return std::type_identity<NumberValue<T>>();
        else if constexpr (std::is_enum_v<T> && boost::describe::has_describe_enumerators<T>::value)
            return std::type_identity<EnumeratorValue<T>>();
        else if constexpr (std::is_same_v<T, std::string>)
            return std::type_identity<ParsedValue<T, ValueKind::Text>>();
        else if constexpr (std::is_same_v<T, DateTime>)
            return std::type_identity<ParsedValue<T, ValueKind::Date>>();
        else if constexpr (std::is_same_v<T, Curve>)
            return std::type_identity<ParsedValue<T, ValueKind::Curve>>();
        else if constexpr (requires { ComponentNames<T>::names; })
            return std::type_identity<FloatsValue<T>>();
        else if constexpr (IsRecord<T>)
            return std::type_identity<RecordValue<T>>();
        else
            return std::type_identity<OtherValue<T>>();
    }
    using Type = typename decltype(Pick())::type;
};
template <class T>
struct ValueTypeFor<Ref<T>> {
    using Type = RefValue<T>;
};
template <class... Args>
struct ValueTypeFor<Event<Args...>> {
    using Type = EventValue<Args...>;
};
template <class T>
struct ValueTypeFor<std::optional<T>> {
    using Type = OptionalValue<std::optional<T>, T>;
};
template <class T>
struct ValueTypeFor<std::unique_ptr<T>> {
    using Type = OptionalValue<std::unique_ptr<T>, T>;
};
// A described class is an optional whose fields can be reached; another class is a resource, known
// by its path. Const is dropped for the test, so a pointer to a const record is treated like one
// to the record.
template <class T>
struct ValueTypeFor<std::shared_ptr<T>> {
    using Type =
        std::conditional_t<IsRecord<std::remove_const_t<T>>, OptionalValue<std::shared_ptr<T>, T>, ResourceValue<T>>;
};
template <class T>
struct ValueTypeFor<std::vector<T>> {
    using Type = ListValue<std::vector<T>>;
};
template <class T, class... Rest>
struct ValueTypeFor<std::set<T, Rest...>> {
    using Type = ListValue<std::set<T, Rest...>>;
};
// Rest takes in the hasher, comparison and allocator, so sets with their own still match.
// ListValue tells sets from vectors by itself.
template <class T, class... Rest>
struct ValueTypeFor<std::unordered_set<T, Rest...>> {
    using Type = ListValue<std::unordered_set<T, Rest...>>;
};
template <class T, class... Rest>
struct ValueTypeFor<tsl::ordered_set<T, Rest...>> {
    using Type = ListValue<tsl::ordered_set<T, Rest...>>;
};
template <class K, class V, class... Rest>
struct ValueTypeFor<std::map<K, V, Rest...>> {
    using Type = MapValue<std::map<K, V, Rest...>>;
};
template <class K, class V, class... Rest>
struct ValueTypeFor<std::unordered_map<K, V, Rest...>> {
    using Type = MapValue<std::unordered_map<K, V, Rest...>>;
};
template <class K, class V, class... Rest>
struct ValueTypeFor<tsl::ordered_map<K, V, Rest...>> {
    using Type = MapValue<tsl::ordered_map<K, V, Rest...>>;
};

}  // namespace type_detail

// One object for each type, made at the first call and kept, so references to it may be stored.
// Lists, maps and optionals ask for their content's type only when called, not while being
// constructed, so a record can hold a list of its own class without an endless loop.
template <class T>
const ValueType& ValueTypeOf() {
    static const typename type_detail::ValueTypeFor<T>::Type type;
    return type;
}

}  // namespace engine
