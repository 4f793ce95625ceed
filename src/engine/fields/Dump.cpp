#include "engine/fields/Dump.h"

#include "engine/base/Log.h"
#include "engine/base/Text.h"

namespace engine {

namespace {

std::string FullName(const ValueType& type) {
    static const std::unordered_map<std::type_index, std::string> names{
        {typeid(bool), "System.Boolean"},         {typeid(std::uint8_t), "System.Byte"},
        {typeid(std::int8_t), "System.SByte"},    {typeid(std::int16_t), "System.Int16"},
        {typeid(std::uint16_t), "System.UInt16"}, {typeid(std::int32_t), "System.Int32"},
        {typeid(std::uint32_t), "System.UInt32"}, {typeid(std::int64_t), "System.Int64"},
        {typeid(std::uint64_t), "System.UInt64"}, {typeid(float), "System.Single"},
        {typeid(double), "System.Double"},        {typeid(std::string), "System.String"},
    };
    const auto found = names.find(type.Index());
    if (found != names.end()) return found->second;
    const auto* list = type.As<ListType>();
    return list ? FullName(list->Element()) + "[]" : std::string(type.StoredName());
}

bool IsByte(const ValueType& type) {
    return type.Index() == typeid(std::uint8_t) || type.Index() == typeid(std::int8_t);
}

class Dumper {
public:
    std::string Line(const ValueType& type, const void* value, std::string_view name, int depth) {
        std::string indent;
        for (int i = 0; i < depth; ++i) indent += "|   ";
        const std::string text = TextOf(type, value, depth, indent);
        return indent + (name.empty() ? "" : " " + std::string(name) + " => ") + text + "\n";
    }

private:
    std::string TextOf(const ValueType& type, const void* value, int depth, const std::string& indent) {
        switch (type.Kind()) {
            case ValueKind::Bool:
            case ValueKind::Integer:
            case ValueKind::Real:
                return Number(*type.As<NumberType>(), value);
            case ValueKind::Enumerator: {
                const auto* enumerator = type.As<EnumeratorType>();
                return FullName(type) + "(" + enumerator->Info().NameOf(enumerator->Value(value)) + ")";
            }
            case ValueKind::Text: {
                const auto& text = *static_cast<const std::string*>(value);
                return Format("{0}(#{1}) \"{2}\"", FullName(type), Utf16Length(text), text);
            }
            case ValueKind::Date:
                return FullName(type) + "(" + static_cast<const DateTime*>(value)->ToIso() + ")";
            case ValueKind::Floats:
                return Floats(*type.As<FloatsType>(), value);
            case ValueKind::Ref:
                return Referred(*type.As<RefType>(), value);
            case ValueKind::Optional: {
                const auto* optional = type.As<OptionalType>();
                const void* content = optional->Get(value);
                return content ? TextOf(optional->Content(), content, depth, indent) : "null";
            }
            case ValueKind::List:
                return List(*type.As<ListType>(), value, depth, indent);
            case ValueKind::Map:
                return Map(*type.As<MapType>(), value, depth, indent);
            case ValueKind::Record:
                return Record(*type.As<RecordType>(), value, depth, indent);
            default:
                return FullName(type);
        }
    }

    static std::string Number(const NumberType& type, const void* value) {
        if (type.Kind() == ValueKind::Bool) return Format("{0}({1})", FullName(type), type.Integer(value) != 0);
        if (IsByte(type)) return Format("{0} 0x{1:X}", FullName(type), type.Integer(value) & 0xFF);
        if (type.Kind() == ValueKind::Integer) return Format("{0}({1})", FullName(type), type.Integer(value));
        if (type.Index() == typeid(float)) return Format("{0}({1})", FullName(type), *static_cast<const float*>(value));
        return Format("{0}({1})", FullName(type), type.Real(value));
    }

    static std::string Floats(const FloatsType& type, const void* value) {
        std::vector<std::string> numbers;
        for (const float number : type.Floats(value)) numbers.push_back(ToText(number));
        return FullName(type) + "(" + Join(numbers, ", ") + ")";
    }

    // Only which object it is: whoever follows refs through a scene never comes to an end.
    static std::string Referred(const RefType& type, const void* value) {
        const Object* object = type.Get(value);
        return object ? type.Name() + "(" + ToText(object->Number()) + ")" : "null";
    }

    std::string List(const ListType& type, const void* list, int depth, const std::string& indent) {
        if (IsByte(type.Element())) return ByteList(type, list);
        std::string elements;
        int index = 0;
        type.ForEach(
            list, [&](const void* element) { elements += Line(type.Element(), element, ToText(index++), depth + 1); });
        return Braces(FullName(type), type.Size(list), elements, indent);
    }

    static std::string ByteList(const ListType& type, const void* list) {
        std::vector<std::string> pairs;
        type.ForEach(list, [&](const void* byte) {
            pairs.push_back(Format("{0:X2}", int{*static_cast<const std::uint8_t*>(byte)}));
        });
        return Format("{0}(#{1}) 0x{2}", FullName(type), pairs.size(), Join(pairs, "-"));
    }

    std::string Map(const MapType& type, const void* map, int depth, const std::string& indent) {
        std::string elements;
        type.ForEach(map, [&](const void* key, const void* value) {
            const std::string name = TrimEnd(Line(type.Key(), key, "", 0), '\n');
            elements += Line(type.Value(), value, name, depth + 1);
        });
        return Braces(FullName(type), type.Size(map), elements, indent);
    }

    std::string Record(const RecordType& type, const void* value, int depth, const std::string& indent) {
        const auto actual = type.Actual(value);
        const auto [info, record] = actual;
        if (std::find(_open.begin(), _open.end(), actual) != _open.end())
            return info->Name() + "(...)";  // holds itself
        _open.push_back(actual);
        std::string members;
        std::size_t count = 0;
        for (const PropertyInfo& property : info->Properties()) {
            members += Property(property, record, depth + 1);
            ++count;
        }
        for (const FieldInfo& field : info->Properties().empty() ? info->Fields() : std::vector<FieldInfo>()) {
            if (field.type->Kind() == ValueKind::Event) continue;
            members += Line(*field.type, field.address(const_cast<void*>(record)), field.name, depth + 1);
            ++count;
        }
        _open.pop_back();
        return Braces(info->Name(), count, members, indent) + "\n";
    }

    std::string Property(const PropertyInfo& property, const void* record, int depth) {
        std::string line;
        try {
            property.read(record, [&](const void* value) { line = Line(*property.type, value, property.name, depth); });
        } catch (const std::exception& error) {
            LogError(std::string(property.name) + " cannot be read: " + error.what());
        }
        return line;
    }

    static std::string Braces(const std::string& name, std::size_t count, const std::string& inside,
                              const std::string& indent) {
        return name + "(#" + ToText(count) + ") {\n" + inside + indent + "}";
    }

    std::vector<std::pair<const TypeInfo*, const void*>> _open;  // from the outermost record inwards
};

}  // namespace

std::string DumpValue(const ValueType& type, const void* value) { return Dumper().Line(type, value, "", 0); }

}  // namespace engine
