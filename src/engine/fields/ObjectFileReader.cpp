/*
 * Fills a described value from the objects of a binary object file. The graph gives the stored
 * root, and Fill resolves each reference, deals with absence and leaves the rest to FillPresent,
 * which goes by what is stored and then by the expected type. Records and lists come back to Fill
 * for their members and elements. A false from the helpers means that the stored kind does not
 * match, and Fill turns it into an error with the member's name. One depth count and one allowance
 * are shared by the whole read, so a reader serves a single file.
 */
#include "engine/base/DateTime.h"
#include "engine/base/Text.h"
#include "engine/fields/ObjectFile.h"
#include "engine/fields/ObjectGraph.h"

namespace engine {

using namespace object_file;

namespace {

constexpr int MaxDepth = 100;
constexpr std::size_t CostOfALook = 8;  // at one member or element, in bytes of the allowance

// Copies the bytes because they may lie unaligned in the file. They are taken in file order,
// lowest first, so this needs a little-endian machine. The caller has to check the stored type
// first, as the length is not checked here.
template <class Number>
Number As(const PrimitiveValue& value) {
    Number number;
    std::memcpy(&number, value.bytes.data(), sizeof(number));
    return number;
}

// None for what is no whole number.
std::optional<std::int64_t> WholeNumber(const PrimitiveValue& value) {
    switch (value.type) {
        case Primitive::Byte:
            return As<std::uint8_t>(value);
        case Primitive::SByte:
            return As<std::int8_t>(value);
        case Primitive::Int16:
            return As<std::int16_t>(value);
        case Primitive::UInt16:
            return As<std::uint16_t>(value);
        case Primitive::Int32:
            return As<std::int32_t>(value);
        case Primitive::UInt32:
            return As<std::uint32_t>(value);
        case Primitive::Int64:
            return As<std::int64_t>(value);
        case Primitive::UInt64:
            // Keeps all 64 bits, so values from 2^63 on become negative: 18446744073709551615 goes
            // on as -1.
            return static_cast<std::int64_t>(As<std::uint64_t>(value));
        default:
            return std::nullopt;
    }
}

// Fills our own values from the objects of a file.
class ObjectFileReader {
public:
    // The allowance grows with the file: one of 1,000,000 bytes may cost 32,000,000.
    explicit ObjectFileReader(ByteSpan file) : _graph(file), _allowance(16'000'000 + 16 * file.size()) {}

    void Read(const ValueType& type, void* value) { Fill(type, value, _graph.Root(), "the root object"); }
    ByteSpan Behind() const { return _graph.Behind(); }

private:
    // The name is only for messages, and elements of a list go by the name of their list. A null
    // empties an optional, but leaves any other value as it was before the read.
    void Fill(const ValueType& type, void* value, const StoredValue& reference, std::string_view name) {
        if (++_depth > MaxDepth) throw ObjectFileError(std::string(name) + " is nested too deeply");
        const StoredValue stored = _graph.Resolve(reference);
        if (const auto* optional = type.As<OptionalType>()) {
            if (std::holds_alternative<Nulls>(stored)) {
                optional->Clear(value);
            } else {
                Spend(optional->Content().Size());
                // The content is filled through a second call, so a present optional takes two
                // levels of the depth.
                Fill(optional->Content(), optional->Make(value), stored, name);
            }
        } else if (!std::holds_alternative<Nulls>(stored) && !FillPresent(type, value, stored, name)) {
            throw ObjectFileError(std::string(name) + " holds something else than a " + type.Name());
        }
        --_depth;
    }

    // False when the stored value is of another kind.
    bool FillPresent(const ValueType& type, void* value, const StoredValue& stored, std::string_view name) {
        if (const auto* primitive = std::get_if<PrimitiveValue>(&stored)) return FillPrimitive(type, value, *primitive);
        if (const auto* text = std::get_if<std::string_view>(&stored)) {
            if (type.Kind() != ValueKind::Text) return false;
            Spend(text->size());
            *static_cast<std::string*>(value) = *text;
            return true;
        }
        const StoredObject& object = *std::get<const StoredObject*>(stored);
        // Paid at each visit, before the members are searched, because a shared object can be
        // reached many times.
        if (object.shape) Spend(object.values.size() * CostOfALook);
        // Lists come before the comparison of names: an array has no shape, and a generic list has
        // a name of its own.
        if (const auto* list = type.As<ListType>()) return FillList(*list, value, object, name);
        if (!object.shape || object.shape->name != type.StoredName()) return false;
        if (const auto* enumerator = type.As<EnumeratorType>()) return FillEnumerator(*enumerator, value, object);
        if (const auto* record = type.As<RecordType>()) return FillRecord(record->Info(), value, object);
        return false;
    }

