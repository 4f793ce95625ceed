#include <charconv>

#include <nlohmann/json.hpp>

#include "engine/base/Text.h"
#include "engine/fields/Json.h"

namespace engine {

namespace {

// Hands the text to the parser character by character and lets the reader move ahead of it.
struct Cursor {
    using iterator_category = std::input_iterator_tag;
    using value_type = char;
    using difference_type = std::ptrdiff_t;
    using pointer = const char*;
    using reference = const char&;

    const char** position;

    reference operator*() const { return **position; }
    Cursor& operator++() {
        ++*position;
        return *this;
    }
    bool operator==(const Cursor& other) const { return *position == *other.position; }
};

constexpr std::size_t MaxDepth = 50;  // half of what can be written, where absent records count, too

const char* SkipBlanks(const char* at, const char* end) {
    while (at != end && (*at == ' ' || *at == '\n' || *at == '\r' || *at == '\t')) ++at;
    return at;
}

// The shortest digits of the largest float, read as a double, lie a little above it.
double RoundedToLargestFloat(double value) {
    constexpr double Largest = std::numeric_limits<float>::max(), RoundsToInfinity = 0x1.ffffffp127;
    return std::abs(value) < RoundsToInfinity ? std::clamp(value, -Largest, Largest) : value;
}

// Fills values while the parser walks over the text.
class JsonReader : public nlohmann::json_sax<nlohmann::json> {
public:
    JsonReader(const ValueType& type, void* value, std::string_view json)
        : _root{&type, value}, _position(json.data()), _end(json.data() + json.size()) {}

    void Read() { nlohmann::json::sax_parse(Cursor{&_position}, Cursor{&_end}, this); }

    bool null() override {
        if (Skips()) return true;
        if (!_open.empty() && _open.back().list) _open.back().list->Add(_open.back().place.value, [](void*) {});
        NextInList();
        return true;
    }
    bool boolean(bool value) override {
        return Scalar("a bool", [&](const ValueType& type, void* target) {
            if (type.Kind() != ValueKind::Bool) return false;
            type.As<NumberType>()->SetInteger(target, value);
            return true;
        });
    }
    bool number_integer(std::int64_t value) override {
        return Scalar("a number", [&](const ValueType& type, void* target) {
            if (const auto* enumerator = type.As<EnumeratorType>()) {
                enumerator->SetValue(target, value);
                return true;
            }
            const auto* number = type.Kind() == ValueKind::Bool ? nullptr : type.As<NumberType>();
            if (number) number->SetInteger(target, value);
            return number != nullptr;
        });
    }
    bool number_unsigned(std::uint64_t value) override {
        if (value > static_cast<std::uint64_t>(std::numeric_limits<std::int64_t>::max()))
            return number_float(static_cast<double>(value), {});
        return number_integer(static_cast<std::int64_t>(value));
    }
    bool number_float(double value, const std::string&) override {
        return Scalar("a number", [&](const ValueType& type, void* target) {
            const bool fits =
                type.Kind() == ValueKind::Real || (type.Kind() == ValueKind::Integer && std::trunc(value) == value);
            if (type.Index() == typeid(float)) value = RoundedToLargestFloat(value);
            if (fits) type.As<NumberType>()->SetReal(target, value);
            return fits;
        });
    }
    bool string(std::string& value) override {
        return Scalar("a text", [&](const ValueType& type, void* target) {
            const bool fits = type.Kind() == ValueKind::Text || type.Kind() == ValueKind::Date ||
                              type.Kind() == ValueKind::Curve || type.Kind() == ValueKind::Floats ||
                              type.Kind() == ValueKind::Enumerator;
            if (fits) type.FromText(target, value);
            return fits;
        });
    }
    bool binary(nlohmann::json::binary_t&) override { return false; }  // only in other formats

    bool start_object(std::size_t) override {
        if (Skips()) return Deeper();
        const Place place = Compound("an object");
        const bool fits = place.type->Kind() == ValueKind::Record || place.type->Kind() == ValueKind::Floats ||
                          place.type->Kind() == ValueKind::Map;
        if (!fits) Fail(*place.type, "an object");
        if (const auto* map = place.type->As<MapType>()) map->Clear(place.value);
        _open.push_back({place});
        return true;
    }
    bool key(std::string& key) override {
        if (_skippedDepth > 0) return true;
        Open& open = _open.back();
        open.key = key;
        open.next = {};
        if (const auto* record = open.place.type->As<RecordType>()) {
            const FieldInfo* field = record->Info().Field(key);
            if (field && field->type->Kind() != ValueKind::Event)
                open.next = {field->type, field->address(open.place.value)};
        } else if (const auto* floats = open.place.type->As<FloatsType>()) {
            const auto names = floats->Components();
            const auto name = std::find(names.begin(), names.end(), key);
            if (name != names.end())
                open.next = {&ValueTypeOf<float>(), &floats->Floats(open.place.value)[name - names.begin()]};
        } else if (const auto* map = open.place.type->As<MapType>()) {
            void* value = Guarded(
                [&] { return map->At(open.place.value, [&](void* place) { map->Key().FromText(place, key); }); });
            open.next = {&map->Value(), value};
        }
        return true;
    }
    bool end_object() override { return Close(); }

