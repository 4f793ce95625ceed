// A binary object file taken apart: objects with their members, arrays with their elements, still without our own
// types. Texts and numbers stay where they are in the file, so the graph of a large picture is small.
#pragma once

#include <deque>
#include <memory>
#include <string_view>
#include <unordered_map>
#include <variant>
#include <vector>

#include "engine/base/Bytes.h"
#include "engine/fields/ObjectFileFormat.h"

namespace engine::object_file {

struct PrimitiveValue {
    Primitive type;
    ByteSpan bytes;
};

struct Nulls {
    std::size_t count = 1;  // more than one only among the elements of an array
};

struct Reference {
    std::int32_t id;
};

struct StoredObject;

using StoredValue = std::variant<Nulls, PrimitiveValue, std::string_view, Reference, const StoredObject*>;

struct ClassShape {
    std::string name;
    std::vector<std::string> members;
    // What stands for each member; empty when the file does not say, and every value is a record of its own.
    std::vector<std::pair<MemberKind, Primitive>> types;
};

struct StoredObject {
    std::shared_ptr<const ClassShape> shape;  // null for an array
    std::vector<StoredValue> values;          // members or elements
    std::size_t length = 0;                   // of an array
    PrimitiveValue numbers{};                 // all elements of an array of primitives

    const StoredValue* Member(std::string_view name) const;
};

class ObjectGraph {
public:
    // Throws ObjectFileError or BytesError for anything that is not sound.
    explicit ObjectGraph(ByteSpan file);

    const StoredValue& Root() const { return _root; }
    ByteSpan Behind() const { return _behind; }  // the end record
    // What a reference stands for; other values are their own answer.
    StoredValue Resolve(const StoredValue& value) const;

private:
    friend class ObjectGraphReader;

    StoredValue _root;
    ByteSpan _behind;
    std::deque<StoredObject> _objects;
    std::unordered_map<std::int32_t, StoredValue> _byId;
};

}  // namespace engine::object_file
