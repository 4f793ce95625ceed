/*
 * Turns the bytes of an object file into an ObjectGraph in one forward pass. Read checks the
 * header, then hands record after record to ReadRecord until the end record; class and array
 * records fetch their contents through ReadValue, which leads back into ReadRecord. Objects go
 * into the graph's list and, like texts, into its table by id, while references stay plain ids
 * until Resolve looks them up. Texts and numbers are views into the file, so its bytes must
 * outlive the graph.
 */
#include "engine/fields/ObjectGraph.h"

#include "engine/base/Text.h"
#include "engine/fields/ObjectFile.h"

namespace engine::object_file {

namespace {

// A record at level 100 is still read; one nested inside it throws.
constexpr int MaxDepth = 100;

// Zero means that the size depends on the data or that the type is unknown. Callers then go on to
// ReadPrimitive, which handles Char and Decimal and throws for the rest.
std::size_t FixedSize(Primitive type) {
    switch (type) {
        case Primitive::Boolean:
        case Primitive::Byte:
        case Primitive::SByte:
            return 1;
        case Primitive::Int16:
        case Primitive::UInt16:
            return 2;
        case Primitive::Int32:
        case Primitive::UInt32:
        case Primitive::Single:
            return 4;
        case Primitive::Int64:
        case Primitive::UInt64:
        case Primitive::Double:
        case Primitive::TimeSpan:
        case Primitive::DateTime:
            return 8;
        default:
            return 0;
    }
}

}  // namespace

class ObjectGraphReader {
public:
    ObjectGraphReader(ObjectGraph& graph, ByteSpan file) : _graph(graph), _bytes(file) {}

    void Read() {
        if (_bytes.Get<RecordKind>() != RecordKind::Header) throw ObjectFileError("this is no object file");
        const auto rootId = _bytes.Get<std::int32_t>();
        _bytes.Get<std::int32_t>();  // the id of a header array, which only calls have
        const auto majorVersion = _bytes.Get<std::int32_t>();
        _bytes.Get<std::int32_t>();  // minor version
        if (majorVersion != 1) throw ObjectFileError("this object file has an unknown version");
        // The values of top-level records are dropped here, because objects and texts can be found
        // by id afterwards.
        for (;;) {
            const auto kind = _bytes.Get<RecordKind>();
            if (kind == RecordKind::End) break;
            if (kind == RecordKind::Library)
                SkipLibrary();
            else
                ReadRecord(kind);
        }
        // This has to wait for the end record: the header names the root by id before any object
        // has been read. Resolve throws if no record had that id.
        _graph._root = _graph.Resolve(Reference{rootId});
        _graph._behind = _bytes.GetBytes(_bytes.Left());
    }

private:
    // Nested records; each level costs bytes, but a large file could still overflow the stack.
    struct Level {
        explicit Level(int& depth) : depth(depth) {
            if (++depth > MaxDepth) throw ObjectFileError("the objects are nested too deeply");
        }
        ~Level() { --depth; }
        int& depth;
    };

    // Library records may stand in front of a nested value but are no value themselves, so they
    // are passed over until a real record comes.
    StoredValue ReadValue() {
        auto kind = _bytes.Get<RecordKind>();
        while (kind == RecordKind::Library) {
            SkipLibrary();
            kind = _bytes.Get<RecordKind>();
        }
        return ReadRecord(kind);
    }

    StoredValue ReadRecord(RecordKind kind) {
        // Counts this record for as long as it is being read, with all that is nested in it; the
        // destructor takes it back on return as well as on an exception.
        const Level level(_depth);
        switch (kind) {
            case RecordKind::ClassWithId:
                return ReadClassWithId();
            case RecordKind::SystemClassWithMembers:
                return ReadClass(false, false);
            case RecordKind::ClassWithMembers:
                return ReadClass(false, true);
            case RecordKind::SystemClassWithMembersAndTypes:
                return ReadClass(true, false);
            case RecordKind::ClassWithMembersAndTypes:
                return ReadClass(true, true);
            case RecordKind::String:
                return ReadString();
            case RecordKind::Array:
                return ReadArray();
            case RecordKind::TypedPrimitive:
                return ReadPrimitive(_bytes.Get<Primitive>());
            case RecordKind::Reference:
                return Reference{_bytes.Get<std::int32_t>()};
            case RecordKind::Null:
                return Nulls{1};
            case RecordKind::NullMultiple256:
                return Nulls{_bytes.Get<std::uint8_t>()};
            case RecordKind::NullMultiple:
                return ReadNulls();
            case RecordKind::PrimitiveArray:
                return ReadPrimitiveArray();
            case RecordKind::ObjectArray:
            case RecordKind::StringArray:
                return ReadObjectArray();
            default:
                throw ObjectFileError("record " + ToText(static_cast<int>(kind)) + " is unknown");
        }
    }

    // The deque keeps its elements in place as it grows, so the reference returned here and the
    // pointers in the table stay good while nested objects are added. If an id comes twice, the
    // table keeps the first object.
    StoredObject& NewObject(std::int32_t id) {
        StoredObject& object = _graph._objects.emplace_back();
        _graph._byId.emplace(id, &object);
        return object;
    }

