/*
 * Turns texts into field values and walks through values nested in one another, without knowing
 * their C++ types. FromText reads numbers and enumerators and throws for kinds whose class brings
 * no reading of its own; the class templates reach the parsers in type_detail from their
 * overrides. A list goes back through its element type's FromText, so a list of colours comes to
 * ParseColor once for each part. A text that does not fit ends in a ValueError.
 */
#include "engine/fields/ValueType.h"

#include "engine/base/Text.h"
#include "engine/fields/TypeInfo.h"
#include "engine/io/Resources.h"

namespace engine {

namespace {

[[noreturn]] void ThrowNot(std::string_view text, std::string_view wanted) {
    throw ValueError("\"" + std::string(text) + "\" is no " + std::string(wanted));
}

// Commas count as blanks, so "1,0,0.5" reads like "1 0 0.5". One bad part refuses the whole text.
// The caller checks how many numbers came.
std::vector<float> NumbersIn(std::string_view text, std::string_view wanted) {
    std::vector<float> numbers;
    for (const std::string& part : Split(Replace(text, ",", " "), " ", false)) {
        const std::optional<float> number = ParseFloat(part);
        if (!number) ThrowNot(text, wanted);
        numbers.push_back(*number);
    }
    return numbers;
}

// Reads at full width first, then lets the type refuse what does not fit: "300" for an 8-bit field
// parses well, and SetInteger throws.
void SetNumber(const NumberType& type, void* value, std::string_view text) {
    const std::string word = Trim(text);
    if (type.Kind() == ValueKind::Bool) {
        if (!EqualIgnoringCase(word, "true") && !EqualIgnoringCase(word, "false")) ThrowNot(text, "bool");
        type.SetInteger(value, EqualIgnoringCase(word, "true"));
    } else if (type.Kind() == ValueKind::Integer) {
        const std::optional<std::int64_t> number = ParseInt64(word);
        if (!number) ThrowNot(text, "whole number");
        type.SetInteger(value, *number);
    } else {
        const std::optional<double> number = ParseDouble(word);
        if (!number) ThrowNot(text, "number");
        type.SetReal(value, *number);
    }
}

}  // namespace

// The fallback is a view into this type's own name, so it lives as long as the type.
std::string_view ValueType::StoredName() const {
    if (const auto* record = As<RecordType>()) return record->Info().StoredName();
    const auto* enumerator = As<EnumeratorType>();
    const std::string_view stored = enumerator ? enumerator->Info().StoredName() : "";
    return stored.empty() ? std::string_view(Name()) : stored;
}

void ValueType::FromText(void* value, std::string_view text) const {
    if (const auto* number = As<NumberType>()) return SetNumber(*number, value, text);
    const auto* enumerator = As<EnumeratorType>();
    if (!enumerator) throw ValueError("a " + Name() + " cannot be read from a text");
    const std::optional<std::int64_t> number = enumerator->Info().ValueOf(text);
    if (!number) ThrowNot(text, Name());
    enumerator->SetValue(value, *number);
}

// A holder comes before its contents, so emptying an optional in the visit keeps its content from
// being walked. The visit of an element must not add to or take from the list or map around it,
// which is being looped over.
void VisitValues(const ValueType& type, void* value, const ValueVisitor& visit) {
    visit(type, value);
    if (const auto* record = type.As<RecordType>()) {
        for (const FieldInfo& field : record->Info().Fields()) VisitValues(*field.type, field.address(value), visit);
    } else if (const auto* optional = type.As<OptionalType>()) {
        void* content = optional->IsShared() ? nullptr : optional->Get(value);
        if (content) VisitValues(optional->Content(), content, visit);
    } else if (const auto* list = type.As<ListType>()) {
        if (list->IsSet()) return;
        const ValueType& element = list->Element();
        list->ForEach(value, [&](const void* item) { VisitValues(element, const_cast<void*>(item), visit); });
    } else if (const auto* map = type.As<MapType>()) {
        const ValueType& content = map->Value();
        // Keys are left out: changing one in place would break the map's order or hashing.
        map->ForEach(value,
                     [&](const void*, const void* item) { VisitValues(content, const_cast<void*>(item), visit); });
    }
}

namespace type_detail {

std::shared_ptr<void> LoadResource(std::type_index type, std::string_view path, const TypeInfo* record) {
    return Resources::LoadAny(type, path, record);
}

void ThrowOutOfRange(const std::string& typeName) { throw ValueError("the number is out of range for " + typeName); }

void Parse(std::string& value, std::string_view text) { value = text; }

void Parse(DateTime& value, std::string_view text) {
    const std::optional<DateTime> date = DateTime::FromIso(Trim(text));
    if (!date) ThrowNot(text, "date");
    value = *date;
}

// In "0 1; 1 0 2 3" the first key keeps the tangents that CurveKey starts with, and the second
// gets 2 and 3. A bad key throws before the assignment, so the old curve stays.
void Parse(Curve& value, std::string_view text) {
    std::vector<CurveKey> keys;
    for (const std::string& part : Split(text, ";", false)) {
        const std::vector<float> numbers = NumbersIn(part, "curve key");
        if (numbers.size() != 2 && numbers.size() != 4) ThrowNot(part, "curve key");
        keys.push_back({numbers[0], numbers[1]});
        if (numbers.size() == 4) {
            keys.back().inTangent = numbers[2];
            keys.back().outTangent = numbers[3];
        }
    }
    value = Curve(std::move(keys));
}

void ParseFloats(std::span<float> floats, std::string_view text) {
    const std::vector<float> numbers = NumbersIn(text, "list of numbers");
    if (numbers.size() != floats.size())
        throw ValueError("\"" + std::string(text) + "\" should be " + ToText(floats.size()) + " numbers");
    std::copy(numbers.begin(), numbers.end(), floats.begin());
}

// Hex is tried first; "1 0 0.5" then counts as three numbers and gets alpha 1.
void ParseColor(Color& color, std::string_view text) {
    if (const std::optional<Color> hex = Color::FromHex(Trim(text))) {
        color = *hex;
        return;
    }
    const std::vector<float> numbers = NumbersIn(text, "colour");
    if (numbers.size() != 3 && numbers.size() != 4) ThrowNot(text, "colour");
    color = Color(numbers[0], numbers[1], numbers[2], numbers.size() == 4 ? numbers[3] : 1);
}

// The text has w last but the constructor takes it first, so "0 0 0 1" becomes Quaternion(1, 0, 0,
// 0).
void ParseRotation(Quaternion& rotation, std::string_view text) {
    const std::vector<float> numbers = NumbersIn(text, "rotation");
    if (numbers.size() == 3)
        rotation = FromEuler({numbers[0], numbers[1], numbers[2]});
    else if (numbers.size() == 4)
        rotation = Quaternion(numbers[3], numbers[0], numbers[1], numbers[2]);
    else
        ThrowNot(text, "rotation");
}

void ParseList(const ListType& type, void* list, std::string_view text) {
    // Emptied before anything is read: for whole numbers, "1; x; 3" throws at x and leaves the
    // list holding 1.
    type.Clear(list);
    if (IsBlank(text)) return;
    for (const std::string& part : Split(text, ";"))
        type.Add(list, [&](void* element) { type.Element().FromText(element, Trim(part)); });
}

}  // namespace type_detail

}  // namespace engine