    // Whole numbers of any stored width go into any integer field, and Single and Double into
    // either real type. There is no crossing between whole, real and boolean values.
    static bool FillPrimitive(const ValueType& type, void* value, const PrimitiveValue& stored) {
        const std::optional<std::int64_t> whole = WholeNumber(stored);
        const auto* number = type.As<NumberType>();
        if (type.Kind() == ValueKind::Bool && stored.type == Primitive::Boolean)
            number->SetInteger(value, stored.bytes[0] != 0);
        else if (type.Kind() == ValueKind::Integer && whole)
            number->SetInteger(value, *whole);
        else if (type.Kind() == ValueKind::Real && stored.type == Primitive::Single)
            number->SetReal(value, As<float>(stored));
        else if (type.Kind() == ValueKind::Real && stored.type == Primitive::Double)
            number->SetReal(value, As<double>(stored));
        else if (type.Kind() == ValueKind::Date && stored.type == Primitive::DateTime)
            *static_cast<DateTime*>(value) = Date(As<std::uint64_t>(stored));
        else
            return false;
        return true;
    }

    // The two highest bits are the kind.
    static DateTime Date(std::uint64_t bits) {
        const std::uint64_t kind = bits >> 62;
        // Clears the kind, which leaves the 62 bits of the ticks.
        const auto ticks = static_cast<std::int64_t>(bits & ~(std::uint64_t{3} << 62));
        return {ticks, kind == 1 ? DateTimeKind::Utc : kind == 0 ? DateTimeKind::Unspecified : DateTimeKind::Local};
    }

    // A missing or non-integer member leaves the value unchanged and returns false.
    bool FillEnumerator(const EnumeratorType& type, void* value, const StoredObject& object) const {
        const StoredValue* member = object.Member(enumeratorMember);
        const auto* primitive = member ? std::get_if<PrimitiveValue>(member) : nullptr;
        const std::optional<std::int64_t> number = primitive ? WholeNumber(*primitive) : std::nullopt;
        if (number) type.SetValue(value, *number);
        return number.has_value();
    }

    // Goes through the stored members, not the fields: a member without a field of that name is
    // skipped, and a field that the file lacks keeps its value. Members and values go by the same
    // index. A mismatch inside a member throws from Fill, so this always returns true.
    bool FillRecord(const TypeInfo& type, void* record, const StoredObject& object) {
        for (std::size_t i = 0; i < object.values.size(); ++i) {
            const std::string& name = object.shape->members[i];
            if (const FieldInfo* field = type.Field(name))
                Fill(*field->type, field->address(record), object.values[i], name);
        }
        return true;
    }

    bool FillList(const ListType& type, void* list, const StoredObject& object, std::string_view name) {
        if (!object.shape) return FillElements(type, list, object, object.length, name);
        if (!object.shape->name.starts_with(genericList)) return false;
        // A generic list is an array with room to grow, and the number of elements in use.
        const StoredValue* items = object.Member("_items");
        // With room for 4 elements and a size of 3, only the first 3 are taken. A size that is
        // missing, negative or above the length of the array is refused.
        const StoredValue* size = object.Member("_size");
        const auto* count = size ? std::get_if<PrimitiveValue>(size) : nullptr;
        const StoredValue array = items ? _graph.Resolve(*items) : StoredValue();
        const auto* elements = std::get_if<const StoredObject*>(&array);
        const std::int64_t used = count ? WholeNumber(*count).value_or(-1) : -1;
        if (!elements || (*elements)->shape || used < 0 || static_cast<std::size_t>(used) > (*elements)->length)
            return false;
        return FillElements(type, list, **elements, static_cast<std::size_t>(used), name);
    }

