// How failed tests name what they compare: enumerators by their names, structures and rows by their ids.
#pragma once

#include <ostream>

#include "engine/fields/Enums.h"

namespace engine {

template <class E>
    requires boost::describe::has_describe_enumerators<E>::value
void PrintTo(const E& value, std::ostream* out) {
    *out << EnumName(value);
}

}  // namespace engine

namespace atlas {

using engine::PrintTo;

template <class Unit>
    requires requires(const Unit& unit) { unit.ModelObjectId(), unit.GetId(); }
void PrintTo(const Unit& unit, std::ostream* out) {
    *out << unit.GetId();
}

}  // namespace atlas
