// Records in the published binary object format [MS-NRBF], in which scenes and pins were stored before JSON. A class
// matches by its stored name, a member by its name, whatever library the file names; nothing but the described class
// that the caller expects is ever made. Absent values stay absent. Bytes behind the end record are no part of it.
#pragma once

#include <stdexcept>

#include "engine/base/Bytes.h"
#include "engine/fields/TypeInfo.h"

namespace engine {

class ObjectFileError : public std::runtime_error {
    using std::runtime_error::runtime_error;
};

// Plain records are written as value types and optional ones as objects of their own, lists as arrays.
Bytes WriteObjectFile(const TypeInfo& type, const void* record);
// A record, or a list from a file that holds a generic list or an array. Returns what stands behind its end record.
ByteSpan ReadObjectFile(const ValueType& type, void* value, ByteSpan file);

template <class T>
Bytes ToObjectFile(const T& record) {
    return WriteObjectFile(TypeInfo::Of<T>(), &record);
}

template <class T>
T FromObjectFile(ByteSpan file) {
    T value{};
    ReadObjectFile(ValueTypeOf<T>(), &value, file);
    return value;
}

}  // namespace engine
