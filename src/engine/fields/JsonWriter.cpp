/*
 * Turns a described value into compact JSON text and hands it to the caller's sink in pieces, so
 * that a large value need not stand in memory as one text. Value chooses the form by the kind of
 * the type and is entered again for what records, lists, maps and optionals hold. All of them add
 * to one shared chunk, which goes to the sink once it has reached ChunkSize. What is left goes out
 * with Flush, which therefore has to be the last call. An error may come after earlier pieces have
 * gone out, so the sink can be left with half a text.
 */
#include <charconv>

#include <nlohmann/json.hpp>

#include "engine/base/Text.h"
#include "engine/fields/Json.h"

namespace engine {

namespace {

// Checked after a piece is added, so a chunk goes out at this size or above it, and one long text
// makes it larger.
constexpr std::size_t ChunkSize = 64 * 1024;
constexpr int MaxDepth = 100;  // deeper records hold each other in a circle

class JsonWriter {
public:
    // The extra 1024 bytes take the piece that crosses the limit, so short pieces do not make the
    // chunk grow.
    explicit JsonWriter(const TextSink& write) : _write(write) { _chunk.reserve(ChunkSize + 1024); }

    void Value(const ValueType& type, const void* value) {
        // An optional takes a level of its own. In a chain of records held by optionals the 50th
        // record is at level 99, and the 51st would be at 101 and throws.
        if (++_depth > MaxDepth) throw JsonError("the records hold each other in a circle");
        switch (type.Kind()) {
            case ValueKind::Bool:
                Add(type.As<NumberType>()->Integer(value) ? "true" : "false");
                break;
            case ValueKind::Integer:
                Add(ToText(type.As<NumberType>()->Integer(value)));
                break;
            case ValueKind::Real:
                Real(type, value);
                break;
            case ValueKind::Enumerator:
                Add(ToText(type.As<EnumeratorType>()->Value(value)));
                break;
            case ValueKind::Text:
                Text(*static_cast<const std::string*>(value));
                break;
            case ValueKind::Date:
                Text(static_cast<const DateTime*>(value)->ToIso());
                break;
            case ValueKind::Curve:
                Text(ToText(*static_cast<const Curve*>(value)));
                break;
            case ValueKind::Floats:
                Floats(*type.As<FloatsType>(), value);
                break;
            case ValueKind::Record:
                Record(type.As<RecordType>()->Info(), value);
                break;
            case ValueKind::Optional:
                Optional(*type.As<OptionalType>(), value);
                break;
            case ValueKind::List:
                List(*type.As<ListType>(), value);
                break;
            case ValueKind::Map:
                Map(*type.As<MapType>(), value);
                break;
            default:
                throw JsonError("a " + type.Name() + " cannot be stored as JSON");
        }
        --_depth;
    }

    // Clearing keeps the memory for the next chunk. If the last piece has just filled a chunk, the
    // final call hands the sink an empty text.
    void Flush() {
        _write(_chunk);
        _chunk.clear();
    }

private:
    void Add(std::string_view text) {
        _chunk += text;
        if (_chunk.size() >= ChunkSize) Flush();
    }

    void Text(std::string_view text) {
        // Bytes of UTF-8 beyond ASCII fail this test whether char is signed or not: they are below
        // the space or above 0x7F.
        const auto isPlain = [](char c) { return c >= ' ' && c < 0x7F && c != '"' && c != '\\'; };
        if (std::all_of(text.begin(), text.end(), isPlain)) {
            Add("\"");
            Add(text);
            return Add("\"");
        }
        // The library adds the quotes and escapes itself. UTF-8 stays as it is, and broken
        // sequences become the replacement character instead of an exception.
        Add(nlohmann::json(text).dump(-1, ' ', false, nlohmann::json::error_handler_t::replace));
    }

    void Real(const ValueType& type, const void* value) {
        const double number = type.As<NumberType>()->Real(value);
        // JSON has no notation for infinity or NaN.
        if (!std::isfinite(number))
            Add("null");
        else if (type.Index() == typeid(float))
            Add(ToText(static_cast<float>(number)));
        else
            Add(ToText(number));
    }

    void Floats(const FloatsType& type, const void* value) {
        const std::span<const float> floats = type.Floats(value);
        for (std::size_t i = 0; i < floats.size(); ++i) {
            // Names and floats go by the same index, so the value becomes an object with one
            // member for each component.
            Key(type.Components()[i], i == 0);
            Value(ValueTypeOf<float>(), &floats[i]);
        }
        Add("}");
    }

    void Record(const TypeInfo& type, const void* record) {
        Fields(type, [&](const FieldInfo& field) { Value(*field.type, field.address(const_cast<void*>(record))); });
    }

    // Key opens the brace along with the first field. If no field was written, nothing is open yet
    // and both braces are added at the end.
    template <class WriteField>
    void Fields(const TypeInfo& type, WriteField writeField) {
        bool isFirst = true;
        for (const FieldInfo& field : type.Fields()) {
            // Value would throw for an event, so these fields are left out here, for present and
            // absent records alike.
            if (field.type->Kind() == ValueKind::Event) continue;
            Key(field.name, std::exchange(isFirst, false));
            writeField(field);
        }
        Add(isFirst ? "{}" : "}");
    }

