// The numbers and names of the binary object format [MS-NRBF].
#pragma once

#include <cstdint>
#include <string>
#include <string_view>

#include "engine/fields/TypeInfo.h"

namespace engine::object_file {

// The byte that begins each record. These values stand in the files, so they must not be
// renumbered.
enum class RecordKind : std::uint8_t {
    Header = 0,
    ClassWithId = 1,
    SystemClassWithMembers = 2,
    ClassWithMembers = 3,
    SystemClassWithMembersAndTypes = 4,
    ClassWithMembersAndTypes = 5,
    String = 6,
    Array = 7,
    TypedPrimitive = 8,
    Reference = 9,
    Null = 10,
    End = 11,
    Library = 12,
    NullMultiple256 = 13,
    NullMultiple = 14,
    PrimitiveArray = 15,
    ObjectArray = 16,
    StringArray = 17,
};

// Stands for each member in the description of a class, and for the elements of an Array record.
// It decides what type detail follows.
enum class MemberKind : std::uint8_t {
    Primitive = 0,
    String = 1,
    Object = 2,
    SystemClass = 3,
    Class = 4,
    ObjectArray = 5,
    StringArray = 6,
    PrimitiveArray = 7,
};

// The type byte of a raw value. The format leaves 4 unused.
enum class Primitive : std::uint8_t {
    None = 0,
    Boolean = 1,
    Byte = 2,
    Char = 3,
    Decimal = 5,
    Double = 6,
    Int16 = 7,
    Int32 = 8,
    Int64 = 9,
    SByte = 10,
    Single = 11,
    TimeSpan = 12,
    DateTime = 13,
    UInt16 = 14,
    UInt32 = 15,
    UInt64 = 16,
};

enum class ArrayKind : std::uint8_t {
    Single = 0,
    Jagged = 1,
    Rectangular = 2,
    SingleOffset = 3,
    JaggedOffset = 4,
    RectangularOffset = 5
};

// The single member under which an enumerator object keeps its number.
inline constexpr std::string_view enumeratorMember = "value__";
// Only the beginning of the stored name, since the element type follows it in brackets. Compare it
// as a prefix.
inline constexpr std::string_view genericList = "System.Collections.Generic.List`1";

// None for what is stored as a class, text or array.
Primitive PrimitiveOf(const ValueType& type);

}  // namespace engine::object_file