    bool start_array(std::size_t) override {
        if (Skips()) return Deeper();
        const Place place = Compound("a list");
        const auto* list = place.type->As<ListType>();
        if (!list) Fail(*place.type, "a list");
        list->Clear(place.value);
        _open.push_back({place, list});
        if (place.type->Index() == typeid(std::vector<std::uint8_t>))
            ReadBytes(*static_cast<std::vector<std::uint8_t>*>(place.value));
        return true;
    }
    bool end_array() override { return Close(); }

    bool parse_error(std::size_t position, const std::string&, const nlohmann::json::exception&) override {
        Throw("no valid JSON at character " + ToText(position));
    }

private:
    struct Place {
        const ValueType* type = nullptr;
        void* value = nullptr;
    };
    // An object or list whose end has not come yet.
    struct Open {
        Place place;
        const ListType* list = nullptr;
        Place next;  // of an object: where the value of the last key goes; nowhere when it is skipped
        std::string key;
        std::size_t index = 0;  // of a list: the element that comes next
    };

    bool Skips() const {
        return _skippedDepth > 0 || (!_open.empty() && !_open.back().list && !_open.back().next.type);
    }
    bool Deeper() {
        ++_skippedDepth;
        return true;
    }
    bool Close() {
        if (_skippedDepth > 0) {
            --_skippedDepth;
            return true;
        }
        _open.pop_back();
        NextInList();
        return true;
    }
    void NextInList() {
        if (!_open.empty() && _skippedDepth == 0) ++_open.back().index;
    }

    // Optionals around the value are filled on the way.
    static Place Inside(Place place) {
        while (const auto* optional = place.type->As<OptionalType>())
            place = {&optional->Content(), optional->Make(place.value)};
        return place;
    }

    template <class Set>
    bool Scalar(std::string_view found, Set set) {
        if (Skips()) return true;
        const auto fill = [&](const ValueType& type, void* value) {
            const Place place = Inside({&type, value});
            if (!set(*place.type, place.value)) Fail(*place.type, found);
        };
        Guarded([&] {
            if (_open.empty())
                fill(*_root.type, _root.value);
            else if (const ListType* list = _open.back().list)
                list->Add(_open.back().place.value, [&](void* element) { fill(list->Element(), element); });
            else
                fill(*_open.back().next.type, _open.back().next.value);
        });
        NextInList();
        return true;
    }

    Place Compound(std::string_view found) {
        if (_open.size() == MaxDepth) Throw("the records are nested too deeply");
        return Guarded([&] {
            if (_open.empty()) return Inside(_root);
            const Open& open = _open.back();
            if (!open.list) return Inside(open.next);
            void* element = open.list->Append(open.place.value);
            if (!element) Fail(open.list->Element(), found);
            return Inside({&open.list->Element(), element});
        });
    }

    // Long lists of bytes are read here, far faster than number by number through the parser, which then finds the end
    // of the list. Anything that is not a plain list of bytes is left to it, and so are the errors.
    void ReadBytes(std::vector<std::uint8_t>& bytes) {
        const char* listEnd = std::find(_position, _end, ']');
        std::vector<std::uint8_t> read;
        read.reserve(static_cast<std::size_t>(std::count(_position, listEnd, ',')) + 1);
        for (const char* at = _position; at != listEnd; ++at) {
            std::uint8_t byte = 0;
            const auto [after, error] = std::from_chars(SkipBlanks(at, listEnd), listEnd, byte);
            if (error != std::errc()) return;
            read.push_back(byte);
            at = SkipBlanks(after, listEnd);
            if (at == listEnd) break;
            if (*at != ',' || at + 1 == listEnd) return;
        }
        if (listEnd == _end) return;
        bytes = std::move(read);
        _position = listEnd;
    }

    template <class Action>
    std::invoke_result_t<Action> Guarded(Action action) {
        try {
            return action();
        } catch (const ValueError& error) {
            Throw(error.what());
        }
    }

    [[noreturn]] void Fail(const ValueType& type, std::string_view found) const {
        Throw(std::string(found) + " stands where a " + type.Name() + " belongs");
    }

    [[noreturn]] void Throw(const std::string& reason) const {
        std::string path;
        for (const Open& open : _open) {
            if (open.list)
                path += "[" + ToText(open.index) + "]";
            else
                path += (path.empty() ? "" : ".") + open.key;
        }
        throw JsonError(path.empty() ? reason : path + ": " + reason);
    }

    Place _root;
    const char* _position;
    const char* _end;
    std::vector<Open> _open;
    int _skippedDepth = 0;
};

}  // namespace

void ReadJson(const ValueType& type, void* value, std::string_view json) { JsonReader(type, value, json).Read(); }

}  // namespace engine
