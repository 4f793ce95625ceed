// Any value as indented text over several lines, for the log: what a described class tells by its properties, or its
// fields when it has none.
#pragma once

#include <string>

#include "engine/fields/TypeInfo.h"

namespace engine {

std::string DumpValue(const ValueType& type, const void* value);

template <class T>
std::string Dump(const T& value) {
    return DumpValue(ValueTypeOf<T>(), &value);
}

}  // namespace engine