    void Key(std::string_view key, bool isFirst) {
        Add(isFirst ? "{" : ",");
        Text(key);
        Add(":");
    }

    void Optional(const OptionalType& type, const void* value) {
        if (const void* content = type.Get(value))
            Value(type.Content(), content);
        else
            Nothing(type.Content());
    }

    // What stands in the text for an absent value.
    void Nothing(const ValueType& type) {
        switch (type.Kind()) {
            case ValueKind::Text:
            case ValueKind::Curve:
                return Add("\"\"");
            case ValueKind::List:
                return Add("[]");
            case ValueKind::Map:
                return Add("{}");
            case ValueKind::Bool:
                return Add("false");
            case ValueKind::Integer:
            case ValueKind::Real:
            case ValueKind::Enumerator:
                return Add("0");
            case ValueKind::Floats:
                // The four zeros serve a type of up to four floats, and they live until Value has
                // returned.
                return Value(type, std::array<float, 4>().data());
            case ValueKind::Optional:
                return Nothing(type.As<OptionalType>()->Content());
            case ValueKind::Record:
                return NoRecord(type.As<RecordType>()->Info());
            default:
                return Add("null");
        }
    }

    // Writes an absent record with all its fields absent. A record with a text "name" and an
    // optional "next" of its own type gives {"name":"","next":null}: the inner call finds the type
    // in _absent and stops.
    void NoRecord(const TypeInfo& type) {
        // A record that may hold another of its own kind ends here.
        if (std::find(_absent.begin(), _absent.end(), &type) != _absent.end()) return Add("null");
        _absent.push_back(&type);
        Fields(type, [&](const FieldInfo& field) { Nothing(*field.type); });
        // Only types that are still open count, so a second field of the same type is written in
        // full again.
        _absent.pop_back();
    }

    void List(const ListType& type, const void* list) {
        if (type.Index() == typeid(std::vector<std::uint8_t>))
            return ByteList(*static_cast<const std::vector<std::uint8_t>*>(list));
        const ValueType& element = type.Element();
        Add("[");
        bool isFirst = true;
        type.ForEach(list, [&](const void* item) {
            if (!std::exchange(isFirst, false)) Add(",");
            Value(element, item);
        });
        Add("]");
    }

    // A picture has 40 million of them.
    void ByteList(const std::vector<std::uint8_t>& bytes) {
        // Room for the separator and three digits, as in ",255". There is no terminating zero, so
        // the length comes from to_chars. The bytes 7 and 255 give "[7", ",255" and "]".
        char text[4];
        char separator = '[';
        for (const std::uint8_t byte : bytes) {
            text[0] = std::exchange(separator, ',');
            const char* end = std::to_chars(text + 1, std::end(text), byte).ptr;
            _chunk.append(text, static_cast<std::size_t>(end - text));
            if (_chunk.size() >= ChunkSize) Flush();
        }
        Add(bytes.empty() ? "[]" : "]");
    }

    void Map(const MapType& type, const void* map) {
        bool isFirst = true;
        type.ForEach(map, [&](const void* key, const void* value) {
            // The key is turned into text before Key adds the brace or comma.
            Key(KeyText(type.Key(), key), std::exchange(isFirst, false));
            Value(type.Value(), value);
        });
        Add(isFirst ? "{}" : "}");
    }

    static std::string KeyText(const ValueType& type, const void* key) {
        if (type.Kind() == ValueKind::Text) return *static_cast<const std::string*>(key);
        if (const auto* enumerator = type.As<EnumeratorType>()) return ToText(enumerator->Value(key));
        if (type.Kind() == ValueKind::Integer) return ToText(type.As<NumberType>()->Integer(key));
        throw JsonError("a " + type.Name() + " cannot be a key in JSON");
    }

    // The four numbers of a key are separated by spaces and the keys by "; ", all within one JSON
    // string.
    static std::string ToText(const Curve& curve) {
        std::vector<std::string> keys;
        for (const CurveKey& key : curve.Keys())
            keys.push_back(Format("{0} {1} {2} {3}", key.time, key.value, key.inTangent, key.outTangent));
        return Join(keys, "; ");
    }
    // The overload for curves hides the function of the namespace inside this class, so numbers
    // are passed on by its full name.
    template <class Number>
    static std::string ToText(Number number) {
        return engine::ToText(number);
    }

    // Held by reference: the sink has to outlive the writer.
    const TextSink& _write;
    std::string _chunk;
    int _depth = 0;
    // The record types that NoRecord is writing at the moment, outermost first.
    std::vector<const TypeInfo*> _absent;
};

}  // namespace

void WriteJson(const ValueType& type, const void* value, const TextSink& write) {
    JsonWriter writer(write);
    writer.Value(type, value);
    writer.Flush();
}

}  // namespace engine