    StoredValue ReadClass(bool hasTypes, bool hasLibrary) {
        const auto id = _bytes.Get<std::int32_t>();
        auto shape = std::make_shared<ClassShape>();
        shape->name = ReadText();
        const std::size_t count = _bytes.GetCount(1);
        for (std::size_t i = 0; i < count; ++i) shape->members.emplace_back(ReadText());
        if (hasTypes) shape->types = ReadMemberTypes(count);
        if (hasLibrary) _bytes.Get<std::int32_t>();
        // The shape must be known before the members are read, since a member may be an object of
        // the same class that refers back to this id instead of describing the class again.
        _shapes[id] = shape;
        return ReadMembers(id, shape);
    }

    StoredValue ReadClassWithId() {
        const auto id = _bytes.Get<std::int32_t>();
        const auto shape = _shapes.find(_bytes.Get<std::int32_t>());
        if (shape == _shapes.end()) throw ObjectFileError("a class is used before it is described");
        return ReadMembers(id, shape->second);
    }

    // The shape is taken by value, because reading members can add or replace entries in _shapes.
    // One value is stored for each member name, in the same order, which Member relies on.
    StoredValue ReadMembers(std::int32_t id, std::shared_ptr<const ClassShape> shape) {
        StoredObject& object = NewObject(id);
        object.shape = shape;
        object.values.reserve(shape->members.size());
        for (std::size_t i = 0; i < shape->members.size(); ++i) {
            // Only primitives stand bare in the file. Other members, and all of them when no types
            // are given, begin with a record kind.
            const bool isPrimitive = !shape->types.empty() && shape->types[i].first == MemberKind::Primitive;
            object.values.push_back(isPrimitive ? ReadPrimitive(shape->types[i].second) : ReadValue());
        }
        return &object;
    }

    // The file lists the kinds of all members first and their details after that, hence two loops.
    // For Primitive, String, Class it holds three kinds, then a primitive type, nothing for the
    // string, and a name with a library id for the class.
    std::vector<std::pair<MemberKind, Primitive>> ReadMemberTypes(std::size_t count) {
        std::vector<std::pair<MemberKind, Primitive>> types;
        for (std::size_t i = 0; i < count; ++i) types.emplace_back(_bytes.Get<MemberKind>(), Primitive::None);
        for (auto& [kind, primitive] : types) primitive = ReadTypeDetail(kind);
        return types;
    }

    // Class names and library ids are read only to get past them. Skipping too little here would
    // shift everything that follows.
    Primitive ReadTypeDetail(MemberKind kind) {
        switch (kind) {
            case MemberKind::Primitive:
            case MemberKind::PrimitiveArray:
                return _bytes.Get<Primitive>();
            case MemberKind::SystemClass:
                ReadText();
                break;
            case MemberKind::Class:
                ReadText();
                _bytes.Get<std::int32_t>();
                break;
            case MemberKind::String:
            case MemberKind::Object:
            case MemberKind::ObjectArray:
            case MemberKind::StringArray:
                break;
            default:
                throw ObjectFileError("member type " + ToText(static_cast<int>(kind)) + " is unknown");
        }
        return Primitive::None;
    }

    StoredValue ReadString() {
        const auto id = _bytes.Get<std::int32_t>();
        const std::string_view text = ReadText();
        // A text has no StoredObject; the table holds the view itself, so a later reference to
        // this id resolves straight to the text.
        _graph._byId.emplace(id, text);
        return text;
    }

    StoredValue ReadNulls() {
        const auto count = _bytes.Get<std::int32_t>();
        if (count < 0) throw ObjectFileError("a count is negative");
        return Nulls{static_cast<std::size_t>(count)};
    }

    StoredValue ReadArray() {
        const auto id = _bytes.Get<std::int32_t>();
        const auto kind = _bytes.Get<ArrayKind>();
        const std::size_t rank = _bytes.GetCount(sizeof(std::int32_t));
        // Several dimensions become one flat length: 2 by 3 gives 6.
        std::size_t length = 1;
        for (std::size_t i = 0; i < rank; ++i) {
            const auto part = _bytes.Get<std::int32_t>();
            // Dividing first keeps the product within INT32_MAX. With 65536 so far and a part of
            // 32768, the limit is 65535, so it throws. A part of zero is let through without
            // dividing and makes the whole length zero.
            if (part < 0 || (part > 0 && length > INT32_MAX / static_cast<std::size_t>(part)))
                throw ObjectFileError("an array is too long");
            length *= static_cast<std::size_t>(part);
        }
        if (kind >= ArrayKind::SingleOffset) _bytes.GetBytes(rank * sizeof(std::int32_t));  // lower bounds
        const auto element = _bytes.Get<MemberKind>();
        const Primitive primitive = ReadTypeDetail(element);
        return element == MemberKind::Primitive ? ReadNumbers(id, length, primitive) : ReadElements(id, length);
    }