    bool FillElements(const ListType& type, void* list, const StoredObject& array, std::size_t count,
                      std::string_view name) {
        type.Clear(list);
        // An array of raw numbers has no stored values to go through, only one run of bytes.
        if (array.numbers.type != Primitive::None && array.values.empty()) return FillNumbers(type, list, array, count);
        Spend(array.values.size() * CostOfALook);
        const ValueType& element = type.Element();
        for (const StoredValue& stored : array.values) {
            const auto* nulls = std::get_if<Nulls>(&stored);
            // One stored value can stand for a run of nulls. With a run of 3 and 2 elements still
            // wanted, two are added and the count ends at 0.
            for (std::size_t i = 0; i < (nulls ? nulls->count : 1) && count > 0; ++i, --count) {
                // Paid for each element, since a run of nulls takes a few bytes in the file
                // whatever its length.
                Spend(element.Size());
                type.Add(list, [&](void* place) { Fill(element, place, stored, name); });
            }
        }
        return true;
    }

    // The count must not exceed the length of the array. FillList sees to that for generic lists,
    // and plain arrays pass their own length.
    bool FillNumbers(const ListType& type, void* list, const StoredObject& array, std::size_t count) {
        Spend(array.numbers.bytes.size());
        // Bytes are copied in one go instead of one call for each.
        if (array.numbers.type == Primitive::Byte && type.Index() == typeid(Bytes)) {
            static_cast<Bytes*>(list)->assign(array.numbers.bytes.begin(),
                                              array.numbers.bytes.begin() + static_cast<std::ptrdiff_t>(count));
            return true;
        }
        const ValueType& element = type.Element();
        // 12 bytes for 3 numbers make 4 each, so the last one begins at byte 8. The test for 0
        // also keeps an empty array from dividing by its length.
        const std::size_t size = count == 0 ? 0 : array.numbers.bytes.size() / array.length;
        type.Reserve(list, count);
        // Without elements there is no number to test, so the element type decides: an empty
        // number array fits a list of floats, but not a list of records.
        bool fits = count > 0 || PrimitiveOf(element) != Primitive::None;
        for (std::size_t i = 0; i < count && fits; ++i)
            type.Add(list, [&](void* place) {
                fits = FillPrimitive(element, place, {array.numbers.type, array.numbers.bytes.subspan(i * size, size)});
            });
        return fits;
    }

    // Objects may be shared, and each use becomes a copy: a small file could ask for any amount of memory or time.
    void Spend(std::size_t bytes) {
        // Compared before subtracting, because the unsigned allowance would wrap around to a huge
        // one.
        if (bytes > _allowance) throw ObjectFileError("the file claims more than it can hold");
        _allowance -= bytes;
    }

    ObjectGraph _graph;
    std::size_t _allowance;
    int _depth = 0;
};

}  // namespace

// Goes by the exact C++ type, because the kind Integer does not tell the width. Reader and writer
// both rely on this table: a type added here is written raw, so AddPrimitive has to know it too.
Primitive object_file::PrimitiveOf(const ValueType& type) {
    static const std::unordered_map<std::type_index, Primitive> primitives{
        {typeid(bool), Primitive::Boolean},         {typeid(std::uint8_t), Primitive::Byte},
        {typeid(std::int8_t), Primitive::SByte},    {typeid(std::int16_t), Primitive::Int16},
        {typeid(std::uint16_t), Primitive::UInt16}, {typeid(std::int32_t), Primitive::Int32},
        {typeid(std::uint32_t), Primitive::UInt32}, {typeid(std::int64_t), Primitive::Int64},
        {typeid(std::uint64_t), Primitive::UInt64}, {typeid(float), Primitive::Single},
        {typeid(double), Primitive::Double},        {typeid(DateTime), Primitive::DateTime},
    };
    const auto found = primitives.find(type.Index());
    return found == primitives.end() ? Primitive::None : found->second;
}

// The reader is made inside the try block, so errors from building the graph are translated as
// well. After an exception the value may be partly filled, since fields are written in place.
ByteSpan ReadObjectFile(const ValueType& type, void* value, ByteSpan file) {
    try {
        ObjectFileReader reader(file);
        reader.Read(type, value);
        return reader.Behind();
    } catch (const BytesError& error) {
        throw ObjectFileError(error.what());
    } catch (const ValueError& error) {
        throw ObjectFileError(error.what());
    }
}

}  // namespace engine
