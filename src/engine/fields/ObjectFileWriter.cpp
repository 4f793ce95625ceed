/*
 * Writes a described record as a binary object file: header, library, the root record, the objects
 * it refers to, and the end record. Plain records, enumerators and texts are written where they
 * occur, while lists and optional records leave a reference there and wait in a queue. Writing a
 * waiting object can add more to the queue, so Write goes on until it is empty. A class is
 * described in full at its first object, and later objects point back to that one. The queue holds
 * pointers into the caller's record, which must stay unchanged until Write returns.
 */
#include <deque>

#include "engine/base/DateTime.h"
#include "engine/fields/ObjectFile.h"
#include "engine/fields/ObjectFileFormat.h"

namespace engine {

using namespace object_file;

namespace {

constexpr std::int32_t RootId = 1;
// Shares the numbering of the objects, so _nextId starts behind it at 3.
constexpr std::int32_t LibraryId = 2;
constexpr std::string_view LibraryName = "Atlas, Version=0.0.0.0, Culture=neutral, PublicKeyToken=null";

class ObjectFileWriter {
public:
    Bytes Write(const TypeInfo& type, const void* record) {
        _bytes.Add(RecordKind::Header);
        // The id of the root, the header id, and the major and minor version of the format.
        for (const std::int32_t part : {RootId, -1, 1, 0}) _bytes.Add(part);
        _bytes.Add(RecordKind::Library);
        _bytes.Add(LibraryId);
        AddText(LibraryName);
        AddRecord(type.AsValue(), record, RootId);
        // The front stays in the queue while it is written. New objects join at the back, so the
        // pop removes the one just finished.
        for (; !_waiting.empty(); _waiting.pop_front()) {
            const Waiting next = _waiting.front();
            if (const auto* list = next.type->As<ListType>())
                AddArray(*list, next.value, next.id);
            else
                AddRecord(*next.type, next.value, next.id);
        }
        _bytes.Add(RecordKind::End);
        return _bytes.Take();
    }

private:
    // An object of its own, which follows the one that refers to it.
    struct Waiting {
        const ValueType* type;
        const void* value;
        std::int32_t id;
    };

    static const ValueType& Content(const ValueType& type) {
        const auto* optional = type.As<OptionalType>();
        return optional ? optional->Content() : type;
    }

    // Collects the fields once, so that names, kinds, details and values agree in number and
    // order. The description holds first all names, then all kinds, then all details, and the raw
    // values follow without any marks of their own.
    void AddRecord(const ValueType& type, const void* record, std::int32_t id) {
        const TypeInfo& info = type.As<RecordType>()->Info();
        std::vector<const FieldInfo*> fields;
        for (const FieldInfo& field : info.Fields())
            if (field.type->Kind() != ValueKind::Event) fields.push_back(&field);
        if (BeginClass(type, id)) {
            _bytes.Add(static_cast<std::int32_t>(fields.size()));
            for (const FieldInfo* field : fields) AddText(field->name);
            for (const FieldInfo* field : fields) _bytes.Add(MemberKindOf(*field->type));
            for (const FieldInfo* field : fields) AddTypeDetail(*field->type);
            _bytes.Add(LibraryId);
        }
        for (const FieldInfo* field : fields) AddMember(*field->type, field->address(const_cast<void*>(record)));
    }

    // True when the class still has to be described.
    bool BeginClass(const ValueType& type, std::int32_t id) {
        // Known classes are found by the address of their type. For a new class emplace stores
        // this id, otherwise it keeps the first one: after a first object -5, an object -8 is
        // written as ClassWithId, -8, -5.
        const auto [known, isNew] = _described.emplace(&type, id);
        _bytes.Add(isNew ? RecordKind::ClassWithMembersAndTypes : RecordKind::ClassWithId);
        _bytes.Add(id);
        if (isNew)
            AddText(type.StoredName());
        else
            _bytes.Add(known->second);
        return isNew;
    }