    StoredValue ReadPrimitiveArray() {
        const auto id = _bytes.Get<std::int32_t>();
        const std::size_t length = _bytes.GetCount(1);
        return ReadNumbers(id, length, _bytes.Get<Primitive>());
    }

    StoredValue ReadObjectArray() {
        const auto id = _bytes.Get<std::int32_t>();
        const auto length = _bytes.Get<std::int32_t>();
        if (length < 0) throw ObjectFileError("a count is negative");
        return ReadElements(id, static_cast<std::size_t>(length));
    }

    // Types of fixed size become one view over all elements and leave values empty. Char and
    // Decimal vary in size, so they are read singly into values, and numbers carries only the
    // type.
    StoredValue ReadNumbers(std::int32_t id, std::size_t length, Primitive type) {
        StoredObject& object = NewObject(id);
        object.length = length;
        object.numbers.type = type;
        if (const std::size_t size = FixedSize(type)) {
            // Compared by division so that a huge length cannot overflow the product. With 10
            // bytes left, 10 / 4 allows two Int32, and a length of 3 throws.
            if (length > _bytes.Left() / size) throw BytesError();
            object.numbers.bytes = _bytes.GetBytes(length * size);
        } else {
            for (std::size_t i = 0; i < length; ++i) object.values.push_back(ReadPrimitive(type));
        }
        return &object;
    }

    // The length is a claim: memory is taken only for elements that are there. Long runs of nulls count as one.
    StoredValue ReadElements(std::int32_t id, std::size_t length) {
        StoredObject& object = NewObject(id);
        object.length = length;
        // Because a run of nulls fills one entry, values can be shorter than length, and a
        // position in it is not an element's index. For length 5 with a text, three nulls and a
        // text, read goes 1, 4, 5 and values holds three entries.
        for (std::size_t read = 0; read < length;) {
            object.values.push_back(ReadValue());
            const auto* nulls = std::get_if<Nulls>(&object.values.back());
            read += nulls ? nulls->count : 1;
            if (read > length) throw ObjectFileError("an array has more elements than it says");
        }
        return &object;
    }

    StoredValue ReadPrimitive(Primitive type) {
        if (const std::size_t size = FixedSize(type)) return PrimitiveValue{type, _bytes.GetBytes(size)};
        if (type == Primitive::Decimal) return AsPrimitive(type, ReadText());
        if (type != Primitive::Char)
            throw ObjectFileError("primitive " + ToText(static_cast<int>(type)) + " is unknown");
        // One character in UTF-8; its first byte tells how many follow.
        ByteReader ahead = _bytes;
        // Read from a copy of the reader, so that _bytes still stands before the first byte when
        // the whole character is taken. A first byte of 0x41 gives one byte, 0xC3 two, 0xE2 three
        // and 0xF0 four.
        const auto first = ahead.Get<std::uint8_t>();
        return PrimitiveValue{type, _bytes.GetBytes(first < 0x80 ? 1 : first < 0xE0 ? 2 : first < 0xF0 ? 3 : 4)};
    }

    static PrimitiveValue AsPrimitive(Primitive type, std::string_view text) {
        return {type, {reinterpret_cast<const std::uint8_t*>(text.data()), text.size()}};
    }

    void SkipLibrary() {
        _bytes.Get<std::int32_t>();
        ReadText();
    }

    // Its length stands before it, seven bits in a byte, the lowest first.
    std::string_view ReadText() {
        std::size_t length = 0;
        // The bytes 0xAC 0x02 give 0x2C plus 2 << 7, which is 300. A fifth byte, at shift 28, must
        // be the last.
        for (int shift = 0;; shift += 7) {
            const auto byte = _bytes.Get<std::uint8_t>();
            length |= static_cast<std::size_t>(byte & 0x7F) << shift;
            if (byte < 0x80) break;
            if (shift == 28) throw ObjectFileError("the length of a text is damaged");
        }
        const ByteSpan bytes = _bytes.GetBytes(length);
        return {reinterpret_cast<const char*>(bytes.data()), bytes.size()};
    }

    ObjectGraph& _graph;
    ByteReader _bytes;
    // By the id of the object whose record described the class. The objects share ownership, so
    // shapes outlive the reader.
    std::unordered_map<std::int32_t, std::shared_ptr<const ClassShape>> _shapes;
    int _depth = 0;
};

// Null for arrays and for unknown names. The value may still be a Reference, which Resolve turns
// into its target.
const StoredValue* StoredObject::Member(std::string_view name) const {
    for (std::size_t i = 0; shape && i < shape->members.size(); ++i)
        if (shape->members[i] == name) return &values[i];
    return nullptr;
}

ObjectGraph::ObjectGraph(ByteSpan file) { ObjectGraphReader(*this, file).Read(); }

// One lookup is enough, as the table holds only texts and objects, not further references.
StoredValue ObjectGraph::Resolve(const StoredValue& value) const {
    const auto* reference = std::get_if<Reference>(&value);
    if (!reference) return value;
    const auto found = _byId.find(reference->id);
    if (found == _byId.end()) throw ObjectFileError("object " + ToText(reference->id) + " is missing");
    return found->second;
}

}  // namespace engine::object_file