    // An enumerator is an object with one Int32 member, and the reader looks for it under the same
    // name.
    void AddEnumerator(const EnumeratorType& type, const void* value, std::int32_t id) {
        if (BeginClass(type, id)) {
            _bytes.Add(std::int32_t{1});
            AddText(enumeratorMember);
            _bytes.Add(MemberKind::Primitive);
            _bytes.Add(Primitive::Int32);
            _bytes.Add(LibraryId);
        }
        _bytes.Add(static_cast<std::int32_t>(type.Value(value)));
    }

    // A primitive goes out as bare bytes, because the description of the class or array already
    // gives its type. Anything else begins with a record kind.
    void AddMember(const ValueType& type, const void* value) {
        if (PrimitiveOf(type) != Primitive::None)
            AddPrimitive(type, value);
        else
            AddReferable(type, value);
    }

    void AddReferable(const ValueType& type, const void* value) {
        const auto* optional = type.As<OptionalType>();
        // Get gives null for an absent content, which ends in the Null record below.
        if (optional) value = optional->Get(value);
        const ValueType& content = Content(type);
        if (!value) {
            _bytes.Add(RecordKind::Null);
        } else if (content.Kind() == ValueKind::Text) {
            _bytes.Add(RecordKind::String);
            _bytes.Add(_nextId++);
            AddText(*static_cast<const std::string*>(value));
        } else if (const auto* enumerator = content.As<EnumeratorType>()) {
            // Enumerators stay in place even when they come from an optional, unlike records.
            AddEnumerator(*enumerator, value, -_nextId++);
        } else if (content.Kind() == ValueKind::Record && !optional) {
            AddRecord(content, value, -_nextId++);  // values inside other objects have negative numbers
        } else {
            _bytes.Add(RecordKind::Reference);
            // The reference and the waiting object must carry the same number, so it is raised
            // only after both have used it.
            _bytes.Add(_nextId);
            _waiting.push_back({&content, value, _nextId++});
        }
    }

    void AddArray(const ListType& type, const void* list, std::int32_t id) {
        const ValueType& element = type.Element();
        const Primitive primitive = PrimitiveOf(element);
        const auto length = static_cast<std::int32_t>(type.Size(list));
        if (primitive != Primitive::None) {
            _bytes.Add(RecordKind::PrimitiveArray);
            _bytes.Add(id);
            _bytes.Add(length);
            _bytes.Add(primitive);
            // The same bytes as the loop at the end would give, written in one go.
            if (type.Index() == typeid(Bytes)) return _bytes.AddBytes(*static_cast<const Bytes*>(list));
        } else if (Content(element).Kind() == ValueKind::Text) {
            _bytes.Add(RecordKind::StringArray);
            _bytes.Add(id);
            _bytes.Add(length);
        } else {
            _bytes.Add(RecordKind::Array);
            _bytes.Add(id);
            // The order is fixed: kind of array, number of dimensions, length, then the type of
            // the elements.
            _bytes.Add(Content(element).Kind() == ValueKind::List ? ArrayKind::Jagged : ArrayKind::Single);
            _bytes.Add(std::int32_t{1});
            _bytes.Add(length);
            _bytes.Add(MemberKindOf(element));
            AddTypeDetail(element);
        }
        // Nested lists and optional records among the elements only leave references here and are
        // written later from the queue.
        type.ForEach(list, [&](const void* item) { AddMember(element, item); });
    }

    // Looks through an optional for texts, records, enumerators and lists. An optional number is
    // neither a primitive nor one of these, so it throws, as do maps and curves.
    static MemberKind MemberKindOf(const ValueType& type) {
        if (PrimitiveOf(type) != Primitive::None) return MemberKind::Primitive;
        const ValueType& content = Content(type);
        if (content.Kind() == ValueKind::Text) return MemberKind::String;
        if (content.Kind() == ValueKind::Record || content.Kind() == ValueKind::Enumerator) return MemberKind::Class;
        const auto* list = content.As<ListType>();
        if (!list) throw ObjectFileError("a " + type.Name() + " cannot be stored in an object file");
        if (PrimitiveOf(list->Element()) != Primitive::None) return MemberKind::PrimitiveArray;
        // A list of records or of lists counts as a class, named with brackets by ClassName.
        return Content(list->Element()).Kind() == ValueKind::Text ? MemberKind::StringArray : MemberKind::Class;
    }

    // Must follow the kinds in the same order. Texts and arrays of texts have no detail, so
    // nothing is written for them.
    void AddTypeDetail(const ValueType& type) {
        const MemberKind kind = MemberKindOf(type);
        if (kind == MemberKind::Primitive) _bytes.Add(PrimitiveOf(type));
        if (kind == MemberKind::PrimitiveArray) _bytes.Add(PrimitiveOf(Content(type).As<ListType>()->Element()));
        if (kind != MemberKind::Class) return;
        AddText(ClassName(type));
        _bytes.Add(LibraryId);
    }

    // An array of a class is named like the class with brackets.
    static std::string ClassName(const ValueType& type) {
        const ValueType& content = Content(type);
        // Each list adds a pair of brackets: a list of lists of a class stored as X is named
        // X[][].
        if (const auto* list = content.As<ListType>()) return ClassName(list->Element()) + "[]";
        return std::string(content.StoredName());
    }

    void AddPrimitive(const ValueType& type, const void* value) {
        switch (PrimitiveOf(type)) {
            case Primitive::Single:
                return _bytes.Add(*static_cast<const float*>(value));
            case Primitive::Double:
                return _bytes.Add(*static_cast<const double*>(value));
            case Primitive::DateTime:
                return AddDate(*static_cast<const DateTime*>(value));
            default:
                break;
        }
        // Only whole numbers and booleans get here, as the types above have returned.
        const std::int64_t number = type.As<NumberType>()->Integer(value);
        switch (PrimitiveOf(type)) {
            case Primitive::Boolean:
            case Primitive::Byte:
            case Primitive::SByte:
                // The type of the argument sets the width, and the cast keeps the low bits, so
                // signed and unsigned can share a case: 200 becomes -56, which is the same byte
                // 0xC8.
                return _bytes.Add(static_cast<std::int8_t>(number));
            case Primitive::Int16:
            case Primitive::UInt16:
                return _bytes.Add(static_cast<std::int16_t>(number));
            case Primitive::Int32:
            case Primitive::UInt32:
                return _bytes.Add(static_cast<std::int32_t>(number));
            default:
                return _bytes.Add(number);
        }
    }

    // The kind takes the two highest bits, where the reader's Date looks for it, so the ticks must
    // stay below 2^62.
    void AddDate(const DateTime& date) {
        _bytes.Add(static_cast<std::uint64_t>(date.ticks) | static_cast<std::uint64_t>(date.kind) << 62);
    }

    void AddText(std::string_view text) {
        std::size_t length = text.size();
        // The length goes out in groups of seven bits, lowest first, and the high bit says that
        // more follow. A length of 300 gives 0xAC and 0x02, while 127 still fits in one byte.
        for (; length > 0x7F; length >>= 7) _bytes.Add(static_cast<std::uint8_t>(length | 0x80));
        _bytes.Add(static_cast<std::uint8_t>(length));
        _bytes.AddBytes({reinterpret_cast<const std::uint8_t*>(text.data()), text.size()});
    }

    ByteWriter _bytes;
    std::deque<Waiting> _waiting;
    // For each class already described, the id of the object that carries its description.
    std::unordered_map<const ValueType*, std::int32_t> _described;
    std::int32_t _nextId = LibraryId + 1;
};

}  // namespace

Bytes WriteObjectFile(const TypeInfo& type, const void* record) { return ObjectFileWriter().Write(type, record); }

}  // namespace engine
